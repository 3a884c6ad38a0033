/*
 * Renders one motion of a body as a row of pictures at even steps of playing, with a ball where
 * the motion would have it. The constructor builds floor, ball, light and caption once, and `Draw`
 * reuses them for each picture. `TimesOf` picks the moments, and `BallAt` poses the body to find
 * its hands and works out where the ball is. Because that leaves the body in the pose of another
 * moment, `Draw` poses it again before it takes the picture.
 */
#include "tests/presentation/strips/Strip.h"

#include "base/Format.h"
#include "engine/Gui.h"
#include "engine/Light.h"
#include "engine/Screen.h"

using namespace engine;
using presentation::ImportedAthleteLibrary;
using presentation::ImportedMotion;
using presentation::MotionRecord;

namespace {

constexpr float BallRadius = 0.105f;

struct Caption : Component {
    std::string Text;

    void OnGui() override {
        GuiStyle style = Gui::LabelStyle();
        style.Text.Size = 12.0f;
        Gui::Label({4.0f, 2.0f, Screen::Size().X, 36.0f}, Text, style);
    }
};

std::shared_ptr<Material> Lit(const Color& color) {
    auto material = std::make_shared<Material>(Shader::Find("Lit"));
    material->SetColor(color);
    return material;
}

Node& LayFloor() {
    Node& floor = Node::Create("Floor");
    // Two materials are shared by all 324 tiles instead of one being made per tile.
    const std::array tones{Lit(Color::Hex(0xb98a55)), Lit(Color::Hex(0xa37646))};
    for (int x = -9; x < 9; ++x)
        for (int z = -9; z < 9; ++z) {
            // The factor of a half applies to the height too: -0.02 becomes -0.01, half the
            // thickness of a tile, so the top of a unit cube scaled this way lies at height 0.
            const Vec3 at = Vec3{static_cast<float>(x), -0.02f, static_cast<float>(z)} * 0.5f;
            // `& 1` stays 0 or 1 for negative sums, as in -17 & 1 = 1, where `% 2` would give -1
            // and index outside the array.
            Headless::Place(Mesh::Cube(), at, tones[(x + z) & 1], {0.5f, 0.02f, 0.5f}).Owner().SetParent(&floor);
        }
    return floor;
}

/// Even steps of playing; the one nearest to the contact shows the contact itself.
std::array<float, Strip::Pictures> TimesOf(const MotionRecord& motion) {
    std::array<float, Strip::Pictures> times{};
    // A loop ends where it starts, so its end is left out. With five pictures and one second, a
    // loop would be taken at 0, 0.2 to 0.8, and another motion at 0, 0.25 to 1.
    const float step = motion.PlaybackDuration() / (motion.Loop ? Strip::Pictures : Strip::Pictures - 1);
    for (std::size_t i = 0; i < times.size(); ++i) times[i] = motion.SourceTime(step * static_cast<float>(i));
    // The contact time is copied exactly, which lets `Draw` find the picture to mark with a plain
    // `==`.
    if (!motion.Loop)
        *std::ranges::min_element(times, {}, [&](float t) { return std::abs(t - motion.ContactTime); }) =
            motion.ContactTime;
    return times;
}

enum class Seat { Forearms, Hands, RightHand, BackOfHand };

/// How a motion meets the ball: where, and at what velocities it comes and goes, as the body faces.
struct Meeting {
    ImportedMotion Motion;
    Seat Where;
    Vec3 Before, After;
};
// The first row that fits wins, so a motion that is also a variant of another row's motion must
// stand above that row.
constexpr Meeting Meetings[] = {
    {ImportedMotion::Pancake, Seat::BackOfHand, {0, -4, -1}, {0, 3, 0}},
    {ImportedMotion::Receive, Seat::Forearms, {0, -3, -3}, {0, 4, 2}},
    {ImportedMotion::Dig, Seat::Forearms, {0, -3, -4}, {0, 4, 1}},
    {ImportedMotion::Dive, Seat::Forearms, {0, -4, -1}, {0, 4, 0}},
    {ImportedMotion::Set, Seat::Hands, {0, -3, -1}, {0, 4, 1}},
    {ImportedMotion::Block, Seat::Hands, {0, 0, -5}, {0, -3, 3}},
    {ImportedMotion::Spike, Seat::RightHand, {0, -2, 0}, {0, -3, 6}},
    {ImportedMotion::Tip, Seat::RightHand, {0, -2, 0}, {0, 1, 2}},
    {ImportedMotion::Serve, Seat::RightHand, {0, -1, 0}, {0, 1, 6}},
    {ImportedMotion::JumpServe, Seat::RightHand, {0, -2, 0}, {0, 0, 6}},
};

Vec3 Palm(const Mannequin& body, bool right) {
    return body.Bone(right ? HumanBone::RightMiddle1 : HumanBone::LeftMiddle1).Position();
}

// Reads the bones as they are now, so the body must already have its root placed and its pose set.
Vec3 SeatOf(const Mannequin& body, Seat seat) {
    const auto between = [&](HumanBone a, HumanBone b) {
        return (body.Bone(a).Position() + body.Bone(b).Position()) / 2;
    };
    const Vec3 ahead = body.Root().Forward();
    switch (seat) {
        case Seat::Forearms:
            return between(HumanBone::LeftHand, HumanBone::RightHand) * 0.7f +
                   between(HumanBone::LeftLowerArm, HumanBone::RightLowerArm) * 0.3f + Up * (BallRadius + 0.04f);
        case Seat::Hands:
            // 0.7 of the radius both up and ahead makes about 0.99 of a radius along the diagonal,
            // so the ball just touches the point between the palms.
            return (Palm(body, true) + Palm(body, false)) / 2 + (Up + ahead) * (BallRadius * 0.7f);
        case Seat::RightHand:
            return Palm(body, true) + ahead * BallRadius;
        default:
            return Palm(body, true) + Up * BallRadius;
    }
}

} // namespace

