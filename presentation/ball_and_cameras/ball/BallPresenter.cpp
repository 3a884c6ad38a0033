/*
 * Draws the ball each frame along with its shadow, halo, drop line and trail. Sync takes the
 * position from the loose ball or from the match, sizes and squashes the ball for it, and only
 * then pushes it out of the athletes, since that needs the final shape. The extras follow from the
 * corrected position. Spin is fed by launches as they happen, outside Sync. The diameter, segment
 * and rally kept from one frame are read in the next, so the order of steps in Sync matters.
 */
#include "presentation/ball_and_cameras/ball/BallPresenter.h"

#include <utility>
#include <vector>

#include "engine/platform/Screen.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/athletes/AthletePresenter.h"
#include "presentation/athletes/motion/DefenseMotion.h"
#include "presentation/body/ServePresentation.h"
#include "presentation/live_match/ImpactFeedback.h"
#include "presentation/venues/court/CourtMaterials.h"
#include "presentation/venues/court/DownloadedVolleyballArt.h"

namespace presentation {

using engine::Node;
using engine::Quaternion;
using engine::Vec3;
using gameplay::BallFlightPlan;
using gameplay::ContactKind;
using gameplay::MatchSimulation;

namespace {

/// How large the ball should be seen, as a share of the upright screen's width.
constexpr float ShareOfScreen = 0.022f;
constexpr float DropLineHeight = 2.6f;
/// A launch shows only when it is seen at once.
constexpr float FreshLaunch = 0.05f;
constexpr float BridgeSeconds = 0.05f;
constexpr float LooseTrailSpeed = 7.0f;

/// A wide window counts as an upright one of its shape and height.
float UprightWidth() {
    // An upright screen of 900 by 1600 gives 900. A wide one of 1600 by 900 gives 900 * 900 /
    // 1600, about 506.
    const engine::Vec2 screen = engine::Screen::Size();
    return screen.X < screen.Y ? screen.X : screen.Y * screen.Y / screen.X;
}

/// Takes the ball's art off its node, so that it can turn by itself.
Node& Pivot(Node& ball) {
    // The children are copied before the pivot is made: it would otherwise be among them, and
    // moving a part changes the list that is being walked.
    const std::vector<Node*> art(ball.Children().begin(), ball.Children().end());
    Node& pivot = Node::Create("Ball spin", &ball);
    for (Node* part : art) part->SetParent(&pivot);
    return pivot;
}

Node& BallShadow(Node& hall) {
    Node& shadow = Node::Create("Projection", &hall);
    auto& disc = shadow.Add<engine::MeshRenderer>(engine::Mesh::Cylinder(),
                                                  CourtMaterials::MakeMaterial({0.02f, 0.06f, 0.09f, 0.32f}, true));
    disc.Shadows = engine::ShadowMode::Off;
    disc.ReceivesShadows = false;
    return shadow;
}

// Metres from the camera at which the ball begins to shine, and at which it shines fully.
constexpr float HaloFrom = 11.0f, HaloFull = 19.0f;
constexpr float HaloStrength = 0.42f;
/// Balls across.
constexpr float HaloWidth = 3.4f;

/// Light around the ball, by which the eye finds it before a crowd.
Node* BallHalo(Node& hall) {
    // Without the shader there is no halo, and those who draw it have to check for null.
    const auto shader = engine::Shader::Find("Glow");
    if (!shader) return nullptr;
    const auto light = std::make_shared<engine::Material>(shader, "Ball halo");
    light->Switch("ROUND", true);
    Node& halo = Node::Create("Ball halo", &hall);
    halo.Add<engine::MeshRenderer>(engine::Mesh::Quad(), light).Shadows = engine::ShadowMode::Off;
    return &halo;
}

engine::LineRenderer& DropLine(Node& hall) {
    auto& line = Node::Create("Ball drop line", &hall).Add<engine::LineRenderer>();
    line.SetMaterial(CourtMaterials::MakeMaterial({1.0f, 1.0f, 0.8f, 0.35f}, true));
    line.Shadows = engine::ShadowMode::Off;
    line.StartWidth = line.EndWidth = 0.012f;
    line.Points.resize(2);
    line.SetEnabled(false);
    return line;
}

/// Width of the shadow of a ball so far above the floor.
float ShadowWidth(float height) { return 0.48f + 0.2f * base::Clamp01(height / 8.0f); }

} // namespace

BallPresenter& BallPresenter::Create(Node& hall, MatchSimulation& match, ImpactFeedback& feedback) {
    // The art has to hang below the ball before the component is added, as the constructor moves
    // it to the pivot.
    Node& ball = DownloadedVolleyballArt::CreateBall(hall);
    ball.SetLocalScale(SmallestDiameter);
    return ball.Add<BallPresenter>(ball, hall, match, feedback);
}

BallPresenter::BallPresenter(Node& ball, Node& hall, MatchSimulation& match, ImpactFeedback& feedback)
    : _match(match),
      _feedback(feedback),
      _athletes(hall),
      _keepOff(match, _athletes),
      _afterPlay(match, hall, feedback, _squash, _athletes, _keepOff),
      _pivot(Pivot(ball)),
      _shadow(BallShadow(hall)),
      _halo(BallHalo(hall)),
      _dropLine(DropLine(hall)),
      _trail(ball) {}

void BallPresenter::OnCreated() {
    ServePresentation::Forget(_match);
    // Heard as an event rather than looked up in Sync, so that a flight that starts and ends
    // between two frames still reaches the spin.
    _launches = _match.Ball().FlightLaunched.Add([this](const auto& plan) { _spin.Launch(plan, _match.Ball()); });
    _listening = _match.Events().AddListener(*this);
}

void BallPresenter::OnDestroyed() { ServePresentation::Forget(_match); }

void BallPresenter::Sync(float simTime, bool reducedMotion) {
    _drawnTime = simTime;
    // Last frame's size: the new one depends on the position, which the loose ball can give only
    // after a step that needs a radius.
    const float radius = _diameter * 0.5f;
    const bool loose = _afterPlay.Follow(simTime, radius);
    BallAfterPlay::Change change;
    Vec3 position;
    if (loose) {
        position = _afterPlay.Ball()->Position();
        _spin.Roll(_afterPlay.Ball()->Spin(), simTime);
    } else {
        position =
            ServePresentation::BallPosition(_match, simTime, PresentationLag) + BlockReboundBridge(_match, simTime);
        // While the old ball shrinks away, this replaces the position by that of the old one.
        change = _afterPlay.HandOver(simTime, reducedMotion, radius, position);
        _spin.Fly(_match.Ball(), simTime);
        SquashLaunch(simTime);
    }
    // Size zero also turns off the halo and the drop line and stops the trail from emitting.
    if (IsInCart && IsInCart(simTime)) change.Size = 0.0f;
    _diameter = DiameterAt(position);
    Shape(simTime, reducedMotion, change.Size * _diameter);
    // Half the scale that Shape has just set, so the ball is kept off the athletes as the squashed
    // body that is seen.
    const BallShape shape{Owner().LocalScale() * 0.5f, Owner().Rotation()};
    position = loose ? _keepOff.CorrectLoose(position, shape, simTime) : _keepOff.Correct(position, shape, simTime);
    Owner().SetPosition(position);

    // A loose or leaving ball may be over something other than the court, so the hall is asked for
    // the floor below it. In both cases a ball has got loose before, so it is not null.
    const bool offCourt = loose || change.IsLeaving;
    DrawShadow(position, offCourt ? _afterPlay.Ball()->FloorAt(position.X, position.Z) : 0.0f, change.Size);
    DrawHalo(position, change.Size);
    const bool visible = change.Size > 0.0f;
    DrawDropLine(position, ShowDropLine && !reducedMotion && !loose && visible && _match.Ball().InFlight() &&
                               !_match.Clock().IsPaused() && position.Y > DropLineHeight);
    DrawTrail(simTime, reducedMotion, visible);
    // Kept last, since the launch squash and the trail compare them with the current ones to
    // notice a new flight.
    _rally = _match.Rules().RallyId();
    _segment = _match.Ball().CurrentSegmentId();
}

float BallPresenter::DiameterAt(Vec3 position) {
    const engine::Camera* camera = engine::Camera::Main();
    if (!camera) return SmallestDiameter;
    // How many pixels a metre across the view takes at the ball. On an upright screen 1000 pixels
    // wide the ball should cover 22; at 100 pixels to the metre that makes 0.22 metres, before the
    // limits. The lower bound of one pixel keeps the division from blowing up.
    const Vec3 metre = camera->ToScreen(position + camera->Owner().Right()) - camera->ToScreen(position);
    const float wanted = ShareOfScreen * UprightWidth();
    return base::Clamp(wanted / std::max(metre.Length(), 1.0f), SmallestDiameter, LargestDiameter);
}

void BallPresenter::SquashLaunch(float simTime) {
    const BallFlightPlan* const plan = _match.Ball().Plan().get();
    // Passes only in the first frame that meets the segment. A flight met 0.05 seconds or more
    // after its start is left unsquashed.
    if (!plan || plan->SegmentId() == _segment || simTime - plan->StartSimTime() >= FreshLaunch) return;
    const ContactKind kind = plan->ShotKind();
    if (kind != ContactKind::Serve && kind != ContactKind::Attack && kind != ContactKind::Block) return;
    const Vec3 velocity = plan->InitialVelocity();
    // 0.04 up to 8 m/s, 0.11 at 17 and 0.18 from 26 on, along the direction of flight.
    _squash.Strike(velocity, 0.04f + 0.14f * base::Clamp01((velocity.Length() - 8.0f) / 18.0f), simTime);
}

void BallPresenter::Shape(float simTime, bool reducedMotion, float diameter) {
    _squashed = reducedMotion ? 0.0f : _squash.At(simTime);
    // Widening by half of what is lost in height nearly keeps the volume: at 0.1 the sides are
    // 1.05 and the height 0.9, which gives 0.99.
    const float across = (1.0f + _squashed * 0.5f) * diameter;
    Owner().SetRotation(_squashed == 0.0f ? Quaternion::Identity : Quaternion::FromTo(engine::Up, _squash.Normal()));
    Owner().SetLocalScale({across, (1.0f - _squashed) * diameter, across});
    // A world rotation, set after that of the ball, so that the tilt of the squash does not turn
    // the art.
    _pivot.SetRotation(_spin.Rotation());
}

void BallPresenter::DrawShadow(Vec3 position, float floor, float size) {
    // The shadow widens with height, from 0.48 on the floor to 0.68 at 8 metres and above, and
    // shrinks with a ball that is vanishing.
    const float width = size * ShadowWidth(position.Y - floor);
    _shadow.SetPosition(position.WithY(floor + 0.02f));
    _shadow.SetLocalScale({width, 0.01f, width});
}

void BallPresenter::DrawHalo(Vec3 position, float size) {
    const engine::Camera* camera = engine::Camera::Main();
    if (!_halo || !camera) return;
    const Vec3 way = position - camera->Owner().Position();
    const float distance = way.Length(), share = base::Clamp01((distance - HaloFrom) / (HaloFull - HaloFrom));
    // At 15 metres the share is 0.5. Up to 11 metres it is zero and the halo is switched off,
    // which also keeps a distance of zero from reaching the division below.
    _halo->SetActive(share > 0.0f && size > 0.0f);
    if (!_halo->IsActive()) return;
    // 0.6 diameters beyond the ball's centre as the camera sees it, so the quad lies just behind
    // the ball and shines around its edge.
    _halo->SetWorld(position + way * (0.6f * _diameter / distance), camera->Owner().Rotation());
    _halo->SetLocalScale(HaloWidth * _diameter * size);
    _halo->Get<engine::MeshRenderer>()->Material()->SetColor(engine::Color::White.WithAlpha(HaloStrength * share));
}

void BallPresenter::DrawDropLine(Vec3 position, bool visible) {
    _dropLine.SetEnabled(visible);
    _dropLine.Points[0] = position.WithY(0.04f);
    // Ends at the underside of the ball, not at its centre.
    _dropLine.Points[1] = position.WithY(position.Y - _diameter * 0.5f);
}

void BallPresenter::DrawTrail(float simTime, bool reducedMotion, bool visible) {
    const gameplay::BallSimulation& ball = _match.Ball();
    // A pause or a ball at rest drops the trail altogether, so none is left hanging when play goes
    // on.
    if (reducedMotion || !ball.InFlight() || _match.Clock().IsPaused()) {
        _trail.Clear();
        _trail.SetEmitting(false);
        return;
    }
    const std::int32_t segment = ball.CurrentSegmentId();
    const auto side = _match.Ledger().LastTouchTeam();

    BallTrail::Flight flight;
    // Nearly half white over the kit colour of the team that touched last; plain before any touch.
    flight.Ink = side ? engine::Color::Lerp(AthletePresenter::DefaultKit(*side), engine::Color::White, 0.45f)
                      : BallTrail::PlainInk;
    flight.Speed = (Loose() ? _afterPlay.Ball()->Velocity() : ball.VelocityAt(simTime)).Length();
    flight.Size = _diameter / SmallestDiameter;
    flight.Tier = _feedback.FireBall(segment) ? 3 : _feedback.SkillTier();
    flight.IsStrong = _feedback.StrongTrail();
    if (Staging && !Loose()) flight.Staged = Staging->Trail(segment);
    _trail.Show(BallTrail::LookOf(flight));

    // A new flight starts its own trail; otherwise a line would join it to the end of the last
    // one.
    if (segment != _segment || _match.Rules().RallyId() != _rally) _trail.Clear();
    // Not before the picture has come to the touch: the trail would begin with a hook.
    const bool isUnderWay = simTime >= ball.Plan()->StartSimTime();
    // A loose ball leaves a trail only above 7 m/s, so one that rolls to rest draws none.
    _trail.SetEmitting(visible && isUnderWay && (!Loose() || flight.Speed > LooseTrailSpeed));
}

// Shows a recorded pose without touching the state that Sync keeps. The spin is relative to the
// ball's rotation here, whereas Sync sets it in world space.
void BallPresenter::DrawReplay(Vec3 position, Quaternion rotation, Vec3 scale, Quaternion spin) {
    Owner().SetWorld(position, rotation);
    Owner().SetLocalScale(scale);
    _pivot.SetLocalRotation(spin);
    DrawShadow(position, 0.0f, 1.0f);
    // The halo would face the live camera, not the replay's.
    if (_halo) _halo->SetActive(false);
    // Its points are those of the live ball.
    _trail.Clear();
}

// A block's flight may start away from the plane in which the hands are drawn. The ball first
// appears at the hands, and the gap closes within 0.05 seconds: with hands at 0.5 and a start at
// 0.2, the shift is 0.3 at first, 0.15 halfway and then zero. Only Z is shifted.
Vec3 BallPresenter::BlockReboundBridge(const MatchSimulation& match, float simTime) {
    const BallFlightPlan* const plan = match.Ball().Plan().get();
    if (!plan || plan->ShotKind() != ContactKind::Block || simTime < plan->StartSimTime()) return {};
    const float done = engine::Smoothstep((simTime - plan->StartSimTime()) / BridgeSeconds);
    const float hands = DefenseMotion::BlockPlaneZ(plan->InitiatingTeam(), match.Tuning());
    return {0.0f, 0.0f, (1.0f - done) * (hands - plan->StartPosition().Z)};
}

} // namespace presentation
