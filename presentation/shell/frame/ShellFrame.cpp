/*
 * Holds the layers that all menu screens share and decides when input may reach them. The
 * constructor stacks picture, edge bands and safe area under the root and puts a gate before the
 * safe area's presses, clicks and wheel. A rebuild shuts the gate through `Disarm`; `Tick` opens
 * it in a later frame without a finger, or a fresh press opens it through `Arm`. `Tick` also
 * compares the screen with the size fitted last and lays out the margins anew when it has changed.
 */
#include "presentation/shell/frame/ShellFrame.h"

#include <algorithm>

#include "base/Numbers.h"
#include "engine/core/Time.h"
#include "engine/menu/Image.h"
#include "engine/menu/ScrollView.h"
#include "engine/platform/DoubleTap.h"
#include "engine/platform/Screen.h"
#include "presentation/hud/MatchHud.h"
#include "presentation/hud/rules/CourtHudLayout.h"
#include "presentation/services/platform/PlatformServices.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/backdrop/BackdropTurn.h"
#include "presentation/widgets/MenuStyles.h"

namespace presentation {

using engine::Screen;
using engine::menu::Auto;
using engine::menu::EventKind;
using engine::menu::Percent;
using engine::menu::ScrollView;
using engine::menu::Style;

namespace {

constexpr engine::Vec2 Reference{390.0f, 844.0f};
constexpr float LargestTextScale = 1.15f;
/// Of a window's height, where it is wider than high: the menus are made to be read from top to bottom.
constexpr float WidestShare = 0.7f;

// A square window counts as wide.
bool IsWide(engine::Vec2 screen) { return screen.X >= screen.Y; }

// In a wide window the menus get a centred column, and only the height still follows the safe
// area. At 1600 by 900 the column is 0.7 * 900 = 630 wide and begins at 485.
engine::Rect Upright(const engine::Rect& safe, engine::Vec2 screen) {
    const float width = WidestShare * screen.Y;
    return IsWide(screen) ? engine::Rect{0.5f * (screen.X - width), safe.Y, width, safe.Height} : safe;
}

// Touches that have ended or been cancelled can still be listed, so the phase decides and not the
// length of the list.
bool IsTouched() {
    return engine::Input::MouseHeld() || std::ranges::any_of(engine::Input::Touches(), [](const engine::Touch& touch) {
               return touch.Phase != engine::TouchPhase::Ended && touch.Phase != engine::TouchPhase::Cancelled;
           });
}

} // namespace

ShellFrame::ShellFrame(ApplicationShell& shell) : _shell(shell) {
    MenuStyles::AddTo(Root().AddClass("application"));
    _picture = Hold(Root().Add<engine::menu::Image>("#menu-picture"));
    _picture->Cover().SetPickable(false).SetShown(false);
    _top = Hold(Root().Add("#edge-top").Cover().SetPickable(false).Set(&Style::Bottom, Auto));
    _bottom = Hold(Root().Add("#edge-bottom").Cover().SetPickable(false).Set(&Style::Top, Auto));
    _safe = Hold(Root().Add("#safe-area.safe-area").Cover());

    // A press may open the gate for itself: it is offered to `Arm` first and judged afterwards.
    // Clicks and the wheel never open it.
    const auto refuse = [this](engine::menu::Event& event) {
        if (event.Kind == EventKind::PointerDown) Arm(event);
        if (!_isArmed) event.Stop();
    };
    for (const EventKind kind : {EventKind::PointerDown, EventKind::Click, EventKind::Wheel})
        _safe->Intercept(kind, refuse);
    Root().On(EventKind::Key, [this](engine::menu::Event& event) {
        if (event.Pressed == engine::Key::Back) GoBack();
    });
    // The mouse may also be beside the column of the menus.
    Root().On(EventKind::Wheel, [this](engine::menu::Event& event) { RollPage(event.Wheel); });
    ApplyTextScale();
    ApplySafeArea(Screen::SafeArea(), Screen::Size());
}
ShellFrame::~ShellFrame() = default;

void ShellFrame::Tick() {
    if (Screen::Size() != _fittedScreen || !(Screen::SafeArea() == _fittedSafe))
        ApplySafeArea(Screen::SafeArea(), Screen::Size());
    // This is the usual way to arm. A finger that stays down through a rebuild keeps the gate shut
    // until it is lifted.
    if (MayArm() && !IsTouched()) _isArmed = true;
}

void ShellFrame::Arm(const engine::menu::Event& press) {
    // Of two taps that waited for a long frame, the second was made before the first had shown anything.
    const bool isSecond = engine::DoubleTap::IsSecond(press.Position * _panel.Scale());
    if (MayArm() && !isSecond) _isArmed = true;
}

// The comparison is strict: after `Disarm` in frame 100, frame 101 is the first that may arm.
// Otherwise the rest of the frame that rebuilt the screen could reach the new one.
bool ShellFrame::MayArm() const { return _disarmedFrame < engine::Time::Frame() && !engine::DoubleTap::IsForGone(); }

void ShellFrame::GoBack() {
    // Back does not ask whether input is armed, so a resting finger does not block it. It is only
    // refused in the frame of a rebuild, where the same press would act on the new screen too.
    if (!_safe->IsEnabled() || _disarmedFrame == engine::Time::Frame()) return;
    // It builds the screen anew, and the action goes with the old one.
    if (const Action action = _backAction) action();
}

void ShellFrame::RollPage(float notches) {
    // Only the first list that fits is moved. Lists under a sheet are disabled by
    // `ShellBlocks::Sheet` and are passed over here.
    for (ScrollView* list : _safe->FindAll<ScrollView>()) {
        if (list->Axis() != engine::menu::Axis::Vertical || !list->IsEnabledInTree()) continue;
        list->Roll(notches);
        return;
    }
}

void ShellFrame::SetTurningArea(const Element& area) {
    if (!_turn) _turn = std::make_unique<BackdropTurn>(_shell);
    _turn->SetStage(area);
}

void ShellFrame::NoteGestureEnd() { _gestureEnded = engine::Time::Frame(); }
std::int64_t ShellFrame::FramesSinceGesture() const { return engine::Time::Frame() - _gestureEnded; }

bool ShellFrame::IsInUse() const { return IsTouched(); }

void ShellFrame::Disarm() {
    // Both lines are needed: the flag shuts the gate, and the frame number keeps it from opening
    // again in this same frame.
    _isArmed = false;
    _disarmedFrame = engine::Time::Frame();
}

void ShellFrame::ApplySafeArea(const engine::Rect& given, engine::Vec2 screen) {
    // The sizes are divisors below. Nothing is stored on this way out, so `Tick` tries again until
    // the screen has a size.
    if (screen.X <= 0.0f || screen.Y <= 0.0f) return;
    const engine::Rect safe = Upright(given, screen);
    const bool isTablet = IsWide(screen) || CourtHudLayout::IsTablet(screen.X, screen.Y);
    _panel.Match = isTablet ? 1.0f : 0.5f;
    Root().SetClass("tablet", isTablet).SetClass("wide", IsWide(screen));

    // `safe` counts from the bottom, so the upper margin is what remains above `YMax`. On a screen
    // 2000 high with a safe area from 60 to 1900, the top gets 5 percent and the bottom 3.
    const auto top = Percent((screen.Y - safe.YMax()) * 100.0f / screen.Y);
    const auto bottom = Percent(safe.Y * 100.0f / screen.Y);
    _top->Set(&Style::Height, top);
    _bottom->Set(&Style::Height, bottom);
    _safe->Set(&Style::Top, top).Set(&Style::Bottom, bottom);
    // What dims the hall dims all of it; only the controls keep to their column.
    _safe->Set(&Style::PaddingLeft, Percent(safe.X * 100.0f / screen.X));
    _safe->Set(&Style::PaddingRight, Percent((screen.X - safe.XMax()) * 100.0f / screen.X));
    // What is kept is the area as given, not the column made from it. `Tick` compares it with the
    // device's own value and would fit a wide window anew in every frame otherwise.
    _fittedSafe = given;
    _fittedScreen = screen;

    // What the fingers were doing no longer fits; a countdown goes on.
    const MatchRunner* runner = _shell.IsInitialized() ? _shell.Session().Runner() : nullptr;
    // The constructor comes through here as well, so the shell is asked whether it is initialized
    // before its session is touched.
    if (MatchHud* hud = runner ? runner->Hud() : nullptr) hud->CancelCameraCaptures();
}

void ShellFrame::ApplyTextScale() {
    // A smaller reference makes everything larger. At the limit of 1.15 it becomes 339 by 734; a
    // device scale of 2 is held to that, and one below 1 changes nothing.
    const float scale = base::Clamp(PlatformServices::Current().TextScale(), 1.0f, LargestTextScale);
    _panel.Reference = {base::RoundHalfEven(Reference.X / scale), base::RoundHalfEven(Reference.Y / scale)};
}

void ShellFrame::ShowMenuPicture(const std::shared_ptr<engine::Texture>& picture) {
    if (picture == _shownPicture) return;
    _shownPicture = picture;
    _picture->SetPicture(picture);
    _picture->SetShown(picture != nullptr);
}

void ShellFrame::SetShown(bool isShown) {
    _isShown = isShown;
    _safe->SetShown(isShown);
    // With the root no longer pickable, it does not catch the touches meant for the match.
    Root().SetPickable(isShown);
}

} // namespace presentation
