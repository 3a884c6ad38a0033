#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "engine/core/Math.h"
#include "engine/render/Material.h"
#include "engine/scene/Node.h"
#include "gameplay/core/TeamSide.h"
#include "presentation/athletes/courtside/CourtsideBody.h"

namespace presentation {

enum class RefereeSignal : std::int32_t {
    Idle = 0,
    Point = 1,
    In = 2,
    Out = 3,
    Touch = 4,
    Net = 5,
    MatchOver = 6,
    Serve = 7,
};

/// A grown-up beside the court, who looks along +Z: of boxes, until there is a modelled body.
class CourtsideFigure {
public:
    struct Clothes {
        std::shared_ptr<engine::Material> Shirt;
        std::shared_ptr<engine::Material> Dark;
        std::shared_ptr<engine::Material> Skin;
    };

    /// `yaw` in degrees.
    CourtsideFigure(engine::Node& parent, std::string name, engine::Vec3 position, float yaw, const Clothes& clothes);

    engine::Node& Root() const { return _root; }
    /// Stays a figure of boxes when the library does not give a body.
    void UseAthleteBody(const ImportedAthleteLibrary::Ptr& library, const CourtsideBody::Looks& looks) {
        _body = CourtsideBody::TryCreate(_root, library, looks);
    }
    /// Null for a figure of boxes.
    CourtsideBody* Body() const { return _body.get(); }

    /// `side` is the team that scored or serves, `age` the seconds since then.
    void RefereePose(RefereeSignal signal, gameplay::TeamSide side, float age, bool reducedMotion);
    void CoachPose(bool reacting, bool won, float time, bool reducedMotion);
    /// Turns the head towards a point of the world.
    void Watch(engine::Vec3 ball);

private:
    struct Arm {
        engine::Vec3 Elbow;
        engine::Vec3 Hand;
    };
    struct Limb {
        engine::Node& Upper;
        engine::Node& Lower;
        engine::Node& Hand;

        static Limb Make(engine::Node& root, const char* side, const Clothes& clothes);
    };

    void Arms(const Arm& left, const Arm& right, bool palmsIn = false);

    engine::Node& _root;
    engine::Node& _head;
    Limb _left;
    Limb _right;
    std::unique_ptr<CourtsideBody> _body;
};

} // namespace presentation
