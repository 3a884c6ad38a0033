#pragma once

#include <cstdint>
#include <functional>

#include "engine/core/Math.h"
#include "engine/render/Strips.h"
#include "engine/scene/Component.h"
#include "engine/scene/Node.h"
#include "gameplay/core/MatchEventLog.h"
#include "gameplay/physics/BallSimulation.h"
#include "presentation/ball_and_cameras/ball/BallAfterPlay.h"
#include "presentation/ball_and_cameras/ball/BallKeepOff.h"
#include "presentation/ball_and_cameras/ball/BallSpin.h"
#include "presentation/ball_and_cameras/ball/BallSquash.h"
#include "presentation/ball_and_cameras/ball/BallStaging.h"
#include "presentation/ball_and_cameras/ball/BallTrail.h"
#include "presentation/ball_and_cameras/ball/DrawnAthletes.h"

namespace gameplay {
class MatchSimulation;
} // namespace gameplay

namespace presentation {

class ImpactFeedback;

/// Draws the ball of a match, from the server's hand until it lies still, large enough to be followed on a phone.
class BallPresenter final : public engine::Component, public gameplay::IMatchEventSink {
public:
    /// Metres across, the smallest and the largest that the ball is drawn.
    static constexpr float SmallestDiameter = 0.336f;
    static constexpr float LargestDiameter = 0.65f;
    /// A line from a high ball down to the floor.
    static inline bool ShowDropLine = false;

    /// Match and feedback must outlive the node. The hall stands below `hall`.
    static BallPresenter& Create(engine::Node& hall, gameplay::MatchSimulation& match, ImpactFeedback& feedback);

    /// `ball` is the node to which the presenter is about to be added; its art hangs below it.
    BallPresenter(engine::Node& ball, engine::Node& hall, gameplay::MatchSimulation& match, ImpactFeedback& feedback);

    /// Dresses remarkable flights; null for none.
    const BallStaging* Staging = nullptr;
    /// The ball carts of a warm-up have the ball, and show it themselves. None without carts.
    std::function<bool(float simTime)> IsInCart;
    /// Seconds by which actions are drawn late. Set it before each `Sync`.
    float PresentationLag = 0.0f;
    /// Draws the ball as it is at `simTime`. Once a frame, after the athletes.
    void Sync(float simTime, bool reducedMotion);
    /// The `simTime` of the last `Sync`.
    float DrawnTime() const { return _drawnTime; }
    void Publish(const gameplay::MatchEventPtr& event) override { _keepOff.Hear(event); }

    /// Nobody can play the ball any more.
    bool Loose() const { return _afterPlay.IsLoose(); }
    bool HandingOver() const { return _afterPlay.HandingOver(); }
    const LooseBall* LooseState() const { return _afterPlay.Ball(); }
    bool DropLineVisible() const { return _dropLine.IsEnabled(); }
    /// The share by which the ball is drawn flatter now.
    float Squashed() const { return _squashed; }

    // What a replay records of the ball, besides its node's place, and how it shows it again.
    engine::Quaternion DrawnSpinRotation() const { return _pivot.LocalRotation(); }
    void DrawReplay(engine::Vec3 position, engine::Quaternion rotation, engine::Vec3 scale, engine::Quaternion spin);

    /// From the simulated rebound to where the blockers' hands are drawn, for the first moment after a block.
    static engine::Vec3 BlockReboundBridge(const gameplay::MatchSimulation& match, float simTime);

protected:
    void OnCreated() override;
    void OnDestroyed() override;

private:
    /// So large that the ball spans enough of the screen.
    static float DiameterAt(engine::Vec3 position);
    void SquashLaunch(float simTime);
    void Shape(float simTime, bool reducedMotion, float diameter);
    void DrawShadow(engine::Vec3 position, float floor, float size);
    void DrawHalo(engine::Vec3 position, float size);
    void DrawDropLine(engine::Vec3 position, bool visible);
    void DrawTrail(float simTime, bool reducedMotion, bool visible);

    gameplay::MatchSimulation& _match;
    ImpactFeedback& _feedback;
    BallSpin _spin;
    BallSquash _squash;
    DrawnAthletes _athletes;
    BallKeepOff _keepOff;
    BallAfterPlay _afterPlay;
    base::Subscription _launches;

    /// Carries the ball's art. It turns, while the node itself is squashed.
    engine::Node& _pivot;
    engine::Node& _shadow;
    /// Null without its shader.
    engine::Node* _halo;
    engine::LineRenderer& _dropLine;
    BallTrail _trail;

    float _diameter = SmallestDiameter;
    float _squashed = 0.0f;
    float _drawnTime = 0.0f;
    // As they were in the last frame.
    std::int32_t _rally = -1;
    std::int32_t _segment = -1;
    base::Subscription _listening;
};

} // namespace presentation
