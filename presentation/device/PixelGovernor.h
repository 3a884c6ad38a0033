#pragma once

#include <vector>

namespace presentation {

/// Finds the largest picture that a processor draws in time, where there is no graphics card. It counts pixels: what a
/// picture costs hangs on them, whatever the size of the window.
class PixelGovernor {
public:
    /// As many as the first window has on a display of 1920 x 1080.
    static constexpr float First = 480.0f * 1038.0f;

    /// One frame's seconds, in a window of so many pixels.
    void Frame(float seconds, float window);
    /// Frames take their time for other reasons, such as loading: forgets what it saw, and looks away for a moment.
    void Rest();

    float Pixels() const { return _pixels; }

private:
    void Judge(float usual, float window);

    float _pixels = First;
    std::vector<float> _frames;
    /// That the frames took; below 0 while it looks away.
    float _seconds = 0.0f;
    /// For how long there has been time for a larger picture, and for how long there must be.
    float _easySeconds = 0.0f;
    float _patience = 3.0f;
    bool _hasGrown = false;
};

} // namespace presentation
