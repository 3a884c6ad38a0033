#pragma once

#include <array>
#include <limits>

#include "presentation/imported_athlete/BodyFrame.h"
#include "presentation/imported_athlete/limbs/Stance.h"

namespace presentation {

/// Keeps the feet where they stand while clip and body move on.
class Feet {
public:
    // ---- In this order in every frame, once the clips have posed the body

    /// Holds the feet that `frame.Plants` has on the floor; lets go of both without it.
    void Plant(const BodyFrame& frame);
    /// The feet of a server who stands; after the ball is struck they step back under him.
    void StandToServe(const BodyFrame& frame, bool afterContact);
    /// In the place of `StandToServe` when nobody serves from the floor.
    void LeaveServe();
    /// Steps on the spot while the body turns.
    void Pivot(const BodyFrame& frame, bool pivoting);
    /// Stands still on the spot where the body stopped.
    void Stop(const BodyFrame& frame, bool standing);
    /// Brings the feet of takes that begin elsewhere to those of the stance.
    void KeepStance(const BodyFrame& frame) { _stance.Keep(frame); }
    /// Feet that were let go in this frame, or held elsewhere, ease there.
    void EaseLetGo(const BodyFrame& frame);
    /// After the last correction.
    void Remember(const ImportedBody& body);

    // ----

    /// The takes begin with the feet of that stance from now on. Poses the body anew.
    void StandOn(const ImportedBody& body, ImportedMotion stance, std::span<const ImportedMotion> takes) {
        _stance.StandOn(body, stance, takes);
    }
    /// The body was hidden, or its clock went back. The stance stays.
    void Forget();

private:
    static constexpr float Never = -std::numeric_limits<float>::infinity();

    /// Points lie in the world, those of a foot at its ankle.
    struct Foot {
        /// At the end of the last frame.
        engine::Vec3 Last;

        bool Planted = false;
        engine::Vec3 Plant;
        /// Where it stands since the body stopped.
        engine::Vec3 Stop;
        /// From where it steps, or on which it turns.
        engine::Vec3 Pivot;

        // A server's
        bool Stands = false;
        engine::Vec3 Stand;
        bool Steps = false;
        /// The way of the step that it takes.
        float StepSpan = 0.0f;

        // What holds it
        bool Held = false;
        bool WasHeld = false;
        /// Held by how the body stands, not by its clip.
        bool Firm = false;
        /// By which it was moved, across the floor.
        engine::Vec3 Drift;
        /// Where all that held it left it in the last frame.
        engine::Vec3 Settled;
        /// What is left of a hold that ended, or moved: it fades from that moment on.
        engine::Vec3 Rest;
        float RestSince = Never;
        /// By which it is lifted, because it goes across the floor.
        float Lift = 0.0f;

        engine::Vec3 RestAt(float time) const;
        /// Where it is seen, for a hold that goes on from there.
        engine::Vec3 TakeOver() {
            RestSince = Never;
            return Last;
        }
    };

    Foot& Of(bool left) { return _feet[left ? 0 : 1]; }
    void Hold(const ImportedBody& body, bool left, engine::Vec3 target, bool firm);
    void StandToServe(const BodyFrame& frame, bool left, float step);
    void StopFoot(const BodyFrame& frame, bool left);
    /// By which a foot is still off its clip.
    engine::Vec3 EaseLetGo(const BodyFrame& frame, bool left);
    /// Where clips fade, a foot may go from one stance to another: that is a step, not a slide.
    void LiftOverFloor(const BodyFrame& frame);

    std::array<Foot, 2> _feet;
    Stance _stance;
    /// `Foot::Last` holds.
    bool _known = false;
    bool _stopped = false;

    bool _pivoting = false;
    float _pivotSince = 0.0f;
    bool _leftSupports = true;
    /// By which the body is lower while it steps on the spot.
    float _crouch = 0.0f;
    /// When a server's feet were held last.
    float _servedAt = Never;
};

} // namespace presentation
