#pragma once

#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/platform/Platform.h"
#include "engine/platform/Resources.h"
#include "presentation/services/platform/BillingBridge.h"

/// The program believes to run on an Android phone.
class AndroidPhone {
public:
    AndroidPhone() {
        engine::Platform::Current().Device = engine::Platform::Kind::Android;
        engine::Platform::Current().Identifier = "test.game";
    }
    ~AndroidPhone() { engine::Platform::Current() = _before; }
    AndroidPhone(const AndroidPhone&) = delete;
    AndroidPhone& operator=(const AndroidPhone&) = delete;

private:
    const engine::Platform _before = engine::Platform::Current();
};

/// The build's resource "PlatformServices" for as long as it lives.
class ServiceSettings {
public:
    explicit ServiceSettings(std::string json) { Use(std::make_shared<const std::string>(std::move(json))); }
    ~ServiceSettings() { Use(nullptr); }
    ServiceSettings(const ServiceSettings&) = delete;
    ServiceSettings& operator=(const ServiceSettings&) = delete;

private:
    static void Use(std::shared_ptr<const std::string> text) {
        engine::Resources::Add<const std::string>("PlatformServices", [text] { return text; });
    }
};

/// A store that keeps what was paid until it is told to finish it, and delivers it to everybody who connects.
class ScriptedStore final : public presentation::BillingBridges {
public:
    /// What the phone has to say, as it stands.
    std::deque<std::string> Waiting;
    /// Paid and not finished: the product of each transaction.
    std::map<std::string, std::string, std::less<>> Open;
    std::vector<std::string> Purchased;
    std::string Generation;
    /// The program ends before the store hears that a purchase is finished.
    bool HearsFinish = true;
    std::function<void(const std::string& transaction)> OnFinish = [](const std::string&) {};

    void Say(const std::string& fields) { Waiting.push_back("{\"generation\":\"" + Generation + "\"," + fields + "}"); }
    void Sell(const std::string& product) {
        Say("\"kind\":\"gemprice\",\"price\":\"1 €\",\"productId\":\"" + product + "\"");
        Say("\"kind\":\"state\",\"state\":\"Available\"");
    }
    void Pay(const std::string& transaction, const std::string& product) {
        Open[transaction] = product;
        Deliver(transaction);
    }
    void Deliver(const std::string& transaction) {
        Say("\"kind\":\"credit\",\"transactionId\":\"" + transaction + "\",\"productId\":\"" + Open[transaction] +
            "\"");
    }

    std::unique_ptr<presentation::BillingBridge> Connect(std::string_view generation, std::string_view) override {
        Generation = generation;
        Waiting.clear();
        DeliverAll();
        return std::make_unique<Line>(*this);
    }

private:
    class Line final : public presentation::BillingBridge {
    public:
        explicit Line(ScriptedStore& store) : _store(store) {}

        void Recover() override { _store.DeliverAll(); }
        void Refresh() override { _store.DeliverAll(); }
        std::string Poll() override {
            if (_store.Waiting.empty()) return {};
            std::string next = std::move(_store.Waiting.front());
            _store.Waiting.pop_front();
            return next;
        }
        void Purchase(std::string_view productId) override { _store.Purchased.emplace_back(productId); }
        void Finish(std::string_view transactionId) override {
            const std::string transaction(transactionId);
            _store.OnFinish(transaction);
            if (_store.HearsFinish) _store.Open.erase(transaction);
        }

    private:
        ScriptedStore& _store;
    };

    void DeliverAll() {
        for (const auto& [transaction, product] : Open) Deliver(transaction);
    }
};
