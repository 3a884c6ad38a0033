/*
 * Plays warm-up routines without a screen, so that tests can drive the coach and the match through
 * the commands a player would give. Each call to Frame steps the coach on, queues its automatic
 * command, answers the near side's open prompts that are due, and only then advances the match.
 * Events published by the match leave behind the set options, threats and contact time that later
 * answers are worked out from. The manner decides when a prompt is due and which target is aimed
 * at, while verdict texts pile up for the test to read.
 */
#pragma once

#include <algorithm>
#include <functional>
#include <set>

#include "gameplay/core/TeamSpace.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/training/rules/WarmUpCoach.h"

namespace presentation {

/// Plays a warm-up by commands alone.
class Trainee final : public gameplay::IMatchEventSink {
public:
    /// How he answers: as the coach wants it, at another target, far too early, or not at all.
    enum class Manner { Exact, Elsewhere, Early, Idle };
    /// Frames of a routine.
    static constexpr int Longest = 60 * 60 * 10;

    Trainee(std::int64_t seed, Manner manner, std::vector<WarmUpExercise> teach = {})
        : Match(WarmUpCoach::Config(WarmUpCoach::Session(app::ProfileData(), seed))),
          _manner(manner),
          _listening(Match.Events().AddListener(*this)),
          Coach(Match, teach) {}

    /// Until the routine is done; false when it hangs.
    bool PlayRoutine() {
        // At the default step the limit of 36000 frames is ten minutes of play. The coach is asked
        // again after the loop, so a routine that ends on the very last frame still counts as
        // done.
        for (int frame = 0; frame < Longest && !Coach.RoutineDone(); ++frame) Frame();
        return Coach.RoutineDone();
    }

    /// The match stands still for a part of a long frame.
    void Frame(float seconds = 1.0f / 60.0f) {
        if (Coach.AwaitingReady()) Coach.Ready();
        if (Coach.AwaitingChoice()) Coach.Next();
        // Asked before the match has moved, as in the game; the player acts on what he saw last.
        if (auto command = Coach.AutoCommand(Now() + static_cast<double>(seconds)))
            Match.Commands().Enqueue(std::move(command));
        // An opportunity is marked as answered only when Answer returns true. A block that finds
        // no lit target or no matching threat yet is therefore tried again next frame, while an
        // answered prompt that stays open gets no second command.
        for (const auto& prompt : Match.OpenPrompts())
            if (prompt.Team == gameplay::TeamSide::Near && !_answered.contains(prompt.Opportunity.Value) &&
                IsDue(prompt) && Answer(prompt.Kind, prompt.Opportunity))
                _answered.insert(prompt.Opportunity.Value);
        if (Match.Phase() == gameplay::MatchPhase::IdlePause)
            Match.Commands().Enqueue(
                std::make_shared<const gameplay::ContinueCommand>(gameplay::TeamSide::Near, Now()));
        // The serial is compared because two balls in a row may earn the same text. It is read
        // just before the match advances, so only a verdict given during that step is collected.
        const int before = Coach.VerdictSerial();
        Match.Advance(std::min(seconds, Match.Clock().LongestFrame()));
        if (Coach.VerdictSerial() != before) Verdicts.insert(Coach.Verdict());
    }

    // Keeps just the latest options, threats and contact time, each event replacing what the one
    // before it left.
    void Publish(const gameplay::MatchEventPtr& event) override {
        using namespace gameplay;
        if (const auto* sets = As<PlayOptionsChangedEvent>(event)) _sets = sets->Options;
        if (const auto* threats = As<DefenseOptionsChangedEvent>(event)) _threats = threats->Threats;
        if (const auto* attack = As<AttackPromptEvent>(event)) _attackAt = attack->ContactSimTime;
    }

    gameplay::MatchSimulation Match;
    /// In the player's language.
    std::set<std::string> Verdicts;

private:
    double Now() const { return Match.Clock().RealTimeElapsed(); }

