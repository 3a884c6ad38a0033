/*
 * Checks how a club is shown and named: its courts and balls, its typed name, its crest, the
 * athletes of its squad, and the look that a recording reads from text. Most tests fill a
 * ProfileData by hand and ask the catalogues about it, so what is owned or worn comes from that
 * profile alone. Expected counts, ids and last items are those of the shipped tables and change
 * along with them. Loc is reached through static calls, so a test that picks a language has to
 * reset it at its end.
 */
#include <gtest/gtest.h>

#include "app/catalogues/ClubIdentity.h"
#include "app/catalogues/ClubLooks.h"
#include "app/catalogues/ClubSquad.h"
#include "app/catalogues/KitCatalog.h"
#include "app/catalogues/RecordingLook.h"
#include "app/economy/CardCatalog.h"
#include "app/economy/StoreCatalog.h"
#include "app/profile/ProfileData.h"
#include "base/Errors.h"
#include "base/Text.h"
#include "gameplay/core/DefaultRosters.h"
#include "presentation/text/Loc.h"

using namespace app;
using presentation::Loc;

TEST(ClubLooks, ListsCourtsAndThenBalls) {
    const auto courts = ClubLooks::OfSlot(LookSlot::Court);
    const auto balls = ClubLooks::OfSlot(LookSlot::Ball);
    ASSERT_EQ(courts.size(), 17u);
    ASSERT_EQ(balls.size(), 20u);
    EXPECT_EQ(courts.back()->Id, "chestnut-court");
    EXPECT_EQ(balls.back()->Ball->Panels()[0], (KitColor{0.174f, 0.174f, 0.174f}));
    // The first ball has no gem price at all, which is not the same as a price of zero.
    EXPECT_FALSE(balls.front()->GemPrice);
    EXPECT_EQ(balls.back()->GemPrice, ClubLooks::BallPrice);
}

TEST(ClubLooks, FallsBackToWhatEveryClubOwns) {
    ProfileData profile;
    // Puts the court on without asking whether it is owned, so that Equipped has to decide what is
    // really shown.
    const auto shown = [&](const char* court) {
        profile.EquippedCourtId = court;
        return ClubLooks::Equipped(profile, LookSlot::Court).Id;
    };
    // Nothing grants the sky court yet, so the equipped id gives way to the harbor court.
    EXPECT_EQ(shown("sky-court"), "harbor-court");
    profile.OwnedLookIds = {"sky-court", "onyx-ball"};
    EXPECT_EQ(shown("sky-court"), "sky-court");
    // This one is owned, but it is a ball: an id counts only in the slot that it belongs to.
    EXPECT_EQ(shown("onyx-ball"), "harbor-court");
    EXPECT_EQ(shown("gone"), "harbor-court");
    // Owning the onyx ball does not put it on, so the classic one is still shown.
    EXPECT_EQ(ClubLooks::EquippedBall(profile), ClubLooks::ClassicBall);
}

TEST(ClubLooks, RefusesLooksThatCannotBeOwned) {
    ProfileData profile;
    // Owning whatever the shop sells, each look once, is the fullest valid list of bought looks.
    for (const LookDefinition& look : ClubLooks::All())
        if (look.Source == KitSource::Shop) profile.OwnedLookIds.push_back(look.Id);
    EXPECT_NO_THROW(ClubLooks::Validate(profile));
    // Every club has the harbor court without listing it, and the sky court would now stand in the
    // list twice.
    for (const char* wrong : {"harbor-court", "sky-court"}) {
        // A fresh copy for each id, so that the second is not refused because of the first.
        ProfileData other = profile;
        other.OwnedLookIds.push_back(wrong);
        EXPECT_THROW(ClubLooks::Validate(other), base::InvalidOperationError) << wrong;
    }
}

TEST(ClubLooks, GoalsCountWhatTheClubHasDone) {
    ProfileData profile;
    profile.Lifetime.Wins = 30;
    const LookGoal goal{LookGoalKind::Wins, 25};
    // Progress stops at the target: 30 wins count as 25 of 25.
    EXPECT_EQ(goal.Progress(profile), 25);
    EXPECT_TRUE(goal.Met(profile));
    const LookDefinition earned = LookDefinition::ForBall("b", ClubLooks::ClassicBall, KitSource::Milestone, {},
                                                          LookGoal{LookGoalKind::Wins, 31});
    // It asks for 31 wins and the club has 30, so a milestone look is not owned one win too early.
    EXPECT_FALSE(ClubLooks::Owns(profile, earned));
}

// The limit is 14 units, and a ball emoji takes two. "Thirteen long" has 13, so the emoji behind
// it would end at 15 and is dropped whole; "Twelve long " has 12, so one emoji fits and the second
// does not. Spaces are trimmed at both ends, also after the cut, but kept inside. A name of
// nothing but a wide space becomes empty.
TEST(ClubIdentity, CutsNamesToWhatFits) {
    const struct {
        const char* Typed;
        const char* Kept;
    } cases[] = {{"  Harbor  Six ", "Harbor  Six"},
                 {"Fourteen Chars", "Fourteen Chars"},
                 {"Fifteen letters", "Fifteen letter"},
                 {"Thirteen long and more", "Thirteen long"},
                 {"Thirteen long🏐", "Thirteen long"},
                 {"Twelve long 🏐🏐", "Twelve long 🏐"},
                 {"\u3000", ""}};
    for (const auto& [typed, kept] : cases) {
        EXPECT_EQ(ClubIdentity::CleanName(typed), kept);
        EXPECT_LE(base::Units(ClubIdentity::CleanName(typed)), ClubIdentity::MaxNameLength);
    }
}

