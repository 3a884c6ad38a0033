#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "presentation/ball_and_cameras/replays/SaveJudge.h"
#include "presentation/ball_and_cameras/replays/SaveWatch.h"
#include "presentation/ball_and_cameras/replays/StrokeWatch.h"

namespace presentation {

class ReplayRecorder;

/// A replay that is to come. Match times.
struct PlannedReplay {
    float From = 0.0f;
    /// The next point needs the picture then.
    float Until = 0.0f;
    gameplay::RallyEndReason Reason{};
    /// Is shown slower.
    bool IsBig = false;
    StrokeWatch::Stroke Finish;
    /// The ball's flight when the rally ended.
    std::shared_ptr<const gameplay::BallFlightPlan> LastFlight;
    SaveWatch::Choice Save;
    /// The last one whom the ball knocked down since the stroke.
    std::optional<ReplaySegment::Fall> KnockedDown;
    CourtCast OnCourt;
};

/// Decides after each point whether it is shown again, what of it, and when.
class ReplaySchedule {
public:
    /// Seconds that a point's replay must be left once everything else is over.
    static constexpr float LeastSeconds = 2.4f;

    ReplaySchedule(const gameplay::MatchSimulation& match, ReplayRecorder& recorder, const ReplayCast& cast)
        : _match(match), _recorder(recorder), _cast(cast), _strokes(match), _saves(match), _judge(recorder, cast) {}

    void Publish(const gameplay::MatchEventPtr& event);
    /// Seconds that the pause after the point has to be longer. Asked before `Plan`.
    float RoomFor(const gameplay::RallyEndedEvent& ended);
    /// None when the point is not shown.
    std::optional<PlannedReplay> Plan(const gameplay::RallyResult& result);
    void Clear();

    SaveWatch& Saves() { return _saves; }
    SaveJudge& Judge() { return _judge; }
    /// What became of the match's saves, one line each; for tools.
    const std::vector<std::string>& Verdicts() const { return _verdicts; }
    void Note(std::string line);

    /// A point that deserves the slowest replay.
    static bool IsBig(const gameplay::RallyResult& result, const StrokeWatch::Stroke& finish);

private:
    bool IsShown(const gameplay::RallyResult& result) const;
    SaveWatch::Choice ChooseSave(const gameplay::RallyResult& result) const;
    /// The choice, as far as there is time and nothing speaks against it.
    SaveWatch::Choice Admit(const SaveWatch::Choice& choice, const gameplay::RallyResult& result, float room);
    std::optional<ReplaySegment::Fall> FindFall() const;

    const gameplay::MatchSimulation& _match;
    ReplayRecorder& _recorder;
    const ReplayCast& _cast;
    StrokeWatch _strokes;
    SaveWatch _saves;
    SaveJudge _judge;
    std::vector<std::string> _verdicts;
    /// Of the room last asked for, the part of the scorer's gesture.
    float _gestureRoom = 0.0f;
    std::int32_t _gestureRally = -1;
};

} // namespace presentation
