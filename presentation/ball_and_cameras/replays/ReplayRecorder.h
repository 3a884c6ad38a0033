#pragma once

#include "presentation/ball_and_cameras/replays/ReplayCast.h"
#include "presentation/ball_and_cameras/replays/SaveWatch.h"
#include "presentation/ball_and_cameras/replays/Take.h"

namespace presentation {

/// Records the drawn match: the last seconds, and the best save of a rally apart, so that it outlasts them.
class ReplayRecorder {
public:
    /// Seven seconds at 60 frames a second.
    static constexpr int RingFrames = 420;
    static constexpr int ClipFrames = 53;
    /// Fewer make no replay of a save.
    static constexpr int LeastClipFrames = 15;

    /// The cast must outlive the recorder, and the match too.
    ReplayRecorder(const gameplay::MatchSimulation& match, ReplayCast& cast) : _match(match), _cast(cast) {}

    /// Looks for everybody anew, which ends what was recorded.
    void Track();
    /// A frame, unless it comes too early after the last one. `save` is the one worth keeping.
    void Record(const std::optional<SaveMoment>& save);
    /// Cuts the save out of the last seconds, unless the clip has it already. False when too little of it was recorded.
    bool KeepClip(const SaveMoment& save);
    bool HasClipOf(const SaveMoment& save) const { return _clipOf == save.Number; }
    void DropClip();
    void Clear();

    const Take& Ring() const { return _ring; }
    const Take& Clip() const { return _clip; }
    /// How often recording began anew because bodies had changed.
    int Tracked() const { return _tracked; }

private:
    /// Whether a frame at that time is due; a match that went back in time begins a new recording.
    bool IsDue(float time);
    void Cut(const SaveMoment& save);

    const gameplay::MatchSimulation& _match;
    ReplayCast& _cast;
    Take _ring{RingFrames};
    Take _clip{ClipFrames};
    /// The number of the save that the clip was made for; 0 for none.
    std::int32_t _clipOf = 0;
    int _tracked = 0;
};

} // namespace presentation
