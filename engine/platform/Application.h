#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "engine/core/Notice.h"
#include "engine/render/Picture.h"

namespace engine {

class Canvas;

struct LaunchOptions {
    std::string Title = "Brimvale";
    /// A picture below the assets, with its ending; empty for none.
    std::string Icon;
    /// Of the picture. A window keeps the shape, and is as large as the display allows.
    int Width = 390;
    int Height = 844;
    /// A window opens as the player left the last one.
    bool KeepsWindow = false;
    /// An offscreen picture and silent sound; everything else is the same.
    bool Headless = false;
    /// Where resources lie; empty looks for them from the program's own place.
    std::string Assets;
    /// Where the program may write; empty takes `UserFolder`.
    std::string Data;
};

/// What the menu interface does within a frame; see the frame order in `Application`.
class MenuInterface {
public:
    virtual ~MenuInterface() = default;
    /// Pointer and key events of this frame; those it marks as used reach nobody else.
    virtual void HandleEvents() = 0;
    /// Scheduled items, styles, layout.
    virtual void Update() = 0;
    /// It is the menu's own, so that a picture which has not changed costs nothing.
    virtual const Canvas& Paint() = 0;
};

/// The window and the frame. One exists at a time. A frame, in this order:
///
///     time frozen, input read · posted work · menu events · started, tick · routines · menu update · late tick ·
///     cameras · menu painted · GUI passes · end of frame · destroyed things freed
///
/// An exception that leaves a callback is logged and ends only that callback.
class Application {
public:
    /// Raises `InvalidOperationError` where there is no display, graphics card or game to show.
    explicit Application(const LaunchOptions& options = {});
    ~Application();
    Application(const Application&) = delete;
    Application& operator=(const Application&) = delete;

    static Application& Current();
    static bool Exists();
    /// The user's own, for this program; made where it is missing. Needs no application.
    static std::string UserFolder();

    /// One whole frame; false once the window was closed. While paused, it only looks for events.
    bool Frame();
    /// Frames at `TargetFrameRate` until the end.
    void Run();

    /// From now on time stands still, and each frame moves it by `seconds`: two runs then draw the same pictures.
    void PushClock(double seconds);

    /// The last frame as the player saw it.
    Picture Capture();

    /// The next frames are not looked at, and cost no drawing. Everything else happens as ever.
    void SetUnseen(bool isUnseen);

    /// Null takes it away.
    void SetMenu(MenuInterface* menu);

    /// Frames a second; 0 or less leaves it to the display.
    int TargetFrameRate = 60;
    /// Never dims or locks the device.
    bool StaysAwake = false;

    bool IsHeadless() const;
    bool IsPaused() const;
    bool IsFocused() const;
    /// As the system does it when a call comes in or another app covers ours.
    void SetPaused(bool paused);
    void SetFocused(bool focused);
    /// As when the system takes the window away and gives another: all that lay on the graphics card is lost.
    void RenewWindow();

    const std::string& DataPath() const;
    /// Opens a web page or a mail; false when nothing can.
    bool OpenLink(const std::string& address);
    void CopyText(const std::string& text);
    /// A phone's keyboard on the screen.
    void ShowKeyboard(bool isShown);

    /// After everything of a frame is drawn.
    Notice<> FrameEnded{"End of frame"};
    /// The graphics card is a new one. Everything comes back by itself but what cameras drew into textures.
    Notice<> WindowRenewed{"New window"};
    /// An application ends; its scene is still there.
    static Notice<>& Quitting();

private:
    struct State;

    void ReadEvents();
    void FollowWindowEvent(std::uint8_t event);
    void FollowWindow();
    void MeasureWindow();

    std::unique_ptr<State> _state;
};

} // namespace engine
