#pragma once

#include <memory>
#include <optional>

#include "gameplay/core/MatchEventLog.h"
#include "presentation/ball_and_cameras/replays/ReplaySegment.h"

namespace gameplay {
class MatchSimulation;
}

namespace presentation {

/// Remembers the last serve, attack, tip or block of a rally: what its replay will show.
class StrokeWatch {
public:
    struct Stroke {
        /// Null before the first one.
        std::shared_ptr<const gameplay::ContactRecord> Contact;
        /// Match time.
        float At = -100.0f;
        /// The play that it finished.
        std::optional<CombinationPlay> Combination;
    };

    explicit StrokeWatch(const gameplay::MatchSimulation& match) : _match(match) {}

    void Publish(const gameplay::MatchEventPtr& event);
    const Stroke& Last() const { return _last; }
    void Clear();

private:
    std::optional<CombinationPlay> PlayOf(const gameplay::ContactRecord& set) const;

    const gameplay::MatchSimulation& _match;
    Stroke _last;
    /// What the last set has prepared.
    std::optional<CombinationPlay> _prepared;
};

} // namespace presentation
