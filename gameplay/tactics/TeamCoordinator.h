#pragma once

#include <array>
#include <cstdint>
#include <initializer_list>
#include <limits>
#include <memory>
#include <optional>
#include <string_view>
#include <utility>
#include <vector>

#include "gameplay/core/Checkpoint.h"
#include "gameplay/core/ContactLedger.h"
#include "gameplay/core/CourtGeometry.h"
#include "gameplay/core/GameplayTuning.h"
#include "gameplay/core/LineupController.h"
#include "gameplay/core/MatchTerms.h"
#include "gameplay/core/PlayOption.h"
#include "gameplay/core/TeamSpace.h"
#include "gameplay/core/WarmUpFeed.h"
#include "gameplay/physics/Athlete.h"
#include "gameplay/physics/BallFlightPlan.h"
#include "gameplay/physics/BallObstacles.h"
#include "gameplay/physics/PlannedContact.h"
#include "gameplay/tactics/Best.h"
#include "gameplay/tactics/CoordinatorContext.h"
#include "gameplay/tactics/DefenseScheme.h"
#include "gameplay/tactics/FixedList.h"
#include "gameplay/tactics/ReceivePatterns.h"
#include "gameplay/tactics/TeamState.h"

namespace gameplay {

using AthleteIds = FixedList<AthleteId, 7>;
using AthleteList = FixedList<Athlete*, 7>;
/// The block spot (2 right, 3 middle, 4 left) of each front-row athlete.
using BlockSpots = AthleteMap<std::int32_t>;

/// Thinks for one team during a rally: who plays each ball, who blocks and when, where everybody else stands. It moves
/// athletes only through their targets and action starters, and draws no random numbers.
///
/// One header, a source for each concern. Positions and spots are the court positions 1..6 of the rotation; a `u` is
/// the team's own, an `x` the world's.
class TeamCoordinator {
public:
    /// `team` owns the coordinator; all three outlive it.
    TeamCoordinator(TeamState& team, const CourtGeometry& geometry, const GameplayTuning& tuning);
    TeamCoordinator(const TeamCoordinator&) = delete;
    TeamCoordinator& operator=(const TeamCoordinator&) = delete;

    // --- What the team is about to do. The match reads and writes these freely. ---

    /// Who plays the first, second and third contact, as far as planned.
    std::optional<AthleteId> Receiver;
    std::optional<AthleteId> Setter;
    bool SetterIsEmergency = false;
    std::optional<AthleteId> Hitter;
    std::optional<PlayOption> ChosenPlay;
    /// Null when no sets are on offer. A new offer is a new list, even with the same contents.
    std::shared_ptr<const std::vector<PlayOption>> OfferedPlays;
    float PassQuality = 0.0f;
    bool PancakedPass = false;

    /// The attacker on whom the block is committed, and the world x of his lane.
    std::optional<AthleteId> CommittedThreat;
    std::optional<float> CommittedAttackX;
    BlockShade Shade = BlockShade::None;
    /// Where and when the opponent will attack, once that is read.
    std::optional<float> KnownAttackX;
    std::optional<float> KnownAttackContactTime;
    /// Who blocks: he who faces the hitter, he who joins him, and a third who goes where the set goes.
    std::optional<AthleteId> PrimaryBlocker;
    std::optional<AthleteId> HelperBlocker;
    std::optional<AthleteId> FreeBlocker;

    /// The user times the block jumps himself.
    bool ManualBlockJump = false;
    /// The user plays this team.
    bool HumanInput = false;

    // --- Life of a rally (TeamCoordinator.cpp) ---

    /// At the start of a point, before anything else.
    void ResetForRally();
    void ClearDefensiveRead();
    void ClearCommitment();
    /// The flight is this team's ball coming back off the net.
    void TrackNetRebound(std::int32_t segment) { _netRecoverySegment = segment; }
    /// -1 or +1: the side to which the helping blocker closes.
    float CheckpointHelperShoulderDirection() const { return _helperSide.Direction; }
    void SetCheckpointHelperShoulderDirection(float direction);

    /// The sideways speed that a jumping blocker may keep without flying into a team-mate.
    float LimitBlockDrift(const Athlete& blocker, float carry, float flightSeconds) const;

    // --- Formation and reception (CoordinatorFormation.cpp) ---

