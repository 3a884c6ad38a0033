/*
 * Checks the links that are built from a service configuration, and what remains of a
 * configuration resource when it is loaded. The first two tests fill the fields of a plain object
 * step by step, so that each expectation shows which piece was still lacking. The last one goes
 * through the static Load, which reads whatever settings object is in force at that moment.
 */
#include <gtest/gtest.h>

#include "presentation/services/PlatformServiceConfiguration.h"
#include "tests/presentation/services/ScriptedPhone.h"

namespace presentation {
namespace {

using enum engine::Platform::Kind;

TEST(ServiceConfiguration, LeadsToTheRightStore) {
    PlatformServiceConfiguration build;
    EXPECT_EQ(build.ReviewUrl(Android, "a.game"), "");
    build.AndroidStoreHost = "play.test";
    build.IphoneStoreHost = "apps.test";
    EXPECT_EQ(build.ReviewUrl(Android, "a.game"), "https://play.test/store/apps/details?id=a.game");
    EXPECT_EQ(build.ReviewUrl(Iphone, "a.game"), "") << "it is not in that store";
    build.AppStoreId = "77";
    EXPECT_EQ(build.ReviewUrl(Iphone, "a.game"), "https://apps.test/app/id77?action=write-review");
}

TEST(ServiceConfiguration, AFeedbackMailHoldsTheDiagnostics) {
    PlatformServiceConfiguration build;
    build.FeedbackEmail = "nobody";
    EXPECT_EQ(build.FeedbackMail("x"), "");
    build.FeedbackEmail = "team@game.test";
    // The text is escaped byte by byte in UTF-8, so the one letter ö becomes the two bytes %C3%B6,
    // and a colon with a space becomes %3A%20.
    EXPECT_EQ(build.FeedbackMail("Größe: 5"),
              "mailto:team@game.test?subject=Brimvale%20feedback&body=%0A%0A%0A---%0AGr%C3%B6%C3%9Fe%3A%205");
}

TEST(ServiceConfiguration, ABrokenResourceIsNone) {
    // One value of the wrong type discards the whole resource, including the address beside it
    // that could be read.
    const ServiceSettings broken(R"({"PrivacyUrl": "https://game.test", "Version": "new"})");
    EXPECT_EQ(PlatformServiceConfiguration::Load().PrivacyUrl, "");
    // An unknown key does no harm, and the missing Version keeps its default of 1.
    const ServiceSettings good(R"({"PrivacyUrl": "https://game.test", "Unknown": 1})");
    EXPECT_EQ(PlatformServiceConfiguration::Load().PrivacyUrl, "https://game.test");
    EXPECT_EQ(PlatformServiceConfiguration::Load().Version, 1);
}

} // namespace
} // namespace presentation
