/*
 * Builds the card that explains an exercise before it is played: where the ball starts and goes,
 * which swipes and chips send it there, and which target is lit. WarmUpCoach::Briefing keeps the
 * finished card, and BriefingWriter::Write fills a new one, common parts first, then those of the
 * exercise. Swipes along lanes follow from a target's column. For serve and spike they are found
 * by trying many directions through the same functions that turn a drag into an aim, so the card
 * agrees with them.
 */
#include "presentation/training/rules/WarmUpBriefing.h"

#include <algorithm>
#include <cctype>
#include <cmath>
#include <numbers>

#include "base/Text.h"
#include "gameplay/core/TeamSpace.h"
#include "gameplay/simulation/CourtGestures.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "gameplay/tactics/PlayPlanner.h"
#include "gameplay/tactics/TeamCoordinator.h"
#include "presentation/hud/rules/ControlStyles.h"
#include "presentation/hud/rules/SpikeChipSpots.h"
#include "presentation/text/Loc.h"
#include "presentation/training/rules/WarmUpCoach.h"

namespace presentation {

namespace {

using base::Vec3;
using gameplay::TeamSide;
using gameplay::TeamSpace::OpponentCourtToWorld;
using gameplay::TeamSpace::ToWorld;

/// Directions that are tried, from nearly straight left to nearly straight right.
constexpr int Samples = 91;
// 0.98 of a half turn is 176.4 degrees, so the directions reach 88.2 degrees to either side of
// straight ahead.
constexpr float SampledArc = 0.98f * std::numbers::pi_v<float>;

// Sample 0 is the far left, 45 straight ahead and 90 the far right, with 1.96 degrees between
// neighbours. Takes a fraction because the middle of a run may lie between two samples.
float AngleOf(float sample) { return (sample / static_cast<float>(Samples - 1) - 0.5f) * SampledArc; }

std::string Words(std::string_view key) { return Loc::T("warm-up.brief." + std::string(key)); }

// A rectangle with its edges included, widened by the slack on all sides.
bool Leads(const WarmUpTarget& target, CourtAim center, CourtAim aim) {
    return std::abs(aim.U - center.U) <= target.HalfX + WarmUpTarget::LineSlack &&
           std::abs(aim.V - center.V) <= target.HalfZ + WarmUpTarget::LineSlack;
}

/// Consecutive directions that lead to the same target.
struct Run {
    int From = 0;
    int Length = 0;

