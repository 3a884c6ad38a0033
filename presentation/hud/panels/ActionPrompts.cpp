/*
 * Chooses what the action pill says from the state of the rally. `PromptKey` is a ladder of early
 * returns: reasons for silence, then serve, reception, attack, set and block, and the first that
 * applies wins. Below it only keys are passed around, an empty one meaning no prompt; `Prompt`
 * turns the key into English, which the pill compares. `Prompt` and `DragReadout` do not speak at
 * once, since the first is silent during a drag and the second without one.
 */
#include "presentation/hud/panels/ActionPrompts.h"

#include <algorithm>
#include <array>

#include "gameplay/simulation/LaneChoiceChips.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/hud/HudControls.h"
#include "presentation/hud/court/CourtReading.h"
#include "presentation/hud/input/Swipe.h"
#include "presentation/hud/skin/HudTexts.h"
#include "presentation/services/GameSettings.h"

namespace presentation {

namespace {

using Key = std::string_view;

bool Silent(const HudState& state) {
    return GameSettings::Current().HideHints || state.MatchOver || state.Paused() || state.Resuming;
}

// Swipes come before chips, so where both are allowed the swipe's words win.
Key ByControls(Key withSwipes, Key withChips, Key plain) {
    return HudState::SwipeWords() ? withSwipes : HudState::ChipsAllowed() ? withChips : plain;
}

Key BySwipes(Key withSwipes, Key plain) { return ByControls(withSwipes, plain, plain); }

// Needs an open reception: `Receive` is read without a check once there is no first-ball choice.
Key ReceptionKey(const HudState& state) {
    if (state.FirstBallChoice()) return BySwipes("hud.action.spike-or-pass", "hud.action.tap-to-pass");
    // A tap already made ends the prompt, except one armed too early: that goes on to the line
    // that tells of the green ring.
    if (state.Receive->Automatic || (state.ReceptionTapped() && !state.EarlyArmed())) return {};
    if (!ActionPrompts::TooEarlyToTap(state)) return ActionPrompts::TapKey(state);
    return state.EarlyArmed() ? "hud.action.tap-on-green" : "hud.action.wait";
}

Key AttackKey(const HudState& state) {
    if (state.AttackAnswered()) return {};
    if (state.ArmedTip) return "hud.action.tip-ready";
    // Waiting is asked for only where the tuning holds the user's attack back until its window;
    // otherwise the spike is offered at once.
    if (state.Match.Tuning().UserAttackWaitsForWindow && !state.AttackWindowOpen(state.MatchNow()))
        return "hud.action.wait";
    return ByControls("hud.action.spike-or-tip", "hud.action.hold-direction", "hud.action.spike");
}

Key SetKey(const HudControls& controls) {
    if (controls.State.Marks.ChosenOption) return {};
    const auto isFreeBall = [](const auto& option) { return option.Template == gameplay::PlayTemplateKind::FreeBall; };
    // For an empty list this would be true and ask for a free ball, so `PromptKey` comes here only
    // with options at hand.
    if (std::ranges::all_of(controls.State.Options->Options, isFreeBall))
        return BySwipes("hud.action.send-over-swipe", "hud.action.send-over");
    if (controls.Choices.SetterTipOffered()) return BySwipes("hud.action.set-tip-swipe", "hud.action.set-tip");
    return BySwipes("hud.action.set-swipe", "hud.action.set");
}

Key PromptKey(const HudControls& controls) {
    const HudState& state = controls.State;
    if (Silent(state) || state.Drag || state.Lessons->HintGuides()) return {};
    // An answered serve stays silent here, before `Serve` is looked at, so the prompt does not
    // return while the serve is still open.
    if (state.ServeAnswered()) return {};
    if (state.Serve) return ByControls("hud.action.swipe-to-serve", "hud.action.hold-to-serve", "hud.action.serve");
    if (state.Receive) return ReceptionKey(state);
    if (state.Attack) return AttackKey(state);
    // Must stand before the options: once the setter's tip is on its way, options still listed
    // would otherwise ask for a set.
    if (state.Match.SetterTipCommitted() || controls.Choices.SetterTipSending()) return {};
    if (state.Options && !state.Options->Options.empty()) return SetKey(controls);
    if (state.Threats && !state.Threats->Threats.empty() && !state.Marks.CommittedThreat)
        return BySwipes("hud.action.swipe-to-block", "hud.action.block");
    return {};
}

} // namespace

std::string_view ActionPrompts::Prompt(const HudControls& controls, const HudTexts& texts) {
    const Key key = PromptKey(controls);
    return key.empty() ? key : texts.InEnglish(key);
}

std::string_view ActionPrompts::DragReadout(const HudState& state, const HudTexts& texts) {
    if (!state.Drag || Silent(state)) return {};
    // Comes after the check for a drag, which the swipe is read from.
    const Swipe swipe(state);
    if (state.Serve) {
        const std::string_view band = texts.InEnglish(ServeBandKey(state, swipe.Power));
        if (!CourtReading::AimInSeam(state, swipe)) return band;
        const std::array<TextArgument, 1> arguments{band};
        // The band is part of the key, so each band keeps its own sentence about the seam.
        return texts.Kept({"Seam", band},
                          [&] { return Culture().Compose(Loc::InEnglish("hud.serve-band.seam"), arguments); });
    }
    // Only a drag that aims a spike is read out; one that names a lane or belongs to the reception
    // is not. It also needs to be far enough along to commit.
    const bool spikes = state.SpikeHitter() && !state.Drag->NamesLane() && !state.Dragging(GestureKind::Reception);
    if (!spikes || !swipe.Drag.CanCommit || GameSettings::Current().HideSwipeHints) return {};
    return texts.InEnglish(DirectionKey({swipe.Drag.U, swipe.Drag.V}));
}

int ActionPrompts::SpikesInwards(const HudState& state) {
    // Without a hitter this is the default of `ActionPill::Content`.
    if (!state.SpikeHitter()) return 1;
    // A drag overrides the hitter's wing. One that goes straight up has an X of 0 and counts as to
    // the right.
    if (state.Drag) return state.Drag->Way().X < 0.0f ? -1 : 1;
    const int side = SpikeChipSpots::SideOf(state.HitterU());
    // The near team's side is turned round: a side of 1 becomes -1 for it and stays 1 for the far
    // team. A side of 0 stays 0.
    return state.User == gameplay::TeamSide::Near ? -side : side;
}

std::array<bool, 3> ActionPrompts::BlockableLanes(const HudState& state) {
    // All lanes start closed, so without threats none is blockable. Several threats in one lane
    // simply open it again. The lane is converted for the rival's side, and the result is used as
    // an index without a check, so it must be 0 to 2.
    std::array<bool, 3> lanes{};
    if (state.Threats)
        for (const gameplay::ThreatOption& threat : state.Threats->Threats)
            lanes[static_cast<std::size_t>(
                gameplay::LaneChoiceChips::ScreenLaneIndex(Opponent(state.User), threat.Lane))] = true;
    return lanes;
}

std::string_view ActionPrompts::DirectionKey(CourtAim spot) {
    const std::string_view name = SpikeChipSpots::NameAt(spot);
    // A name other than the first three is called short.
    return name == "LINE"    ? "hud.direction.Line"
           : name == "CROSS" ? "hud.direction.Cross"
           : name == "DEEP"  ? "hud.direction.Deep"
                             : "hud.direction.Short";
}

std::string_view ActionPrompts::ServeBandKey(const HudState& state, float power) {
    const gameplay::MatchSimulation& match = state.Match;
    // `HasServer` is asked first, so the jump is looked up only with a server in the lineup. A
    // jump goes before the power bands, where a power of exactly `HardFrom` is already hard.
    if (match.UserTeam().Lineup().HasServer() && match.ServeJumps(state.User, power, gameplay::ServeKind::Auto))
        return "hud.serve-band.jump";
    return power >= state.ServeBar().HardFrom ? "hud.serve-band.hard" : "hud.serve-band.safe";
}

std::string_view ActionPrompts::TapKey(const HudState& state) {
    // Needs an open reception, as `Receive` is not checked. How hard the ball comes changes the
    // words only for a dig.
    if (!state.Receive->IsDig) return "hud.action.tap-to-receive";
    return state.HardDig() ? "hud.action.tap-to-dig" : "hud.action.tap-to-pass";
}

bool ActionPrompts::TooEarlyToTap(const HudState& state) {
    // Where the quickest tap is the best one, the ring is green from the start.
    return !state.ReceptionWindowOpen() && !state.Match.PassReactionOrder(state.User);
}

} // namespace presentation
