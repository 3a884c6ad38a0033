#pragma once

#include "engine/render/Material.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/Strips.h"
#include "engine/scene/Component.h"
#include "engine/scene/Node.h"
#include "engine/text/TextMesh.h"

/// A hall with everything that the engine can draw: wood, lines, net, figures in motion, a ball with its trail, sparks,
/// letters in the world, labels and buttons.
class TestScene : public engine::Component {
public:
    /// The labels and buttons of the match display; off for pictures of the hall alone.
    bool ShowsGui = true;
    int Presses = 0;
    /// Pixels of each side; drawn before the first picture.
    int ReflectionSize = 256;

protected:
    void OnCreated() override;
    void OnTick() override;
    void OnLateTick() override;
    void OnGui() override;
    void OnDestroyed() override;

private:
    void BuildLight();
    void BuildFloor();
    void BuildHall();
    void BuildNet();
    void BuildFigures();
    void BuildBall();
    void CaptureReflection();

    engine::Ref<engine::Node> _ball;
    engine::Ref<engine::TrailRenderer> _trail;
    engine::Ref<engine::ParticleSystem> _sparks;
    std::vector<std::shared_ptr<engine::Material>> _polished;
    bool _captured = false;
    base::Subscription _renewed;
    float _threw = -1.0f;
};
