#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/core/Color.h"

namespace engine {
class Texture;
}

namespace presentation {

/// A small picture to stretch over an element. `colorAt` takes a column and a row, counted from the bottom left; it is
/// asked again should the graphics card lose the picture.
std::shared_ptr<engine::Texture> GradientPicture(std::string name, int width, int height,
                                                 std::function<engine::Color(float column, float row)> colorAt);

} // namespace presentation
