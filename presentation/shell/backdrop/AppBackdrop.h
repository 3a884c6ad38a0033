#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "app/catalogues/ClubLooks.h"
#include "app/profile/ProfileTypes.h"
#include "engine/core/Rect.h"
#include "engine/render/Texture.h"
#include "engine/scene/Component.h"

namespace presentation {

enum class BackdropMood : std::int32_t { Idle, Celebrate, Disappointed };
/// What the club's picture looks at.
enum class ClubShot : std::int32_t { Team, Shoes, Player, Court, Ball };

/// The club's gym with its team, behind the menus. Unbuilt: it keeps what it is told and draws nothing.
///
/// Areas of the screen are shares of its size, from the bottom left.
class AppBackdrop final : public engine::Component {
public:
    /// Everything simply stands where it would end.
    bool ReducedMotion = false;

    /// On every rebuild between matches. `kit` and `shoe` are ids of the catalogues.
    void Show(app::AppDestination destination, const std::string& kit, const std::string& shoe, BackdropMood mood,
              bool womensTeam) {
        _kit = kit, _shoe = shoe;
        _destination = destination, _mood = mood, _isWomens = womensTeam;
    }
    /// The present mood begins anew, for a player who could not see it yet.
    void RestartMood() {}

    /// While a finger drags, in degrees.
    void Turn(float /*degrees*/) {}
    /// The finger is gone; the team turns on at this speed and comes back by itself.
    void TurnRelease(float /*degreesPerSecond*/) {}

    /// Where the club's picture stands on the screen; `open` in the club, else in the store.
    void StageArea(bool open, const engine::Rect& area) { _stageAreas[open ? 1 : 0] = area; }
    const engine::Rect& StageArea(bool open) const { return _stageAreas[open ? 1 : 0]; }
    /// Width by height of the club's open picture.
    static float StageAspect() { return 780.0f / 878.0f; }
    /// Fits the team between two heights of the screen; `grounded` puts its feet on the lower one.
    void FitBand(float /*top*/, float /*bottom*/, bool /*grounded*/) {}

    /// The paint on the gym's floor.
    void ShowFloor(const app::CourtColours& /*court*/) {}
    /// None takes the ball away.
    void ShowLookBall(const std::optional<app::BallColours>& /*colours*/) {}

    /// A picture for an element of the screen; until `EndClubBanner` the camera draws it in place of the screen.
    std::shared_ptr<engine::Texture> ClubBanner(ClubShot /*shot*/, bool /*open*/) { return nullptr; }
    void EndClubBanner() {}
    /// The head of an athlete, or all down to the chest; null while there is none.
    std::shared_ptr<engine::Texture> Portrait(int /*athlete*/, bool /*bust*/) { return nullptr; }
    /// The whole backdrop as a picture of more pixels than the screen; null when it draws to the screen itself.
    std::shared_ptr<engine::Texture> SharpPicture() const { return nullptr; }

private:
    std::string _kit;
    std::string _shoe;
    app::AppDestination _destination = app::AppDestination::Home;
    BackdropMood _mood = BackdropMood::Idle;
    bool _isWomens = false;
    std::array<engine::Rect, 2> _stageAreas;
};

} // namespace presentation
