#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <set>
#include <span>
#include <string>
#include <utility>
#include <vector>

#include "app/profile/ProfileData.h"
#include "base/Event.h"
#include "gameplay/core/DeterministicRandom.h"
#include "gameplay/core/MatchConfig.h"
#include "gameplay/core/MatchEventLog.h"
#include "gameplay/simulation/LaneChoiceChips.h"
#include "presentation/hud/rules/CourtAim.h"
#include "presentation/training/rules/LessonInput.h"
#include "presentation/training/rules/TeachingGuide.h"
#include "presentation/training/rules/WarmUpCarts.h"
#include "presentation/training/rules/WarmUpExercise.h"
#include "presentation/training/rules/WarmUpTarget.h"

namespace gameplay {
class MatchSimulation;
} // namespace gameplay

namespace presentation {

struct WarmUpBriefing;

/// Makes a routine of a warm-up match: six exercises of three balls. For each ball the coach lights a target and feeds;
/// then he judges. The match must outlive him. He scores in the middle of its steps.
class WarmUpCoach final : public gameplay::IMatchEventSink {
public:
    /// Of an exercise; the first two are taught.
    static constexpr int Balls = 3;
    static constexpr int TaughtBalls = 2;

    static app::MatchSessionData Session(const app::ProfileData& profile, std::int64_t seed);
    static gameplay::MatchConfig Config(const app::MatchSessionData& session);

    /// Begins with the first exercise and its briefing. `teach` still need to be explained. `ArgumentError` for a match
    /// that is no warm-up.
    WarmUpCoach(gameplay::MatchSimulation& match, std::span<const WarmUpExercise> teach);
    WarmUpCoach(const WarmUpCoach&) = delete;
    WarmUpCoach& operator=(const WarmUpCoach&) = delete;

    /// With the hits of a series.
    base::Event<WarmUpExercise, int> SeriesFinished;
    /// An exercise has been explained, once and for all.
    base::Event<WarmUpExercise> Taught;

    // ---- The routine. Each gives up the ball that is played

    void Start(WarmUpExercise exercise, bool brief);
    /// The player has read the briefing.
    void Ready();
    void Redo() { Start(_exercise, false); }
    void Next();

    // ---- How it stands

    WarmUpExercise Exercise() const { return _exercise; }
    /// Balls judged in this series.
    int Ball() const { return _ball; }
    int Hits() const { return _hits; }
    /// Hits in a row.
    int Streak() const { return _streak; }
    bool AwaitingReady() const { return _awaitingReady; }
    /// The series is over: redo, or next?
    bool AwaitingChoice() const { return _awaitingChoice; }
    bool RoutineDone() const { return _routineDone; }
    /// In the player's language; empty after the last exercise.
    std::string NextTitle() const;
    /// Hits of the latest series of each exercise, in their order; -1 for none.
    const std::array<int, WarmUpExercises::Order.size()>& Results() const { return _results; }

    /// In the player's language. `VerdictSerial` counts them.
    const std::string& Verdict() const { return _verdict; }
    bool VerdictGood() const { return _verdictGood; }
    int VerdictSerial() const { return _verdictSerial; }
    /// Where the last serve or spike came down.
    const std::optional<base::Vec3>& Landing() const { return _landing; }

    // ---- What the hall shows

    const std::vector<WarmUpTarget>& Targets() const { return _targets; }
    /// The targets, and what else stands there.
    const std::vector<WarmUpTarget>& Marks() const { return _marks; }
    /// One of the targets.
    const WarmUpTarget& Target() const { return _targets[_lit]; }
    std::size_t LitIndex() const { return _lit; }
    bool TargetLit() const;
    /// Where the player's passer begins.
    std::optional<base::Vec3> StartSpot() const;
    /// How his blocker moves: from, to.
    std::optional<std::pair<base::Vec3, base::Vec3>> SlideArrow() const;
    /// What must be in the picture; good until the next call.
    std::span<const base::Vec3> FramePoints();

    /// The ball that the carts have taken from the match; none once it lies in one.
    std::optional<base::Vec3> BallAtCarts(float simTime) const;
    bool CartsHaveTheBall(float simTime) const;
    /// The balls that lie in the carts besides their piles.
    std::vector<base::Vec3> BallsInCarts(float simTime) const;

    // ---- The player

    /// The display has passed his input on.
    void NoteAccepted(const LessonInput& input);
    /// What is decided for him at this moment; null for nothing. Given again if the match refuses it.
    gameplay::MatchCommandPtr AutoCommand(double now);
    /// The sets are made for him.
    bool SetsForPlayer() const { return _playing == WarmUpExercise::Spike; }
    // The display leaves the grade of these touches to the coach.
    bool JudgesTheDig() const { return _playing == WarmUpExercise::Dive; }
    bool JudgesTheBlock() const { return _playing == WarmUpExercise::Block; }
    /// His third serve is the time to show him the choice of controls.
    bool PointsAtControlSwitch() const;
    /// The gesture to make now, by his style of control; none when there is nothing to teach.
    std::optional<TeachingGuide> Guide(std::int32_t controlStyle) const;
    /// The same card until the next exercise or another `serveControl`, which is a style of control.
    std::shared_ptr<const WarmUpBriefing> Briefing(int serveControl);

