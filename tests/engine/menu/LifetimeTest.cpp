/*
 * Builds menu trees, lets callbacks change or destroy them while events and timers run, and checks
 * that nothing is lost, leaked or called too late. A table of hooks attaches one callback in many
 * ways, and a fixed round of input then sets them off. The larger tests rebuild a page of mixed
 * controls from inside its own callbacks, driven by random numbers with fixed seeds, so a failing
 * run can be repeated. Results are read from the notes in Heard, from the log, or from the panel's
 * state once things have settled.
 */
#include <malloc.h>

#include <random>

#include "engine/core/Log.h"
#include "engine/menu/ScrollView.h"
#include "engine/menu/Slider.h"
#include "engine/menu/TextField.h"
#include "engine/menu/Toggle.h"
#include "tests/engine/menu/Stage.h"

#ifdef __SANITIZE_ADDRESS__
// Declared by hand because the address sanitizer puts its own allocator in place of malloc, so the
// figures of mallinfo2 would not follow the program's allocations.
extern "C" std::size_t __sanitizer_get_current_allocated_bytes();
#endif

using namespace engine;
using namespace engine::menu;

namespace {

std::size_t BytesInUse() {
#ifdef __SANITIZE_ADDRESS__
    return __sanitizer_get_current_allocated_bytes();
#else
    // Large blocks are mapped on their own and are missing from uordblks, so both figures are
    // needed for the total.
    return mallinfo2().uordblks + mallinfo2().hblkhd;
#endif
}

// Detached must stay the last kind, and the values must run from 0 without gaps, or the loop in
// Hooks misses a kind.
constexpr int EventKinds = static_cast<int>(EventKind::Detached) + 1;

struct MenuLifetime : Stage {
    using Callback = std::function<void()>;
    using Hook = std::function<void(Element&, Callback)>;

    /// Every way to have code called, by name.
    static std::vector<std::pair<std::string, Hook>> Hooks() {
        std::vector<std::pair<std::string, Hook>> hooks{
            {"after", [](Element& e, Callback call) { e.After(0, call); }},
            {"every", [](Element& e, Callback call) { e.Every(0, call); }},
            {"until", [](Element& e, Callback call) { e.Every(0, [] {}).Until([call] { return call(), false; }); }},
            {"painter", [](Element& e, Callback call) { e.SetPainter([call](VectorPainter&) { call(); }); }}};
        for (int number = 0; number < EventKinds; ++number) {
            const auto kind = static_cast<EventKind>(number);
            // The number goes into the name, so a failed check tells which kind of event it was.
            hooks.emplace_back("on " + std::to_string(number), [kind](Element& e, Callback call) { e.On(kind, call); });
            hooks.emplace_back("intercept " + std::to_string(number),
                               [kind](Element& e, Callback call) { e.Intercept(kind, call); });
        }
        return hooks;
    }

    /// Where `DoEverything` meets it.
    void Place(const std::shared_ptr<Toggle>& toggle) {
        // The listener belongs to the toggle, so it takes a plain reference. A shared pointer here
        // would make the toggle own itself.
        toggle->On(EventKind::PointerMove, [&it = *toggle] { it.CapturePointer(); });
        Root.Add().Add(toggle).Set(&Style::Height, 100);
    }
    /// Makes an event of every kind.
    void DoEverything() {
        // The first frame attaches the toggle and lays it out; without a box the tap at 50, 50
        // would have nothing to hit.
        Frames();
        Tap({50, 50});
        // The wheel takes screen coordinates, which count from the bottom: 150 is 50 from the top,
        // inside the toggle's height of 100.
        Input::PutWheel(1, {50, 150});
        Input::PutText(U'a');
        Press(Key::Left);
        Drag({50, 50}, {60, 60}, 1);
        // The drag leaves its finger down, and this ends it by cancelling rather than lifting.
        Finger(TouchPhase::Cancelled, {60, 60});
        // Clearing tells the toggle that it is detached, and the frame after it gives late work a
        // chance to show up.
        Root.Clear();
        Frames();
    }

