#pragma once

#include <optional>
#include <unordered_map>
#include <vector>

#include "engine/core/Math.h"
#include "engine/scene/Node.h"
#include "gameplay/core/Identifiers.h"
#include "gameplay/core/TeamSide.h"
#include "presentation/ball_and_cameras/replays/Take.h"

namespace presentation {

class AthletePresenter;
class BallPresenter;

/// All that moves in a replay: the athletes with every node below them, and the ball. Recorded moments are shown with
/// the very nodes of the live match, which get their own poses back before the match moves them on.
class ReplayCast {
public:
    /// Looks for everybody below `hall`, which must outlive the cast.
    explicit ReplayCast(const engine::Node& hall) : _hall(hall) {}

    void Find();
    /// Somebody got a new body, or lost a part of it.
    bool IsOutdated() const;
    void Forget();

    bool IsEmpty() const { return _nodes.empty(); }
    std::size_t NodeCount() const { return _nodes.size(); }
    std::size_t StarCount() const { return _stars.size(); }
    const std::vector<engine::Ref<engine::Node>>& Nodes() const { return _nodes; }
    /// Where the node stands in each frame; none for one that is not recorded.
    std::optional<std::size_t> IndexOf(const engine::Node& node) const;
    const std::vector<engine::Ref<AthletePresenter>>& Athletes() const { return _athletes; }
    /// His node; null when he is not drawn.
    engine::Node* Athlete(gameplay::TeamSide side, gameplay::AthleteId id) const;
    const engine::Node& Hall() const { return _hall; }
    /// Nobody can play the ball any more.
    bool IsBallLoose() const;

    /// Writes how everybody is drawn now. False when a part of a body is gone.
    bool Record(Take::Slot slot) const;
    /// Shows a moment between two frames, 0 to 1. False when a part of a body is gone.
    bool Show(const Take::Frame& from, const Take::Frame& to, float share, const Take::BallPlace& ball);
    /// Turns the stars that are seen to the eye, and lets them spin by so many degrees.
    void FaceStars(engine::Vec3 eye, float spin);
    /// Puts everybody back to where the match has him.
    void ShowLive();

private:
    struct LiveStar {
        engine::Vec3 Scale;
        bool Seen;
    };

    void KeepLive();
    Take::BallPlace Ball() const;
    void PlaceBall(const Take::BallPlace& ball);

    const engine::Node& _hall;
    std::vector<engine::Ref<AthletePresenter>> _athletes;
    std::vector<engine::Ref<engine::Node>> _nodes;
    std::unordered_map<const engine::Node*, std::size_t> _index;
    /// Which of the nodes are stars over dazed heads.
    std::vector<std::size_t> _stars;
    engine::Ref<BallPresenter> _ball;

    // How everybody was drawn before a recorded moment took his place.
    bool _isAway = false;
    std::vector<Take::Place> _live;
    std::vector<LiveStar> _liveStars;
    Take::BallPlace _liveBall;
};

} // namespace presentation
