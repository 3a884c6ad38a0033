#pragma once

#include <span>
#include <string_view>
#include <vector>

#include "engine/scene/Node.h"

namespace engine {

/// All nodes of the program, and the calls their components get in each frame. There is one scene.
class Scene {
public:
    static std::span<Node* const> Roots();
    /// The first node of that name, inactive ones included, or null.
    static Node* Find(std::string_view name);

    template <typename T>
    static T* Find(Inactive inactive = Inactive::Skip) {
        for (const Node* root : Roots())
            if (T* found = root->GetBelow<T>(inactive)) return found;
        return nullptr;
    }
    template <typename T>
    static std::vector<T*> FindAll(Inactive inactive = Inactive::Skip) {
        std::vector<T*> found;
        for (const Node* root : Roots())
            for (T* match : root->GetAllBelow<T>(inactive)) found.push_back(match);
        return found;
    }

    /// Destroys every node at once, with the calls that belong to it. Not from within a callback.
    static void Clear();
    static int NodeCount();

    // The steps of a frame; `Application` calls them, and so may a test that needs no window.
    static void Tick();
    static void StepRoutines();
    static void LateTick();
    static void Gui();
    static void Paused(bool paused);
    static void Focus(bool focused);
    /// Frees what was destroyed, after its last calls.
    static void Sweep();

private:
    friend class Component;
    friend class Node;

    struct State;
    static State& Current();
};

} // namespace engine
