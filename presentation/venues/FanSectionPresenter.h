#pragma once

#include <optional>

#include "engine/Color.h"
#include "engine/Component.h"
#include "engine/Node.h"

namespace gameplay {
class MatchSimulation;
} // namespace gameplay

namespace presentation {

/// The stands with their supporters. None have come yet.
class FanSectionPresenter final : public engine::Component {
public:
    static FanSectionPresenter& Create(engine::Node& parent, gameplay::MatchSimulation& /*match*/,
                                       std::optional<engine::Color> /*nearShirt*/,
                                       std::optional<engine::Color> /*farShirt*/) {
        return engine::Node::Create("FanSectionPresenter", &parent).Add<FanSectionPresenter>();
    }
};

} // namespace presentation
