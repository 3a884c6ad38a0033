/*
 * Checks the opponents' shirts, accents and shoes, and above all that a club can be told from the
 * player, its own libero and the court. OpponentWardrobe holds the declared colours;
 * OpponentKitCatalog::Resolve takes them together with the player's kit and works out what is
 * worn. It keeps the club's own colours where they are far enough away, and otherwise changes to
 * the away shirt, a darker shade or a chalk accent.
 */
#include <gtest/gtest.h>

#include "app/catalogues/KitCatalog.h"
#include "app/catalogues/OpponentKitCatalog.h"
#include "app/catalogues/ShoeCatalog.h"
#include "app/catalogues/ThemedCollections.h"
#include "base/Errors.h"

using namespace app;

TEST(OpponentWardrobe, EveryClubHasItsTileAndItsShoes) {
    const auto& kits = OpponentWardrobe::Kits();
    ASSERT_EQ(kits.size(), 18u);
    for (std::size_t i = 0; i < kits.size(); ++i) {
        // The clubs, their tiles and their shoes run in one order, so the same index has to serve
        // all three. A club inserted in one table only breaks this from that place on.
        EXPECT_EQ(OpponentWardrobe::TileForMotif(kits[i].Motif), static_cast<std::int32_t>(i));
        EXPECT_EQ(OpponentWardrobe::Shoes()[i].Id, kits[i].ShoeId);
        EXPECT_EQ(OpponentWardrobe::Shoes()[i].Design,
                  OpponentWardrobe::FirstShoeDesign + static_cast<std::int32_t>(i));
    }
    // Motifs that belong to no club have no tile, which is told by -1.
    for (const int motif : {0, 2, 25}) EXPECT_EQ(OpponentWardrobe::TileForMotif(motif), -1);
    // OpponentKitCatalog lists this club, as a later test shows, but the wardrobe has no entry for
    // it and throws.
    EXPECT_THROW(OpponentWardrobe::ForTeam("thunder"), base::ArgumentError);
}

TEST(OpponentKits, CanAlwaysBeToldFromThePlayers) {
    // Tries each club against each kit, so a new kit or club is checked without being named here.
    for (const KitDefinition* player : KitCatalog::All()) {
        for (const OpponentKitDefinition& club : OpponentKitCatalog::All()) {
            const OpponentKitLook look = OpponentKitCatalog::Resolve(club.Id, *player);
            const std::string match = club.Id + " against " + player->Id;
            // Every one of the four distances has to hold at once: mending one by changing a
            // colour can break another. The message names the pair that failed.
            EXPECT_GE(KitColor::Distance(look.Shirt, player->Shirt), KitCatalog::MinShirtDistanceFromOpponent) << match;
            EXPECT_GE(KitColor::Distance(look.Libero, player->Libero), KitCatalog::MinLiberoDistanceFromOpponentLibero)
                << match;
            EXPECT_GE(KitColor::Distance(look.Libero, look.Shirt), 1.2f) << match;
            EXPECT_GE(OpponentKitCatalog::FromCourt(look.Shirt), OpponentKitCatalog::CourtGap) << match;
        }
    }
}

TEST(OpponentKits, ClubsWearTheirOwnColoursWhenTheyCan) {
    const KitDefinition& harbor = KitCatalog::Resolve("harbor");
    const auto look = [&](const char* club) { return OpponentKitCatalog::Resolve(club, harbor); };
    EXPECT_EQ(look("falcons").Shirt, Hex(0x7A293D));
    EXPECT_EQ(look("falcons").Number, OpponentKitCatalog::Chalk);
    // An unknown club is no error: it plays as the local club.
    EXPECT_EQ(look("unknown").Identity.Id, "local_club");
    EXPECT_EQ(OpponentKitCatalog::All()[4].Id, "thunder");

    // In their own colours against them, they change into the away shirt.
    const OpponentKitDefinition& titans = OpponentWardrobe::ForTeam("titans");
    // A player in the very colours of the titans is at distance zero from their home shirt, so
    // home cannot be worn.
    const KitDefinition same{KitDeclaration{.Id = "same", .Name = "Same", .Shirt = titans.Home, .Trim = titans.Accent}};
    EXPECT_EQ(OpponentKitCatalog::Resolve("titans", same).Shirt, titans.Away);
}

TEST(OpponentKits, AccentsGiveWayToThePlayersColour) {
    const auto accent = [](const char* club, const char* player) {
        return OpponentKitCatalog::Resolve(club, KitCatalog::Resolve(player)).Identity.Accent;
    };
    // The same four clubs are tried against two kits: the first takes their accent from them, and
    // the second shows that they keep it when nothing is in the way.
    for (const char* club : {"river_hawks", "floor_defense", "net_wall", "quick_tempo"}) {
        EXPECT_EQ(accent(club, "supporter"), OpponentKitCatalog::Chalk) << club;
        EXPECT_EQ(accent(club, "harbor"), OpponentWardrobe::ForTeam(club).Accent) << club;
    }
    EXPECT_EQ(accent("river_hawks", "anime-neon-ronin"), OpponentKitCatalog::Chalk);
    EXPECT_EQ(accent("vipers", "trend-acid-club"), OpponentKitCatalog::Chalk);
    EXPECT_EQ(accent("heavy_hitters", "safari-tiger-rush"), OpponentWardrobe::ForTeam("heavy_hitters").Accent)
        << "a white shirt would swallow white";
    EXPECT_EQ(accent("wolves", "away"), OpponentWardrobe::ForTeam("wolves").Accent) << "white is no better";
}

TEST(OpponentKits, ShirtsTheColourOfTheCourtAreWornDarker) {
    // Colours made up for this test, so that foxes keep their home shirt and only the court makes
    // them change it.
    const KitDefinition player{KitDeclaration{.Id = "p", .Name = "P", .Shirt = Hex(0x0030FF), .Trim = Hex(0x00FFFF)}};
    const OpponentKitDefinition& foxes = OpponentWardrobe::ForTeam("foxes");
    // The case needs a home shirt that is too close to the court. If the table changes so that it
    // no longer is, the test stops here, as the next line would prove nothing.
    ASSERT_LT(OpponentKitCatalog::FromCourt(foxes.Home), OpponentKitCatalog::CourtGap);
    // It is the home shirt made darker, not the away shirt.
    EXPECT_EQ(OpponentKitCatalog::Resolve("foxes", player).Shirt, OpponentKitCatalog::Shade(foxes.Home));
}
