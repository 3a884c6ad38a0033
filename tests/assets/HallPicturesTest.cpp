/*
 * Loads the crests, shields and emblems that the catalogues name and examines their pixels, so a
 * new catalogue entry is covered without a change here.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "app/catalogues/ClubIdentity.h"
#include "app/profile/career/CareerCatalog.h"
#include "engine/platform/Resources.h"
#include "engine/render/Picture.h"
#include "tools/harness/Headless.h"

namespace {

using namespace engine;

struct HallPictures : testing::Test {
    Headless Game;

    static std::shared_ptr<Picture> Badge(std::string_view name) {
        auto picture = Resources::Load<Picture>("UiArt/" + std::string(name));
        // Names the missing picture; the tests dereference the result at once.
        if (!picture) throw std::runtime_error("No picture " + std::string(name));
        return picture;
    }
};

TEST_F(HallPictures, EveryRivalHasACrestWithClearCorners) {
    for (const std::string& rival : app::CareerCatalog::ProfileIds()) {
        const auto crest = Badge("crest-" + rival);
        EXPECT_EQ(crest->At(0, 0).A, 0) << rival;
        EXPECT_EQ(crest->At(crest->Width / 2, crest->Height / 2).A, 255) << rival;
    }
}

TEST_F(HallPictures, ShieldsAndEmblemsHaveNoColourOfTheirOwn) {
    // Light, pure grey: (200, 200, 200) passes, while (200, 200, 199) and (160, 160, 160) do not.
    // Alpha is not asked, so transparent pixels must be light grey as well.
    const auto isTintable = [](Color32 pixel) { return pixel.R > 160 && pixel.R == pixel.G && pixel.G == pixel.B; };
    for (const std::string_view shield : app::ClubIdentity::Shields)
        EXPECT_TRUE(std::ranges::all_of(Badge(shield)->Pixels, isTintable)) << shield;
    for (const std::string_view emblem : app::ClubIdentity::Emblems)
        EXPECT_TRUE(std::ranges::all_of(Badge(emblem)->Pixels, isTintable)) << emblem;
}

} // namespace
