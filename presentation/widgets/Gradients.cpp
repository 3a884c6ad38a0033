/*
 * Paints a texture pixel by pixel from a colour function and keeps the recipe in place of the
 * pixels.
 */
#include "presentation/widgets/Gradients.h"

#include "engine/render/Texture.h"

namespace presentation {

std::shared_ptr<engine::Texture> GradientPicture(std::string name, int width, int height,
                                                 std::function<engine::Color(float, float)> colorAt) {
    // The painter is kept as the texture's Source and may run much later, so whatever colorAt
    // refers to must live as long as the texture.
    const auto paint = [width, height, colorAt = std::move(colorAt)] {
        engine::Picture picture(width, height);
        for (int row = 0; row < height; ++row)
            for (int column = 0; column < width; ++column)
                picture.At(column, row) = colorAt(static_cast<float>(column), static_cast<float>(row));
        return picture;
    };
    const auto texture = std::make_shared<engine::Texture>(
        paint(), engine::TextureOptions{.Wrap = engine::TextureWrap::Clamp, .Mipmaps = false});
    texture->Name = std::move(name);
    texture->Source = paint;
    texture->ForgetPixels();
    return texture;
}

} // namespace presentation
