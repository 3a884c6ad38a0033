#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/scene/Object.h"
#include "engine/scene/Routine.h"

namespace engine {

class Node;

/// Behaviour or looks on a node. Derived classes override the `On...` calls they want; an exception that leaves one is
/// logged and ends only that call. Within a frame the order is that of creation.
class Component : public Object {
public:
    ~Component() override;

    Node& Owner() const { return *_owner; }

    /// The component's own switch.
    bool IsEnabled() const { return _enabled; }
    void SetEnabled(bool enabled);
    /// Enabled, on a node that is active with all its parents, and not destroyed.
    bool IsActive() const { return _active; }

    /// Removes the component alone; `Node::Destroy` takes the node with all that is on it.
    void Destroy() override;

    /// Runs the routine one step a frame, the first one at once. Turning the node off, or destroying the component,
    /// ends it.
    std::int64_t Run(Routine routine);
    /// Cleans up what the routine holds. Unknown and finished ones do nothing.
    void Stop(std::int64_t routine);
    void StopAll();

protected:
    Component() = default;

    /// Inside the call that adds the component, before `OnEnabled`.
    virtual void OnCreated() {}
    virtual void OnEnabled() {}
    /// Once, before the first tick.
    virtual void OnStarted() {}
    /// Every frame. The three defaults ask not to be called again, so that what does not override them costs nothing.
    virtual void OnTick() { _calls &= ~Ticks; }
    /// Every frame after all ticks and routines, by `LateOrder`.
    virtual void OnLateTick() { _calls &= ~LateTicks; }
    /// Once for every press, drag and release, and once to paint; see `Gui`.
    virtual void OnGui() { _calls &= ~Paints; }
    virtual void OnDisabled() {}
    virtual void OnDestroyed() {}
    virtual void OnPaused(bool paused);
    virtual void OnFocus(bool focused);

    /// Components of a higher number tick later in `OnLateTick`; 0 unless set.
    void SetLateOrder(int order);

private:
    friend class Node;
    friend class Scene;

    enum Calls : std::uint8_t { Ticks = 1, LateTicks = 2, Paints = 4 };

    void UpdateActive();

    Node* _owner = nullptr;
    std::int64_t _number = 0;
    int _lateOrder = 0;
    std::uint8_t _calls = Ticks | LateTicks | Paints;
    bool _enabled = true;
    bool _active = false;
    bool _started = false;
};

} // namespace engine
