#pragma once

#include <optional>
#include <utility>
#include <vector>

#include "engine/scene/Component.h"
#include "presentation/training/rules/WarmUpExercise.h"
#include "presentation/venues/warm_up/WarmUpKit.h"
#include "presentation/venues/warm_up/WarmUpMarks.h"

namespace gameplay {
class MatchSimulation;
} // namespace gameplay

namespace presentation {

class WarmUpCoach;

/// Dresses the hall for a warm-up: a banner with the exercise, carts full of balls, and the marks of the drill.
class WarmUpProps final : public engine::Component {
public:
    static WarmUpProps& Create(engine::Node& root, const gameplay::MatchSimulation& match);

    explicit WarmUpProps(const gameplay::MatchSimulation& match) : _match(match) {}

    /// Whose balls and marks are shown; null for none. Must be taken away before he goes.
    const WarmUpCoach* Coach = nullptr;
    /// The carts have taken the ball from the match.
    bool HasTheBall(float simTime) const;

    WarmUpMarks& Marks() { return *_marks; }
    void ShowBanner(WarmUpExercise exercise);
    /// Footprints that look to the net.
    void ShowStart(const std::optional<engine::Vec3>& spot);
    /// From, to.
    void ShowArrow(const std::optional<std::pair<engine::Vec3, engine::Vec3>>& way);

protected:
    void OnCreated() override;
    void OnLateTick() override;

private:
    void BuildBanner();
    void BuildStation();
    void BuildSpareCarts();
    engine::Node& Decal(const char* name, const char* picture, float width, float height);
    void PutBall(std::size_t index, engine::Vec3 at);

    const gameplay::MatchSimulation& _match;
    WarmUpKit _kit;
    std::optional<WarmUpMarks> _marks;
    engine::TextMesh* _bannerTitle = nullptr;
    engine::TextMesh* _bannerLine = nullptr;
    engine::MeshRenderer* _bannerIcon = nullptr;
    std::optional<WarmUpExercise> _onBanner;
    engine::Node* _footprints = nullptr;
    engine::Node* _arrow = nullptr;
    std::vector<engine::Node*> _balls;
};

} // namespace presentation
