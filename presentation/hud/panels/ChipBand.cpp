/*
 * Draws the chips on offer and turns fingers on them into calls to the serve, spike and choice
 * controls. BeginPass has to come before Draw in a pass: it empties the list of drawn chips that
 * Draw then fills. Presses are looked up in that list, so a finger meets what was last drawn. Some
 * kinds act when the finger comes down, others only when ReleaseChip finds the chip still there.
 * When chips vanish, ArmChipDeadZone keeps a copy of their places for a moment.
 */
#include "presentation/hud/panels/ChipBand.h"

#include <algorithm>
#include <cctype>
#include <string>

#include "base/Text.h"
#include "engine/platform/DoubleTap.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/hud/panels/PowerGauge.h"
#include "presentation/hud/skin/GameButton.h"
#include "presentation/hud/skin/HudPaint.h"
#include "presentation/hud/skin/HudSkin.h"
#include "presentation/live_match/LiveMatch.h"

namespace presentation {

using engine::Color;
using engine::Rect;

namespace {

// Also the column number of the combination chip, which stands to the right of columns 0 to 2.
constexpr int Columns = 3;
/// In play one chip is pressed right after another.
constexpr std::string_view Chips = "chips";
// Keeps the tint visible after the press, even if the finger is gone at once.
constexpr float PressedSeconds = 0.18f;
constexpr Color PressedTint{0.75f, 1.0f, 0.8f};

Rect Slot(const HudSkin& skin, int column, int columns = Columns) {
    return CourtHudLayout::SetOptionRect(skin.Layout.Bottom, column, columns);
}

Rect TipSlot(const HudSkin& skin, int column) { return CourtHudLayout::TipChipRect(Slot(skin, column)); }

/// Across all columns, at the height of `row`.
Rect Wide(const HudSkin& skin, Rect row) {
    // Measured from the left edge of the first slot to the right edge of the last, so the gaps
    // between the slots are covered too.
    const float left = Slot(skin, 0).X;
    return {left, row.Y, Slot(skin, Columns - 1).XMax() - left, row.Height};
}

const engine::GuiStyle& ChipStyle(const HudSkin& skin, const DrawnChip& chip) {
    return chip.Open ? skin.Styles.ChipSmall : skin.Styles.ChipDim;
}

/// Line by line in the player's language.
std::string_view ChipWords(const HudSkin& skin, std::string_view english) {
    return skin.Texts.Kept({"chip", english}, [&] {
        std::string words;
        std::string_view rest = english;
        // Each line is translated by itself, since the text as a whole has no entry: "A\nB"
        // becomes the words for A, a line break and the words for B. The part after the last break
        // is added below without a break of its own.
        for (std::size_t end; (end = rest.find('\n')) != rest.npos; rest.remove_prefix(end + 1))
            words += Loc::Core(rest.substr(0, end)) + '\n';
        return words + Loc::Core(rest);
    });
}

/// Only a lesson tells of single blocks.
std::string_view BlockChipWords(const HudSkin& skin, std::string_view english, bool teaching) {
    constexpr std::string_view Single = " · SINGLE";
    // While teaching, the search is skipped and npos leaves the words whole. Otherwise the mark is
    // cut out, and whatever follows it is kept.
    const std::size_t at = teaching ? english.npos : english.find(Single);
    return at == english.npos ? english
                              : skin.Texts.Joined({english.substr(0, at), english.substr(at + Single.size())});
}

std::string_view SpikeChipLabel(const HudSkin& skin, const SpikeChip& chip) {
    // The chip's words in lower case complete the text key, so a new spike chip needs a text under
    // that name. The kept name is then put into the blocked wording if the chip is not open.
    const std::string_view name =
        skin.Texts.Kept({"spike", chip.Words}, [&] { return Loc::T("hud.spike-chip." + base::Lower(chip.Words)); });
    return chip.Open ? name : skin.Texts.F("hud.spike-chip.blocked", name);
}

} // namespace

// Asks what is on offer and not what was drawn, so the answer can be true while Draw shows
// nothing.
bool ChipBand::ChipsOnScreen() const {
    return (_state.Options && !_state.Options->Options.empty()) ||
           (_state.Threats && !_state.Threats->Threats.empty()) || _spike.ChipsOffered() ||
           _choices.PassChipOffered() || _serve.ChipsOffered();
}

bool ChipBand::SetOrBlockOffered() const {
    // Options and threats can outlast their moment; a serve, a receive, an attack or a setter tip
    // takes the band from them.
    return (_state.Options || _state.Threats) && HudState::ChipsAllowed() && !_state.Serve && !_state.Receive &&
           !_state.Attack && !_state.Match.SetterTipCommitted() && !_choices.SetterTipSending();
}

// ---- Presses

bool ChipBand::TryPressChip(const Press& press) {
    const auto lies = [&](const DrawnChip& chip) { return chip.Area.Contains(press.Point); };
    // The first match wins, so where two chips overlap the one drawn earlier takes the finger.
    const auto chip = std::ranges::find_if(_drawn, lies);
    if (chip == _drawn.end()) {
        const auto vanished = std::ranges::find_if(_deadZone, lies);
        // The press is noted as lying on the vanished chip, yet the answer is still that no chip
        // took it. Drawn chips are asked first, so a new chip in the same place works at once.
        if (HudState::Now() < _deadZoneUntil && vanished != _deadZone.end()) _state.OnChip = {press, *vanished};
        return false;
    }
    const bool takes = engine::DoubleTap::MayTake(press.Point, {std::string(Chips), {}});
    // Leans on the order of ChipKind: every kind from Set on waits for the lift. Where a new kind
    // is put in that enum decides when it acts.
    const bool actsOnLift = chip->Kind >= ChipKind::Set;
    // Noted even if the tap may not be taken, but then without the right to act on the lift. The
    // pass chip leaves no note.
    if (chip->Kind != ChipKind::Pass) _state.OnChip = {press, *chip, takes && actsOnLift};
    // A refused tap still counts as lying on the chip, so the caller does not take it for a press
    // on open ground.
    if (!takes || actsOnLift) return true;
    _pressed = chip->Area;
    _pressedUntil = HudState::Now() + PressedSeconds;
    Act(*chip, press);
    return true;
}

void ChipBand::Act(const DrawnChip& chip, const Press& press) {
    switch (chip.Kind) {
        case ChipKind::Serve:
            return _serve.BeginHold(chip.Column, press);
        case ChipKind::Pass:
            return _choices.PressPassChip(press.Stamp);
        case ChipKind::Spike:
            // A hold begun while the dead zone lasts is given its length, 0.25 s; any other gets
            // 0.
            return _spike.BeginHold(chip.Column, press, HudState::Now() < _deadZoneUntil ? ChipDeadZoneSeconds : 0.0f);
        case ChipKind::Tip:
            return _spike.TapTip(chip.Column);
        case ChipKind::Set:
            return _choices.TapSetChip(chip.Column, LessonInputSource::Chip);
        case ChipKind::SetterTip:
            return _choices.PressSetterTipChip(chip.Column);
        case ChipKind::Combination:
            return _choices.TapCombinationChip();
        case ChipKind::Block:
            return _choices.TapBlockChip(chip.Column);
    }
}

void ChipBand::ReleaseChip(const ChipPress& press) {
    const auto isPressed = [&](const DrawnChip& chip) {
        return chip.Kind == press.Chip.Kind && chip.Column == press.Chip.Column;
    };
    // Compared by kind and column, not by place: if the combination chip appears meanwhile, the
    // set chips move to narrower slots, but Set in column 1 is still the same chip. If it is gone,
    // the lift does nothing.
    if (press.ActsOnLift && std::ranges::any_of(_drawn, isPressed)) Act(press.Chip, press.Down);
}

// Copies what was drawn last, so it has to run before BeginPass clears the list. With nothing
// drawn, an earlier zone runs on unchanged.
void ChipBand::ArmChipDeadZone() {
    if (_drawn.empty()) return;
    _deadZone = _drawn;
    _deadZoneUntil = HudState::Now() + ChipDeadZoneSeconds;
}

// ---- Drawing

void ChipBand::BeginPass() {
    const RealMoment now = HudState::Now();
    _drawn.clear();
    _state.ButtonRects.clear();
    // The vanished places go on counting as buttons until the zone ends, though nothing is drawn
    // there.
    if (now < _deadZoneUntil)
        for (const DrawnChip& chip : _deadZone) _state.ButtonRects.push_back(chip.Area);
    _setReveal.Set(_state.Options != nullptr, now);
    _blockReveal.Set(_state.Threats != nullptr, now);
}

// The order settles which chips get the band when several are on offer: serve, pass, spike, and
// last block ahead of set. Only the last two pass through SetOrBlockOffered, and its refusal is
// what lets the caller draw something else.
bool ChipBand::Draw(const HudSkin& skin) {
    if (_serve.ChipsOffered())
        DrawServeChips(skin);
    else if (_choices.PassChipOffered())
        PressChip(skin, {ChipKind::Pass, 0, Wide(skin, Slot(skin, 0))}, skin.Texts.T("hud.chip.pass"));
    else if (_spike.ChipsOffered())
        DrawSpikeChips(skin);
    else if (!SetOrBlockOffered())
        return false;
    else if (_state.Threats)
        DrawBlockChips(skin);
    else
        DrawSetChips(skin);
    return true;
}

void ChipBand::DrawServeChips(const HudSkin& skin) {
    for (int column = 0; const ServeControls::Chip& chip : ServeControls::Chips) {
        PressChip(skin, {ChipKind::Serve, column, Slot(skin, column)}, skin.Texts.T(chip.Key));
        ++column;
    }
    // Drawn after the chips, so that the gauge lies on top.
    if (_state.ServeHold) PowerGauge::DrawServe(skin, _state.ServeBar(), _serve.HoldPower());
}

void ChipBand::DrawSpikeChips(const HudSkin& skin) {
    for (int column = 0; column < Columns; ++column) {
        const SpikeChip chip = _spike.Chip(column);
        PressChip(skin, {ChipKind::Spike, column, Slot(skin, column), chip.Open}, SpikeChipLabel(skin, chip));
        // Tips are added only once there is an attack. Until then the wide pass chip takes that
        // height, unless a spike is being held and the gauge is shown.
        if (_state.Attack)
            PressChip(skin, {ChipKind::Tip, column, TipSlot(skin, column)}, skin.Texts.T("hud.spike-chip.tip"));
    }
    if (_state.SpikeHold)
        PowerGauge::DrawSpike(skin, _state, _spike);
    else if (!_state.Attack)
        PressChip(skin, {ChipKind::Pass, 0, Wide(skin, TipSlot(skin, 0))}, skin.Texts.T("hud.chip.pass"));
}

void ChipBand::DrawSetChips(const HudSkin& skin) {
    const auto& combination = _choices.CombinationChip();
    // With a combination the band is split into four: sets keep columns 0 to 2 in narrower slots,
    // and the combination takes column 3.
    const int columns = combination ? Columns + 1 : Columns;
    if (combination)
        ChoiceChip(skin, {ChipKind::Combination, Columns, Slot(skin, Columns, columns)}, combination->Words,
                   _setReveal);

    if (_choices.SetterTipChipsOffered()) {
        // Offering the chips and being able to use them are two things: while the tip is not open
        // they are drawn dim.
        const bool open = _choices.SetterTipOffered();
        for (int column = 0; column < Columns; ++column) {
            const Rect slot = TipSlot(skin, column);
            TapChip(skin, {ChipKind::SetterTip, column, slot, open}, slot, skin.Texts.T("hud.spike-chip.tip"));
        }
    }

    const HudPaint::Restore restore;
    for (const LabelledChip& chip : _choices.SetChips()) {
        const int lane = chip.ScreenLane;
        // Set anew for each chip, which is why the restore stands before the loop. A disabled chip
        // still enters the drawn list and so still takes a finger.
        engine::Gui::Enabled = chip.Available && !_state.WaitsForRelease;
        ChoiceChip(skin, {ChipKind::Set, lane, Slot(skin, lane, columns), chip.Available}, chip.Words, _setReveal);
    }
}

void ChipBand::DrawBlockChips(const HudSkin& skin) {
    for (const LabelledChip& chip : _choices.BlockChips()) {
        const int lane = chip.ScreenLane;
        // The lesson's flag picks the words, while reachability only picks the style; an
        // unreachable block is still drawn.
        const std::string_view words = BlockChipWords(skin, chip.Words, _state.TrainingFeedback);
        ChoiceChip(skin, {ChipKind::Block, lane, Slot(skin, lane), chip.Reachable}, words, _blockReveal);
    }
}

void ChipBand::PressChip(const HudSkin& skin, const DrawnChip& chip, std::string_view words) {
    _drawn.push_back(chip);
    _state.ButtonRects.push_back(chip.Area);
    // The pressed chip is known by its exact area, so a chip drawn elsewhere in the meantime does
    // not light up.
    const bool pressed = chip.Area == _pressed && HudState::Now() < _pressedUntil;
    HudPaint::FitBox(chip.Area, words, ChipStyle(skin, chip), pressed ? PressedTint : Color::White);
}

void ChipBand::TapChip(const HudSkin& skin, const DrawnChip& chip, Rect area, std::string_view words) {
    // Keeps the chip's resting place, while the button is drawn at `area`, which may be shaken
    // aside. A finger therefore meets the chip where it belongs.
    _drawn.push_back(chip);
    const HudPaint::Restore restore;
    // The same group name that TryPressChip gives to the double-tap check; the two must stay
    // alike.
    engine::Gui::Group = Chips;
    // Only looks pressed: the GUI knows of one finger alone.
    GameButton(_state, area, words, ChipStyle(skin, chip));
}

void ChipBand::ChoiceChip(const HudSkin& skin, const DrawnChip& chip, std::string_view english,
                          const CourtHudReveal& reveal) {
    // Moves sideways only, and only in the picture: `chip` goes on to TapChip with its area
    // unchanged.
    const Rect area = chip.Area.Moved({_choices.ChipShake(chip.Column), 0.0f});
    const HudPaint::Restore restore;
    // In its first frame a chip is not to be seen yet, but takes a finger.
    if (!HudPaint::PushReveal(reveal, area, HudState::Now(), _state.Runner.ReducedMotion()))
        engine::Gui::Tint = Color::Clear;
    TapChip(skin, chip, area, ChipWords(skin, english));
}

} // namespace presentation
