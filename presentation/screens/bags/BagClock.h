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

/// What stands there of a bag: its time, or also what it costs to finish it now.
enum class Shown : std::uint8_t { Time, TimeAndPrice };

/// Calls `show` with the seconds left, now and for as long as the element stands. The menus are built anew when the bag
/// is ready or gone, and when a price that is shown has changed; all that waits for a finger on the screen.
void Follow(ApplicationShell& shell, engine::menu::Element& element, const app::BagData& bag, Shown shown,
            std::function<void(std::int32_t)> show);

} // namespace BagClock
} // namespace presentation
