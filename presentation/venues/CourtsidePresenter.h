#pragma once

#include <optional>

#include "engine/Color.h"
#include "engine/Component.h"
#include "engine/Node.h"

namespace gameplay {
class MatchSimulation;
} // namespace gameplay

namespace presentation {

/// Referees and coaches beside the court. None have come yet.
class CourtsidePresenter final : public engine::Component {
public:
    static CourtsidePresenter& Create(engine::Node& parent, gameplay::MatchSimulation& /*match*/,
                                      std::optional<engine::Color> /*nearShirt*/,
                                      std::optional<engine::Color> /*farShirt*/) {
        return engine::Node::Create("CourtsidePresenter", &parent).Add<CourtsidePresenter>();
    }

    void Sync(float /*simTime*/, bool /*reducedMotion*/) {}
};

} // namespace presentation
