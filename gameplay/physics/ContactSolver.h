#pragma once

#include <cstdint>
#include <functional>
#include <limits>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "gameplay/core/Contact.h"
#include "gameplay/core/CourtGeometry.h"
#include "gameplay/core/DeterministicRandom.h"
#include "gameplay/core/GameplayTuning.h"
#include "gameplay/core/MatchTerms.h"
#include "gameplay/core/TeamSpace.h"
#include "gameplay/core/UserTrainingModifiers.h"
#include "gameplay/core/WarmUpFeed.h"
#include "gameplay/physics/BallFlightPlan.h"
#include "gameplay/physics/BallObstacles.h"
#include "gameplay/physics/Ballistics.h"

namespace gameplay {

/// What became of a touch.
struct ContactResolution {
    /// The new flight.
    std::shared_ptr<const BallFlightPlan> Plan;
    ContactKind Kind{};
    /// 0..1.
    float Quality = 0.0f;
    /// One athlete, or every blocker of a block.
    std::vector<AthleteId> Participants;
    /// For developers; play never reads it.
    std::string DebugReason;
};

/// A serve at the moment it is struck. The aim is on the other court: across it, on the server's own axis, and deep
/// from the net.
struct ServeStroke {
    TeamSide Team{};
    AthleteId Server;
    Vec3 ContactPoint;
    float TargetU = 0.0f;
    float TargetV = 0.0f;
    /// Skills, powers and qualities are 0..1.
    float ServeSkill = 0.0f;
    float SimTime = 0.0f;
    float Power = 1.0f;
    bool Jump = false;
    /// Multiplies the error of a jump serve; 0 or less takes the tuning's.
    float JumpErrorGain = -1.0f;
    bool UserPower = false;
    /// Metres over the net that the user's bar asks for; not a number for none.
    float UserClearance = std::numeric_limits<float>::quiet_NaN();
};

struct SetStroke {
    TeamSide Team{};
    AthleteId Setter;
    Vec3 BallPosition;
    Vec3 LaneContactPoint;
    bool Quick = false;
    float Quality = 0.0f;
    /// Made out of position.
    bool Emergency = false;
    float SimTime = 0.0f;
    bool Fast = false;
    /// Seconds of flight that the play asks for.
    std::optional<float> FlightOverride{};
    /// The longest error in metres; 0 for no limit.
    float MaxError = 0.0f;
};

/// A spike or a tip. The aim is as for a serve.
struct AttackStroke {
    TeamSide Team{};
    AthleteId Hitter;
    Vec3 BallPosition;
    float TargetU = 0.0f;
    float TargetV = 0.0f;
    ShotKind Kind{};
    float ExecutionQuality = 0.0f;
    float AttackSkill = 0.0f;
    float SimTime = 0.0f;
    float Power = 1.0f;
    float SpeedFactor = 1.0f;
    float SetQuality = 1.0f;
    bool UserPower = false;
    /// Widens the range of power in which the user does not miss.
    float PowerSlack = 0.0f;
    /// Quality of the side's first contact in this possession; not a number when there was none.
    float LayoutQuality = std::numeric_limits<float>::quiet_NaN();
};

/// Turns every touch of the ball into a new flight. All error comes from the solver's own random stream, so the order
/// of draws is part of the rules.
class ContactSolver {
public:
    struct SpikePreview {
        float FlightSeconds;
        /// The flight had to be slowed to clear the net.
        bool Softened;
    };

    struct Aim {
        float U;
        float V;
    };

    /// `geometry` and `tuning` must outlive the solver. `allocateSegment` hands out the number of each new flight.
    ContactSolver(const CourtGeometry& geometry, const GameplayTuning& tuning, DeterministicRandom gameplayRng,
                  std::function<std::int32_t()> allocateSegment, TeamSide userTeam = TeamSide::Near,
                  UserTrainingModifiers userTraining = {});

    // ---- Whom the solver favours, and what the touches share (ContactSolver.cpp)

    /// The user's touches that are played without error; all of them while the user is spared.
    UserFavour FavourUser() const { return Spared() ? SparedFavour : _favourUser; }
    void SetFavourUser(UserFavour favour) { _favourUser = favour; }
    /// While it answers true, the user makes no error and the opponent's serve fails.
    std::function<bool()> UserSpared;
    bool Spared() const { return UserSpared && UserSpared(); }
    /// In a drill, the side that feeds the user sets and attacks without error.
    bool ExactFeeds = false;
    /// The ball's spin just before the touch, radians per second in world axes. Set it before every one.
    Vec3 IncomingSpin;
    /// Power of the attack that meets the block, 0..1; not a number when it is unknown.
    float BlockedHitterPower = std::numeric_limits<float>::quiet_NaN();

