#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cstdlib>
#include <map>
#include <set>

#include "engine/core/Log.h"
#include "presentation/shell/LayoutGuard.h"
#include "presentation/text/Loc.h"
#include "presentation/text/PhoneLanguages.h"
#include "presentation/widgets/NavigationPaint.h"
#include "tests/presentation/menus/MenuStates.h"
#include "tools/harness/AtOnce.h"
#include "tools/menus/hand/ScreenFaults.h"

namespace presentation {
namespace {

/// All states of a family. Nothing may be logged as an error.
class EveryScreen : public testing::TestWithParam<std::string> {
protected:
    ~EveryScreen() override { Loc::Use("en"); }

    static std::vector<const MenuState*> States() {
        const char* const wanted = std::getenv("BRIMVALE_STATE");
        std::vector<const MenuState*> states;
        for (const MenuState& state : MenuState::All())
            if (state.Family() == GetParam() && (!wanted || state.Name == wanted)) states.push_back(&state);
        return states;
    }

private:
    AtOnce _work;
    base::Subscription _listening = engine::Log::Written().Add([](const engine::LogLine& line) {
        if (line.Kind != engine::LogKind::Info && line.Kind != engine::LogKind::Warning)
            ADD_FAILURE() << line.Where << ": " << line.Text;
    });
};

constexpr std::array ScreenDevices{MenuDevice::Phone, MenuDevice::Small, MenuDevice::Tablet, MenuDevice::LargeTexts,
                                   MenuDevice::Desk};

/// With BRIMVALE_PICTURES set, every state is photographed into that folder: on a phone, or on BRIMVALE_DEVICE. Only
/// one of them with BRIMVALE_STATE.
void Photograph(const MenuState& state) {
    const char* const folder = std::getenv("BRIMVALE_PICTURES");
    if (!folder) return;
    const char* const wanted = std::getenv("BRIMVALE_DEVICE");
    const auto device = std::ranges::find(ScreenDevices, wanted ? wanted : "phone", &MenuDevice::Name);
    MenuOptions options = state.Options(*device);
    options.PixelsPerPoint = 2;
    try {
        MenuProgram game(state.Club, options);
        state.Reach(game);
        if (!game.Shell->IsLoading()) game.Settle();
        std::string name(state.Name);
        std::ranges::replace(name, '/', '-');
        game.Shoot(std::string(folder) + "/" + name + ".png");
    } catch (const std::exception& trouble) {
        ADD_FAILURE() << state.Name << ": " << trouble.what();
    }
}

/// What sticks out above or below of a column that cannot be scrolled, and so covers its neighbours or lies under them.
std::vector<std::string> Spilled(const MenuProgram& game) {
    using engine::menu::Element;
    std::vector<std::string> spilled;
    for (const std::string_view name : {"#screen-content", "#reveal-table"}) {
        const Element* const column = game.Shell->Frame().Safe().Find(name);
        if (!column || column->Resolved().Overflow != engine::menu::Overflow::Visible) continue;
        const engine::Rect room = column->WorldBox();
        for (const auto& child : column->Children()) {
            const engine::Rect box = child->WorldBox();
            const bool isInColumn = child->Resolved().Position != engine::menu::Position::Absolute;
            if (isInColumn && (box.Y < room.Y - 1.0f || box.YMax() > room.YMax() + 1.0f))
                spilled.push_back("spills out of " + std::string(name) + ": " + child->Name() + " " +
                                  testing::PrintToString(child->Classes()));
        }
    }
    return spilled;
}

/// Texts that end in dots after all had time to get smaller letters.
std::vector<std::string> CutOff(const MenuProgram& game) {
    std::vector<std::string> texts;
    for (const engine::menu::Label* label : game.Shell->Frame().Safe().FindAll<engine::menu::Label>())
        if (MenuHand::IsShown(*label) && label->Resolved().Ellipsis &&
            label->MeasureText().X > label->TextBox().Width + 0.5f)
            texts.push_back("ends in dots: " + label->Text());
    return texts;
}

/// What covers the hall from top to bottom, but not from side to side: it would end in hard edges.
std::vector<std::string> Columns(const MenuProgram& game) {
    ShellFrame& frame = game.Shell->Frame();
    const engine::Rect window = frame.Root().WorldBox(), screen = frame.Safe().WorldBox();
    std::vector<std::string> columns;
    for (engine::menu::Element* element : frame.Safe().FindAll()) {
        const engine::Rect box = element->WorldBox();
        const bool covers = element->Resolved().BackgroundColor.A > 0.0f || dynamic_cast<NavigationPaint*>(element);
        if (covers && box.Height >= screen.Height && box.Width < window.Width - 1.0f)
            columns.push_back("ends beside the column: " + element->Name() + " " +
                              testing::PrintToString(element->Classes()));
    }
    return columns;
}

/// What is wrong with screens, and on which.
struct Faults {
    std::map<std::string, std::string> Places;

