/*
 * Works out which sets a team can still play from the coming second contact, and for each one who
 * hits, in which lane and where. `Compute` runs a short-lived planner over the front row, then the
 * combinations, then the back row; this order matters, because combinations need the quick hitter
 * found before and the back row only fills lanes left free. A hitter is offered only if he can
 * reach his take-off before the ball does. When nobody is left, the plan holds a single free ball,
 * so it is never empty. The functions after the planner turn an option into lanes, places and
 * flight times.
 */
#include "gameplay/tactics/PlayPlanner.h"

#include <algorithm>
#include <array>

#include "base/Errors.h"
#include "gameplay/core/ContactLedger.h"
#include "gameplay/core/LineupController.h"
#include "gameplay/physics/AthleteActionProfile.h"
#include "gameplay/tactics/Formations.h"
#include "gameplay/tactics/ReceivePatterns.h"
#include "gameplay/tactics/TeamState.h"

namespace gameplay {

bool PlayPlanResult::HasAttackOption() const {
    // The free ball is added only to an empty list, so looking at the first option is enough.
    return !Options.empty() && Options.front().Template != PlayTemplateKind::FreeBall;
}

const PlayOption& PlayPlanResult::Conservative() const {
    const auto slow = std::find_if(Options.begin(), Options.end(), [](const PlayOption& o) { return !o.IsFast(); });
    // Without a slow option the first one answers, so the list must not be empty; `Run` sees to
    // that.
    return slow == Options.end() ? Options.front() : *slow;
}

namespace PlayPlanner {
namespace {

/// The least pass quality for a set to the back row, and for a central quick.
constexpr float PoorPassThreshold = 0.35f;
constexpr float QuickPassThreshold = 0.6f;
/// Seconds that a back-row hitter must have to spare.
constexpr float BackRowSpare = 0.25f;

// From left to right. This is also the order in which options are numbered and in which athletes
// claim their lanes.
constexpr std::array<std::int32_t, 3> FrontRow{4, 3, 2};
constexpr std::array<std::int32_t, 3> BackRow{5, 6, 1};

/// A kind of set whose templates stand in the order of the lanes.
PlayTemplateKind InLane(PlayTemplateKind left, Lane lane) {
    // Adds the lane's value to the leftmost kind, so the left, middle and right kinds of a family
    // must follow one another in the enumeration.
    return static_cast<PlayTemplateKind>(static_cast<std::int32_t>(left) + static_cast<std::int32_t>(lane));
}

bool Performs(const Athlete& athlete, AthleteActionKind kind) {
    return athlete.Action().IsProtected() && athlete.Action().Kind() == kind;
}

/// Down after a one-arm dig.
bool HasLunged(const Athlete& athlete) {
    const auto& stance = athlete.Action().ContactStance;
    return Performs(athlete, AthleteActionKind::Dig) && stance && stance->Lunge() != 0;
}

bool IsDiving(const Athlete& athlete) {
    return athlete.Activity() == AthleteActivity::Diving || Performs(athlete, AthleteActionKind::Dive);
}

/// One call of `Compute`.
class Planner {
public:
    // The request is only referred to and must outlive the planner. Its tuning, athletes, roster,
    // lineup and ledger must not be null; the receive plan may be.
    explicit Planner(const PlayPlanRequest& request)
        : _request(request),
          _tuning(*request.Tuning),
          _spike(AthleteActionProfiles::Get(AthleteActionKind::Spike)),
          _untilSet(request.SetterContactSimTime - request.NowSimTime) {}

    PlayPlanResult Run() {
        // An attack takes two contacts, the set and the hit. With fewer left, only the free ball
        // remains.
        if (_request.Ledger->RemainingHits(_request.Team) >= 2) {
            for (const std::int32_t position : FrontRow) OfferFrontRow(position);
            // An emergency setter gets high sets to the front row only; `OfferFast` refuses him as
            // well.
            if (!_request.SetterIsEmergency) {
                OfferCombinations();
                OfferBackRow();
            }
        }
        if (_result.Options.empty()) {
            _result.UnavailableReasons.emplace_back("NO ELIGIBLE HITTER — FREE BALL");
            Add(PlayTemplateKind::FreeBall, _request.Setter, Lane::Middle, "FREE BALL");
        }
        // The result is moved out, so a planner can run only once.
        return std::move(_result);
    }

private:
    const Athlete& Get(AthleteId id) const { return _request.Athletes->Get(id); }
    Role RoleOf(AthleteId id) const { return _request.Roster->RoleOf(id); }
    bool Sets(AthleteId id) const {
        // Both the setter of this contact and the one named by the receive plan are kept out of
        // the hitters; they can be different athletes.
        return id == _request.Setter || (_request.ReceiveAttackPlan && id == _request.ReceiveAttackPlan->Setter());
    }
    Lane LaneOf(AthleteId hitter) const {
        return AttackLane(*_request.Lineup, *_request.Roster, _request.Setter, hitter, _request.ReceiveAttackPlan);
    }

