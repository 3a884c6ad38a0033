#pragma once

#include <optional>
#include <string>

#include "engine/scene/Component.h"
#include "engine/scene/Node.h"
#include "presentation/device/FrameRateStep.h"

namespace presentation {

class LiveMatch;

/// Lowers the frame rate of matches on phones that cannot keep it, and remembers that on the device.
class AndroidFrameRateStep final : public engine::Component {
public:
    static void Ensure();
    /// Unless everything is `compiled`, its first seconds are slow and do not count.
    static void MatchReady(LiveMatch& match, bool compiled);
    /// The match is drawn at a lower rate than wanted.
    static bool Stepped();

    /// Switched off from afar.
    static inline bool RemoteEnabled = true;
    /// What the device keeps: the graphics card, version and build, and the steps.
    static constexpr const char* Remembered = "brimvale.fpsStep";

protected:
    void OnTick() override;
    void OnPaused(bool paused) override;

private:
    void Begin(LiveMatch& match, bool compiled);
    void Watch(float now);
    void FollowRefreshRate(float now);
    void TakeStep(float now);
    void Retarget(float now);
    void Leave();

    engine::Ref<LiveMatch> _match;
    std::optional<FrameRateStep> _step;
    int _baseFps = 0;
    int _steps = 0;
    int _stepsAtBegin = 0;
    double _refresh = 0.0;
    bool _refreshMoved = false;
    float _refreshCheckedAt = 0.0f;
};

} // namespace presentation
