/*
 * Checks how a developer option is looked up, first among the program's arguments and then in an
 * environment variable. Each test sets both sources through Start and asks DevOptions afterwards.
 * Both belong to the whole process, so they are emptied after each test.
 */
#include "presentation/services/DevOptions.h"

#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/platform/Platform.h"

namespace presentation {
namespace {

constexpr const char* Variable = "BRIMVALE_TEST_OPTION";

class DevOptionsTest : public testing::Test {
protected:
    void TearDown() override {
        unsetenv(Variable);
        engine::Platform::Current().Arguments.clear();
    }
    static void Start(std::vector<std::string> arguments, const char* environment = nullptr) {
        engine::Platform::Current().Arguments = std::move(arguments);
        // Without an environment text the variable is removed, so that a value from an earlier
        // Start in the same test cannot answer.
        environment ? setenv(Variable, environment, 1) : unsetenv(Variable);
    }
};

TEST_F(DevOptionsTest, TheWordAfterAnOptionCountsBeforeTheEnvironment) {
    Start({"-hall", "bowl", "-hall", "gym"}, "street");
    // The first of two equal options wins, so "bowl" counts and "gym" does not.
    EXPECT_EQ(DevOptions::Value("-hall", Variable), "bowl");
    // Capitals matter: "-Hall" matches no argument and falls through to the variable.
    EXPECT_EQ(DevOptions::Value("-Hall", Variable), "street");
    EXPECT_EQ(DevOptions::Value("-Hall"), std::nullopt);

    // An option at the very end has no word after it and counts as not given.
    Start({"-hall"}, "street");
    EXPECT_EQ(DevOptions::Value("-hall", Variable), "street");
    Start({"-hall"});
    EXPECT_EQ(DevOptions::Value("-hall", Variable), std::nullopt);
}

TEST_F(DevOptionsTest, ASwitchIsAFlagOrExactlyOne) {
    Start({"-plain"});
    EXPECT_TRUE(DevOptions::Switch("-plain", Variable));
    EXPECT_FALSE(DevOptions::Switch("-plai", Variable));
    Start({}, "1");
    EXPECT_TRUE(DevOptions::Switch("-plain", Variable));
    // Only the text "1" turns a switch on from the environment.
    Start({}, "true");
    EXPECT_FALSE(DevOptions::Switch("-plain", Variable));
}

} // namespace
} // namespace presentation