    PlayOption& Add(PlayTemplateKind kind, AthleteId hitter, Lane lane, std::string_view label) {
        // Ids start at 1 and follow the order of the offers. Callers finish filling the returned
        // option before they add another.
        return _result.Options.emplace_back(
            PlayOption{.OptionId = static_cast<std::int32_t>(_result.Options.size()) + 1,
                       .Template = kind,
                       .Hitter = hitter,
                       .Lane = lane,
                       .Label = std::string(label),
                       .Flight = {},
                       .TargetU = {},
                       .TargetV = {}});
    }
    void Refuse(std::string_view lane, std::string_view reason) {
        _result.UnavailableReasons.push_back(std::string(lane) + std::string(reason));
    }

    /// Where the hitter takes off to strike a set at that place.
    Vec3 Plant(const Athlete& hitter, float u, float v) const {
        // The spot lies 2 cm below the hitter's full reach, as in `ContactPoint`, so that the plan
        // and the later contact agree.
        const Vec3 spot = TeamSpace::ToWorld(_request.Team, u, v, hitter.Attributes().AttackReach() - 0.02f);
        return hitter.AttackPlant(hitter.CreateAirContactFrame(spot, AthleteActionKind::Spike));
    }
    /// Seconds until the hitter must take off.
    float Available(float flight) const { return _untilSet + flight - (_spike.Contact - _spike.Takeoff); }
    // The time left runs until the ball arrives, not until take-off: the hitter's delay and the
    // lead of the spike's contact must both fit into it.
    bool CanStartInTime(const Athlete& hitter, float flight) const {
        return hitter.GroundActionDelay() + _spike.GameplayContactLead <= _untilSet + flight;
    }
    /// What the hitter is doing keeps him too long.
    bool Busy(const Athlete& hitter, Vec3 plant, float available) const {
        const AthleteAction& action = hitter.Action();
        if (!_tuning.HitterBusyNotOffered || !action.IsProtected()) return false;
        const bool attacks = action.Kind() == AthleteActionKind::Spike || action.Kind() == AthleteActionKind::Tip;
        // An attack that has not yet met the ball does not count as being busy.
        if (attacks && !action.ContactRegistered) return false;
        const float delay = hitter.GroundActionDelay();
        // The delay inside the approach time is replaced by the longer of itself and the rest of
        // the action less the grace. With an approach of 1.2 s, a delay of 0.2, 0.9 remaining and
        // a grace of 0.1, he needs 1.0 + 0.8 = 1.8 s.
        return available < hitter.TimeToApproach(plant, 0.0f) - delay +
                               std::max(delay, action.Remaining() - _tuning.HitterBusyGrace);
    }

    void OfferFrontRow(std::int32_t position) {
        const AthleteId id = _request.Lineup->OccupantAtPosition(position);
        const Athlete& hitter = Get(id);
        // These athletes are passed over without a reason, since they are no hitters in this
        // rally; the refusals below do leave one.
        if (Sets(id) || RoleOf(id) == Role::Libero || hitter.Away) return;
        const Lane lane = LaneOf(id);
        const std::string_view label = LaneLabel(lane);
        // A hitter who cannot reach the high set is not asked about the fast one.
        if (const std::string_view reason = NoHighSet(hitter, lane); !reason.empty()) return Refuse(label, reason);
        Add(InLane(PlayTemplateKind::HighLeft, lane), id, lane, label);
        if (_request.QuickUnlocked) OfferFast(hitter, lane, label);
    }

