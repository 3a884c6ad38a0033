#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "presentation/ball_and_cameras/replays/CourtCast.h"
#include "presentation/ball_and_cameras/replays/ReplaySegment.h"
#include "presentation/ball_and_cameras/replays/ReplayShot.h"
#include "presentation/ball_and_cameras/replays/SaveChecks.h"

namespace presentation {

class ReplayCast;
class ReplayRecorder;

/// Decides whether a save can be shown, and from where: no two bodies may pass through each other in it, and from some
/// side the athlete must be seen.
class SaveJudge {
public:
    enum class Rejection : std::int32_t { None, NoClip, Collision, Sight };
    struct Verdict {
        SaveMoment Save;
        Rejection Why = Rejection::None;
        SaveChecks::Finding Overlap{};
        SaveChecks::Finding Sight{};
        // Both are set when nothing speaks against it.
        ReplaySegment Segment{};
        ReplayShot Shot{};

        std::string ToString() const;
    };

    SaveJudge(ReplayRecorder& recorder, const ReplayCast& cast) : _recorder(recorder), _cast(cast) {}

    /// Asked again about the same save, it gives the same answer.
    const Verdict& Judge(const SaveMoment& save, const CourtCast& onCourt);
    /// More of the save has been recorded since.
    void Reconsider() { _verdict.reset(); }

private:
    SaveBodies ReadBodies(const SaveMoment& save, const CourtCast& onCourt) const;
    Verdict Consider(const SaveMoment& save, const CourtCast& onCourt);
    void Place(Verdict& verdict, const SaveBodies& bodies) const;

    ReplayRecorder& _recorder;
    const ReplayCast& _cast;
    std::optional<Verdict> _verdict;
};

} // namespace presentation
