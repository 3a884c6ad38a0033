#pragma once

namespace presentation {

class ApplicationShell;

/// The bars around the menus' main screens.
namespace MenuBars {

/// Who the player is, and what he owns.
void AddTop(ApplicationShell& shell);
void AddTabs(ApplicationShell& shell);

} // namespace MenuBars
} // namespace presentation
