/*
 * Draws a half-circle power gauge with a verdict and a line of words inside it. DrawServe and
 * DrawSpike find the line for their kind of stroke and hand it to DrawGauge, which paints the
 * zones, the fill, the needle and the words in that order. PowerBar turns power into a place from
 * 0 to 1 and into a band; Dial turns places into points on the screen. Nothing here is kept
 * between passes, and both entry points do nothing outside the repaint pass.
 */
#include "presentation/hud/panels/PowerGauge.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "base/Numbers.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/hud/input/SpikeControls.h"
#include "presentation/hud/skin/HudPaint.h"
#include "presentation/hud/skin/HudSkin.h"

namespace presentation {

using engine::Color;
using engine::Gui;
using engine::Vec2;

namespace {

// The text key of a band's verdict and the colour shared by its zone, the fill and the verdict.
struct BandLook {
    std::string_view Key;
    Color Ink;
};

constexpr Color MissInk{1.0f, 0.3f, 0.28f};
/// In the order of `PowerBand`.
constexpr std::array<BandLook, 6> Bands{{
    {"serve.band.net", MissInk},
    {"serve.band.safe", {0.45f, 1.0f, 0.55f}},
    {"serve.band.hard", {1.0f, 0.78f, 0.3f}},
    {"serve.band.jump", {1.0f, 0.55f, 0.3f}},
    {"feedback.perfect", {0.4f, 0.9f, 1.0f}},
    {"serve.band.out", MissInk},
}};
// The set quality from which a set is graded perfect instead of good.
constexpr float PerfectSet = 0.85f;

// The band's number is the index and is not checked, so a new band needs its entry at the same
// place in the table.
const BandLook& LookOf(PowerBand band) { return Bands[static_cast<std::size_t>(band)]; }

/// Places along it run from 0 at the left end to 1 at the right one.
struct Dial {
    explicit Dial(const CourtHudLayout& layout)
        : Center{layout.Bottom.Center().X, layout.Bottom.Y - 1.6f * layout.Unit},
          Radius(4.6f * layout.Unit),
          Stroke(std::max(0.55f * layout.Unit, 6.0f)) {}

    // Subtracts because y grows downwards: place 0 lies left of the centre, 0.5 straight above it
    // and 1 to the right. A negative `outwards` moves the point towards the centre.
    Vec2 At(float place, float outwards = 0.0f) const {
        return Center - Vec2{std::cos(place * base::Pi), std::sin(place * base::Pi)} * (Radius + outwards);
    }

    void Arc(float from, float to, float width, Color color, float outwards = 0.0f) const {
        // Twenty pieces per radian: the whole half circle needs 62.8, rounded up to 63, and half
        // of it 32. The upper limit also keeps the points, one more than the pieces, within the
        // fixed list.
        const int pieces =
            std::clamp(static_cast<int>(std::ceil(std::abs(to - from) * base::Pi * 20.0f)), 2, MostPieces);
        gameplay::FixedList<Vec2, MostPieces + 1> points;
        for (int i = 0; i <= pieces; ++i)
            points.push_back(At(base::Lerp(from, to, static_cast<float>(i) / static_cast<float>(pieces)), outwards));
        Gui::Stroke(points, width, color);
    }

    /// Pieces in which the whole half circle is drawn.
    static constexpr int MostPieces = 63;

