/*
 * Binds each menu screen to the shell and the shell's blocks.
 */
#include "presentation/shell/MenuScreen.h"

#include "presentation/shell/ApplicationShell.h"

namespace presentation {

MenuScreen::MenuScreen(ApplicationShell& shell) : Shell(shell), Ui(shell.Blocks()) {}

} // namespace presentation
