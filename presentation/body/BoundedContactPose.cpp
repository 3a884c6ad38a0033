/*
 * Bends captured arms so that the skin of hands or forearms meets the ball, within limits on the
 * wrist's path and the upper arm's turn. `Capture` must run before the arms are bent, because
 * every limit and fade is measured from what it stored. `Apply` chooses the arms by the kind of
 * action, solves them at full strength in repeated steps against the freshly updated skin, and
 * then fades the result by its weight. `ApplyOffset` skips the search and bends an arm by given
 * turns, with the same fade.
 */
#include "presentation/body/BoundedContactPose.h"

#include <algorithm>

#include "presentation/body/TwoBone.h"

using engine::Node;
using engine::Quaternion;
using engine::Smoothstep;
using engine::Vec3;
using Kind = gameplay::AthleteActionKind;

namespace presentation::BoundedContactPose {
namespace {

constexpr float BallRadius = 0.105f;
/// Hands that set the ball stay this far to their own side of its centre.
constexpr float SetHandsApart = 0.13f;
/// Degrees by which they may turn towards it.
constexpr float CupLimit = 19.999f;
/// A skin so near to the ball's surface touches it.
constexpr float Touches = 0.002f;
constexpr int MostSteps = 10;
constexpr float Unlimited = std::numeric_limits<float>::infinity();

/// How far an arm may be bent: the hand by a share of the arm's length, the upper arm by degrees.
struct Reach {
    float Share;
    float UpperArmCap;
};

float UpperTurn(const Arm& arm) { return Quaternion::Angle(arm.UpperWorld, arm.Upper->Rotation()); }

/// Shows `weight` of the present pose over the captured one, less where the hand would stray beyond its limit.
void Blend(const Arm& arm, float weight, float share, float distanceLimit) {
    // The present bend is read first, because showing a blend overwrites it.
    const Quaternion upper = arm.Upper->LocalRotation();
    const Quaternion lower = arm.Lower->LocalRotation();
    const auto show = [&](float t) {
        arm.Upper->SetLocalRotation(Quaternion::Slerp(arm.UpperLocal, upper, t));
        arm.Lower->SetLocalRotation(Quaternion::Slerp(arm.LowerLocal, lower, t));
        // The hand inherits the turns of both arm bones, so its own turn is set again last.
        arm.Hand->SetRotation(arm.HandWorld);
    };
    const float limit = std::min(arm.Length * share, distanceLimit);
    const auto strays = [&] { return Vec3::Distance(arm.Hand->Position(), arm.Wrist) > limit; };

    show(weight);
    if (!strays()) return;
    // Ten halvings find the strongest blend within the limit, to about a thousandth of the weight.
    // `low` is the side known to be allowed, and 0 is the captured pose itself, so `low` is shown
    // once more at the end: the last trial may have strayed.
    float low = 0.0f;
    float high = weight;
    for (int i = 0; i < 10; ++i) {
        const float middle = (low + high) / 2.0f;
        show(middle);
        (strays() ? high : low) = middle;
    }
    show(low);
}

/// Turns a bone so that what was seen from it at `from` is seen at `to`.
void Swing(Node& bone, Vec3 from, Vec3 to) {
    const Vec3 at = bone.Position();
    bone.SetRotation(Quaternion::FromTo(from - at, to - at) * bone.Rotation());
}

void Solve(const Arm& arm, Vec3 wanted, Reach reach) {
    const Vec3 way = wanted - arm.Wrist;
    const float limit = arm.Length * reach.Share;
    // The limit is measured from the captured wrist and not from the present one, so repeated
    // solving cannot creep beyond it. An arm of 0.6 with a share of 0.3 may move its wrist by
    // 0.18.
    const Vec3 target = way.Length() > limit ? arm.Wrist + way.Normalized() * limit : wanted;

    const Vec3 shoulder = arm.Upper->Position(), elbow = arm.Lower->Position(), wrist = arm.Hand->Position();
    const ChainSolution chain =
        SolveTwoBone(shoulder, target, arm.Elbow, Vec3::Distance(shoulder, elbow), Vec3::Distance(elbow, wrist));
    Swing(*arm.Upper, elbow, chain.Joint);
    // The hand's position is read anew, since turning the upper arm has carried it along.
    Swing(*arm.Lower, arm.Hand->Position(), chain.End);
    // The cap may pull the elbow away from the solution, so the forearm is aimed at the target
    // again afterwards. Full weight in the last call means no fade, merely another check of the
    // wrist's limit.
    arm.Upper->SetRotation(Quaternion::TurnTowards(arm.UpperWorld, arm.Upper->Rotation(), reach.UpperArmCap));
    Swing(*arm.Lower, arm.Hand->Position(), target);
    arm.Hand->SetRotation(arm.HandWorld);
    Blend(arm, 1.0f, reach.Share, Unlimited);
}

/// The move that brings a point of the skin onto the ball.
Vec3 ToSurface(Vec3 skin, Vec3 ball) {
    const float distance = Vec3::Distance(ball, skin);
    // Outside the ball the move goes towards it, inside it goes back out. A skin point 0.205 from
    // the centre moves 0.1 nearer; one at 0.055 retreats by 0.05. At the centre there is no
    // direction, hence no move.
    return distance <= 1e-5f ? Vec3{} : (ball - skin) * ((distance - BallRadius) / distance);
}

/// The move that brings a forearm under the ball.
Vec3 PlatformPush(const Arm& arm, Vec3 skin, Vec3 ball) {
    const Vec3 elbow = arm.Lower->Position();
    const Vec3 forearm = arm.Hand->Position() - elbow;
    // The share of the way from elbow to wrist at which the forearm is nearest to the ball; the
    // floor under the divisor guards against a forearm without length.
    const float along =
        base::Clamp01(Vec3::Dot(ball - elbow, forearm) / std::max(engine::LengthSquared(forearm), 1e-6f));
    const Vec3 bone = elbow + forearm * along;
    // How far the bone is from the ball's centre when the skin just touches: the flesh between
    // them plus the radius.
    const float seat = Vec3::Distance(skin, bone) + BallRadius;

    Vec3 move;
    if (Vec3::Distance(ball, skin) >= BallRadius) {
        move = ToSurface(skin, ball);
    } else {
        const float distance = Vec3::Distance(ball, bone);
        // With the skin inside the ball, the direction is taken from the bone. The distance is
        // then less than the seat, so the product points away from the ball; when bone and centre
        // nearly meet, the arm goes straight down.
        move = (distance > 0.01f ? (ball - bone) / distance : engine::Up) * (distance - seat);
    }
    // The wrist must go farther than a point nearer to the elbow.
    move = move / std::max(along, 0.5f);
    // A bone above the ball is led to the place right under it, lest it settle on top. This begins
    // at 0.02 above the centre and is complete at 0.1; at 0.06 both moves count half.
    const float above = Smoothstep((bone.Y - ball.Y - 0.02f) / 0.08f);
    return move + (ball - engine::Up * seat - bone - move) * above;
}

/// How both arms are bent; the hands keep their turn.
class BothArms {
public:
    BothArms(const Arm& left, const Arm& right) : _arms{&left, &right} { Keep(); }

