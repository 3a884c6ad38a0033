/*
 * Joins the store, diagnostics, remote parameters, telemetry and ratings to the shell. Initialize
 * builds what they need, and OnTick and OnPaused then drive them. A purchase goes from the store's
 * delivery through the purchase controller into a saved profile, and then the screens are drawn
 * again. What depends on a loaded profile is missing when loading failed, so several methods test
 * their pointers first.
 */
#include "presentation/shell/services/ApplicationServices.h"

#include <utility>

#include "app/economy/StoreCatalog.h"
#include "base/Clock.h"
#include "base/EnumNames.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/platform/Platform.h"
#include "presentation/match/session/MatchSessionController.h"
#include "presentation/services/BuildDiagnostics.h"
#include "presentation/services/PlayReviewProvider.h"
#include "presentation/services/purchases/AndroidBillingProvider.h"
#include "presentation/services/purchases/IosPurchaseProvider.h"
#include "presentation/services/telemetry/DiagnosticsProvider.h"
#include "presentation/services/telemetry/TelemetryPayload.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/services/ApplicationTelemetry.h"

namespace presentation {

using app::StoreCatalog;

ApplicationServices::ApplicationServices() = default;
ApplicationServices::~ApplicationServices() = default;

// The order matters: the store's callbacks need the shell and session pointers, the diagnostics
// need the configuration, and Track needs the diagnostics.
void ApplicationServices::Initialize(ApplicationShell& owner) {
    _shell = &owner;
    _session = &owner.Session();
    _configuration = PlatformServiceConfiguration::Load();
    OpenStore();
    _diagnostics = std::make_unique<DiagnosticsProvider>(_configuration);
    // Without a profile the store and the diagnostics still run, but no delivery is credited and
    // no match is followed.
    if (!_session->IsReady())
        return Track(ApplicationEvent::LoadingFailed, static_cast<std::int64_t>(_session->LoadStatus()));
    FollowPurchases();
    _telemetry = std::make_unique<ApplicationTelemetry>(*_session, owner.Training(), *_diagnostics);
    ApplyPreferences();
}

// ---- Purchases

void ApplicationServices::OpenStore() {
    // What is no longer sold on Android cannot be asked for there any more.
    if (engine::Platform::Current().Device == engine::Platform::Kind::Android)
        _store = std::make_unique<AndroidBillingProvider>(StoreCatalog::ConsumableProductIds(false));
    else
        _store = std::make_unique<IosPurchaseProvider>();
    _store->Changed.Add([this] { Changed(); }).Forever();
}

void ApplicationServices::FollowPurchases() {
    _purchases = std::make_unique<GemPurchaseController>(
        [this] { return _session->Repository()->Snapshot(); },
        [this](const GemPurchaseController::Mutation& change, std::function<void()> then) {
            // The controller's follow-up is handed to Save and runs before the screens are drawn,
            // so they can show its effect. It goes through _inbox, which hands the services in as
            // an argument.
            _session->Save(change, _inbox.Direct([then = std::move(then)](ApplicationServices& services) {
                then();
                services.Changed();
            }));
        },
        *this, [] { return base::Clock::Current().LocalDay(); });
    _purchases->UndeliverableProduct
        .Add([](const std::string& product) {
            engine::Log::Warning("Brimvale: a verified purchase names a product this build does not sell: " + product +
                                 ". It is deliberately left unfinished so the store keeps offering it.");
        })
        .Forever();
    _purchases->Credited
        .Add([this](const std::string& product) { TrackProduct(ApplicationEvent::PurchaseCredited, product); })
        .Forever();
    _store->GemDelivered
        .Add([this](const std::string& transaction, const std::string& product) {
            _purchases->Deliver(transaction, product);
        })
        .Forever();
}

bool ApplicationServices::GemPurchasesAvailable() const { return _store && _store->SellsGems(); }

std::string ApplicationServices::LocalizedPrice(std::string_view productId) const {
    return _store ? _store->GemPrice(productId) : std::string();
}

void ApplicationServices::PurchaseGems(std::string_view productId) {
    // Also covers a missing store, so the lines below can use _store.
    if (!GemPurchasesAvailable()) return;
    TrackProduct(ApplicationEvent::PurchaseStarted, productId);
    _store->PurchaseGems(productId);
}

void ApplicationServices::Finish(std::string_view transactionId) { _store->FinishTransaction(transactionId); }

// ---- What is told

void ApplicationServices::Track(ApplicationEvent event, std::int64_t value) {
    // Events told before Initialize has made the diagnostics are dropped.
    if (_diagnostics) _diagnostics->Record({.Event = event, .Value = value});
}

// Needs the diagnostics to exist. The product goes out twice, as a number in Value and as its id
// in the details.
void ApplicationServices::TrackProduct(ApplicationEvent event, std::string_view productId) {
    _diagnostics->Record({.Event = event,
                          .Value = StoreCatalog::ProductCode(productId),
                          .Details = {{"product", std::string(productId)}}});
}

void ApplicationServices::TrackAd(ApplicationEvent event, std::int64_t value, std::string_view placement,
                                  std::string_view adState) {
    if (!_diagnostics) return;
    TelemetryRecord record{.Event = event, .Value = value};
    record.Details.emplace_back(std::string(TelemetryPayload::PlacementKey), std::string(placement));
    // The placement is there each time, the state only when the caller has one.
    if (!adState.empty()) record.Details.emplace_back(std::string(TelemetryPayload::AdStateKey), std::string(adState));
    _diagnostics->Record(record);
}

void ApplicationServices::ApplyPreferences() {
    // Initialize calls this last; without a loaded profile there are no preferences to apply.
    if (_diagnostics && _session->IsReady()) _diagnostics->Apply(_shell->Profile()->Preferences);
}

std::string ApplicationServices::Diagnostics() const {
    // Can be asked before Initialize: the status then reads as that of a new profile.
    const auto status = _session ? _session->LoadStatus() : app::ProfileLoadStatus::NewProfile;
    return BuildDiagnostics() + " / service config " + std::to_string(_configuration.Version) + "\nSave status " +
           std::string(base::NameOf(status));
}

// ---- A rating

bool ApplicationServices::ReviewAvailable() const {
    return IosPurchaseProvider::ReviewAvailable() || PlayReviewProvider::Available();
}

void ApplicationServices::RequestReview() {
    // Only the Play flow is polled for its end, so the other path does not set _isReviewing.
    if (!PlayReviewProvider::Available()) return IosPurchaseProvider::RequestReview();
    PlayReviewProvider::Request();
    _isReviewing = true;
}

void ApplicationServices::PollReview() {
    if (!_isReviewing) return;
    const std::string end = PlayReviewProvider::Poll();
    // An empty answer means that the flow still runs. The value told is 1 for done and 0 for any
    // other end.
    if (end.empty()) return;
    _isReviewing = false;
    Track(ApplicationEvent::ReviewFlowDone, end == "done");
}

// ---- Its life

void ApplicationServices::OnTick() {
    // Before Initialize there is nothing to drive; with a store the diagnostics exist too, as the
    // same call makes both.
    if (!_store) return;
    if (_diagnostics->Ready()) _remote.Start();
    _store->Pump();
    PollReview();
    if (_telemetry) _telemetry->Sample(engine::Time::Real(), !_isInBackground);
}

void ApplicationServices::OnPaused(bool paused) {
    _isInBackground = paused;
    if (_telemetry) {
        if (paused) _telemetry->Backgrounded();
        // Sampled at the change itself and not left to the next tick.
        _telemetry->Sample(engine::Time::Real(), !paused);
    }
    if (!paused && _store) _store->Refresh();
}

void ApplicationServices::Changed() {
    // A callback can arrive when this component is already destroyed, and then nothing is drawn.
    if (!IsDestroyed()) _shell->Render();
}

} // namespace presentation
