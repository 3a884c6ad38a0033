#include "presentation/device/PixelGovernor.h"

#include <algorithm>

namespace presentation {
namespace {

// Seconds.
constexpr float GoodFrame = 1.0f / 32.0f, SlowFrame = 1.0f / 29.0f;
constexpr float Glance = 1.0f, Distraction = 1.0f;
constexpr float MostPatience = 160.0f;

constexpr std::size_t FewestFrames = 10;
/// With fewer the hall could not be made out, and the rest of a frame takes the time.
constexpr float FewestPixels = 100'000.0f;
/// Times as many pixels. Less would not be seen.
constexpr float LeastGrowth = 1.2f;

} // namespace

void PixelGovernor::Rest() {
    _frames.clear();
    _seconds = -Distraction;
    _easySeconds = 0.0f;
}

void PixelGovernor::Frame(float seconds, float window) {
    _seconds += seconds;
    if (_seconds <= 0.0f) return;
    _frames.push_back(seconds);
    if (_seconds < Glance || _frames.size() < FewestFrames) return;
    // Unlike the mean, it does not care about a few long frames, in which something new is made ready.
    const auto middle = _frames.begin() + static_cast<std::ptrdiff_t>(_frames.size() / 2);
    std::ranges::nth_element(_frames, middle);
    Judge(*middle, window);
    _frames.clear();
    _seconds = 0.0f;
}

/// Twice the pixels take at most twice the time. So a picture never shrinks by more than it must, and one that has
/// grown is still in time.
void PixelGovernor::Judge(float usual, float window) {
    const float drawn = std::min(_pixels, window), fitting = drawn * GoodFrame / usual;
    const bool isEasy = fitting >= drawn * LeastGrowth && drawn < window;
    _easySeconds = isEasy ? _easySeconds + _seconds : 0.0f;
    if (usual > SlowFrame) {
        // It had grown while there was little to draw.
        if (_hasGrown) _patience = std::min(2.0f * _patience, MostPatience);
        _hasGrown = false;
        _pixels = std::max(fitting, FewestPixels);
    } else if (_easySeconds >= _patience) {
        _hasGrown = true;
        _easySeconds = 0.0f;
        _pixels = fitting;
    }
}

} // namespace presentation