    /// One of each control in lists; `changed` is what they all call.
    void BuildPage(const Callback& changed) {
        Root.Clear();
        ScrollView& list = Root.Add<ScrollView>("#list");
        Element& page = list.Content();
        ScrollView& rail = page.Add<ScrollView>("", Axis::Horizontal);
        // Each "Buy" button sits inside its "Tile" button, so there are clickable elements within
        // clickable ones.
        for (int i = 0; i < 4; ++i) rail.Content().Add<Button>("", "Tile", changed).Add<Button>("", "Buy", changed);
        page.Add<Toggle>("", "Sound", true, [changed](bool) { changed(); });
        page.Add<Slider>("", "Music", 0, 10, 5, [changed](int) { changed(); });
        page.Add<TextField>("", "Bayside", 14, [changed](const std::string&) { changed(); });
        Button& last = page.Add<Button>("", "Play", changed);
        // A ring of owners on purpose: the page owns the button, the button its listener, and the
        // listener the page. Removal from the tree has to break it, or each rebuild leaks a page.
        last.On(EventKind::Geometry, [held = Hold(page)] {});
        // Here the button owns itself through its pending work. Under PageSheet the new scale also
        // starts a transition of 80 ms, which a quick rebuild cuts short.
        last.After(0, [held = Hold(last)] { held->Set(&Style::Scale, 0.9f); });
        // The root outlives Clear, so this work stays pending across rebuilds until its time
        // comes.
        Root.After(20, [] {});
    }
    static constexpr std::string_view PageSheet = R"(
        #list { flex-shrink: 1; padding-bottom: 80px }
        button { min-width: 80px; min-height: 40px; transition: scale 80ms } button:active { scale: 0.9 })";
};

} // namespace

TEST_F(MenuLifetime, ScheduledWorkKeepsItsTime) {
    const auto waiting = Make();
    waiting->After(50, Note("attached"));
    Root.After(0, Note("next"));
    Root.After(90, Note("once"));
    int runs = 0;
    // The condition is asked after each run, so the third beat is the last.
    Root.Every(50, Note("beat")).Until([&] { return ++runs == 3; });
    const Scheduled paused = Root.Every(1000, Note("resumed")).Pause();
    Root.After(10, Note("never")).Stop();
    Frames(2);
    // A repeating schedule runs for the first time at once, not after its first 50 ms.
    EXPECT_EQ(Told(), "next beat");
    Frames(30);
    // Beats two and three fall due at about 50 and 100 ms, with the single note at 90 between
    // them.
    EXPECT_EQ(Told(), "beat once beat");

    Root.Add(waiting);
    EXPECT_TRUE(paused.Resume().IsActive());
    Frames(2);
    EXPECT_EQ(Told(), "resumed");
    Frames();
    // The wait of 50 ms began when the element was added, not when After was called. Three frames
    // of 1/60 second have passed since then, and the 32 frames before do not count.
    EXPECT_EQ(Told(), "attached");
}

TEST_F(MenuLifetime, ARemovedElementIsToldAtOnceAndThenHearsNothing) {
    Element& parent = Root.Add();
    const auto held = Hold(parent.Add<Button>("#held", "Play", Note("click")));
    held->On(EventKind::Detached, Note("detached")).On(EventKind::Geometry, Note("geometry"));
    const Scheduled beat = held->Every(0, Note("beat"));
    // The parent already has a place in the tree, so this moves it, together with the held button.
    Root.Add().Add(Hold(parent));
    Frames();
    EXPECT_EQ(Told(), "beat geometry") << "a move is no removal";

    Root.Clear();
    // No frame has run since Clear, so the note must come from within the call.
    EXPECT_EQ(Told(), "detached");
    EXPECT_FALSE(beat.IsActive());
    Frames(2);
    EXPECT_EQ(held->Parent(), nullptr);
    Root.Add(held).Set(&Style::Height, 50);
    Tap({5, 5});
    // Back in the tree the button is laid out again, but its click callback went with the other
    // listeners when it was removed.
    EXPECT_EQ(Told(), "");
    EXPECT_EQ(held->Box(), (Rect{0, 0, 200, 50}));
}

TEST_F(MenuLifetime, AnElementFromATreeThatWasNeverShownKeepsItsListeners) {
    const auto draft = Make();
    // The button leaves a parent that was never part of the panel's tree. That is not a removal,
    // so its click callback stays.
    Root.Add(Hold(draft->Add<Button>("", "Play", Note("click"))));
    Tap({5, 5});
    EXPECT_EQ(Told(), "click");
}

TEST_F(MenuLifetime, AnElementThatOutlivesRebuildsKeepsOneSchedule) {
    struct Pulse : Element {
        int Beats = 0;

        void Handle(Event& event) override {
            // Each return to the tree starts a new schedule, which is right only if the old one
            // ended with the removal.
            if (event.Kind == EventKind::Attached) Every(0, [this] { ++Beats; });
        }
    };
    const auto pulse = Make<Pulse>();
    for (int pass = 0; pass < 3; ++pass) {
        Root.Add(pulse);
        Frames(2);
        Root.Clear();
    }
    Frames(2);
    // Three passes of two frames make 6. If old schedules came back to life it would be 2 + 4 + 6
    // = 12.
    EXPECT_EQ(pulse->Beats, 6);
}