    void PrepareReceivePattern(bool serving);
    /// Places the team at once.
    void SnapToFormation(bool serving);
    /// The receive plan once the opponent's serve is in the air, else null.
    const ReceiveAttackPlan* FirstAttackPlan() const;
    /// Court position of the designated setter, 0 when he is off court.
    std::int32_t SetterPosition() const;
    /// `upcoming` counts where no plan is held yet.
    TeamPoint ReceiveAnchor(std::int32_t position, const ReceiveAttackPlan* upcoming = nullptr) const;
    TeamPoint ServeAnchor(std::int32_t position) const;
    static float ServiceSpotU(std::int32_t rosterIndex);

    // --- Walked libero exchange (CoordinatorLibero.cpp) ---

    void BeginLiberoExchange(const LiberoTransition& transition, bool serving);
    /// After every `UpdateMovement`.
    void UpdateLiberoExchangeTargets();
    void FinishLiberoExchangeNow();
    void CompleteLiberoExchangeAfterMatch();
    void CaptureLiberoExchange(TeamCheckpoint& checkpoint) const;
    void RestoreLiberoExchange(const TeamCheckpoint& checkpoint);

    bool SerializedLiberoExchangeEnabled() const;
    bool LiberoExchangePending() const { return _liberoExchange.Incoming.has_value(); }
    std::optional<AthleteId> LiberoExchangeOutgoing() const { return _liberoExchange.Outgoing; }
    std::optional<AthleteId> LiberoExchangeIncoming() const { return _liberoExchange.Incoming; }
    bool LiberoOutgoingCleared() const { return _liberoExchange.Cleared; }

    // --- Warm-up (CoordinatorWarmUp.cpp) ---

    /// Where a drill's passer stands.
    static constexpr TeamPoint PasserSpot{0.0f, 6.0f};

    /// `fed`: the team gets the ball and attacks; `defending`: it blocks and digs.
    void SetWarmUp(WarmUpCast cast, bool fed, bool defending, bool serving);
    bool InCast(AthleteId athlete) const;
    /// Who passes, or feeds, in a drill.
    AthleteId WarmUpFeeder() const;
    /// A drill's own place for the athlete, if it has one.
    std::optional<TeamPoint> WarmUpAnchor(std::int32_t position, AthleteId athlete) const;
    bool TakesFirstBall(AthleteId athlete) const;
    /// In a warm-up in which not everybody takes part.
    bool SmallCast() const;
    bool CanBlock() const;
    bool BlocksInWarmUp() const;
    bool WarmUpBlocker(std::int32_t position, const Athlete& athlete) const;
    bool BlocksOnCommitOnly() const;
    bool HasPasser() const;

    // --- Block spots (CoordinatorBlockSpots.cpp) ---

    /// After every registered contact of either team.
    void ObserveContact(TeamSide side, ContactKind kind);
    /// The spot from which a front-row athlete blocks now.
    std::int32_t BlockOwnershipSpotOf(AthleteId athlete) const;
    /// The spot he would take had the team not exchanged places.
    std::int32_t DesiredBlockSpotOf(AthleteId athlete) const;
    static TeamPoint BlockBaseOf(std::int32_t spot);
    /// The front-row athlete who watches for the opposing setter's tip.
    AthleteId SetterGuard() const;
    /// How many front-row athletes stand within `radius` of a world x.
    std::int32_t BlockPressureAt(float worldX, float radius) const;
    DefenseScheme::Slots DefensiveSlots() const;

    // --- Block commitment and read (CoordinatorBlockRead.cpp) ---

    /// Answers the blockers that go.
    std::vector<AthleteId> CommitBlock(AthleteId attacker, float attackerWorldX, BlockShade shade);
    /// The user's tap on this attacker confirms the double block that is closing already.
    bool TapConfirmsReadDouble(AthleteId attacker) const;
    std::optional<AthleteId> ConfirmedReadHitter() const;
    bool BlocksOnTapOnly() const;
    bool TapIsDecision() const;
    bool NoTapNoBlock() const;
    /// How far inside the attack a blocker stands in a duel with the user.
    float DuelInset() const;
    /// The latest time at which a blocker who still has `travelSeconds` to go can start.
    static float LatestUsefulCommit(float attackContactTime, float travelSeconds, const GameplayTuning& tuning);
    /// -1, 0 or +1 in world x.
    static float ShadeDirection(BlockShade shade, float attackX);
    static float ReadBlockTarget(float attackX, float readableSetTime, bool keepsExactLane);
    /// -1 to 1, most often near 0; the same for the same flight, salt and team.
    float ReadNoise(std::int32_t segmentId, std::int32_t salt) const;
    /// "SINGLE", "DOUBLE", "GAP" or nothing.
    std::string_view BlockFormationFeedback() const;