    // A run of 3 from sample 10 has its centre at 11, a run of 4 at 11.5.
    float Center() const { return AngleOf(static_cast<float>(From) + 0.5f * static_cast<float>(Length - 1)); }
};

int FirstInColumn(const std::vector<WarmUpTarget>& targets, int column) {
    const auto found = std::ranges::find(targets, column, &WarmUpTarget::Column);
    return found == targets.end() ? -1 : static_cast<int>(found - targets.begin());
}

} // namespace

// The teams face each other, so the opponents' left is the player's right: U changes its sign,
// while V is kept.
CourtAim WarmUpCoach::AimOf(const WarmUpTarget& target) const {
    const gameplay::TeamPoint theirs = gameplay::TeamSpace::ToLocal(Opponent(User()), target.Center);
    return {-theirs.U, theirs.V};
}

std::shared_ptr<const WarmUpBriefing> WarmUpCoach::Briefing(int serveControl) {
    // Asked for in each frame while the coach waits, so the card is written once and shared.
    // Another serve control needs other chips and makes a new one; whoever holds the old card
    // keeps it intact.
    if (!_briefing || serveControl != _briefedServeControl) {
        _briefedServeControl = serveControl;
        _briefing = std::make_shared<const WarmUpBriefing>(BriefingWriter(*this, serveControl).Write());
    }
    return _briefing;
}

WarmUpBriefing BriefingWriter::Write() {
    _card.Exercise = _coach.Exercise();
    _card.Title = Loc::Upper(WarmUpExercises::Title(_card.Exercise));
    // Must be set before the exercise is written, since its swipes and chips are compared with it.
    _card.Lit = static_cast<int>(_coach.LitIndex());
    // Also needed first: Place makes as many starts as there are targets here.
    for (const WarmUpTarget& target : _coach.Targets()) _card.Targets.push_back(target.Center);
    switch (_card.Exercise) {
        case WarmUpExercise::Serve:
            WriteServe();
            break;
        case WarmUpExercise::Pass:
            WritePass();
            break;
        case WarmUpExercise::Set:
            WriteSet();
            break;
        case WarmUpExercise::Spike:
            WriteSpike();
            break;
        case WarmUpExercise::Block:
            WriteBlock();
            break;
        case WarmUpExercise::Dive:
            WriteDive();
            break;
    }
    // Chosen last, because the exercise's own method sets Timed.
    _card.Tag = Words(_card.Timed ? "tag.timed" : "tag.untimed");
    // Moves the card out, so a writer serves for one call.
    return std::move(_card);
}

void BriefingWriter::Place(float apex, Vec3 start) {
    _card.Apex = apex;
    // Each target gets its own start, equal for now; WriteBlock moves them apart afterwards.
    _card.Starts.assign(_card.Targets.size(), start);
}

void BriefingWriter::RaiseTargets(float height) {
    for (Vec3& target : _card.Targets) target.Y = height;
}

void BriefingWriter::WriteServe() {
    const gameplay::TeamState& team = _coach._match.UserTeam();
    _card.FromAthlete = team.Lineup().ServerId();
    Place(1.1f, team.Get(*_card.FromAthlete).Position().WithY(2.5f));
    // Each tried direction has length 1, so the card shows where a drag points and not how its
    // length would change the aim.
    _card.Swipes = FoundSwipes([](float right, float forward) {
        const auto drag = gameplay::CourtDrag::Evaluate(right, forward, gameplay::ShotKind::Spike);
        return CourtAim{drag.U, drag.V};
    });
    _card.Line = Loc::T("warm-up.brief.serve.line");
    if (_serveControl == ControlStyles::Swipes) {
        // With swipes the coach aims, so a single chip is enough and it is the lit one.
        Chip("chip.serve", _card.Lit);
        _card.LitChip = 0;
        _card.ChipLine = Loc::T("warm-up.brief.serve.chip-line.coach-aims");
    } else if (_serveControl == ControlStyles::Chips) {
        // Both chips go to the same lit target; they differ in the kind of serve, not in the
        // place.
        Chip("chip.safe", _card.Lit);
        Chip("chip.hard", _card.Lit);
        _card.ChipLine = Loc::T("warm-up.brief.serve.chip-line.safe-hard");
    } else {
        // Otherwise a chip stands for a column, which is why both outer ones are called a corner.
        LaneChips({"chip.corner", "chip.middle", "chip.corner"});
        _card.ChipLine = Loc::T("warm-up.brief.serve.chip-line");
    }
}

void BriefingWriter::WritePass() {
    _card.Figure = BriefingFigure::Ring;
    _card.Timed = true;
    Place(2.6f, OpponentCourtToWorld(_coach.User(), 0.0f, 9.6f, 2.7f));
    RaiseTargets(WarmUpCarts::Rim);
    const gameplay::TeamPoint spot = gameplay::TeamCoordinator::PasserSpot;
    _card.Receiver = ToWorld(_coach.User(), spot.U, spot.V, 0.8f);
    _card.Line = _card.ChipLine = Loc::T("warm-up.brief.ring.line");
    // A single chip, tied to the first target.
    Chip("chip.pass", 0);
}

void BriefingWriter::WriteSet() {
    _card.Figure = BriefingFigure::Lanes;
    Place(1.3f, _coach._match.PassCartSpot(_coach.User(), WarmUpCarts::Rim).WithY(2.4f));
    RaiseTargets(WarmUpCarts::Rim);
    _card.Swipes = LaneSwipes();
    _card.Line = Loc::T("warm-up.brief.set.line");
    _card.ChipLine = Loc::T("warm-up.brief.set.chip-line");
    LaneChips({"chip.left", "chip.mid", "chip.right"});
}

void BriefingWriter::WriteSpike() {
    const TeamSide user = _coach.User();
    const gameplay::GameplayTuning& tuning = _coach._match.Tuning();
    _card.Timed = true;
    _card.HitterU = gameplay::PlayPlanner::LaneU(_coach._spikeLane, tuning, false);
    _card.Hitter = _coach.SpikeHitter();
    _card.SetFrom = ToWorld(user, tuning.SetterSpotU, tuning.SetterSpotV, tuning.SetterContactHeight);
    Place(0.25f, ToWorld(user, _card.HitterU, 0.9f, 3.1f));
    // For a team on the far side left and right are swapped, so the sideways part of the drag is
    // turned before it is read.
    const float mirror = user == TeamSide::Far ? -1.0f : 1.0f;
    _card.Swipes = FoundSwipes([&](float right, float forward) {
        const auto drag = SpikeChipSpots::Read(mirror * right, forward, _card.HitterU);
        return CourtAim{drag.U, drag.V};
    });
    _card.Line = Loc::T("warm-up.brief.spike.line");
    _card.ChipLine = Loc::T("warm-up.brief.spike.chip-line");

    const int side = SpikeChipSpots::SideOf(_card.HitterU);
    for (const int chip : {0, 1, 2}) {
        // Chips 0, 1 and 2 are the spots -1, 0 and 1 on the hitter's side.
        const SpikeChipSpots::Spot spot = SpikeChipSpots::Of(side, chip - 1);
        const auto& targets = _coach.Targets();
        const auto holds = [&](const WarmUpTarget& target) { return Leads(target, _coach.AimOf(target), spot.Aim); };
        const auto target = std::ranges::find_if(targets, holds);
        // A chip whose aim lies in no target is still listed, with -1.
        Chip("chip." + base::Lower(spot.Label),
             target == targets.end() ? -1 : static_cast<int>(target - targets.begin()));
        // Tested against the lit target itself, since the search above stops at the first target
        // that holds the aim, which may be another.
        if (holds(_coach.Target())) _card.LitChip = chip;
    }
}

void BriefingWriter::WriteBlock() {
    _card.Figure = BriefingFigure::Lanes;
    const float z = OpponentCourtToWorld(_coach.User(), 0.0f, 1.3f).Z;
    Place(0.15f, {0.0f, 3.2f, z});
    for (std::size_t i = 0; i < _card.Targets.size(); ++i) {
        // A block goes straight up, so each start moves below its own target instead of sharing
        // the middle.
        _card.Starts[i].X = _card.Targets[i].X;
        // Only the column of the target is kept; its height becomes 0.35 above the net's.
        _card.Targets[i] = {_card.Targets[i].X, _coach._match.Geometry().NetHeight() + 0.35f, 0.0f};
    }
    _card.Swipes = LaneSwipes();
    _card.Line = Loc::T("warm-up.brief.block.line");
    _card.ChipLine = Loc::T("warm-up.brief.block.chip-line");
    LaneChips({"chip.left", "chip.mid", "chip.right"});
}

void BriefingWriter::WriteDive() {
    _card.Figure = BriefingFigure::Ring;
    _card.Timed = true;
    Place(0.5f, OpponentCourtToWorld(_coach.User(), 0.0f, 1.4f, 3.1f));
    RaiseTargets(0.15f);
    _card.Line = _card.ChipLine = Loc::T("warm-up.brief.ring.line");
    Chip("chip.diving-save", _card.Lit);
}

void BriefingWriter::Chip(std::string_view key, int target) {
    _card.Chips.push_back(Words(key));
    _card.ChipTargets.push_back(target);
}

void BriefingWriter::LaneChips(std::array<std::string_view, 3> keys) {
    // Here the lit chip is the lit target's column, as the three chips are added from left to
    // right.
    _card.LitChip = _coach.Target().Column;
    // Of two zones in a column, the lit one is shown.
    for (const int column : {0, 1, 2})
        Chip(keys[static_cast<std::size_t>(column)],
             column == _card.LitChip ? _card.Lit : FirstInColumn(_coach.Targets(), column));
}

std::vector<BriefingSwipe> BriefingWriter::LaneSwipes() const {
    std::vector<BriefingSwipe> swipes;
    for (int i = 0; i < static_cast<int>(_coach.Targets().size()); ++i) {
        const WarmUpTarget& target = _coach.Targets()[static_cast<std::size_t>(i)];
        // Columns 0, 1 and 2 become -1, 0 and 1 to the right. The middle one would have no
        // direction at all, so it points forward.
        const float right = static_cast<float>(target.Column - 1);
        swipes.push_back({right, right == 0.0f ? 1.0f : 0.0f, target.Column, i, i == _card.Lit});
    }
    return swipes;
}

// Finds a direction for each target by trial: first every sample is assigned to the target it
// leads to, then each target takes the middle of its widest run of samples. The middle leaves the
// most room for error on both sides. `aim` turns a direction, right and forward, into a point on
// the court.
template <typename Aim>
std::vector<BriefingSwipe> BriefingWriter::FoundSwipes(const Aim& aim) const {
    const auto& targets = _coach.Targets();
    std::vector<CourtAim> centers;
    for (const WarmUpTarget& target : targets) centers.push_back(_coach.AimOf(target));

    std::vector<int> hits;
    for (int sample = 0; sample < Samples; ++sample) {
        const float angle = AngleOf(static_cast<float>(sample));
        const CourtAim at = aim(std::sin(angle), std::cos(angle));
        int hit = -1;
        float nearest = 0.0f;
        for (std::size_t i = 0; i < targets.size(); ++i) {
            const float du = at.U - centers[i].U, dv = at.V - centers[i].V, distance = du * du + dv * dv;
            // Where targets overlap, the one with the nearest centre gets the sample; squared
            // distances are enough to compare. A sample that leads nowhere stays -1.
            if (!Leads(targets[i], centers[i], at) || (hit >= 0 && distance >= nearest)) continue;
            hit = static_cast<int>(i);
            nearest = distance;
        }
        hits.push_back(hit);
    }

    std::vector<BriefingSwipe> swipes;
    for (int target = 0; target < static_cast<int>(targets.size()); ++target) {
        const CourtAim center = centers[static_cast<std::size_t>(target)];
        // Measured from straight ahead, positive to the right, like the angles of the samples, so
        // the two can be compared.
        const float bearing = std::atan2(center.U, center.V);
        Run best;
        // Walks over the runs of this target. With the hits 0 0 -1 0, target 0 has a run of 2 from
        // sample 0 and a run of 1 from sample 3; the first wins.
        for (int from = 0; from < Samples;) {
            Run run{from, 0};
            while (from < Samples && hits[static_cast<std::size_t>(from)] == target) ++from, ++run.Length;
            // The longer run wins. Of two equally long ones, the one whose centre lies nearer to
            // the target's true bearing is taken.
            if (run.Length > best.Length || (run.Length > 0 && run.Length == best.Length &&
                                             std::abs(run.Center() - bearing) < std::abs(best.Center() - bearing)))
                best = run;
            // A sample of another target has to be stepped over here, or the loop would not end.
            if (run.Length == 0) ++from;
        }
        // A target that no direction reaches gets no swipe, so the list can be shorter than the
        // targets; each swipe therefore carries its target's index.
        if (best.Length == 0) continue;
        swipes.push_back({std::sin(best.Center()), std::cos(best.Center()),
                          targets[static_cast<std::size_t>(target)].Column, target, target == _card.Lit});
    }
    return swipes;
}

} // namespace presentation
