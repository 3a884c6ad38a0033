#pragma once

#include <cstdint>
#include <optional>
#include <vector>

namespace gameplay {

struct ClockCheckpoint;

/// Turns the real time of frames into fixed steps of the match, and the real moment of a touch back into match time.
class GameplayClock {
public:
    static constexpr float FixedStep = 1.0f / 60.0f;
    /// Match times nearer to each other than this differ by rounding alone.
    static constexpr float TimeSlack = 0.00001f;
    /// How much history, in real seconds, a checkpoint keeps.
    static constexpr double CheckpointHistorySeconds = 2.0;

    /// A frame that asks for more steps than this stops the clock instead of being caught up.
    std::int32_t MaxStepsPerAdvance = 8;

    /// How many steps the owner must run now, each ended by `CompleteStep`. Call it once a frame.
    int Advance(float realDeltaSeconds);
    /// The real seconds that one `Advance` can take at the present time scale.
    float LongestFrame() const;
    void CompleteStep() { ++_tick; }
    /// After `CompleteStep` of a step that no `Advance` asked for, so that it takes real time too.
    void AccrueDirectStepRealTime();

    void Pause();
    void Resume();
    bool IsPaused() const { return _isPaused; }
    /// How often a far too long frame paused the clock.
    std::int32_t StallCount() const { return _stallCount; }

    /// Match seconds per real second, kept within 0.25..1.
    float TimeScale() const { return _timeScale; }
    void SetTimeScale(float scale);
    float RealSecondsFor(float simSeconds) const { return simSeconds / _timeScale; }

    /// Completed steps.
    std::int64_t Tick() const { return _tick; }
    float SimTime() const { return static_cast<float>(_tick) * FixedStep; }
    float StepEndSimTime() const;
    float TimeAfter(float duration) const;
    static float AddTime(float time, float duration) { return time + duration; }
    static float RoundTime(double time) { return static_cast<float>(time); }

    /// All real seconds handed to the clock: the axis on which commands are stamped.
    double RealTimeElapsed() const { return _realTimeElapsed; }
    /// Real seconds during which the match ran.
    double ActiveRealTimeElapsed() const { return _activeRealTimeElapsed; }
    /// The match time of a real moment; none for one in the future, in a pause or too long ago.
    std::optional<float> TryMapTimestamp(double timestamp) const;

    /// For drawing: how far the match has come from the last state but one to the last, 0..1.
    float StepAlpha() const;
    /// The moment that is drawn, and how far it lies behind `SimTime`.
    float PresentationTime() const;
    float PresentationLag() const { return (1.0f - StepAlpha()) * FixedStep; }

    ClockCheckpoint CaptureCheckpoint() const;
    void RestoreCheckpoint(const ClockCheckpoint& checkpoint);

private:
    /// A stretch of real time, the match time at its start and the scale at which it ran; 0 is a pause.
    struct Interval {
        double RealStart;
        double RealEnd;
        float SimStart;
        float Scale;
    };

    void Record(float delta, float simStart, float scale);

    float _accumulator = 0.0f;
    float _timeScale = 1.0f;
    std::vector<Interval> _history;
    std::int64_t _tick = 0;
    bool _isPaused = false;
    double _realTimeElapsed = 0.0;
    double _activeRealTimeElapsed = 0.0;
    std::int32_t _stallCount = 0;
    // What is drawn holds still in a pause, and does not jump back when it ends.
    float _frozenAlpha = 0.0f;
    float _resumeFloorAlpha = 0.0f;
    std::int64_t _resumeFloorTick = -1;
};

} // namespace gameplay
