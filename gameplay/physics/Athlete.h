#pragma once

#include <algorithm>
#include <array>
#include <cstdint>
#include <functional>
#include <limits>
#include <optional>
#include <vector>

#include "gameplay/core/CourtGeometry.h"
#include "gameplay/core/Identifiers.h"
#include "gameplay/core/TeamRoster.h"
#include "gameplay/core/TeamSide.h"
#include "gameplay/physics/AthleteAction.h"
#include "gameplay/physics/FloorRoom.h"
#include "gameplay/physics/PlannedContact.h"

namespace gameplay {

struct AthleteCheckpoint;

/// Why an athlete is where it is going.
enum class AthleteTask : std::int32_t {
    Base = 0,
    Serve = 1,
    Receive = 2,
    Set = 3,
    /// An attacker's run-up.
    Approach = 4,
    Block = 5,
    Cover = 6,
    Defend = 7,
};

enum class AthleteActivity : std::int32_t {
    Idle = 0,
    Moving = 1,
    Airborne = 2,
    Diving = 3,
    /// Cannot move: still landing, or lying on the floor.
    Recovering = 4,
};

/// A contact from the floor that an athlete is asked about.
struct ContactPreparation {
    /// The flight for which it is meant; an action already running for that flight is judged as it runs.
    std::int32_t SegmentId = -1;
    float ReactionDelay = 0.0f;
    /// Seconds of preparation with which a reflex contact gets along; 0 for an ordinary one.
    float ReflexLead = 0.0f;
    StanceVariant Variant{};
    /// The facing; none lets the athlete choose.
    std::optional<Vec3> Forward{};
};

/// The body of one athlete: where it stands, how it moves and jumps, what it is doing, and what it could do in time.
/// It stands on the floor; the height of a jump is kept apart. Questions are answered by running its own movement ahead
/// on a copy, so that answers and movement agree. Seconds and metres throughout.
class Athlete {
public:
    /// How a hitter runs through its take-off instead of stopping for it.
    struct RunThroughProfile {
        float Accel;
        /// Speed kept at the plant, m/s.
        float PlantSpeed;
        float Brake;
        /// How near the plant counts as arrived.
        float Slack;
        /// The longest way through the air.
        float BroadJumpMax;
        /// How far behind the contact a spiker plants, and one who tips.
        float SpikeBroadJump;
        float TipBroadJump;
        float BackRowBroadJumpMax;
    };

    /// The reach of a controlled contact from the floor.
    static constexpr float ControlledReach = 0.8f;
    /// How far a prepared attack may be moved to follow the ball.
    static constexpr float PreparedAttackAdjustment = 0.25f;
    /// By how much a prepared attack may be re-timed before its take-off.
    static constexpr float PreparedAttackRetiming = 0.1f;
    static constexpr float ContactTimingTolerance = 1.0f / 30.0f;
    static constexpr float DiveExtension = 1.0f;
    static constexpr float LandingRecovery = 0.35f;
    /// The steps of movement, real and predicted.
    static constexpr float TravelStep = 1.0f / 120.0f;

    /// The court within which every athlete plans.
    static const CourtGeometry& MovementBounds();
    static float DiveDuration();
    static float DiveRecovery();

    /// `info` must outlive the athlete.
    Athlete(const RosterAthlete& info, TeamSide side, Vec3 start);

    // ---- State (Athlete.cpp)

    AthleteId Id() const { return _id; }
    TeamSide Side() const { return _side; }
    const RosterAthlete& Info() const { return *_info; }
    const AthleteAttributes& Attributes() const { return _info->Attributes; }
    Vec3 Position() const { return _position; }
    /// Where it was before the last step.
    Vec3 PreviousPosition() const { return _previousPosition; }
    float PreviousAirHeight() const { return _previousAirHeight; }
    Vec3 Velocity() const { return _velocity; }
    float AirHeight() const { return _airHeight; }
    Vec3 Target() const { return _target; }
    AthleteTask Task() const { return _task; }
    AthleteActivity Activity() const { return _activity; }
    float RecoveryRemaining() const { return _recoveryRemaining; }
    /// For how many seconds he has been up again: below 0 while he lies, infinite for one who never lay.
    float SinceFloorClip() const { return _sinceFloorClip; }
    /// The task at the start of the current action.
    AthleteTask ActionTask() const { return _actionTask; }
    const AthleteAction& Action() const { return _action; }
    AthleteAction& Action() { return _action; }
    bool IsAirborne() const { return _activity == AthleteActivity::Airborne; }
    bool IsKnockedDown() const;
    /// How much of a jump or dive is done, 0 to 1.
    float ActionProgress() const;
    Vec3 DiveFrom() const { return _dive.From; }
    Vec3 DiveTo() const { return _dive.To; }

