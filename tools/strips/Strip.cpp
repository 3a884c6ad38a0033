/*
 * Renders a body at eight moments of a motion and joins the frames into one wide picture. Draw
 * aims the camera once per motion, takes its times from Span or from TimesOf, and for each time
 * poses the body, moves floor and ball, sets the caption and renders. The horizontal travel of the
 * hips is taken off the body and given to the floor with the opposite sign, so the body stays in
 * the middle while the ground slides. Floor, ball and caption are made once in the constructor and
 * reused for each frame.
 */
#include "tools/strips/Strip.h"

#include "base/Format.h"
#include "engine/gui/Gui.h"
#include "engine/platform/Screen.h"
#include "gameplay/core/CourtGeometry.h"
#include "tools/harness/PlainStudio.h"
#include "tools/strips/Meeting.h"

using namespace engine;
using presentation::ImportedMotion;
using presentation::MotionRecord;

namespace {

constexpr float BallRadius = gameplay::CourtGeometry::BallRadius;
constexpr float JumpHeight = 0.55f;
constexpr float HipsToRaisedHand = 1.65f;

struct Caption : Component {
    std::string Text;

    void OnGui() override {
        GuiStyle style = Gui::LabelStyle();
        style.Text.Size = 12.0f;
        Gui::Label({4.0f, 2.0f, Screen::Size().X, 36.0f}, Text, style);
    }
};

Node& LayFloor() {
    Node& floor = Node::Create("Floor");
    const auto tones = PlainStudio::FloorTones();
    for (int x = -10; x < 10; ++x)
        for (int z = -7; z < 16; ++z) {
            // The whole vector is halved, so tiles lie 0.5 apart with centres at -0.01; being 0.02
            // thick, they have their upper face exactly at height 0.
            const Vec3 at = Vec3{static_cast<float>(x), -0.02f, static_cast<float>(z)} * 0.5f;
            Headless::Place(Mesh::Cube(), at, tones[(x + z) & 1], {0.5f, 0.02f, 0.5f}).Owner().SetParent(&floor);
        }
    return floor;
}

/// Even steps of playing, or of what lies around the contact; the one nearest to the contact shows the contact itself.
std::array<float, Strip::Pictures> TimesOf(const MotionRecord& motion) {
    // Both are seconds since the start of the played segment, hence the subtraction of
    // SegmentBegin from clip times below; SourceTime leads back to clip time.
    float from = 0.0f, until = motion.PlaybackDuration();
    if (motion.TakeoffTime >= 0.0f) {
        from = motion.TakeoffTime - motion.SegmentBegin - 0.48f;
        until = motion.LandingTime - motion.SegmentBegin + 0.2f;
    } else if (Meeting::Of(motion.Kind)) {
        until = std::min(until, motion.TrimmedDive() || motion.Kind == ImportedMotion::Pancake ? 2.0f : 1.55f);
    }
    std::array<float, Strip::Pictures> times{};
    // A loop divides by 8, because its end would repeat its first picture: 1.6 s gives steps of
    // 0.2 s, the last at 1.4 s. Other motions divide by 7, so that the last picture falls on the
    // end.
    const float step = (until - from) / (motion.Loop ? Strip::Pictures : Strip::Pictures - 1);
    for (std::size_t i = 0; i < times.size(); ++i) times[i] = motion.SourceTime(from + step * static_cast<float>(i));
    if (!motion.Loop)
        *std::ranges::min_element(times, {}, [&](float t) { return std::abs(t - motion.ContactTime); }) =
            motion.ContactTime;
    return times;
}

std::array<float, Strip::Pictures> EvenTimes(std::pair<float, float> span) {
    std::array<float, Strip::Pictures> times{};
    for (std::size_t i = 0; i < times.size(); ++i)
        times[i] = base::Lerp(span.first, span.second, static_cast<float>(i) / (Strip::Pictures - 1));
    return times;
}

/// The game adds the height of a jump to a clip that `RootOffset` has set on the floor.
float AirAt(const MotionRecord& motion, float time) {
    if (motion.TakeoffTime < 0.0f) return 0.0f;
    // Share runs from 0 at takeoff to 1 at landing. At 0.5 the parabola gives 4 * 0.55 * 0.25 =
    // 0.55; outside the flight it turns negative and is cut to 0.
    const float share = (time - motion.TakeoffTime) / (motion.LandingTime - motion.TakeoffTime);
    return std::max(0.0f, 4.0f * JumpHeight * share * (1.0f - share));
}

/// A loop stays on its spot: this is how far it would have gone.
Vec3 StrideAt(const MotionRecord& motion, const presentation::BodySupport& support, float time) {
    using enum ImportedMotion;
    constexpr std::pair<ImportedMotion, float> Headings[] = {
        {Walk, 0},        {Jog, 0},    {Sprint, 0},      {Forward, 0}, {ForwardRight, 45}, {Right, 90},
        {BackRight, 135}, {Back, 180}, {BackLeft, -135}, {Left, -90},  {ForwardLeft, -45},
    };
    for (const auto& [gait, heading] : Headings)
        if (gait == motion.Kind)
            return Quaternion::Euler(0.0f, heading, 0.0f) * Vec3{0, 0, support.StrideMeters * time / motion.SegmentEnd};
    return {};
}

Vec3 OnPalm(const Mannequin& body, bool right) {
    return Meeting::Locate(right ? Meeting::Part::RightPalm : Meeting::Part::LeftPalm, body) +
           Up * (BallRadius + 0.01f);
}

// Below -0.7 the hand bone's up axis points down to within about 45 degrees.
bool RightPalmIsUp(const Mannequin& body) { return body.Bone(HumanBone::RightHand).DirectionToWorld(Up).Y < -0.7f; }

} // namespace

