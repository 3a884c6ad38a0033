/*
 * Drives the scene by hand, without a window, and checks places, parents, life cycles, searches
 * and routines. A component that notes each callback makes their order visible as a list of words.
 * Destroying has two stages: an object is gone for references and searches at once, but its memory
 * is freed by the sweep at the end of a frame. That is why tests may still hold plain C++
 * references to destroyed nodes until they sweep. The scene is shared by all tests, so the fixture
 * empties it after each.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <functional>
#include <string>
#include <vector>

#include "engine/core/Log.h"
#include "engine/scene/Scene.h"
#include "tests/ExpectNear.h"

using namespace engine;

namespace {

/// The steps of a frame that need no window.
void Frame() {
    // Routines step between the two ticks, and the sweep comes last, so nothing destroyed during a
    // frame is freed while its callbacks still run.
    Scene::Tick();
    Scene::StepRoutines();
    Scene::LateTick();
    Scene::Sweep();
}

/// Notes its calls, and does on each what a test asks for.
class Witness : public Component {
public:
    explicit Witness(std::vector<std::string>& notes, std::string name = "",
                     std::function<void(const std::string&)> act = {})
        : _notes(notes), _name(std::move(name)), _act(std::move(act)) {}
    // Writes to the list when freed, so the list must outlive the component.
    ~Witness() override { _notes.push_back(_name + "freed"); }
    using Component::SetLateOrder;

protected:
    void OnCreated() override { Note("created"); }
    void OnEnabled() override { Note("enabled"); }
    void OnStarted() override { Note("started"); }
    void OnTick() override { Note("tick"); }
    void OnLateTick() override { Note("late"); }
    void OnDisabled() override { Note("disabled"); }
    void OnDestroyed() override { Note("destroyed"); }
    void OnPaused(bool) override { Note("paused"); }
    void OnFocus(bool) override { Note("focus"); }

private:
    void Note(const std::string& what) {
        // The note comes before the action, so a callback that throws or destroys is still on
        // record.
        _notes.push_back(_name + what);
        if (_act) _act(what);
    }

    std::vector<std::string>& _notes;
    std::string _name;
    std::function<void(const std::string&)> _act;
};

using Notes = std::vector<std::string>;

class SceneTest : public testing::Test {
protected:
    // This body runs before the member list is destroyed, which the destructors of the remaining
    // components still write to.
    ~SceneTest() override { Scene::Clear(); }

    Notes notes;
};

} // namespace

TEST_F(SceneTest, APlaceHoldsAtOnceForEveryChild) {
    Node& root = Node::Create("root");
    Node& arm = Node::Create("arm", &root);
    Node& hand = Node::Create("hand", &arm);
    arm.SetLocalPosition({0, 1, 0});
    hand.SetLocalPosition({1, 0, 0});
    ExpectNear(hand.Position(), {1, 1, 0});
    // A quarter turn about Y takes +x to -z, so the offset (1, 1, 0) becomes (0, 1, -1); the scale
    // then doubles it.
    root.SetRotation(Quaternion::Euler(0, 90, 0));
    ExpectNear(hand.Position(), {0, 1, -1});
    root.SetLocalScale(2);
    ExpectNear(hand.Position(), {0, 2, -2});
    ExpectNear(hand.Scale(), {2, 2, 2});
    // The parents are turned and scaled by now, so the local place has to be worked back from the
    // one asked for.
    hand.SetWorld({5, 6, 7}, Quaternion::Euler(10, 20, 30));
    ExpectNear(hand.Position(), {5, 6, 7});
    EXPECT_LT(Quaternion::Angle(hand.Rotation(), Quaternion::Euler(10, 20, 30)), 0.1f);
}

TEST_F(SceneTest, ANewParentKeepsTheLocalOrTheWorldPlace) {
    Node& parent = Node::Create("parent");
    parent.SetLocal({1, 0, 0}, Quaternion::Euler(0, 90, 0));
    parent.SetLocalScale(2);
    Node& child = Node::Create("child");
    child.SetLocalPosition({0, 0, 3});
    // The local place is kept: 3 ahead, doubled by the scale to 6 and turned to +x, plus the
    // parent's 1, makes 7.
    child.SetParent(&parent);
    ExpectNear(child.Position(), {7, 0, 0});
    child.SetParent(nullptr, Keep::World);
    ExpectNear(child.LocalPosition(), {7, 0, 0});
    ExpectNear(child.LocalScale(), {2, 2, 2});
    // A node above itself would make a loop in the tree.
    EXPECT_THROW(parent.SetParent(&parent), base::InvalidOperationError);
}

TEST_F(SceneTest, CallsComeInOrder) {
    Node& node = Node::Create("node");
    node.Add<Witness>(notes);
    // Adding calls these two at once; the start waits for the first frame.
    EXPECT_EQ(notes, (Notes{"created", "enabled"}));
    Frame();
    node.SetActive(false);
    Frame();
    // Switching on again enables but does not start a second time. The node is destroyed before
    // the next frame, so no further tick follows.
    node.SetActive(true);
    node.Destroy();
    Frame();
    EXPECT_EQ(notes, (Notes{"created", "enabled", "started", "tick", "late", "disabled", "enabled", "disabled",
                            "destroyed", "freed"}));
}

TEST_F(SceneTest, LateTicksFollowTheirOrder) {
    Node& node = Node::Create("node");
    // The default order is lower than 10, so the camera's late tick comes first although it was
    // added second. Plain ticks keep the order of adding.
    node.Add<Witness>(notes, "replay ").SetLateOrder(10);
    node.Add<Witness>(notes, "camera ");
    Frame();
    notes.clear();
    Frame();
    EXPECT_EQ(notes, (Notes{"replay tick", "camera tick", "camera late", "replay late"}));
}

TEST_F(SceneTest, WhatIsDestroyedIsGoneAtOnce) {
    Node& root = Node::Create("root");
    Node& child = Node::Create("child", &root);
    Witness& witness = child.Add<Witness>(notes);
    const Ref<Node> node = child;
    const Ref<Witness> component = witness;
    child.Destroy();
    // Destroying twice has no further effect.
    child.Destroy();
    EXPECT_EQ(node, nullptr);
    EXPECT_EQ(component, nullptr);
    // The object is still in memory until the sweep, yet a new reference to it already reads as
    // empty.
    EXPECT_EQ(Ref<Witness>(witness), nullptr);
    EXPECT_EQ(root.ChildCount(), 0);
    EXPECT_EQ(root.Find("child"), nullptr);
    EXPECT_EQ(Scene::Find<Witness>(), nullptr);
    EXPECT_THROW(node->Position(), base::InvalidOperationError);
    Scene::Sweep();
    // The memory may be used again; the reference still does not mistake the new one for the old.
    Node::Create("other");
    EXPECT_EQ(node, nullptr);
    Destroy(node);
}

TEST_F(SceneTest, WhatIsPutOnADestroyedNodeGoesWithIt) {
    Node& root = Node::Create("root");
    // While the root is being destroyed, this hangs one more node with a component on it.
    root.Add<Witness>(notes, "", [&](const std::string& what) {
        if (what == "destroyed") Node::Create("last", &root).Add<Witness>(notes);
    });
    Node& moved = Node::Create("moved");
    root.Destroy();
    root.Add<Witness>(notes);
    Node::Create("child", &root).Add<Witness>(notes);
    moved.SetParent(&root);
    Frame();
    Frame();
    EXPECT_EQ(Scene::NodeCount(), 0);
    // Two components on the root, one on the child and one on the node made during destruction:
    // each is freed, and none ever ticks.
    EXPECT_EQ(std::count(notes.begin(), notes.end(), "freed"), 4);
    EXPECT_EQ(std::count(notes.begin(), notes.end(), "tick"), 0);
}

TEST_F(SceneTest, SearchesGoDepthFirstAndLeaveOutWhatIsOff) {
    Node& root = Node::Create("root");
    Node& off = Node::Create("off", &root);
    Node& deep = Node::Create("Flag pole", &off);
    Node& late = Node::Create("late", &root);
    deep.Add<Witness>(notes, "deep ");
    late.Add<Witness>(notes, "late ");
    off.SetActive(false);
    // The deep node is on itself, but its parent is off, so the search passes over the branch.
    EXPECT_EQ(root.GetBelow<Witness>(), late.Get<Witness>());
    // With the branch included, depth first reaches the deep node before the later sibling.
    EXPECT_EQ(root.GetBelow<Witness>(Inactive::Include), deep.Get<Witness>());
    EXPECT_EQ(root.GetAllBelow<Component>(Inactive::Include).size(), 2u);
    EXPECT_EQ(deep.GetAbove<Witness>(), deep.Get<Witness>());
    EXPECT_EQ(root.FindContaining("pole").front(), &deep);
    // Looks at direct children alone, and this one is a grandchild.
    EXPECT_EQ(root.Child("Flag pole"), nullptr);
}

// Everything that can happen inside every callback: the call ends, the program goes on.
TEST_F(SceneTest, EveryCallbackMayThrowOrDestroy) {
    for (const char* when :
         {"created", "enabled", "started", "tick", "late", "disabled", "destroyed", "paused", "focus"}) {
        int errors = 0;
        // Errors in callbacks are caught and logged, so the log is where the test can count them.
        auto token = Log::Written().Add([&](const LogLine& line) { errors += line.Kind == LogKind::Exception; });
        Node& throwing = Node::Create("throwing");
        throwing.Add<Witness>(notes, "", [&](const std::string& what) {
            if (what == when) throw std::runtime_error("on purpose");
        });
        Node& victim = Node::Create("victim");
        const Ref<Node> gone = victim;
        Node& own = Node::Create("own");
        // Inside the callback the node destroys itself and another, and makes a new one, while the
        // scene may be walking its lists.
        own.Add<Witness>(notes, "", [&, when](const std::string& what) {
            if (what != when) return;
            own.Destroy();
            Destroy(gone);
            Node::Create("made within").Add<Witness>(notes);
        });
        // From here on each callback gets its turn: the frame starts and ticks, then come pause,
        // focus and switching off, and the clearing destroys.
        Frame();
        Scene::Paused(true);
        Scene::Focus(false);
        throwing.SetActive(false);
        Frame();
        // The node has usually destroyed itself by now; it is still found when it waits for the
        // disabled or destroyed call.
        if (Ref<Node> left = Scene::Find("own")) left->SetActive(false);
        Frame();
        Scene::Clear();
        EXPECT_GE(errors, 1) << when;
        EXPECT_EQ(gone, nullptr) << when;
        EXPECT_EQ(Scene::NodeCount(), 0) << when;
        // The listener counts into a local of this round, so it must not outlive it.
        token.End();
    }
}

namespace {

// Lives inside a routine and notes when its locals are destroyed, whether the routine ran to its
// end or was stopped.
struct Cleaner {
    Notes& Where;
    ~Cleaner() { Where.push_back("cleaned"); }
};

Routine Steps(Notes& notes, Component* stops = nullptr) {
    const Cleaner cleaner{notes};
    for (int i = 0; i < 3; ++i) {
        notes.push_back(std::to_string(i));
        // Here the routine stops itself while running. Its frame cannot be destroyed before it
        // yields, so the scene has to put that off.
        if (stops && i == 1) stops->StopAll();
        co_yield NextFrame;
    }
}

Routine Fails() {
    co_yield NextFrame;
    throw std::runtime_error("on purpose");
}

} // namespace

TEST_F(SceneTest, RoutinesTakeOneStepAFrameAndCleanUp) {
    Notes ignored;
    Node& node = Node::Create("node");
    Witness& component = node.Add<Witness>(ignored);
    // Run takes the first step at once, up to the first yield.
    component.Run(Steps(notes));
    EXPECT_EQ(notes, (Notes{"0"}));
    // Two frames note 1 and 2, the third ends the loop and cleans up, and the fourth shows that
    // nothing is left to step.
    for (int i = 0; i < 4; ++i) Frame();
    EXPECT_EQ(notes, (Notes{"0", "1", "2", "cleaned"}));

    notes.clear();
    const auto stopped = component.Run(Steps(notes));
    component.Stop(stopped);
    // Stopping a routine that has already ended does nothing.
    component.Stop(stopped);
    EXPECT_EQ(notes, (Notes{"0", "cleaned"}));

    notes.clear();
    component.Run(Steps(notes, &component));
    Frame();
    EXPECT_EQ(notes, (Notes{"0", "1", "cleaned"}));

    notes.clear();
    component.Run(Steps(notes));
    component.Run(Fails());
    // Switching off stops the routines, so the second one never reaches its throw.
    node.SetActive(false);
    Frame();
    EXPECT_EQ(notes, (Notes{"0", "cleaned"}));
    node.SetActive(true);
    component.Run(Fails());
    // This time the throw happens inside the frame, and must not leave it.
    Frame();
    node.Destroy();
    // The component writes to a list local to this test, so it has to be freed here and not by the
    // fixture.
    Frame();
}