    /// An attack is planted at least this far from the net; 0 for no limit.
    float AttackLineHold = 0.0f;
    std::optional<RunThroughProfile> RunThrough;
    /// Only the jump of an attack is prepared; its frame shows only until its contact.
    bool PreparedJumpOnly = false;
    /// Marked on screen as the one who plays the ball.
    bool Highlighted = false;
    /// Off the court: takes no target and starts no action.
    bool Away = false;
    /// Keeps its line when it runs around fallen bodies.
    bool KeepsLine = false;
    /// The running attack jump has no ball.
    bool DecoyJump = false;
    /// Degrees by which he turns from the net to set.
    float SetFacingDegrees = 0.0f;
    /// The share of its sideways speed that a blocker carries into the air.
    float BlockDriftCarry = 0.0f;
    /// The sideways drift that the team allows a blocker: of the wanted drift and the time in the air.
    std::function<float(const Athlete&, float drift, float airTime)> BlockDriftLimit;

    /// Puts the athlete at a place, at rest and with no action.
    void SnapTo(Vec3 position);
    /// Ignored where a committed action forbids it. Ends a run-in, so renew that with `RunInto` after every call.
    void SetTarget(Vec3 target, AthleteTask task);
    /// `speedCap` 0 for none; `brakeSeconds` is the time to stop from a run.
    void SetTravelPace(float speedCap, float brakeSeconds);
    float TravelSpeedCap() const { return _travelSpeedCap; }
    float BrakeSeconds() const { return _brakeSeconds; }
    float RunScale() const { return _runScale; }
    void SetRunScale(float scale);
    /// Back to his own pace at once, as a new point finds him.
    void EndSprint();
    /// The fallen bodies of the side, null for none. The list stays its owner's, who may change it between steps.
    void SetFloorRooms(const std::vector<FloorRoom>* rooms);
    const std::vector<FloorRoom>* FloorRooms() const { return _floorRooms; }

    bool IsAvailableForNewAction() const;
    bool TryStartAction(AthleteActionKind kind, std::int32_t segmentId);
    /// Raises while the action is committed.
    void ReleaseAction();
    /// Books the action's one contact with the ball, when it is due now.
    bool TryRegisterActionContact(std::int32_t segmentId);
    /// Hands an action that has not struck yet to another flight.
    void BindPreparedAction(std::int32_t segmentId);

    AthleteCheckpoint CaptureCheckpoint() const;
    void RestoreCheckpoint(const AthleteCheckpoint& checkpoint);

    // ---- Travel (AthleteTravel.cpp)

    float RunSpeed() const;
    float Acceleration() const;
    float Braking() const;
    /// The speed of an attack's run-up.
    float ApproachSpeed() const;
    float TravelSpeed(float speed) const;
    /// Has the run-up arrive at its take-off in that many seconds.
    void RunInto(float secondsToTakeoff);
    /// Seconds to the take-off of a run-in; not a number without one.
    float RunInSeconds() const;
    /// Pushes the athlete aside. `stopRun` takes away its speed against the push, and `around` turns that speed past an
    /// obstacle.
    void Nudge(Vec3 delta, const CourtGeometry& geometry, bool withTarget = false, bool stopRun = false,
               std::optional<Vec3> around = std::nullopt);
    /// Where a blocker will stand after that many seconds.
    Vec3 BlockPlantAfter(float seconds) const;

    // ---- Prediction (AthletePrediction.cpp)

