/*
 * Turns the lines of an athlete's body into functions that tell, for a place on the standing body,
 * how far it lies inside a garment and how thick the cloth is there. A region is the minimum over
 * the distances to its bounds, so it is positive only within them, and regions are joined by
 * taking the maximum. Sewn garments pair such a distance with a thickness, while a modelled kit
 * yields only the depth of its cover. The functions hold copies of the lines, so they may outlive
 * the arguments.
 */
#include "presentation/imported_athlete/clothing/GarmentPatterns.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace presentation {

using base::Clamp01;
using engine::Smoothstep;
using engine::Vec3;

namespace {

// Loses against any real distance in a maximum, so a region set to it drops out of the union.
constexpr float Nowhere = std::numeric_limits<float>::lowest();

/// Between `a` and `b`, held at both.
float Between(float a, float b, float t) { return base::Lerp(a, b, Clamp01(t)); }

/// Lines that follow from those of a body.
struct Cut : AthleteClothing::Lines {
    explicit Cut(const AthleteClothing::Lines& lines) : AthleteClothing::Lines(lines) {}

    // At the middle of the front the line lies at Neck - 0.055, and from 0.1 aside at Neck + 0.06.
    // At the back it only rises from Neck + 0.03 to Neck + 0.055, so the cut is deep in front and
    // nearly level behind.
    float Collar(float aside, float front) const {
        const float dip = Clamp01(front);
        return Neck + 0.03f - 0.085f * dip + std::min(aside / 0.1f, 1.0f) * (0.025f + 0.09f * dip);
    }
    /// The collar of a sewn shirt, which has none on the shoulders: however strong they are, the cloth closes over
    /// them.
    float JerseyTop(float aside, float front) const {
        return Collar(aside, front) + 0.6f * std::max(aside - 0.1f, 0.0f);
    }
    float JerseyHem(float front) const { return Hip + 0.11f - 0.06f * Clamp01(front); }
    float Waist(float front) const { return JerseyHem(front) + 0.06f; }
    float SleeveEnd() const { return 1.65f * Shoulder; }
    float ShortsHem() const { return Knee + (Hip - Knee) * ShortsLength; }
    float ShoeTop() const { return 0.33f * Knee; }
    /// Beyond it lie the arms, which hang down to the legs in no pattern.
    float LegsEnd() const { return 1.5f * Shoulder; }

