/*
 * Runs the program on SDL: it owns the window, the graphics context and the loop of frames. The
 * constructor opens folders, preferences, window and sound in an order where later steps use
 * earlier ones, and the destructor clears the scene before sound and window go. `Run` repeats
 * `Frame`, which moves the clock, reads events, follows the window, lets scene and menu act, then
 * draws and shows the picture. One application at most exists at a time, and `current` points to
 * it.
 */
#include "engine/platform/Application.h"

#include <SDL.h>

#include <dlfcn.h>
#if __has_include(<malloc.h>)
#include <malloc.h>
#endif

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <map>

#include "base/Errors.h"
#include "engine/core/Log.h"
#include "engine/core/Tasks.h"
#include "engine/core/Time.h"
#include "engine/gpu/Device.h"
#include "engine/gpu/Painter.h"
#include "engine/gui/Canvas.h"
#include "engine/gui/Gui.h"
#include "engine/platform/DoubleTap.h"
#include "engine/platform/Input.h"
#include "engine/platform/Platform.h"
#include "engine/platform/Preferences.h"
#include "engine/platform/Resources.h"
#include "engine/platform/Screen.h"
#include "engine/platform/WindowMemory.h"
#include "engine/render/Quality.h"
#include "engine/scene/Scene.h"
#include "engine/sound/SoundDevice.h"
#include "engine/text/Characters.h"

namespace engine {

struct Application::State {
    LaunchOptions Options;
    std::string DataPath;
    SDL_Window* Window = nullptr;
    // Where the window lay and whether it was maximised. It is read from the preferences at the
    // start and written back by `NoteArrangement`.
    WindowMemory Arranged;
    SDL_GLContext Context = nullptr;
    Canvas Flat;
    MenuInterface* Menu = nullptr;
    // Once set, each frame moves the clock on by this many seconds, and real time no longer
    // counts.
    std::optional<double> Pushed;
    bool Quits = false;
    bool Paused = false;
    bool Focused = true;
    // The setting last given to the graphics context; -1 means that this context has had none yet.
    int VSync = -1;
    /// Pixels of the window. A phone's stays as large as its display, whatever size the picture is asked to have.
    int Width = 0, Height = 0;
    /// The device names fingers by long numbers; the program counts them.
    std::map<SDL_FingerID, int> Fingers;

