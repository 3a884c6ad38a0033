#pragma once

namespace presentation {

/// The match display, as far as the camera must know it.
class ICameraUser {
public:
    virtual ~ICameraUser() = default;

    /// The player is about to aim in the picture.
    virtual bool NeedsStableCamera() const = 0;
    /// The player draws on the screen.
    virtual bool IsDragging() const = 0;
    /// The picture is about to change its shape: gestures that were begun in it mean nothing any more.
    virtual void CancelCameraCaptures() = 0;
};

} // namespace presentation
