/*
 * Works out whether an athlete can play an incoming ball from the ground, and in which posture.
 * GroundCandidate tries the postures in order of preference, while PlatformCandidate and
 * LungeCandidate search the flight for a point he can prepare for in time, and ContactFrom packs
 * the result as a PlannedContact. Both searches get the reaction delay, reflex lead and facing
 * from PreparationFor. Candidates are compared by preparation slack, the time left over after
 * reacting and getting into the stance.
 */
#include <algorithm>

#include "base/Numbers.h"
#include "gameplay/physics/FloorBody.h"
#include "gameplay/tactics/TeamCoordinator.h"

namespace gameplay {
namespace {

using enum AthleteActionKind;

/// Another way to play a ball must leave this much more time to be preferred.
constexpr float SlackMargin = 1e-4f;

float Passing(const Athlete& athlete) { return base::Clamp01(athlete.Attributes().Passing); }

/// Heights of the ball at which that posture may meet it.
FixedList<float, 3> MeetingHeights(const Athlete& athlete, AthleteActionKind motion, const StanceVariant& variant) {
    // The order matters: the searches return the first height that works, so the preferred ones
    // come first.
    FixedList<float, 3> heights;
    if (variant.Pancake) {
        heights.push_back(0.125f);
        heights.push_back(0.165f);
        return heights;
    }
    const float arms = ContactStance::Effector(motion, athlete.Attributes().StandingReach, variant).Y;
    // The ball's centre is one radius above the arms when it rests on them. Only digs and dives
    // may also meet it lower.
    heights.push_back(arms + CourtGeometry::BallRadius);
    if (motion != Dig && motion != Dive) return heights;
    heights.push_back(arms);
    if (!variant.Platform) heights.push_back(arms - 0.075f);
    return heights;
}

} // namespace

float TeamCoordinator::DigReflexDelay(const Athlete& athlete) const {
    return _tuning.DigReflexDelay * (1.3f - 0.6f * Passing(athlete));
}

float TeamCoordinator::DigReflexRadius(const Athlete& athlete) const {
    return _tuning.DigReflexRadius * _team.Profile().DigReflexReach * (0.9f + 0.2f * Passing(athlete));
}

// Inside the reflex radius the reaction is the reflex, beyond the read radius it is the full read,
// and between them it rises smoothly. With reflex 0.1 and read 0.3, halfway out gives a weight of
// 0.25 * 2 = 0.5 and a reaction of 0.2. The result never exceeds the read, even if the reflex is
// slower.
float TeamCoordinator::DigReaction(const Athlete& athlete, float distance, float reflex, float read) const {
    const float close = DigReflexRadius(athlete);
    const float far = _tuning.DigReadRadius * _team.Profile().DigReflexReach;
    // The floor of 0.01 prevents a division by zero when the two radii meet or cross.
    const float share = base::Clamp01((distance - close) / std::max(0.01f, far - close));
    return std::min(read, reflex + (read - reflex) * (share * share) * (3.0f - 2.0f * share));
}

// A dig tries the platform before the plain lunge. A dive gives way to a sideways dig when one is
// possible, and becomes a pancake only when no ordinary dive works.
std::optional<PlannedContact> TeamCoordinator::GroundCandidate(const Athlete& athlete, const Incoming& ball,
                                                               AthleteActionKind motion) const {
    if (athlete.Away) return std::nullopt;
    if (motion == Dig)
        if (const auto platform = PlatformCandidate(athlete, ball, false)) return platform;
    const auto ahead = LungeCandidate(athlete, ball, motion);
    if (motion != Dive) return ahead;
    if (!ahead) return _tuning.Pancakes ? LungeCandidate(athlete, ball, Dive, {.Pancake = true}) : std::nullopt;
    // Once he is playing this flight the sideways dig is not offered, so a dive under way is not
    // exchanged for another motion.
    if (_tuning.SideDigs && !IsPlaying(athlete, ball.Plan.SegmentId()))
        if (const auto sideways = BestLunge(athlete, ball, {-1, 1})) return sideways;
    return ahead;
}

std::optional<PlannedContact> TeamCoordinator::BestLunge(const Athlete& athlete, const Incoming& ball,
                                                         std::initializer_list<std::int32_t> sides) const {
    Best<PlannedContact> best(SlackMargin);
    for (const std::int32_t side : sides)
        if (const auto candidate = LungeCandidate(athlete, ball, Dig, {.Lunge = side}))
            best.Offer(candidate->PreparationSlack, *candidate);
    return best.Candidate();
}

std::optional<PlannedContact> TeamCoordinator::PlatformCandidate(const Athlete& athlete, const Incoming& ball,
                                                                 bool anyKneel) const {
    // A platform is only chosen before he starts on this flight. Afterwards LungeCandidate carries
    // on with the stance he already has.
    if (IsPlaying(athlete, ball.Plan.SegmentId())) return std::nullopt;
    if (_tuning.StandingDigs) {
        Best<PlannedContact> best(SlackMargin);
        // Relies on the stand values from StandAbsorb to StandForwardRight being consecutive.
        // Kneeling is tried only when none of these gives a candidate.
        for (std::int32_t stand = ContactStance::StandAbsorb; stand <= ContactStance::StandForwardRight; ++stand)
            if (const auto candidate = PlatformCandidate(athlete, ball, stand, false))
                best.Offer(candidate->PreparationSlack, *candidate);
        if (best) return best.Candidate();
    }
    return PlatformCandidate(athlete, ball, ContactStance::StandKneel, anyKneel || _tuning.KneelDigs);
}

std::optional<PlannedContact> TeamCoordinator::PlatformCandidate(const Athlete& athlete, const Incoming& ball,
                                                                 std::int32_t stand, bool anyKneel) const {
    const StanceVariant platform{.Platform = true, .Stand = stand};
    const float fullSlack = ball.Reflex ? _tuning.DigFullPreparationSlack : _tuning.FullPreparationSlack;
    // Kneeling needs the full preparation slack unless the caller or KneelDigs allows any kneel;
    // the other stands only need slack that is not negative.
    const float leastSlack = stand == ContactStance::StandKneel && !anyKneel ? fullSlack : 0.0f;
    for (const float height : MeetingHeights(athlete, Dig, platform)) {
        const auto meeting = FindInterceptOnOurSide(ball.Plan, ball.Now, height, ball.BeyondZone);
        if (!meeting) continue;
        const Vec3 point = meeting->Point;
        const float left = meeting->Time - ball.Now;
        ContactPreparation preparation = PreparationFor(athlete, ball, *meeting, Dig, platform);
        // The stance below is built from the platform variant in any case. For a kneel, the
        // preparation counts as a platform only if AccurateDigPlatformPreparation is on.
        preparation.Variant.Platform = stand != ContactStance::StandKneel || _tuning.AccurateDigPlatformPreparation;
        if (!athlete.CanPrepareContact(point, left, Dig, preparation)) continue;

        const ContactStance stance = athlete.CreateContactStance(point, Dig, platform, preparation.Forward);
        const Vec3 root = _geometry.ClampAthletePosition(Side(), stance.RootTarget());
        // Clamping can pull the root away from the ball, so the stance must still contain the
        // point from the clamped place.
        if (!stance.CompatibleHeight() || !stance.Contains(root, point)) continue;
        // With 0.9 left, a reaction of 0.25 and 0.5 to reach the stance, the slack is 0.15.
        const float slack = left - preparation.ReactionDelay - athlete.TimeToContactStance(stance);
        if (slack < leastSlack) continue;
        return ContactFrom(athlete, ball, *meeting, stance, slack, preparation.ReflexLead);
    }
    return std::nullopt;
}

std::optional<PlannedContact> TeamCoordinator::LungeCandidate(const Athlete& athlete, const Incoming& ball,
                                                              AthleteActionKind motion,
                                                              const StanceVariant& variant) const {
    const AthleteAction& action = athlete.Action();
    // True when he is already in this same motion for this flight, with the same lunge and pancake
    // choice.
    const bool continues = IsPlaying(athlete, ball.Plan.SegmentId()) && action.Kind() == motion &&
                           action.ContactStance && action.ContactStance->Lunge() == variant.Lunge &&
                           action.ContactStance->Pancake() == variant.Pancake;
    // The reach limit applies to starting a pancake. One under way is not cancelled by it.
    const float farthest =
        variant.Pancake && !continues ? PancakeReach(ball.Plan) : std::numeric_limits<float>::infinity();
    for (const float height : MeetingHeights(athlete, motion, variant)) {
        const auto meeting = FindInterceptOnOurSide(ball.Plan, ball.Now, height, ball.BeyondZone);
        if (!meeting || Vec3::HorizontalDistance(meeting->Point, athlete.Position()) > farthest) continue;
        const float left = meeting->Time - ball.Now;
        const ContactPreparation preparation = PreparationFor(athlete, ball, *meeting, motion, variant);
        if (!athlete.CanPrepareContact(meeting->Point, left, motion, preparation)) continue;
        // Keeping the current stance stops a new plan from shifting him in the middle of the
        // motion. His preparation is already spent, so the slack is zero.
        if (continues) return ContactFrom(athlete, ball, *meeting, *action.ContactStance, 0.0f, preparation.ReflexLead);

        const ContactStance stance = athlete.CreateContactStance(meeting->Point, motion, variant, preparation.Forward);
        if (EndsOnTeamMate(athlete, stance, left)) continue;
        const float slack = left - preparation.ReactionDelay - athlete.TimeToContactStance(stance);
        // Unlike the platform search, this one does not reject a shortfall: CanPrepareContact has
        // already accepted the contact, so negative slack counts as zero.
        return ContactFrom(athlete, ball, *meeting, stance, std::max(0.0f, slack), preparation.ReflexLead);
    }
    return std::nullopt;
}

// Only balls off a block are limited, and a reach of zero or less means no limit. A user's team
// takes its own reach when that is positive. With BlockPancakeReachBackOnly the limit holds only
// for flights the other team started.
float TeamCoordinator::PancakeReach(const BallFlightPlan& plan) const {
    const float reach = _team.IsUserControlled() && _tuning.UserBlockPancakeReach > 0.0f ? _tuning.UserBlockPancakeReach
                                                                                         : _tuning.BlockPancakeReach;
    const bool limited = plan.ShotKind() == ContactKind::Block && reach > 0.0f &&
                         (!_tuning.BlockPancakeReachBackOnly || plan.InitiatingTeam() != Side());
    return limited ? reach : std::numeric_limits<float>::infinity();
}

bool TeamCoordinator::EndsOnTeamMate(const Athlete& athlete, const ContactStance& stance,
                                     float secondsToContact) const {
    if (!_tuning.FloorBodyRoom) return false;
    // Holds six, so the team must not have more active athletes than that.
    FixedList<const Athlete*, 6> team;
    for (const Athlete& member : _team.ActiveAthletes()) team.push_back(&member);
    return FloorBody::Crowded(athlete, stance, stance.RootTarget(), secondsToContact, {team.begin(), team.end()});
}

PlannedContact TeamCoordinator::ContactFrom(const Athlete& athlete, const Incoming& ball, const Intercept& meeting,
                                            const ContactStance& stance, float slack, float reflexLead) {
    return {.Team = athlete.Side(),
            .Athlete = athlete.Id(),
            .Point = meeting.Point,
            .SimTime = meeting.Time,
            .Kind = ball.Kind,
            .SegmentId = ball.Plan.SegmentId(),
            .RequiresDive = stance.Kind() == Dive,
            .PreparationSlack = slack,
            .Stance = stance,
            .ReflexLead = reflexLead};
}

ContactPreparation TeamCoordinator::PreparationFor(const Athlete& athlete, const Incoming& ball,
                                                   const Intercept& meeting, AthleteActionKind kind,
                                                   const StanceVariant& variant) const {
    const float distance = Vec3::HorizontalDistance(athlete.Position(), meeting.Point);
    float reaction = ball.Reflex ? DigReaction(athlete, distance, *ball.Reflex, ball.Reaction) : ball.Reaction;
    // A pancake starts later, by a share of the dive's time to contact.
    if (variant.Pancake) reaction += _tuning.PancakeAfterReaction * AthleteActionProfiles::Get(Dive).Contact;
    return {.SegmentId = ball.Plan.SegmentId(),
            .ReactionDelay = reaction,
            .ReflexLead = ball.Reflex && kind != Dive ? _tuning.DigReflexPreparation : 0.0f,
            .Variant = variant,
            .Forward = TurnClearOfFloor(athlete, meeting.Point, kind, variant, meeting.Time - ball.Now)};
}

// Returns a facing only when the usual stance would stand on a lying athlete. Empty means the
// usual facing stays, also when every turn tried is blocked.
std::optional<Vec3> TeamCoordinator::TurnClearOfFloor(const Athlete& athlete, Vec3 point, AthleteActionKind kind,
                                                      const StanceVariant& variant, float secondsToContact) const {
    const std::vector<FloorRoom>* rooms = athlete.FloorRooms();
    const bool staysUp = kind == Receive || (kind == Dig && variant.Platform);
    if (!staysUp || !_tuning.FloorBodyRoom || !rooms || rooms->empty()) return std::nullopt;

    // He must be in place this long from now, so a body that is up by then is no obstacle. With
    // contact in 0.8 and a profile contact time of 0.3 this is 0.5, and someone lying for another
    // 0.4 is ignored.
    const float inPlace = secondsToContact - AthleteActionProfiles::Get(kind).Contact;
    const auto isOnBody = [&](const ContactStance& stance) {
        return std::any_of(rooms->begin(), rooms->end(), [&](const FloorRoom& room) {
            return !room.Holder && room.Athlete != athlete.Id() && room.LyingFor > inPlace &&
                   room.Contains(stance.RootTarget(), true);
        });
    };
    const ContactStance usual = athlete.CreateContactStance(point, kind, variant);
    if (!isOnBody(usual)) return std::nullopt;
    const Vec3 ahead = usual.ContactForward();
    // The two quarter turns are tried before turning his back to the usual direction.
    for (const Vec3 turned : {Vec3{ahead.Z, 0.0f, -ahead.X}, Vec3{-ahead.Z, 0.0f, ahead.X}, -ahead})
        if (!isOnBody(athlete.CreateContactStance(point, kind, variant, turned))) return turned;
    return std::nullopt;
}

} // namespace gameplay
