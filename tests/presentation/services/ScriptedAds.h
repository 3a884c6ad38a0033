#pragma once

#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "presentation/services/ads/AdsService.h"

namespace presentation {

/// An ads service that answers at once, or when and as often as the test calls what it holds back.
class ScriptedAds final : public AdsService {
public:
    bool IsThere = true, IsAllowed = true, HasOptions = false, Starts = true;
    std::optional<AdsError> ConsentError, LoadError;
    bool HoldsBack = false;

    /// "consent", "form", "options", "start", and "load" with the unit.
    std::vector<std::string> Calls;
    std::vector<std::function<void()>> Held;
    /// Of the advertisement that was shown last.
    ServiceAd::Events Shown;
    /// Before it opens.
    std::function<void()> OnShow;

    int Count(const std::string& call) const {
        int count = 0;
        for (const std::string& made : Calls) count += made.starts_with(call);
        return count;
    }

    /// Advertisements that nobody has freed.
    int Alive() const { return *_alive; }

    bool Exists() const override { return IsThere; }
    bool CanRequestAds() const override { return IsAllowed; }
    bool PrivacyOptionsRequired() const override { return HasOptions; }
    void UpdateConsent(Answer answer) override { Tell("consent", std::move(answer), ConsentError); }
    void ShowConsentFormIfRequired(Answer answer) override { Tell("form", std::move(answer), std::nullopt); }
    void ShowPrivacyOptions(Answer answer) override { Tell("options", std::move(answer), std::nullopt); }
    void Initialize(std::function<void(bool)> answer) override { Tell("start", std::move(answer), Starts); }
    void Load(Kind, const std::string& unit, Loaded answer) override {
        Tell(
            "load " + unit,
            [this, answer = std::move(answer), error = LoadError](bool) {
                answer(error ? nullptr : std::make_shared<Ad>(*this), error);
            },
            true);
    }

private:
    struct Ad final : ServiceAd {
        explicit Ad(ScriptedAds& service) : Service(service) { ++*Alive; }
        ~Ad() override { --*Alive; }
        bool CanShow() const override { return true; }
        void Show(Events events) override {
            Service.Shown = std::move(events);
            if (Service.OnShow) Service.OnShow();
        }

        ScriptedAds& Service;
        /// Those that were posted to the main thread can outlive the service.
        std::shared_ptr<int> Alive = Service._alive;
    };

    template <typename F, typename T>
    void Tell(const std::string& call, F answer, T what) {
        Calls.push_back(call);
        if (HoldsBack)
            Held.emplace_back([answer = std::move(answer), what] { answer(what); });
        else
            answer(what);
    }

    std::shared_ptr<int> _alive = std::make_shared<int>(0);
};

} // namespace presentation