    // --- Block jumps (CoordinatorBlockJump.cpp) ---

    void PressBlockJump(float now) { _blockJumps.PressedAt = now; }
    /// Travel times of the first and the second blocker to a double block at a world x.
    std::pair<float, float> BlockPairTravel(float worldX) const;
    /// Height of the hands' top edge, `depth` metres from the net; minus infinity when the arms don't reach over it.
    static float BlockHandsTop(float standingReach, float airHeight, float depth, const GameplayTuning& tuning);
    /// The hands above the net at this step. The next call rewrites the list.
    const std::vector<BlockVolume>& BuildBlockVolumes();

    // --- Reading a flight (CoordinatorFlightRead.cpp) ---

    bool OpponentFlightMeetsMesh(const BallFlightPlan& plan) const;
    /// The ball will land out, so the team leaves it.
    bool ReadsFlightAsOut(const BallFlightPlan& plan) const;
    /// The team's own block sends the ball out on its own side, so it is chased.
    bool ReadsOwnBlockOut(const BallFlightPlan& plan) const;
    /// Reading this flight costs `delay` more seconds.
    void ReadHardServe(std::int32_t segment, float delay) { _hardServe = {segment, delay}; }

    // --- Planning a contact (CoordinatorFirstContact.cpp, CoordinatorDig.cpp, CoordinatorFirstBall.cpp,
    //     CoordinatorLaterContacts.cpp). None when nobody can play the ball. ---

    std::optional<PlannedContact> PlanFirstContact(const BallFlightPlan& plan, const ContactLedger& ledger, float now,
                                                   bool allowReactiveDig, bool lateRecovery, bool allowOutBall = false);
    /// Hitting the opponent's ball straight back.
    std::optional<PlannedContact> PlanFirstBallChoice(const BallFlightPlan& plan, const ContactLedger& ledger,
                                                      float now);
    /// `offTheNet`: the ball comes back off the team's own net.
    std::optional<PlannedContact> PlanSecondContact(const BallFlightPlan& plan, const ContactLedger& ledger, float now,
                                                    bool offTheNet);
    /// `finish` is `Spike` or `Tip`.
    std::optional<PlannedContact> PlanThirdContact(const BallFlightPlan& plan, const ContactLedger& ledger, float now,
                                                   AthleteActionKind finish);
    std::optional<PlannedContact> PlanSafeReturn(const BallFlightPlan& plan, const ContactLedger& ledger, float now,
                                                 ContactKind kind, std::optional<AthleteId> exclude, bool offTheNet);
    /// Where the ball should come down after a save, within a team-mate's reach.
    std::optional<Vec3> RecoveryTarget(AthleteId saver, Vec3 contact, float flightTime);

    /// An incoming ball, and how soon the team reacts to it.
    struct Incoming {
        const BallFlightPlan& Plan;
        float Now;
        ContactKind Kind;
        /// Seconds before an athlete moves for it.
        float Reaction = 0.0f;
        /// Seconds for a ball so near that reflex is enough; none where reflexes don't count.
        std::optional<float> Reflex = {};
        /// Metres beyond the playable zone in which it may still be met.
        float BeyondZone = 0.0f;
    };
    /// How one athlete could play the ball with that motion.
    std::optional<PlannedContact> GroundCandidate(const Athlete& athlete, const Incoming& ball,
                                                  AthleteActionKind motion) const;
    float DigReflexDelay(const Athlete& athlete) const;
    float DigReflexRadius(const Athlete& athlete) const;
    /// Between the reflex delay for a ball at his body and the read delay for one far away.
    float DigReaction(const Athlete& athlete, float distance, float reflex, float read) const;

    // --- Movement (CoordinatorMovement.cpp) ---

    /// Once a step.
    void UpdateMovement(const CoordinatorContext& context);
    void TravelToFormation(bool serving);
    void HurryToFormation() { _hurryToFormation = true; }
    bool HurryingToFormation() const { return _hurryToFormation; }
    void EndTravelPace();
    /// Who sets, given who plays the first contact.
    AthleteId ActingSetter(std::optional<AthleteId> firstContact) const;

private:
    static constexpr std::array<std::int32_t, 3> FrontRowLeftToRight{4, 3, 2};
    static constexpr std::array<std::int32_t, 3> RotationLeftToRight{5, 6, 1};
    /// A standing blocker covers an attack this near, and stands this far inside it.
    static constexpr float StandingBlockReach = 1.26f;
    static constexpr float StandingBlockInset = 0.6f;
    static constexpr float BlockShadeOffset = 0.45f;
    /// A block counts as gone elsewhere when the attack is farther from it than this.
    static constexpr float FreeBlockerLaneGap = 1.2f;

