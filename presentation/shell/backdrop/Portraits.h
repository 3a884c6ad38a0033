#pragma once

#include <array>

#include "base/Event.h"
#include "presentation/shell/backdrop/BackdropTeam.h"
#include "presentation/shell/backdrop/MenuPicture.h"

namespace presentation {

/// Pictures of the athletes' heads, each drawn when it is first asked for.
class Portraits {
public:
    /// `root` holds the camera.
    Portraits(engine::Node& root, const BackdropTeam& team);

    /// `bust`: down to the chest. Null while there is no such athlete.
    MenuPicture::Picture Of(int athlete, bool bust);
    /// The athletes look different from now on.
    void Forget() { _pictures = {}; }

private:
    void Draw(int athlete, bool bust, const MenuPicture::Picture& picture) const;
    /// The same pictures on a new graphics card.
    void DrawAgain() const;

    const BackdropTeam& _team;
    engine::Camera& _eye;
    /// Heads, and busts.
    std::array<std::array<MenuPicture::Picture, 7>, 2> _pictures;
    base::Subscription _renewed;
};

} // namespace presentation