Strip::Strip(int height, float turn) : _studio(height * 4 / 5, height), _turn(turn), _floor(&LayFloor()) {
    PlainStudio::Illuminate(_studio);
    _studio.Eye->FieldOfView = 24.0f;
    _caption = &_studio.Eye->Owner().Add<Caption>().Text;
    _ball =
        &Headless::Place(Mesh::Sphere(), {}, PlainStudio::Lit(Color::Hex(0xffd23c)), One * (2.0f * BallRadius)).Owner();
}

void Strip::Aim(const MotionRecord& motion) {
    const auto& support = motion.RegularSupport;
    float top = motion.TakeoffTime >= 0.0f ? 3.7f : 2.8f;
    for (const auto& hips : support.HipHeight.Keys)
        top = std::max(top, hips.Value + support.RootOffset.At(hips.Time) + HipsToRaisedHand);
    // Position and target both scale with top, so the framing keeps its proportions: at 24 degrees
    // the view spans about 1.09 times top.
    _studio.Eye->Owner().SetPosition(Vec3{0.0f, 0.66f, -2.55f} * top);
    _studio.Eye->Owner().LookAt(Up * (0.46f * top));
}

std::optional<Vec3> Strip::BallAt(const MotionRecord& motion, const Mannequin& body, float time) {
    const bool waits = motion.Kind == ImportedMotion::ServeIdle || motion.Kind == ImportedMotion::ServeIdleOther;
    if (waits || time <= motion.TossReleaseTime) return OnPalm(body, RightPalmIsUp(body));

    const auto meeting = Meeting::Of(motion.Kind);
    const float since = time - motion.ContactTime;
    if (!meeting || std::abs(since) > 0.3f) return std::nullopt;
    const bool struck = meeting->Point.Y > 2.0f && motion.Kind != ImportedMotion::Set;
    // Velocities in metres per second, multiplied by a signed time. A struck ball is 0.2 m above
    // the meeting point 0.1 s before contact, and 0.5 m ahead of it 0.1 s after.
    const Vec3 comes = struck ? Vec3{0, -2, 0} : Vec3{0, -3, -2}, goes = struck ? Vec3{0, -1, 5} : Vec3{0, 4, 1};
    const Vec3 centre = meeting->Point + (struck ? Vec3{0, 0, BallRadius} : Up * BallRadius);
    // The height of the jump is taken at the contact, not at the drawn time, so the ball's path
    // doesn't rise and fall with the body.
    return body.Root().DirectionToWorld(centre + (since < 0.0f ? comes : goes) * since) +
           Up * AirAt(motion, motion.ContactTime);
}

Picture Strip::Draw(const MotionRecord& motion, Mannequin& body, const presentation::BodySupport& support) {
    const Quaternion facing = Quaternion::Euler(0.0f, 180.0f - _turn, 0.0f);
    Picture strip(Screen::Width() * Pictures, Screen::Height(), {0, 0, 0});
    int left = 0;
    Aim(motion);
    for (const float time : Span ? EvenTimes(*Span) : TimesOf(motion)) {
        // The root goes back to the origin before posing, since the hips are read in world space
        // and would otherwise include the previous picture's height.
        body.Root().SetWorld({}, facing);
        body.Pose(motion.Clip, time);
        const Vec3 hips = body.Bone(HumanBone::Hips).Position(), travelled{hips.X, 0.0f, hips.Z};
        body.Bone(HumanBone::Hips).SetPosition(hips - travelled);
        body.Root().SetPosition(Up * (support.RootOffset.At(time) + AirAt(motion, time)));
        _floor->SetWorld(Vec3{} - travelled - facing * StrideAt(motion, support, time), facing);
        // BallAt may read the palms, so it has to follow the last move of the body.
        const auto ball = BallAt(motion, body, time);
        _ball->SetActive(ball.has_value());
        _ball->SetPosition(ball.value_or(Vec3{}));
        *_caption = base::Format("{0} {1} ms{2}", left == 0 ? NameOf(motion.Kind) : "", std::lround(time * 1000.0f),
                                 !motion.Loop && time == motion.ContactTime ? " *" : "");

        const Picture picture = _studio.Frame();
        // One column less than the frame is copied, which leaves a black line between neighbouring
        // pictures.
        for (int y = 0; y < picture.Height; ++y) std::copy_n(&picture.At(0, y), picture.Width - 1, &strip.At(left, y));
        left += picture.Width;
    }
    return strip;
}
