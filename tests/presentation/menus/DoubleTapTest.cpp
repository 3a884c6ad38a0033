#include <gtest/gtest.h>

#include <set>

#include "app/economy/BagRules.h"
#include "app/profile/save/JsonProfileCodec.h"
#include "base/Identifier.h"
#include "engine/menu/Button.h"
#include "engine/menu/Slider.h"
#include "engine/menu/Toggle.h"
#include "engine/platform/DoubleTap.h"
#include "engine/platform/Input.h"
#include "engine/platform/Screen.h"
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
    bool IsInMatch() const { return _game.Shell->IsInitialized() && _game.Session().Runner(); }
    /// The bars are the same everywhere.
    bool IsInBar() const { return _control->FindAbove("#top-bar") || _control->FindAbove("#menu-tabs"); }
    /// Taps at one place, a hasty, a usual and a slow double tap apart, and then on and on. As much time passes with
    /// fewer taps. True when those after the first have written to the save file.
    bool Tap(int taps) {
        const Vec2 place = PlaceOnControl();
        std::string first;
        for (const int frames : {7, 12, 18, 21, 21, 21, 21, 21, 21, 24}) {
            taps-- > 0 ? _game.Hand.TapAt(place) : _game.Frames(TapFrames);
            _game.Frames(frames - TapFrames);
            if (first.empty()) first = File();
        }
        return File() != first;
    }
    /// But for how often it was saved.
    std::string Club() const {
        app::ProfileData club = _game.Club();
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
        _game.Services.Cloud.clear();
        _game.Restart();
        _state.Reach(_game);
        while (engine::DoubleTap::IsForGone()) _game.Frames(1);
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
                    menu.Tap(10);
                    EXPECT_EQ(menu.Club(), before) << "it has missed a tap";
                    continue;
                }
                const bool wasInMatch = menu.IsInMatch(), hasChanged = menu.Tap(10);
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

TEST(CardsThatAreLeafedThrough, PutNoPriceUnderTheFinger) {
    MenuProgram game([](app::ProfileData& club) {
        club.Credits = 9000;
        club.Cards = {{"player-4", 3, 60}};
    });
    game.Shell->OpenSheet("Card", "player-3");
    game.Settle();
    const Vec2 place = game.Hand.Reach("next-card");
    for (int card = 4; card < 4 + 7; ++card) {
        game.Hand.TapAt(place);
        game.Frames(14);
        EXPECT_EQ(game.Shell->Navigation.Overlay, "Sheet:Card:player-" + std::to_string(card % 7));
    }
    EXPECT_EQ(game.Saved().Credits, 9000);
}

/// A finger on the menus of a slow phone, which shows twenty pictures a second.
struct HonestFinger : testing::Test {
    MenuProgram Game{[](app::ProfileData& club) { app::BagRules::Grant(club, app::BagType::Medium, {}, 7, {}); }};

    HonestFinger() {
        Game.Program.App.PushClock(1.0 / 20.0);
        Game.Settle();
    }
    void Finger(engine::TouchPhase phase, Vec2 place) {
        const Vec2 pixels = place * Game.Shell->Frame().Panel().Scale();
        engine::Input::PutFinger(0, phase, engine::FlippedY(pixels, engine::Screen::Size().Y));
        Game.Frames(1);
    }
    void Tap(std::string_view control) {
        const Vec2 place = Game.Hand.Reach(control);
        Finger(engine::TouchPhase::Began, place);
        Finger(engine::TouchPhase::Ended, place);
    }
};

TEST_F(HonestFinger, TapsOneTabRightAfterAnother) {
    using enum app::AppDestination;
    const std::pair<const char*, app::AppDestination> tabs[]{
        {"tab-Club", Club}, {"tab-Store", Store}, {"tab-Play", Home}, {"tab-Store", Store}};
    for (const auto& [tab, destination] : tabs) {
        Tap(tab);
        EXPECT_EQ(Game.Session().Destination(), destination) << tab;
    }
}

/// Each of these screens builds itself anew when so much time has passed.
TEST_F(HonestFinger, IsNotRobbedOfItsTapByTheClock) {
    const std::string bag = "bag-slot-" + Game.Saved().Bags.at(0).Id;
    struct Case {
        std::vector<std::string> Way;
        std::chrono::seconds Passes;
        const char* Control;
    };
    const Case cases[]{{{}, std::chrono::hours(24), "open-record"},
                       {{"tab-Store"}, std::chrono::hours(24), "store-bag-odds-King"},
                       {{"tab-Play", bag, "start-unlock"}, std::chrono::minutes(8), "sheet-close"}};
    for (const Case& row : cases) {
        for (const std::string& control : row.Way) Game.Hand.Tap(control);
        Game.Settle();
        const std::string before = Game.Shell->Navigation.Overlay;
        const Vec2 place = Game.Hand.Reach(row.Control);
        Finger(engine::TouchPhase::Began, place);
        Game.Clock.Pass(row.Passes);
        Game.Frames(30);
        Finger(engine::TouchPhase::Ended, place);
        EXPECT_NE(Game.Shell->Navigation.Overlay, before) << row.Control;
        Game.Settle();
        if (Game.Hand.Sees("sheet-close")) Game.Hand.Tap("sheet-close");
    }
}

INSTANTIATE_TEST_SUITE_P(Of, DoubleTaps, testing::ValuesIn(MenuState::Families()), MenuState::TestName);

} // namespace
} // namespace presentation