    // --- Shared helpers (CoordinatorHelpers.cpp) ---

    TeamSide Side() const { return _team.Side(); }
    bool IsFrontRow(AthleteId athlete) const { return _team.Lineup().IsFrontRow(athlete); }
    /// The team's own u of a world x, and of an athlete.
    float LaneU(float worldX) const { return TeamSpace::ToLocal(Side(), {worldX, 0.0f, 0.0f}).U; }
    float UOf(const Athlete& athlete) const { return TeamSpace::ToLocal(Side(), athlete.Position()).U; }
    Vec3 Floor(TeamPoint place) const { return TeamSpace::ToWorld(Side(), place.U, place.V); }
    /// Within 1 m of the net plane.
    static bool AtNet(Vec3 place);

    void Send(Athlete& athlete, TeamPoint place, AthleteTask task);
    void StayPut(Athlete& athlete, AthleteTask task);

    /// The athlete on court nearest to a place, of those that `counts` lets through; the lower identifier where two are
    /// equally near. Null when there is none.
    template <typename Filter>
    Athlete* Nearest(Vec3 place, Filter&& counts) const;

    /// The place at the net for a blocker in that lane.
    TeamPoint BlockSpot(float laneU) const;
    /// Between the middles of two blockers standing shoulder to shoulder.
    float ShoulderWidth() const;
    /// The place beside the blocker at `laneU`, on the side `direction` (-1 or +1), `seam` farther than shoulder to
    /// shoulder.
    TeamPoint HelperSpot(float laneU, float direction, float seam = 0.0f) const;
    /// The side of `laneU` from which the athlete comes.
    float HelperDirection(const Athlete& helper, float laneU) const;
    /// The base of the spot from which he blocks now.
    TeamPoint BlockHome(AthleteId athlete) const { return BlockBaseOf(BlockOwnershipSpotOf(athlete)); }
    /// The base at which he waits while there is nothing to block.
    TeamPoint WaitingBase(AthleteId athlete) const {
        return _tuning.BlockExchangeKeepsSpots ? BlockHome(athlete) : BlockBaseOf(DesiredBlockSpotOf(athlete));
    }

    /// His present action is made for this flight and has not touched the ball yet.
    static bool IsPlaying(const Athlete& athlete, std::int32_t segment);

    // --- Life of a rally ---

    /// Keeps back-row hitters behind the attack line.
    void HoldTheAttackLine();
    void ForgetTapDecision();
    void ForgetCover() { _cover = {}; }
    void ForgetDefence() { _defence = {}; }
    /// Sends a defender or coverer, but not for a small correction of his place.
    void Place(Athlete& athlete, Vec3 place, AthleteTask task);
    /// The part of the way to `place` that he can go before the attack. With `keep`, the answer he got before.
    Vec3 DefencePlace(const Athlete& athlete, Vec3 place, bool keep, float now);
    bool BlockFlightClear(const Athlete& blocker, float carry, float flightSeconds, float spacing) const;

    // --- Formation and reception ---

    void ResetReceivePattern();
    std::optional<ReceiveAttackPlan> ResolvePattern() const;
    /// The plan that the next point's reception will follow.
    std::optional<ReceiveAttackPlan> UpcomingReceivePlan() const;
    /// The pattern's setter keeps his place during the reception. True when he was held.
    bool HoldOriginalReceiveSetter(Athlete& athlete);
    /// Where an athlete stands before the serve: the drill's place, or the formation's.
    TeamPoint FormationAnchor(std::int32_t position, AthleteId athlete, bool serving,
                              const ReceiveAttackPlan* upcoming = nullptr) const;

    // --- Block spots ---

    /// The spot of the athlete in that front-row position, when each takes the place of his role.
    std::int32_t SwitchedBlockSpot(std::int32_t position) const;
    /// The spots that the receive pattern gives the front row.
    BlockSpots FrontRowSpots() const;
    BlockSpots ExchangeOwnership(bool serve) const;
    /// How far to the side of the base of his desired spot he is.
    float OffDesiredSpot(const Athlete& athlete) const;
    /// The spots that move the front row least; `middle` keeps spot 3.
    BlockSpots ClosestFrontOwnership(std::optional<AthleteId> middle) const;
    void UpdateDefensiveExchange(bool threat, std::int32_t segment);
    /// The front row in the order in which it should block at a world x. `memoise`: the travel times may be remembered.
    AthleteList SortedFrontRowByDistance(float worldX, bool memoise) const;
    bool SentToBlock(const Athlete& blocker, float attackX) const;

