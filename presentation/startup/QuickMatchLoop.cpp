/*
 * Plays quick matches one after another through a MatchSessionController on the same node. A
 * change in the session rebuilds the card from the session's state; while a card is shown, ticks
 * start nothing, and a tap calls the session method that fits that state. Without a card or a
 * running match, the next tick prepares and starts a match.
 */
#include "presentation/startup/QuickMatchLoop.h"

#include "app/profile/save/JsonProfileCodec.h"
#include "engine/gui/Gui.h"
#include "engine/platform/Application.h"
#include "engine/platform/Screen.h"
#include "presentation/hud/skin/HudPaint.h"
#include "presentation/match/session/MatchSessionController.h"
#include "presentation/text/Loc.h"
#include "presentation/widgets/PhoneFonts.h"
#include "presentation/widgets/PhoneText.h"

namespace presentation {

namespace {

using engine::Color;
using engine::Gui;
using engine::Rect;

constexpr Color Night = Color::Hex(0x08193d);

engine::GuiStyle Lettering(const char* face, float size) {
    engine::GuiStyle style = Gui::LabelStyle();
    style.Text.Face = PhoneFonts::Face(face);
    style.Text.Size = std::round(size);
    style.Text.Anchor = engine::TextAnchor::MiddleCenter;
    style.Text.Wraps = true;
    return style;
}

void Paint(const QuickMatchLoop::Card& card, Rect screen, bool overMatch) {
    // The layout is drawn for 390 x 640 units and the tighter side decides: 780 x 1280 gives 2
    // pixels a unit, while 1280 x 640 gives 1.
    const float unit = std::min(screen.Width / 390.0f, screen.Height / 640.0f);
    // `fromMiddle` is the band's top edge, so the title's band runs from 150 to 70 units above the
    // middle.
    const auto band = [&](float fromMiddle, float height) {
        return Rect{screen.Center().X - 165.0f * unit, screen.Center().Y + fromMiddle * unit, 330.0f * unit,
                    height * unit};
    };
    constexpr const char* Shout = "BarlowCondensed-ExtraBoldItalic";
    Gui::Fill(screen, Night.WithAlpha(overMatch ? 0.8f : 1.0f));
    HudPaint::FitLabel(band(-150.0f, 80.0f), card.Title, Lettering(Shout, 60.0f * unit));
    Gui::Label(band(-65.0f, 130.0f), card.Text, Lettering("Barlow-SemiBold", 21.0f * unit));
    HudPaint::FitLabel(band(95.0f, 40.0f), card.Action, Lettering(Shout, 26.0f * unit), HudPaint::Gold);
}

QuickMatchLoop::Card ResultCard(const app::MatchResultData& result) {
    return {Loc::T(result.Won() ? "between.won" : "between.lost"),
            Loc::F("between.score", result.UserScore, result.OpponentScore), Loc::T("between.next")};
}

} // namespace

QuickMatchLoop::QuickMatchLoop()
    : QuickMatchLoop(std::make_unique<app::ProfileRepository>(engine::Application::Current().DataPath() + "/Profile",
                                                              std::make_unique<app::JsonProfileCodec>())) {}
QuickMatchLoop::QuickMatchLoop(std::unique_ptr<app::ProfileRepository> repository)
    : _repository(std::move(repository)) {}
// Defined here because the header only declares ProfileRepository, and the unique_ptr needs the
// whole type to delete it.
QuickMatchLoop::~QuickMatchLoop() = default;

void QuickMatchLoop::OnCreated() {
    PhoneText::Initialise();
    PhoneText::Apply({});
    _session = &Owner().Add<MatchSessionController>();
    // Listening starts before Initialize, so that a change during it is not missed. The Refresh at
    // the end sets the first card even if none was reported.
    _following = _session->Changed.Add([this] { Refresh(); });
    // From here on the session has the repository and `_repository` is null; use the session's
    // Repository() instead.
    _session->Initialize(std::move(_repository));
    Refresh();
}

void QuickMatchLoop::Refresh() {
    const bool wasShown = _card.has_value();
    _card = Describe();
    // A finger on the match's own full-screen button would otherwise count as a tap on the card.
    if (_card && !wasShown) Gui::SetHotControl(0);
}

// The first state that applies wins, so the order matters, and GoOn has to test in the same order
// for a tap to do what the card says.
std::optional<QuickMatchLoop::Card> QuickMatchLoop::Describe() const {
    const MatchSessionController& session = *_session;
    if (!session.IsReady()) return Card{Loc::T("between.stopped"), session.Error(), {}};
    if (session.SaveBlocked()) return Card{Loc::T("between.not-saved"), session.Error(), Loc::T("between.retry")};
    // Has to come before the test for a runner, or a match that is paused while its runner exists
    // would show no card.
    if (session.Paused()) return Card{Loc::T("between.paused"), session.Error(), Loc::T("between.resume")};
    if (session.Runner()) return std::nullopt;
    // A result that waits to be acknowledged comes before an error, so the player still sees the
    // score.
    if (const auto profile = session.Repository()->Snapshot(); profile->HasPendingResult)
        return ResultCard(profile->PendingResult);
    if (!session.Error().empty()) return Card{Loc::T("between.stopped"), session.Error(), Loc::T("between.retry")};
    return std::nullopt;
}

void QuickMatchLoop::OnTick() {
    // A card holds the loop until the session changes, so a result is not swept away by the next
    // match.
    if (_card || _session->Runner()) return;
    if (_session->CanStart())
        _session->PrepareQuickMatch([this](bool) { _session->StartPreparedQuickMatch(); });
    else
        _session->ExitMatch(false);
}

void QuickMatchLoop::OnGui() {
    if (!_card) return;
    const Rect screen{0.0f, 0.0f, engine::Screen::Size().X, engine::Screen::Size().Y};
    // Over a match the background is only 80% opaque, so the court shows through.
    Paint(*_card, screen, _session->Runner() != nullptr);
    if (Gui::Button(screen, {}, Gui::NoStyle())) GoOn();
}

void QuickMatchLoop::GoOn() {
    // Matches the card without an action: a session that is not ready has nothing to go on with.
    if (!_session->IsReady()) return;
    if (_session->SaveBlocked())
        _session->RetrySave();
    else if (_session->Paused())
        _session->Resume();
    else if (_session->Repository()->Snapshot()->HasPendingResult)
        _session->AcknowledgeResult(app::AppDestination::Home);
    else
        _session->Navigate(app::AppDestination::Home);
}

} // namespace presentation
