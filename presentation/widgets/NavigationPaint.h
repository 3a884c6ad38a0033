#pragma once

#include <cstdint>
#include <memory>
#include <string_view>

#include "engine/menu/Button.h"

namespace presentation {

/// A painted ground that covers its parent and lets fingers through; and the faces of buttons.
class NavigationPaint : public engine::menu::Element {
public:
    enum class Kind : std::int32_t {
        Page,
        Stage,
        ModalStage,
        Sheet,
        BrightSheet,
        Roulette,
        ClubStage,
        ClubBanner,
        ClubOpen,
        ClubFoot,
        Status,
        ModalStatus,
        ReelEdges,
        CareerCard,
        CareerAccent,
        CareerShadow,
        ResultStage
    };

    static constexpr engine::Color PageTop = engine::Color::Hex(0x153A7A);
    static constexpr engine::Color PageBottom = engine::Color::Hex(0x0C2552);

    /// Units from the top between which a `ResultStage` turns from clear to navy. `Repaint` after a change.
    float FadeFrom = 250.0f;
    float FadeTo = 330.0f;

    explicit NavigationPaint(Kind kind);

    /// At a share of the width from the left and of the height from the top, for a ground of that size.
    engine::Color ColorAt(float across, float down, engine::Vec2 size) const;

    static void Gold(Element& button);
    /// A lip, and over it a face in the golden gradient.
    static void Primary(Element& button);
    static const std::shared_ptr<engine::Texture>& PrimaryGradient();
    /// A face of that class behind the button's content; its text moves into a label over it.
    static void CompactFace(Element& button, std::string_view faceClass);
    /// Once it is laid out, the button hands its look to a face of this size and stays as large as it was for the
    /// finger. A width of 0 is the button's own.
    static void CompactButtonFace(engine::menu::Button& button, float height, float width = 0.0f);

private:
    void Draw(engine::menu::VectorPainter& painter) const;

    Kind _kind;
};

} // namespace presentation
