/*
 * Turns each resolved contact into a grade word and draws it beside the athlete who made it. Show
 * stores the facts of the touch and a deadline, and Text decides from them whether a word may be
 * seen. Display puts that word into the player's language, and Draw looks for a free spot and
 * fades the word out. The spot is kept between draws until something moves over it. Show also uses
 * up the timing marks in the HUD state, so it has to read them before it clears them.
 */
#include "presentation/hud/court/ContactFeedback.h"

#include <algorithm>
#include <utility>

#include "gameplay/simulation/Labels.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/athletes/AthletePresenter.h"
#include "presentation/ball_and_cameras/ball/BallStaging.h"
#include "presentation/hud/HudState.h"
#include "presentation/hud/court/CourtLabels.h"
#include "presentation/hud/court/ScreenAreas.h"
#include "presentation/hud/panels/ActionPill.h"
#include "presentation/hud/panels/PromptWords.h"
#include "presentation/hud/rules/TimingRings.h"
#include "presentation/hud/skin/HudPaint.h"
#include "presentation/hud/skin/HudSkin.h"
#include "presentation/hud/skin/HudSurface.h"
#include "presentation/live_match/ImpactFeedback.h"
#include "presentation/live_match/LiveMatch.h"

namespace presentation {

namespace {

using engine::Color;
using engine::Rect;
using gameplay::ContactKind;

// InkOf gives this to PERFECT and AcceptedFeedback to GOOD. OK, EARLY, LATE and the pancake text
// share FairFeedback.
constexpr Color GoodFeedback{0.64f, 0.95f, 0.77f};
constexpr Color AcceptedFeedback{0.66f, 0.90f, 0.95f};
constexpr Color FairFeedback{1.0f, 0.85f, 0.63f};
constexpr Color PoorFeedback{1.0f, 0.69f, 0.64f};

// Used both for the grade POOR and for the poor pass flag, so an untimed reception cannot be POOR
// by one measure and fine by the other.
constexpr float PoorBelow = 0.35f;
constexpr float FadeSeconds = 0.35f;
/// Match seconds between the places on the ball's way that the label keeps clear of.
constexpr float BallStep = 0.04f;
// With no planned contact the flight time is 0, and the label still avoids the ball's places at 0,
// 0.04 and 0.08 seconds ahead.
constexpr float LeastBallLookahead = 0.12f;

// The lower bounds are inclusive: 0.6 is GOOD, 0.35 is OK and 0.34 is POOR.
std::string_view GradeQuality(float quality) {
    return quality >= 0.85f ? "PERFECT" : quality >= 0.6f ? "GOOD" : quality >= PoorBelow ? "OK" : "POOR";
}

// GradeQuality can return PERFECT as well, so this tells nothing about whether the user timed the
// touch; Text checks _manual for that.
bool IsTiming(std::string_view text) { return text == "PERFECT" || text == "EARLY" || text == "LATE"; }

Color InkOf(std::string_view text) {
    // The prefix catches both the grade POOR and the text POOR PASS.
    if (text.starts_with("POOR")) return PoorFeedback;
    return text == "PERFECT" ? GoodFeedback : text == "GOOD" ? AcceptedFeedback : FairFeedback;
}

std::optional<Rect> BallArea(const gameplay::MatchSimulation& match, const HudSkin& skin, float ahead) {
    return ScreenAreas::Square(match.Ball().PositionAt(match.Clock().SimTime() + ahead), 20.0f * skin.Layout.UiScale);
}

} // namespace

/// A touch that the player timed himself is graded by his timing, any other by how well it went.
void ContactFeedback::Show(const gameplay::ContactResolvedEvent& contact) {
    const gameplay::ContactRecord& record = contact.Record;
    // Its quality is the server's skill. Whether it was a good one is seen where it lands.
    if (record.Kind == ContactKind::Serve) return;
    HudMarks& marks = _state.Marks;
    const bool attacks = record.Kind == ContactKind::Attack || record.Kind == ContactKind::Tip;
    const bool receives = record.Kind == ContactKind::Receive || record.Kind == ContactKind::Dig;
    const auto& stance = _state.Match.Team(record.Team).Get(record.PrimaryAthlete()).Action().ContactStance;
    const bool inStance = receives && !contact.IsBodyContact && stance;
    // A released lead counts for attacks and tips only, so one left over cannot grade a set or a
    // dig.
    const std::optional<float> lead = attacks ? marks.ReleasedAttackLead : std::nullopt;
    const bool tapped = receives && marks.ReceiveTapGrade;

    _kind = record.Kind;
    _athlete = record.PrimaryAthlete();
    _manual = lead || tapped;
    _poorPass = receives && record.Quality < PoorBelow;
    _pancake = inStance && stance->Pancake();
    _passMotion = inStance && stance->Kind() == gameplay::AthleteActionKind::Receive;
    // The old spot belonged to the previous touch; without it, Draw searches again beside the new
    // athlete.
    _place.reset();
    // Free timing gives nothing to judge, so the deadline is cleared and LastGrade keeps the word
    // of an earlier touch.
    if (lead && _state.Match.UserAttackTimingFree(_state.User)) {
        _until = {};
    } else {
        // GradeAttack reads _kind and the FirstBallLead mark, so the kind must be stored above and
        // the mark cleared only below.
        _grade = lead ? GradeAttack(*lead) : tapped ? *marks.ReceiveTapGrade : GradeQuality(record.Quality);
        _until = HudState::Now() + HoldSeconds;
        if (lead && _kind == ContactKind::Attack && !TimedAsPass() && _grade == "PERFECT")
            if (ImpactFeedback* impact = _state.Runner.Feedback()) impact->NotePerfectAttack();
        // A well-timed tap is not enough: a pass of quality 0.2 is still poor and gets no staging.
        if (tapped && _grade == "PERFECT" && !_pancake && !_poorPass)
            if (BallStaging* staging = _state.Runner.Staging()) staging->PerfectPass(record);
    }

    // The lead is dropped at any touch but a serve, while the tap grade waits for a reception and
    // the first-ball mark for an attack.
    marks.ReleasedAttackLead.reset();
    if (receives) marks.ReceiveTapGrade.reset();
    if (attacks) marks.FirstBallLead = false;
}

bool ContactFeedback::TimedAsPass() const {
    return _state.Marks.FirstBallLead && _state.Match.Tuning().FirstBallTimedAsPass;
}

// A larger lead is an earlier swing. With an excellent zone of 0.10 and an ideal lead of 0.30,
// half is 0.05: a lead of 0.36 is EARLY, 0.33 is PERFECT and 0.24 is LATE.
std::string_view ContactFeedback::GradeAttack(float lead) const {
    const gameplay::MatchSimulation& match = _state.Match;
    if (TimedAsPass())
        return PassRing::Grade(lead, match.ReceptionWindow(), match.PerfectPassZone(_state.User), 0.0f,
                               _state.Marks.ReceiveSettled);
    const auto shot = _kind == ContactKind::Tip ? gameplay::ShotKind::Tip : gameplay::ShotKind::Spike;
    const float half = 0.5f * match.AttackExcellentZone(shot, _state.User);
    const float off = lead - match.AttackIdealLead();
    if (off > half) return "EARLY";
    return off < -half ? "LATE" : "PERFECT";
}

// Falls below zero once the deadline has passed.
float ContactFeedback::SecondsLeft() const { return static_cast<float>(_until - HudState::Now()); }
bool ContactFeedback::Fresh() const { return HudState::Now() < _until; }

// The order decides what wins. A tap timed PERFECT whose pass has quality 0.2 reads PERFECT in
// training but POOR PASS otherwise. Outside training, an untimed set of quality 0.9 shows nothing,
// because its PERFECT comes from quality and _manual is false.
std::string_view ContactFeedback::Text() const {
    if (!Fresh()) return {};
    if (_pancake) return gameplay::labels::Pancake;
    if (_state.TrainingFeedback) return _grade;
    if (_poorPass) return "POOR PASS";
    return _manual && IsTiming(_grade) ? _grade : std::string_view();
}

// The suffix picks a wording for the kind of touch. Kinds without one return empty, which leaves
// the general key.
std::string_view ContactFeedback::ContactName() const {
    switch (_kind) {
        case ContactKind::Receive:
            return "-pass";
        case ContactKind::Dig:
            return _passMotion ? "-pass" : "-dig";
        case ContactKind::Set:
            return "-set";
        case ContactKind::Attack:
            return "-spike";
        case ContactKind::Tip:
            return "-tip";
        default:
            return {};
    }
}

// A PERFECT spike asks for the slug of PERFECT followed by "-spike", with the English word passed
// along; GOOD or POOR PASS gets no suffix.
std::string_view ContactFeedback::Display(const HudTexts& texts) const {
    const std::string_view text = Text();
    if (text.empty()) return {};
    const std::string_view contact = IsTiming(text) ? ContactName() : std::string_view();
    return texts.Kept({"Grade", text, contact},
                      [&] { return Loc::TOr("feedback." + PromptWords::LowerSlug(text).append(contact), text); });
}

std::optional<Rect> ContactFeedback::FindPlace(const HudSkin& skin, const CourtLabels& labels) {
    const CourtHudLayout& layout = skin.Layout;
    const float scale = layout.UiScale;
    // Replaces the obstacles of the last search but reuses the vector's memory.
    _obstacles.assign(_state.ButtonRects.begin(), _state.ButtonRects.end());
    const auto avoid = [&](std::optional<Rect> area) {
        if (area) _obstacles.push_back(*area);
    };
    for (const CourtLabels::Label& label : labels.All()) avoid(label.Box);
    avoid(ScreenAreas::Scoreboard(_state.Runner));
    // The next prompt and its cue appear while the grade stands.
    avoid(ScreenAreas::CueArea(_state, skin));
    avoid(ActionPill::Place(skin, {"SWIPE TO SPIKE · TAP TO TIP", true}));
    const auto& next = _state.Match.Ball().PlannedContact;
    // The ball's way matters only while the word stands: with the next contact 2 seconds off and
    // 1.4 seconds left, the search stops at 1.4.
    const float flight = std::min(next ? _state.SecondsTo(next->SimTime) : 0.0f, SecondsLeft());
    for (float ahead = 0.0f; ahead <= std::max(flight, LeastBallLookahead); ahead += BallStep)
        avoid(BallArea(_state.Match, skin, ahead));
    std::optional<Rect> actor;
    for (const AthletePresenter* athlete : _state.Runner.Athletes()) {
        const auto body = ScreenAreas::Body(_state.Match, *athlete, scale);
        if (athlete->Team() == _state.User && athlete->Id() == _athlete)
            actor = body;
        else
            avoid(body);
    }
    // Only an athlete of the user's team can become the actor, so a touch by the other side finds
    // no place.
    if (!actor || !HudSurface::Overlap(*actor, layout.Area)) return std::nullopt;

    const engine::Vec2 size = skin.Styles.Feedback.Measure(Display(skin.Texts)) + engine::Vec2{22.0f, 10.0f} * scale;
    const Rect bounds{layout.Area.X + 8.0f * scale, layout.Top.YMax(), layout.Area.Width - 16.0f * scale,
                      layout.Bottom.Y - layout.Top.YMax()};
    return HudSurface::PlaceBeside(*actor, size, 12.0f * scale, bounds, _obstacles);
}

void ContactFeedback::Draw(const HudSkin& skin, CourtLabels& labels) {
    const std::string_view words = Display(skin.Texts);
    if (words.empty()) return;
    // The camera may carry the scoreboard and the cue under it, and the next touch the ball.
    const auto hides = [&](std::optional<Rect> area) { return area && HudSurface::Overlap(*_place, *area); };
    // The test for an empty place must come first, since hides dereferences it. When no room was
    // found, each later draw tries again until the word expires.
    if (!_place || hides(ScreenAreas::Scoreboard(_state.Runner)) || hides(ScreenAreas::CueArea(_state, skin)) ||
        hides(BallArea(_state.Match, skin, 0.0f)))
        _place = FindPlace(skin, labels);
    if (!_place) return;

    const Color ink = InkOf(Text());
    const HudPaint::Restore restore;
    // Opacity stays full until 0.35 seconds remain; at 0.175 it is half.
    engine::Gui::Tint.A *= base::Clamp01(SecondsLeft() / FadeSeconds);
    HudPaint::Plate(*_place, skin.Theme.Backdrop);
    const float corner = skin.Theme.Backdrop.Border.X;
    engine::Gui::Fill({_place->X + corner, _place->YMax() - 3.0f, _place->Width - 2.0f * corner, 3.0f},
                      ink.WithAlpha(0.95f));
    HudPaint::Shadowed(*_place, words, skin.Styles.Feedback, ink);
    // The result is ignored because the word is already drawn; the claim makes labels placed later
    // keep away.
    labels.Reserve(*_place, words);
}

} // namespace presentation
