/*
 * Builds a match and holds the helpers that its other sections share. The constructor validates
 * the configuration, creates the rules, ledger, ball and solver from it, then a team and a brain
 * for each side, and finally begins the first point and captures it. The helpers look up the
 * planned contact for a prompt, give up a flight, note a failed reception, and stamp and send
 * events.
 */
#include "gameplay/simulation/MatchSimulation.h"

#include <algorithm>
#include <utility>

#include "gameplay/core/DefaultRosters.h"
#include "gameplay/core/TeamFormRules.h"
#include "gameplay/tactics/TeamCoordinator.h"

namespace gameplay {

namespace {

/// What a stored match accepts as a team's delay in reading the play.
constexpr float ShortestReadDelay = 0.05f;

// Fixed for ever: they decide every random draw of a match.
constexpr std::uint64_t SolverStream = 1;
// Each consumer forks a stream of its own, so these numbers must also stay different from each
// other.
constexpr std::uint64_t UserBrainStream = 2;
constexpr std::uint64_t RivalBrainStream = 3;

MatchConfig Validated(MatchConfig config) {
    config.Validate();
    return config;
}

} // namespace

MatchSimulation::MatchSimulation(MatchConfig config) : MatchSimulation(std::move(config), true) {}

// `_config` is the first member, so it is validated before the others are initialised from it.
// Without `initializePoint` the teams and brains exist, but no point has begun and no checkpoint
// is taken.
MatchSimulation::MatchSimulation(MatchConfig config, bool initializePoint)
    : _config(Validated(std::move(config))),
      _rng(_config.Seed),
      _rules(_config.Scoring, _config.FirstServer),
      _ledger(_config.MatchId),
      _ball(_config.Geometry),
      _solver(
          _config.Geometry, _config.Tuning, _rng.Fork(SolverStream), [this] { return _ball.AllocateSegmentId(); },
          _config.UserTeam, _config.UserTraining) {
    // Copied before the live profile starts to follow the score.
    _rival.Base = _config.OpponentProfile;
    if (_config.GameSpeed < 1.0f && !Tuning().PaceOnlyInPlay) _clock.SetTimeScale(_config.GameSpeed);

    if (!_config.UserTeamAutopilot) {
        _solver.SetFavourUser(_config.FavourUser);
        if (_config.UserCannotLose)
            _solver.UserSpared = [this] {
                // Evaluated whenever it is called, so it reads the score of that moment; it holds
                // at the rival's match point and not in a warm-up.
                return !IsWarmUp() && !_rules.IsMatchOver() && _rules.IsMatchPoint(RivalSide());
            };
    }

    BuildUserTeam();
    BuildRivalTeam();
    if (!initializePoint) return;
    // Comes after both teams are built, and before the capture, which needs the state of a point
    // start.
    BeginPoint(true);
    CapturePointStart();
}

void MatchSimulation::BuildUserTeam() {
    const TeamRoster roster = _config.UserRoster ? *_config.UserRoster : DefaultRosters::PlayerClub();
    auto& team = _teams[_config.UserTeam];
    team = std::make_unique<TeamState>(_config.UserTeam, roster,
                                       LineupController::CreateDefault(roster, _config.UserStartingRotation),
                                       _config.UserTeamProfile, true, Geometry(), Tuning());
    const std::int32_t form = _config.UserTeamForm;
    team->ReceivePattern = _config.UserReceivePattern;
    team->QuickUnlocked = _config.QuickUnlocked;
    // The scaled delay is raised to 0.05 s at least: 0.06 s at a scale of 0.5 would give 0.03 and
    // becomes 0.05.
    team->ReadReactionDelay =
        std::max(ShortestReadDelay, _config.EffectiveUserReadReactionDelay() * TeamFormRules::ReactionScale(form));
    team->FreeBlockerReadsSet = TeamFormRules::FreeBlockerReadsSet(form);
    team->Skills = _config.UserSkills;
    team->SeamHesitationScale = TeamFormRules::SeamHesitationScale(form);
    team->Coordinator().ManualBlockJump = _config.ManualBlockJump && !_config.UserTeamAutopilot;
    team->Coordinator().HumanInput = !_config.UserTeamAutopilot;
    // The brain is given the team object itself, so the team has to be made first.
    _brains[_config.UserTeam] =
        std::make_unique<OpponentBrain>(*team, _config.UserTeamProfile, _rng.Fork(UserBrainStream), Tuning());
}

void MatchSimulation::BuildRivalTeam() {
    const TeamRoster roster =
        _config.OpponentRoster ? *_config.OpponentRoster : DefaultRosters::Opponent(_config.OpponentProfile);
    auto& team = _teams[RivalSide()];
    // The team and its brain look at the configuration's own profile, which follows the score.
    team = std::make_unique<TeamState>(RivalSide(), roster,
                                       LineupController::CreateDefault(roster, _config.OpponentStartingRotation),
                                       _config.OpponentProfile, false, Geometry(), Tuning());
    team->Skills = _config.OpponentSkills;
    team->ReceivePattern = _config.OpponentReceivePattern;
    _brains[RivalSide()] =
        std::make_unique<OpponentBrain>(*team, _config.OpponentProfile, _rng.Fork(RivalBrainStream), Tuning());
}

MatchSimulation::ContactRef MatchSimulation::PlannedOn(const Prompt& prompt) const {
    const ContactRef& planned = _ball.PlannedContact;
    // The segment and the team both have to match, so a contact planned on another flight gives
    // null.
    return planned && planned->SegmentId == prompt.SegmentId && planned->Team == prompt.Team ? planned : nullptr;
}

MatchSimulation::ContactRef MatchSimulation::PlannedFor(const Prompt& prompt) const {
    ContactRef planned = PlannedOn(prompt);
    return planned && planned->Athlete == prompt.Hitter ? planned : nullptr;
}

void MatchSimulation::LetBallGo(const PlannedContact& contact) {
    // The ball may be the last to hold `contact`.
    const ContactRef planned = std::exchange(_ball.PlannedContact, nullptr);
    _planning.LeftSegment = contact.SegmentId;
    _planning.LeftBy = contact.Team;
    InvalidateUnstruckActions(contact.SegmentId);
    Team(contact.Team).Get(contact.Athlete).Highlighted = false;
}

void MatchSimulation::RecordReceptionFailure(TeamSide team, std::int32_t segmentId, std::string_view label) {
    _reception.FailureTeam = team;
    _reception.FailureSegment = segmentId;
    // The text is copied, so `label` need not outlive the call; an earlier failure is overwritten.
    _reception.Failure = label;
}

void MatchSimulation::Publish(const std::shared_ptr<MatchEvent>& event, std::optional<float> eventTime) {
    event->Tick = _clock.Tick();
    // A given time replaces the clock's, while the tick stays the current one. All three stamps
    // are set first because listeners run inside `_events.Publish`.
    event->SimTime = eventTime.value_or(_clock.SimTime());
    event->RallyId = _rules.RallyId();
    _events.Publish(event);
}

void MatchSimulation::Cue(std::optional<TeamSide> team, std::string_view cue) {
    Publish(std::make_shared<LiveCueEvent>(team, std::string(cue)));
}

} // namespace gameplay
