#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <set>

#include "engine/menu/Button.h"
#include "engine/menu/Toggle.h"
#include "engine/platform/Input.h"
#include "tests/presentation/menus/MenuStates.h"

namespace presentation {
namespace {

using app::ProfileData;
using engine::TouchPhase;
using engine::Vec2;

/// What a club has, as far as a tap can change it. What chance decides is left out.
struct Belongings {
    std::int32_t Gems, Gold;
    std::size_t Bags, Kits, Shoes, Looks, Claims;
    std::int32_t Gifts, Restarts;

    explicit Belongings(const ProfileData& club)
        : Gems(club.Gems),
          Gold(club.Credits),
          Bags(club.Bags.size()),
          Kits(club.OwnedKitIds.size()),
          Shoes(club.OwnedShoeIds.size()),
          Looks(club.OwnedLookIds.size()),
          Claims(club.RewardClaims.size()),
          Gifts(club.DailyGiftsClaimed),
          Restarts(club.CareerRuns) {}
    bool operator==(const Belongings&) const = default;
    friend void PrintTo(const Belongings& own, std::ostream* out) {
        *out << own.Gems << " gems, " << own.Gold << " gold, " << own.Bags << " bags, " << own.Kits << " kits, "
             << own.Shoes << " shoes, " << own.Looks << " looks, " << own.Gifts << " gifts";
    }
};

/// A control of a state, known by its place among all that can be pressed.
struct Control {
    const MenuState& State;
    std::size_t Index;
    std::string Name;
};

std::vector<engine::menu::Element*> ControlsOf(MenuProgram& game) {
    std::vector<engine::menu::Element*> controls;
    for (engine::menu::Element* element : game.Shell->Frame().Safe().FindAll()) {
        const bool isControl =
            dynamic_cast<engine::menu::Button*>(element) || dynamic_cast<engine::menu::Toggle*>(element);
        if (isControl && MenuHand::IsShown(*element) && element->IsEnabledInTree()) controls.push_back(element);
    }
    return controls;
}

/// The name, without what tells one row of a list from the next that looks the same.
std::string KindOf(const engine::menu::Element& control, std::size_t index) {
    static constexpr std::string_view Lists[]{"fixture-", "kit-", "shoe-", "look-", "language-", "identity-", "music-"};
    const std::string& name = control.Name();
    if (name.empty()) return "control " + std::to_string(index);
    for (const std::string_view list : Lists) {
        if (!name.starts_with(list) || name.starts_with("kit-preview") || name == "identity-save") continue;
        std::string kind(list);
        for (const std::string& mark : control.Classes()) kind += "." + mark;
        return kind;
    }
    return name;
}

/// The program with the control's screen, and a finger over the control.
struct Trial {
    MenuProgram Game;
    Vec2 Place;
    ProfileData Before;

    explicit Trial(const Control& control) : Game(control.State.Club, control.State.Options()) {
        control.State.Reach(Game);
        Place = Game.Hand.Reach(*ControlsOf(Game).at(control.Index));
        Game.Frames(2);
        Before = Game.Saved();
    }

    bool HasSaved() { return Game.Saved().Revision != Before.Revision; }
    Belongings After() {
        Game.Frames(5);
        return Belongings(Game.Saved());
    }
    void TapTwiceInAFrame() const {
        const Vec2 pixels = engine::FlippedY(Place * Game.Shell->Frame().Panel().Scale(), engine::Screen::Size().Y);
        for (int tap = 0; tap < 2; ++tap)
            for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended})
                engine::Input::PutFinger(0, phase, pixels);
        engine::Application::Current().Frame();
        engine::Application::Current().Frame();
    }
};

/// Whatever a tap buys, takes or gives up happens once, however the finger trembles and the disk fails.
class EverySave : public testing::TestWithParam<std::string> {
protected:
    std::vector<Control> Controls() {
        std::vector<Control> controls;
        std::set<std::string> known;
        for (const MenuState& state : MenuState::All()) {
            // The settings of a paused match are those of the menus.
            if (state.Family() != GetParam() || state.Name == "match/settings") continue;
            MenuProgram game(state.Club, state.Options());
            state.Reach(game);
            if (game.Shell->IsLoading() || !game.Shell->IsInitialized()) continue;
            if (!game.Session().IsReady() || game.Session().SaveBlocked()) continue;
            const auto all = ControlsOf(game);
            for (std::size_t i = 0; i < all.size(); ++i) {
                // The bars are the same everywhere.
                if (GetParam() != "home" && (all[i]->FindAbove("#top-bar") || all[i]->FindAbove("#menu-tabs")))
                    continue;
                const std::string name = KindOf(*all[i], i);
                if (known.insert(name).second) controls.push_back({state, i, name});
            }
        }
        return controls;
    }
};

/// What the club has after a deed; nothing when it saved nothing.
std::optional<Belongings> AfterDeed(const Control& control, const std::function<void(Trial&)>& deed) {
    Trial trial(control);
    deed(trial);
    if (!trial.HasSaved()) return std::nullopt;
    return trial.After();
}

void TapOnce(Trial& trial) { trial.Game.Hand.TapAt(trial.Place); }
void TapWithAFullDisk(Trial& trial) {
    trial.Game.BreakDisk();
    for (int tap = 0; tap < 3; ++tap) TapOnce(trial);
    EXPECT_FALSE(trial.HasSaved());
    trial.Game.Hand.Tap("retry-save");
    trial.Game.RepairDisk();
    trial.Game.Hand.Tap("retry-save");
    EXPECT_FALSE(trial.Game.Hand.Sees("retry-save"));
}

TEST_P(EverySave, HappensOnceHoweverOftenItIsTappedAndWhateverTheDiskDoes) {
    for (const Control& control : Controls()) {
        SCOPED_TRACE(std::string(control.State.Name) + " " + control.Name);
        try {
            const auto wanted = AfterDeed(control, TapOnce);
            if (!wanted) continue;
            EXPECT_EQ(AfterDeed(control, &Trial::TapTwiceInAFrame), wanted) << "two taps in a frame";
            EXPECT_EQ(AfterDeed(control, TapWithAFullDisk), wanted) << "a full disk";
        } catch (const std::exception& trouble) {
            ADD_FAILURE() << trouble.what();
        }
    }
}

INSTANTIATE_TEST_SUITE_P(Of, EverySave, testing::ValuesIn(MenuState::Families()), MenuState::TestName);

} // namespace
} // namespace presentation
