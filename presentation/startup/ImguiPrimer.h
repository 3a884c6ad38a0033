#pragma once

#include "engine/scene/Component.h"

namespace presentation {

/// Runs the immediate GUI once at start-up, so that its first real use does not cost a frame.
class ImguiPrimer : public engine::Component {
public:
    static void Ensure();

protected:
    void OnGui() override;
};

} // namespace presentation