    float JerseyThickness(Vec3 at) const;
    float ShortsThickness(Vec3 at) const;
    float ShoeThickness(float height) const;
    float PadThickness(Vec3 at) const;
};

float Cut::JerseyThickness(Vec3 at) const {
    const float aside = std::abs(at.X), front = GarmentPatterns::Front(at.Z);
    float room = 0.0f;
    if (aside > Shoulder) {
        room = 0.014f * Clamp01((aside - Shoulder) / (SleeveEnd() - Shoulder));
    } else {
        // The shirt gets looser from 62% of the way between hip and neck down to the hem. The
        // square lets this begin without a crease; at the front of the hem it adds 0.024 to the
        // basic 0.02.
        const float chest = Hip + 0.62f * (Neck - Hip);
        const float fallen = Clamp01((chest - at.Y) / (chest - JerseyHem(front)));
        room = (0.006f + 0.018f * front) * fallen * fallen;
    }
    // Over the last 0.07 below the top edge the cloth thins to a quarter, so that the collar and
    // shoulders lie close.
    return (0.02f + room) * Between(0.25f, 1.0f, (JerseyTop(aside, front) - at.Y) / 0.07f);
}

float Cut::ShortsThickness(Vec3 at) const {
    constexpr float AtHip = 0.018f;
    // A larger ShortsLength puts the hem higher. At 0.25 the long legs stand off by 0.046 at the
    // hem, and from 0.62 upward the short ones by only 0.024.
    const float fitted = Clamp01((ShortsLength - 0.25f) / 0.37f);
    const float atHem = base::Lerp(0.046f, 0.024f, fitted);
    return AtHip + (atHem - AtHip) * Clamp01((Hip - at.Y) / (Hip - ShortsHem()));
}

float Cut::ShoeThickness(float height) const {
    constexpr float Sole = 0.03f;
    return height < Sole ? 0.018f : 0.014f - 0.007f * Clamp01((height - Sole) / (ShoeTop() - Sole));
}

float Cut::PadThickness(Vec3 at) const {
    constexpr float Edge = 0.0045f;
    const float inside = std::min(at.Y - (Knee - 0.055f), Knee + 0.06f - at.Y);
    // The root carries the padding round to the sides: where Front is 0.25 it still has half of
    // its range, 0.0155 before the fade towards the upper and lower ends.
    const float padding =
        Between(0.005f, 0.026f, std::sqrt(GarmentPatterns::Front(at.Z))) * Between(0.65f, 1.0f, inside / 0.025f);
    return Between(Edge, std::max(padding, Edge), Smoothstep(inside / 0.008f));
}

/// The skin under socks and shoes.
float UnderSocks(float knee, Vec3 at) { return 0.478f * knee - at.Y; }

// The union of top, shorts and socks. The shorts reach 0.1 above the hem of the top, so that the
// skin at the waist is deep inside at least one of the two.
float UnderPlainKit(const Cut& cut, bool ownShorts, Vec3 at) {
    const float aside = std::abs(at.X), front = GarmentPatterns::Front(at.Z);
    const float hem = cut.Hip + 0.132f - 0.041f * front;
    const float armhole = (at.Y < cut.Neck - 0.19f ? 0.82f : 0.70f) * cut.Shoulder;
    const float top = std::min({at.Y - hem, cut.Collar(aside, front) - 0.012f - at.Y, armhole - aside});
    // With shorts that are sewn separately, the modelled ones must hide nothing; the sewn pair
    // adds its own cover.
    const float shorts =
        ownShorts
            ? Nowhere
            : std::min({at.Y - (cut.Knee + 0.165f * (cut.Hip - cut.Knee)), hem + 0.1f - at.Y, cut.LegsEnd() - aside});
    return std::max({top, shorts, UnderSocks(cut.Knee, at)});
}

float UnderUniform(const Cut& cut, const AthleteClothing::VolleyCover& uniform, Vec3 at) {
    constexpr float ShortsHemReach = 0.03f, CollarSkirt = 0.04f;
    const float aside = std::abs(at.X), front = GarmentPatterns::Front(at.Z);
    // Either way the cover ends a little below the visible collar, 0.015 under a given neckline,
    // so that skin seen through the opening does not count as covered.
    const float collarLine = uniform.HasNeckline() ? uniform.NecklineAt(aside, front) + 0.025f - CollarSkirt
                                                   : cut.Collar(aside, front) - 0.012f;
    const float collar = collarLine - at.Y;
    // Without sleeves, the armhole leans in towards the neck.
    const bool hasSleeves = uniform.SleeveEnd > 1.4f * cut.Shoulder;
    const float armhole = hasSleeves ? 0.0f : 0.6f * std::max(at.Y - uniform.Armpit, 0.0f);
    // Below the armpit the sleeve sets no limit: 1.0 is merely larger than the distances it is
    // compared with on a body.
    const float sleeve = at.Y > uniform.Armpit - 0.01f ? uniform.SleeveEnd - 0.03f - armhole - aside : 1.0f;
    const float aboveHem = at.Y - (uniform.ShortsHem + ShortsHemReach), beforeArms = cut.LegsEnd() - aside;
    const float jersey = std::min({at.Y - (uniform.ShortsTop - 0.04f), collar, sleeve});
    // Bridges the waist. At 0.02 below ShortsTop the jersey alone gives 0.02 and the shorts 0.01,
    // both short of the 0.025 at which the tailor hides skin; this region runs through from the
    // hem of the shorts to the collar.
    const float tucked = std::min({aboveHem, collar, sleeve, beforeArms});
    const float shorts = std::min({aboveHem, uniform.ShortsTop - 0.01f - at.Y, beforeArms});
    return std::max({jersey, tucked, uniform.ArmCover(at.X), shorts, UnderSocks(cut.Knee, at)});
}

} // namespace

// Blends from back to front first, then towards the side height, which is reached at HalfWidth.
// The lower bound on the width prevents a division by zero.
float AthleteClothing::VolleyCover::NecklineAt(float aside, float front) const {
    const float middle = Between(Neckline.Back, Neckline.Front, front);
    return Between(middle, Neckline.Side, Smoothstep(aside / std::max(Neckline.HalfWidth, 0.01f)));
}

float AthleteClothing::VolleyCover::ArmCover(float x) const {
    float deepest = Nowhere;
    for (const Span& arm : Arms)
        if (arm.From < arm.To) deepest = std::max(deepest, std::min(x - arm.From, arm.To - x));
    return deepest + 0.01f;
}