    bool Aerodynamic() const { return _tuning.PhysicalBall; }
    bool SpinContacts() const { return _tuning.PhysicalBall; }
    const BallAero& Aero() const;
    bool Favoured(TeamSide team, UserFavour touch) const;
    /// Multiplies the placement errors of a side's attacks.
    float PrecisionFactor(TeamSide team) const;
    RandomCheckpoint CaptureRandomCheckpoint() const;
    void RestoreRandomCheckpoint(const RandomCheckpoint& checkpoint);

    // ---- Serve (ContactServe.cpp)

    /// A standing serve by a server who stands at `serverPosition`.
    ContactResolution Serve(TeamSide team, AthleteId server, Vec3 serverPosition, float targetU, float targetV,
                            float serveSkill, float simTime, float power = 1.0f, float standingReach = 2.4f);
    ContactResolution ServeFromContact(const ServeStroke& serve);
    Vec3 JumpServeContactPoint(Vec3 standingContactPoint) const;
    /// The aim, brought into the court.
    Aim ServeAim(TeamSide team, float targetU, float targetV) const;
    float ServeErrorRadius(float serveSkill, float power, bool jump, float jumpErrorGain = -1.0f,
                           bool user = false) const;
    /// How hard the user's power is, 0..1.
    float UserServeHardness(float power) const;
    float UserServeClearance(float power, float hard) const;

    // ---- Reception and dig (ContactReception.cpp)

    /// `slackSeconds` is how long before the ball the receiver was ready. `divePenalty` below 0 takes the tuning's.
    float ReceiveQuality(float slackSeconds, float incomingSpeed, bool dive, float skill);
    float ReceiveQuality(TeamSide team, float slackSeconds, float incomingSpeed, bool dive, float skill,
                         float divePenalty = -1.0f, bool reflexDig = false);
    float ReceiveQualityWithPreparation(float slackSeconds, float incomingSpeed, bool dive, float skill,
                                        float fullPreparationSlack, float divePenalty = -1.0f);
    /// Toward the setter. `shankFliesOff` lets a bad reception leave the court off the arms.
    ContactResolution Pass(TeamSide team, AthleteId athlete, Vec3 ballPosition, Vec3 incomingVelocity, float quality,
                           ContactKind kind, float simTime, bool shankFliesOff = false);
    /// Exactly into a drill's cart.
    ContactResolution PassInto(TeamSide team, AthleteId athlete, Vec3 ballPosition, Vec3 target, float quality,
                               ContactKind kind, float simTime);
    ContactResolution PancakePop(TeamSide team, AthleteId athlete, Vec3 ballPosition, Vec3 incomingVelocity,
                                 float quality, ContactKind kind, float simTime);

    // ---- Set (ContactSet.cpp)

    float SetQuality(float passQuality, float settingSkill, bool emergency);
    /// Where a hitter of that lane meets the ball.
    Vec3 LaneContactPoint(TeamSide team, Lane lane, bool quick, float hitterReach) const;
    ContactResolution Set(const SetStroke& set);

    // ---- Attack (ContactAttack.cpp)

    ContactResolution Attack(const AttackStroke& attack);
    /// The flight of a spike without its errors. Draws nothing.
    SpikePreview PreviewSpike(Vec3 start, Vec3 nominalTarget, float quality, float skill, float power = 1.0f,
                              float speedFactor = 1.0f) const;
    BallSpin SpikeSpin(Vec3 start, Vec3 target, float quality, float skill, float power) const;
    ContactResolution SetterTip(TeamSide team, AthleteId setter, Vec3 start, float u, float v, float quality,
                                float simTime);
    /// -1 when the power sends the ball into the net, +1 when it sends it out, else 0.
    int UserPowerMiss(TeamSide team, float power, float slack = 0.0f) const;
    /// `UserPowerMiss` of a spike after a first contact of that quality.
    int UserSpikePowerMiss(float power, float slack, float layoutQuality) const;
    /// Whether the first contact was too poor for a full swing.
    bool UserSpikePoorSet(float layoutQuality) const;
    /// The power above which the ball flies out.
    float UserSpikeOutAbove(float slack, float layoutQuality) const;
    /// The power from which a hit is hard, and how far a power is on the way from there to out.
    float UserSpikeHardFrom(float layoutQuality) const;
    float UserSpikeHardRamp(float power, float slack, float layoutQuality) const;

