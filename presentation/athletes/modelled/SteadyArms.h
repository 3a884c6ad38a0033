#pragma once

#include <array>
#include <limits>
#include <optional>

#include "presentation/imported_athlete/ImportedAthleteAdapter.h"

namespace presentation {

/// The arms as they are seen. How they bend away from their clip, to ball, net and team-mates, is found anew in each
/// frame, and may begin, end or jump; they go there from how they were drawn last, and are there when the ball is.
class SteadyArms {
public:
    /// After the last correction. `untilTouch`: seconds until a hand or forearm must meet the ball. `effort` is 1 for
    /// somebody who passes or runs, and more for who strikes, jumps or falls. The arms stay out of `net`.
    void Step(const ImportedAthleteAdapter& body, float time, std::optional<float> untilTouch, float effort,
              const NetRoom& net = {});

private:
    /// How a joint is bent away from its clip, as a turn vector.
    struct Bend {
        engine::Vec3 At;
        engine::Vec3 Speed;
        /// What it was asked for in the last frame.
        engine::Vec3 Wanted;

        void Begin(engine::Vec3 wanted) { *this = {wanted, {}, wanted}; }
        void Follow(engine::Vec3 wanted, float strength, float dt);
        void Arrive(engine::Vec3 wanted, float steps, float dt);
    };
    /// Left and right, each with its upper arm and forearm.
    std::array<std::array<Bend, 2>, 2> _arms;
    /// Where a hand is drawn, seen from the hips, with the turns of upper arm and forearm; and how fast all that
    /// changes.
    struct Hand {
        engine::Vec3 At;
        engine::Vec3 Speed;
        std::array<engine::Quaternion, 2> Turn;
        std::array<engine::Vec3, 2> Turning;

        /// Holds back a hand that would have to snatch at a ball, and answers whether it did.
        bool Step(const ImportedBody& body, bool left, float dt);
        /// Bends the arm as it was drawn last; its hand keeps its turn in the world.
        void Show(const Limb& arm) const;
    };
    std::array<Hand, 2> _hands;
    /// Stops an arm before the net.
    struct AtNet {
        /// How deep it was drawn in the net, negative before it.
        float Depth = BodyMeasure::Clear;
        /// As that net was; another one begins anew.
        bool ToFloor = false;

        /// Answers whether the arm had to be bent away.
        bool Step(const ImportedBody& body, bool left, const NetRoom& net, float dt);
    };
    std::array<AtNet, 2> _atNet;
    float _time = -std::numeric_limits<float>::infinity();
};

} // namespace presentation