    // --- Block commitment and read ---

    /// The block reads this attacker, and it is for a tap to say whether it goes there.
    bool TapAnswersRead(AthleteId attacker) const;
    /// The opponent's set flies long enough for blockers who are late to jump from where they stand.
    bool SetAllowsLateJump() const;
    /// Whether a second blocker can still close next to the one at `laneU`.
    bool ReadHelperCanClose(const Athlete& helper, float laneU, float now) const;
    /// Sends a helper beside the lone blocker at world x `lone`; null when nobody can close.
    Athlete* TapHelper(const AthleteList& frontRow, float lone, float now);

    // --- Block jumps ---

    bool JustUpFromTheFloor(const Athlete& athlete) const;
    /// Uses up the user's press. True when it was fresh.
    bool TakeBlockJumpPress(float now);
    /// How far from his target a blocker leaves the floor: 0 there, 1 too far away.
    float LatenessAtPlant(const Athlete& athlete, float lead) const;
    /// Seconds; positive is late.
    float TimingMiss(const Athlete& athlete) const;
    /// At the net, and free to leave the floor.
    bool CanJumpToBlock(const Athlete& athlete) const;
    /// Blockers who can jump now.
    AthleteList ReadyBlockers();
    /// When his hands should be highest for the known attack.
    float BlockPeak(const Athlete& athlete) const;
    /// How late a jump with that lead is, for being away from its place.
    float LatenessOfPlace(const Athlete& athlete, float lead) const;
    /// Has every blocker jump in time for the known attack.
    void TryBlockJumps(float now);
    void TryBlockJump(Athlete& athlete, float now);
    /// A late jump for it, from where he stands.
    void TryBlockJumpAt(Athlete& athlete, float now);
    void JumpOnPress(float now);
    /// `lead` is the time to the moment when his hands are highest.
    bool StartBlockJump(Athlete& athlete, std::int32_t segment, float lead, bool whereHeStands);

    // --- Reading a flight ---

    struct Intercept {
        Vec3 Point;
        float Time;
    };
    /// Where the flight comes down to that height on this side, if it can be met there. `beyondZone` allows for that
    /// many metres beyond the playable zone.
    std::optional<Intercept> FindInterceptOnOurSide(const BallFlightPlan& plan, float now, float height,
                                                    float beyondZone = 0.0f) const;
    bool ReadsOut(const BallFlightPlan& plan, float margin) const;
    /// How much faster the user's defenders run for this ball; 1 is normal.
    float DefenceRunScale(const BallFlightPlan* plan, const ContactLedger& ledger);
    void PaceFor(const BallFlightPlan& plan, const ContactLedger& ledger);

    // --- Planning a contact ---