    // Elsewhere takes the target after the lit one and wraps round: with three targets and the
    // last one lit, (2 + 1) % 3 gives the first. There must be at least one target.
    const WarmUpTarget& Goal() const {
        const auto& targets = Coach.Targets();
        const std::size_t aside = _manner == Manner::Elsewhere ? 1 : 0;
        return targets[(Coach.LitIndex() + aside) % targets.size()];
    }

    // Idle still serves, but lets the other prompts pass.
    bool IsDue(const gameplay::MatchSimulation::OpenPrompt& prompt) const {
        if (_manner == Manner::Idle) return prompt.Kind == gameplay::PromptKind::Serve;
        const float early = _manner == Manner::Early ? 0.3f : 0.0f, now = Match.Clock().SimTime();
        if (prompt.Kind == gameplay::PromptKind::Reception) {
            // With a reception window of 0.4 s, for instance, an exact tap is due 0.37 s before
            // the deadline when the soonest reaction is wanted, and 0.05 s before it otherwise.
            // Early moves either one 0.3 s further forward.
            const bool soonest = Match.PassReactionOrder(gameplay::TeamSide::Near);
            return now >= prompt.DeadlineSimTime - (soonest ? Match.ReceptionWindow() - 0.03f : 0.05f) - early;
        }
        // Relies on the attack event having arrived first, since the contact time starts at zero
        // and any prompt would then be due at once.
        if (prompt.Kind == gameplay::PromptKind::Attack) return now >= _attackAt - Match.AttackIdealLead() - early;
        return true;
    }

    bool Answer(gameplay::PromptKind kind, gameplay::OpportunityId id) {
        using namespace gameplay;
        const TeamSide side = TeamSide::Near;
        const base::Vec3 goal = Goal().Center;
        // Returns true so that a case can queue its command and report the prompt as answered in
        // one expression.
        const auto send = [&]<typename Command>(Command command) {
            Match.Commands().Enqueue(std::make_shared<const Command>(std::move(command)));
            return true;
        };
        switch (kind) {
            case PromptKind::Serve:
                return send(ServeAtCommand(side, id, goal.X, goal.Z, Now(), 0.7f, ServeKind::Standing));
            case PromptKind::Reception:
                return send(ReceiveTapCommand(side, id, Now()));
            case PromptKind::SetChoice: {
                // The coach makes this choice itself, so the prompt counts as answered without a
                // command.
                if (Coach.SetsForPlayer()) return true;
                const auto chips = LaneChoiceChips::ForSet(_sets, {}, side, false);
                return send(ChooseSetOptionCommand(side, id, chips[static_cast<std::size_t>(Goal().Column)].OptionId,
                                                   Now(), SetTempo::High));
            }
            case PromptKind::Attack:
                return send(CommitAttackCommand(side, id, goal.X, goal.Z, ShotKind::Spike, Now(), 0.8f));
            case PromptKind::BlockCommit:
                break;
        }
        // Only a block commit gets this far. The goal is a screen column, so the attacker is found
        // by turning each threat's lane into its column as seen for the far side.
        if (!Coach.TargetLit()) return false;
        const auto threat = std::ranges::find_if(_threats, [&](const ThreatOption& each) {
            return LaneChoiceChips::ScreenLaneIndex(TeamSide::Far, each.Lane) == Goal().Column;
        });
        return threat != _threats.end() && send(CommitBlockCommand(side, id, threat->Attacker, Now()));
    }

    Manner _manner;
    base::Subscription _listening;
    std::vector<gameplay::PlayOption> _sets;
    std::vector<gameplay::ThreatOption> _threats;
    float _attackAt = 0.0f;
    std::set<std::int32_t> _answered;

public:
    // Declared last so that it is built after the match its constructor takes, and destroyed
    // before it.
    WarmUpCoach Coach;
};

} // namespace presentation
