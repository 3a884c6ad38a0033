/*
 * Stands in for the analytics service and records what it is told, so that tests can compare it as
 * plain text. Settings, properties and the release become short phrases in one list, while events
 * go to another together with their parameters; the order between the two lists is therefore not
 * kept. A start is answered at once, or its callback is held until the test calls it.
 */
#pragma once

#include <functional>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

#include "presentation/services/platform/AnalyticsService.h"

/// Writes down all that it is told, in order.
class ScriptedAnalytics final : public presentation::AnalyticsService {
public:
    struct Event {
        std::string Name;
        Parameters All;

        /// As text, with a mark for the type: 'i' for whole numbers, 'd' for others; empty when it was not sent.
        std::string operator[](std::string_view key) const {
            for (const auto& [name, value] : All)
                if (name == key) return Written(value);
            // An event without the key gives an empty text, which looks the same as a parameter
            // that was sent empty.
            return {};
        }
    };

    std::vector<Event> Events;
    std::vector<std::string> Calls;
    /// Whoever waits for its start.
    std::vector<std::function<void(bool)>> Starting;
    bool StartsAtOnce = true;

    std::vector<std::string> Names() const {
        std::vector<std::string> names;
        for (const Event& event : Events) names.push_back(event.Name);
        return names;
    }

    void Start(std::function<void(bool)> done) override {
        // When the answer is immediate, nothing is added to Starting, so its size counts only the
        // starts that were held back.
        if (StartsAtOnce) return done(true);
        Starting.push_back(std::move(done));
    }
    void Release() override { Calls.push_back("release"); }
    void SetConsent(const Consent& consent) override {
        // Granted means storage for analytics and nothing else. Any other mixture gets a text of
        // its own, so a test that expects one of the first two fails.
        Calls.push_back(consent == Consent{.AnalyticsStorage = true} ? "consent granted"
                        : consent == Consent{}                       ? "consent denied"
                                                                     : "consent for more than analytics");
    }
    void SetCollectsAnalytics(bool collects) override { Calls.push_back(collects ? "analytics on" : "analytics off"); }
    void SetCollectsCrashReports(bool collects) override { Calls.push_back(collects ? "crashes on" : "crashes off"); }
    // Only the name is written down, so a test cannot see the value.
    void SetUserProperty(std::string_view name, std::string_view) override {
        Calls.push_back("property " + std::string(name));
    }
    void LogEvent(std::string_view name, const Parameters& parameters) override {
        Events.push_back({std::string(name), parameters});
    }

private:
    static std::string Written(const Value& value) {
        if (const auto* text = std::get_if<std::string>(&value)) return *text;
        // The mark tells types apart that would look alike: the whole number 5 reads "5i", while
        // the text "5" stays "5".
        if (const auto* number = std::get_if<std::int64_t>(&value)) return std::to_string(*number) + "i";
        return std::to_string(std::get<double>(value)) + "d";
    }
};