    /// The work of one call, defined in the source that does it.
    struct FirstContactSearch;
    /// Extra delay of a serve aimed between two receivers.
    float SeamHesitation(const BallFlightPlan& plan, float now, const ContactLedger& ledger) const;
    /// The setter guard stays free to block this tip.
    bool CanReserveSetterGuard(const BallFlightPlan& plan, const ContactLedger& ledger, float now) const;
    std::optional<PlannedContact> LastChanceDig(const BallFlightPlan& plan, const ContactLedger& ledger, float now,
                                                ContactKind kind);
    std::optional<PlannedContact> LastChanceStep(const Athlete& athlete, const Incoming& ball, std::int32_t step) const;
    std::optional<PlannedContact> PlatformCandidate(const Athlete& athlete, const Incoming& ball, bool anyKneel) const;
    /// `stand` 1 to 5 are the standing platforms, 0 the bent or kneeling one.
    std::optional<PlannedContact> PlatformCandidate(const Athlete& athlete, const Incoming& ball, std::int32_t stand,
                                                    bool anyKneel) const;
    /// Reaching for the ball with the arms, or with a hand flat on the floor.
    std::optional<PlannedContact> LungeCandidate(const Athlete& athlete, const Incoming& ball, AthleteActionKind motion,
                                                 const StanceVariant& variant = {}) const;
    /// The best dig among those to one side (-1), ahead (0) or to the other side (+1).
    std::optional<PlannedContact> BestLunge(const Athlete& athlete, const Incoming& ball,
                                            std::initializer_list<std::int32_t> sides) const;
    /// How far away he may put a hand under the ball.
    float PancakeReach(const BallFlightPlan& plan) const;
    bool EndsOnTeamMate(const Athlete& athlete, const ContactStance& stance, float secondsToContact) const;
    static PlannedContact ContactFrom(const Athlete& athlete, const Incoming& ball, const Intercept& meeting,
                                      const ContactStance& stance, float slack, float reflexLead);
    /// What to ask him about a ball that he could meet there.
    ContactPreparation PreparationFor(const Athlete& athlete, const Incoming& ball, const Intercept& meeting,
                                      AthleteActionKind kind, const StanceVariant& variant) const;
    /// A facing that keeps the athlete off a team-mate on the floor; none where the usual one does.
    std::optional<Vec3> TurnClearOfFloor(const Athlete& athlete, Vec3 point, AthleteActionKind kind,
                                         const StanceVariant& variant, float secondsToContact) const;
    std::optional<PlannedContact> FirstBallAttack(const Athlete& athlete, const BallFlightPlan& plan, float now) const;
    std::optional<PlannedContact> PlanSecondContactWithMotion(const BallFlightPlan& plan, const ContactLedger& ledger,
                                                              float now, AthleteActionKind motion, bool offTheNet);
    /// In front of the attack line the libero bumps the ball: he may not set it overhand there.
    std::optional<PlannedContact> LiberoSet(const Athlete& libero, const Incoming& ball) const;
    bool PlantsBehindAttackLine(const Athlete& hitter, const AirContactFrame& frame) const;

    // --- Movement ---

    void HoldFormation(bool serving, bool unhurried);
    /// Has one athlete sprint after a ball off the team's own block.
    void SetBlockOutRunScale(const CoordinatorContext& context);
    std::optional<AthleteId> BlockOutSprinter(const BallFlightPlan& plan, const PlannedContact* planned) const;
    /// In a drill with a small cast, the team has nothing to play now.
    bool WaitsInDrill(const CoordinatorContext& context, bool ours) const;
    void MoveForOwnBall(const CoordinatorContext& context);
    /// Sends somebody under the team's own ball before it drops from the net. True when it decided for this step.
    bool ReadyForNetBall(const CoordinatorContext& context);
    /// Where that ball can be met; none when it does not come back.
    std::optional<Vec3> NetBallDrop(const BallFlightPlan& plan, float now) const;

    // Defence (CoordinatorDefence.cpp, CoordinatorFloorDefence.cpp)
    void MoveForDefense(const CoordinatorContext& context);
    /// Learns where and when the opponent will attack, once his set is in the air; before it, watches his setter.
    void ReadOpponent(const CoordinatorContext& context);
    void ReadAttack(const PlannedContact& attack, float setAt, float delay);
    /// World x of what the block guards against. `committedRead`: the block reads the attacker it is committed on.
    std::optional<float> ThreatX(const CoordinatorContext& context, bool committedRead) const;
    /// Without a threat, the front row waits at its bases.
    void WaitAtTheNet(float now);
    float BlockX(float threatX, bool committedRead) const;
    /// World x beside the known attack, `inset` towards the middle of the net.
    float BesideKnownAttack(float inset) const;
    /// The front row, the blocker opposite the attack first.
    AthleteList BlockOrder(float blockX);
    /// Answers the front-row athletes who neither block nor wait to.
    AthleteList PlaceBlock(float blockX);
    void PlaceFloorDefence(const CoordinatorContext& context, std::optional<float> threatX, const AthleteList& spares);
    /// World x of the attack that the floor defence expects.
    std::optional<float> DefendedAttackX(std::optional<float> threatX) const;
    /// True while the scheme chosen before is to stay.
    bool KeepsScheme(std::optional<float> attackX, std::int32_t segment, float now);
    DefenseScheme::Assignment ChooseScheme(std::optional<float> attackX) const;
    bool BlockFormed(float attackX) const;

