#pragma once

#include <memory>
#include <string>

#include "engine/menu/Element.h"

/// The grounds of the store's cards, price keys and chosen chip. Each picture is made once.
namespace presentation::StorePaint {

using engine::menu::Element;

/// Pixels along a picture's side.
inline constexpr int Size = 64;

Element& Blue(Element& element);
Element& Gold(Element& element);
Element& Selected(Element& element);

/// From `bottom` up to `top`, with a corner at the top left that reaches the share `shine` of `light`.
std::shared_ptr<engine::Texture> Gradient(std::string name, const engine::Color& bottom, const engine::Color& top,
                                          const engine::Color& light, float shine);
/// Stretches the picture over the element, in place of its own ground.
Element& Apply(Element& element, const std::shared_ptr<engine::Texture>& picture);

} // namespace presentation::StorePaint