    WindowPlace Place() const;
    void NoteArrangement();
    void OpenWindow();
    void CloseWindow();
    int FingerOf(const SDL_TouchFingerEvent& event);
};

namespace {

// Set as the constructor's last step, so a start that fails leaves it null.
Application* current = nullptr;

[[noreturn]] void Refuse(const char* what) {
    throw base::InvalidOperationError(std::string(what) + ": " + SDL_GetError());
}

Key KeyOf(SDL_Keycode code) {
    switch (code) {
        case SDLK_ESCAPE:
        case SDLK_AC_BACK:
            return Key::Back;
        case SDLK_RETURN:
        case SDLK_KP_ENTER:
            return Key::Enter;
        case SDLK_BACKSPACE:
            return Key::Backspace;
        case SDLK_DELETE:
            return Key::Delete;
        case SDLK_LEFT:
            return Key::Left;
        case SDLK_RIGHT:
            return Key::Right;
        case SDLK_UP:
            return Key::Up;
        case SDLK_DOWN:
            return Key::Down;
        case SDLK_HOME:
            return Key::Home;
        case SDLK_END:
            return Key::End;
        case SDLK_TAB:
            return Key::Tab;
        case SDLK_SPACE:
            return Key::Space;
        default:
            return Key::None;
    }
}

/// Held down, a key repeats itself. Whoever goes back or presses a button means it once.
bool ActsOnce(Key key) { return key == Key::Back || key == Key::Enter || key == Key::Space; }

/// The player may move the window to another display, or change its rate.
void FollowDisplay(SDL_Window* window) {
    SDL_DisplayMode mode;
    // SDL answers -1 for an unknown display, which becomes the first one. A rate of 0 means that
    // SDL does not know it; the last known rate then stays.
    if (SDL_GetCurrentDisplayMode(std::max(SDL_GetWindowDisplayIndex(window), 0), &mode) == 0 && mode.refresh_rate > 0)
        Screen::SetRefreshRate(static_cast<float>(mode.refresh_rate));
}

/// A driver without a graphics card asks for tens of megabytes for each picture. Given back every time, the system
/// would have to clear them anew.
void KeepMemory() {
#ifdef M_MMAP_THRESHOLD
    constexpr int Largest = 64 << 20;
    mallopt(M_MMAP_THRESHOLD, Largest);
    // Free memory at the top of the heap goes back to the system only when it exceeds 64 MiB.
    mallopt(M_TRIM_THRESHOLD, Largest);
    // When the heap has to grow, it takes 16 MiB more than was asked for, so that it grows less
    // often.
    mallopt(M_TOP_PAD, 16 << 20);
#endif
}

// All buttons other than left and right count as 2, the side buttons included.
int ButtonOf(std::uint8_t button) { return button == SDL_BUTTON_LEFT ? 0 : button == SDL_BUTTON_RIGHT ? 1 : 2; }

std::string LanguageTags() {
    // SDL hands over one block that the caller must free; its last entry has no language. Null,
    // when SDL knows nothing, gives an empty text. German for Germany followed by plain English
    // gives "de-DE,en".
    const std::unique_ptr<SDL_Locale, void (*)(void*)> locales(SDL_GetPreferredLocales(), SDL_free);
    std::string tags;
    for (const SDL_Locale* locale = locales.get(); locale && locale->language; ++locale) {
        tags.append(tags.empty() ? "" : ",").append(locale->language);
        if (locale->country) tags.append("-").append(locale->country);
    }
    return tags;
}

/// Without a display SDL draws unseen, which only somebody who asked for it can want.
void RequireDisplay() {
    const std::string driver = SDL_GetCurrentVideoDriver();
    if ((driver == "offscreen" || driver == "dummy") && !std::getenv("SDL_VIDEODRIVER")) {
        // This is called from the constructor of `Application`. When that throws, its destructor
        // does not run, so SDL has to be shut down here.
        SDL_Quit();
        throw base::InvalidOperationError("There is no display.");
    }
}

/// Where the driver is missing, X ends the program with a line of numbers. While this lives it does not, and SDL tries
/// the other way to the graphics card, or tells what is wrong.
class ForgivingDisplay {
public:
    ForgivingDisplay() {
        // SDL has loaded it where there is an X display.
        void* const library = ::dlopen("libX11.so.6", RTLD_LAZY | RTLD_NOLOAD);
        // Not loaded means that SDL does not use X, and there is no handler to replace.
        if (!library) return;
        // The pointer stays valid after the library is closed below: that gives back only the hold
        // taken here, while SDL keeps its own.
        _set = reinterpret_cast<Set*>(::dlsym(library, "XSetErrorHandler"));
        ::dlclose(library);
        // Xlib's own handler prints the error and ends the program. This one ignores it, so the
        // failing call returns to SDL. The former handler is kept for the destructor.
        if (_set) _before = _set([](void*, void*) { return 0; });
    }
    ~ForgivingDisplay() {
        if (_set) _set(_before);
    }
    // A copy would put the former handler back a second time, perhaps too early.
    ForgivingDisplay(const ForgivingDisplay&) = delete;
    ForgivingDisplay& operator=(const ForgivingDisplay&) = delete;

private:
    using Handler = int(void* display, void* error);
    using Set = Handler*(Handler*);

