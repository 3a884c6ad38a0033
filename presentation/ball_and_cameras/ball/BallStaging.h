#pragma once

#include <cstdint>
#include <optional>

#include "engine/core/Color.h"
#include "engine/core/Math.h"
#include "engine/scene/Component.h"
#include "gameplay/core/MatchEventLog.h"
#include "presentation/ball_and_cameras/ball/FlightTrace.h"
#include "presentation/ball_and_cameras/ball/FloorDust.h"

namespace gameplay {
class MatchSimulation;
} // namespace gameplay

namespace presentation {

class BallPresenter;
class LiveMatch;

/// Dresses the remarkable touches of a live rally: hard serves and spikes, saves, perfect passes, and the ball that
/// strikes the floor for a point. Nothing of it under reduced motion and in replays.
class BallStaging final : public engine::Component, public gameplay::IMatchEventSink {
public:
    enum class Touch { None, Spike, Serve, Pass, Save };

    /// What a staged flight makes of the ball's own trail.
    struct Streak {
        engine::Color Ink;
        float Width;
        float Seconds;
    };

    /// Metres a second from which a strike is staged.
    static constexpr float HardSpike = 14.0f;
    static constexpr float HardServe = 17.0f;
    /// Of the user's team, of the other one, and of a perfect pass.
    static constexpr engine::Color Ours{0.30f, 0.78f, 1.0f};
    static constexpr engine::Color Theirs{1.0f, 0.46f, 0.22f};
    static constexpr engine::Color Gold{1.0f, 0.84f, 0.36f};

    /// The match must outlive the node. From now on, the drawn ball asks it for its trail.
    static BallStaging& Create(engine::Node& hall, gameplay::MatchSimulation& match, BallPresenter& ball);

    BallStaging(engine::Node& node, gameplay::MatchSimulation& match, const BallPresenter& ball);

    void Publish(const gameplay::MatchEventPtr& event) override;
    /// The user has passed perfectly. A save stays a save.
    void PerfectPass(const gameplay::ContactRecord& pass);

    /// What the ball's present flight is staged as.
    Touch FlightKind() const;
    /// None until the ball has left the hands.
    std::optional<Streak> Trail(std::int32_t segment) const;
    int RingsShown() const { return _trace.RingsShown(); }
    int DustInTheAir() const { return _dust.Count(); }

protected:
    void OnCreated() override;
    void OnLateTick() override;

private:
    struct Flight {
        Touch Kind;
        engine::Color Ink;
        engine::Vec3 From;
        std::int32_t Segment;
        bool HasLeftTheHands = false;
    };

    /// Nothing new is staged, and nothing moves.
    bool IsStill() const;
    /// A replay is on the screen, or the player wants calm pictures.
    bool IsQuiet() const;
    bool IsSave(const gameplay::ContactRecord& record) const;
    void Stage(const gameplay::ContactRecord& record);
    void Fly(Touch kind, engine::Color ink, engine::Vec3 from);
    void Land(const gameplay::RallyResult& result);
    void FollowFlight();

    gameplay::MatchSimulation& _match;
    const LiveMatch* _runner = nullptr;
    engine::Ref<const BallPresenter> _ball;
    FlightTrace _trace;
    FloorDust _dust;
    std::optional<Flight> _flight;
    base::Subscription _listening;
};

} // namespace presentation
