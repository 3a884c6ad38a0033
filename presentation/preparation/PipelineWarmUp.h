#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/render/Shader.h"
#include "engine/scene/Component.h"

namespace presentation {

/// Makes ready what matches draw with, on frames that the program calls idle, so that no match waits for it. Loads a
/// match's files on the same frames.
class PipelineWarmUp final : public engine::Component {
public:
    static void Ensure();
    /// This frame has time to spare.
    static void NoteIdle();
    static void NoteBusy();
    static bool Done();
    /// 0 to 1.
    static float Progress();

    /// "GLES3-Default" and the like: the device's own list first, then those that will do.
    static std::vector<std::string> Candidates(std::string_view api, std::string_view tier);
    static std::string_view TierName();

protected:
    void OnCreated() override;
    void OnTick() override;

private:
    void ReadSettings();
    bool Rests();

    std::shared_ptr<engine::GraphicsStates> _states;
    std::int64_t _idleFrame = -10;
    int _perFrame = 1;
    int _warmFrames = 0;
    float _warmSeconds = 0.0f;
    double _restsUntil = 0.0;
    bool _off = false;
    bool _done = false;
};

} // namespace presentation
