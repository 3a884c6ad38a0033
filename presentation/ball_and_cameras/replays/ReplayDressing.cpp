/*
 * Dresses the picture of a replay with a dark vignette before the lens and a mark where the ball
 * came down, and hides whoever stands between the eye and the play. Begin prepares all this for
 * one segment, Draw brings it up to date for a moment, and End takes it away. Draw reads the eye's
 * place, rotation and lens, so the camera has to be moved first. A bystander once hidden stays so
 * until End or the next Begin, which both give back the renderers switched off here.
 */
#include "presentation/ball_and_cameras/replays/ReplayDressing.h"

#include <cmath>

#include "engine/render/Camera.h"
#include "presentation/athletes/AthletePresenter.h"
#include "presentation/athletes/courtside/CourtsidePresenter.h"
#include "presentation/ball_and_cameras/replays/CourtCast.h"
#include "presentation/ball_and_cameras/replays/ReplayCast.h"
#include "presentation/ball_and_cameras/replays/ReplayFraming.h"
#include "presentation/ball_and_cameras/replays/ReplaySegment.h"
#include "presentation/venues/court/CourtMaterials.h"

using engine::Node;
using engine::Vec3;

namespace presentation {
namespace {

/// Metres before the lens.
constexpr float VignetteAt = 0.3f;
constexpr float VignetteDarkest = 0.72f;
constexpr engine::Color MarkColor{1.0f, 0.85f, 0.25f, 0.85f};
/// Across, thick and along the ball's way.
constexpr Vec3 MarkSize{0.294f, 0.002f, 0.462f};
// Replaces the height of the landing point, so the mark lies at one level wherever the ball's
// centre was.
constexpr float MarkHeight = 0.012f;

constexpr float PersonHeight = 1.9f;
constexpr float StandHeight = 3.5f;
/// Metres that a bystander must be nearer than the play to be in its way.
constexpr float BeforeThePlay = 1.0f;
/// Metres around a point that belong to the body.
constexpr float BodyAround = 0.55f;

std::shared_ptr<engine::Texture> VignetteTexture(int size) {
    engine::Picture picture(size, size);
    const float middle = static_cast<float>(size - 1) * 0.5f;
    for (int y = 0; y < size; ++y)
        for (int x = 0; x < size; ++x) {
            const engine::Vec2 out{static_cast<float>(x) - middle, static_cast<float>(y) - middle};
            // The distance from the middle as a share of the half diagonal, clear up to 0.36. The
            // middle of an edge lies at about 0.71 and gets an alpha of 0.34, a corner gets the
            // full 0.72. `size` must be above 1, or `middle` is zero.
            const float corner = engine::Smoothstep((out.Length() / middle / 1.4142f - 0.36f) / 0.64f);
            picture.At(x, y) = engine::Color{0.02f, 0.03f, 0.07f, std::pow(corner, 1.3f) * VignetteDarkest};
        }
    return std::make_shared<engine::Texture>(std::move(picture),
                                             engine::TextureOptions{.Wrap = engine::TextureWrap::Clamp});
}

Node& Layer(Node& parent, std::string name, const std::shared_ptr<engine::Mesh>& shape,
            const std::shared_ptr<engine::Material>& look) {
    Node& node = Node::Create(std::move(name), &parent);
    auto& renderer = node.Add<engine::MeshRenderer>(shape, look);
    renderer.Shadows = engine::ShadowMode::Off;
    renderer.ReceivesShadows = false;
    // Stays unseen until Begin or Draw switches it on.
    node.SetActive(false);
    return node;
}

Node& Vignette(engine::Camera& eye) {
    const auto look = CourtMaterials::MakeMaterial(engine::Color::White, true);
    look->SetTexture(VignetteTexture(128));
    Node& node = Layer(eye.Owner(), "Replay vignette", engine::Mesh::Quad(), look);
    // As a child of the eye it follows each move. It has to lie beyond the near plane, which
    // ReplayCamera puts at 0.2, or it would be cut away.
    node.SetLocalPosition(engine::Forward * VignetteAt);
    return node;
}

/// The ball's way along the floor as it came down.
Vec3 LandingWay(const ReplaySegment& segment) {
    // Goes back from the last frame to the newest one not after the landing, and takes the step
    // that led to it. With frames at 2.0, 2.1 and 2.2 and a landing at 2.15, that is the step from
    // 2.0 to 2.1.
    if (!segment.LandingAt) return engine::Forward;
    const Take& take = *segment.Source;
    for (int frame = take.Count() - 1; frame > 0; --frame) {
        if (take.TimeAt(frame) > *segment.LandingAt) continue;
        // A step that began before the stroke would mix in the way the ball had come to the
        // hitter.
        if (take.TimeAt(frame - 1) < segment.ContactAt) break;
        const Vec3 way = (take.BallAt(frame) - take.BallAt(frame - 1)).Horizontal();
        // A ball that moved less than a millimetre along the floor gives no direction to turn the
        // mark to.
        return engine::LengthSquared(way) > 1e-6f ? way : engine::Forward;
    }
    return engine::Forward;
}

void AddLooks(const Node& node, std::vector<engine::Ref<engine::Renderer>>& looks) {
    // Inactive ones are included, so that a part switched on during the replay is hidden with the
    // rest.
    for (engine::Renderer* renderer : node.GetAllBelow<engine::Renderer>(engine::Inactive::Include))
        looks.emplace_back(renderer);
}

} // namespace

ReplayDressing::ReplayDressing(Node& owner, engine::Camera& eye)
    : _eye(eye),
      _vignette(Vignette(eye)),
      _mark(Layer(owner, "Replay ball mark", engine::Mesh::Cylinder(), CourtMaterials::MakeMaterial(MarkColor, true))) {
    _mark.SetLocalScale(MarkSize);
}

void ReplayDressing::Begin(const ReplaySegment& segment, const ReplayCast& cast, const CourtCast& onCourt) {
    PlaceMark(segment);
    FindBystanders(cast, onCourt);
    _vignette.SetActive(true);
}

void ReplayDressing::Draw(const ReplaySegment& segment, float time, Vec3 ball) {
    // Follows the time given, so the mark goes away again when the replay starts over before the
    // landing.
    _mark.SetActive(segment.LandingAt && time >= *segment.LandingAt);
    HideBystanders(segment, ball);
    // A little more than the picture.
    const float high = 2.2f * VignetteAt * std::tan(engine::Radians(_eye.FieldOfView) * 0.5f);
    // Sized anew each time because the lens changes. At 40 degrees the picture is 0.218 m high at
    // this distance and the quad 0.240 m, which leaves no bare rim.
    _vignette.SetLocalScale({high * _eye.Aspect(), high, 1.0f});
}

void ReplayDressing::End() {
    ShowBystanders();
    _mark.SetActive(false);
    _vignette.SetActive(false);
}

void ReplayDressing::PlaceMark(const ReplaySegment& segment) {
    _mark.SetActive(false);
    _mark.SetWorld(segment.Landing.WithY(MarkHeight), engine::Quaternion::Look(LandingWay(segment)));
}

// ---- Bystanders

void ReplayDressing::FindBystanders(const ReplayCast& cast, const CourtCast& onCourt) {
    // Gives back what an earlier segment hid before the lists are filled again. Otherwise those
    // renderers would stay off and bystanders would be listed twice.
    ShowBystanders();
    const auto add = [&](Node& node, float height) -> Bystander& {
        Bystander& bystander = _bystanders.emplace_back(Bystander{node, {}, height});
        AddLooks(node, bystander.Looks);
        return bystander;
    };
    for (const AthletePresenter* athlete : cast.Athletes())
        if (athlete && !onCourt.Has(athlete->Team(), athlete->Id())) add(athlete->Owner(), PersonHeight);
    if (const auto* courtside = cast.Hall().GetBelow<CourtsidePresenter>(engine::Inactive::Include)) {
        add(courtside->NearCoach(), PersonHeight);
        add(courtside->FarCoach(), PersonHeight);
        // The referee shares the entry of the stand, so both vanish together, judged by the place
        // and height of the stand.
        AddLooks(courtside->Referee(), add(courtside->Stand(), StandHeight).Looks);
    }
    std::size_t looks = 0;
    for (const Bystander& bystander : _bystanders) looks += bystander.Looks.size();
    // Room for every renderer at once, so the list need not grow while the replay is drawn.
    _hidden.reserve(looks);
}

void ReplayDressing::HideBystanders(const ReplaySegment& segment, Vec3 ball) {
    const auto depth = [&](Vec3 point) {
        return ReplayFraming::Seen(point, _eye.Owner().Position(), _eye.Owner().Rotation()).Z;
    };
    // The nearest of ball, contact and hitter sets the depth of the play, so nobody beside or
    // behind the nearest of them is hidden.
    float play = std::min(depth(ball), depth(segment.Contact));
    if (segment.Hitter) play = std::min(play, depth(segment.Hitter->Position()));
    // An entry leaves the list once it is hidden, so it is not tested again and cannot flicker as
    // the camera turns. One whose node is gone leaves it too.
    std::erase_if(_bystanders, [&](const Bystander& bystander) {
        if (!bystander.Who) return true;
        if (!StandsBefore(bystander.Who->Position(), bystander.Height, play)) return false;
        for (engine::Renderer* look : bystander.Looks) {
            // What is already off was switched off elsewhere. It is not listed, or ShowBystanders
            // would switch it on.
            if (!look || look->ForcedOff) continue;
            look->ForcedOff = true;
            _hidden.emplace_back(look);
        }
        return true;
    });
}

bool ReplayDressing::StandsBefore(Vec3 feet, float height, float playDepth) const {
    const Node& eye = _eye.Owner();
    const float up = std::tan(engine::Radians(_eye.FieldOfView) * 0.5f), across = up * _eye.Aspect();
    // Tests points up the body: 0.3, 1.1 and 1.9 for a person, and on to 2.7 and 3.5 for the
    // stand. The extra centimetre keeps rounding from losing the topmost.
    for (float y = 0.3f; y <= height + 0.01f; y += 0.8f) {
        const Vec3 seen = ReplayFraming::Seen(feet + engine::Up * y, eye.Position(), eye.Rotation());
        // `across * seen.Z` is half the picture's width at that depth. With 40 degrees and an
        // aspect of 2 it is 3.64 m at 5 m, so a point counts up to 4.19 m to the side. If the play
        // is 9 m away, only points nearer than 8 m are in its way.
        if (seen.Z > 0.2f && seen.Z < playDepth - BeforeThePlay && std::abs(seen.X) <= across * seen.Z + BodyAround &&
            std::abs(seen.Y) <= up * seen.Z + BodyAround)
            return true;
    }
    return false;
}

void ReplayDressing::ShowBystanders() {
    // Touches only renderers that HideBystanders switched off. As the lists are emptied
    // afterwards, calling it again changes nothing.
    for (engine::Renderer* look : _hidden)
        if (look) look->ForcedOff = false;
    _hidden.clear();
    _bystanders.clear();
}

} // namespace presentation
