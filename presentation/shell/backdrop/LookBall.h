#pragma once

#include <optional>

#include "app/catalogues/ClubLooks.h"
#include "engine/scene/Node.h"

namespace presentation {

/// The ball that is tried on in the club, beside the team.
class LookBall {
public:
    explicit LookBall(engine::Node& turntable) : _turntable(turntable) {}

    /// None takes it away.
    void Show(const std::optional<app::BallColours>& colours);

private:
    void Build(const app::BallColours& colours);

    engine::Node& _turntable;
    engine::Node* _ball = nullptr;
    engine::Node* _lamp = nullptr;
    std::optional<app::BallColours> _colours;
};

} // namespace presentation