// Heights and sleeve length must match exactly. The neckline and the arm spans may each differ by
// a combined distance of less than 0.00001, so tiny differences there do not make two uniforms
// distinct.
bool operator==(const AthleteClothing::VolleyCover& a, const AthleteClothing::VolleyCover& b) {
    const auto apart = [](auto... differences) { return ((differences * differences) + ...); };
    constexpr float Same = 1e-10f;
    const auto &m = a.Neckline, &n = b.Neckline;
    return a.ShortsHem == b.ShortsHem && a.ShortsTop == b.ShortsTop && a.SleeveEnd == b.SleeveEnd &&
           a.Armpit == b.Armpit &&
           apart(m.Front - n.Front, m.Back - n.Back, m.Side - n.Side, m.HalfWidth - n.HalfWidth) < Same &&
           apart(a.Arms[0].From - b.Arms[0].From, a.Arms[0].To - b.Arms[0].To, a.Arms[1].From - b.Arms[1].From,
                 a.Arms[1].To - b.Arms[1].To) < Same;
}

namespace GarmentPatterns {

// Changes over 4 cm around the middle depth: -0.02 gives 1, 0 gives 0.5 and 0.02 gives 0.
float Front(float depth) { return Clamp01(0.5f - depth / 0.04f); }

Garment Jersey(const AthleteClothing::Lines& lines) {
    const Cut cut(lines);
    const auto inside = [cut](Vec3 at) {
        const float aside = std::abs(at.X), front = Front(at.Z);
        return std::min({at.Y - cut.JerseyHem(front), cut.JerseyTop(aside, front) - at.Y, cut.SleeveEnd() - aside});
    };
    return {.Code = AthleteClothing::Shirt,
            .Inside = inside,
            .Thickness = [cut](Vec3 at) { return cut.JerseyThickness(at); },
            .Smoothing = 10,
            .Hangs = true};
}

Garment Shorts(const AthleteClothing::Lines& lines) {
    const Cut cut(lines);
    const auto inside = [cut](Vec3 at) {
        // The waist lies 0.06 above the shirt's hem at the same depth, so the two garments overlap
        // and no skin shows between them.
        return std::min({at.Y - cut.ShortsHem(), cut.Waist(Front(at.Z)) - at.Y, cut.LegsEnd() - std::abs(at.X)});
    };
    return {.Code = AthleteClothing::Shorts,
            .Inside = inside,
            .Thickness = [cut](Vec3 at) { return cut.ShortsThickness(at); },
            .Smoothing = 8};
}

Garment Shoes(const AthleteClothing::Lines& lines) {
    const Cut cut(lines);
    return {.Code = AthleteClothing::Shoe,
            .Inside = [cut](Vec3 at) { return cut.ShoeTop() - at.Y; },
            .Thickness = [cut](Vec3 at) { return cut.ShoeThickness(at.Y); },
            .Smoothing = 14,
            .KeepsFloor = true};
}

Garment KneePads(const AthleteClothing::Lines& lines) {
    const Cut cut(lines);
    // Long shorts push the upper edge down so that the pad ends 0.02 below their hem. With the hem
    // 0.045 above the knee, the pad stops at Knee + 0.025 instead of Knee + 0.085.
    const float low = cut.Knee - 0.085f, high = std::min(cut.Knee + 0.085f, cut.ShortsHem() - 0.02f);
    return {.Code = AthleteClothing::KneePad,
            .Inside =
                [cut, low, high](Vec3 at) {
                    return std::min({at.Y - low, high - at.Y, cut.LegsEnd() - std::abs(at.X)});
                },
            .Thickness = [cut](Vec3 at) { return cut.PadThickness(at); },
            .Smoothing = 6,
            .Collapsible = true};
}

Measure ModelledCover(const AthleteClothing::Order& order) {
    const Cut cut(order.Lines);
    // A worn uniform takes precedence over the plain kit, and its cover does not depend on
    // ShellShorts.
    if (order.Volley.IsWorn()) return [cut, uniform = order.Volley](Vec3 at) { return UnderUniform(cut, uniform, at); };
    return [cut, ownShorts = order.ShellShorts](Vec3 at) { return UnderPlainKit(cut, ownShorts, at); };
}

} // namespace GarmentPatterns
} // namespace presentation
