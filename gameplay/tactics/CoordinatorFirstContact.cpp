/*
 * Chooses which athlete plays the first ball coming to the team, and with which motion.
 * PlanFirstContact drops flights that are to be left alone, may speed up the team, then builds a
 * FirstContactSearch, whose fields fix the shot, the delays and the pattern for that one call. The
 * attempts are walked in order, and the first motion that gives somebody a contact wins, however
 * much more time a later motion would leave. The winner is remembered in Receiver, which gives him
 * a small edge in the next plan. When nobody is found, LastChanceDig may try again with a delay
 * based on reflexes.
 */
#include <algorithm>
#include <cmath>
#include <span>

#include "base/Errors.h"
#include "base/Numbers.h"
#include "gameplay/tactics/TeamCoordinator.h"

namespace gameplay {
namespace {

using enum AthleteActionKind;

/// A way to play the ball; `Standing` digs are tried apart from those that need an arm thrown out.
struct Attempt {
    AthleteActionKind Motion;
    bool Standing = false;
};
constexpr std::array<Attempt, 3> ReflexOrder{{{Receive}, {Dig}, {Dive}}};
constexpr std::array<Attempt, 3> DiveFirst{{{Receive}, {Dive}, {Dig}}};
constexpr std::array<Attempt, 4> StandingFirst{{{Receive}, {Dig, true}, {Dive}, {Dig}}};

/// What a role is worth in seconds to spare, by `Role`.
struct RolePreference {
    float Serve;
    float OtherBall;
};
// The value is added to a candidate's preparation slack. On a serve, 0.10 s of slack in the second
// role counts as 0.18 and beats 0.30 s in the first, which counts as 0.10.
constexpr std::array<RolePreference, 5> RolePreferences{{
    {-0.2f, 0.0f},
    {0.08f, 0.02f},
    {-0.05f, 0.0f},
    {0.0f, 0.01f},
    {0.15f, 0.03f},
}};

// Throws for a role beyond the table, so a new role needs its own row above.
const RolePreference& PreferenceFor(const Athlete& athlete) {
    const auto index = static_cast<std::size_t>(athlete.Info().Role);
    if (index >= RolePreferences.size()) throw base::ArgumentOutOfRangeError("role");
    return RolePreferences[index];
}

bool IsAttacked(ContactKind shot) { return shot == ContactKind::Attack || shot == ContactKind::Tip; }

} // namespace

// Holds references to the plan and the ledger, so it must not outlive the call that made it.
struct TeamCoordinator::FirstContactSearch {
    const TeamCoordinator& Us;
    const BallFlightPlan& Plan;
    const ContactLedger& Ledger;
    float Now;
    /// The ball was not planned for when it set out.
    bool Late;

    // The caller gives the first five members and the rest are initialised in the order they are
    // declared. Shot, Serve, OwnBlockOut, Hard and Elapsed must stay above Reaction, because its
    // initialiser and ReadDelay read them.
    ContactKind Shot = Plan.ShotKind();
    bool Serve = Shot == ContactKind::Serve;
    ContactKind Kind = Serve ? ContactKind::Receive : ContactKind::Dig;
    bool OwnBlockOut = Us.ReadsOwnBlockOut(Plan);
    bool Hard = IsHard();
    bool Reflexes = Hard && Us._team.Profile().DigReflexReach > 0.0f;
    // A late plan takes off the time already flown: a delay of 0.08 s with 0.05 s elapsed leaves a
    // Reaction of 0.03 s, and never less than zero.
    float Elapsed = Late ? Now - Plan.StartSimTime() : 0.0f;
    float Reaction = std::max(0.0f, ReadDelay() - Elapsed);
    /// The receivers of the pattern go first.
    const ReceiveAttackPlan* Pattern = Serve ? Us.FirstAttackPlan() : nullptr;
    bool GuardStaysOut = Us.CanReserveSetterGuard(Plan, Ledger, Now);

    bool IsHard() const {
        return IsAttacked(Shot) || (Shot == ContactKind::Block && Us._tuning.DigHardRebounds &&
                                    Plan.InitialVelocity().Length() >= Us._tuning.HardReboundSpeed);
    }

