#pragma once

#include <string>
#include <vector>

#include "tools/menus/hand/MenuProgram.h"

/// What is wrong with the screen that stands, by the rules that hold for all: texts that are cut or cover each other,
/// texts that the tables lack, symbols without a picture or a drawing, classes without a style, controls that no finger
/// can reach. Empty for a good screen.
///
///     game.Settle();
///     EXPECT_THAT(ScreenFaults(game), testing::IsEmpty());
std::vector<std::string> ScreenFaults(const MenuProgram& game);
