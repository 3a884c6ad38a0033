/*
 * Decides which chips for pass, set and block are offered and turns a touch into a command for the
 * match. Commands go out through the HUD state's Answer, and a mark is then left there, so that
 * the next query already knows of the choice before the match has reacted. Set and block chips are
 * cached and rebuilt when the prompt, or what the chips depend on, has changed. A tap on a closed
 * lane sends nothing: it shakes the chip, and in some cases the cue line tells why.
 */
#include "presentation/hud/input/ChoiceChips.h"

#include <algorithm>
#include <cmath>

#include "gameplay/simulation/Labels.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/hud/rules/GestureRules.h"
#include "presentation/hud/rules/TimingRings.h"
#include "presentation/text/Loc.h"

namespace presentation {

using gameplay::LaneChip;
using gameplay::PromptKind;
namespace LaneChoiceChips = gameplay::LaneChoiceChips;

namespace {

constexpr float ShakeSeconds = 0.3f;

// Uses the same limits as CourtReading::PassPhase; if one changes without the other, the grade no
// longer fits the colour of the ring.
std::string_view GradeTap(const gameplay::MatchSimulation& match, gameplay::TeamSide user, float lead) {
    const float lateRoom = match.LatePassRoom(user);
    if (match.PassReactionOrder(user)) return PassRing::ReactionGrade(lead, match.OrangePassStart(user), lateRoom);
    return PassRing::Grade(lead, match.ReceptionWindow(), match.PerfectPassZone(user), lateRoom,
                           match.ReceptionSettled(user));
}

} // namespace

// ---- Reception

bool ChoiceChips::PassChipOffered() const {
    const auto& receive = _state.Receive;
    if (!receive || receive->Automatic || _state.FirstBallChoice() || !_state.ChipsShow()) return false;
    // After a tap the chip stays only if another tap may follow. Before it, the chip gives way
    // when the user can already prime a set.
    return _state.ReceptionTapped() ? _state.MayTapAgain() : !_state.CanPrimeSet();
}

void ChoiceChips::PressPassChip(InputStamp stamp) {
    // SendReceiveTap reads the prompt without a check, and a press may come after it has closed.
    if (_state.Receive) SendReceiveTap(stamp);
}

void ChoiceChips::SendReceiveTap(InputStamp stamp) {
    const gameplay::MatchSimulation& match = _state.Match;
    const gameplay::ReceivePromptEvent& receive = *_state.Receive;
    _state.Answer(std::make_shared<gameplay::ReceiveTapCommand>(_state.User, receive.Opportunity, stamp.Seconds),
                  {PromptKind::Reception, LessonInputSource::Tap});

    // Measured from the moment of the touch, not of its handling. Positive means before the
    // contact.
    const auto lead = static_cast<float>(MatchMoment{receive.ContactSimTime} - _state.MappedOrNow(stamp));
    // With a window of 0.6 seconds, a tap 0.8 ahead is early and one 0.5 ahead is not. A reaction
    // order knows no such early tap.
    const bool early = lead > match.ReceptionWindow() && !match.PassReactionOrder(_state.User);
    _state.Marks.ReceiveTapGrade = GradeTap(match, _state.User, lead);
    // Writing None also clears the mark of an earlier tap.
    _state.Marks.EarlyArmed = early ? receive.Opportunity : gameplay::OpportunityId::None;
}

// ---- Set

LabelledChip ChoiceChips::Labelled(const LaneChip& set) const {
    // A closed lane or a free ball has no spike to strengthen, so the hitter's skill is not looked
    // up.
    if (!set.Available || set.FreeBall) return {set, set.Label()};
    const std::int32_t cannon = _state.Match.UserTeam().SkillLevel(set.Athlete, gameplay::SkillLine::CannonSpike);
    return {set, LaneChoiceChips::WithCannon(set.Label(), cannon)};
}

void ChoiceChips::EnsureSetChips() {
    const auto& prompt = _state.Options;
    // Keyed by the opportunity, so the chips are built once for each prompt. With no prompt open
    // the old ones stay in the cache.
    if (!prompt || prompt->Opportunity == _setChipsFor) return;
    const bool routes = _state.Match.Tuning().CombinationRoutes;
    // Writes straight into an array of three, so ForSet must not give more than that.
    std::ranges::transform(LaneChoiceChips::ForSet(prompt->Options, prompt->UnavailableReasons, _state.User, routes),
                           _setChips.begin(), [this](const LaneChip& set) { return Labelled(set); });
    // With combination routes in the tuning there is no separate chip for a combination.
    const auto combination = routes ? std::nullopt : LaneChoiceChips::ForCombination(prompt->Options);
    _combinationChip = combination ? std::optional(LabelledChip{*combination, combination->Label()}) : std::nullopt;
    _setChipsFor = prompt->Opportunity;
}

std::span<const LabelledChip> ChoiceChips::SetChips() {
    EnsureSetChips();
    // The cache may outlive its prompt, so the prompt decides whether anything is handed out. The
    // span points into the member array, whose contents change with the next prompt.
    return _state.Options ? _setChips : std::span<const LabelledChip>();
}

const std::optional<LabelledChip>& ChoiceChips::CombinationChip() {
    EnsureSetChips();
    return _combinationChip;
}

void ChoiceChips::TapSetChip(int lane, LessonInputSource source) {
    if (!_state.Options || !_state.InputOpen()) return;
    // The lane is used as an index unchecked and must be 0 to 2. A refused tap returns before the
    // gesture is cancelled, so a swipe under way goes on.
    if (!SetChips()[static_cast<std::size_t>(lane)].Available) return RefuseChip(lane);
    _state.CancelGesture();
    SelectSetLane(lane, source);
}

void ChoiceChips::TapCombinationChip() {
    // CombinationChip refreshes the cache, which makes it right to read the member directly below.
    if (!_state.Options || !_state.InputOpen() || !CombinationChip()) return;
    _state.CancelGesture();
    // A combination has no lane of its own and is reported as the middle one.
    ChooseOption(_combinationChip->OptionId, 1, LessonInputSource::Chip);
}

void ChoiceChips::SelectSetLane(int lane, LessonInputSource source) {
    if (const auto* option = GestureRules::SetInLane(_state.Options->Options, _state.User, lane))
        return ChooseOption(option->OptionId, lane, source);
    // No option lies in that lane, so all chips shake and the lane's reason is announced.
    RefuseChip(std::nullopt);
    SayWhyClosed(SetChips()[static_cast<std::size_t>(lane)].Reason);
}

void ChoiceChips::ChooseOption(std::int32_t option, int lane, LessonInputSource source) {
    _state.Answer(std::make_shared<gameplay::ChooseSetOptionCommand>(_state.User, _state.Options->Opportunity, option,
                                                                     _state.Stamp().Seconds),
                  {PromptKind::SetChoice, source, lane});
    // From here SetUndecided is false, which also withdraws the setter's tip.
    _state.Marks.ChosenOption = option;
}

bool ChoiceChips::SetUndecided() const {
    const auto isSet = [](const auto& option) { return option.Template != gameplay::PlayTemplateKind::FreeBall; };
    // A tip sent in this tick counts as a decision, though no option has been chosen.
    return _state.Options && !_state.Marks.ChosenOption && !_state.Match.IsWarmUp() && !SetterTipSending() &&
           std::ranges::any_of(_state.Options->Options, isSet);
}

// Holds for the tick in which the tip was sent, and so stops a second one before the match has
// stepped.
bool ChoiceChips::SetterTipSending() const { return _state.Marks.SetterTipTick == _state.Match.Clock().Tick(); }
bool ChoiceChips::SetterTipOffered() const { return SetUndecided() && _state.Match.UserSetterTipOffered(); }

bool ChoiceChips::SetterTipChipsOffered() const {
    // Looks at the skill of the player who is to touch the ball, not at whether the tip is
    // possible now. The chips can therefore show while a press merely says that the tip is closed.
    const gameplay::MatchSimulation& match = _state.Match;
    const auto& planned = match.Ball().PlannedContact;
    return _state.ChipsShow() && SetUndecided() && !match.Config().UserTeamAutopilot && planned &&
           planned->Team == _state.User &&
           match.UserTeam().SkillLevel(planned->Athlete, gameplay::SkillLine::SetterTip) > 0;
}

void ChoiceChips::PressSetterTipChip(int column) {
    // Columns 0 to 2 become -1 to 1, with the middle one at 0.
    if (SetterTipOffered())
        SendSetterTip(SpikeChipSpots::Tip(column - 1), _state.Stamp(), LessonInputSource::Chip);
    else
        _state.Say("hud.cue.setter-tip-closed");
}

// A prompt shown at 10.00 takes no tip before 10.15. All checks come before the gesture is
// cancelled, so a refused tip disturbs nothing.
void ChoiceChips::SendSetterTip(CourtAim aim, InputStamp stamp, LessonInputSource source) {
    if (!SetterTipOffered() || !_state.InputOpen() || HudState::Now() < _state.OptionsShown + SetTapGuardSeconds)
        return;
    _state.CancelGesture();
    // Lane -1 stands for no lane, as a tip goes to a point.
    _state.Answer(std::make_shared<gameplay::CommitSetterTipCommand>(_state.User, _state.Options->Opportunity, aim.U,
                                                                     aim.V, stamp.Seconds),
                  {PromptKind::SetChoice, source, -1, gameplay::ShotKind::Tip, gameplay::AttackDirection::Short});
    _state.Marks.SetterTipTick = _state.Match.Clock().Tick();
}

// ---- Block

std::span<const LabelledChip> ChoiceChips::BlockChips() {
    if (!_state.Threats) return {};
    const auto& threats = _state.Threats->Threats;
    BlockKey key{_state.Threats->Opportunity, _state.Marks.CommittedThreat};
    // Threats 0 and 2 out of reach give binary 101, or 5. The mask has 32 bits, which limits the
    // threats it can tell apart.
    for (std::size_t i = 0; i < threats.size(); ++i)
        if (!_state.Match.BlockDoubleStillPossible(_state.User, threats[i].Lane)) key.Unreachable |= 1u << i;
    // Reachability changes while the prompt is open, so it belongs to the key and is worked out on
    // each call; the labels are rebuilt only on a difference.
    if (key == _blockChipsFor) return _blockChips;

    std::vector<gameplay::AthleteId> unreachable;
    // The shift binds tighter than the and, so this tests bit i.
    for (std::size_t i = 0; i < threats.size(); ++i)
        if (key.Unreachable & 1u << i) unreachable.push_back(threats[i].Attacker);
    _blockChips.clear();
    for (const LaneChip& chip : LaneChoiceChips::ForBlock(threats, _state.User, key.Committed, unreachable))
        _blockChips.push_back({chip, chip.Label()});
    _blockChipsFor = key;
    return _blockChips;
}

void ChoiceChips::TapBlockChip(int lane) {
    if (_state.Threats && _state.InputOpen()) BlockLane(lane, LessonInputSource::Chip);
}

void ChoiceChips::BlockLane(int lane, LessonInputSource source) {
    const auto* threat = GestureRules::ThreatInLane(_state.Threats->Threats, _state.User, lane);
    // Unlike a closed set lane, just the tapped chip shakes.
    if (!threat) {
        RefuseChip(lane);
        return SayWhyClosed(gameplay::labels::ChipNoHitter);
    }
    _state.CancelGesture();
    CommitBlockThreat(*threat, source);
}

void ChoiceChips::CommitBlockThreat(const gameplay::ThreatOption& threat, LessonInputSource source) {
    _state.Answer(
        std::make_shared<gameplay::CommitBlockCommand>(_state.User, _state.Threats->Opportunity, threat.Attacker,
                                                       _state.Stamp().Seconds),
        {PromptKind::BlockCommit, source, LaneChoiceChips::ScreenLaneIndex(Opponent(_state.User), threat.Lane)});
    // Part of the block key, so the next call to BlockChips rebuilds them with this threat as
    // committed.
    _state.Marks.CommittedThreat = threat.Attacker;
}

void ChoiceChips::RefuseChip(std::optional<int> lane) {
    _refusedLane = lane;
    // A new refusal replaces the last one, both lane and time.
    _refusedUntil = HudState::Now() + ShakeSeconds;
}

void ChoiceChips::SayWhyClosed(std::string_view reason) {
    // Praise for the pass must not cover it.
    _state.Cue.Announce(Loc::Core(reason), CueLine::ShownSeconds, HudState::Now());
}

float ChoiceChips::ChipShake(int lane) const {
    const auto left = static_cast<float>(_refusedUntil - HudState::Now());
    // A refusal without a lane matches every lane. The swing fades with the time left: at most 22
    // * 0.3 = 6.6 pixels at first, then down to zero, over 55 * 0.3 = 16.5 radians or about two
    // and a half swings.
    return left > 0.0f && _refusedLane.value_or(lane) == lane ? left * std::sin(55.0f * left) * 22.0f : 0.0f;
}

} // namespace presentation