TEST(ClubIdentity, WritesOnlyAPlayersOwnNameInTheCapitalsOfHisLanguage) {
    Loc::Use("tr");
    for (const auto& [name, capitals] : {std::pair{"Denizli", "DENİZLİ"},
                                         {"Yeşil Deniz", "YEŞİL DENİZ"},
                                         {"Harbor Six", "HARBOR SIX"},
                                         {"River Hawks", "RIVER HAWKS"}})
        EXPECT_EQ(ClubIdentity::UpperName(name), capitals);
    Loc::Reset();
}

TEST(ClubIdentity, KnowsThePartsOfACrest) {
    ProfileData profile;
    profile.CrestPalette = "any";
    EXPECT_NO_THROW(ClubIdentity::Validate(profile));
    // A palette alone makes no crest: the shield and the emblem are still empty.
    EXPECT_FALSE(ClubIdentity::HasCrest(profile));
    profile.CrestShield = "shield-6";
    profile.CrestEmblem = "emblem-sun";
    EXPECT_NO_THROW(ClubIdentity::Validate(profile));
    EXPECT_TRUE(ClubIdentity::HasCrest(profile));
    // Ids are compared with their case, so a capital E makes this an unknown emblem.
    profile.CrestEmblem = "Emblem-sun";
    EXPECT_THROW(ClubIdentity::Validate(profile), base::InvalidOperationError);
    EXPECT_EQ(ClubIdentity::FindPalette("teal-orange").Emblem, 0xFF8A2A);
    // An empty palette id is no error and gives the blue and gold one.
    EXPECT_EQ(ClubIdentity::FindPalette("").Id, "blue-gold");
}

TEST(ClubSquad, NamesTheAthletesOfEitherTeam) {
    const gameplay::TeamRoster men = ClubSquad::PlayerClub(false);
    const gameplay::TeamRoster women = ClubSquad::PlayerClub(true);
    EXPECT_EQ(men, gameplay::DefaultRosters::PlayerClub());
    EXPECT_EQ(women.Athletes().back().Name, "Rod Udozeduz");
    // The women's team changes the names and not the strength: the last athlete has the same
    // attributes in both.
    EXPECT_EQ(women.Athletes().back().Attributes, men.Athletes().back().Attributes);
    // An unknown team id leaves the roster as it was.
    EXPECT_EQ(ClubSquad::Recast(men, "nobody"), men);
    EXPECT_EQ(ClubSquad::Recast(men, "storm", false).Athletes()[0].Name, "Cody Vance");
    // The answer for the player's own club is a null pointer, so callers have to test it before
    // reading names.
    EXPECT_EQ(ClubSquad::MensNames("player"), nullptr);
    EXPECT_EQ(ClubSquad::TeamIds().size(), 20u);
}

TEST(ClubSquad, PlayerCardsBearTheirAthletesNames) {
    ProfileData profile;
    profile.WomensTeams = true;
    EXPECT_EQ(ClubSquad::CardName(profile, *CardCatalog::Find("player-0")), "Dava Veroruz");
    // Only a player card takes its name from the squad; this one keeps the name from the
    // catalogue.
    EXPECT_EQ(ClubSquad::CardName(profile, *CardCatalog::Find("tactics")), "Team Tactics");
    // An index past the squad or below zero gives an empty name and does not throw.
    EXPECT_EQ(ClubSquad::AthleteName(profile, 7), "");
    EXPECT_EQ(ClubSquad::AthleteName(profile, -1), "");
}

TEST(RecordingLook, ReadsALookAndNamesItsMistakes) {
    // Covers what the reader forgives: comments after a #, blanks around the equals sign, and
    // capitals in a key.
    const RecordingLook look = RecordingLook::Read(
        "# a look\nKit = crown # gold\nshoe=pulse\nteam=women\nopponent=storm\n"
        "seed=18446744073709551615\nclean=yes\n");
    EXPECT_EQ(look.Describe(), "kit=crown shoe=pulse team=women clean=1");
    EXPECT_EQ(look.Opponent, "storm");
    // The largest number of 64 bits, which a signed type could not hold.
    EXPECT_EQ(look.Seed, 18446744073709551615u);

    // A mistake does not stop the reading: each one is noted and its value stays at the default,
    // such as seed 1. The kit and the shoe are looked up after the last line, so their problems
    // come last although the kit stands near the top.
    const RecordingLook wrong =
        RecordingLook::Read("=x\nkit=gone\nteam=Women\nseed=+5\nopponent=nobody\nColour=red\nshoe=gone");
    EXPECT_EQ(wrong.Describe(),
              "kit=harbor shoe=court team=men clean=0 problems=[not key=value: =x; team is men or women, not Women; "
              "seed is a whole number, not +5; unknown opponent nobody; unknown key colour; unknown kit gone; "
              "unknown shoe gone]");
    EXPECT_EQ(wrong.Seed, 1u);
}

TEST(RecordingLook, RandomLooksAreSoldAndComeBackForTheirSeed) {
    // Fifty seeds, since one lucky draw would not show that retired kits are left out.
    for (int seed = 1; seed <= 50; ++seed) {
        const std::string text = "kit=random\nshoe=random\nseed=" + std::to_string(seed);
        const RecordingLook look = RecordingLook::Read(text);
        EXPECT_FALSE(StoreCatalog::Retired(KitCatalog::Resolve(look.Kit)));
        // Reading the same text again has to draw the same kit and shoe.
        EXPECT_EQ(look.Describe(), RecordingLook::Read(text).Describe());
    }
}
