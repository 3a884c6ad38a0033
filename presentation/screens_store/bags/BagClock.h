#pragma once

#include <cstdint>
#include <functional>

#include "app/profile/ProfileData.h"
#include "engine/menu/Element.h"

namespace presentation {

class ApplicationShell;

/// The time that a held bag still takes, on the screen.
namespace BagClock {

/// Null when it is not held any more.
const app::BagData* Find(const app::ProfileData& profile, const std::string& bagId);
std::int32_t SecondsLeft(const app::BagData& bag);

/// Calls `show` with the seconds left, now and for as long as the element stands. The menus are built anew when the bag
/// is ready or gone, and when finishing it has another price.
void Follow(ApplicationShell& shell, engine::menu::Element& element, const app::BagData& bag,
            std::function<void(std::int32_t)> show);

} // namespace BagClock
} // namespace presentation