    /// Empty when the hitter can strike a high set.
    std::string_view NoHighSet(const Athlete& hitter, Lane lane) const {
        const float flight = _tuning.HighSetFlightTime;
        const Vec3 plant = Plant(hitter, LaneU(lane, _tuning, false), _tuning.AttackContactV);
        const float available = Available(flight);
        // The order of the tests picks the reason shown: being on the floor comes before
        // recovering, and recovering before being out of position.
        if (hitter.IsKnockedDown() || HasLunged(hitter) || (_tuning.DiverNotOffered && IsDiving(hitter)))
            return ": HITTER ON THE FLOOR";
        const bool late = hitter.TimeToApproach(plant, 0.0f) > available;
        // A late hitter counts as recovering only while he has recovery left; otherwise he is
        // merely out of position.
        if (Busy(hitter, plant, available) || (hitter.RecoveryRemaining() > 0.0f && late)) return ": HITTER RECOVERING";
        if (late || !CanStartInTime(hitter, flight)) return ": HITTER OUT OF POSITION";
        return {};
    }

    void OfferFast(const Athlete& hitter, Lane lane, std::string_view label) {
        // Only a middle blocker in the middle lane hits the quick. Anyone else there gets the
        // ordinary fast set of the lane, with its own threshold and flight.
        const bool quick = lane == Lane::Middle && RoleOf(hitter.Id()) == Role::MiddleBlocker;
        if (_request.SetterIsEmergency) return Refuse(label, " FAST UNAVAILABLE — EMERGENCY SETTER");
        if (_request.PassQuality < (quick ? QuickPassThreshold : _tuning.FastPassThreshold))
            return Refuse(label, " FAST UNAVAILABLE — PASS TOO FAR");

        const Vec3 end = TeamSpace::ToWorld(_request.Team, LaneU(lane, _tuning, false), _tuning.AttackContactV);
        const float flight = quick ? _tuning.QuickSetFlightTime : FastFlight(_tuning, _request.SetterContactPoint, end);
        // The quick has its own u in the middle lane, so the take-off must be worked out for it
        // and not for the lane's centre.
        const Vec3 plant = Plant(hitter, LaneU(lane, _tuning, quick), _tuning.AttackContactV);
        const float available = Available(flight);
        if (hitter.TimeToApproach(plant, 0.0f) > available || !CanStartInTime(hitter, flight) ||
            Busy(hitter, plant, available))
            return Refuse(label, " FAST UNAVAILABLE — HITTER LATE");

        const PlayTemplateKind kind = quick ? PlayTemplateKind::CentralQuick : InLane(PlayTemplateKind::FastLeft, lane);
        PlayOption& option = Add(kind, hitter.Id(), lane, "FAST");
        // Remembers the quick hitter, on whom `OfferCombinations` depends. For other fast sets the
        // flight is noted only where it differs from the tuned one.
        if (quick)
            _quickHitter = hitter.Id();
        else if (flight != _tuning.FastSetFlightTime)
            option.Flight = flight;
    }

    /// Second hitters who follow the central quick.
    void OfferCombinations() {
        // Without a quick there is nobody to draw the block, so no second hitter is offered.
        if (!_tuning.Combinations || !_quickHitter || _request.PassQuality < _tuning.CombinationPassThreshold) return;
        for (const std::int32_t position : FrontRow) {
            const AthleteId id = _request.Lineup->OccupantAtPosition(position);
            const Athlete& hitter = Get(id);
            if (Sets(id) || id == *_quickHitter || RoleOf(id) == Role::Libero || hitter.Away) continue;
            // Stricter than for a high set: any protected dig or any recovery left rules the
            // hitter out.
            if (Performs(hitter, AthleteActionKind::Dig) || IsDiving(hitter) || hitter.RecoveryRemaining() > 0.0f)
                continue;
            const Lane lane = LaneOf(id);
            if (lane == Lane::Middle) continue;
            // A hitter from the left runs the tandem, 0.3 m to the left of the quick; one from the
            // right runs the X.
            const bool tandem = lane == Lane::Left;
            const float u = tandem ? _tuning.QuickLaneU - 0.3f : _tuning.CrossXU;
            // The second ball flies longer than the quick by the delay of its kind: a quick of 0.4
            // s and a delay of 0.3 make 0.7 s.
            const float flight = _tuning.QuickSetFlightTime + (tandem ? _tuning.TandemDelay : _tuning.CrossXDelay);
            const Vec3 plant = Plant(hitter, u, _tuning.AttackContactV);
            if (hitter.TimeToApproach(plant, 0.0f) > Available(flight) || !CanStartInTime(hitter, flight)) continue;
            // The lane is the middle, where the ball goes, although the hitter comes from a wing.
            // The u must be set with it, or `TargetU` would answer the place of the lane.
            PlayOption& option = Add(tandem ? PlayTemplateKind::Tandem : PlayTemplateKind::CrossX, id, Lane::Middle,
                                     tandem ? "TANDEM" : "X");
            option.Flight = flight;
            option.TargetU = u;
        }
    }