    /// Seconds until the athlete can begin a contact from the floor.
    float GroundContactDelay() const;
    /// `GroundContactDelay` and two steps more, unless there is nothing to wait for.
    float GroundActionDelay() const;
    /// Seconds until the athlete is within `reach` of `target`, infinite beyond 4 s. Remembered for the step.
    float PredictTravel(Vec3 target, float reach, float speed, bool afterRecovery, bool runIn = false) const;
    float TimeToReach(Vec3 point, float reach = ControlledReach) const;
    float TimeToReachWithoutMemo(Vec3 point, float reach = ControlledReach) const;
    /// The straight way at full speed: `TimeToReach` is never less, and takes far longer to find. `memoise` remembers
    /// where the present action leaves the athlete.
    float LeastTimeToReach(Vec3 point, float reach, bool memoise = true) const;
    float TimeToApproach(Vec3 point, float reach = 0.4f) const;
    float PredictApproach(Vec3 target, bool afterRecovery) const;
    bool CanReachInTime(Vec3 point, float availableTime, bool& requiresDive) const;

    // ---- Contacts from the floor, dives, knock-downs (AthleteGroundContact.cpp)

    ContactStance CreateContactStance(Vec3 point, AthleteActionKind kind, const StanceVariant& variant = {},
                                      std::optional<Vec3> forward = std::nullopt) const;
    Vec3 SetFacing() const;
    float TimeToContactStance(const ContactStance& stance) const;
    /// Whether the athlete can make that contact in the time there is. A contact needs a dive when `kind` is one.
    bool CanPrepareContact(Vec3 point, float availableTime, AthleteActionKind kind,
                           const ContactPreparation& preparation = {}) const;
    /// `lateLead` above 0 starts a reception or dig with only that much preparation.
    bool TryStartGroundContact(const PlannedContact& contact, float lateLead = 0.0f);
    /// Starts a planned dive late, `windUp` seconds before its ball.
    bool TryStartShortDive(const PlannedContact& contact, float windUp);
    /// A dive toward a ball out of reach.
    void StartDive(Vec3 toward, std::int32_t segmentId = -1);
    /// The stance and the end of such a dive; nothing is started.
    ContactStance DiveStance(Vec3 toward, Vec3& end) const;
    Vec3 DiveEnd(const ContactStance& stance) const;
    bool CanContactGroundBall(std::int32_t segmentId, bool requiresDive) const;
    bool CanContactGroundBall(std::int32_t segmentId, bool requiresDive, Vec3 ball) const;
    /// `overTheAction` knocks down even an athlete who is committed to something else.
    bool KnockDown(std::int32_t segmentId, bool overTheAction = false);

    // ---- Jumps and attacks (AthleteJump.cpp)

    /// `contactLead` is the time to the contact, by default the whole preparation. `whereHeStands` jumps without
    /// reaching the target first.
    bool TryStartJumpAction(AthleteActionKind kind, std::int32_t segmentId, float apexHeight,
                            std::optional<float> contactLead = std::nullopt, bool whereHeStands = false);
    /// A jump without an action.
    void StartJump(float duration, float apexHeight);
    /// The height at a time of the jump's timeline.
    float JumpHeightAt(float elapsed) const;
    /// How high he is that many seconds after he meets the ball; before it they are negative.
    float AirHeightAtRelativeContactTime(float relativeContactTime) const;
    bool HandsAboveNet(float netHeight) const;
    float AirDriftX() const { return IsAirborne() ? _air.DriftX : 0.0f; }
    Vec3 JumpRootAt(float elapsed) const;
    /// Where a hitter takes off for a frame.
    Vec3 AttackPlant(const AirContactFrame& frame) const;
    float PlantSlack() const { return RunThrough ? RunThrough->Slack : 0.0f; }
    AirContactFrame CreateAirContactFrame(Vec3 point, AthleteActionKind kind) const;
    bool CanMeetJumpContact(Vec3 point, float timeUntilContact, AthleteActionKind kind) const;
    bool CanMeetAttackContact(Vec3 point, float timeUntilContact, AthleteActionKind kind) const;
    bool TryStartAttackContact(Vec3 point, std::int32_t segmentId, AthleteActionKind kind,
                               std::optional<float> timeUntilContact = std::nullopt);
    bool TryStartDecoyJump(Vec3 point, float timeUntilContact);
    /// Fits a prepared attack to the ball that has come.
    void BindPreparedAttack(Vec3 point, float timeUntilContact, AthleteActionKind kind, std::int32_t segmentId);
    std::optional<AirContactFrame> PreparedAirFrame() const;
    /// Turns a running spike into a tip or back.
    void SelectAttackFinish(AthleteActionKind kind);
    bool CanContactAirBall(std::int32_t segmentId) const;
    /// Whether the hand met the ball at `point`, `contactAge` seconds ago.
    bool CanContactAirBall(std::int32_t segmentId, Vec3 point, float contactAge = 0.0f) const;

