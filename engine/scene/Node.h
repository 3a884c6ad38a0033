#pragma once

#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/Math.h"
#include "engine/scene/Component.h"
#include "engine/scene/Object.h"

namespace engine {

/// Which placement stays as it is when a node gets another parent.
enum class Keep { Local, World };

enum class Inactive { Skip, Include };

/// A place in the scene, with a name, children and components. The scene owns it; others hold a `Ref<Node>`.
/// Written positions, rotations and scales hold at once for every child. What is put on or below a destroyed node is
/// destroyed with it.
class Node final : public Object {
public:
    std::string Name;
    /// 0 to 31; cameras and lights choose by it.
    int Layer = 0;

    /// Under the parent, or a root of the scene; at its parent's place.
    static Node& Create(std::string name, Node* parent = nullptr);

    Node* Parent() const { return _parent; }
    /// Null makes it a root.
    void SetParent(Node* parent, Keep keep = Keep::Local);
    bool IsBelow(const Node& other) const;
    /// Those not destroyed, in order. Copy the list before a loop that adds, moves or destroys children.
    std::span<Node* const> Children() const { return _children; }
    int ChildCount() const { return static_cast<int>(_children.size()); }

    bool IsActiveSelf() const { return _activeSelf; }
    /// With all its parents.
    bool IsActive() const { return _active; }
    void SetActive(bool active);
    /// With all children and components.
    void Destroy() override;

    // Placement within the parent.
    Vec3 LocalPosition() const { return _localPosition; }
    Quaternion LocalRotation() const { return _localRotation; }
    Vec3 LocalScale() const { return _localScale; }
    void SetLocalPosition(Vec3 position);
    void SetLocalRotation(Quaternion rotation);
    void SetLocalScale(Vec3 scale);
    void SetLocalScale(float scale) { SetLocalScale({scale, scale, scale}); }
    void SetLocal(Vec3 position, Quaternion rotation);

    // Placement in the world.
    Vec3 Position() const { return LocalToWorld().Position(); }
    Quaternion Rotation() const;
    /// Exact unless a parent is scaled unevenly and this node turned within it.
    Vec3 Scale() const;
    void SetPosition(Vec3 position);
    void SetRotation(Quaternion rotation);
    void SetScale(Vec3 scale);
    void SetWorld(Vec3 position, Quaternion rotation);
    void LookAt(Vec3 point, Vec3 up = engine::Up);

    const Matrix4& LocalToWorld() const {
        if (_stale) Refresh();
        return _toWorld;
    }
    Matrix4 WorldToLocal() const { return LocalToWorld().Inverse(); }
    Vec3 ToWorld(Vec3 point) const { return LocalToWorld().Point(point); }
    Vec3 ToLocal(Vec3 point) const { return WorldToLocal().Point(point); }
    /// Directions turn with the node; its scale does not count.
    Vec3 DirectionToWorld(Vec3 direction) const { return Rotation() * direction; }
    Vec3 DirectionToLocal(Vec3 direction) const { return Rotation().Inverse() * direction; }
    Vec3 Right() const { return Rotation() * engine::Right; }
    Vec3 Up() const { return Rotation() * engine::Up; }
    Vec3 Forward() const { return Rotation() * engine::Forward; }

    /// Makes the component with the given arguments and calls its `OnCreated`, and `OnEnabled` when the node is active.
    template <typename T, typename... Args>
    T& Add(Args&&... args) {
        auto made = std::make_unique<T>(std::forward<Args>(args)...);
        T& component = *made;
        Attach(std::move(made));
        return component;
    }
    /// The first one on this node, or null. `T` may be a base class or an interface.
    template <typename T>
    T* Get() const {
        for (const auto& component : _components)
            if (T* found = Cast<T>(component.get())) return found;
        return nullptr;
    }
    template <typename T>
    T& GetOrAdd() {
        T* found = Get<T>();
        return found ? *found : Add<T>();
    }

    // Searches go depth first, this node included, and pass over what is destroyed.
    template <typename T>
    T* GetBelow(Inactive inactive = Inactive::Skip) const {
        T* found = nullptr;
        Visit(inactive, [&](const Node& node) { return (found = node.Get<T>()) != nullptr; });
        return found;
    }
    template <typename T>
    std::vector<T*> GetAllBelow(Inactive inactive = Inactive::Skip) const {
        std::vector<T*> found;
        Visit(inactive, [&](const Node& node) {
            for (const auto& component : node._components)
                if (T* match = Cast<T>(component.get())) found.push_back(match);
            return false;
        });
        return found;
    }
    /// On this node or the nearest parent.
    template <typename T>
    T* GetAbove() const {
        for (const Node* node = this; node; node = node->_parent)
            if (T* found = node->Get<T>()) return found;
        return nullptr;
    }
    /// A direct child of that name, inactive ones included, or null.
    Node* Child(std::string_view name) const;
    /// The first node below this one of that name, inactive ones included, or null.
    Node* Find(std::string_view name) const;
    /// All below this one whose name contains the text, inactive ones included.
    std::vector<Node*> FindContaining(std::string_view text) const;

    /// Calls `visit` for this node and those below; true ends the walk.
    template <typename F>
    bool Visit(Inactive inactive, F&& visit) const {
        if (inactive == Inactive::Skip && !_active) return false;
        if (visit(*this)) return true;
        for (const Node* child : _children)
            if (child->Visit(inactive, visit)) return true;
        return false;
    }

    /// Changes whenever the node's place in the world may have changed.
    std::uint32_t Moves() const { return _moves; }

private:
    friend class Component;
    friend class Scene;

    explicit Node(std::string name);
    ~Node() override;

    template <typename T>
    static T* Cast(Component* component) {
        return component->IsDestroyed() ? nullptr : dynamic_cast<T*>(component);
    }
    void Attach(std::unique_ptr<Component> component);
    void UpdateActive();
    void Touch();
    void Refresh() const;

    Node* _parent = nullptr;
    std::vector<Node*> _children;
    std::vector<std::unique_ptr<Component>> _components;

    Vec3 _localPosition;
    Quaternion _localRotation;
    Vec3 _localScale = One;
    mutable Matrix4 _toWorld;
    mutable Quaternion _worldRotation;
    mutable bool _stale = true;
    bool _activeSelf = true;
    bool _active = false;
    std::uint32_t _moves = 0;
};

} // namespace engine
