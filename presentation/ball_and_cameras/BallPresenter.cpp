/*
 * Draws the ball as a plain yellow sphere: Create hangs its node below the parent, and Sync moves
 * it along with the match.
 */
#include "presentation/ball_and_cameras/BallPresenter.h"

#include "engine/Mesh.h"
#include "engine/Node.h"
#include "engine/Renderer.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/venues/GrayboxCourtBuilder.h"

namespace presentation {

BallPresenter& BallPresenter::Create(engine::Node& parent, gameplay::MatchSimulation& match, ImpactFeedback&) {
    engine::Node& node = engine::Node::Create("Ball", &parent);
    node.SetLocalScale(2.0f * match.Geometry().BallRadius);
    node.Add<engine::MeshRenderer>(engine::Mesh::Sphere(), GrayboxCourtBuilder::MakeMaterial({0.98f, 0.86f, 0.35f}));
    return node.Add<BallPresenter>(match);
}

void BallPresenter::Sync(float simTime, bool) {
    // Match positions are taken as local ones, so the ball moves with its parent node.
    Owner().SetLocalPosition(_match.Ball().PresentationPositionAt(simTime));
}

} // namespace presentation
