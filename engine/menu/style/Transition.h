#pragma once

#include "engine/menu/style/Style.h"

namespace engine::menu {

/// A value that can move, as four numbers.
Vec4 NumbersOf(const Style& style, Moving what);
void SetNumbers(Style& style, Moving what, Vec4 numbers);
/// Exactly `to` when the share is 1.
Vec4 Between(Moving what, Vec4 from, Vec4 to, float share);

/// The share of the way after a share of the time, which is limited to 0..1.
float Eased(Easing curve, float time);

} // namespace engine::menu
