#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include "engine/core/Math.h"
#include "gameplay/core/Identifiers.h"
#include "gameplay/core/MatchEventLog.h"
#include "gameplay/core/RallyResult.h"
#include "gameplay/core/TeamSide.h"

namespace gameplay {
class BallFlightPlan;
class MatchSimulation;
} // namespace gameplay

namespace presentation {

/// The more a save is worth, the later it stands.
enum class SaveKind : std::int32_t { None = 0, HardDig = 1, Dive = 2, Pancake = 3, Knockdown = 4 };

enum class SaveShowing : std::int32_t { None = 0, SaveOnly = 1, SaveThenFinish = 2 };

/// A moment of defence that is worth a replay, or somebody whom the ball knocked down.
struct SaveMoment {
    /// Tells moments apart, from 1.
    std::int32_t Number = 0;
    SaveKind Kind = SaveKind::None;
    /// The defending team.
    gameplay::TeamSide Team{};
    gameplay::AthleteId Athlete;
    /// Match time.
    float At = 0.0f;
    engine::Vec3 Position;
    /// The ball's velocity before the touch.
    engine::Vec3 Incoming;
    /// Where the athlete looked, without height and of length 1.
    engine::Vec3 Facing;

    bool IsKnockdown() const { return Kind == SaveKind::Knockdown; }
    // Seconds that are shown before and after it.
    float Lead() const { return IsKnockdown() ? 0.5f : 0.7f; }
    float Tail() const { return IsKnockdown() ? 2.0f : 1.0f; }
    /// Seconds that it needs ahead of the point's finish.
    float Room() const { return IsKnockdown() ? 3.0f : 2.6f; }
    std::string ToString() const;

    /// Along `source` on the floor; towards the net when it has no direction there.
    static engine::Vec3 FacingAlong(engine::Vec3 source, gameplay::TeamSide team);
};

/// Keeps the best save of a rally, and chooses at its end what is shown. A save counts once somebody has played the
/// ball after it.
class SaveWatch {
public:
    /// Rallies from one shown save to the next.
    static constexpr int SaveEvery = 4;

    explicit SaveWatch(const gameplay::MatchSimulation& match) : _match(match) {}

    void Publish(const gameplay::MatchEventPtr& event);
    /// Looks for athletes whom the ball has knocked down; every frame.
    void SpotKnockdowns();

    /// The moment of this rally that a replay might show, as it stands.
    const std::optional<SaveMoment>& Candidate() const { return _knockdown ? _knockdown : _kept; }

    struct Choice {
        std::optional<SaveMoment> Save{};
        SaveShowing Showing = SaveShowing::None;
    };
    /// `finishFrom` is when the finish of the point begins.
    Choice Choose(const gameplay::RallyResult& result, float finishFrom) const;
    /// The rally's save has been chosen: the next ones must wait.
    void Shown(const gameplay::RallyResult& result) { _lastShown = result.RallyId; }
    void Clear();

    /// Whether a new save takes the place of the one kept.
    static bool IsBetter(const SaveMoment& save, const std::optional<SaveMoment>& kept, gameplay::TeamSide user);
    static Choice Choose(const std::optional<SaveMoment>& save, const gameplay::RallyResult& result,
                         gameplay::TeamSide user, std::int64_t ralliesSinceLast);

private:
    void Hear(const gameplay::ContactRecord& contact);
    SaveKind KindOf(const gameplay::ContactRecord& contact) const;
    bool WentBack(float now) const;
    SaveMoment KnockdownOf(gameplay::TeamSide side, gameplay::AthleteId athlete) const;

    const gameplay::MatchSimulation& _match;
    /// A save that no other touch has followed yet.
    std::optional<SaveMoment> _unproved;
    std::optional<SaveMoment> _kept;
    std::optional<SaveMoment> _knockdown;
    /// The last time that the ball struck somebody who did not play it.
    std::shared_ptr<const gameplay::ContactRecord> _bodyContact;
    /// The last knock-down of each athlete that has been noted, by side and number.
    std::array<std::int64_t, 256> _noted{};
    /// Long ago.
    std::int64_t _lastShown = -1'000'000'000;
    mutable std::int32_t _numbers = 0;
};

/// Where a replayed ball comes down.
namespace ReplayLanding {

struct Landing {
    float At;
    engine::Vec3 Where;
};
/// The flight's landing, if it lies after `after` and not after `last`. Null has none.
std::optional<Landing> Of(const gameplay::BallFlightPlan* flight, float after, float last);

} // namespace ReplayLanding

} // namespace presentation
