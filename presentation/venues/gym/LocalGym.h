#pragma once

#include <array>
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/Color.h"
#include "engine/scene/Node.h"
#include "engine/scene/Routine.h"
#include "engine/text/TextMesh.h"
#include "presentation/venues/MobileArenaArt.h"
#include "presentation/venues/boards/HallArt.h"
#include "presentation/venues/gym/LocalLook.h"

namespace presentation {

/// The club's own sports hall, around a court that has been built below `hall`. The windows are at negative X, the
/// gallery at positive X, the scoreboard at positive Z. The names of its pieces are an interface.
class LocalGym {
public:
    /// Corners of the hall.
    static constexpr engine::Vec3 HallMin{-11.4f, -0.2f, -30.3f}, HallMax{11.4f, 10.8f, 18.9f};
    /// Where the pillars along the right wall stand.
    static constexpr std::array<float, 10> PillarZ{-26.75f, -23.25f, -19.75f, -16.25f, -12.75f,
                                                   -9.25f,  -5.75f,  -2.25f,  1.25f,   4.75f};
    /// The nearest place to an eye within its walls.
    static engine::Vec3 Inside(engine::Vec3 eye) {
        return {base::Clamp(eye.X, -10.6f, 9.0f), base::Clamp(eye.Y, 0.3f, 9.4f), base::Clamp(eye.Z, -29.4f, 16.1f)};
    }

    // ---- The building and its furniture

    /// Furnishes the hall in the present mood, a part in each step. Once. Raises when a model is missing.
    static engine::Routine Dress(engine::Node& hall);
    /// The model "Local/" + `asset`, named "Local " + `asset` unless `name` is given. Without `surfaces` it gets paint
    /// of its own. Raises when it is missing.
    static engine::Node& Place(engine::Node& parent, const std::string& asset, engine::Vec3 position, float yaw = 0.0f,
                               const SurfaceSet* surfaces = nullptr, std::string name = {});
    /// What is placed below it as if on the far wall lands on the near wall.
    static engine::Node& NearWallFrame(engine::Node& hall);
    static std::array<engine::Vec3, 16> ReserveChairs();

    // ---- Lettering

    static constexpr std::string_view Title = "LOCAL LEAGUE";
    static constexpr std::string_view NearTitleName = "Near league title";
    static constexpr engine::Color Ink{0.98f, 0.89f, 0.66f};
    static constexpr engine::Color SignInk = Ink.Scaled(LocalLook::SignDim);

    /// A text named "Local " + `kind`. The kinds that hang on cloth are printed onto it: see `LocalBannerInk`.
    static engine::TextMesh& Label(engine::Node& parent, std::string_view words, std::string_view kind,
                                   engine::Vec3 position, float characterSize, const engine::Color& color,
                                   float yaw = 0.0f);
    /// The words on a pennant of the end walls.
    static std::string_view Pennant(bool left);

    // ---- Flags

    /// Hangs the player's flag above the scoreboard, in place of an earlier one.
    static engine::Node& ClubFlag(engine::Node& hall, const CrestArt& crest, const engine::Color& cloth,
                                  std::string_view clubName);
    /// Takes down what the last call put up, then dresses the end walls for the league, if there is one.
    static void DressLeague(engine::Node& hall, const std::optional<LeagueArt>& league);

private:
    class Dresser;
    class LeagueDress;

    struct Flag {
        CrestArt Crest;
        std::string Words;
        engine::Color Cloth, Trim;
    };

    static constexpr int WindowBays = 13;
    static constexpr float WindowCenter = 6.05f, PaneHeight = 4.7f;
    static constexpr float BayZ(int bay) { return static_cast<float>(bay) * 3.5f - 28.5f; }
    static constexpr float TableTop = 0.8175f;
    /// The near stand is the left one, turned and moved here.
    static constexpr engine::Vec3 NearStandOffset{1.66f, 0.0f, -10.45f};
    static constexpr std::array<engine::Vec3, 3> ScorerChairs{
        {{10.38f, 0.0f, -0.82f}, {10.38f, 0.0f, 0.0f}, {10.38f, 0.0f, 0.82f}}};
    static constexpr std::array<engine::Vec3, 2> BallCarts{{{9.6f, 0.0f, -9.6f}, {9.6f, 0.0f, 9.6f}}};
    static constexpr engine::Vec3 EmblemAt{0.0f, 3.35f, 18.275f};
    static constexpr float PennantX = 7.3f, FlagZ = 18.46f, FlagFolds = 0.42f;
    static constexpr engine::Color Navy{0.1f, 0.17f, 0.28f};

    static engine::Color Dimmed(const engine::Color& color) { return color.Scaled(LocalLook::SignDim); }
    static void CastNoShadows(const engine::Node& piece);

    static void Windows(engine::Node& hall);
    static void LightShafts(engine::Node& hall);
    static void SunPatches(engine::Node& hall);

    static void ClubFlags(engine::Node& hall, const SurfaceSet& surfaces);
    static engine::Node& HangFlag(engine::Node& parent, std::string name, const Flag& flag, engine::Vec3 position,
                                  float scale, const SurfaceSet& surfaces);
    static void SewName(engine::Node& flag, const engine::Color& cloth, std::string_view name);

    static void ArchitectureStops(engine::Node& hall);
    static void FurnitureStops(engine::Node& hall);
    static void FittingStops(engine::Node& hall);
    static void ShadowStandIns(engine::Node& hall, const std::shared_ptr<engine::Material>& material);
};

} // namespace presentation