    // ---- Block, net and tape (ContactRebounds.cpp)

    /// `volumes`: the hands that the ball touched, one at least. `firmEdge`: how much of them, from their middle, can
    /// stuff a ball; outside it is deflected.
    ContactResolution Block(TeamSide blockingTeam, std::span<const BlockVolume> volumes, Vec3 contactPoint,
                            Vec3 incoming, float blockSkill, float simTime, float firmEdge, bool& firm);
    std::shared_ptr<const BallFlightPlan> NetBodyRebound(const BallFlightPlan& previous, Vec3 point, Vec3 incoming,
                                                         float simTime);
    std::shared_ptr<const BallFlightPlan> TapeDeflection(const BallFlightPlan& previous, Vec3 point, Vec3 incoming,
                                                         float simTime);

    // ---- Touches that keep the ball alive (ContactReturns.cpp)

    /// Over the net, deep into the middle.
    ContactResolution SafeReturn(TeamSide team, AthleteId athlete, Vec3 ballPosition, float quality, ContactKind kind,
                                 float simTime);
    ContactResolution FreeBallTo(TeamSide team, AthleteId athlete, Vec3 ballPosition, float targetU, float targetV,
                                 float quality, float simTime);
    /// A lift toward a team-mate.
    ContactResolution RecoveryPass(TeamSide team, AthleteId athlete, Vec3 start, Vec3 target, float quality,
                                   float simTime);
    ContactResolution OffTheBody(const BodyCapsule& body, Vec3 point, Vec3 incoming, ContactKind kind, float simTime);

private:
    static constexpr auto SparedFavour = static_cast<UserFavour>(31);
    /// Labels the streams from which float serves draw their wobble.
    static constexpr std::uint64_t FloatWobbleStream = 0x466C6F6174;
    static constexpr float RecoveryFlightTime = 1.1f;
    static constexpr float BallRadius = CourtGeometry::BallRadius;
    /// Radians per second of spin for each metre per second by which friction changes the ball's sliding.
    static constexpr float SpinPerFriction = 1.5f / BallRadius;

    /// What a flight remembers of the touch that launched it.
    struct Origin {
        float SimTime = 0.0f;
        ContactKind Kind{};
        Vec3 Nominal;
        TeamSide Team{};
        std::optional<AthleteId> Athlete;
        float Quality = 0.0f;
        Vec3 Error;
    };

    // ---- Shared by the touches (ContactSolver.cpp)

    /// The launch that takes the ball to `target` in `time` seconds. `gravity` counts only for a ball without air.
    Vec3 LaunchVelocity(Vec3 start, Vec3 target, float time, const BallSpin& spin, float gravity) const;
    /// A flight that is at `target` after `time` seconds.
    std::shared_ptr<const BallFlightPlan> Fly(Vec3 start, Vec3 target, float time, const Origin& origin,
                                              const BallSpin& spin = BallSpin::None,
                                              float gravity = Ballistics::Gravity,
                                              const Knuckle& wobble = Knuckle::None);
    std::shared_ptr<const BallFlightPlan> Launched(Vec3 start, Vec3 velocity, const Origin& origin,
                                                   const BallSpin& spin = BallSpin::None,
                                                   float gravity = Ballistics::Gravity,
                                                   const Knuckle& wobble = Knuckle::None);
    /// The shortest flight, in steps from `minTime`, that passes the net with `clearance` metres to spare, else
    /// `maxTime`.
    float ChooseFlightTimeClearingNet(Vec3 start, Vec3 target, float minTime, float maxTime, float clearance,
                                      float gravity = Ballistics::Gravity, const BallSpin& spin = BallSpin::None,
                                      float step = 0.05f) const;
    /// Slows a flight until it passes the net with `margin` metres to spare, or takes `maxTime`.
    float SoftenUntilNetClears(Vec3 start, Vec3 target, float flightTime, float maxTime, float margin,
                               const BallSpin& spin = BallSpin::None) const;
    /// Metres between the tape and the ball; the largest float when it does not reach the net in time.
    float NetClearance(Vec3 start, Vec3 target, float flightTime, const BallSpin& spin,
                       float gravity = Ballistics::Gravity) const;
    float AirClearance(Vec3 start, Vec3 target, float time, const BallSpin& spin) const;
    /// A velocity tilted up, as fast as before.
    static Vec3 Elevate(Vec3 v, float radians);
    /// The spin with which the ball leaves a surface. Fingers do not rub it.
    Vec3 SpinOff(Vec3 normal, Vec3 incoming, Vec3 outgoing, float kept, bool fingers = false) const;
    static Vec3 Shortened(Vec3 v, float longest);
    /// How far a touch misses its target. Draws for a favoured touch too, which does not miss.
    Vec3 PlacementError(TeamSide team, UserFavour touch, float radius);
    /// What becomes of the user's ball: -1 hits the net, +1 flies out, 0 is neither.
    int PowerMiss(float power, float slack, float outAbove) const;
    static Aim IntoCourt(Aim aim, float margin, float shortest);
    /// The ball on the floor of the court across the net.
    static Vec3 LandingPoint(TeamSide attacker, Aim aim);
    /// The touch of the athlete who launched that flight.
    static ContactResolution Touch(std::shared_ptr<const BallFlightPlan> plan, std::string debugReason);
    static std::string TwoDecimals(float value);

