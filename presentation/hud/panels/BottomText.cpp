/*
 * Turns the state of the match into a title and a line for the foot of the screen. Teller lives
 * for a single call: Tell goes through the possible states in a fixed order, and the first that
 * holds supplies the words. What the user can act on now comes ahead of the phase of the match,
 * which is the fallback. The results are views, so composed words go through HudTexts instead of
 * being built in local strings, which would be gone on return.
 */
#include "presentation/hud/panels/BottomText.h"

#include <algorithm>
#include <cmath>

#include "gameplay/simulation/LaneChoiceChips.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/hud/HudState.h"
#include "presentation/hud/court/CourtReading.h"
#include "presentation/hud/input/Swipe.h"
#include "presentation/hud/panels/ActionPrompts.h"
#include "presentation/hud/skin/HudTexts.h"
#include "presentation/live_match/LiveMatch.h"

namespace presentation {

namespace {

using gameplay::MatchPhase;
using gameplay::LaneChoiceChips::ScreenLaneIndex;
using gameplay::LaneChoiceChips::ScreenLaneName;
using Text = std::string_view;

// Counted for each side's serves: with two seen the tendency is still told, with three no longer,
// unless a rotation asks for it again.
constexpr int ScoutingServes = 3;
constexpr int ScreenLanes = 3;
// Keeps the countdown to one digit before the point: 9.87 rounds to 9.9, while 9.95 would round up
// to 10.0.
constexpr float LongestBlockCountdown = 9.9f;

/// Puts a state into words.
class Teller {
public:
    Teller(const HudState& state, const HudTexts& texts) : _state(state), _match(state.Match), _texts(texts) {}

    // The order is the rule here, since several of these states can hold at once. An idle pause is
    // asked for ahead of an ordinary one, and the end of the match ahead of both.
    BottomText Tell() const {
        const bool alone = !_state.Runner.ApplicationOwned();
        // If the application owns the runner, the end and the pause are left without words; an
        // idle pause keeps its title.
        if (_state.MatchOver) return {alone ? FinalScore() : Text()};
        if (_match.Phase() == MatchPhase::IdlePause) return {T("hud.bottom.idle-pause")};
        if (_state.Paused() || _state.Resuming) return {alone ? Tendency() : Text()};
        if (_state.Serve) return {ServeTitle(), ServeLine()};
        if (_state.Receive) return {T(ReceiveTitleKey()), ReceiveLine()};
        if (_state.Attack) return AttackText();
        if (_match.SetterTipCommitted())
            return {T("hud.bottom.setter-tip-ready"), T("hud.bottom.setter-tip-ready.note")};
        // An empty list counts as no options and falls through, in the end to the phase, so the
        // title never stands over a blank list.
        if (_state.Options && !_state.Options->Options.empty()) return {T("hud.bottom.set"), SetLine()};
        if (_state.Threats && !_state.Threats->Threats.empty()) return {BlockTitle(), BlockLine()};
        return PhaseText();
    }

private:
    Text T(Text key) const { return _texts.T(key); }
    Text Tendency() const { return _texts.Core(_match.Config().OpponentProfile.VisibleTendency); }
    // The gap goes between items only: the first item comes back as it is, the second is joined to
    // it with three spaces.
    Text Listed(Text list, Text item) const { return list.empty() ? item : _texts.Joined({list, "   ", item}); }
    Text Direction(const Swipe& swipe) const { return T(ActionPrompts::DirectionKey({swipe.Drag.U, swipe.Drag.V})); }
    Text Band(const Swipe& swipe) const { return T(ActionPrompts::ServeBandKey(_state, swipe.Power)); }

    /// The drag in progress, if it is long enough to count.
    std::optional<Swipe> Committable() const {
        // Without a drag Swipe is not even built. A drag still too short to commit counts as none,
        // so the callers go on showing their help text.
        if (!_state.Drag) return std::nullopt;
        const Swipe swipe(_state);
        return swipe.Drag.CanCommit ? std::optional(swipe) : std::nullopt;
    }

    Text Countdown(Text key, float seconds, Text format, float stepsASecond) const {
        // Rounded to what is shown before it goes into the key, so the key changes only when the
        // display does: at ten steps a second 2.34 and 2.31 both become 2.3. The format is not
        // part of the key, so a text key should keep to one format.
        const float shown = std::round(seconds * stepsASecond) / stepsASecond;
        return _texts.Kept({"Countdown", key, static_cast<double>(shown)},
                           [&] { return Loc::F(key, Loc::Culture().Format(shown, format)); });
    }