    // First contact (CoordinatorFirstMovement.cpp)
    void MoveForFirstContact(const CoordinatorContext& context);
    void TakeFirstContactPlace(Athlete& athlete, bool serve);
    void GuardSetterTip(const CoordinatorContext& context);
    /// Starts a ground contact's action at its moment; `late`: also after it.
    static void PrepareGroundContact(Athlete& athlete, const PlannedContact& contact, float now, bool late);
    /// Where a setter waits for the pass.
    TeamPoint SetterSpot() const { return {_tuning.SetterSpotU, _tuning.SetterSpotV + 0.4f}; }
    /// Who plays a back-row position in defence.
    AthleteId BackRowDefender(std::int32_t spot) const;
    /// The defensive position that a back-row athlete plays; any other athlete's court position.
    std::int32_t BackRowSpotOf(AthleteId athlete) const;

    // Balls that nobody planned to play (CoordinatorChase.cpp). Null when nobody runs.
    Athlete* ChaseUnreachableBall(const BallFlightPlan& plan, float now);
    Athlete* RunAtBlockOut(const BallFlightPlan& plan, float now, float lands);
    std::optional<AthleteId> ChaseUnplayedBall(const CoordinatorContext& context);

    // Set and attack (CoordinatorApproach.cpp)
    void MoveForSecondContact(const CoordinatorContext& context);
    void MoveForThirdContact(const CoordinatorContext& context);
    /// The hitter of the chosen play waits where his run-up begins, then runs in and jumps. `setContact` may be null
    /// here and below.
    void RunUp(Athlete& hitter, const PlannedContact* setContact, float now, AthleteActionKind finish);
    /// The other hitters run their lanes, routes and decoys.
    void RunBesideTheCall(Athlete& hitter, const PlannedContact* setContact, float now);
    /// The hitter of the chosen play need not run in to his plant yet. Without a time, the set is still to be planned.
    bool CanWait(const Athlete& hitter, Vec3 plant, std::optional<float> untilContact, AthleteActionKind finish) const;
    /// Has the run-up end at the take-off.
    void RunInto(Athlete& athlete, float untilContact, AthleteActionKind finish) const;
    /// The frame of the jump that he has prepared, else a new one.
    static AirContactFrame AttackFrame(const Athlete& hitter, Vec3 point, AthleteActionKind finish);
    /// The floor point under a spiker at his contact with the play.
    Vec3 SpikeRoot(const Athlete& hitter, const PlayOption& play) const;
    Lane LaneOf(AthleteId hitter, const PlannedContact* setContact) const;
    /// True when the athlete jumps as a decoy and needs no other place.
    bool DecoyRunsTheQuick(Athlete& athlete, const PlannedContact* setContact, float now);
    bool JumpsHisRouteAsDecoy(Athlete& athlete, float now);
    /// These two change `place` when the athlete runs such a route.
    void RunsTheCombination(const Athlete& athlete, const PlannedContact* setContact, float now,
                            TeamPoint& place) const;
    void RunsTheFastBall(const Athlete& athlete, const PlannedContact* setContact, float now, TeamPoint& place);
    bool IsDecoyOfTheCall(AthleteId hitter, bool quick) const;
    /// Null when there is none.
    const PlayOption* BackRowBallOnOffer(AthleteId hitter) const;

    // Attack cover (CoordinatorCover.cpp)
    /// Surrounds the athlete who plays the ball; `anchor` is where he plays it.
    void MoveForAttackCoverage(std::optional<AthleteId> hitter, std::optional<Vec3> anchor);
    void CoverFromTheFrontRow(std::optional<AthleteId> hitter, TeamPoint ball, bool backRowCloses);
    TeamPoint NearestCoverPlace(TeamPoint ball) const;
    TeamPoint FrontCoverPlace(AthleteId athlete, std::int32_t slot, TeamPoint ball, bool backRowCloses) const;
    std::int32_t CoverSlot(AthleteId athlete, std::int32_t order);
    /// Whether a back-row athlete closes up to the ball instead of waiting deep.
    bool CoversClose(const Athlete& athlete);
    void CoverCloseFromTheBackRow(const AthleteList& athletes, float ballU);
    void ShareDeepLanes(const AthleteList& athletes, float ballU);
    /// The side, -1 or +1, that the second coverer takes.
    float CoverSide(float ballU) const;
    float CoverDepth(float v) const;

    // --- State. What a new rally clears is in structs of its own. ---

    TeamState& _team;
    const CourtGeometry& _geometry;
    const GameplayTuning& _tuning;
    /// Simulation time of the latest movement update.
    float _now = 0.0f;

    struct Reception {
        std::optional<ReceiveAttackPlan> Plan;
        /// The serve is in the air.
        bool Started = false;
        /// The pattern also gives the front row its block spots.
        bool PatternDefense = false;
    };
    Reception _reception;

