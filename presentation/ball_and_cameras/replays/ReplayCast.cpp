/*
 * Lists the nodes of all athletes once and from then on knows them by their place in that list:
 * entry i of a recorded frame belongs to node i. Find therefore has to come before Record and
 * Show, and frames fit only the list they were recorded with. Show writes recorded poses over the
 * live nodes, after keeping the live ones the first time, and ShowLive puts those back.
 */
#include "presentation/ball_and_cameras/replays/ReplayCast.h"

#include <algorithm>

#include "presentation/athletes/AthletePresenter.h"
#include "presentation/athletes/modelled/DazeStars.h"
#include "presentation/ball_and_cameras/ball/BallPresenter.h"

using engine::Node;
using engine::Quaternion;
using engine::Vec3;

namespace presentation {
namespace {

void AddWithChildren(Node& node, std::vector<engine::Ref<Node>>& nodes) {
    nodes.emplace_back(node);
    for (Node* child : node.Children()) AddWithChildren(*child, nodes);
}

} // namespace

void ReplayCast::Find() {
    // Must precede Forget, which drops the list and the mark that live poses are being kept. After
    // it they could not be given back.
    ShowLive();
    Forget();
    for (AthletePresenter* athlete : _hall.GetAllBelow<AthletePresenter>(engine::Inactive::Include)) {
        _athletes.emplace_back(athlete);
        AddWithChildren(athlete->Owner(), _nodes);
    }
    for (std::size_t i = 0; i < _nodes.size(); ++i) {
        _index[_nodes[i]] = i;
        if (_nodes[i]->Name == DazeStars::NodeName) _stars.push_back(i);
    }
    _ball = _hall.GetBelow<BallPresenter>(engine::Inactive::Include);
    // KeepLive writes by index and does not grow these.
    _live.resize(_nodes.size());
    _liveStars.resize(_stars.size());
}

void ReplayCast::Forget() {
    _isAway = false;
    _athletes.clear();
    _nodes.clear();
    _index.clear();
    _stars.clear();
}

bool ReplayCast::IsOutdated() const {
    std::size_t count = 0;
    for (const auto& athlete : _athletes) {
        if (!athlete) return true;
        athlete->Owner().Visit(engine::Inactive::Include, [&](const Node&) {
            ++count;
            return false;
        });
    }
    // Compares numbers only: two athletes of 30 nodes each make 60, and one that loses a node
    // leaves 59.
    return count != _nodes.size();
}

std::optional<std::size_t> ReplayCast::IndexOf(const Node& node) const {
    const auto found = _index.find(&node);
    return found == _index.end() ? std::nullopt : std::optional(found->second);
}

Node* ReplayCast::Athlete(gameplay::TeamSide side, gameplay::AthleteId id) const {
    for (const auto& athlete : _athletes)
        if (athlete && athlete->Team() == side && athlete->Id() == id) return &athlete->Owner();
    return nullptr;
}

bool ReplayCast::IsBallLoose() const { return _ball && _ball->Loose(); }

// The slot needs room for NodeCount places and StarCount stars. When a node is gone, the places
// before it have already been written, so a slot that got false must not be used.
bool ReplayCast::Record(Take::Slot slot) const {
    for (std::size_t i = 0; i < _nodes.size(); ++i) {
        const Node* const node = _nodes[i];
        if (!node) return false;
        slot.Nodes[i] = {node->LocalPosition(), node->LocalRotation()};
    }
    for (std::size_t i = 0; i < _stars.size(); ++i) slot.Stars[i] = _nodes[_stars[i]]->IsActiveSelf();
    slot.Moment.Ball = Ball();
    return true;
}

bool ReplayCast::Show(const Take::Frame& from, const Take::Frame& to, float share, const Take::BallPlace& ball) {
    // Checked before anything moves, so a failure leaves all poses as they were and KeepLive meets
    // no missing node.
    if (std::ranges::any_of(_nodes, [](const auto& node) { return !node; })) return false;
    // Only the first moment shown finds the live poses. Later ones would keep a recorded pose as
    // if it were live.
    if (!_isAway) KeepLive();
    for (std::size_t i = 0; i < _nodes.size(); ++i) {
        const Take::Place &a = from.Nodes[i], &b = to.Nodes[i];
        _nodes[i].Get()->SetLocal(Vec3::Lerp(a.Position, b.Position, share),
                                  Quaternion::Slerp(a.Rotation, b.Rotation, share));
    }
    // Being seen cannot be blended, so the nearer frame decides; at exactly 0.5 it is the later
    // one.
    const auto& stars = share < 0.5f ? from.Stars : to.Stars;
    for (std::size_t i = 0; i < _stars.size(); ++i) _nodes[_stars[i]]->SetActive(stars[i] != 0);
    PlaceBall(ball);
    return true;
}

void ReplayCast::FaceStars(Vec3 eye, float spin) {
    constexpr float Size = 0.065f;
    for (std::size_t i = 0; i < _stars.size(); ++i) {
        Node& star = *_nodes[_stars[i]];
        if (!star.IsActiveSelf()) continue;
        // Each star is 40 degrees ahead of the one before in the list, so they do not spin in
        // step. Positions and visibility are those that Show has just set.
        star.SetRotation(DazeStars::Facing(star.Position(), eye, spin + 40.0f * static_cast<float>(i)));
        // Dividing by the parent's scale keeps the size equal for all bodies: below a parent of
        // 1.3 the local scale becomes 0.05. The floor of 0.01 avoids a division by zero.
        const float outer = star.Parent() ? star.Parent()->Scale().X : 1.0f;
        star.SetLocalScale(Size / std::max(outer, 0.01f));
    }
}

void ReplayCast::KeepLive() {
    _isAway = true;
    for (std::size_t i = 0; i < _nodes.size(); ++i) _live[i] = {_nodes[i]->LocalPosition(), _nodes[i]->LocalRotation()};
    for (std::size_t i = 0; i < _stars.size(); ++i)
        _liveStars[i] = {_nodes[_stars[i]]->LocalScale(), _nodes[_stars[i]]->IsActiveSelf()};
    _liveBall = Ball();
}

void ReplayCast::ShowLive() {
    if (!_isAway) return;
    _isAway = false;
    for (std::size_t i = 0; i < _nodes.size(); ++i)
        if (Node* const node = _nodes[i]) node->SetLocal(_live[i].Position, _live[i].Rotation);
    for (std::size_t i = 0; i < _stars.size(); ++i) {
        Node* const star = _nodes[_stars[i]];
        if (!star) continue;
        // FaceStars changes the scale, which the places in `_live` do not hold.
        star->SetLocalScale(_liveStars[i].Scale);
        star->SetActive(_liveStars[i].Seen);
    }
    PlaceBall(_liveBall);
}

Take::BallPlace ReplayCast::Ball() const {
    if (!_ball) return {};
    const Node& node = _ball->Owner();
    // Position and rotation are in the world, but the scale is local. PlaceBall takes them in the
    // same form, for recorded moments and for the live one.
    return {node.Position(), node.Rotation(), node.LocalScale(), _ball->DrawnSpinRotation()};
}

void ReplayCast::PlaceBall(const Take::BallPlace& ball) {
    if (_ball) _ball->DrawReplay(ball.Position, ball.Rotation, ball.Scale, ball.Spin);
}

} // namespace presentation
