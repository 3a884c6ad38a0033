/*
 * Checks how the game's language is chosen from the phone's ordered list and from the player's own
 * choice, and that languages have names.
 */
#include "presentation/text/PhoneLanguages.h"

#include <gtest/gtest.h>

using presentation::PhoneLanguages;

// A script outweighs a region, so `zh-Hant-CN` is traditional; `in` is the old code of Indonesian.
// Unknown and empty entries are passed over, and English is the last resort.
TEST(PhoneLanguages, PicksWhatSuitsThePhone) {
    const struct {
        std::vector<std::string> Preferred;
        const char* Picked;
    } cases[] = {{{"pt-PT", "en-US"}, "pt-BR"},
                 {{"zh-CN"}, "zh-Hans"},
                 {{"zh-HK"}, "zh-Hant"},
                 {{"zh-Hant-CN"}, "zh-Hant"},
                 {{"zh-Hans-TW"}, "zh-Hans"},
                 {{"zh"}, "zh-Hans"},
                 {{"in-ID"}, "id"},
                 {{" EN_us "}, "en"},
                 {{"sv-SE", "", "de-DE"}, "de"},
                 {{"sv-SE"}, "en"},
                 {{}, "en"}};
    for (const auto& [preferred, picked] : cases) EXPECT_EQ(PhoneLanguages::Pick(preferred), picked);
}

TEST(PhoneLanguages, SkipsChineseThatIsNotOffered) {
    const std::string_view offered[] = {"en", "fr"};
    EXPECT_EQ(PhoneLanguages::Pick({"zh-TW", "fr-CA"}, offered), "fr");
}

TEST(PhoneLanguages, ThePlayersChoiceWinsWhenItIsOffered) {
    EXPECT_EQ(PhoneLanguages::Resolve("ja", {"fr-FR"}), "ja");
    EXPECT_EQ(PhoneLanguages::Resolve("", {"fr-FR"}), "fr");
    // The saved choice has to match exactly, so `JA` counts as not offered and the phone decides.
    EXPECT_EQ(PhoneLanguages::Resolve("JA", {"fr-FR"}), "fr");
}

TEST(PhoneLanguages, EveryLanguageNamesItself) {
    for (const std::string_view locale : PhoneLanguages::Released)
        EXPECT_NE(PhoneLanguages::NativeName(locale), locale);
    EXPECT_EQ(PhoneLanguages::NativeName("pseudo"), "[Ƥšéûđö]");
    EXPECT_EQ(PhoneLanguages::NativeName("sv"), "sv");
    EXPECT_EQ(PhoneLanguages::Planned.size(), PhoneLanguages::Released.size() - 1);
}
