#include <gtest/gtest.h>

#include <set>

#include "app/profile/save/JsonProfileCodec.h"
#include "base/Identifier.h"
#include "engine/menu/Button.h"
#include "engine/menu/Slider.h"
#include "engine/menu/Toggle.h"
#include "tests/presentation/menus/MenuStates.h"
#include "tools/harness/AtOnce.h"

namespace presentation {
namespace {

using engine::Vec2;
using engine::menu::Element;

/// The same identifiers in every run, so that chance does the same too.
struct CountedIdentifiers final : base::IdentifierSource {
    int Given = 0;
    const StandIn Counting{*this};

    std::string Next() override {
        const std::string number = std::to_string(++Given);
        return std::string(32 - number.size(), '0') + number;
    }
};

/// A state of the menus that is reached again and again, and each time one of its controls is tapped.
class TappedState {
public:
    explicit TappedState(const MenuState& state) : _state(state), _game(state.Club, state.Options()) {}

    /// Marks of all controls, in their order.
    std::vector<std::string> Controls(const MenuDevice& device) {
        std::vector<std::string> names;
        for (const Element* control : Reach(device)) {
            names.push_back(control->Name());
            for (const std::string& mark : control->Classes()) names.back() += "." + mark;
        }
        return names;
    }
    void Reach(const MenuDevice& device, std::size_t control) { _control = Reach(device).at(control); }

    bool IsSwitch() const { return dynamic_cast<engine::menu::Toggle*>(_control); }
    bool IsInMatch() const { return _game.Session().Runner(); }
    /// The bars are the same everywhere.
    bool IsInBar() const { return _control->FindAbove("#top-bar") || _control->FindAbove("#menu-tabs"); }
    /// Taps at one place, a hasty, a usual and a slow double tap apart. As much time passes with fewer taps. True when
    /// those after the first have written to the save file.
    bool Tap(int taps) {
        const Vec2 place = PlaceOnControl();
        std::string first;
        for (const int frames : {7, 12, 18, 24}) {
            taps-- > 0 ? _game.Hand.TapAt(place) : _game.Frames(TapFrames);
            _game.Frames(frames - TapFrames);
            if (first.empty()) first = File();
        }
        return File() != first;
    }
    /// What the save file holds, but for how often it was written.
    std::string Club() {
        app::ProfileData club = _game.Saved();
        club.Revision = 0;
        return app::JsonProfileCodec().Serialize(club);
    }

private:
    /// Of `MenuHand::TapAt`.
    static constexpr int TapFrames = 4;

    std::vector<Element*> Reach(const MenuDevice& device) {
        _identifiers.Given = 0;
        _game.MoveTo(device);
        _game.Clock = Calendar();
        _game.Disk.Contents = _save;
        _game.Restart();
        _state.Reach(_game);
        std::vector<Element*> controls;
        if (!_game.Shell->IsLoading()) controls = _game.Shell->Frame().Safe().FindAll();
        std::erase_if(controls, [](const Element* element) { return !IsControl(*element); });
        return controls;
    }
    const std::string& File() { return _game.Disk.Contents[_game.SaveName]; }
    static bool IsControl(const Element& element) {
        using namespace engine::menu;
        const bool isOne = dynamic_cast<const Button*>(&element) || dynamic_cast<const Toggle*>(&element) ||
                           dynamic_cast<const Slider*>(&element);
        return isOne && MenuHand::IsShown(element) && element.IsEnabledInTree();
    }
    /// Nobody scrolls for a better view of what he sees already. Low, where a tile shows its price once it was tapped.
    Vec2 PlaceOnControl() const {
        const engine::Rect box = _control->WorldBox();
        for (const float down : {0.8f, 0.5f, 0.2f}) {
            const Vec2 place = box.Position() + Vec2{0.5f * box.Width, down * box.Height};
            const Element* met = _game.Shell->Frame().Panel().Pick(place);
            if (met && _control->Contains(*met)) return place;
        }
        return _game.Hand.Reach(*_control);
    }

    const MenuState& _state;
    MenuProgram _game;
    const std::map<std::string, std::string> _save = _game.Disk.Contents;
    CountedIdentifiers _identifiers;
    Element* _control = nullptr;
};

class DoubleTaps : public testing::TestWithParam<std::string> {
    AtOnce _work;
};

/// Whatever lies under the finger by then, a hasty tap buys, gives up and skips nothing. Only switches are meant to be
/// tapped in a row.
TEST_P(DoubleTaps, LeaveTheClubAsOneTapDoes) {
    // Bars, and ways into a match, which takes long to build.
    std::set<std::string> known;
    for (const MenuState& state : MenuState::All()) {
        // The settings of a paused match are those of the menus.
        if (state.Family() != GetParam() || state.Name == "match/settings") continue;
        TappedState menu(state);
        for (const MenuDevice& device : {MenuDevice::Phone, MenuDevice::Small, MenuDevice::Tablet}) {
            const std::vector<std::string> names = menu.Controls(device);
            for (std::size_t i = 0; i < names.size(); ++i) {
                const std::string& name = names[i];
                if (known.contains(name)) continue;
                menu.Reach(device, i);
                SCOPED_TRACE(std::string(state.Name) + " on a " + std::string(device.Name) + ": " + name);
                if (menu.IsInBar()) known.insert(name);
                if (menu.IsSwitch()) {
                    const std::string before = menu.Club();
                    menu.Tap(4);
                    EXPECT_EQ(menu.Club(), before) << "it has missed a tap";
                    continue;
                }
                const bool wasInMatch = menu.IsInMatch(), hasChanged = menu.Tap(4);
                if (!wasInMatch && menu.IsInMatch()) known.insert(name);
                if (!hasChanged) continue;
                const std::string after = menu.Club();
                menu.Reach(device, i);
                menu.Tap(1);
                EXPECT_EQ(after, menu.Club());
            }
        }
    }
}

INSTANTIATE_TEST_SUITE_P(Of, DoubleTaps, testing::ValuesIn(MenuState::Families()), MenuState::TestName);

} // namespace
} // namespace presentation
