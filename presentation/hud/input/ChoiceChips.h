#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "gameplay/simulation/LaneChoiceChips.h"
#include "presentation/hud/HudState.h"

namespace presentation {

/// A set or block chip with its words, in the match's English.
struct LabelledChip : gameplay::LaneChip {
    std::string Words;
};

/// What the user decides with one touch, on a chip or on the court: to pass, where to set, whom to block. Lanes are
/// those of the screen, 0 to 2 from the left.
class ChoiceChips {
public:
    /// Real seconds for which a new prompt takes no tap on the court: that one was meant for the prompt before.
    static constexpr float SetTapGuardSeconds = 0.15f;

    explicit ChoiceChips(HudState& state) : _state(state) {}

    // ---- Reception

    bool PassChipOffered() const;
    void PressPassChip(InputStamp stamp);
    /// Only for the open reception.
    void SendReceiveTap(InputStamp stamp);

    // ---- Set

    /// One for each open option.
    std::span<const LabelledChip> SetChips();
    const std::optional<LabelledChip>& CombinationChip();
    void TapSetChip(int lane, LessonInputSource source);
    void TapCombinationChip();
    /// Only while options are open.
    void SelectSetLane(int lane, LessonInputSource source);

    bool SetterTipOffered() const;
    /// The setter knows how, though this ball may not allow it.
    bool SetterTipChipsOffered() const;
    bool SetterTipSending() const;
    void PressSetterTipChip(int column);
    void SendSetterTip(CourtAim aim, InputStamp stamp, LessonInputSource source);

    // ---- Block

    /// One for each open threat.
    std::span<const LabelledChip> BlockChips();
    void TapBlockChip(int lane);
    // Only while threats are open.
    void BlockLane(int lane, LessonInputSource source);
    void CommitBlockThreat(const gameplay::ThreatOption& threat, LessonInputSource source);

    /// Pixels by which a chip that refused a tap lies to the right now.
    float ChipShake(int lane) const;

private:
    struct BlockKey {
        gameplay::OpportunityId Opportunity;
        std::optional<gameplay::AthleteId> Committed;
        /// A bit for each threat to which no second blocker gets any more.
        std::uint32_t Unreachable = 0;

        bool operator==(const BlockKey&) const = default;
    };

    /// A set that is no free ball is still to be chosen, in a match.
    bool SetUndecided() const;
    void EnsureSetChips();
    LabelledChip Labelled(const gameplay::LaneChip& set) const;
    void ChooseOption(std::int32_t option, int lane, LessonInputSource source);
    /// Without a lane, all chips shake.
    void RefuseChip(std::optional<int> lane);
    void SayWhyClosed(std::string_view reason);

    HudState& _state;
    std::array<LabelledChip, 3> _setChips;
    std::optional<LabelledChip> _combinationChip;
    gameplay::OpportunityId _setChipsFor;
    std::vector<LabelledChip> _blockChips;
    BlockKey _blockChipsFor;
    std::optional<int> _refusedLane;
    RealMoment _refusedUntil;
};

} // namespace presentation
