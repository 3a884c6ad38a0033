#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <utility>

#include "app/catalogues/ClubLooks.h"
#include "app/profile/ProfileTypes.h"
#include "engine/core/Rect.h"
#include "engine/render/Texture.h"
#include "engine/scene/Component.h"
#include "engine/scene/Routine.h"

namespace engine {
class ResourceRequest;
}

namespace presentation {

class BackdropCamera;
class BackdropLight;
class BackdropTeam;
class ClubPicture;
class LookBall;
class MenuPicture;
class Portraits;

enum class BackdropMood : std::int32_t { Idle, Celebrate, Disappointed };
/// What the club's picture looks at.
enum class ClubShot : std::int32_t { Team, Shoes, Player, Court, Ball };

/// The club's gym with its team, behind the menus. It is built in small steps while the game goes on, and draws nothing
/// until all stands. Inactive while a match is played, it leaves no light of its own behind.
///
/// Areas of the screen are shares of its size, from the bottom left.
class AppBackdrop final : public engine::Component {
public:
    AppBackdrop();
    ~AppBackdrop() override;

    /// Everything simply stands where it would end.
    bool ReducedMotion = false;

    /// Hall or team are not there yet. Ends also when they cannot be built.
    bool IsBuilding() const { return !_building.IsDone(); }

    /// On every rebuild between matches. `kit` and `shoe` are ids of the catalogues.
    void Show(app::AppDestination destination, const std::string& kit, const std::string& shoe, BackdropMood mood,
              bool womensTeam);
    /// A page lies over all of it: only its pictures for elements are drawn.
    void SetHidden(bool isHidden) { _isHidden = isHidden; }
    /// The present mood begins anew, for a player who could not see it yet.
    void RestartMood();

    /// While a finger drags, in degrees.
    void Turn(float degrees);
    /// The finger is gone; the team turns on at this speed and comes back by itself.
    void TurnRelease(float degreesPerSecond);

    /// Where the club's picture stands on the screen; `open` in the club, else in the store.
    void StageArea(bool open, const engine::Rect& area);
    engine::Rect StageArea(bool open) const;
    /// Width by height of that picture.
    static float StageAspect(bool open);
    /// Fits the team between two heights of the screen; `grounded` puts its feet on the lower one.
    void FitBand(float top, float bottom, bool grounded);

    /// The paint on the gym's floor.
    void ShowFloor(const app::CourtColours& court);
    /// None takes the ball away.
    void ShowLookBall(const std::optional<app::BallColours>& colours);

    /// A picture for an element of the screen; until `EndClubBanner` the camera draws it in place of the screen.
    std::shared_ptr<engine::Texture> ClubBanner(ClubShot shot, bool open);
    void EndClubBanner();
    /// The head of an athlete, or all down to the chest; null while there is none.
    std::shared_ptr<engine::Texture> Portrait(int athlete, bool bust);
    /// The whole backdrop as a picture of more pixels than the screen; null when it draws to the screen itself.
    std::shared_ptr<engine::Texture> SharpPicture() const;

    const BackdropCamera& Camera() const { return *_camera; }
    const BackdropTeam& Team() const { return *_team; }

protected:
    void OnCreated() override;
    void OnDisabled() override;
    void OnTick() override;
    void OnLateTick() override;

private:
    /// Asks for what the gym is built of; whether all has come.
    bool HasFiles();
    engine::Routine BuildAll();
    engine::Routine ChangeTeam();
    void BuildOn();
    void Dress();

    engine::Node* _hall = nullptr;
    std::unique_ptr<BackdropCamera> _camera;
    std::unique_ptr<BackdropLight> _light;
    std::unique_ptr<BackdropTeam> _team;
    std::unique_ptr<ClubPicture> _club;
    std::unique_ptr<MenuPicture> _picture;
    std::unique_ptr<Portraits> _portraits;
    std::unique_ptr<LookBall> _ball;
    std::shared_ptr<engine::ResourceRequest> _moods;
    engine::Routine _building;
    bool _isReady = false;
    bool _isHidden = false;

    std::optional<app::AppDestination> _shown;
    bool _wantsWomen = false;
    /// Ids of kit and shoe that the team will wear as soon as nobody looks closely.
    std::pair<std::string, std::string> _clothes;
    std::optional<app::CourtColours> _floor;
};

} // namespace presentation