TEST_F(MenuLifetime, EveryCallbackMayRemoveItsElementOrRebuildTheTree) {
    for (const bool rebuilds : {false, true})
        for (const auto& [name, hook] : Hooks()) {
            auto toggle = Make<Toggle>("#it");
            // The callback reads its element and its own captured word after the removal, so both
            // have to live until it returns. Forty letters exceed the short string buffer of the
            // usual libraries, which puts the word on the heap.
            hook(*toggle, [&, rebuilds, &it = *toggle, word = std::string(40, 'x')] {
                rebuilds ? Root.Clear() : it.Remove();
                // The label cannot be picked, so the input that follows passes it by.
                Root.Add<Label>("", "new").SetPickable(false);
                Heard.push_back(it.Name() + word);
            });
            // The test gives up its own pointer, which leaves the tree as the only owner and makes
            // the removal a real one.
            Place(std::exchange(toggle, nullptr));
            DoEverything();
            // Heard once exactly: after the removal neither a schedule nor a later event may call
            // it again.
            EXPECT_EQ(Told(), "it" + std::string(40, 'x')) << name;
            Root.Clear();
        }
}

TEST_F(MenuLifetime, AnExceptionEndsOnlyItsOwnCallback) {
    int logged = 0;
    auto token = Log::Written().Add([&](const LogLine& line) { logged += line.Kind == LogKind::Exception; });
    for (const auto& [name, hook] : Hooks()) {
        int thrown = 0, later = 0;
        const auto toggle = Make<Toggle>();
        hook(*toggle, [&] { throw std::runtime_error("on purpose " + std::to_string(++thrown)); });
        // An element has one painter, and a second would replace the first, so that hook goes on a
        // child instead.
        hook(name == "painter" ? toggle->Add() : *toggle, [&] { ++later; });
        Place(toggle);
        DoEverything();
        EXPECT_GT(thrown, 0) << name;
        // The second callback must have run at least as often as the first one threw, so an
        // exception does not cut off those behind it.
        EXPECT_GE(later, thrown) << name;
        // Each exception is logged once. The count goes back to 0 for the next hook.
        EXPECT_EQ(std::exchange(logged, 0), thrown) << name;
        EXPECT_TRUE(toggle->Value()) << name;
    }
    token.End();
}

TEST_F(MenuLifetime, TenThousandRandomFingersLeaveNothingStuck) {
    std::mt19937 random(7);
    // From -20 to 219 on both axes, so some touches begin or end outside the panel's 200 units.
    const auto place = [&] { return Vec2{float(random() % 240) - 20, float(random() % 240) - 20}; };
    int changes = 0, failures = 0;
    auto token = Log::Written().Add([&](const LogLine&) { ++failures; });
    Callback changed = [&] {
        // Every third change rebuilds the page while the control that reported it is still in its
        // own callback.
        if (++changes % 3 == 0) BuildPage(changed);
    };
    Sheet(PageSheet);
    BuildPage(changed);
    for (int i = 0; i < 10000; ++i) {
        const int finger = static_cast<int>(random() % 8 == 0);
        Vec2 at = place();
        // With no moves drawn below, the finger begins and ends within the same frame.
        Input::PutFinger(finger, TouchPhase::Began, at);
        for (auto moves = random() % 3; moves > 0; --moves) {
            Frames();
            // Going only 30 percent of the way to the next place mixes short trembles with real
            // drags.
            Input::PutFinger(finger, TouchPhase::Moved, at = Vec2::Lerp(at, place(), 0.3f));
        }
        if (random() % 5 == 0) Input::PutKey(static_cast<Key>(random() % 13), random() % 2);
        if (random() % 9 == 0) Input::PutText(static_cast<char32_t>(random() % 0x500));
        if (random() % 9 == 0) Input::PutWheel(float(random() % 5) - 2, at);
        if (random() % 50 == 0) BuildPage(changed);
        // Whatever happened, the finger is taken off again, one time in twenty by cancelling.
        Input::PutFinger(finger, random() % 20 ? TouchPhase::Ended : TouchPhase::Cancelled, at);
        Frames(2);
    }
    // Long enough for glides, springs and transitions to come to rest before the state is checked.
    Frames(200);
    token.End();
    // Guards the test itself: if the fingers hit hardly anything, the checks below would prove
    // little.
    EXPECT_GT(changes, 1000);
    EXPECT_EQ(failures, 0);
    EXPECT_EQ(Menu.Captor(), nullptr);
    EXPECT_EQ(Root.Find(":active"), nullptr);
    ScrollView& list = *Root.Find<ScrollView>();
    // At rest the content lies exactly at the offset, with no overshoot left over.
    EXPECT_FLOAT_EQ(list.Content().WorldBox().Y, -list.Offset());
}

