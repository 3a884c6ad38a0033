/*
 * Measures a blocker's side step as a share of the way covered, and picks the clip that draws it.
 * Each call projects the athlete's position on the direction fixed at the step's start. A changed
 * target or direction begins a new step from the current position, until clearing forgets it.
 */
#include "presentation/athletes/motion/BlockStepPhrase.h"

#include <algorithm>

using engine::Vec3;

namespace presentation {
namespace {

// Metres. Shorter and longer ways are drawn without a clip.
constexpr float Shortest = 0.45f;
constexpr float Longest = 4.0f;
/// A target that has moved on by more begins another step.
constexpr float Lengthened = 0.35f;
constexpr float Done = 0.02f;

} // namespace

float BlockStepPhrase::Along(bool right, const Chooser& stepFor, Vec3 position, Vec3 side, Vec3 toTarget) {
    float covered = _moving ? Vec3::Dot(position - _from, _along) : 0.0f;
    const float length = toTarget.Length();
    const float left = _total - covered;

    // With 1.5 m left by the old plan, a target now 0.9 m away asks the chooser again, while one
    // at 1.1 m keeps the clip.
    const bool otherClip = _phrase && length < left - ShortenedBy && stepFor(length, right) != _phrase;
    // For unit vectors, a squared difference above 1 means more than 60 degrees apart.
    const bool otherWay = right != _right || engine::LengthSquared(side - _along) > 1.0f;
    const bool over = _phrase && (length > left + Lengthened || left <= Done);
    if (!_moving || otherClip || otherWay || over) {
        _right = right;
        _moving = true;
        _from = position;
        _total = length;
        covered = 0.0f;
        const bool ahead = Vec3::Dot(toTarget, side) > 0.0f;
        _along = ahead && engine::LengthSquared(toTarget) > 1e-6f ? toTarget.Normalized() : side;
        _phrase = ahead && length >= Shortest && length <= Longest ? stepFor(length, right) : std::nullopt;
    }
    return base::Clamp01(covered / std::max(_total, 0.01f));
}

bool BlockStepPhrase::Slowing(Vec3 position, Vec3 velocity, float& progress) {
    progress = 0.0f;
    const Vec3 way = velocity.Horizontal();
    // Standing still or drifting back ends the step.
    if (!_phrase || way.Length() <= 0.05f || Vec3::Dot(way, _along) <= 0.0f) {
        Clear();
        return false;
    }
    progress = base::Clamp01(Vec3::Dot(position - _from, _along) / std::max(_total, 0.01f));
    return true;
}

void BlockStepPhrase::Clear() {
    _phrase.reset();
    _moving = false;
}

} // namespace presentation
