#pragma once

#include <array>
#include <memory>
#include <optional>

#include "engine/core/Rect.h"
#include "presentation/shell/backdrop/BackdropCamera.h"
#include "presentation/shell/backdrop/MenuPicture.h"

namespace presentation {

enum class ClubShot : std::int32_t;

/// What the camera sees, within an element of the club's screen or of the store's.
class ClubPicture {
public:
    /// On the stage.
    static constexpr engine::Vec3 BallSpot{0.62f, 0.168f, -4.55f};
    /// From the ball to the camera that looks at it.
    static constexpr engine::Vec3 BallEye{0.18f, 0.3f, -1.9f};

    explicit ClubPicture(BackdropCamera& camera) : _camera(camera) {}

    /// Width by height, on the present screen.
    static float Aspect(bool open);

    /// Where the element stands: shares of the screen, from the bottom left. One without a size does not count.
    void SetArea(bool open, const engine::Rect& area);
    engine::Rect Area(bool open) const;

    /// Until `End`, the camera draws this picture instead of the screen. It glides to a new shot.
    MenuPicture::Picture Aim(ClubShot shot, bool open);
    void End();
    /// The next `Aim` glides, even to the same shot.
    void AimAnew() { _aimed.reset(); }

    bool IsActive() const { return _isActive; }
    /// The shoes are still close; the team should not change them now.
    bool IsLeavingShoes() const;
    /// The camera is still on its way back to the whole screen.
    bool IsLeaving() const;

private:
    struct Aimed {
        ClubShot Shot;
        bool Open;

        friend bool operator==(const Aimed&, const Aimed&) = default;
    };

    /// What is seen in an area of the screen fills the whole picture from now on.
    void Carry(const engine::Rect& to, float aspect);
    void Glide(const Aimed& aimed);

    BackdropCamera& _camera;
    MenuPicture::Picture _picture;
    /// Where the camera draws at this moment, as shares of the screen.
    engine::Rect _seen{0.0f, 0.0f, 1.0f, 1.0f};
    std::array<std::optional<engine::Rect>, 2> _areas;
    bool _isActive = false, _leftShoes = false;
    float _leftAt = -10.0f;
    std::optional<Aimed> _aimed;
};

} // namespace presentation
