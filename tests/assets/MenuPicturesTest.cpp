/*
 * Walks the kit and shoe catalogues and the roster's size, and expects a picture file under UiArt
 * for each entry.
 */
#include <gtest/gtest.h>

#include "app/catalogues/KitCatalog.h"
#include "app/catalogues/ShoeCatalog.h"
#include "engine/platform/Resources.h"
#include "gameplay/core/DefaultRosters.h"
#include "tools/harness/Headless.h"

namespace {

TEST(MenuPictures, ShowEveryKitPairAndFace) {
    const Headless game;
    const auto expect = [](const std::string& name) {
        // Asks whether the file can be read, not whether it decodes.
        EXPECT_TRUE(engine::Resources::ReadFile("UiArt/" + name + ".png")) << name << ": see art/photos";
    };
    for (const std::string team : {"", "w-"}) {
        for (const app::KitDefinition* kit : app::KitCatalog::All()) expect("kit-style-" + team + kit->Id);
        // Faces are numbered from 1 up to and including the roster's size, so a larger roster
        // needs more pictures.
        for (std::size_t i = 1; i <= gameplay::TeamRoster::Size; ++i) expect("face-" + team + std::to_string(i));
    }
    for (const app::ShoeDefinition* shoe : app::ShoeCatalog::All()) expect("shoe-style-" + shoe->Id);
}

} // namespace