    // The score is given as near and far, whichever side the user plays; only the choice of win or
    // lose depends on the user.
    Text FinalScore() const {
        const gameplay::MatchRules& rules = _match.Rules();
        return _texts.F(rules.Winner() == _state.User ? "hud.bottom.you-win" : "hud.bottom.you-lose", rules.ScoreNear(),
                        rules.ScoreFar());
    }

    Text ServeTitle() const {
        // The deadline is in simulation time, but the player waits in real time, so the clock
        // converts it. An infinite wait has no number to show and gets the plain title; a deadline
        // already passed is held at 0.
        const float left = _match.Clock().RealSecondsFor(_state.SecondsTo(_state.Serve->DeadlineSimTime));
        return std::isinf(left) ? T("hud.bottom.serve")
                                : Countdown("hud.bottom.serve-countdown", std::max(left, 0.0f), "0", 1.0f);
    }

    Text ServeLine() const {
        // Any drag, even one too short to commit, replaces the help with the power band that it
        // has reached.
        if (!_state.Drag)
            return T(_match.CanJumpServe(_state.User) ? "hud.bottom.serve-aim.jump" : "hud.bottom.serve-aim");
        const Swipe swipe(_state);
        return CourtReading::AimInSeam(_state, swipe) ? _texts.F("hud.serve-band.seam", Band(swipe)) : Band(swipe);
    }

    // Asked from the most particular state to the most general. A first ball that can be attacked
    // outranks all else, and a tap armed early is told before one that was accepted. Only when
    // nothing has been decided does the time left choose between getting ready and tapping.
    Text ReceiveTitleKey() const {
        if (_state.FirstBallChoice()) return "hud.bottom.attackable";
        if (_match.FirstBallSpikeCommitted(_state.User)) return "hud.bottom.first-ball-spike-ready";
        if (_state.Receive->Automatic) return "hud.bottom.auto-save";
        if (_state.EarlyArmed()) return "hud.bottom.early-tap-again";
        if (_state.Receive->Committed) return "hud.bottom.tap-accepted";
        return ActionPrompts::TooEarlyToTap(_state) ? "hud.bottom.get-ready" : ActionPrompts::TapKey(_state);
    }

    Text ReceiveLine() const {
        const gameplay::ReceivePromptEvent& prompt = *_state.Receive;
        const auto swipe = Committable();
        // Must stay in step with ReceiveTitleKey, which also puts this choice first; otherwise
        // title and line would speak of different things.
        if (_state.FirstBallChoice())
            return swipe ? _texts.F("hud.bottom.first-ball-release", Direction(*swipe), Band(*swipe))
                         : T("hud.bottom.first-ball-help");
        const std::string& name = _match.UserTeam().Roster().Get(prompt.Receiver).Name;
        // Once the contact is settled, by the player or automatically, the line only names the
        // receiver and the manner. The variants ending in -send are for a contact still open,
        // where a swipe can send the ball over.
        if (prompt.Automatic || prompt.Committed)
            return _texts.F(prompt.RequiresDive ? "hud.bottom.receiver-dive" : "hud.bottom.receiver-pass", name);
        if (swipe) return T("hud.bottom.release-to-send-over");
        return _texts.F(prompt.RequiresDive ? "hud.bottom.receiver-dive-send" : "hud.bottom.receiver-pass-send", name);
    }

    BottomText AttackText() const {
        // After the answer the title names the shot that was marked, and a drag no longer changes
        // the words.
        if (_state.AttackAnswered()) {
            const bool tips = _state.Marks.Shot == gameplay::ShotKind::Tip;
            return {T(tips ? "hud.bottom.shot-ready.Tip" : "hud.bottom.shot-ready.Spike"),
                    T("hud.bottom.shot-ready.note")};
        }
        const Text title = T(_state.TipMoment ? "hud.bottom.block-up" : "hud.bottom.attack");
        // A committable drag replaces the arrows of the help with the one direction it would hit;
        // the title stays the same.
        if (const auto swipe = Committable()) return {title, _texts.F("hud.bottom.release-to-hit", Direction(*swipe))};
        return {title, _texts.F(_state.TipMoment ? "hud.bottom.tip-open" : "hud.bottom.tip-help", "↑", "↗", "↔")};
    }

