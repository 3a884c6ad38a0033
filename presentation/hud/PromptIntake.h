/*
 * Declares the link from match events to the HUD's prompt state. Publish is the one way in; behind
 * it, Dispatch chooses a private Hear overload by event type, and the helpers below do the work
 * that handlers share or that needs several steps. The object refers to the HUD's state and
 * controls without owning them, and keeps for itself just the story of the rally and a flag about
 * the last serve.
 */
#pragma once

#include "gameplay/core/MatchEvent.h"
#include "presentation/hud/input/GestureReader.h"
#include "presentation/hud/panels/ChipBand.h"
#include "presentation/hud/rules/PointStory.h"

namespace presentation {

/// Hears a match: opens and closes the user's prompts, spends what he entered ahead of them, and notes what there is
/// to tell.
class PromptIntake {
public:
    /// Real seconds for which a swipe outlives an attack that was withdrawn.
    static constexpr float EarlyReleaseBufferSeconds = 0.3f;

    // Stores references, so the five arguments must outlive this object. The story is built from
    // the state's match.
    PromptIntake(HudState& state, ServeControls& serve, ChoiceChips& choices, GestureReader& gestures, ChipBand& band)
        : _state(state), _serve(serve), _choices(choices), _gestures(gestures), _band(band), _story(state.Match) {}

    void Publish(const gameplay::MatchEventPtr& event);

private:
    template <typename Event>
    using Shared = std::shared_ptr<const Event>;

    // This template and Concerns are defined in the .cpp, so they can be used there alone.
    template <typename... Events>
    void Dispatch(const gameplay::MatchEventPtr& event);
    template <typename Event>
    bool Concerns(const Event& event) const;

    void Hear(const Shared<gameplay::ServePromptEvent>& prompt);
    void Hear(const Shared<gameplay::ReceivePromptEvent>& prompt);
    void Hear(const Shared<gameplay::PlayOptionsChangedEvent>& prompt);
    void Hear(const Shared<gameplay::AttackPromptEvent>& prompt);
    void Hear(const Shared<gameplay::DefenseOptionsChangedEvent>& prompt);
    void Hear(const Shared<gameplay::PromptClosedEvent>& closed);
    void Hear(const Shared<gameplay::AttackInputResetEvent>& reset);
    void Hear(const Shared<gameplay::CommandRejectedEvent>& rejected);
    void Hear(const Shared<gameplay::LiveCueEvent>& cue);
    void Hear(const Shared<gameplay::ContactResolvedEvent>& contact);
    void Hear(const Shared<gameplay::RotationChangedEvent>& rotation);
    void Hear(const Shared<gameplay::PhaseChangedEvent>& change);
    void Hear(const Shared<gameplay::RallyEndedEvent>& ended);
    void Hear(const Shared<gameplay::RepEndedEvent>& ended);
    void Hear(const Shared<gameplay::MatchEndedEvent>& ended);

    void CloseReception(bool answered);
    // Call with an attack open: it reads the id from the prompt it removes.
    void CloseAttack(bool answered);
    void FollowPrimedSet(const gameplay::ContactRecord& contact);
    // Reads the story, so call it before EndRally.
    std::string EvidenceOf(const gameplay::RallyResult& result) const;
    void CountStreak(gameplay::TeamSide scorer);
    // Shared by a rally and a practice repetition; it drops the queued serve along with the
    // prompts.
    void EndRally();

    HudState& _state;
    ServeControls& _serve;
    ChoiceChips& _choices;
    GestureReader& _gestures;
    ChipBand& _band;
    PointStory _story;
    /// The last touch was the user's serve.
    bool _userServed = false;
};

} // namespace presentation