    // ---- Serves (AthleteServe.cpp)

    /// `approach` is the length of the run-up; `ownAnchor` strikes with the jump serve's own hand.
    bool TryStartJumpServe(std::int32_t segmentId, float lift, std::optional<float> contactLead, float approach = 0.0f,
                           bool ownAnchor = false);
    bool JumpServing() const;
    Vec3 ServeForward() const { return NetForward(); }
    Vec3 ServeContactFrom(Vec3 root, AthleteActionKind anchor = AthleteActionKind::Serve) const;
    Vec3 StandingServeContactPoint() const { return ServeContactFrom(_position); }
    Vec3 ServeContactPoint() const;
    Vec3 ServeHoldPosition() const;
    /// Where the server is at a time of its action.
    Vec3 ServeRootAt(float actionElapsed) const;
    /// How much of the run-up is done; 1 at the contact, more until the landing.
    static float JumpServeApproachFraction(float startElapsed, float elapsed);
    static float JumpServeHips(float elapsed);

    // ---- Step (AthleteStep.cpp)

    void Step(float dt, const CourtGeometry& geometry);

private:
    /// Timers of a plain jump and of a dive, and what a jump carries along.
    struct AirState {
        float Timer = 0.0f;
        float Duration = 0.0f;
        float Apex = 0.0f;
        float DriftX = 0.0f;
    };

    /// The jump of an action. It keeps the profile with which it began, though the finish may change.
    struct JumpMotion {
        const AthleteActionProfile* Profile = nullptr;
        float Elapsed = 0.0f;
    };

    /// The way of a jump across the floor: from the take-off to the contact, and on to the landing.
    struct BroadJump {
        bool Running = false;
        Vec3 Base;
        Vec3 Before;
        Vec3 After;
    };

    struct DivePath {
        Vec3 From;
        Vec3 To;
    };

    struct ServeApproach {
        /// None while no jump serve runs.
        std::optional<Vec3> Origin;
        float Start = 0.0f;
        float Distance = 0.0f;
        float Lift = 0.0f;
        bool OwnAnchor = false;
    };

    struct Motion {
        Vec3 Position;
        Vec3 Velocity;
    };

    /// How fast an athlete gains and loses speed, m/s².
    struct TravelPace {
        float Acceleration;
        float Braking;
    };

    struct TravelKey {
        Vec3 Target;
        float Reach;
        float Speed;
        bool AfterRecovery;
        bool RunIn;

        bool operator==(const TravelKey&) const = default;
    };

    struct TravelPrediction {
        TravelKey Key;
        float Seconds;
    };

    /// What has been predicted since the last change; cleared as a whole when it is full.
    struct TravelMemo {
        std::array<TravelPrediction, 64> Predictions;
        std::size_t Count = 0;
        /// The athlete as its present action will let it go.
        std::optional<Motion> Recovered;
    };

    Vec3 NetForward() const { return {0.0f, 0.0f, -SignZ(_side)}; }
    bool CommittedActionAccepts(Vec3 spot, AthleteTask task) const;
    /// A fresh action in place of the current one, without any of its jump, serve or decoy.
    void ReplaceAction(AthleteActionKind kind, std::int32_t segmentId);
    void ClearMotion();
    // Of the running action.
    bool IsBeforeContact() const;
    bool IsContactDue() const;
    float SecondsToContact() const { return _action.Profile->Contact - _action.Elapsed; }
    // Of the running jump.
    bool HasTakenOff() const { return _jump.Elapsed >= _jump.Profile->Takeoff; }
    float SecondsToTakeoff() const { return std::max(0.0f, _jump.Profile->Takeoff - _jump.Elapsed); }