    // Seconds before the team reacts, by kind of shot. A soft rebound takes half the team delay,
    // and less if the other side blocked: a team delay of 0.2 with CoverReadsBlock at 0.4 gives
    // 0.10 s off our own block and 0.06 s off theirs. Seam hesitation and the hard-serve delay
    // come on top.
    float ReadDelay() const {
        const GameplayTuning& tuning = Us._tuning;
        const float teamDelay = Us._team.ReadReactionDelay;
        float delay = 0.08f;
        if (OwnBlockOut)
            delay = 0.0f;
        else if (Hard)
            delay = tuning.DigStartupDelay + tuning.DigReadBase + tuning.DigReadScale * teamDelay;
        else if (Shot == ContactKind::Block)
            delay = teamDelay * 0.5f * (Plan.InitiatingTeam() == Us.Side() ? 1.0f : 1.0f - tuning.CoverReadsBlock);
        if (Serve) delay += Us.SeamHesitation(Plan, Now, Ledger);
        const bool canBeHard = Serve || Shot == ContactKind::Attack || Shot == ContactKind::Block;
        // The extra delay belongs to one flight segment, so a value left from an earlier flight
        // does not slow this one.
        if (canBeHard && Plan.SegmentId() == Us._hardServe.Segment) delay += Us._hardServe.Delay;
        return delay;
    }

    // A tip is hard but not struck, so it keeps the usual order even for a team with reflexes. The
    // span points into constants with static storage and stays valid after the call.
    std::span<const Attempt> Attempts() const {
        const bool struck = Shot == ContactKind::Attack || (Shot == ContactKind::Block && Hard);
        if (struck && Us._team.Profile().DigReflexReach > 0.0f) return ReflexOrder;
        if (Us._tuning.StandingDigsFirst) return StandingFirst;
        return DiveFirst;
    }

    // Without a pattern the `receivers` flag has no effect and everybody is considered at once. A
    // setter's guard who can still make his block is kept out of the dig.
    bool MayPlay(const Athlete& athlete, bool receivers) const {
        return (!Pattern || Pattern->IsReceiver(athlete.Id()) == receivers) && Us.TakesFirstBall(athlete.Id()) &&
               Ledger.Evaluate(Us.Side(), athlete.Id(), Kind).IsLegal &&
               !(GuardStaysOut && athlete.Id() == Us.SetterGuard());
    }

    // Both delays are multiplied by the Reaction attribute, so a lower value means a quicker
    // athlete. A ball going out off our own block gets no reflex delay and may be met further
    // outside the zone.
    Incoming BallFor(const Athlete& athlete) const {
        const float quickness = athlete.Attributes().Reaction;
        Incoming ball{Plan, Now, Kind, Reaction * quickness};
        if (Reflexes)
            ball.Reflex = OwnBlockOut ? 0.0f : std::max(0.0f, Us.DigReflexDelay(athlete) - Elapsed) * quickness;
        if (OwnBlockOut) ball.BeyondZone = std::max(0.0f, Us._tuning.SaveReachBeyondZone);
        return ball;
    }

