/*
 * Steps the sharing routine to its end with a frame between the steps, then decodes the picture it
 * left in the cache folder and compares its width with the program's 32 pixels.
 */
#include <gtest/gtest.h>

#include "base/Files.h"
#include "presentation/services/platform/PlatformServices.h"
#include "tools/harness/Headless.h"

namespace presentation {
namespace {

TEST(PlatformServices, SharesAPictureFromTheUsersOwnFolder) {
    Headless program(32, 32);
    engine::Routine share = PlatformServices::Current().ShareScreen("We won!");
    while (share.Step()) program.Frame();
    const std::string file = program.App.DataPath() + "/Cache/brimvale-result.png";
    EXPECT_EQ(engine::Picture::Decode(base::Files::Current().Read(file)).Width, 32);
}

} // namespace
} // namespace presentation
