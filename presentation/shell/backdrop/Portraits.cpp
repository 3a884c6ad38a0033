/*
 * Takes portraits of single athletes with one camera that stays disabled and draws only on demand.
 * Of makes a picture at its first request, keeps it by athlete and by head or bust, and hands back
 * the same one later, so changed looks show only after Forget. When the window is renewed,
 * DrawAgain draws into the pictures that already exist, and whoever holds one need not ask again.
 */
#include "presentation/shell/backdrop/Portraits.h"

#include <algorithm>

#include "base/Numbers.h"
#include "engine/platform/Application.h"
#include "engine/platform/Screen.h"
#include "presentation/device/GraphicsTier.h"
#include "presentation/imported_athlete/clothing/AthleteClothing.h"

namespace presentation {

using engine::Vec3;

namespace {

/// Metres from the face to the camera, and how far below the face it looks.
struct Shot {
    float Ahead, Right, Up, Below;
    // Pixels.
    float Width, Height;
};
constexpr Shot Head{0.78f, 0.08f, 0.07f, 0.04f, 160.0f, 160.0f};
constexpr Shot Bust{1.25f, 0.1f, 0.04f, 0.06f, 256.0f, 320.0f};

/// Metres from the bone of the head, which ends at the neck, up to the face.
constexpr float FaceHeight = 0.18f;

// A screen 1170 wide gives a fineness of 1.5, so a head of 160 pixels becomes 240; the limit of
// 1.7 stops it at 272.
constexpr float OrdinaryScreen = 780.0f, MostDetail = 1.7f;

} // namespace

Portraits::Portraits(engine::Node& root, const BackdropTeam& team)
    : _team(team), _eye(engine::Node::Create("Menu portrait camera", &root).Add<engine::Camera>()) {
    _eye.SetEnabled(false);
    _eye.Background = engine::Color::Clear;
    _eye.FieldOfView = 27.0f;
    _eye.Near = 0.05f;
    _eye.Far = 40.0f;
    // The callback uses this object, so the subscription is kept as a member.
    _renewed = engine::Application::Current().WindowRenewed.Add([this] { DrawAgain(); });
}

MenuPicture::Picture Portraits::Of(int athlete, bool bust) {
    // Nothing is stored here, so a later request tries again once the body is there and the
    // camera's node is active.
    if (!_team.Body(athlete) || !_eye.Owner().IsActive()) return nullptr;
    // A reference into the store: assigning to it below is what keeps the picture. An index past
    // the seventh athlete makes at throw.
    MenuPicture::Picture& picture = _pictures[bust ? 1 : 0].at(static_cast<std::size_t>(athlete));
    // In clothes that are still being sewn nobody is to be seen.
    if (picture || AthleteClothing::IsSewing()) return picture;
    const float fineness =
        GraphicsTier::MenuSharpOn()
            ? std::clamp(static_cast<float>(engine::Screen::Width()) / OrdinaryScreen, 1.0f, MostDetail)
            : 1.0f;
    const Shot& shot = bust ? Bust : Head;
    const auto pixels = [&](float side) { return static_cast<int>(base::RoundHalfEven(side * fineness)); };
    picture = MenuPicture::Make((bust ? "Bust " : "Portrait ") + std::to_string(athlete + 1), pixels(shot.Width),
                                pixels(shot.Height));
    Draw(athlete, bust, picture);
    return picture;
}

void Portraits::Draw(int athlete, bool bust, const MenuPicture::Picture& picture) const {
    const Shot& shot = bust ? Bust : Head;
    const ImportedBody& body = _team.Body(athlete)->Body();
    const Vec3 face = body.Bone(engine::HumanBone::Head)->Position() + engine::Up * FaceHeight;
    const engine::Node& place = body.Root;
    // Measured along the body's own directions, so the camera stands before the face whichever way
    // the athlete is turned.
    _eye.Owner().SetPosition(face + place.Forward() * shot.Ahead + place.Right() * shot.Right + engine::Up * shot.Up);
    _eye.Owner().LookAt(face - engine::Up * shot.Below);
    // The target is set for this one drawing, so all portraits take turns on the same camera.
    _eye.Target = picture;
    _eye.Draw();
    _eye.Target = nullptr;
}

void Portraits::DrawAgain() const {
    // Pictures that nobody has asked for are still null and are passed over; Of draws them when
    // they are wanted.
    for (const bool bust : {false, true})
        for (int athlete = 0; athlete < _team.Count(); ++athlete)
            if (const auto& picture = _pictures[bust ? 1 : 0][static_cast<std::size_t>(athlete)])
                Draw(athlete, bust, picture);
}

} // namespace presentation