    void OfferBackRow() {
        // The tuning must allow both the back-row attack and running through the approach, and the
        // request must ask for it.
        if (!_tuning.BackRowAttack || !_tuning.ApproachRunThrough || !_request.BackRow) return;
        if (_request.PassQuality < PoorPassThreshold) return;
        struct Chance {
            gameplay::Lane Lane;
            PlayTemplateKind Template;
            float U;
            std::array<Role, 2> Roles;
        };
        const float outside = _tuning.BackRowOutsideU;
        // The order is the order of offering: right, left, then middle. Each chance names the role
        // it is meant for and a substitute role.
        const std::array<Chance, 3> chances{{
            {Lane::Right, PlayTemplateKind::BackRight, outside, {Role::Opposite, Role::OutsideHitter}},
            {Lane::Left, PlayTemplateKind::BackLeft, -outside, {Role::OutsideHitter, Role::Opposite}},
            {Lane::Middle, PlayTemplateKind::Pipe, 0.0f, {Role::OutsideHitter, Role::Opposite}},
        }};
        std::optional<AthleteId> last;
        for (const Chance& chance : chances) {
            // A front-row set, high or fast, closes its lane. Combinations are filed under the
            // middle but do not close it for the pipe.
            const bool taken = std::any_of(_result.Options.begin(), _result.Options.end(), [&](const PlayOption& o) {
                return o.Lane == chance.Lane && !o.Combination();
            });
            if (taken) continue;
            const std::optional<AthleteId> hitter = BackRowHitter(chance.Roles, chance.U, last);
            if (!hitter) continue;
            PlayOption& option = Add(chance.Template, *hitter, chance.Lane, LaneLabel(chance.Lane));
            option.TargetU = chance.U;
            option.TargetV = _tuning.BackRowContactV;
            // Only the hitter of the latest back-row option is barred from the next one. If the
            // right goes to one athlete and the left to another, the first may still be offered
            // the pipe.
            last = hitter;
        }
    }

    std::optional<AthleteId> BackRowHitter(const std::array<Role, 2>& roles, float u,
                                           std::optional<AthleteId> last) const {
        // The role counts before the place: every back-row position is tried for the first role
        // before the second role is looked at.
        for (const Role role : roles)
            for (const std::int32_t position : BackRow) {
                const AthleteId id = _request.Lineup->OccupantAtPosition(position);
                if (RoleOf(id) == role && !Sets(id) && id != last && CanHitFromBackRow(Get(id), u)) return id;
            }
        return std::nullopt;
    }

    bool CanHitFromBackRow(const Athlete& hitter, float u) const {
        if (hitter.Away || hitter.IsKnockedDown() || IsDiving(hitter) || HasLunged(hitter)) return false;
        const float flight = _tuning.HighSetFlightTime;
        const Vec3 plant = Plant(hitter, u, _tuning.BackRowContactV);
        const float available = Available(flight);
        // The spare time is asked for twice, once for the approach and once for the action he is
        // still in, because the run-up is longer than at the net.
        return hitter.TimeToApproach(plant, 0.0f) + BackRowSpare <= available && CanStartInTime(hitter, flight) &&
               !Busy(hitter, plant, available - BackRowSpare);
    }