    struct BlockExchange {
        /// None while everybody blocks from his desired spot.
        std::optional<BlockSpots> Ownership;
        /// To be decided again at the opponent's next contact.
        bool Redecide = false;
        std::int32_t ThreatSegment = -1;
        AthleteIds ThreatOrder;
    };
    BlockExchange _blockExchange;

    /// What the block makes of the coming attack.
    struct BlockRead {
        std::optional<AthleteId> Hitter;
        /// The second blocker, sent without a commitment.
        std::optional<AthleteId> Helper;
        std::optional<float> AutomaticTargetX;
        std::optional<float> OpponentSetAt;
        std::int32_t Segment = -1;
        /// Error of the block's place, and extra gap between its two blockers.
        float Offset = 0.0f;
        float Seam = 0.0f;
        bool TapConfirmed = false;
        /// Blockers held back until the user taps.
        AthleteIds TapWaited;
    };
    BlockRead _read;
    AthleteIds _committedBlockers;
    bool _watchingSetter = false;

    struct HelperSide {
        float Direction = 1.0f;
        /// The attack for which the side was chosen.
        std::optional<float> AttackX;
    };
    HelperSide _helperSide;

    struct BlockJumps {
        std::optional<float> PressedAt;
        /// 0 in time, 1 fully late.
        AthleteMap<float> Lateness;
    };
    BlockJumps _blockJumps;
    std::vector<BlockVolume> _volumes;

    /// The floor defence, kept steady for one flight and attack.
    struct Defence {
        /// The situation, and when it began.
        std::int32_t Segment = -1;
        std::optional<float> AttackX;
        float Since = 0.0f;
        std::optional<DefenseScheme::Assignment> Scheme;
        /// The scheme was chosen once the situation had settled.
        bool Settled = false;
        /// The scheme is made for an attack that was read.
        bool ForLane = false;
        AthleteMap<Vec3> Places;
    };
    Defence _defence;

    /// The attack cover, kept steady for one hitter.
    struct Cover {
        std::optional<AthleteId> Hitter;
        float At = -std::numeric_limits<float>::infinity();
        /// -1 or +1 once the close cover of a central hitter has a side.
        float Inside = 0.0f;
        AthleteMap<std::int32_t> Slot;
        AthleteMap<bool> Close;
    };
    Cover _cover;

    struct Route {
        Vec3 Point;
        float Time = 0.0f;
        bool Quick = false;
    };
    struct FastBalls {
        AthleteIds Runners;
        /// The offer for which they were chosen.
        std::shared_ptr<const std::vector<PlayOption>> For;
        AthleteMap<Route> Routes;
    };
    FastBalls _fastBalls;

    std::int32_t _netRecoverySegment = -1;

    // These outlive a rally.

    struct WarmUp {
        bool On = false;
        bool Fed = false;
        bool Defending = false;
        WarmUpCast Cast = WarmUpCast::Everyone;
    };
    WarmUp _warmUp;

    struct LiberoExchange {
        std::optional<AthleteId> Outgoing;
        std::optional<AthleteId> Incoming;
        /// The outgoing athlete has reached the side line; the incoming one has passed the entry point.
        bool Cleared = false;
        bool AtGate = false;
        Vec3 Wait;
        Vec3 Destination;
    };
    LiberoExchange _liberoExchange;

    struct HardServe {
        std::int32_t Segment = -1;
        float Delay = 0.0f;
    };
    HardServe _hardServe;

    /// Who runs down the team's own block on that flight.
    struct Runner {
        std::int32_t Segment = -1;
        AthleteId Athlete;
    };
    Runner _runner;

    /// Whether that flight lands on this side.
    struct Landing {
        std::int32_t Segment = -1;
        bool Ours = false;
    };
    Landing _landing;

    bool _hurryToFormation = false;
};

template <typename Filter>
Athlete* TeamCoordinator::Nearest(Vec3 place, Filter&& counts) const {
    Athlete* nearest = nullptr;
    float least = 0.0f;
    for (Athlete& athlete : _team.ActiveAthletes()) {
        if (!counts(athlete)) continue;
        const float distance = Vec3::HorizontalDistance(athlete.Position(), place);
        const bool nearer = !nearest || distance < least - 0.0001f ||
                            (distance <= least + 0.0001f && athlete.Id().Value < nearest->Id().Value);
        if (!nearer) continue;
        nearest = &athlete;
        least = distance;
    }
    return nearest;
}

} // namespace gameplay
