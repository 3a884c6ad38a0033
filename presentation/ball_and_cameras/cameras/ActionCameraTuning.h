#pragma once

#include "presentation/ball_and_cameras/cameras/CameraShot.h"

namespace presentation {

/// How the action camera frames and moves. Seen from the user's side: his court lies at negative Z. Metres, degrees,
/// seconds.
struct ActionCameraTuning {
    // ---- The two homes, between which a depth of 0 to 1 leads

    static constexpr CameraShot NetShot{{0.0f, 6.5f, -15.8f}, {0.0f, 0.0f, 0.7f}, 56.0f};
    static constexpr CameraShot DeepShot{{0.0f, 8.4f, -18.0f}, {0.0f, 0.0f, -3.0f}, 61.0f};

    // ---- Leaning and orbiting

    static constexpr float MaxLean = 2.4f;
    /// Of a lean, how much the eye takes part.
    static constexpr float EyeShare = 0.45f;
    /// Lean for each metre that an attack is off the middle, and its limit.
    static constexpr float SideShare = 0.3f;
    static constexpr float MaxSide = 0.7f;
    static constexpr engine::Vec3 OrbitPivot{0.0f, 0.0f, -4.5f};
    /// At an orbit of 30 degrees.
    static constexpr float OrbitRoll = 4.0f;

    // ---- Our attack. A look is metres that the look point comes nearer, a zoom degrees off the lens

    static constexpr float MiddleRise = 1.2f;
    static constexpr float OurSpikeRise = 2.2f;
    /// Look for each metre of rise.
    static constexpr float SpikeLookDown = 1.5f;
    static constexpr float OurSpikeDepth = -0.4f;
    static constexpr float OurSpikeZoom = 8.0f;
    static constexpr float OurSpikeAim = 4.5f;
    /// Towards the side of the attack, and how far.
    static constexpr float OurOrbitSign = -1.0f;
    static constexpr float OurMaxOrbit = 24.0f;
    /// The camera has arrived so long before the hit.
    static constexpr float RestBeforeHit = 0.35f;
    static constexpr float OurSpikeHaste = 1.5f;
    /// Distance behind the net over which an attack becomes one of the back row.
    static constexpr float BackFrom = 1.5f;
    static constexpr float BackTo = 7.0f;
    static constexpr float BackAim = -4.5f;
    static constexpr float BackZoom = 16.0f;

    // ---- Their play

    /// Deepest stand while waiting for a serve or an attack.
    static constexpr float HedgeDepth = 1.25f;
    static constexpr float TheirWiden = 6.0f;
    static constexpr float TheirMaxOrbit = 18.0f;
    static constexpr float TheirMiddleDepth = 0.3f;

    // ---- Serves without the view over the server's shoulder

    static constexpr float ServeLookDown = 3.0f;
    static constexpr float ServeDeepest = 1.5f;

    // ---- What the picture holds. Margins are shares of its free width, kept at both sides

    static constexpr float LineMargin = 0.04f;
    static constexpr float Trigger = 0.04f;
    /// Where there is nothing else to hold.
    static constexpr float Settle = 0.16f;
    /// Half the floor around somebody who plays the ball.
    static constexpr float Reach = 0.9f;
    /// A ball of ours so far behind the net sends the camera back, and one nearer than the second brings it forward.
    static constexpr float DeepEnter = 4.8f;
    static constexpr float DeepStay = 3.6f;

    // ---- Moves

    /// Of the time to the next contact.
    static constexpr float LeadShare = 0.9f;
    static constexpr float MinMove = 0.7f;
    static constexpr float MaxMove = 1.6f;
    /// Into and out of the serve's view.
    static constexpr float ServeMove = 1.4f;
    // Fastest turn, travel, zoom and orbit, per second.
    static constexpr float MaxTurnRate = 14.0f;
    static constexpr float MaxTravelRate = 2.8f;
    static constexpr float MaxZoomRate = 12.0f;
    static constexpr float OrbitRate = 45.0f;
    /// Strongest pull on the look point and on the eye, m/s².
    static constexpr float MaxAimPush = 34.0f;
    static constexpr float MaxBodyPush = 44.0f;
    /// Onto the options of a set, when the camera stands still.
    static constexpr float ChoiceHaste = 1.6f;
    /// So long a chosen set must stand before the camera believes it.
    static constexpr float ChoiceDelay = 0.2f;
    /// After a rally, before the camera goes to the next serve of theirs.
    static constexpr float SettleAfter = 0.3f;
};

} // namespace presentation
