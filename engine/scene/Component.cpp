/*
 * Switches components on and off and starts and stops their routines. `UpdateActive` combines the
 * component's switch with the node's state and calls back only on a change. Destroying just marks
 * and queues; lists of the current scene hold the rest.
 */
#include "engine/scene/Component.h"

#include "engine/core/Log.h"
#include "engine/scene/Node.h"
#include "engine/scene/SceneState.h"

namespace engine {

Component::~Component() = default;

void Component::OnPaused(bool) {}
void Component::OnFocus(bool) {}

void Component::SetEnabled(bool enabled) {
    _enabled = enabled;
    // Without an owner there is nothing to update yet; `Node::Attach` does it later.
    if (_owner) UpdateActive();
}

void Component::UpdateActive() {
    const bool active = _enabled && _owner->IsActive() && !IsDestroyed();
    if (active == _active) return;
    // Set before the callback, which may itself switch the component again.
    _active = active;
    Guarded(_owner->Name, [&] { active ? OnEnabled() : OnDisabled(); });
}

void Component::Destroy() {
    if (IsDestroyed()) return;
    MarkDestroyed();
    Scene::Current().DeadComponents.push_back(this);
}

void Component::SetLateOrder(int order) {
    _lateOrder = order;
    Scene::Current().LateSorted = false;
}

std::int64_t Component::Run(Routine routine) {
    auto& scene = Scene::Current();
    auto entry = std::make_unique<Scene::State::Running>();
    auto& running = *entry;
    running.Id = ++scene.LastRoutine;
    running.Of = this;
    running.Steps = std::move(routine);
    scene.Routines.push_back(std::move(entry));
    // Read before the first step, which may already finish the routine.
    const std::int64_t id = running.Id;
    scene.StepOne(running);
    return id;
}

void Component::Stop(std::int64_t routine) {
    for (const auto& running : Scene::Current().Routines) {
        if (running->Id != routine || running->Of != this) continue;
        running->Stopped = true;
        // A routine that stops itself is still running, so its steps must not be destroyed under
        // it.
        if (!running->InStep) running->Steps = {};
        return;
    }
}

void Component::StopAll() { Scene::Current().StopRoutinesOf(*this); }

} // namespace engine
