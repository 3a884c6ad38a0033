#pragma once

#include <gtest/gtest.h>

#include <functional>
#include <string>
#include <vector>

#include "presentation/hud/rules/ControlStyles.h"
#include "presentation/services/GameSettings.h"
#include "tests/presentation/hud/FingerPlayer.h"
#include "tests/presentation/hud/QuickMatch.h"
#include "tools/harness/Headless.h"

namespace presentation {

/// A phone on which a match runs in the real program, with a player before it. An error in the log fails the test.
class PlayedMatch : public testing::Test {
public:
    PlayedMatch() {
        Window.Eye->Owner().Destroy();
        _watching = engine::Log::Written().Add([](const engine::LogLine& line) {
            EXPECT_LT(line.Kind, engine::LogKind::Error) << line.Where << ": " << line.Text;
        });
    }
    ~PlayedMatch() override {
        _watching.End();
        engine::Input::Cancel();
        engine::Scene::Clear();
        Window.App.Frame();
        UseControls(ControlStyles::Recommended);
    }

    /// In the place of the one before.
    void Start(const gameplay::MatchConfig& config = QuickMatch()) {
        if (Runner) Runner->Owner().Destroy();
        Frame();
        Runner = engine::Node::Create("Match").Add<MatchRunner>();
        Runner->Configure(std::make_unique<gameplay::MatchSimulation>(config), false, "harbor", "court", false);
    }
    static void UseControls(std::int32_t style) {
        GameSettings::Change([style](app::PlayerPreferences& preferences) { preferences.ControlStyle = style; });
    }

    gameplay::MatchSimulation& Match() const { return *Runner->Simulation(); }
    HudControls& Hud() const { return Runner->Hud()->Controls(); }
    HudState& State() const { return Hud().State; }
    Hand& Finger() { return Player.Finger; }
    PlayerHabits& Habits() { return Player.Habits; }

    void Frame() { Window.App.Frame(); }
    void Wait(double seconds) {
        for (const double end = engine::Time::NowExact() + seconds; engine::Time::NowExact() < end;) Frame();
    }
    /// False when it has not come about in so many real seconds.
    [[nodiscard]] bool Until(const std::function<bool()>& done, double seconds = 300.0) {
        for (const double end = engine::Time::NowExact() + seconds; !done(); Frame())
            if (engine::Time::NowExact() > end) return false;
        return true;
    }
    /// Lets the player play up to that moment, and takes the finger over from there.
    [[nodiscard]] bool TakeOverWhen(const std::function<bool()>& moment) {
        Player.Rests = moment;
        const bool came = Until([&] { return Finger().Idle() && moment(); });
        Player.Rests = [] { return true; };
        return came;
    }
    void HandBack() { Player.Rests = nullptr; }

    /// Plays on to the next event of that class for which the test holds; null when none comes.
    template <typename Event>
    std::shared_ptr<const Event> Next(const std::function<bool(const Event&)>& wanted = nullptr,
                                      double seconds = 300.0) {
        Finder<Event> finder{wanted};
        const auto listening = Match().Events().AddListener(finder);
        (void)Until([&] { return finder.Found != nullptr; }, seconds);
        return finder.Found;
    }
    /// The user's next touch of that kind.
    std::shared_ptr<const gameplay::ContactResolvedEvent> NextTouch(gameplay::ContactKind kind,
                                                                    double seconds = 300.0) {
        return Next<gameplay::ContactResolvedEvent>(
            [&](const auto& touch) { return touch.Record.Team == State().User && touch.Record.Kind == kind; }, seconds);
    }
    /// The first of these that the match calls out from now on; empty when none.
    std::string NextCue(const std::vector<std::string_view>& cues, double seconds = 300.0) {
        const auto cue = Next<gameplay::LiveCueEvent>(
            [&](const auto& called) { return called.Team == State().User && std::ranges::count(cues, called.Cue) > 0; },
            seconds);
        return cue ? cue->Cue : "";
    }
    std::vector<std::string> Rejections() const {
        std::vector<std::string> reasons;
        for (const auto& rejected : Match().Events().OfType<gameplay::CommandRejectedEvent>())
            reasons.push_back(rejected->Reason);
        return reasons;
    }

    /// The middle of a chip that is on the screen.
    engine::Vec2 Chip(ChipKind kind, int column = 0) const {
        for (const DrawnChip& chip : Hud().Band.Drawn())
            if (chip.Kind == kind && chip.Column == column) return chip.Area.Center();
        ADD_FAILURE() << "no such chip";
        return {};
    }

    /// Held from now until the contact, a spike of the open attack has not become so hard that it goes out.
    bool HeldSpikeLands() const {
        return State().SecondsTo(State().Attack->ContactSimTime) <= 0.3f * Match().Clock().TimeScale();
    }

    static constexpr engine::Vec2 Court{195.0f, 500.0f};

    Headless Window{390, 844};
    FingerPlayer Player;
    engine::Ref<MatchRunner> Runner;

private:
    template <typename Event>
    struct Finder final : gameplay::IMatchEventSink {
        explicit Finder(const std::function<bool(const Event&)>& wanted) : Wanted(wanted) {}
        void Publish(const gameplay::MatchEventPtr& event) override {
            const Event* exact = gameplay::As<Event>(event);
            if (!Found && exact && (!Wanted || Wanted(*exact))) Found = std::static_pointer_cast<const Event>(event);
        }

        const std::function<bool(const Event&)>& Wanted;
        std::shared_ptr<const Event> Found;
    };

    base::Subscription _watching;
};

/// Plays each test of a fixture once with chips alone and once with swipes alone; see `EachControlStyle`.
template <typename Played>
class InEachStyle : public Played, public testing::WithParamInterface<std::int32_t> {
public:
    InEachStyle() {
        Played::UseControls(GetParam());
        Played::Habits().Swipes = GetParam() == ControlStyles::Swipes;
    }
};

inline auto EachControlStyle() { return testing::Values(ControlStyles::Chips, ControlStyles::Swipes); }
inline std::string StyleName(const testing::TestParamInfo<std::int32_t>& style) {
    return std::string(ControlStyles::Name(style.param));
}

} // namespace presentation
