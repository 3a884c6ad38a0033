/*
 * Sells gems through the phone's store, over a bridge that is connected on Android alone; without
 * one, calls to the store do nothing. Pump drives it: it asks the store again when that is due,
 * then reads waiting messages, which change the state and the prices or announce a paid purchase.
 * PurchaseGems only sends the request, and its outcome arrives later as such a message. Whoever
 * hears GemDelivered must call FinishTransaction, and must expect the same transaction more than
 * once, since the bridge repeats it until then.
 */
#include "presentation/services/purchases/AndroidBillingProvider.h"

#include "base/EnumNames.h"
#include "base/Identifier.h"
#include "base/RecordJson.h"
#include "base/Text.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/platform/Application.h"
#include "engine/platform/Platform.h"

namespace presentation {
namespace {

constexpr double SecondsBetweenQuestions = 30.0;
// Bounds the work of one frame: of 40 waiting messages, 32 are read now and 8 at the next Pump.
constexpr int MostMessagesPerFrame = 32;

std::string WithCommas(const std::vector<std::string>& productIds) {
    std::string all;
    for (const std::string& id : productIds) all += (all.empty() ? "" : ",") + id;
    return all;
}

/// The phone writes null for what a message does not carry.
std::string WithoutNulls(const std::string& message) {
    using base::record_json::Json;
    const Json all = base::record_json::Parse(message);
    if (!all.is_object()) return message;
    // {"kind":"credit","price":null} becomes {"kind":"credit"}, so a null never has to be read as
    // a string.
    Json carried = Json::object();
    for (const auto& [key, value] : all.items())
        if (!value.is_null()) carried[key] = value;
    return carried.dump();
}

} // namespace

/// The bridge's side decides the names.
struct AndroidBillingProvider::StoreMessage {
    std::string generation;
    std::string state;
    std::string kind;
    std::string productId;
    std::string price;
    std::string transactionId;
    BRIMVALE_FIELDS(StoreMessage, generation, state, kind, productId, price, transactionId)
};

// Ends the deed at the first PhoneError, so whatever was left of it is skipped. Other exceptions
// pass through. Calls may be nested, as when Pump leads to Refresh; the inner one then catches its
// own error and the outer goes on.
template <typename F>
void AndroidBillingProvider::Call(const F& deed) {
    if (!_bridge) return;
    try {
        deed(*_bridge);
    } catch (const PhoneError& error) {
        // What is paid stays on the store's list, and comes again.
        engine::Log::Warning(std::string("Brimvale: the store did not answer: ") + error.what());
    }
}

AndroidBillingProvider::AndroidBillingProvider(const std::vector<std::string>& productIds)
    : _isAndroid(engine::Platform::Current().Device == engine::Platform::Kind::Android),
      _generation(base::NewIdentifier()),
      _nextRecovery(SecondsBetweenQuestions) {
    if (_isAndroid) Connect(productIds);
}

void AndroidBillingProvider::Connect(const std::vector<std::string>& productIds) {
    try {
        // When this raises, the bridge stays null and every later Call returns at once.
        _bridge = BillingBridges::Current().Connect(_generation, WithCommas(productIds));
        _state = StoreState::Loading;
    } catch (const PhoneError&) {
        engine::Log::Warning("Brimvale: Google Play Billing is unavailable on this device.");
    }
}

// Prices can outlast a store that has become unavailable, so both are checked.
bool AndroidBillingProvider::SellsGems() const { return !_prices.empty() && _state == StoreState::Available; }

std::string AndroidBillingProvider::GemPrice(std::string_view productId) const {
    const auto found = _prices.find(productId);
    return found == _prices.end() ? std::string() : found->second;
}

void AndroidBillingProvider::Pump() {
    Call([this](BillingBridge& bridge) {
        if (engine::Application::Current().IsFocused()) AskAgain();
        for (int i = 0; i < MostMessagesPerFrame; ++i) {
            const std::string text = bridge.Poll();
            if (text.empty()) return;
            Read(text);
        }
    });
}

void AndroidBillingProvider::AskAgain() {
    const double now = engine::Time::Real();
    if (now >= _nextRecovery) {
        // Set before the call, so that a Recover that raises is tried again after 30 seconds and
        // not every frame. Counting from now also avoids catching up: due at 30 but reached at 95,
        // it runs once and is next due at 125.
        _nextRecovery = now + SecondsBetweenQuestions;
        // An error here leaves the Call in Pump, and no messages are read in that frame.
        _bridge->Recover();
    }
    if (_state == StoreState::Unavailable && now >= _nextRefresh) Refresh();
}

void AndroidBillingProvider::Read(const std::string& text) {
    StoreMessage message;
    try {
        message = base::FromJson<StoreMessage>(WithoutNulls(text));
    } catch (const base::FormatError&) {
        // What it says may tell of a payment, so it does not go into the log.
        return engine::Log::Warning("Brimvale: a message of the store is unreadable.");
    }
    // Messages that carry another connection's generation are dropped, so they cannot change the
    // state or prices of this one.
    if (message.generation == _generation) Take(message);
}

void AndroidBillingProvider::Take(const StoreMessage& message) {
    // The kind is looked at first; the state of a message counts only when its kind is none of
    // these three.
    if (message.kind == "credit") {
        GemDelivered.Raise(message.transactionId, message.productId);
    } else if (message.kind == "priceclear") {
        _prices.clear();
    } else if (message.kind == "gemprice") {
        // Changed is not raised for prices, so listeners learn of them with the next message that
        // carries a state.
        _prices[message.productId] = message.price;
    } else if (const auto state = base::FromName<StoreState>(message.state)) {
        _state = *state;
        Changed.Raise();
    }
}

void AndroidBillingProvider::PurchaseGems(std::string_view productId) {
    // Trimming only serves to detect a blank id; the bridge gets the id as it was given.
    if (!SellsGems() || base::Trim(productId).empty()) return;
    Call([&](BillingBridge& bridge) { bridge.Purchase(productId); });
}

void AndroidBillingProvider::FinishTransaction(std::string_view transactionId) {
    if (base::Trim(transactionId).empty()) return;
    Call([&](BillingBridge& bridge) { bridge.Finish(transactionId); });
}

void AndroidBillingProvider::Refresh() {
    // Any Refresh, also one asked for from outside, puts off the next automatic one by 30 seconds,
    // even if it fails.
    _nextRefresh = engine::Time::Real() + SecondsBetweenQuestions;
    Call([](BillingBridge& bridge) { bridge.Refresh(); });
}

} // namespace presentation
