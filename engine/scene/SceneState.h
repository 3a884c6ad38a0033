#pragma once

#include <memory>
#include <vector>

#include "engine/scene/Scene.h"

namespace engine {

/// What the scene keeps between frames; for its own sources.
struct Scene::State {
    struct Running {
        std::int64_t Id = 0;
        Component* Of = nullptr;
        Routine Steps;
        bool InStep = false;
        bool Stopped = false;
    };

    std::vector<Node*> Roots;
    int Nodes = 0;
    std::int64_t LastNumber = 0;

    // Who is still called, in the order of the calls. Destroyed ones leave at the end of the frame.
    std::vector<Component*> Fresh, Ticking, Late, Painting, All;
    bool LateSorted = true;

    std::vector<std::unique_ptr<Running>> Routines;
    std::int64_t LastRoutine = 0;

    std::vector<Node*> DeadNodes;
    std::vector<Component*> DeadComponents;

    void StepOne(Running& running);
    void StopRoutinesOf(const Component& component);
    void StartFresh();
};

} // namespace engine
