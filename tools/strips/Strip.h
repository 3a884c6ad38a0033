#pragma once

#include <array>
#include <optional>

#include "engine/render/Picture.h"
#include "presentation/imported_athlete/ImportedAthleteLibrary.h"
#include "tools/harness/Headless.h"
#include "tools/strips/Mannequin.h"

/// A studio that draws a motion as eight pictures side by side. It follows the hips, as the game does, and
/// moves the floor under them, whose squares are half a metre. The ball is where the simulation has it.
class Strip {
public:
    static constexpr int Pictures = 8;

    /// `height` in pixels; the body is turned by `turn` degrees away from facing the eye.
    Strip(int height, float turn);

    /// Seconds of the clip to show in place of the whole motion, to judge the flow of a short stretch.
    std::optional<std::pair<float, float>> Span;

    engine::Picture Draw(const presentation::MotionRecord& motion, Mannequin& body,
                         const presentation::BodySupport& support);

private:
    /// Where the ball is at that time of the clip, in which the body is posed; nothing when there is none.
    static std::optional<engine::Vec3> BallAt(const presentation::MotionRecord& motion, const Mannequin& body,
                                              float time);

    /// Comes as near as the highest point of the motion allows.
    void Aim(const presentation::MotionRecord& motion);

    Headless _studio;
    float _turn;
    engine::Node* _ball;
    engine::Node* _floor;
    std::string* _caption;
};