    const PlayPlanRequest& _request;
    const GameplayTuning& _tuning;
    const AthleteActionProfile& _spike;
    // Seconds from now until the setter touches the ball; the flight of a set is added to it.
    float _untilSet;
    // Written by `OfferFast` and read by `OfferCombinations`; empty while no quick has been
    // offered.
    std::optional<AthleteId> _quickHitter;
    PlayPlanResult _result;
};

Lane PreferredLane(Role role) {
    // An opposite goes to the right, and so does any role not named here.
    return role == Role::OutsideHitter ? Lane::Left : role == Role::MiddleBlocker ? Lane::Middle : Lane::Right;
}

} // namespace

PlayPlanResult Compute(const PlayPlanRequest& request) { return Planner(request).Run(); }

Lane AttackLane(const LineupController& lineup, const TeamRoster& roster, AthleteId setter, AthleteId hitter,
                const ReceiveAttackPlan* plan) {
    // A lane from the receive plan overrides the assignment below, except for the setter.
    if (plan && hitter != setter)
        if (const std::optional<Lane> lane = plan->TryLane(hitter)) return *lane;

    // Everybody takes the lane of his role; whoever finds it taken gets what is left.
    std::array<std::optional<AthleteId>, 3> lanes;
    const auto take = [&](Lane lane, AthleteId athlete) {
        auto& owner = lanes[static_cast<std::size_t>(lane)];
        if (owner) return false;
        owner = athlete;
        return true;
    };
    std::array<std::optional<AthleteId>, 3> waiting;
    for (std::size_t i = 0; i < FrontRow.size(); ++i) {
        const AthleteId athlete = lineup.OccupantAtPosition(FrontRow[i]);
        const Role role = roster.RoleOf(athlete);
        if (athlete == setter || role == Role::Libero) continue;
        // Whoever comes too late waits until all roles have been served, so he cannot take a lane
        // that belongs to someone further right.
        if (!take(PreferredLane(role), athlete)) waiting[i] = athlete;
    }
    // The first free lane from the left is taken. With outside hitters in 4 and 2 and a middle
    // blocker in 3, the one in 4 gets the left, the blocker the middle and the one in 2 the right.
    for (const std::optional<AthleteId>& athlete : waiting)
        if (athlete) take(Lane::Left, *athlete) || take(Lane::Middle, *athlete) || take(Lane::Right, *athlete);

    const auto found = std::find(lanes.begin(), lanes.end(), hitter);
    if (found != lanes.end()) return static_cast<Lane>(found - lanes.begin());
    // Reached by the setter, a libero or an athlete outside the front row. One without a court
    // position counts as position 3, the middle; a back-row position raises.
    return Formations::LaneOfFrontPosition(lineup.CourtPositionOf(hitter).value_or(3));
}

float LaneU(Lane lane, const GameplayTuning& tuning, bool quick) {
    switch (lane) {
        case Lane::Left:
            return -tuning.LaneOutsideU;
        case Lane::Middle:
            // `quick` matters in this lane only.
            return quick ? tuning.QuickLaneU : 0.0f;
        case Lane::Right:
            return tuning.LaneOutsideU;
    }
    throw base::ArgumentOutOfRangeError("lane");
}

std::string_view LaneLabel(Lane lane) {
    switch (lane) {
        case Lane::Left:
            return "LEFT";
        case Lane::Middle:
            return "MIDDLE";
        case Lane::Right:
            return "RIGHT";
    }
    throw base::ArgumentOutOfRangeError("lane");
}

float TargetU(const PlayOption& option, const GameplayTuning& tuning) {
    // A u noted in the option, as combinations and back-row sets have, goes before the place of
    // its lane.
    return option.TargetU ? *option.TargetU : LaneU(option.Lane, tuning, option.IsQuick());
}

Vec3 ContactPoint(const PlayOption& option, const GameplayTuning& tuning, TeamSide team, float attackReach) {
    // Sets without a depth of their own are struck at the ordinary contact depth; back-row options
    // bring theirs.
    return TeamSpace::ToWorld(team, TargetU(option, tuning), option.TargetV.value_or(tuning.AttackContactV),
                              attackReach - 0.02f);
}

TeamPoint ApproachStart(const PlayOption& option, const GameplayTuning& tuning) {
    // A back-row hitter starts straight behind his target, while a front-row hitter starts from
    // the fixed place of his lane.
    if (option.BackRow()) return {TargetU(option, tuning), tuning.BackRowApproachV};
    return Formations::ApproachStart(option.Lane, tuning.ApproachStartV);
}

float FastFlight(const GameplayTuning& tuning, std::optional<Vec3> from, Vec3 to) {
    // Without a starting point or a shortening rate there is nothing to measure, and the plain
    // time holds.
    if (tuning.FastSetShortenPerMetre <= 0.0f || !from) return tuning.FastSetFlightTime;
    const float missing = std::max(0.0f, tuning.FastSetFullLength - Vec3::HorizontalDistance(*from, to));
    // With a plain time of 0.8 s, a full length of 5 m, a distance of 3 m and 0.1 s per metre, the
    // flight is 0.6 s, or 0.65 if that is the floor. A floor above the plain time is cut down to
    // it, so a set never becomes slower here.
    return std::max(std::min(tuning.FastSetFlightFloor, tuning.FastSetFlightTime),
                    tuning.FastSetFlightTime - missing * tuning.FastSetShortenPerMetre);
}

} // namespace PlayPlanner
} // namespace gameplay
