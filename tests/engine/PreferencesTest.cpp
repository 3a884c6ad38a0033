/*
 * Starts the program several times on one data folder to see which settings survive, with each
 * program ending before the next begins.
 */
#include <gtest/gtest.h>

#include "base/Files.h"
#include "engine/platform/Application.h"
#include "engine/platform/Preferences.h"

using namespace engine;

TEST(Preferences, OutliveTheProgram) {
    LaunchOptions options;
    options.Headless = true;
    options.Data = "build/test-data/preferences";
    const std::string file = options.Data + "/preferences.json";
    // A file left by an earlier run would make the first checks fail.
    base::Files::Current().Delete(file);
    {
        Application program(options);
        auto& preferences = Preferences::Current();
        EXPECT_FALSE(preferences.Has("step"));
        EXPECT_EQ(preferences.Int("step", 1), 1);
        preferences.SetInt("step", -2);
        preferences.SetFloat("size", 0.1f);
        preferences.SetText("card", "llvmpipe|1.0|\"7\"\n");
        preferences.SetText("old", "x");
        // Pausing writes the file at once, since a paused program may be ended without further
        // notice.
        program.SetPaused(true);
        EXPECT_TRUE(base::Files::Current().Exists(file));
        // This comes after the write on pausing, so it has to reach the file later.
        preferences.Delete("old");
    }
    {
        Application program(options);
        auto& preferences = Preferences::Current();
        EXPECT_EQ(preferences.Int("step"), -2);
        EXPECT_EQ(preferences.Float("size"), 0.1f);
        EXPECT_EQ(preferences.Text("card"), "llvmpipe|1.0|\"7\"\n");
        // A text asked for as a number gives the fallback.
        EXPECT_EQ(preferences.Int("card", 5), 5);
        EXPECT_FALSE(preferences.Has("old"));
    }
    // JSON that breaks off must leave the settings empty and not stop the start.
    base::Files::Current().Write(file, "{\"step\": [1");
    Application program(options);
    EXPECT_FALSE(Preferences::Current().Has("step"));
}
