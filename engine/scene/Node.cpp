/*
 * Builds the tree of nodes, with its components, activity and places in the world. A node hangs in
 * its parent's list or among the scene's roots, and activity flows down from there through
 * `UpdateActive`. Writes to a local place only mark the node and those below as stale; reading a
 * world value works it out again by way of the parents. Destroying takes a branch off the tree at
 * once and queues it in the scene.
 */
#include "engine/scene/Node.h"

#include "engine/core/Log.h"
#include "engine/scene/SceneState.h"

namespace engine {

Node::Node(std::string name) : Name(std::move(name)) { ++Scene::Current().Nodes; }
Node::~Node() { --Scene::Current().Nodes; }

Node& Node::Create(std::string name, Node* parent) {
    const bool isLate = parent && parent->IsDestroyed();
    // A destroyed parent takes no more children. The node is made as a root and destroyed at once,
    // so the caller still gets a usable reference.
    if (isLate) parent = nullptr;
    Node& node = *new Node(std::move(name));
    node._parent = parent;
    (parent ? parent->_children : Scene::Current().Roots).push_back(&node);
    node._active = !parent || parent->_active;
    if (isLate) node.Destroy();
    return node;
}

// Starts at the parent, so a node is not below itself; `SetParent` tests that case apart.
bool Node::IsBelow(const Node& other) const {
    for (const Node* node = _parent; node; node = node->_parent)
        if (node == &other) return true;
    return false;
}

void Node::SetParent(Node* parent, Keep keep) {
    // A destroyed node has left its list already and must not enter another.
    if (parent == _parent || IsDestroyed()) return;
    if (parent == this || (parent && parent->IsBelow(*this)))
        throw base::InvalidOperationError("A node cannot be below itself: " + Name);
    if (parent && parent->IsDestroyed()) return Destroy();
    // Read while the old parent still counts, as the same calls give other results after the move.
    const Vec3 position = Position(), scale = Scale();
    const Quaternion rotation = Rotation();
    std::erase(_parent ? _parent->_children : Scene::Current().Roots, this);
    _parent = parent;
    (parent ? parent->_children : Scene::Current().Roots).push_back(this);
    // The new parent may be stale, and a fresh node below a stale one would miss later changes.
    Touch();
    if (keep == Keep::World) {
        SetWorld(position, rotation);
        SetScale(scale);
    }
    UpdateActive();
}

void Node::SetActive(bool active) {
    _activeSelf = active;
    UpdateActive();
}

void Node::UpdateActive() {
    const bool active = _activeSelf && (!_parent || _parent->_active);
    if (active == _active) return;
    _active = active;
    // By index and by copy: a callback may add to both lists, or turn the node off again.
    for (std::size_t i = 0; i < _components.size() && _active == active; ++i) {
        // Routines end before `OnDisabled` runs. Switching off a single component does not come
        // through here and leaves them running.
        if (!active) Scene::Current().StopRoutinesOf(*_components[i]);
        _components[i]->UpdateActive();
    }
    for (Node* child : std::vector<Node*>(_children)) {
        // A callback has switched this node back, and that inner call has already dealt with the
        // children.
        if (_active != active) return;
        // A child that a callback moved elsewhere was updated by its own `SetParent`.
        if (child->_parent == this) child->UpdateActive();
    }
}

void Node::Attach(std::unique_ptr<Component> made) {
    auto& scene = Scene::Current();
    Component& component = *made;
    component._owner = this;
    component._number = ++scene.LastNumber;
    // Marked before the callbacks: `OnCreated` still runs, but `UpdateActive` will not enable the
    // component.
    if (IsDestroyed()) component.MarkDestroyed();
    // Owned by the node before any callback, so that `OnCreated` can already find it there.
    _components.push_back(std::move(made));
    for (auto* list : {&scene.Fresh, &scene.Ticking, &scene.Late, &scene.Painting, &scene.All})
        list->push_back(&component);
    scene.LateSorted = false;
    Guarded(Name, [&] { component.OnCreated(); });
    component.UpdateActive();
}

void Node::Destroy() {
    if (IsDestroyed()) return;
    std::erase(_parent ? _parent->_children : Scene::Current().Roots, this);
    // Only the top of the branch is queued; what lies below stays attached to it and is just
    // marked.
    Scene::Current().DeadNodes.push_back(this);
    const auto mark = [](const auto& self, Node& node) -> void {
        node.MarkDestroyed();
        for (const auto& component : node._components) component->MarkDestroyed();
        for (Node* child : node._children) self(self, *child);
    };
    mark(mark, *this);
}

Node* Node::Child(std::string_view name) const {
    for (Node* child : _children)
        if (child->Name == name) return child;
    return nullptr;
}

// Goes down each branch before the next: a match deep below the first child wins over the second
// child itself.
Node* Node::Find(std::string_view name) const {
    for (Node* child : _children) {
        if (child->Name == name) return child;
        if (Node* found = child->Find(name)) return found;
    }
    return nullptr;
}

std::vector<Node*> Node::FindContaining(std::string_view text) const {
    std::vector<Node*> found;
    const auto search = [&](const auto& self, const Node& node) -> void {
        for (Node* child : node._children) {
            // A match does not end the search below it, and an empty text matches all nodes below.
            if (child->Name.find(text) != std::string::npos) found.push_back(child);
            self(self, *child);
        }
    };
    search(search, *this);
    return found;
}

// A stale node has only stale nodes below it, since reading one refreshes all above it. So each write marks at most
// what was read since the last one.
void Node::Touch() {
    if (_stale) return;
    _stale = true;
    // Counts only the step from fresh to stale, so several writes without a read between them add
    // one.
    ++_moves;
    for (Node* child : _children) child->Touch();
}

void Node::Refresh() const {
    _toWorld = Matrix4::Place(_localPosition, _localRotation, _localScale);
    _worldRotation = _localRotation;
    if (_parent) {
        // This call comes first because it brings the parent up to date; the next line reads the
        // parent's rotation directly.
        _toWorld = _parent->LocalToWorld() * _toWorld;
        _worldRotation = _parent->_worldRotation * _localRotation;
    }
    _stale = false;
}

void Node::SetLocalPosition(Vec3 position) {
    _localPosition = position;
    Touch();
}

void Node::SetLocalRotation(Quaternion rotation) {
    _localRotation = rotation;
    Touch();
}

void Node::SetLocalScale(Vec3 scale) {
    _localScale = scale;
    Touch();
}

void Node::SetLocal(Vec3 position, Quaternion rotation) {
    _localPosition = position;
    _localRotation = rotation;
    Touch();
}

Quaternion Node::Rotation() const {
    if (_stale) Refresh();
    return _worldRotation;
}

Vec3 Node::Scale() const {
    const Matrix4& world = LocalToWorld();
    // Measured along the node's own axes and not as a length, so that a mirrored axis keeps its
    // minus sign.
    return {Vec3::Dot(world.Direction(engine::Right), Right()), Vec3::Dot(world.Direction(engine::Up), Up()),
            Vec3::Dot(world.Direction(engine::Forward), Forward())};
}

void Node::SetPosition(Vec3 position) { SetLocalPosition(_parent ? _parent->ToLocal(position) : position); }

void Node::SetRotation(Quaternion rotation) {
    // World rotation is the parent's times the local one, so the parent's inverse goes on the
    // left. Normalizing keeps rounding errors from adding up.
    SetLocalRotation(_parent ? (_parent->Rotation().Inverse() * rotation).Normalized() : rotation);
}

void Node::SetScale(Vec3 scale) {
    if (_parent) {
        const Vec3 outer = _parent->Scale();
        // For 3 in the world under a parent of 2 the local scale is 1.5. Under a parent of 0 no
        // scale would do, and 0 avoids infinity.
        const auto share = [](float wanted, float given) { return given != 0.0f ? wanted / given : 0.0f; };
        scale = {share(scale.X, outer.X), share(scale.Y, outer.Y), share(scale.Z, outer.Z)};
    }
    SetLocalScale(scale);
}

void Node::SetWorld(Vec3 position, Quaternion rotation) {
    SetPosition(position);
    SetRotation(rotation);
}

void Node::LookAt(Vec3 point, Vec3 up) {
    const Vec3 way = point - Position();
    // A point at the node's own position gives no direction, so the rotation stays.
    if (LengthSquared(way) > 0.0f) SetRotation(Quaternion::Look(way, up));
}

} // namespace engine
