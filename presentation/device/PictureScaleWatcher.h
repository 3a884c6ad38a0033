#pragma once

#include "engine/scene/Component.h"

namespace presentation {

/// Looks once a second whether heat or a low battery ask for another frame rate or picture size.
class PictureScaleWatcher : public engine::Component {
public:
    /// One, for as long as the program runs.
    static void Ensure();

protected:
    void OnTick() override;

private:
    float _next = 0.0f;
    int _asked = -1;
    int _askedFps = -1;
};

} // namespace presentation
