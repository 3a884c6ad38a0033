#pragma once

#include <optional>
#include <string>
#include <vector>

#include "gameplay/core/MatchEventLog.h"
#include "presentation/athletes/AthletePresenter.h"
#include "presentation/ball_and_cameras/ball/BallPresenter.h"
#include "tools/bodies/Gauge.h"

/// Measures how deep the drawn ball lies in those who dig, tip or block it, or whom it strikes: in their skin and
/// clothes, and in the limbs that it shall keep clear of. Also what that would be if it were drawn where the match has
/// it. Metres.
class BallWatch : gameplay::IMatchEventSink {
public:
    BallWatch(gameplay::MatchSimulation& match, engine::Node& court,
              const std::vector<presentation::AthletePresenter*>& athletes, Gauge& gauge);

    /// Draws the ball; after the athletes.
    void Frame(float simTime);
    /// Prints the touches with the deepest skin.
    static void PrintWorst(std::size_t count);

private:
    struct Depths {
        float Skin = 0.0f;
        float Limbs = 0.0f;
    };
    struct Touch {
        std::string Kind;
        const presentation::AthletePresenter* Athlete;
        float SimTime;
        Depths Drawn{};
        Depths Simulated{};
        /// In the frame nearest to the touch, and how far from it that was.
        Depths AtTouch{};
        float Off = 1.0f;
        /// When it lay deepest, from the touch.
        float Deepest = 0.0f;
    };
    struct Fault {
        float Depth;
        std::string Text;
    };

    void Publish(const gameplay::MatchEventPtr& event) override;
    void Measure(Touch& touch, engine::Vec3 simulated, float simTime);
    void Note(const Touch& touch);

    static inline std::vector<Fault> _faults;

    gameplay::MatchSimulation& _match;
    const std::vector<presentation::AthletePresenter*>& _athletes;
    Gauge& _gauge;
    presentation::BallPresenter& _ball;
    std::vector<Touch> _touches;
    /// In the last frame.
    engine::Vec3 _correction;
    base::Subscription _listening;
};
