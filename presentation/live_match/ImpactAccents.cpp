/*
 * Listens to resolved contacts and makes two things of a strike: a hold, by which ball and striker
 * are drawn late, and a kick, from which the camera's push, the streaks and the flash fade.
 * Publish stores both; BallDebt, PoseDebt, KickStrength, Flashing and OnGui work them out from
 * match time whenever they are asked. The hold first waits for the flight that the strike begins,
 * is then bound to its segment, and ends when another segment follows.
 */
#include "presentation/live_match/ImpactAccents.h"

#include <algorithm>
#include <cmath>

#include "base/Numbers.h"
#include "engine/gui/Gui.h"
#include "engine/platform/Screen.h"
#include "engine/render/Camera.h"
#include "engine/scene/Node.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/live_match/ImpactFeedback.h"
#include "presentation/live_match/ImpactFeel.h"
#include "presentation/live_match/LiveMatch.h"

namespace presentation {

namespace {

using gameplay::ContactKind;
using gameplay::TeamSide;

constexpr engine::Color NearFlash{0.35f, 0.75f, 1.0f};
constexpr engine::Color FarFlash{1.0f, 0.55f, 0.3f};
constexpr int Streaks = 14;

// `age` runs from 0 to 1, and streaks grow both shorter and fainter with it. Their sizes come from
// the index, not from chance, so that a streak keeps its place and proportions from frame to
// frame.
void PaintStreaks(const engine::Rect& view, float age, float strength) {
    const float left = 1.0f - age;
    const engine::Color white = engine::Color::White.WithAlpha(left * strength * 0.3f);
    for (int i = 0; i < Streaks; ++i) {
        const auto n = static_cast<float>(i);
        const float width = left * strength * view.Width * (0.1f + 0.16f * std::abs(std::cos(1.7f * n)));
        const float height = view.Height * (0.02f + 0.05f * std::abs(std::sin(2.3f * n))) * 0.18f;
        const float down = (n + 0.5f) / static_cast<float>(Streaks);
        engine::Gui::Fill({view.X, view.Y + down * view.Height, width, height}, white);
        // Counted from the other end, so that the two edges do not mirror each other.
        engine::Gui::Fill({view.XMax() - width, view.Y + (1.0f - down) * view.Height, width, height}, white);
    }
}

} // namespace

ImpactAccents& ImpactAccents::Create(engine::Node& root, gameplay::MatchSimulation& match) {
    return engine::Node::Create("Impact accents", &root).Add<ImpactAccents>(match);
}

void ImpactAccents::OnCreated() {
    // Without a LiveMatch above, Quiet() is false and the skill tier counts as 0.
    _runner = Owner().GetAbove<LiveMatch>();
    _listening = _match.Events().AddListener(*this);
}

bool ImpactAccents::Quiet() const { return _runner && _runner->ReducedMotion(); }

// ---- A strike

void ImpactAccents::Publish(const gameplay::MatchEventPtr& event) {
    const auto* resolved = gameplay::As<gameplay::ContactResolvedEvent>(event);
    if (!resolved || Quiet() || _match.Clock().IsPaused()) return;
    const gameplay::ContactRecord& contact = resolved->Record;
    // Done before the kind is looked at: a set or a dig, too, ends the hold of the strike before
    // it.
    _held = {};
    if (contact.Kind != ContactKind::Serve && contact.Kind != ContactKind::Attack && contact.Kind != ContactKind::Tip &&
        contact.Kind != ContactKind::Block)
        return;

    // ImpactFeedback listens to the same events. The tier is that of this touch only if it has
    // been told of the contact first.
    const int skillTier = _runner && _runner->Feedback() ? _runner->Feedback()->SkillTier() : 0;
    const float speed = contact.OutgoingVelocity.Length();
    Hold(contact, resolved->SimTime, FeelWeight(contact.Kind, speed, skillTier));
    Kick(contact, Weight(contact.Kind, speed, skillTier));
}

// An attack's strength of 0.25 to 0.75 becomes a third to 1; each tier adds 0.18. A plain tip, at
// 0.24, stays just below what Kick asks for, and a serve weighs only what its tier adds.
float ImpactAccents::Weight(ContactKind kind, float speed, int skillTier) {
    const float strike = kind == ContactKind::Attack  ? ImpactFeedback::Strength(kind, speed) / 0.75f
                         : kind == ContactKind::Tip   ? 0.24f
                         : kind == ContactKind::Block ? 0.45f
                                                      : 0.0f;
    return base::Clamp01(strike + 0.18f * static_cast<float>(skillTier));
}

float ImpactAccents::FeelWeight(ContactKind kind, float outgoing, int skillTier) {
    if (kind == ContactKind::Block) return 0.0f;
    if (kind != ContactKind::Serve) return Weight(kind, outgoing, skillTier);
    // A serve is felt by its speed, from 0 at 15 m/s to 1 at 27; 21 m/s with tier 1 give 0.68.
    return base::Clamp01(base::Clamp01((outgoing - 15.0f) / 12.0f) + 0.18f * static_cast<float>(skillTier));
}

void ImpactAccents::Hold(const gameplay::ContactRecord& contact, float simTime, float feel) {
    const bool always = StrikeHoldAlways && contact.Kind != ContactKind::Block;
    _held.Seconds = always ? ImpactFeel::StrikeHoldSeconds(feel) : ImpactFeel::HoldSeconds(feel);
    if (!(_held.Seconds > 0.0f)) return;
    _held.IsBinding = true;
    _held.ContactTime = simTime;
    _held.Team = contact.Team;
    _held.Athlete = contact.PrimaryAthlete();
    // Ties the hold to this one action, so that PoseDebt does not delay the athlete's next one.
    _held.Action = _match.Team(contact.Team).Get(contact.PrimaryAthlete()).Action().Identity;
}

void ImpactAccents::Kick(const gameplay::ContactRecord& contact, float weight) {
    if (weight < 0.25f) return;
    const float now = _match.Clock().SimTime();
    // Height counts for less, which keeps the kick mostly level. A ball that hardly moves has no
    // direction to normalize, hence the fallback below.
    const engine::Vec3 way = engine::Scale(contact.OutgoingVelocity, {1.0f, 0.3f, 1.0f});
    _kickFrom = now;
    _kickStrength = weight;
    _kickDirection = engine::LengthSquared(way) > 0.001f ? way.Normalized() : engine::Forward;
    // Accents add up with weight. An attack without a skill tier gets streaks from 13.2 m/s, and
    // the user's team its flash from 19.2 m/s.
    if (weight >= 0.55f) {
        _streakFrom = now;
        _streakStrength = weight;
    }
    const TeamSide user = _match.Config().UserTeam;
    if (weight >= 0.8f && contact.Team == user) {
        _flashFrom = now;
        _flashColor = user == TeamSide::Near ? NearFlash : FarFlash;
    }
}

// ---- The hold

float ImpactAccents::BallDebt(float t) {
    const auto& flight = _match.Ball().Plan();
    if (Quiet() || !(_held.Seconds > 0.0f) || _match.Clock().IsPaused() || !flight ||
        _match.Phase() != gameplay::MatchPhase::InPlay)
        return 0.0f;
    if (_held.IsBinding) {
        // The flight of the strike has not begun yet.
        if (flight->StartSimTime() < _held.ContactTime - 0.02f) return 0.0f;
        // Bound once, to the first flight that starts no earlier than 0.02 s before the contact.
        // With a contact at 12.00, a set from 11.20 is passed over and a flight from 11.99 is
        // taken. The hold counts from the flight's start, not from the contact.
        _held.IsBinding = false;
        _held.From = flight->StartSimTime();
        _held.Segment = flight->SegmentId();
        if (MeetsBlock(*flight)) _held.Seconds = 0.0f;
    }
    if (flight->SegmentId() != _held.Segment) _held.Seconds = 0.0f;
    // Never more than the flight's age, or the ball would be drawn at a time before its flight
    // began.
    return std::min(ImpactFeel::Debt(t, _held.From, _held.Seconds), std::max(0.0f, t - flight->StartSimTime()));
}

bool ImpactAccents::MeetsBlock(const gameplay::BallFlightPlan& flight) const {
    const auto atNet = flight.SimTimeAtNetPlane();
    // Only a net crossing within the hold and the time to catch up matters; a later one leaves the
    // hold alone.
    if (!atNet || *atNet - flight.StartSimTime() >= _held.Seconds + ImpactFeel::CatchUpSeconds) return false;
    const float x = flight.PositionAt(*atNet).X;
    for (const gameplay::Athlete& blocker : _match.Team(Opponent(flight.InitiatingTeam())).FrontRowAthletes()) {
        const gameplay::AthleteAction& action = blocker.Action();
        if (action.Kind() == gameplay::AthleteActionKind::Block && action.IsProtected() &&
            std::abs(blocker.Position().X - x) <= 1.2f)
            return true;
    }
    return false;
}

// The striker gets the same debt as the ball, so that hand and ball stay together. This is no mere
// reading: BallDebt may bind or end the hold.
float ImpactAccents::PoseDebt(TeamSide team, gameplay::AthleteId athlete, std::int64_t actionIdentity, float t) {
    const bool held = _held.Team == team && _held.Athlete == athlete && _held.Action == actionIdentity;
    return held ? BallDebt(t) : 0.0f;
}

// ---- The picture

float ImpactAccents::Since(float from) const {
    // More than each of the three accents lasts, so that none shows in a pause.
    return _match.Clock().IsPaused() ? 999.0f : _match.Clock().SimTime() - from;
}

float ImpactAccents::KickStrength() const {
    const float age = Since(_kickFrom) / KickSeconds;
    return age < 1.0f ? base::Clamp01(_kickStrength * (1.0f - age)) : 0.0f;
}

bool ImpactAccents::Flashing() const { return Since(_flashFrom) < FlashSeconds; }

void ImpactAccents::OnGui() {
    // The GUI calls this for other events as well; painting belongs to Repaint alone.
    if (!OverThePicture || Quiet() || engine::Gui::Event().Kind != engine::GuiEventKind::Repaint) return;
    const engine::Camera* camera = engine::Camera::Main();
    if (!camera) return;
    const engine::Rect view = engine::FlippedY(camera->PixelRect(), static_cast<float>(engine::Screen::Height()));
    const float streaks = Since(_streakFrom) / StreakSeconds;
    // An age below 0 means that the clock went back before the strike; nothing is painted then.
    if (streaks >= 0.0f && streaks < 1.0f) PaintStreaks(view, streaks, _streakStrength);
    const float flash = Since(_flashFrom) / FlashSeconds;
    // The sine lets the flash linger first and drop late: halfway through, its alpha is still
    // 0.113 of 0.16.
    if (flash >= 0.0f && flash < 1.0f)
        engine::Gui::Fill(view, _flashColor.WithAlpha(std::sin((1.0f - flash) * base::Pi / 2.0f) * 0.16f));
}

} // namespace presentation
