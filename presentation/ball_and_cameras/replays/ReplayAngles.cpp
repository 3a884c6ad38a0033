/*
 * Works out where the camera of a replay stands, in metres, with the net at Z = 0. For a finish,
 * Choose picks a place by the reason the rally ended, and varies some of them with the replay's
 * number; a place too near the ball's way gives way to a view from the side. For a save, SaveEye
 * starts from the player's facing and is pushed off the court. Both paths then pass through Inside
 * and PastTheReferee, in this order, so that the eye stays in the hall and the referee's stand out
 * of the line of sight.
 */
#include "presentation/ball_and_cameras/replays/ReplayAngles.h"

#include <cmath>
#include <cstdio>

#include "gameplay/core/CourtGeometry.h"
#include "gameplay/core/TeamSpace.h"
#include "presentation/athletes/courtside/CourtsidePresenter.h"

using engine::Vec3;
using gameplay::RallyEndReason;

namespace presentation {
namespace {

using base::Clamp;
using Finish = ReplayAngles::Finish;
using Rescue = ReplayAngles::Rescue;

constexpr float SideLine = gameplay::CourtGeometry::HalfWidth;
constexpr float EndLine = gameplay::CourtGeometry::HalfLength;

/// Metres that the eye keeps from the ball's way.
constexpr float LeastClearance = 2.5f;
constexpr float RefereeClearance = 2.2f;

constexpr float SaveDistance = 8.0f;
constexpr float SaveStandBack = 10.0f;
constexpr float SaveFarthest = 14.0f;
/// From the net, on the saving side.
constexpr float SaveNetGap = 2.5f;
constexpr float SaveMaxX = 7.2f;
/// Around the lines, where a camera would still stand on the court.
constexpr float SaveOffCourt = 0.8f;

/// The sign of a coordinate; +1 for 0.
float SideOf(float value) { return value < 0.0f ? -1.0f : 1.0f; }

// ---- The end of a rally

ReplayAngle OtherCorner(const Finish& f) {
    // On the other side from the contact, beyond the opponents' end line, so the hitter is seen
    // from the front.
    return {"other-corner", {f.Contact.X >= 0.0f ? -7.2f : 7.2f, 3.8f, -11.8f * SignZ(f.Hitter)}, true, false};
}

/// Along the line that the ball missed.
ReplayAngle LineCamera(Vec3 landing) {
    const float x = SideOf(landing.X), z = SideOf(landing.Z);
    // The line that the ball passed by more is the one it missed. On a court of 4.5 by 9 m from
    // its middle, a ball at X 3, Z 10 gives -1.5 against 1 and is long: the eye stands at X 6.6, Z
    // 9.25. A ball at X 5.2, Z 4 is wide, with the eye at X 4.75, Z 7.6.
    const bool isLong = std::abs(landing.X) - SideLine <= std::abs(landing.Z) - EndLine;
    const Vec3 eye = isLong ? Vec3{landing.X + 3.6f * x, 1.5f, 9.25f * z} : Vec3{4.75f * x, 1.5f, landing.Z + 3.6f * z};
    return {"line-camera", eye, false, true};
}

ReplayAngle SideView(const Finish& f) {
    // Stands across from the middle of the ball's way.
    const Vec3 middle = (f.Contact + f.Landing) * 0.5f;
    return {"side-view", {middle.X < 0.0f ? 9.5f : -9.5f, 5.0f, 0.6f * middle.Z}, true, false};
}

ReplayAngle AtTheNet(const Finish& f) {
    return {"at-the-net", {8.2f * SideOf(f.NetPoint.X), 2.5f, 2.2f * SignZ(f.Hitter)}, true, false};
}

/// Six in turn.
ReplayAngle Kill(const Finish& f, float across, float half) {
    // `half` is the sign of the hitter's half and `across` points away from his side. For a stroke
    // at X -3 from the positive half, the first place is X 0.6, Z 1.6. Every sixth replay has
    // remainder 0 and takes the default.
    switch (f.Replay % 6) {
        case 1:
            return {"net-top", {Clamp(f.Contact.X + 3.6f * across, -5.4f, 5.4f), 2.62f, 1.6f * half}, true, false};
        case 2:
            return {"behind-the-defenders",
                    {Clamp(0.6f * f.Landing.X + 1.4f * across, -6.0f, 6.0f), 3.0f, f.Landing.Z - 5.4f * half},
                    false,
                    false};
        case 3:
            return {"reverse-from-the-post",
                    {-9.5f * across, 3.4f, (f.StandsBack ? 7.0f : 4.5f) * half},
                    f.StandsBack,
                    false};
        case 4:
            return {"low-behind-the-back-row", {6.9f * across, 1.0f, 12.2f * half}, false, false};
        case 5:
            return {"high-corner", {8.6f * across, 6.0f, 13.5f * half}, true, false};
        default:
            return {"reverse-faces", {-5.6f * across, 1.3f, -11.8f * half}, false, false};
    }
}

ReplayAngle ByReason(const Finish& f) {
    const float half = SignZ(f.Hitter), across = f.Contact.X < 0.0f ? 1.0f : -1.0f;
    const bool odd = f.Replay % 2 != 0;
    switch (f.Reason) {
        case RallyEndReason::Ace:
            if (odd) return OtherCorner(f);
            return {"behind-the-receivers",
                    {f.Landing.X * 0.5f + 1.5f * across, 2.2f, f.Landing.Z - 4.5f * half},
                    true,
                    false};
        case RallyEndReason::ServeIntoNet:
        case RallyEndReason::ServeAntenna:
            return odd ? OtherCorner(f) : AtTheNet(f);
        case RallyEndReason::AttackIntoNet:
        case RallyEndReason::AttackAntenna:
            return AtTheNet(f);
        case RallyEndReason::ServeOut:
            return odd ? OtherCorner(f) : LineCamera(f.Landing);
        case RallyEndReason::AttackOut:
        case RallyEndReason::TouchOut:
            return LineCamera(f.Landing);
        case RallyEndReason::AttackKill:
            return Kill(f, across, half);
        case RallyEndReason::TipKill:
            return {"from-the-post", {6.4f * across, 3.2f, f.Contact.Z - 1.6f * half}, false, false};
        case RallyEndReason::BlockPoint:
            return {"beyond-the-post", {10.5f * across, 4.2f, 3.4f * half}, true, false};
        case RallyEndReason::BallDownOwnSide:
            // Steps back from the net by the side on which the ball fell, not by the hitter's.
            return {"behind-the-defence",
                    {f.Landing.X * 0.5f + 1.5f * across, 2.3f, f.Landing.Z + 4.2f * SideOf(f.Landing.Z)},
                    true,
                    false};
        default:
            return SideView(f);
    }
}

bool ShowsTheCombination(RallyEndReason reason) {
    return reason == RallyEndReason::AttackKill || reason == RallyEndReason::TipKill ||
           reason == RallyEndReason::BallDownOwnSide;
}

// Distance from the eye to the nearest point between contact and landing; the share is clamped so
// that points beyond either end do not count. A way shorter than 0.1 m is treated as a point,
// which avoids dividing by almost nothing.
float Clearance(const Finish& f, Vec3 eye) {
    const Vec3 way = f.Landing - f.Contact;
    const float square = engine::LengthSquared(way);
    if (square < 0.01f) return Vec3::Distance(eye, f.Contact);
    return Vec3::Distance(eye, f.Contact + way * base::Clamp01(Vec3::Dot(eye - f.Contact, way) / square));
}

// ---- Saves

bool IsOnCourt(Vec3 p) { return std::abs(p.X) < SideLine + SaveOffCourt && std::abs(p.Z) < EndLine + SaveOffCourt; }

Vec3 SaveEye(const Rescue& rescue, float side, ReplayAngles::SaveTry from, bool standsBack) {
    const float half = SignZ(rescue.Team);
    const Vec3 facing = rescue.Facing.Horizontal();
    // A player who faces straight up or down gives no direction on the floor; he is taken to look
    // at the net.
    const Vec3 front = facing.Length() > 0.001f ? facing / facing.Length() : Vec3{0.0f, 0.0f, -half};
    const Vec3 right{front.Z, 0.0f, -front.X};
    // `Front` is the cosine of the angle to the facing, the root its sine, so the length stays 1:
    // 0.6 to the front goes with 0.8 to the side. `side` is +1 for the right and -1 for the left.
    const Vec3 way = front * from.Front + right * (side * std::sqrt(std::max(0.0f, 1.0f - from.Front * from.Front)));
    const Vec3 start = rescue.Contact.WithY(from.Height);

    float distance = standsBack ? SaveStandBack : SaveDistance;
    while (distance < SaveFarthest && IsOnCourt(start + way * distance)) distance += 0.25f;
    Vec3 eye = start + way * distance;
    if (std::abs(eye.X) > SaveMaxX) {
        // Along the seats instead of into them, and as far away as before.
        eye.X = SaveMaxX * SideOf(eye.X);
        // Example: from X 4 at a distance of 8, an eye cut back to X 7.2 is 3.2 aside, so it has
        // to stand 7.33 along. It keeps its direction along the hall; with almost none, it goes
        // towards the saving team's end.
        const float along = eye.Z - start.Z, aside = eye.X - start.X;
        const float left = std::sqrt(std::max(0.0f, distance * distance - aside * aside));
        eye.Z = start.Z + std::max(std::abs(along), left) * (std::abs(along) > 0.05f ? SideOf(along) : half);
    }
    // This can bring the eye back onto the court, so the test for that has to follow. It then
    // moves just past the side line, on the side where it already stood.
    if (half * eye.Z < SaveNetGap) eye.Z = SaveNetGap * half;
    if (IsOnCourt(eye)) eye.X = (SideLine + SaveOffCourt) * (eye.X >= start.X ? 1.0f : -1.0f);
    return eye;
}

} // namespace

std::string ReplayAngle::ToString() const {
    char text[96];
    // The buffer bounds the text; a name too long for it is cut off.
    std::snprintf(text, sizeof text, "%s at (%.1f, %.1f, %.1f)", Name.c_str(), static_cast<double>(Eye.X),
                  static_cast<double>(Eye.Y), static_cast<double>(Eye.Z));
    return text;
}

ReplayAngle ReplayAngles::Choose(const Finish& finish) {
    ReplayAngle angle = finish.Combination && ShowsTheCombination(finish.Reason)
                            ? ReplayAngle{"behind-the-attack",
                                          gameplay::TeamSpace::ToWorld(finish.Hitter, 2.2f, 9.6f, 5.9f), true, false}
                            : ByReason(finish);
    // Before the clearance is measured, because moving the eye inwards can bring it closer to the
    // ball. The side view that may replace it is not measured again.
    angle.Eye = Inside(angle.Eye);
    if (Clearance(finish, angle.Eye) < LeastClearance) {
        angle = SideView(finish);
        angle.Eye = Inside(angle.Eye);
    }
    angle.Eye = PastTheReferee(angle.Eye, finish.Contact);
    return angle;
}

Vec3 ReplayAngles::Inside(Vec3 eye) {
    // Some places above count on these limits: 10.5 m beyond the post becomes 9.4.
    return {Clamp(eye.X, -9.4f, 9.4f), Clamp(eye.Y, 0.8f, 6.0f), Clamp(eye.Z, -15.3f, 15.3f)};
}

Vec3 ReplayAngles::PastTheReferee(Vec3 eye, Vec3 strike) {
    const Vec3 stand = CourtsidePresenter::RefereeStand;
    const float toStand = stand.X - eye.X;
    // Nothing to do when eye and strike are on the same side of the stand, or the eye is nearly
    // level with it. Past this line the strike lies strictly beyond the stand, so `share` is
    // between 0 and 1 and neither division meets 0.
    if (toStand * (stand.X - strike.X) >= 0.0f || std::abs(toStand) < 0.5f) return eye;
    const float share = toStand / (strike.X - eye.X);
    const float past = eye.Z + (strike.Z - eye.Z) * share - stand.Z;
    if (std::abs(past) >= RefereeClearance) return eye;
    // Moves the eye along Z until the line of sight passes the stand at 2.2 m, on the side where
    // it passed already. With eye, stand and strike at X 9, 6 and 0, the share is a third; if
    // stand and strike are at Z 0, an eye at Z 1.5 passes at 1.0 and moves to 3.3.
    const float wanted = stand.Z + (past >= 0.0f ? RefereeClearance : -RefereeClearance);
    return Inside({eye.X, eye.Y, (wanted - strike.Z * share) / (1.0f - share)});
}

ReplayAngle ReplayAngles::Save(const Rescue& rescue, float side, SaveTry from, bool standsBack) {
    const char* const name = standsBack ? "save-stood-back" : from.Height > 1.41f ? "save-high" : "save-low-front";
    return {name, PastTheReferee(Inside(SaveEye(rescue, side, from, standsBack)), rescue.Contact), false, false};
}

// Prefers the side whose eye Inside has to move less. When they differ by no more than 5 cm, the
// eye nearer to the middle of the hall wins, and the right one on a tie. Only the first of the
// tries is compared.
float ReplayAngles::PreferredSaveSide(const Rescue& rescue) {
    const Vec3 right = SaveEye(rescue, 1.0f, SaveTries.front(), false);
    const Vec3 left = SaveEye(rescue, -1.0f, SaveTries.front(), false);
    const float rightMoves = Vec3::Distance(right, Inside(right)), leftMoves = Vec3::Distance(left, Inside(left));
    if (std::abs(rightMoves - leftMoves) > 0.05f) return rightMoves < leftMoves ? 1.0f : -1.0f;
    return std::abs(right.X) <= std::abs(left.X) ? 1.0f : -1.0f;
}

} // namespace presentation