    static void IntegrateTravel(Motion& motion, Vec3 target, float speed, float dt, TravelPace pace);
    /// Runs through the target instead of stopping there. `runIn` is the time to spend on the way, if it is a number.
    void IntegrateRunIn(Motion& motion, Vec3 target, float dt, float runIn) const;
    /// One who runs into the edge of the room for play stops there.
    void KeepOnCourt(Motion& motion, const CourtGeometry& geometry) const;
    void MoveTowardTarget(float dt, const CourtGeometry& geometry, float runIn);
    TravelPace Pace() const { return {Acceleration(), Braking()}; }
    /// The speed at which the present task has the athlete run.
    float TaskSpeed() const;
    bool HasFloorRooms() const { return _floorRooms && !_floorRooms->empty(); }
    /// The point to run toward right now, around fallen bodies.
    Vec3 Aim(Vec3 position, Vec3 target, float after, bool forecast, float rising) const;
    /// The clearance that the athlete needs while it gets up itself.
    float RisingRoom() const;

    void InvalidateTravelPredictions();
    /// What `PredictTravel` remembers.
    float ComputeTravel(Vec3 target, float reach, float speed, bool afterRecovery, bool memoise, bool runIn) const;
    /// The athlete as its present action will let it go.
    Motion AfterRecovery(bool memoise) const;
    Motion ProjectRecovery() const;

    /// How far from the stance's place the athlete may still be when it begins the contact.
    float ReachTo(const ContactStance& stance) const;
    /// Whether the running action is that very contact.
    bool IsPreparing(AthleteActionKind kind, const ContactPreparation& preparation) const;
    bool CanFinishContact(Vec3 point, float availableTime) const;
    void BeginDive(Vec3 rootDestination);

    /// Whether the hand meets the ball from a place on the court, at that height of the jump.
    bool CanMeetFrom(const AirContactFrame& frame, float height, Vec3 point, AthleteActionKind kind) const;
    /// Whether the ball is near enough for the same jump with the hand moved.
    static bool CanAdjust(const AirContactFrame& frame, float height, Vec3 point, AthleteActionKind kind);
    bool CanMeetPreparedAttack(Vec3 point, float timeUntilContact, AthleteActionKind kind) const;
    void FitPreparedAttack(Vec3 point, float timeUntilContact, AthleteActionKind kind);
    void BeginBroadJump();

    /// Whether a step changes nothing but clocks.
    bool StandsStill(const CourtGeometry& geometry) const;
    void StepFloorClip(float dt);
    /// True when the jump has used up the step.
    bool StepJump(float dt, const CourtGeometry& geometry, float runIn);
    void TakeOff(float secondsBefore, const CourtGeometry& geometry, float runIn);
    void Land();
    void EndJump();
    void StepActivity(float dt, const CourtGeometry& geometry, float runIn);

    const RosterAthlete* _info;
    AthleteId _id;
    TeamSide _side;
    Vec3 _position;
    Vec3 _previousPosition;
    float _previousAirHeight = 0.0f;
    Vec3 _velocity;
    float _airHeight = 0.0f;
    Vec3 _target;
    AthleteTask _task = AthleteTask::Base;
    AthleteActivity _activity = AthleteActivity::Idle;
    float _recoveryRemaining = 0.0f;
    float _sinceFloorClip = std::numeric_limits<float>::infinity();
    AthleteTask _actionTask = AthleteTask::Base;
    AthleteAction _action;
    std::int64_t _nextActionIdentity = 0;
    float _travelSpeedCap = 0.0f;
    float _brakeSeconds = 0.12f;
    float _runScale = 1.0f;
    /// Seconds left of a run-in; not a number without one.
    float _runIn = std::numeric_limits<float>::quiet_NaN();
    const std::vector<FloorRoom>* _floorRooms = nullptr;
    AirState _air;
    JumpMotion _jump;
    BroadJump _broadJump;
    DivePath _dive;
    ServeApproach _serve;
    mutable TravelMemo _memo;
};

} // namespace gameplay