TEST_F(MenuLifetime, AnyCallbackMayDoAnythingToAnyElement) {
    std::mt19937 random(11);
    const auto any = [&]() -> Element& {
        const auto all = Root.FindAll();
        return *all[random() % all.size()];
    };
    const auto place = [&] { return Vec2{float(random() % 200), float(random() % 200)}; };
    int deedsLeft = 0;
    Callback meddle;
    const auto hooks = Hooks();
    const auto build = [&] {
        BuildPage(meddle);
        // The root is left out because it survives every build, and its hooks would pile up from
        // round to round.
        for (Element* element : Root.FindAll())
            for (int i = 0; i < 12 && element != &Root; ++i) hooks[random() % hooks.size()].second(*element, meddle);
    };
    const std::function<void(Element&, Element&)> deeds[]{
        [&](Element&, Element&) { random() % 4 ? Menu.Arrange() : build(); },
        [](Element& a, Element&) { a.Remove(); },
        [](Element& a, Element& b) {
            // A button is not put below itself when it contains the target, since the tree would
            // then form a ring.
            if (b.Is("button") && !b.Contains(a)) a.Insert(0, Hold(b));
        },
        [&](Element& a, Element&) {
            a.Remove();
            if (&a != &Root) Root.Add(Hold(a));
        },
        [](Element& a, Element&) { a.CapturePointer(); },
        [&](Element& a, Element&) { (Menu.Captor() ? *Menu.Captor() : a).ReleasePointer(); },
        [](Element& a, Element&) { a.Focus(); },
        [&](Element& a, Element& b) { a.SetEnabled(&a == &Root), b.SetEnabled(true); },
        [&](Element& a, Element& b) { a.SetShown(&a == &Root), b.SetShown(true); },
        [](Element& a, Element&) {
            if (auto* view = a.FindAbove<ScrollView>()) view->ScrollTo(a);
        },
        [](Element& a, Element& b) {
            if (auto* label = a.Find<Label>()) label->SetText(b.Name());
        }};
    meddle = [&] {
        // Deeds set off further callbacks that end up here again. The limit of 20 deeds a round
        // stops that chain, and only a call that gets past the one in eight chance uses one up.
        if (random() % 8 != 0 || deedsLeft-- <= 0) return;
        // Taken in a statement of its own, because the order in which two arguments are evaluated
        // is not fixed, and neither would be the random draws.
        Element& first = any();
        deeds[random() % std::size(deeds)](first, any());
    };
    auto token = Log::Written().Add([&](const LogLine& line) { Heard.push_back(line.Text); });
    Sheet(PageSheet);
    for (int i = 0; i < 2000 && !HasFailure(); ++i) {
        deedsLeft = 20;
        if (i % 3 == 0) build();
        // Half of the drags end where they began, which makes them taps.
        const Vec2 from = place(), to = random() % 2 ? from : place();
        Drag(from, to, 2);
        Input::PutKey(static_cast<Key>(random() % 13), random() % 2);
        Input::PutText(U'é');
        Input::PutWheel(-1, place());
        Up(to);
        EXPECT_EQ(Menu.Captor(), nullptr);
        EXPECT_EQ(Root.Find(":active"), nullptr);
        // Focus may be lost along the way, but it must not stay on an element that has left the
        // tree.
        EXPECT_TRUE(!Menu.Focused() || Root.Contains(*Menu.Focused()));
    }
    token.End();
    // Only log lines were collected here, so an empty string means nothing was logged.
    EXPECT_EQ(Told(), "");
}

TEST_F(MenuLifetime, TenThousandRebuildsTakeNoMoreMemoryThanAHundred) {
    Sheet(PageSheet);
    const auto rebuild = [&](int times) {
        for (; times > 0; --times) {
            BuildPage([] {});
            Frames();
        }
        // As a double, since the difference of two unsigned sizes would wrap if memory went down.
        return static_cast<double>(BytesInUse());
    };
    // The first hundred rebuilds let caches and buffers grow to their usual size.
    const double before = rebuild(100);
    // That allows 2 bytes for each rebuild, far less than a single leaked element.
    EXPECT_LT(rebuild(10000) - before, 20000.0);
}
