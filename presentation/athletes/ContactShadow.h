#pragma once

#include "engine/scene/Node.h"

namespace presentation {

/// The soft dark spot where a body meets the floor; it shrinks as the body rises.
class ContactShadow {
public:
    explicit ContactShadow(engine::Node& athlete);
    void Sync(float air);

private:
    engine::Node& _spot;
};

} // namespace presentation
