/*
 * Puts the colours of a look on the materials of floor and ball, and draws small pictures of both
 * pixel by pixel. UseForMatch stores the equipped looks in shared static members; the painting
 * methods do not read these but take their colours as arguments. PaintFloor goes by the names of
 * nodes, PaintBall by a panel that it remembers for each material. The pictures are made on first
 * request and then shared by name.
 */
#include "presentation/venues/court/ClubLookArt.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <functional>
#include <map>
#include <utility>

#include "base/Numbers.h"
#include "engine/render/Renderer.h"
#include "presentation/imported_athlete/KitAppearance.h"

namespace presentation {

using engine::Color;
using engine::Inactive;
using engine::Picture;
using engine::Renderer;
using engine::Texture;
using engine::Vec3;
using KitAppearance::ToColor;

namespace {

std::array<Color, 3> Panels(const app::BallColours& ball) {
    return {ToColor(ball.First), ToColor(ball.Second), ToColor(ball.Third)};
}

/// As the court looks under the lamps of the hall.
Color Lit(const app::KitColor& color, const Color& lamps) {
    // Scales and shifts each channel, red most and blue least. A grey of 0.5 on the court becomes
    // about (0.83, 0.74, 0.68).
    return {1.12f * color.R + lamps.R, 0.988f * color.G + lamps.G, 0.85f * color.B + lamps.B};
}

// For a known name `draw` is ignored and the first picture returned, so one name must stand for
// one set of colours. The map is never destroyed, so its textures are not released while the
// program shuts down.
std::shared_ptr<Texture> Keep(const std::string& name, std::function<Picture()> draw) {
    static auto& tiles = *new std::map<std::string, std::shared_ptr<Texture>>;
    auto& tile = tiles[name];
    if (!tile) {
        tile = std::make_shared<Texture>(draw(),
                                         engine::TextureOptions{.Wrap = engine::TextureWrap::Clamp, .Mipmaps = false});
        tile->Name = name;
        // Moved only after the call above, which needs the function intact.
        tile->Source = std::move(draw);
        tile->ForgetPixels();
    }
    return tile;
}

Picture DrawCourt(const app::CourtColours& court) {
    constexpr Color OnSurround{0.167f, 0.195f, 0.201f}, OnCourt{0.267f, 0.249f, 0.25f};
    constexpr Color Line{0.98f, 0.96f, 0.86f}, Net{0.1f, 0.12f, 0.16f};
    Picture picture(96, 64, Lit(court.Surround, OnSurround));
    // Both ends are included, so equal ends give a line one pixel wide.
    const auto fill = [&](int left, int right, int bottom, int top, const Color& color) {
        for (int y = bottom; y <= top; ++y)
            for (int x = left; x <= right; ++x) picture.At(x, y) = color;
    };
    // Later fills cover earlier ones, so zones come before lines and the net last. The net stands
    // at 48, midway between 12 and 84, and juts out 4 pixels past both side lines.
    constexpr int Left = 12, Right = 84, Bottom = 14, Top = 50;
    fill(Left, Right, Bottom, Top, Lit(court.Court, OnCourt));
    fill(36, 60, Bottom, Top, Lit(court.FrontZone, OnCourt));
    for (const int x : {Left, 36, 60, Right}) fill(x, x, Bottom, Top, Line);
    for (const int y : {Bottom, Top}) fill(Left, Right, y, y, Line);
    fill(48, 48, 10, 54, Net);
    return picture;
}

Picture DrawBall(const app::BallColours& ball) {
    constexpr int Size = 72;
    constexpr float Radius = 33.12f;
    constexpr Vec3 Light{-0.45112923f, 0.5513802f, 0.7017566f};
    const std::array<Color, 3> panels = Panels(ball);
    const auto brightness = [](const Color& c) { return 0.299f * c.R + 0.587f * c.G + 0.114f * c.B; };
    const auto brightest = static_cast<std::size_t>(std::ranges::max_element(panels, {}, brightness) - panels.begin());
    // Steps from the brightest panel, which thus gets every other band. If that is panel 2, the
    // bands show 2, 0, 2, 1.
    constexpr std::array<std::size_t, 4> Bands{0, 1, 0, 2};

    Picture picture(Size, Size, Color::Clear);
    for (int y = 0; y < Size; ++y)
        for (int x = 0; x < Size; ++x) {
            // 35.5 is the middle of pixels 0 to 71; u and v run from -1 to 1 across the ball.
            const float u = (static_cast<float>(x) - 35.5f) / Radius, v = (static_cast<float>(y) - 35.5f) / Radius;
            const float square = u * u + v * v;
            if (square > 1.0f) continue;
            const float place = (v + 0.28f * std::sin(3.2f * u) + 1.2f) * 3.4f;
            // The remainder of a negative number is negative in C++; adding 4 turns -1 into 3.
            const auto band = static_cast<std::size_t>((static_cast<int>(std::floor(place)) % 4 + 4) % 4);
            float shade = 0.55f + 0.45f * std::max(0.0f, Vec3::Dot({u, v, std::sqrt(1.0f - square)}, Light));
            // Whole numbers are the borders between bands, darkened here as seams.
            if (std::fabs(place - base::RoundHalfEven(place)) < 0.04f) shade *= 0.7f;
            // The alpha is the distance to the rim in pixels, up to 1, which smooths the outline.
            picture.At(x, y) = panels[(brightest + Bands[band]) % 3].Scaled(shade).WithAlpha(
                base::Clamp01((1.0f - std::sqrt(square)) * Radius));
        }
    return picture;
}

} // namespace

void ClubLookArt::UseForMatch(const app::ProfileData& profile) {
    MatchCourt = app::ClubLooks::EquippedCourt(profile);
    MatchBall = app::ClubLooks::EquippedBall(profile);
}

std::optional<Color> ClubLookArt::FloorColour(std::string_view piece, const app::CourtColours& court) {
    if (piece == "Floor") return ToColor(court.Court);
    if (piece == "AttackZone") return ToColor(court.FrontZone);
    if (piece == "FreeZone") return ToColor(court.Surround);
    return std::nullopt;
}

void ClubLookArt::PaintFloor(const engine::Node& hall, const app::CourtColours& court) {
    // Inactive pieces are painted too, so they have the right colour when they appear.
    for (const Renderer* piece : hall.GetAllBelow<Renderer>(Inactive::Include))
        if (const auto color = FloorColour(piece->Owner().Name, court); color && piece->Material())
            piece->Material()->SetColor(*color);
}

void ClubLookArt::PaintBall(const engine::Node& ball, const app::BallColours& design) {
    // Which panel each material belongs to, as it was when first painted.
    static auto& known = *new std::map<std::weak_ptr<engine::Material>, std::size_t, std::owner_less<>>;
    // Keys compare by owner, so the order of the map holds even after a material is gone.
    std::erase_if(known, [](const auto& entry) { return entry.first.expired(); });
    for (const Renderer* part : ball.GetAllBelow<Renderer>(Inactive::Include))
        for (const auto& material : part->Materials) {
            if (!material || !material->Has("_Color")) continue;
            const auto [panel, isNew] = known.try_emplace(material, 0);
            // Must read the colour before it is overwritten below. On later calls the material
            // wears some design, which says nothing about its panel.
            if (isNew) panel->second = Nearest(material->Color(), Panels(app::ClubLooks::ClassicBall));
            material->SetColor(Panels(design)[panel->second]);
        }
}

std::size_t ClubLookArt::Nearest(const Color& color, std::span<const Color> options) {
    const auto distance = [&](const Color& option) {
        const float r = color.R - option.R, g = color.G - option.G, b = color.B - option.B;
        return r * r + g * g + b * b;
    };
    // Without options the result is 0, which is then no valid index.
    return options.empty()
               ? 0
               : static_cast<std::size_t>(std::ranges::min_element(options, {}, distance) - options.begin());
}

std::shared_ptr<Texture> ClubLookArt::CourtTile(const std::string& id, const app::CourtColours& court) {
    // Captures a copy, because the texture keeps this function after the caller's colours may be
    // gone.
    return Keep("Court tile " + id, [court] { return DrawCourt(court); });
}

std::shared_ptr<Texture> ClubLookArt::BallTile(const std::string& id, const app::BallColours& ball) {
    return Keep("Ball tile " + id, [ball] { return DrawBall(ball); });
}

} // namespace presentation
