/*
 * Turns the user's open prompts and the planned contact of the ball into rings on the court.
 * AddPromptRings picks the helpers by what is open; each helper works out feet, radius and colour
 * and hands the result to the markers. Radii come from the match seconds left, so a ring closes as
 * the touch comes near. The bands are mapped from seconds to metres in the same way as rings,
 * which is how a moment becomes a place on the floor.
 */
#include "presentation/hud/court/HudRings.h"

#include <algorithm>
#include <limits>

#include "gameplay/core/TeamSpace.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/hud/HudControls.h"
#include "presentation/hud/court/CourtMarkers.h"
#include "presentation/hud/court/CourtReading.h"

namespace presentation {

namespace {

using engine::Color;
using engine::Vec3;
using gameplay::TeamSpace::OpponentCourtToWorld;

constexpr Color RingWait{1.0f, 0.85f, 0.25f, 0.95f};
constexpr Color RingGo{0.35f, 1.0f, 0.45f};
constexpr Color RingDone{0.3f, 0.9f, 1.0f, 0.95f};
constexpr Color RingAuto{1.0f, 1.0f, 1.0f, 0.8f};
constexpr Color RingLate{1.0f, 0.33f, 0.28f};
constexpr Color RingThem{1.0f, 0.42f, 0.36f, 0.95f};
constexpr Color RingTempo{1.0f, 0.35f, 0.9f};
constexpr Color RingPasser{1.0f, 0.65f, 0.25f, 0.75f};
constexpr Color RingHeld{1.0f, 1.0f, 1.0f, 0.6f};
constexpr Color RingSweet{1.0f, 1.0f, 1.0f, 0.9f};
constexpr Color PerfectBand{1.0f, 0.85f, 0.2f, 0.5f};

// Metres.
constexpr float ClosedRadius = 0.55f;
constexpr float TimingOpenRadius = 1.5f;
constexpr float HeldRingOpenRadius = 1.7f;
constexpr float PassOpenRadius = 2.0f;
// Distance from the net at which the rings of the rival passers are drawn.
constexpr float PasserDepth = 6.4f;

constexpr float PassApproachSeconds = 1.2f;
// Real seconds; multiplied by the game speed before it meets match seconds.
constexpr float LateTapBufferSeconds = 0.06f;
constexpr float ShortestSetChoice = 0.45f;

/// Of a ring that closes from `open` within `duration`.
float ClosingRadius(float open, float remaining, float duration) {
    // Linear in time, and held at the open radius before the span and at the closed one after it.
    // Opening at 1.5 with half the time left gives 0.55 + 0.5 * 0.95 = 1.025. The lower limit on
    // the duration prevents a division by zero.
    return base::Lerp(ClosedRadius, open, base::Clamp01(remaining / std::max(duration, 0.01f)));
}

float TimingRadius(float remaining, float duration) { return ClosingRadius(TimingOpenRadius, remaining, duration); }
float PassRadius(float remaining) { return ClosingRadius(PassOpenRadius, remaining, PassApproachSeconds); }

float ReceiveRadius(const HudState& state, float remaining) {
    const gameplay::MatchSimulation& match = state.Match;
    // Without a budget, the ring falls back to the plain approach of 1.2 seconds.
    const float budget = match.Tuning().UserRingShowsEarly ? match.ReceptionRingBudget(state.User) : 0.0f;
    if (budget <= 0.0f) return PassRadius(remaining);
    // The ring is fully closed this long before the contact, not at it. At game speed 1 that is
    // 0.06 match seconds, or less if the late room is smaller. Taking it from both the time left
    // and the budget keeps the start at the open radius.
    const float late = std::min(match.Config().GameSpeed * LateTapBufferSeconds, match.LatePassRoom(state.User));
    return ClosingRadius(HeldRingOpenRadius, remaining - late, budget - late);
}

Color RingColour(PassRingPhase phase) {
    return phase == PassRingPhase::Perfect ? RingGo : phase == PassRingPhase::Late ? RingLate : RingWait;
}

/// Between two steps of the match, as he is drawn.
Vec3 FeetOf(const HudState& state, gameplay::TeamSide team, gameplay::AthleteId id) {
    const gameplay::Athlete& athlete = state.Match.Team(team).Get(id);
    // Drawing at the simulated position alone would make the ring jump from step to step while the
    // figure glides.
    return Vec3::Lerp(athlete.PreviousPosition(), athlete.Position(), state.Match.Clock().StepAlpha());
}

Vec3 FeetOf(const HudState& state, gameplay::AthleteId id) { return FeetOf(state, state.User, id); }

// Reads the options without a check, so they must be open. One ring closes around the player who
// is to touch the ball, and a steady one marks each hitter who can be set.
void AddSetRings(const HudState& state, ChoiceChips& choices, CourtMarkers& markers) {
    const auto& planned = state.Match.Ball().PlannedContact;
    if (!planned) return;
    const float left = state.SecondsTo(state.Options->DeadlineSimTime);
    // The whole time for the choice, from the prompt to its deadline, with a floor so that a very
    // short prompt does not snap shut.
    const float span = std::max(state.Options->DeadlineSimTime - state.Options->SimTime, ShortestSetChoice);
    // With an infinite window no choice counts as too early, unlike a tap for a pass or a spike.
    markers.Ring({FeetOf(state, planned->Team, planned->Athlete), TimingRadius(left, span), 0.05f,
                  RingColour(TimingRing::Phase(left, std::numeric_limits<float>::infinity(),
                                               state.Match.LatePassRoom(state.User)))});
    for (const gameplay::LaneChip& chip : choices.SetChips()) {
        // A drill may do without the hitters.
        if (!chip.Available || chip.FreeBall || state.Match.UserTeam().Get(chip.Athlete).Away) continue;
        // The committed colour wins over the one for a fast set, so the user sees his choice even
        // on a quick attack.
        const Color color = chip.Committed ? RingGo : chip.Fast ? RingTempo : RingDone;
        markers.Ring({FeetOf(state, chip.Athlete), 0.62f, chip.Fast ? 0.06f : 0.045f, color, 0.14f});
    }
}

void AddRivalHitterRing(const HudState& state, CourtMarkers& markers) {
    const auto& planned = state.Match.Ball().PlannedContact;
    // The user's own attack is left out, as AddAttackRing draws that from its prompt.
    if (!planned || planned->Team == state.User || planned->Kind != gameplay::ContactKind::Attack) return;
    markers.Ring({FeetOf(state, planned->Team, planned->Athlete), 0.7f, 0.05f, RingThem, 0.12f});
}

void AddPasserRings(const HudState& state, CourtMarkers& markers) {
    // Only the sideways place is read from each passer; the depth is fixed, so the three rings lie
    // in one row even if somebody steps forward.
    for (const float u : CourtReading::Passers(state))
        markers.Ring({OpponentCourtToWorld(state.User, u, PasserDepth), 0.9f, 0.04f, RingPasser, 0.1f});
}

void AddAttackRing(const HudState& state, CourtMarkers& markers) {
    const gameplay::MatchSimulation& match = state.Match;
    const float left = state.SecondsTo(state.Attack->ContactSimTime);
    const float window = match.AttackWindow();
    CourtRing ring = AttackRing(state, FeetOf(state, state.Attack->Hitter), left, state.AttackAnswered());
    // The band shows while a tap can still be timed: not after an answer, not before the window
    // opens, and not where the match leaves timing free.
    if (!state.AttackAnswered() && left <= window && !match.UserAttackTimingFree(state.User)) {
        // The zone lies half to each side of the ideal lead. With a window of 1 second, an ideal
        // lead of 0.3 and a zone of 0.2, the band runs from the radius at 0.2 seconds, 0.74, to
        // that at 0.4, 0.93. Ring and band share one window, so the ring crosses the band just
        // during the zone.
        const float half = 0.5f * match.AttackExcellentZone(gameplay::ShotKind::Spike, state.User);
        ring.BandInner = TimingRadius(match.AttackIdealLead() - half, window);
        ring.BandOuter = TimingRadius(match.AttackIdealLead() + half, window);
        ring.Band = PerfectBand;
    }
    markers.Ring(ring);
}

void AddHeldReceptionRing(const HudState& state, CourtMarkers& markers) {
    gameplay::AthleteId receiver;
    float showsAt = 0.0f, opensAt = 0.0f, dueAt = 0.0f;
    if (!state.Match.HeldReception(state.User, receiver, showsAt, opensAt, dueAt)) return;
    // The time since the ring appeared, as a share of the wait. Shown at 10 and opening at 12, it
    // is half way at 11, with a radius of 1.85. It ends at 1.7, the radius from which
    // ReceiveRadius starts when it has a budget.
    const float waited = base::Clamp01(-state.SecondsTo(showsAt) / std::max(opensAt - showsAt, 0.01f));
    markers.Ring({FeetOf(state, receiver), base::Lerp(PassOpenRadius, HeldRingOpenRadius, waited), 0.07f, RingHeld});
}

void AddReceptionRings(const HudState& state, CourtMarkers& markers) {
    const gameplay::MatchSimulation& match = state.Match;
    const gameplay::ReceivePromptEvent& prompt = *state.Receive;
    const float left = state.SecondsTo(prompt.ContactSimTime);
    // Either the user has answered or the pass plays itself; in both cases there is nothing left
    // to time, so the aids for timing are dropped.
    const bool decided = prompt.Committed || prompt.Automatic;
    CourtRing ring = ReceptionRing(state, FeetOf(state, prompt.Receiver), left, prompt.Committed);
    // ReceptionRing knows only of the user's answer, so the automatic colour is laid over its
    // result. A committed pass keeps the answered one.
    if (prompt.Automatic && !prompt.Committed) ring.Color = RingAuto;
    if (!decided && !match.PassReactionOrder(state.User)) {
        const float perfect = match.PerfectPassZone(state.User), late = match.LatePassRoom(state.User);
        markers.Ring({ring.Center, PassRadius(PassRing::Sweet(perfect, late)), 0.035f, RingSweet});
        // Late and perfect limits become radii, widened a little so that a narrow zone stays
        // visible. On this scale 0.3 seconds lie at 0.55 + 0.25 * 1.45, about 0.91.
        ring.BandInner = PassRadius(late) - 0.05f;
        ring.BandOuter = PassRadius(perfect) + 0.03f;
        ring.Band = ring.Color.WithAlpha(0.7f);
    }
    markers.Ring(ring);

    if (!prompt.ContactPoint) return;
    // A negative fraction means there is no arc to show, and the marker at the contact point then
    // goes without.
    const float arc = gameplay::ReceptionCue::ArcFraction(left, match.ReceptionWindow());
    markers.Ring({*prompt.ContactPoint, 0.45f, 0.06f, ring.Color, 0.16f,
                  decided || arc < 0.0f ? std::nullopt : std::optional(arc)});
}

} // namespace

CourtRing ReceptionRing(const HudState& state, Vec3 feet, float remaining, bool answered) {
    // The answered colour replaces the phase, so a ring no longer turns late once the user has
    // tapped.
    return {feet, ReceiveRadius(state, remaining), 0.09f,
            answered ? RingDone : RingColour(CourtReading::PassPhase(state, remaining))};
}

CourtRing AttackRing(const HudState& state, Vec3 feet, float remaining, bool answered) {
    return {feet, TimingRadius(remaining, state.Match.AttackWindow()), 0.06f,
            answered ? RingDone : RingColour(CourtReading::SpikePhase(state, remaining))};
}

void AddPromptRings(HudControls& controls, CourtMarkers& markers) {
    const HudState& state = controls.State;
    if (state.Options) AddSetRings(state, controls.Choices, markers);
    if (state.Match.Phase() == gameplay::MatchPhase::InPlay) AddRivalHitterRing(state, markers);
    if (state.Serve) AddPasserRings(state, markers);
    // A serve that is still being dragged keeps its markers even when no serve prompt is open.
    if (state.Serve || state.Dragging(GestureKind::PendingServe)) controls.Serve.SyncServeMarkers(markers);
    if (state.Attack) AddAttackRing(state, markers);
    // The held ring stands in until the prompt opens; drawing both would put two rings on the
    // receiver.
    if (state.Receive)
        AddReceptionRings(state, markers);
    else
        AddHeldReceptionRing(state, markers);
}

} // namespace presentation