    std::optional<PlannedContact> BestWith(const Attempt& attempt, bool receivers) const {
        Best<PlannedContact> best;
        for (const Athlete& athlete : Us._team.ActiveAthletes()) {
            if (athlete.Away || !MayPlay(athlete, receivers)) continue;
            const auto candidate = attempt.Standing ? Us.PlatformCandidate(athlete, BallFor(athlete), false)
                                                    : Us.GroundCandidate(athlete, BallFor(athlete), attempt.Motion);
            if (!candidate) continue;
            // It is too late for a run.
            if (Late && !OwnBlockOut && Vec3::HorizontalDistance(candidate->RootTarget(), athlete.Position()) > 1.0f)
                continue;
            const RolePreference& preference = PreferenceFor(athlete);
            // The athlete who already has the ball gets 0.01 s extra, so near ties do not swap the
            // receiver from one plan to the next.
            const float keepsBall = Us.Receiver == athlete.Id() ? 0.01f : 0.0f;
            best.Offer(candidate->PreparationSlack + (Serve ? preference.Serve : preference.OtherBall) + keepsBall,
                       *candidate);
        }
        return best.Candidate();
    }
};

// Returns nothing for a ball that is to be left or that nobody can reach. In both cases Receiver
// keeps its earlier value.
std::optional<PlannedContact> TeamCoordinator::PlanFirstContact(const BallFlightPlan& plan, const ContactLedger& ledger,
                                                                float now, bool allowReactiveDig, bool lateRecovery,
                                                                bool allowOutBall) {
    if (_tuning.MeshFlightsNotPlayed && OpponentFlightMeetsMesh(plan)) return std::nullopt;
    if (!allowOutBall && ReadsFlightAsOut(plan)) return std::nullopt;
    const float pace = DefenceRunScale(&plan, ledger);
    // Scales are only raised here, so an athlete who already runs faster keeps his pace.
    if (pace > 1.0f)
        for (Athlete& athlete : _team.ActiveAthletes()) athlete.SetRunScale(std::max(athlete.RunScale(), pace));

    const FirstContactSearch search{*this, plan, ledger, now, lateRecovery};
    const bool reactive = allowReactiveDig || lateRecovery || search.Reflexes;
    // The pattern's receivers go through their whole list first, so a receiver who has to dive
    // comes before a non-receiver who could stay on his feet.
    for (const bool receivers : {true, false}) {
        for (const Attempt& attempt : search.Attempts()) {
            // A dig with an arm thrown out needs leave from the caller, a late plan or a team with
            // reflexes.
            if (attempt.Motion == Dig && !attempt.Standing && !reactive) continue;
            if (const auto contact = search.BestWith(attempt, receivers)) {
                Receiver = contact->Athlete;
                return contact;
            }
        }
        if (!search.Pattern) break;
    }
    const bool lastChance = allowReactiveDig && !lateRecovery && _tuning.UserLastChanceDig;
    return lastChance ? LastChanceDig(plan, ledger, now, search.Kind) : std::nullopt;
}

// Adds delay when two possible receivers are about equally far from the ball. With the nearest at
// 1.0 m and 1.3 m and a seam width of 1 m, `shared` is 0.7, so 0.2 s of hesitation at scale 1
// becomes 0.14 s. A gap of the full width or more gives none.
float TeamCoordinator::SeamHesitation(const BallFlightPlan& plan, float now, const ContactLedger& ledger) const {
    if (!(_tuning.SeamHesitationSeconds > 0.0f)) return 0.0f;
    constexpr float UsualReach = 2.4f;
    const float height = ContactStance::PreferredHeight(Receive, UsualReach);
    const auto meeting = FindInterceptOnOurSide(plan, now, height);
    if (!meeting) return 0.0f;

    const ReceiveAttackPlan* pattern = FirstAttackPlan();
    FixedList<float, 6> distances;
    for (const Athlete& athlete : _team.ActiveAthletes())
        if ((!pattern || pattern->IsReceiver(athlete.Id())) &&
            ledger.Evaluate(Side(), athlete.Id(), ContactKind::Receive).IsLegal)
            distances.push_back(Vec3::HorizontalDistance(athlete.Position(), meeting->Point));
    // A lone receiver has nobody to hesitate with, and the lines below read two distances.
    if (distances.size() < 2) return 0.0f;
    distances.Sort();
    const float shared = base::Clamp01(1.0f - (distances[1] - distances[0]) / _tuning.SeamWidthMetres);
    return shared * _tuning.SeamHesitationSeconds * _team.SeamHesitationScale;
}

bool TeamCoordinator::CanReserveSetterGuard(const BallFlightPlan& plan, const ContactLedger& ledger, float now) const {
    constexpr float Reach = 0.65f;
    if (!_watchingSetter || plan.ShotKind() != ContactKind::Tip || ledger.HitsUsedBy(Opponent(Side())) != 2)
        return false;
    const auto crossing = plan.SimTimeAtNetPlane();
    if (!crossing) return false;
    const Vec3 ball = plan.PositionAt(*crossing);
    const Athlete& guard = _team.Get(SetterGuard());
    const AthleteAttributes& body = guard.Attributes();
    // GuardSetterTip has the same height limit, and the two must agree, or the guard would be kept
    // from digging a ball he will not jump for. A standing reach of 2.4 m and a jump of 0.6 m give
    // 2.4 + 0.54 + 0.05 = 2.99 m.
    if (ball.Y > body.StandingReach + 0.9f * body.JumpHeight + 0.05f) return false;

    const Vec3 spot = Floor(BlockSpot(LaneU(ball.X)));
    const float left = *crossing - now;
    const AthleteActionProfile& block = AthleteActionProfiles::Get(Block);
    const AthleteAction& action = guard.Action();
    // In a block already begun, the crossing must fall between takeoff and landing: 0.2 s elapsed
    // and 0.3 s left mean 0.5 s on the block's own clock.
    if (action.Kind() == Block && action.IsProtected() && !action.ContactRegistered) {
        const float then = action.Elapsed + left;
        return then >= block.Takeoff && then <= block.Landing &&
               Vec3::HorizontalDistance(guard.Position(), spot) <= Reach;
    }
    // A run of 0.3 s, the fixed 0.1 s and a lead of 0.2 s need at least 0.6 s before the crossing.
    return guard.IsAvailableForNewAction() && !JustUpFromTheFloor(guard) &&
           guard.TimeToReach(spot, Reach) + 0.1f + block.GameplayContactLead <= left;
}

// On their feet, athletes try one step after another, and the first step that yields a candidate
// ends the search. Otherwise dig and dive are both tried and compared by slack.
std::optional<PlannedContact> TeamCoordinator::LastChanceDig(const BallFlightPlan& plan, const ContactLedger& ledger,
                                                             float now, ContactKind kind) {
    if (!IsAttacked(plan.ShotKind()) && plan.ShotKind() != ContactKind::Block) return std::nullopt;
    const bool onFeet = _tuning.LastChanceOnFeet;
    const std::int32_t steps = onFeet ? 4 : 2;
    Best<PlannedContact> best;
    for (std::int32_t step = 0; step < steps && !(onFeet && best); ++step) {
        for (const Athlete& athlete : _team.ActiveAthletes()) {
            if (!TakesFirstBall(athlete.Id()) || !ledger.Evaluate(Side(), athlete.Id(), kind).IsLegal) continue;
            // This stands as the ball's Reaction in place of the usual read delay: 0.2 s with an
            // attribute of 0.9 and a share of 0.5 gives 0.09 s.
            const float reflex =
                DigReflexDelay(athlete) * athlete.Attributes().Reaction * _tuning.LastChanceReflexShare;
            const Incoming ball{plan, now, kind, reflex};
            const auto candidate =
                onFeet ? LastChanceStep(athlete, ball, step) : GroundCandidate(athlete, ball, step == 0 ? Dig : Dive);
            if (candidate) best.Offer(candidate->PreparationSlack + PreferenceFor(athlete).OtherBall, *candidate);
        }
    }
    if (best) Receiver = best->Athlete;
    return best.Candidate();
}

std::optional<PlannedContact> TeamCoordinator::LastChanceStep(const Athlete& athlete, const Incoming& ball,
                                                              std::int32_t step) const {
    if (athlete.Away) return std::nullopt;
    Incoming close = ball;
    // Steps 0 to 2 use the short delay as reflex time too, while the final dive takes the ball as
    // it was passed in.
    close.Reflex = ball.Reaction;
    switch (step) {
        case 0:
            return LungeCandidate(athlete, close, Receive);
        case 1:
            return PlatformCandidate(athlete, close, true);
        case 2:
            return _tuning.SideDigs ? BestLunge(athlete, close, {0, -1, 1}) : BestLunge(athlete, close, {0});
        default:
            return LungeCandidate(athlete, ball, Dive);
    }
}

} // namespace gameplay
