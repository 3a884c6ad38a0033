/*
 * Runs the callbacks of a frame over lists of components, steps their routines, and at the end
 * frees what was destroyed. The lists live in one shared state and hold plain pointers. A
 * destroyed component is passed over at once but stays allocated and listed until `Sweep`, so
 * callbacks may destroy things while a loop goes on. `Sweep` itself must not run inside such a
 * loop.
 */
#include "engine/scene/Scene.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/gui/Gui.h"
#include "engine/scene/SceneState.h"

namespace engine {

Scene::State& Scene::Current() {
    // Never deleted, so destructors that run at program exit can still reach it.
    static auto& state = *new State;
    return state;
}

std::span<Node* const> Scene::Roots() { return Current().Roots; }
int Scene::NodeCount() { return Current().Nodes; }

Node* Scene::Find(std::string_view name) {
    for (Node* root : Roots()) {
        if (root->Name == name) return root;
        if (Node* found = root->Find(name)) return found;
    }
    return nullptr;
}

void Scene::State::StartFresh() {
    // A component that is not active yet waits for its turn.
    std::size_t waiting = 0;
    // Compacts in place: `waiting` never passes `i`, so only entries already read are overwritten.
    // With A active, B inactive and C active, A and C start, B moves to slot 0 and one entry is
    // left. The size is read anew each time, so what `OnStarted` appends is handled in the same
    // pass.
    for (std::size_t i = 0; i < Fresh.size(); ++i) {
        Component* component = Fresh[i];
        if (component->IsDestroyed()) continue;
        if (!component->_active) {
            Fresh[waiting++] = component;
            continue;
        }
        component->_started = true;
        Guarded(component->_owner->Name, [&] { component->OnStarted(); });
    }
    Fresh.resize(waiting);
}

void Scene::Tick() {
    State& scene = Current();
    scene.StartFresh();
    // Counted once and read by index: a callback may append to the list, which can move its
    // storage, and what it appends is not ticked in this pass.
    const std::size_t count = scene.Ticking.size();
    for (std::size_t i = 0; i < count; ++i) {
        Component* component = scene.Ticking[i];
        if (component->_active && component->_started && !component->IsDestroyed())
            Guarded(component->_owner->Name, [&] { component->OnTick(); });
    }
}

void Scene::LateTick() {
    State& scene = Current();
    scene.StartFresh();
    if (!scene.LateSorted) {
        // The number settles equal orders: order 5 number 1, order 0 number 3 and order 0 number 2
        // end up as 0/2, 0/3, 5/1.
        std::stable_sort(scene.Late.begin(), scene.Late.end(), [](const Component* a, const Component* b) {
            return a->_lateOrder != b->_lateOrder ? a->_lateOrder < b->_lateOrder : a->_number < b->_number;
        });
        scene.LateSorted = true;
    }
    const std::size_t count = scene.Late.size();
    for (std::size_t i = 0; i < count; ++i) {
        Component* component = scene.Late[i];
        if (component->_active && component->_started && !component->IsDestroyed())
            Guarded(component->_owner->Name, [&] { component->OnLateTick(); });
    }
}

void Scene::Gui() {
    State& scene = Current();
    const std::size_t count = scene.Painting.size();
    for (std::size_t i = 0; i < count; ++i) {
        Component* component = scene.Painting[i];
        if (component->_active && component->_started && !component->IsDestroyed())
            Guarded(component->_owner->Name, [&] { component->OnGui(); });
        engine::Gui::Reset();
    }
}

void Scene::Paused(bool paused) {
    // Goes over a copy, as handlers may add components. `_started` is not asked for, so this call
    // can come before `OnStarted`.
    for (Component* component : std::vector<Component*>(Current().All))
        if (component->_active && !component->IsDestroyed())
            Guarded(component->_owner->Name, [&] { component->OnPaused(paused); });
}

void Scene::Focus(bool focused) {
    for (Component* component : std::vector<Component*>(Current().All))
        if (component->_active && !component->IsDestroyed())
            Guarded(component->_owner->Name, [&] { component->OnFocus(focused); });
}

void Scene::State::StepOne(Running& running) {
    // While this is set, `StopRoutinesOf` only marks the routine: destroying a coroutine that is
    // running is undefined behaviour.
    running.InStep = true;
    const std::string& name = running.Of->Owner().Name;
    const bool sound = Guarded(name, [&] { running.Steps.Step(); });
    running.InStep = false;
    if (!sound || running.Stopped) {
        running.Stopped = true;
        // The old coroutine is swapped into a temporary and destroyed with it, which runs the
        // destructors of its locals.
        running.Steps = {};
    }
}

// Leaves the entries in the list, because a loop in `StepRoutines` may be under way; that one
// erases them at its end.
void Scene::State::StopRoutinesOf(const Component& component) {
    for (std::size_t i = 0; i < Routines.size(); ++i) {
        Running& running = *Routines[i];
        if (running.Of != &component) continue;
        running.Stopped = true;
        if (!running.InStep) running.Steps = {};
    }
}

void Scene::StepRoutines() {
    State& scene = Current();
    const std::size_t count = scene.Routines.size();
    for (std::size_t i = 0; i < count; ++i) {
        State::Running& running = *scene.Routines[i];
        if (!running.Stopped && !running.Of->IsDestroyed() && !running.Steps.IsDone()) scene.StepOne(running);
    }
    // An entry in a step is kept even when stopped, since `StepOne` still holds a reference to it.
    std::erase_if(scene.Routines, [](const auto& running) {
        return !running->InStep && (running->Stopped || running->Steps.IsDone());
    });
}

void Scene::Clear() {
    // Last calls may make new nodes; who does it without end is left alone.
    for (int round = 0; round < 10 && !Current().Roots.empty(); ++round) {
        for (Node* root : std::vector<Node*>(Current().Roots)) root->Destroy();
        Sweep();
    }
}

void Scene::Sweep() {
    State& scene = Current();
    const auto last = [&](Component& component) {
        scene.StopRoutinesOf(component);
        const std::string& name = component._owner->Name;
        if (std::exchange(component._active, false)) Guarded(name, [&] { component.OnDisabled(); });
        Guarded(name, [&] { component.OnDestroyed(); });
    };
    // What the last calls destroy goes in the next round.
    while (!scene.DeadNodes.empty() || !scene.DeadComponents.empty()) {
        const auto nodes = std::exchange(scene.DeadNodes, {});
        const auto components = std::exchange(scene.DeadComponents, {});
        std::vector<Node*> all;
        const auto gather = [&](const auto& self, Node& node) -> void {
            all.push_back(&node);
            for (Node* child : node._children) self(self, *child);
        };
        for (Node* node : nodes) gather(gather, *node);
        const auto goes = [&](const Node& node) { return node.IsDestroyed(); };

        // Components of dying nodes are left to the next loop, or they would get their last calls
        // twice.
        for (Component* component : components)
            if (!goes(*component->_owner)) last(*component);
        for (Node* node : all)
            for (std::size_t i = 0; i < node->_components.size(); ++i) last(*node->_components[i]);

        // Routines and lists hold plain pointers to the components, so they are cleaned while
        // `IsDestroyed` can still be asked.
        std::erase_if(scene.Routines, [](const auto& running) { return running->Of->IsDestroyed(); });
        for (auto* list : {&scene.Fresh, &scene.Ticking, &scene.Late, &scene.Painting, &scene.All})
            std::erase_if(*list, [](const Component* component) { return component->IsDestroyed(); });

        // Destructors may still look at their node, so all components go before the first node does.
        std::vector<std::unique_ptr<Component>> gone;
        for (Component* component : components) {
            auto& siblings = component->_owner->_components;
            const auto self = std::find_if(siblings.begin(), siblings.end(),
                                           [&](const auto& other) { return other.get() == component; });
            if (self == siblings.end()) continue;
            gone.push_back(std::move(*self));
            siblings.erase(self);
        }
        for (Node* node : all)
            for (auto& component : node->_components) gone.push_back(std::move(component));
        // Left alone, `gone` would live to the end of the round, after the nodes are deleted.
        gone.clear();
        for (Node* node : all) delete node;
    }
    // Living components that lack the flag leave here, where no loop counts on the length of the
    // list.
    std::erase_if(scene.Ticking, [](const Component* c) { return !(c->_calls & Component::Ticks); });
    std::erase_if(scene.Late, [](const Component* c) { return !(c->_calls & Component::LateTicks); });
    std::erase_if(scene.Painting, [](const Component* c) { return !(c->_calls & Component::Paints); });
}

} // namespace engine
