#pragma once

#include <string>

#include "engine/menu/Element.h"

namespace app {
struct ProfileData;
}

/// What a new career pays and how much harder it gets, for all screens that speak of it.
namespace presentation::CareerAgain {

using engine::menu::Element;

/// What `app::CareerRestart::Start` pays.
inline constexpr int Gold = 1000, Gems = 50;

/// On a trophy that was won more than once, how often.
void TitleCount(Element& trophy, int titles);
Element& AgainRewards(Element& parent);

// What one more career would change.

std::string AgainRivalsLine(const app::ProfileData& profile);
std::string AgainReactionLine(const app::ProfileData& profile);

/// What earlier careers have changed; empty in the first one.
std::string RestartLine(const app::ProfileData& profile);

} // namespace presentation::CareerAgain