    void Keep() {
        for (std::size_t i = 0; i < _arms.size(); ++i)
            _bends[i] = {_arms[i]->Upper->LocalRotation(), _arms[i]->Lower->LocalRotation()};
    }
    void Restore() const {
        for (std::size_t i = 0; i < _arms.size(); ++i) {
            _arms[i]->Upper->SetLocalRotation(_bends[i].first);
            _arms[i]->Lower->SetLocalRotation(_bends[i].second);
            _arms[i]->Hand->SetRotation(_arms[i]->HandWorld);
        }
    }

private:
    std::array<const Arm*, 2> _arms;
    std::array<std::pair<Quaternion, Quaternion>, 2> _bends;
};

/// Moves both arms as one until they touch the ball. A step that brings them no nearer is taken back and halved: arms
/// at an angle would miss the ball in turns.
template <typename Look, typename Move>
void MeetAsOne(const Arm& left, const Arm& right, const Look& wayToBall, const Move& move) {
    // Holds the best bend so far, and so the arms end there even if the last step was a poor one.
    // When no skin is found the way is zero and nothing moves.
    BothArms best(left, right);
    Vec3 way = wayToBall();
    float step = 1.0f;
    for (int i = 0; i < MostSteps && way.Length() > Touches; ++i) {
        move(left, way * step);
        move(right, way * step);
        const Vec3 next = wayToBall();
        if (next.Length() < way.Length()) {
            best.Keep();
            way = next;
            step = 1.0f;
        } else {
            best.Restore();
            step *= 0.5f;
        }
    }
}

/// Turns the hand towards the ball.
void Cup(Arm& arm, Quaternion start, Vec3 ball) {
    // An arm that was captured without a finger has a zero direction here; otherwise its length is
    // 1.
    if (engine::LengthSquared(arm.Finger) < 0.5f) return;
    const Quaternion now = arm.Hand->Rotation();
    const Quaternion aimed = Quaternion::FromTo(now * arm.Finger, ball - arm.Hand->Position()) * now;
    // The turn is limited from the starting one, so several passes together stay within the same
    // limit. Storing it in the arm makes later solving keep the cupped hand.
    arm.HandWorld = Quaternion::TurnTowards(start, aimed, CupLimit);
    arm.Hand->SetRotation(arm.HandWorld);
}

} // namespace

Arm Capture(Node& upper, Node& lower, Node& hand, const Node* finger) {
    Arm arm{&upper,           &lower,          &hand,           upper.LocalRotation(), lower.LocalRotation(),
            upper.Rotation(), hand.Rotation(), hand.Position(), lower.Position()};
    // Kept in the hand's own space, so that it turns along with the hand.
    if (finger) arm.Finger = hand.DirectionToLocal((finger->Position() - arm.Wrist).Normalized());
    arm.Length = Vec3::Distance(upper.Position(), arm.Elbow) + Vec3::Distance(arm.Elbow, arm.Wrist);
    return arm;
}

float Apply(SkinnedContactSurface& surface, Arm& left, Arm& right, Vec3 ball, Kind kind, float weight,
            const Limits& limits) {
    // A dig or dive with the right hand counts as a strike. A dig without it belongs to none of
    // the groups below and moves the left arm alone.
    const bool strikes = kind == Kind::Serve || kind == Kind::JumpServe || kind == Kind::Spike || kind == Kind::Tip ||
                         ((kind == Kind::Dig || kind == Kind::Dive) && limits.RightHand);
    const bool sets = kind == Kind::Set || kind == Kind::EmergencySet;
    const bool passes = kind == Kind::Receive || kind == Kind::FreeBall || (kind == Kind::Dive && !limits.RightHand);
    const bool pushes = passes && limits.PlatformReach;
    const bool usesBoth = sets || passes || kind == Kind::Block;
    const Reach reach{sets     ? 0.3f
                      : pushes ? std::max(limits.OneArm, PlatformReach)
                               : limits.OneArm,
                      limits.UpperArmCap};

    // Cupping overwrites the captured turn of the hands, so it is saved here for the limit and the
    // final fade.
    const Quaternion leftStart = left.HandWorld, rightStart = right.HandWorld;
    const Vec3 across = (right.Upper->Position() - left.Upper->Position()).Normalized();
    const auto move = [reach](const Arm& arm, Vec3 by) { Solve(arm, arm.Hand->Position() + by, reach); };
    const auto set = [&](const Arm& arm, Vec3 skin, float side) {
        const Vec3 target = arm.Hand->Position() + ToSurface(skin, ball);
        // How far the target already lies to the hand's own side of the ball. At 0.05 the hand is
        // moved another 0.08 outwards to reach 0.13; one that is farther out stays there.
        const float out = side * Vec3::Dot(target - ball, across);
        Solve(arm, target + across * (side * std::max(0.0f, SetHandsApart - out)), reach);
    };

    if (usesBoth && !sets) {
        MeetAsOne(
            left, right,
            [&] {
                // The skin must follow the bones that the last step moved, or the search would
                // measure the old pose.
                surface.Update();
                Vec3 way;
                // Infinity lets the first arm that is found set the way.
                float nearest = Unlimited;
                for (const Arm* arm : {&left, &right}) {
                    Vec3 skin;
                    if (!surface.Closest(ball, arm == &left, passes, skin, kind)) continue;
                    const float far = Vec3::Distance(skin, ball);
                    const Vec3 own = pushes ? PlatformPush(*arm, skin, ball) : ToSurface(skin, ball);
                    // A ball between the arms pushes both.
                    if (std::max(nearest, far) < BallRadius)
                        way += own;
                    else if (far < nearest)
                        way = own;
                    nearest = std::min(nearest, far);
                }
                return way;
            },
            move);
    } else {
        // Bending an arm changes which point of the skin is nearest, so the search is repeated. It
        // ends early when the leading arm, the right one for strikes and the left one otherwise,
        // has no point.
        for (int pass = 0; pass < 4; ++pass) {
            if (sets) {
                Cup(left, leftStart, ball);
                Cup(right, rightStart, ball);
            }
            surface.Update();
            Vec3 onLeft, onRight;
            const bool hasLeft = surface.Closest(ball, true, false, onLeft, kind);
            const bool hasRight = surface.Closest(ball, false, false, onRight, kind);
            if (strikes ? !hasRight : !hasLeft) break;

            if (strikes) {
                // The line below keeps the hand from being pulled under its lowest height. With a
                // limit of 2.0 and the hand at 2.05 it may sink by 0.05; a hand already below may
                // not sink at all.
                Vec3 by = limits.StrikeSeat ? ball - limits.StrikeSeat() : ToSurface(onRight, ball);
                by.Y = std::max(by.Y, std::min(0.0f, limits.LowestHand - right.Hand->Position().Y));
                move(right, by);
            } else if (sets) {
                set(left, onLeft, -1.0f);
                if (hasRight) set(right, onRight, 1.0f);
            } else {
                move(left, ToSurface(onLeft, ball));
            }
        }
    }

    float turn = 0.0f;
    const auto fade = [&](const Arm& arm, Quaternion start) {
        Blend(arm, weight, reach.Share, Unlimited);
        // Blending leaves the hand fully cupped, so its turn is faded separately; at a weight of 0
        // it is back at the captured one.
        if (sets) arm.Hand->SetRotation(Quaternion::Slerp(start, arm.HandWorld, weight));
        turn = std::max(turn, UpperTurn(arm));
    };
    if (!strikes) fade(left, leftStart);
    if (strikes || usesBoth) fade(right, rightStart);
    return turn;
}

float ApplyOffset(const Arm& arm, Quaternion upperDelta, Quaternion lowerDelta, float weight, float distanceLimit) {
    // The turns are applied to the captured bend, so calling this again does not add them up. The
    // unlimited share leaves `distanceLimit` as the one bound on the wrist.
    arm.Upper->SetLocalRotation(upperDelta * arm.UpperLocal);
    arm.Lower->SetLocalRotation(lowerDelta * arm.LowerLocal);
    Blend(arm, weight, Unlimited, distanceLimit);
    return UpperTurn(arm);
}

} // namespace presentation::BoundedContactPose
