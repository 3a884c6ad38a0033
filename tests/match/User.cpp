/*
 * Plays the near team of a match through commands. The match publishes events to Publish, which
 * keeps the latest set options, threats and contact time, and counts refusals and near contacts.
 * Play advances the clock frame by frame, asks IsDue about the open prompts of the near team, and
 * passes those due to Answer. Answers to set choices and blocks read the stored options, so the
 * events that bring them have to arrive before those prompts are answered.
 */
#include "tests/match/User.h"

#include <algorithm>

namespace match {

using namespace gameplay;

// Match is declared before _listening, so it exists when the listener is added, and the
// subscription ends before the match is destroyed.
User::User(const MatchConfig& config) : Match(config), _listening(Match.Events().AddListener(*this)) {}

void User::Publish(const MatchEventPtr& event) {
    if (const auto* sets = As<PlayOptionsChangedEvent>(event)) _sets = sets->Options;
    if (const auto* threats = As<DefenseOptionsChangedEvent>(event)) _threats = threats->Threats;
    if (const auto* attack = As<AttackPromptEvent>(event)) _attackAt = attack->ContactSimTime;
    if (const auto* refused = As<CommandRejectedEvent>(event)) Refusals.insert(refused->Reason);
    if (const auto* contact = As<ContactResolvedEvent>(event))
        if (contact->Record.Team == TeamSide::Near) ++Contacts[static_cast<std::size_t>(contact->Record.Kind)];
}

void User::Play() {
    for (int frame = 0; frame < MostFrames && Match.Phase() != MatchPhase::MatchOver; ++frame) {
        Match.Advance(std::min(FrameSeconds, Match.Clock().LongestFrame()));
        for (const MatchSimulation::OpenPrompt& prompt : Match.OpenPrompts())
            if (prompt.Team == TeamSide::Near && !_answered.contains(prompt.Opportunity.Value) && IsDue(prompt)) {
                // Noted before the answer is sent, so a prompt that stays open in later frames is
                // not answered again.
                _answered.insert(prompt.Opportunity.Value);
                Answer(prompt.Kind, prompt.Opportunity);
            }
    }
}

void User::Answer(PromptKind kind, OpportunityId id) {
    switch (kind) {
        case PromptKind::Serve:
            Match.Commands().Enqueue(
                std::make_shared<const ServeAtCommand>(TeamSide::Near, id, 1.0f, 7.0f, Now(), 0.75f));
            break;
        case PromptKind::Reception:
            Send<ReceiveTapCommand>(id);
            break;
        case PromptKind::SetChoice:
            // The id picks the option: with 3 options, id 7 takes index 1.
            Send<ChooseSetOptionCommand>(id, _sets[static_cast<std::size_t>(id.Value) % _sets.size()].OptionId);
            break;
        case PromptKind::Attack: {
            const float u = id.Value % 2 == 0 ? 3.0f : -3.0f;
            Match.Commands().Enqueue(
                std::make_shared<const CommitAttackCommand>(TeamSide::Near, id, u, 6.5f, ShotKind::Spike, Now(), 0.8f));
            break;
        }
        case PromptKind::BlockCommit:
            Send<CommitBlockCommand>(id, _threats.front().Attacker);
            break;
    }
}

bool User::IsDue(const MatchSimulation::OpenPrompt& prompt) const {
    // Kinds without a best moment keep 0, so they are due once the match clock has reached Late. A
    // reception with its deadline at 10.0 and Late 0 is due at 9.95.
    float best = 0.0f;
    if (prompt.Kind == PromptKind::Reception) best = prompt.DeadlineSimTime - 0.05f;
    if (prompt.Kind == PromptKind::Attack) best = _attackAt - Match.AttackIdealLead();
    return Match.Clock().SimTime() >= best + Late;
}

} // namespace match