    /// Empty for a lane without a set.
    Text SetLane(int lane) const {
        const auto& options = _state.Options->Options;
        const auto inLane = [&](const auto& option) { return ScreenLaneIndex(_state.User, option.Lane) == lane; };
        // The first option found in the lane stands for all of them, so a free ball is named only
        // if it comes first. An unknown lane or an empty one yields no words.
        const auto first = std::ranges::find_if(options, inLane);
        if (first == options.end()) return {};
        if (first->Template == gameplay::PlayTemplateKind::FreeBall) return T("hud.bottom.set-free-ball");
        // Looks at all options of the lane, not just the first: a slow set listed ahead of a fast
        // one still marks the lane as fast.
        const bool fast =
            std::ranges::any_of(options, [&](const auto& option) { return inLane(option) && option.IsFast(); });
        return _texts.Core(_texts.Joined({ScreenLaneName(lane), fast ? " · FAST" : ""}));
    }

    Text SetLine() const {
        Text line;
        // Going by screen lane rather than by option lists each lane once, in screen order,
        // however the options are sorted. With sets in lanes 2 and 0, lane 0 is still named first.
        for (int lane = 0; lane < ScreenLanes; ++lane)
            if (const Text words = SetLane(lane); !words.empty()) line = Listed(line, words);
        return line;
    }

    Text BlockTitle() const {
        // Unlike the serve countdown this stays in simulation seconds. At zero, or from 9.9 up,
        // the title carries no number.
        const float left = _state.SecondsTo(_state.Threats->DeadlineSimTime);
        return left > 0.0f && left < LongestBlockCountdown ? Countdown("hud.bottom.block-countdown", left, "0.0", 10.0f)
                                                           : T("hud.bottom.block");
    }

    Text BlockLine() const {
        Text line;
        // Here each threat gets an entry of its own, so two attackers in one lane name that lane
        // twice. The outer loop only brings the entries into screen order.
        for (int lane = 0; lane < ScreenLanes; ++lane) {
            for (const gameplay::ThreatOption& threat : _state.Threats->Threats) {
                // The threats are the opponent's, so their lanes are converted from that side;
                // with the user's side the order could come out wrong.
                if (ScreenLaneIndex(Opponent(_state.User), threat.Lane) != lane) continue;
                const Text mark = threat.Attacker == _state.Marks.CommittedThreat ? "✓ " : "";
                line = Listed(line, _texts.Core(_texts.Joined({mark, ScreenLaneName(lane)})));
            }
        }
        return line;
    }

    BottomText PhaseText() const {
        const bool userServes = _match.Rules().ServingTeam() == _state.User;
        // Who serves decides which count matters. A rotation renews the scouting only when the
        // opponent serves.
        const bool scouts = userServes ? _state.UserServesSeen < ScoutingServes
                                       : _state.OpponentServesSeen < ScoutingServes || _state.ScoutAfterRotation;
        switch (_match.Phase()) {
            case MatchPhase::PreServe:
                return scouts ? BottomText{T("hud.bottom.next-point-scout"), Tendency()}
                              : BottomText{T("hud.bottom.next-point")};
            case MatchPhase::ServeAim:
                // The tendency goes with the opponent's serve alone; the user's own aiming
                // normally has its words from ServeTitle and ServeLine before the phase is asked.
                return scouts && !userServes ? BottomText{T("hud.bottom.opponent-serving-scout"), Tendency()}
                                             : BottomText{T("hud.bottom.opponent-serving")};
            case MatchPhase::InPlay:
                return {T(_match.NextContactSide() == _state.User ? "hud.bottom.auto-receive"
                                                                  : "hud.bottom.read-the-attack")};
            case MatchPhase::DeadBall:
                return {T("hud.bottom.point-over")};
            default:
                return {T("hud.bottom.match-over")};
        }
    }

    const HudState& _state;
    const gameplay::MatchSimulation& _match;
    const HudTexts& _texts;
};

} // namespace

// The Teller is gone when this returns, but the views do not point into it; they rest on the texts
// and their sources.
BottomText BottomText::Of(const HudState& state, const HudTexts& texts) { return Teller(state, texts).Tell(); }

} // namespace presentation
