#pragma once

#include <array>
#include <cstddef>
#include <cstdint>

namespace engine {

/// Measures how long the graphics card draws each frame, where the driver offers that. The first question starts it.
class GpuTimer {
public:
    void Begin();
    void End();
    /// Milliseconds of the latest frame that is known; 0 without any.
    float Milliseconds();

private:
    void Read();

    /// The card runs some frames behind.
    std::array<std::uint32_t, 4> _queries{};
    std::size_t _begun = 0;
    std::size_t _read = 0;
    bool _isWanted = false;
    bool _isOpen = false;
    float _milliseconds = 0.0f;
};

} // namespace engine
