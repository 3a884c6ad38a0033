#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "base/Vec3.h"
#include "gameplay/core/Identifiers.h"
#include "presentation/training/rules/WarmUpExercise.h"

namespace presentation {

class WarmUpCoach;

/// How a briefing shows its exercise: swipes from one start, swipes to the three lanes, or a timing ring.
enum class BriefingFigure : std::int32_t { Swipes = 0, Lanes = 1, Ring = 2 };

struct BriefingSwipe {
    /// On the screen, of length 1.
    float Right = 0.0f;
    float Forward = 0.0f;
    int Column = 0;
    int Target = 0;
    bool Lit = false;
};

/// What the player is told and shown before an exercise. Indices are those of `Targets`; -1 for none.
struct WarmUpBriefing {
    WarmUpExercise Exercise = WarmUpExercise::Serve;
    // In the player's language.
    std::string Title;
    std::string Line;
    /// In place of `Line` for those who play by chips.
    std::string ChipLine;
    std::string Tag;

    BriefingFigure Figure = BriefingFigure::Swipes;
    std::vector<BriefingSwipe> Swipes;
    std::vector<std::string> Chips;
    /// For each chip.
    std::vector<int> ChipTargets;
    int LitChip = -1;

    /// Where a ball flies from, and to.
    std::vector<base::Vec3> Starts;
    std::vector<base::Vec3> Targets;
    int Lit = 0;
    /// Metres by which it rises over the straight line.
    float Apex = 1.0f;
    /// From whom it starts, wherever he stands.
    std::optional<gameplay::AthleteId> FromAthlete;
    /// Where the timing ring lies.
    std::optional<base::Vec3> Receiver;
    std::optional<gameplay::AthleteId> Hitter;
    /// Across the hitter's own court.
    float HitterU = 0.0f;
    std::optional<base::Vec3> SetFrom;
    /// It is all about the right moment.
    bool Timed = false;
};

/// Writes the card of the coach's present exercise.
class BriefingWriter {
public:
    BriefingWriter(const WarmUpCoach& coach, int serveControl) : _coach(coach), _serveControl(serveControl) {}

    WarmUpBriefing Write();

private:
    void Place(float apex, base::Vec3 start);
    void RaiseTargets(float height);
    void WriteServe();
    void WritePass();
    void WriteSet();
    void WriteSpike();
    void WriteBlock();
    void WriteDive();

    void Chip(std::string_view key, int target);
    void LaneChips(std::array<std::string_view, 3> keys);
    std::vector<BriefingSwipe> LaneSwipes() const;
    /// For each target the middle of the swipes that lead there; `aim` tells where a direction leads.
    template <typename Aim>
    std::vector<BriefingSwipe> FoundSwipes(const Aim& aim) const;

    const WarmUpCoach& _coach;
    int _serveControl;
    WarmUpBriefing _card;
};

} // namespace presentation