Strip::Strip(int height, float turn) : _studio(height * 4 / 5, height), _turn(turn), _floor(&LayFloor()) {
    _studio.Eye->Background = Color::Hex(0x2c3a52);
    _studio.Eye->FieldOfView = 24.0f;
    _studio.Eye->Owner().SetPosition({0.0f, 2.4f, -7.6f});
    _studio.Eye->Owner().LookAt({0.0f, 1.35f, 0.0f});
    _caption = &_studio.Eye->Owner().Add<Caption>().Text;
    _ball = &Headless::Place(Mesh::Sphere(), {}, Lit(Color::Hex(0xffd23c)), One * (2.0f * BallRadius)).Owner();

    auto& sun = Node::Create("Sun").Add<Light>();
    sun.Owner().SetRotation(Quaternion::Euler(58.0f, 25.0f, 0.0f));
    sun.Shadows = Light::Softness::Soft;
    Ambient::Current() = {{0.45f, 0.47f, 0.52f}, {0.3f, 0.3f, 0.32f}, {0.2f, 0.16f, 0.13f}};
}

// Gives nothing for a motion without a ball. The body is left posed at `time` or at the contact,
// so a caller has to pose it again.
std::optional<Vec3> Strip::BallAt(const MotionRecord& motion, Mannequin& body, float time) {
    const bool holds = motion.Kind == ImportedMotion::ServeIdle || motion.Kind == ImportedMotion::ServeIdleOther;
    if (holds || time <= motion.TossReleaseTime) {
        body.Pose(motion.Clip, time);
        return Palm(body, false) + Up * BallRadius;
    }
    const auto meeting = std::ranges::find_if(Meetings, [&](const Meeting& m) {
        return m.Motion == motion.Kind || ImportedAthleteLibrary::IsVariantOf(motion.Kind, m.Motion);
    });
    if (meeting == std::end(Meetings) || motion.Kind == ImportedMotion::FakeJump) return std::nullopt;
    // The seat is taken from the pose at the contact, whatever `time` is, so that the path of the
    // ball runs through one fixed point.
    body.Pose(motion.Clip, motion.ContactTime);
    const float since = time - motion.ContactTime;
    // The flight is a straight line without gravity. For a spike, 0.1 s before the contact gives
    // {0, -2, 0} * -0.1, which is 0.2 above the hand; 0.1 s after it the ball is 0.3 lower and 0.6
    // ahead.
    const Vec3 way = body.Root().DirectionToWorld(since < 0.0f ? meeting->Before : meeting->After) * since;
    return SeatOf(body, meeting->Where) + way;
}

Picture Strip::Draw(const MotionRecord& motion, Mannequin& body, const presentation::BodySupport& support) {
    const Quaternion facing = Quaternion::Euler(0.0f, 180.0f - _turn, 0.0f);
    // The floor turns with the body, so a turn looks as if the camera had walked round both.
    _floor->SetRotation(facing);
    Picture strip(Screen::Width() * Pictures, Screen::Height(), {0, 0, 0});
    int left = 0;
    for (const float time : TimesOf(motion)) {
        // The root goes first, because `BallAt` measures from bones that hang on it.
        body.Root().SetWorld(Up * support.RootOffset.At(time), facing);
        const auto ball = BallAt(motion, body, time);
        _ball->SetActive(ball.has_value());
        _ball->SetPosition(ball.value_or(Vec3{}));
        body.Pose(motion.Clip, time);
        *_caption = base::Format("{0} {1} ms{2}", left == 0 ? NameOf(motion.Kind) : "", std::lround(time * 1000.0f),
                                 !motion.Loop && time == motion.ContactTime ? " *" : "");

        const Picture picture = _studio.Frame();
        // One column less than the width is copied, which leaves a line of the strip's first
        // colour between the pictures.
        for (int y = 0; y < picture.Height; ++y) std::copy_n(&picture.At(0, y), picture.Width - 1, &strip.At(left, y));
        left += picture.Width;
    }
    return strip;
}
