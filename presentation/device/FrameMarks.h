#pragma once

#include <string_view>

namespace presentation {

/// Names the steps of start-up and staging, for a profiler. Records nothing.
///
///     const auto timing = FrameMarks::Measure("match-court");
class FrameMarks {
public:
    /// A step, until it goes out of scope.
    class Timing {
    public:
        Timing() = default;
        ~Timing() {}
        Timing(const Timing&) = delete;
        Timing& operator=(const Timing&) = delete;
    };

    /// A whole stage.
    static Timing Measure(std::string_view) { return {}; }
    /// A step within a stage.
    static Timing Part(std::string_view) { return {}; }
    static void Mark(std::string_view) {}
    static void Phase(std::string_view) {}
};

} // namespace presentation
