#pragma once

#include <array>
#include <cstddef>
#include <limits>
#include <optional>
#include <span>
#include <string_view>

namespace presentation {

/// Judges in windows of two seconds whether a match keeps its frame rate, and knows the rates that a display can show
/// evenly. Times are seconds; a main or GPU time of 0 is unknown.
class FrameRateStep {
public:
    static constexpr float Settle = 5.0f;
    /// While shaders are still being made ready.
    static constexpr float ColdSettle = 45.0f;
    /// Steps that later launches begin with at most.
    static constexpr int MaxRemembered = 2;

    explicit FrameRateStep(int fps);

    int Fps() const { return _fps; }
    double Refresh = 60.0;
    /// A lower rate has been asked for, and waits for a dead ball.
    bool Pending() const { return _pending; }

    bool Counting(float now) const { return !_pending && now >= _countFrom; }
    /// One frame. True when it ends a window that asks for a lower rate.
    bool Frame(float seconds, float mainSeconds, float gpuSeconds, float now);

    /// There is a lower rate that divides the refresh rate.
    bool CanStep() const;
    /// Takes the lower rate and returns it.
    int Take(double refresh, float now);
    void Retarget(int fps, float now);
    /// Forgets the open window, and waits a little.
    void Resume(float now);
    void Restart(float now, float settle = Settle);

    /// Why the last one was asked for: late frames (0..1) and medians in milliseconds.
    struct Reason {
        float LateShare = 0.0f;
        float MainMs = 0.0f;
        float GpuMs = 0.0f;
    };
    const Reason& LastReason() const { return _reason; }
    int JudgedWindows() const { return _judged; }
    /// Those whose main and GPU times are both known, and the means of their medians.
    int TimedWindows() const { return _timed; }
    float MeanMainMs() const { return MeanMs(_mainSum); }
    float MeanGpuMs() const { return MeanMs(_gpuSum); }

    // ---- Rates
    /// The highest rate up to `cap` that divides the display's refresh rate (hertz); 30 when there is none.
    static int Paced(double refresh, int cap);
    /// The next lower rate.
    static int Below(int fps, double refresh);
    static bool Divides(double refresh, int fps);
    static bool Halves(int fps, double refresh);
    /// The rate some steps down.
    static int After(int fps, int steps, double refresh);

    // ---- What is remembered
    static int ToRemember(int steps);
    static int StartSteps(int remembered, int thisLaunch);
    /// The most steps that give a higher rate than `fps`.
    static std::optional<int> UpSteps(int baseFps, int steps, int fps, double refresh);
    static int Relaxed(int steps, int timedWindows, float meanMainMs, float meanGpuMs, int upFps);

    /// How a match went.
    struct Match {
        int StepsAtBegin = 0;
        int Steps = 0;
        bool Pending = false;
        int Remembered = 0;
        int LaunchSteps = 0;
        int TimedWindows = 0;
        int Fps = 0;
        std::optional<int> UpSteps;
        float MeanMainMs = 0.0f;
        float MeanGpuMs = 0.0f;
        int UpFps = 0;
        /// Saving power, or hot.
        bool Throttled = false;
    };
    struct MatchEnd {
        /// Steps to store, if any.
        std::optional<int> Write;
        /// For the rest of this launch.
        int LaunchSteps = 0;
        bool GaveBack = false;
    };
    static MatchEnd AfterMatch(const Match& match);

    /// 0 for none. Changes their order.
    static float Median(std::span<float> values);
    /// Anything but "false" and "0".
    static bool SwitchOn(std::string_view text);

private:
    static constexpr float Never = -std::numeric_limits<float>::infinity();

    class Samples {
    public:
        void Add(float value) {
            if (value > 0.0f && _count < _values.size()) _values[_count++] = value;
        }
        float Median() { return FrameRateStep::Median(std::span(_values).first(_count)); }
        void Clear() { _count = 0; }

    private:
        std::array<float, 1024> _values;
        std::size_t _count = 0;
    };

    float MeanMs(float sum) const { return _timed > 0 ? sum / static_cast<float>(_timed) * 1000.0f : 0.0f; }
    void ClearWindow();
    void ForgetJudged();
    bool Judge(float now);

    int _fps;
    bool _pending = false;
    Reason _reason;
    int _judged = 0;
    int _timed = 0;
    float _mainSum = 0.0f;
    float _gpuSum = 0.0f;

    Samples _main, _gpu;
    int _frames = 0;
    int _late = 0;
    int _lateInARow = 0;
    float _windowFrom = Never;
    float _countFrom = Never;
};

} // namespace presentation