    Vec2 Center;
    float Radius;
    float Stroke;
};

void DrawGauge(const HudSkin& skin, const PowerBar& bar, float power, std::string_view line) {
    const Dial dial(skin.Layout);
    const float radius = dial.Radius, stroke = dial.Stroke, unit = skin.Layout.Unit;
    // The needle reaches 1.1 strokes beyond the radius and the rim 0.9, so the plate leaves a
    // margin around both.
    const float reach = radius + 1.7f * stroke;
    HudPaint::Plate({dial.Center.X - reach, dial.Center.Y - reach, 2.0f * reach, reach + 1.6f * stroke},
                    skin.Theme.Glass);
    // The zones must come in rising order of their limits, since each starts where the one before
    // it ended.
    float from = 0.0f;
    for (const PowerBar::Zone& zone : bar.Zones()) {
        const float to = bar.PlaceOf(zone.Limit);
        const Color ink = LookOf(zone.Band).Ink;
        dial.Arc(from, to, stroke, ink.WithAlpha(0.28f));
        // The rim tells the zones apart where the fill has covered them, too.
        dial.Arc(std::exchange(from, to), to, 0.3f * stroke, ink, 0.75f * stroke);
    }

    const PowerBand band = bar.BandOf(power);
    const BandLook& look = LookOf(band);
    const float place = bar.PlaceOf(power);
    // Skipped at zero, because Arc would still stroke its least number of pieces.
    if (place > 0.0f) dial.Arc(0.0f, place, 0.8f * stroke, look.Ink);
    HudPaint::Line(dial.At(place, -1.1f * stroke), dial.At(place, 1.1f * stroke), std::max(0.35f * stroke, 3.0f),
                   Color::White);

    // A spike in the safe band is called controlled; the other bands share their words with the
    // serve.
    const std::string_view key = bar.IsSpike && band == PowerBand::Safe ? "serve.band.controlled" : look.Key;
    const Vec2 corner = dial.Center - Vec2{radius, 0.62f * radius};
    HudPaint::Shadowed({corner.X, corner.Y, 2.0f * radius, 1.6f * unit}, skin.Texts.T(key), skin.Styles.Feedback,
                       look.Ink);
    // The second line stands lower, near the ends of the half circle, and is inset on both sides
    // to stay clear of the stroke and the needle.
    const float clear = 1.7f * stroke;
    HudPaint::Shadowed({corner.X + clear, corner.Y + 1.5f * unit, 2.0f * (radius - clear), 1.2f * unit}, line,
                       skin.Styles.Label);
}

// The depth matters only for a serve that is neither too soft nor too hard. Depths from 5.5 to 7
// count as mid-court, both ends included.
std::string_view ServeLineKey(PowerBand band, float depth) {
    if (band == PowerBand::Net) return "serve.too-soft";
    if (band == PowerBand::Out) return "serve.too-hard";
    return depth > 7.0f ? "serve.deep" : depth < 5.5f ? "serve.short" : "serve.mid-court";
}

/// Empty when there was no set, or when its quality does not matter.
std::string_view SetGrade(const HudTexts& texts, const HudState& state) {
    const gameplay::GameplayTuning& tuning = state.Match.Tuning();
    const float quality = state.Match.SpikeLayoutQuality(state.User);
    // NaN is tested first, since it would fail both comparisons below and be graded good.
    if (std::isnan(quality) || !tuning.UserSpikePowerRisk) return {};
    if (quality < tuning.UserSpikeGoodSet) return texts.T("serve.set.poor");
    return texts.T(quality >= PerfectSet ? "serve.set.perfect" : "serve.set.good");
}

// The speed is told only for a spike that stays out of the net and out bands. A known set grade
// goes along with it or with "too hard", but not with "too soft".
std::string_view SpikeLine(const HudTexts& texts, PowerBand band, std::string_view grade, float kmh) {
    if (band == PowerBand::Net) return texts.T("serve.too-soft");
    if (band == PowerBand::Out)
        return grade.empty() ? texts.T("serve.too-hard") : texts.F("serve.grade-too-hard", grade);
    const std::string_view speed = texts.F("serve.speed", static_cast<int>(std::lround(kmh)));
    return grade.empty() ? speed : texts.F("serve.grade-speed", grade, speed);
}

bool Painting() { return Gui::Event().Kind == engine::GuiEventKind::Repaint; }

} // namespace

Color PowerGauge::BandColor(PowerBand band) { return LookOf(band).Ink; }

void PowerGauge::DrawServe(const HudSkin& skin, const PowerBar& bar, float power) {
    if (Painting())
        DrawGauge(skin, bar, power, skin.Texts.T(ServeLineKey(bar.BandOf(power), ServePower::Depth(power))));
}

void PowerGauge::DrawSpike(const HudSkin& skin, const HudState& state, SpikeControls& spike) {
    // Must come before the hold is read, and the hold must be set by then, as its value is taken
    // without a check.
    if (!Painting()) return;
    const PowerBar bar = state.SpikeBar();
    const float power = spike.HoldPower();
    const float kmh = spike.SpikeKmh(state.SpikeHold.value().Chip.Aim, power);
    DrawGauge(skin, bar, power, SpikeLine(skin.Texts, bar.BandOf(power), SetGrade(skin.Texts, state), kmh));
}

} // namespace presentation
