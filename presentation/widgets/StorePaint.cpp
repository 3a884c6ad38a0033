/*
 * Paints store elements with generated gradients. `Blue`, `Gold` and `Selected` each build their
 * picture through `Gradient` on the first call and share it among all elements passed to them
 * later. `Apply` then sets it as the element's picture.
 */
#include "presentation/widgets/StorePaint.h"

#include "presentation/widgets/Gradients.h"

using base::Clamp01;
using engine::Color;
using engine::Color32;
using engine::menu::Style;

namespace presentation::StorePaint {

Element& Blue(Element& element) {
    // Kept through a reference to a heap object that is never deleted, so the texture is not
    // released during exit.
    static const auto& blue = *new auto(
        Gradient("Store blue gradient", Color32{12, 34, 77}, Color32{30, 79, 155}, Color32{86, 154, 234}, 0.22f));
    return Apply(element, blue);
}

Element& Gold(Element& element) {
    static const auto& gold = *new auto(
        Gradient("Store gold gradient", Color32{255, 181, 23}, Color32{255, 222, 65}, Color32{255, 247, 157}, 0.38f));
    return Apply(element, gold);
}

Element& Selected(Element& element) {
    static const auto& selected = *new auto(Gradient("Store selected gradient", Color32{24, 68, 163},
                                                     Color32{41, 119, 233}, Color32{116, 188, 255}, 0.22f));
    return Apply(element, selected);
}

std::shared_ptr<engine::Texture> Gradient(std::string name, const Color& bottom, const Color& top, const Color& light,
                                          float shine) {
    return GradientPicture(std::move(name), Size, Size, [=](float column, float row) {
        constexpr float last = Size - 1;
        const float up = row / last;
        // Exactly 1 at the top left and falling to the right and downwards. Squaring tightens the
        // shine: at column 32 of the top row it is about 0.64, which with a `shine` of 0.22 adds
        // only about 0.09 of `light`.
        const float corner = Clamp01(1.0f - 0.7f * column / last - 1.4f * (1.0f - up));
        return Color::Lerp(Color::Lerp(bottom, top, engine::Smoothstep(up)), light, Clamp01(corner * corner * shine));
    });
}

// The clear background keeps a colour from showing behind the picture, and the white tint replaces
// one set earlier that would recolour it.
Element& Apply(Element& element, const std::shared_ptr<engine::Texture>& picture) {
    return element.AddClass("store-painted")
        .Set(&Style::BackgroundColor, Color::Clear)
        .Set(&Style::Picture, picture)
        .Set(&Style::PictureTint, Color::White)
        .Set(&Style::PictureFit, engine::menu::Fit::Stretch);
}

} // namespace presentation::StorePaint