    void Note(const std::string& fault, const std::string& place) { Places[fault] += "\n    " + place; }
    /// Each language shows a trophy anew; then the results behind it are looked at too, after so many frames.
    void Look(MenuProgram& game, const std::string& place, int frames) {
        // The loading screen has nothing to be touched.
        if (game.Shell->IsLoading()) return;
        for (const std::string& fault : ScreenFaults(game)) Note(fault, place);
        for (const std::string& fault : Spilled(game)) Note(fault, place);
        for (const std::string& fault : Columns(game)) Note(fault, place);
        if (!game.Hand.Sees("moment-next")) return;
        game.Hand.Tap("moment-next");
        game.Frames(frames);
        Look(game, place, frames);
    }
    std::string All() const {
        std::string all;
        for (const auto& [fault, places] : Places) all += "\n" + fault + places;
        return all;
    }
};

TEST_P(EveryScreen, FitsEveryDeviceInEnglishAndInLongerLanguages) {
    Faults faults;
    for (const MenuState* state : States()) {
        Loc::Use("en");
        Photograph(*state);
        std::optional<MenuProgram> game;
        for (const MenuDevice& device : ScreenDevices) {
            const std::string place = std::string(state->Name) + " " + std::string(device.Name);
            try {
                Loc::Use("en");
                if (!game || state->Passes) {
                    game.reset();
                    game.emplace(state->Club, state->Options(device));
                    state->Reach(*game);
                } else {
                    game->MoveTo(device);
                    game->Shell->Render();
                    game->Frames(3);
                }
                // Before anything was shrunk; and nothing will be.
                faults.Look(*game, place, 3);
                LayoutGuard::Watcher = [&](const engine::menu::Label& text, float) {
                    faults.Note("shrunk in English: " + text.Text(), place);
                };
                game->Frames(20);
                LayoutGuard::Watcher = nullptr;
                // The fullest results have no room yet for texts that are both larger and longer.
                if (device.TextScale > 1.0f && game->Hand.Sees("result-primary")) continue;
                Loc::Use("pseudo");
                game->Shell->Render();
                game->Frames(130);
                faults.Look(*game, place + " in longer texts", 90);
            } catch (const std::exception& trouble) {
                faults.Note(trouble.what(), place + " was not reached");
                break;
            }
        }
    }
    if (!faults.Places.empty()) ADD_FAILURE() << faults.All();
}

/// On the smallest phone, where every text has the least room.
TEST_P(EveryScreen, SpeaksEveryLanguage) {
    Faults faults;
    std::string place;
    LayoutGuard::Watcher = [&](const engine::menu::Label& text, float share) {
        if (share < 0.795f) faults.Note("shrunk to " + std::to_string(share).substr(0, 4) + ": " + text.Text(), place);
    };
    for (const MenuState* state : States()) {
        try {
            MenuProgram game(state->Club, state->Options(MenuDevice::Small));
            state->Reach(game);
            for (const std::string_view language : PhoneLanguages::Released) {
                if (language == Loc::English || state->Passes) continue;
                place = std::string(state->Name) + " " + std::string(language);
                game.Shell->ApplyLanguage(std::string(language));
                game.Shell->Render();
                game.Frames(90);
                for (const std::string& text : CutOff(game)) faults.Note(text, place);
                faults.Look(game, place, 90);
            }
        } catch (const std::exception& trouble) {
            faults.Note(trouble.what(), place);
        }
        Loc::Use("en");
    }
    LayoutGuard::Watcher = nullptr;
    if (!faults.Places.empty()) ADD_FAILURE() << faults.All();
}

INSTANTIATE_TEST_SUITE_P(Of, EveryScreen, testing::ValuesIn(MenuState::Families()), MenuState::TestName);

} // namespace
} // namespace presentation