    void Publish(const gameplay::MatchEventPtr& event) override;

private:
    friend class BriefingWriter;

    struct OwnedPrompt {
        gameplay::PromptKind Kind;
        gameplay::OpportunityId Opportunity;
    };
    /// A command to the match: its time stamp, and the step before which it was given.
    struct SentCommand {
        double Stamp;
        std::int64_t Tick;
    };
    /// What has happened with the ball that is played.
    struct Rep {
        std::shared_ptr<const gameplay::ServePromptEvent> Serve;
        std::shared_ptr<const gameplay::ReceivePromptEvent> Receive;
        std::shared_ptr<const gameplay::PlayOptionsChangedEvent> Sets;
        std::shared_ptr<const gameplay::AttackPromptEvent> Attack;
        std::shared_ptr<const gameplay::DefenseOptionsChangedEvent> Threats;
        /// By the player.
        std::vector<gameplay::OpportunityId> Answered;
        /// The set that was last made for him.
        std::optional<SentCommand> SetSent;
        /// Whom the player blocks.
        std::optional<gameplay::AthleteId> Blocked;
        /// The reception needs a dive.
        bool Diving = false;
        bool Received = false;
        bool Swung = false;
        bool RivalHasSet = false;
        bool Judged = false;
        /// Given up: it gets no verdict.
        bool Dropped = false;
    };

    gameplay::TeamSide User() const;
    /// The middle of a target on the other court, as the user aims.
    CourtAim AimOf(const WarmUpTarget& target) const;
    void BeginSeries(bool brief);
    void Brief(bool on);
    void PrepareBall();
    std::size_t PickTarget();
    gameplay::WarmUpFeed Feed();

    // Judging (WarmUpCoachVerdicts.cpp)
    void NoteContact(const gameplay::ContactRecord& record);
    void EndRep(const gameplay::RepEndedEvent& rep);
    void HandToCarts();
    void EndRepAfterDrop(float atLeast, float withoutDrop);
    /// Only one of this rally.
    const CartDrop* PresentDrop() const;
    void Judge(const gameplay::RepEndedEvent& rep);
    /// Of the last part of a verdict's key, and whether it counts as a hit.
    std::pair<std::string_view, bool> VerdictOn(const gameplay::RepEndedEvent& rep) const;
    std::pair<std::string_view, bool> VerdictOnSet(const gameplay::RepEndedEvent& rep) const;
    std::pair<std::string_view, bool> VerdictOnSpike(const gameplay::RepEndedEvent& rep) const;
    void Score(std::string_view verdict, bool good);

    // Prompts (WarmUpCoachPrompts.cpp)
    std::optional<gameplay::AthleteId> RivalHitter() const;
    std::optional<gameplay::AthleteId> SpikeHitter() const;
    /// The open prompt that is the player's to answer now.
    std::optional<OwnedPrompt> OwnPrompt() const;
    bool IsOpen(const OwnedPrompt& prompt) const;
    bool IsAnswered(gameplay::OpportunityId opportunity) const;
    /// The match has yet to take or to refuse it.
    bool IsPending(const SentCommand& command) const;
    std::optional<gameplay::LaneChip> SetChip(int column) const;

    gameplay::MatchSimulation& _match;
    gameplay::DeterministicRandom _random;
    std::set<WarmUpExercise> _teach;

    WarmUpExercise _exercise = WarmUpExercises::Order.front();
    /// Of the ball in play; differs from `_exercise` until a ball that was given up has ended.
    WarmUpExercise _playing = WarmUpExercises::Order.front();
    int _ball = 0;
    int _hits = 0;
    int _streak = 0;
    bool _awaitingReady = false;
    bool _awaitingChoice = false;
    bool _routineDone = false;
    bool _seriesOver = false;
    /// The next ball is prepared when this one has ended.
    bool _nextPending = false;
    std::array<int, WarmUpExercises::Order.size()> _results;

    std::string _verdict;
    bool _verdictGood = false;
    int _verdictSerial = 0;
    std::optional<base::Vec3> _landing;

    std::vector<WarmUpTarget> _targets;
    std::vector<WarmUpTarget> _marks;
    std::size_t _lit = 0;
    std::optional<std::size_t> _lastPick;
    std::set<std::size_t> _litThisSeries;
    gameplay::Lane _rivalLane = gameplay::Lane::Middle;
    gameplay::Lane _spikeLane = gameplay::Lane::Middle;

    WarmUpCarts _carts;
    std::optional<CartDrop> _drop;
    std::int32_t _dropRally = -1;

    Rep _rep;
    std::shared_ptr<const WarmUpBriefing> _briefing;
    int _briefedServeControl = -1;
    std::vector<base::Vec3> _framePoints;
    base::Subscription _listening;
};

} // namespace presentation