    Set* _set = nullptr;
    Handler* _before = nullptr;
};

void SetIcon(SDL_Window* window, const Picture& icon) {
    const std::unique_ptr<SDL_Surface, void (*)(SDL_Surface*)> surface(
        SDL_CreateRGBSurfaceWithFormat(0, icon.Width, icon.Height, 32, SDL_PIXELFORMAT_RGBA32), SDL_FreeSurface);
    if (!surface) return;
    const auto row = static_cast<std::size_t>(icon.Width);
    // The surface starts with its top row and the picture with its bottom one: at a height of 32,
    // row 0 receives row 31. Rows of the surface lie `pitch` bytes apart, which may be more than
    // the pixels fill, so each is copied by itself.
    for (int y = 0; y < icon.Height; ++y)
        std::copy_n(&icon.At(0, icon.Height - 1 - y), row,
                    reinterpret_cast<Color32*>(static_cast<std::byte*>(surface->pixels) + y * surface->pitch));
    SDL_SetWindowIcon(window, surface.get());
}

constexpr int LeastWidth = 270;
constexpr int LeastHeight = 480;
constexpr const char* WindowKey = "Window";

} // namespace

WindowPlace Application::State::Place() const {
    int display = 0;
    // Looks for the display that the remembered window belongs to. If SDL finds none, the first
    // display is used.
    if (const auto& left = Arranged.Place()) {
        const SDL_Rect window{left->X, left->Y, left->Width, left->Height};
        display = std::max(SDL_GetRectDisplayIndex(&window), 0);
    }
    SDL_Rect bounds;
    // Without a screen, or when its free area is unknown, the window gets the size of the options
    // and SDL centres it.
    if (Options.Headless || SDL_GetDisplayUsableBounds(display, &bounds) != 0)
        return {SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, Options.Width, Options.Height};
    const WindowPlace usable{bounds.x, bounds.y, bounds.w, bounds.h};
    // The usable area leaves out bars of the desktop. A remembered window is moved into it, as
    // displays may have changed since.
    return Arranged.Place() ? Arranged.Place()->MovedInto(usable)
                            : WindowPlace::Within(usable, Options.Width, Options.Height);
}

void Application::State::NoteArrangement() {
    WindowPlace place;
    SDL_GetWindowPosition(Window, &place.X, &place.Y);
    SDL_GetWindowSize(Window, &place.Width, &place.Height);
    // SDL does not know of a full screen that the desktop has made.
    SDL_Rect display;
    // A window that covers its display exactly counts as maximised, so that this size is not taken
    // for one that the player chose.
    const bool isFull = SDL_GetDisplayBounds(std::max(SDL_GetWindowDisplayIndex(Window), 0), &display) == 0 &&
                        place == WindowPlace{display.x, display.y, display.w, display.h};
    const bool isMaximised = isFull || (SDL_GetWindowFlags(Window) & SDL_WINDOW_MAXIMIZED) != 0;
    // Called in every frame that gets as far as `FollowWindow`, but the preferences are touched
    // only when `Look` says so.
    if (Arranged.Look(place, isMaximised, Time::Real())) Preferences::Machine().SetText(WindowKey, Arranged.Text());
}

void Application::State::OpenWindow() {
    // SDL reads these attributes when it creates the window and the context, so they must be set
    // before.
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    // The picture is made in frame buffers of our own; the window only receives it.
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
    const auto flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
    const WindowPlace place = Place();
    // Lives to the end of the function and so covers the making of both the window and the
    // context.
    const ForgivingDisplay forgiving;
    constexpr const char* NoDriver = "The graphics driver is missing, or too old for OpenGL ES 3";
    Window = SDL_CreateWindow(Options.Title.c_str(), place.X, place.Y, place.Width, place.Height,
                              static_cast<std::uint32_t>(flags));
    if (!Window) Refuse(NoDriver);
    // The desktop may have put it lower, by the height of the title bar.
    SDL_PumpEvents();
    SDL_SetWindowPosition(Window, place.X, place.Y);
    // A remembered or requested window may be smaller than the least size. The limit gives way
    // then, or SDL would enlarge the window.
    SDL_SetWindowMinimumSize(Window, std::min(LeastWidth, place.Width), std::min(LeastHeight, place.Height));
    if (Arranged.IsMaximised()) SDL_MaximizeWindow(Window);
    if (const auto icon = Options.Icon.empty() ? std::nullopt : Resources::ReadFile(Options.Icon))
        Guarded("Icon", [&] { SetIcon(Window, Picture::Decode(*icon)); });
    Context = SDL_GL_CreateContext(Window);
    if (!Context) Refuse(NoDriver);
    // The swap interval belongs to the context. Forgetting it makes the next `FollowWindow` set it
    // again on the new one.
    VSync = -1;
    // Needs the context, which SDL has made current by creating it.
    Device::Open();
    if (Platform::Current().DrawsInSoftware) KeepMemory();
}

void Application::State::CloseWindow() {
    // Painter and device close first, as graphics objects can only be released while their context
    // exists.
    Painter::Close();
    Device::Close();
    if (Context) SDL_GL_DeleteContext(Context);
    if (Window) SDL_DestroyWindow(Window);
    // Also reset because a window may fail to open again after this; the next close must not
    // destroy the old one twice.
    Context = nullptr;
    Window = nullptr;
}

int Application::State::FingerOf(const SDL_TouchFingerEvent& event) {
    if (const auto known = Fingers.find(event.fingerId); known != Fingers.end()) return known->second;
    // Takes the lowest number that is free: while 0 and 2 are down, a new finger becomes 1.
    // `ReadEvents` frees the number when the finger lifts.
    int number = 0;
    while (std::any_of(Fingers.begin(), Fingers.end(), [&](const auto& finger) { return finger.second == number; }))
        ++number;
    return Fingers[event.fingerId] = number;
}

Application::Application(const LaunchOptions& options) : _state(std::make_unique<State>()) {
    if (current) throw base::InvalidOperationError("The application runs already");
    State& state = *_state;
    state.Options = options;
    Resources::SetFolder(options.Assets.empty() ? Resources::FindFolder() : options.Assets);
    Resources::RequireShaders();
    state.DataPath = options.Data.empty() ? UserFolder() : options.Data;
    // Must come before the window, whose remembered place is read from the preferences in the next
    // step.
    Preferences::Open(state.DataPath);
    if (options.KeepsWindow) state.Arranged = WindowMemory(Preferences::Machine().Text(WindowKey).value_or(""));
    // SDL would otherwise report a touch as a mouse press too, and the mouse as a touch, and one
    // press would arrive twice.
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    // The click that brings the window to the front counts like any other.
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
    // Otherwise SDL would catch SIGINT and SIGTERM and turn them into quit events.
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
    SDL_SetHint(SDL_HINT_VIDEODRIVER, options.Headless ? "offscreen" : "");
    // The program has a `main` of its own instead of SDL's. SDL wants to be told so before it is
    // initialised.
    SDL_SetMainReady();
    if (SDL_Init(SDL_INIT_VIDEO) != 0) Refuse("There is no display");
    if (!options.Headless) RequireDisplay();
    // The destructor does not run when the constructor throws, so SDL must be shut down by hand.
    try {
        state.OpenWindow();
    } catch (...) {
        SDL_Quit();
        throw;
    }
    // The requested size goes in first. `MeasureWindow` replaces it by the real one where there is
    // a window to measure; headless, it stays.
    Screen::_width = options.Width;
    Screen::_height = options.Height;
    MeasureWindow();
    FollowDisplay(state.Window);
    if (!options.Headless) SDL_GetDisplayDPI(0, &Screen::_dpi, nullptr, nullptr);
    Platform::Current().MemoryMb = SDL_GetSystemRAM();
    Platform::Current().ReadLanguageTags = LanguageTags;

    SoundDevice::Open(options.Headless ? SoundDevice::Output::None : SoundDevice::Output::Speaker);
    Time::Start();
    current = this;
}

std::string Application::UserFolder() {
    // SDL takes an empty or a relative one at its word.
    if (const char* const data = std::getenv("XDG_DATA_HOME"); data && *data != '/') unsetenv("XDG_DATA_HOME");
    // SDL also creates the folder if it does not exist. The text belongs to the caller, hence the
    // deleter.
    const std::unique_ptr<char, void (*)(void*)> path(SDL_GetPrefPath("", "Brimvale"), SDL_free);
    if (!path) Refuse("There is no place for the user's data");
    // It ends in a slash.
    return std::filesystem::path(path.get()).parent_path();
}

Notice<>& Application::Quitting() {
    // Never destroyed, so that it is still there for static objects that refer to it while the
    // program ends.
    static auto& notice = *new Notice<>("Quitting");
    return notice;
}

Application::~Application() {
    // Comes first, while scene, sound, preferences and window are all still there for those who
    // listen.
    Quitting().Raise();
    // The scene goes before the sound device and the graphics context, on which its contents may
    // depend.
    Scene::Clear();
    SoundDevice::Close();
    Preferences::Machine().Save();
    Log::Deliver();
    _state->CloseWindow();
    SDL_Quit();
    // Stays set until here, so that `Current` still answers during all the steps above.
    current = nullptr;
}

Application& Application::Current() {
    if (!current) throw base::InvalidOperationError("The application does not run");
    return *current;
}

bool Application::Exists() { return current != nullptr; }
bool Application::IsHeadless() const { return _state->Options.Headless; }
bool Application::IsPaused() const { return _state->Paused; }
bool Application::IsFocused() const { return _state->Focused; }
const std::string& Application::DataPath() const { return _state->DataPath; }
void Application::SetUnseen(bool isUnseen) { Painter::Current()->IsUnseen = isUnseen; }
void Application::SetMenu(MenuInterface* menu) { _state->Menu = menu; }
void Application::CopyText(const std::string& text) { SDL_SetClipboardText(text.c_str()); }
void Application::ShowKeyboard(bool isShown) { isShown ? SDL_StartTextInput() : SDL_StopTextInput(); }
bool Application::OpenLink(const std::string& address) { return !IsHeadless() && SDL_OpenURL(address.c_str()) == 0; }

void Application::PushClock(double seconds) {
    _state->Pushed = seconds;
    Time::_isPushed = true;
}

void Application::SetPaused(bool paused) {
    // Several events may report the same state, so only a real change goes on to scene and sound.
    if (std::exchange(_state->Paused, paused) == paused) return;
    Scene::Paused(paused);
    SoundDevice::Suspend(paused);
    if (!paused) return;
    // Fingers and buttons may be released while the program is in the background, and that would
    // never be reported here.
    Input::Cancel();
    // A phone may end a program in the background without a further word.
    Preferences::Machine().Save();
}

void Application::SetFocused(bool focused) {
    if (std::exchange(_state->Focused, focused) != focused) Scene::Focus(focused);
    // Runs at each loss of focus, even a repeated one, for presses that end in another window are
    // not reported.
    if (!focused) Input::Cancel();
}

void Application::RenewWindow() {
    // Everything that lived in the old context is lost with it. `WindowRenewed` is raised last, so
    // that listeners can already build on the new device.
    _state->CloseWindow();
    _state->OpenWindow();
    WindowRenewed.Raise();
}

void Application::FollowWindowEvent(std::uint8_t event) {
    switch (event) {
        case SDL_WINDOWEVENT_FOCUS_GAINED:
            return SetFocused(true);
        case SDL_WINDOWEVENT_FOCUS_LOST:
            return SetFocused(false);
        // A minimised window is a phone's background. Only the window itself knows: some desktops minimise it, and then
        // tell that it is still maximised.
        case SDL_WINDOWEVENT_SHOWN:
        case SDL_WINDOWEVENT_HIDDEN:
        case SDL_WINDOWEVENT_MINIMIZED:
        case SDL_WINDOWEVENT_MAXIMIZED:
        case SDL_WINDOWEVENT_RESTORED:
            return SetPaused((SDL_GetWindowFlags(_state->Window) & (SDL_WINDOW_HIDDEN | SDL_WINDOW_MINIMIZED)) != 0);
        default:
            return;
    }
}

void Application::ReadEvents() {
    State& state = *_state;
    // Size of the picture, which need not be that of the window. Positions below are converted to
    // it.
    const Vec2 size = Screen::Size();
    int windowWidth = 1, windowHeight = 1;
    SDL_GetWindowSize(state.Window, &windowWidth, &windowHeight);
    // The window counts its own units, from the top left.
    const auto mouse = [&](int x, int y) {
        // Scales window units to the picture and turns y upward. With a window of 400 by 300 units
        // and a picture of 800 by 600, the point (100, 75) becomes (200, 450). The least size of 1
        // prevents a division by zero.
        return Vec2{static_cast<float>(x) * size.X / static_cast<float>(std::max(windowWidth, 1)),
                    size.Y - static_cast<float>(y) * size.Y / static_cast<float>(std::max(windowHeight, 1))};
    };
    using Kind = PointerEvent::Kind;
    for (SDL_Event event; SDL_PollEvent(&event);) {
        switch (event.type) {
            case SDL_QUIT:
                state.Quits = true;
                break;
            case SDL_APP_WILLENTERBACKGROUND:
                SetPaused(true);
                break;
            case SDL_APP_DIDENTERFOREGROUND:
                SetPaused(false);
                break;
            case SDL_RENDER_DEVICE_RESET:
                RenewWindow();
                break;
            case SDL_WINDOWEVENT:
                FollowWindowEvent(event.window.event);
                break;
            case SDL_MOUSEBUTTONDOWN:
            case SDL_MOUSEBUTTONUP:
                Input::PutMouse(ButtonOf(event.button.button),
                                event.type == SDL_MOUSEBUTTONDOWN ? Kind::Down : Kind::Up,
                                mouse(event.button.x, event.button.y));
                break;
            case SDL_MOUSEMOTION:
                // A move belongs to no button, and always goes in under 0.
                Input::PutMouse(0, Kind::Move, mouse(event.motion.x, event.motion.y));
                break;
            case SDL_MOUSEWHEEL:
                // The mouse may have moved in this very frame.
                Input::PutWheel(event.wheel.preciseY, mouse(event.wheel.mouseX, event.wheel.mouseY));
                break;
            case SDL_FINGERDOWN:
            case SDL_FINGERMOTION:
            case SDL_FINGERUP: {
                const int finger = state.FingerOf(event.tfinger);
                // SDL gives touches as shares of the window from 0 to 1, with y downward: an x of
                // 0.25 on a picture 1080 wide is 270.
                const Vec2 at{event.tfinger.x * size.X, size.Y - event.tfinger.y * size.Y};
                Input::PutFinger(finger,
                                 event.type == SDL_FINGERDOWN ? TouchPhase::Began
                                 : event.type == SDL_FINGERUP ? TouchPhase::Ended
                                                              : TouchPhase::Moved,
                                 at);
                // Only after the end has been reported under this number may another finger
                // receive it.
                if (event.type == SDL_FINGERUP) state.Fingers.erase(event.tfinger.fingerId);
                break;
            }
            case SDL_KEYDOWN:
                // Repeats from a held key pass for the arrows or Backspace, but not for Back,
                // Enter and Space.
                if (const Key key = KeyOf(event.key.keysym.sym);
                    key != Key::None && !(event.key.repeat && ActsOnce(key)))
                    Input::PutKey(key, (event.key.keysym.mod & KMOD_SHIFT) != 0);
                break;
            case SDL_TEXTINPUT:
                // One event may bring several characters, for instance from an input method.
                for (const char32_t character : Characters(event.text.text)) Input::PutText(character);
                break;
            default:
                break;
        }
    }
}

void Application::MeasureWindow() {
    int width = 0, height = 0;
    if (!IsHeadless()) SDL_GL_GetDrawableSize(_state->Window, &width, &height);
    // Headless, both sizes are still 0 and nothing changes. An unchanged window also leaves
    // `Screen` alone: if a phone is asked for a smaller picture, its window stays the same and the
    // requested size holds.
    if (width <= 0 || height <= 0 || (width == _state->Width && height == _state->Height)) return;
    Screen::_width = _state->Width = width;
    Screen::_height = _state->Height = height;
}

void Application::FollowWindow() {
    State& state = *_state;
    // The request is taken out as it is read, so it is carried out once.
    const int wantedWidth = std::exchange(Screen::_wantedWidth, 0), wantedHeight = Screen::_wantedHeight;
    if (wantedWidth > 0) {
        const SDL_DisplayMode mode{0, wantedWidth, wantedHeight, Screen::_wantedRate, nullptr};
        if (mode.refresh_rate > 0) SDL_SetWindowDisplayMode(state.Window, &mode);
        SDL_SetWindowSize(state.Window, wantedWidth, wantedHeight);
        Screen::_width = wantedWidth;
        Screen::_height = wantedHeight;
    }
    // A request for another size works without a display as well, so it is handled above; the rest
    // concerns a real window.
    if (state.Options.Headless) return;
    MeasureWindow();
    if (state.Options.KeepsWindow) state.NoteArrangement();
    constexpr int FramesBetweenLooks = 60;
    // Asking the display is left to every 60th frame, as its rate seldom changes.
    if (Time::Frame() % FramesBetweenLooks == 0) FollowDisplay(state.Window);
    // The interval is set only when the quality setting differs from what this context was last
    // given.
    if (const int vsync = Quality::Current().VSync; std::exchange(state.VSync, vsync) != vsync)
        SDL_GL_SetSwapInterval(vsync > 0 ? 1 : 0);
    StaysAwake ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
}

bool Application::Frame() {
    State& state = *_state;
    const double before = Time::_now;
    // With a pushed clock, time depends only on the number of frames: 60 frames of 1/60 second
    // make one second, however long they take.
    Time::_now = state.Pushed ? before + *state.Pushed : Time::Real();
    Time::_delta = static_cast<float>(Time::_now - before);
    ++Time::_frame;
    ReadEvents();
    // A paused program still reads events, or it would never learn that it is back, but nothing
    // acts or draws. The clock has moved on already, so the length of the pause does not arrive
    // later as one huge step.
    if (state.Quits || state.Paused) return !state.Quits;
    FollowWindow();
    Input::BeginFrame();
    DoubleTap::BeginFrame();
    Tasks::RunPosted();
    Log::Deliver();
    SoundDevice::Frame(Time::Delta());

    // The menu takes its events before the scene ticks and updates after the routines, so that it
    // sees what they did in this frame. `LateTick` follows both.
    if (state.Menu) Guarded("Menu events", [&] { state.Menu->HandleEvents(); });
    Scene::Tick();
    Scene::StepRoutines();
    if (state.Menu) Guarded("Menu", [&] { state.Menu->Update(); });
    Scene::LateTick();

    Painter& painter = *Painter::Current();
    // Both count the work of a single frame, so they start again from 0.
    painter.Calls = painter.Triangles = 0;
    painter.Timer.Begin();
    // The order is that of the layers: cameras first, the menu over them, the GUI on top.
    Guarded("Cameras", [&] { painter.DrawCameras(); });
    if (state.Menu) Guarded("Menu picture", [&] { painter.Draw(state.Menu->Paint()); });
    state.Flat.Clear();
    Guarded("GUI", [&] { Gui::RunPasses(state.Flat); });
    painter.Draw(state.Flat);
    painter.Timer.End();

    FrameEnded.Raise();
    // Requests to draw hold for one frame. They are cleared only after the drawing and after the
    // listeners of `FrameEnded`.
    DrawRequests().clear();
    Scene::Sweep();
    Device::Sweep();
    if (!state.Options.Headless) {
        // Given the pixels of the window, not the size of the picture, as the two may differ. A
        // headless run draws everything and leaves out just this step and the swap.
        painter.Present(state.Width, state.Height);
        SDL_GL_SwapWindow(state.Window);
    }
    return !state.Quits;
}

void Application::Run() {
    double next = Time::Real();
    while (Frame()) {
        if (IsPaused()) {
            // Sleeps until something happens, 250 ms at most. With null SDL leaves the event in
            // the queue, where `ReadEvents` finds it in the next frame.
            SDL_WaitEventTimeout(nullptr, 250);
            // The plan starts afresh, so that frames missed during the pause are not made up for.
            next = Time::Real();
            continue;
        }
        if (TargetFrameRate <= 0) continue;
        // Counts on from the planned time, not from now, so that small delays even out. After a
        // stall at most 0.1 seconds are caught up: with 10.02 planned and the clock at 10.5,
        // `next` becomes 10.4, and the following frames run without a wait until they have caught
        // up.
        next = std::max(next + 1.0 / TargetFrameRate, Time::Real() - 0.1);
        const double rest = next - Time::Real();
        // Cuts off parts of a millisecond, so 12.5 ms become 12. Waking a little early does not
        // add up, as `next` keeps the exact time.
        if (rest > 0.0) SDL_Delay(static_cast<std::uint32_t>(rest * 1000.0));
    }
}

Picture Application::Capture() { return Painter::Current()->ReadScreen(); }

} // namespace engine
