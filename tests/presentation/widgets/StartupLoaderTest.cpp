/*
 * Drives the StartupLoader by hand and checks its progress, its texts, its end and its place on
 * the screen. Start sets the phone's language and shows the loader; Tick passes it a time and
 * notes each change of its text in Steps. Tick runs no frame of the program, so tests that need
 * layout or a new screen call Step as well.
 */
#include <gmock/gmock.h>

#include "engine/platform/Platform.h"
#include "engine/platform/Resources.h"
#include "engine/platform/Screen.h"
#include "presentation/text/Loc.h"
#include "presentation/widgets/PhoneText.h"
#include "presentation/widgets/StartupLoader.h"
#include "tests/presentation/widgets/Menu.h"

using namespace engine::menu;
using namespace presentation;
using testing::ElementsAre;

namespace {

struct Loading : testing::Test, Menu {
    // Holding the loader keeps it alive after it has left the panel, so that its missing parent
    // can still be checked.
    std::shared_ptr<StartupLoader> Loader;
    std::vector<std::string> Steps;
    int Ticks = 0;

    ~Loading() override {
        engine::Screen::SetInsets(0, 0, 0, 0);
        Loc::Reset();
    }

    void Start(const std::string& phoneLanguage = "en") {
        engine::Platform::Current().ReadLanguageTags = [phoneLanguage] { return phoneLanguage; };
        Loader = Hold(StartupLoader::Show(Panel));
    }
    void Tick(float seconds = 0.02f) {
        Loader->Tick(seconds);
        ++Ticks;
        const std::string& step = Loader->Find<Label>()->Text();
        // Only a change is noted, so Steps shows the order of the texts and not their length.
        if (Steps.empty() || Steps.back() != step) Steps.push_back(step);
    }
    Element& Hud() { return *Loader->Find("#startup-hud"); }
    // Follows the HUD's children by position, so a change to their order or nesting must be made
    // here too. The width is in percent.
    float Progress() { return Hud().Children()[1]->Children()[0]->Children()[0]->Resolved().Width.Value; }
};

TEST_F(Loading, WaitsBelow85PercentUntilItIsReady) {
    Start();
    while (Ticks < 500) Tick();
    // 500 ticks of 0.02 are ten seconds, and still it waits.
    EXPECT_NEAR(Progress(), 85.0f, 0.01f);
    EXPECT_FALSE(Loader->Exiting());
    Step();
    EXPECT_TRUE(Loader->Contains(*Panel.Pick({5, 5})));

    Loader->Ready();
    while (Loader->Parent() && Ticks < 600) Tick();
    EXPECT_FALSE(Loader->Parent());
    EXPECT_THAT(Steps, ElementsAre("Painting the lines", "Pumping up the balls", "Raising the net",
                                   "Opening the stands", "Game on!"));
}

TEST_F(Loading, StaysItsTimeHoweverEarlyAndSlowTheFramesAndEndsOnce) {
    Start();
    int done = 0;
    // Adds 100 if the loader is still on the panel, so a final 1 proves both that it had left and
    // that it was told once.
    const auto listening = Loader->Done.Add([&] { done += Loader->Parent() ? 100 : 1; });
    Loader->Ready();
    while (!Loader->Exiting() && Ticks < 100) Tick(1.0f);
    // A tick counts for at most 0.05 seconds however long it claims to be, so 2.3 seconds take
    // about 46 ticks.
    EXPECT_NEAR(static_cast<float>(Ticks) * 0.05f, 2.3f, 0.1f);
    // These 8 ticks are 0.4 seconds of leaving, too few; 5 more make 0.65, which is enough.
    for (int tick = 0; tick < 8; ++tick) Tick(1.0f);
    EXPECT_EQ(done, 0);
    for (int tick = 0; tick < 5; ++tick) Tick(1.0f);
    EXPECT_EQ(done, 1);
}

TEST_F(Loading, SpeaksThePhonesLanguageFromItsFirstFrameAndThePlayersFromTheNextStep) {
    engine::Resources::Add<const std::string>(
        "Text/nl", [] { return std::make_shared<const std::string>("loading.lines = Lijnen trekken\n"); });
    Start("nl-BE");
    Tick();
    // The language changes in the middle of a step. Its text stays Dutch, for a retranslated one
    // would appear as a third entry.
    PhoneText::Apply("en");
    while (Ticks < 50) Tick();
    EXPECT_THAT(Steps, ElementsAre("Lijnen trekken", "Pumping up the balls"));
    EXPECT_TRUE(Loc::Missing().empty());
}

TEST_F(Loading, StandsAboveTheSafeAreaOfANewScreen) {
    Start();
    EXPECT_EQ(Hud().Resolved().Bottom, Percent(4.5f));
    engine::Screen::Resize(800, 400);
    engine::Screen::SetInsets(0, 40, 0, 0);
    Step();
    Tick();
    // The inset of 40 is 10 percent of the new height of 400, added to the usual 4.5.
    EXPECT_EQ(Hud().Resolved().Bottom, Percent(14.5f));
}

} // namespace