    // ---- One touch each, in the source of their public operation

    ContactResolution ServeIntoNet(const ServeStroke& serve, Aim aim);
    /// Whether the user's power decides the pace of the serve.
    bool Paced(const ServeStroke& serve) const;
    float ServeClearance(const ServeStroke& serve) const;
    /// Degrees by which a hard serve of the user leaves too high or too low; none when it cannot.
    std::optional<float> ServeStray(const ServeStroke& serve);
    /// A float serve's wobble. Moves `aim` so that the wobbling ball still lands near where `aim` was.
    Knuckle FloatWobble(Vec3 start, float time, Vec3& aim) const;

    struct Placement {
        Vec3 Target;
        Vec3 Error;
    };
    /// A pass that stays on its own side, off the net.
    Placement OffTheNet(TeamSide team, Vec3 nominal, Vec3 error) const;
    ContactResolution ShankOffTheArms(const Origin& origin, Vec3 ballPosition);
    /// A bad reception of a fast ball flies back sooner than a pass.
    float ShankFlightTime(Vec3 ballPosition, Vec3 target, float incomingSpeed, float quality, float passTime) const;

    ContactResolution Tip(const AttackStroke& attack, Aim aim);
    ContactResolution Spike(const AttackStroke& attack, Aim aim);
    ContactResolution SpikeTo(const AttackStroke& attack, Aim aim, Vec3 error);
    ContactResolution SpikeIntoNet(const AttackStroke& attack, Aim aim, const char* debugReason);
    /// `hardRamp` is how far the user's power is on the way from hard to out.
    float SpikeErrorChance(const AttackStroke& attack, float hardRamp) const;

    /// How the ball met the hands of a block.
    struct BlockTouch {
        TeamSide Team{};
        std::span<const BlockVolume> Volumes;
        Vec3 Point;
        Vec3 Incoming;
        float Skill = 0.0f;
        float FirmEdge = 0.0f;
        /// World x of the middle of all hands.
        float Center = 0.0f;
        /// Where along the nearest hands: 0 in their middle, -1 and 1 at their edges.
        float Across = 0.0f;
        /// Of the latest blocker.
        float Lateness = 0.0f;
    };
    struct BlockRebound {
        Vec3 Velocity;
        Vec3 Spin;
        bool Firm = false;
        std::string DebugReason{};
    };
    BlockRebound SimpleBlock(const BlockTouch& touch);
    BlockRebound PhysicalBlock(const BlockTouch& touch);
    Vec3 BlockReboundStart(Vec3 contact, float outgoingSign) const;
    /// A ball off the net is still the shot that was hit.
    static Origin SameShot(const BallFlightPlan& previous, float simTime);
    Vec3 NetSpin(Vec3 normal, Vec3 incoming, Vec3 outgoing) const;

    /// Safely over the net, to somewhere near the touch's nominal target.
    ContactResolution Over(Origin touch, Vec3 ballPosition, const char* debugReason);

    const CourtGeometry& _geometry;
    const GameplayTuning& _tuning;
    DeterministicRandom _rng;
    std::function<std::int32_t()> _allocateSegment;
    TeamSide _userTeam;
    UserFavour _favourUser = UserFavour::None;
    UserTrainingModifiers _userTraining;
    /// Built on first use.
    mutable std::optional<BallAero> _aero;
};

} // namespace gameplay
