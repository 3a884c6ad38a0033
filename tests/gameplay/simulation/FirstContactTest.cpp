/*
 * Resolves a side's first contact with an incoming spike and checks the pass quality and the kind
 * of contact that come out. The scene prepares a planned contact, the ball event and an answered
 * reception prompt; a test changes these and then calls Quality, which plays the contact and reads
 * the coordinator's result. Changes have to be made before that call. The last two tests need no
 * rally and check the rule for great digs and the spot of the pass cart.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "tests/gameplay/simulation/RallyScene.h"

namespace gameplay {
namespace {

using Probe = MatchProbe<RallyScene>;
using enum TeamSide;

/// A spike on its way to one side, where the middle back player meets it with his hand flat on the floor: the one way
/// to pass that leaves nothing to chance.
struct Dig : RallyScene {
    // The config is taken by value and tuned before the scene is built from it, so a caller can go
    // on changing his own copy for the next scene.
    explicit Dig(MatchConfig config = Played(), TeamSide side = Near) : RallyScene(Tuned(config)), Digger(At(side, 6)) {
        const Vec3 ball = Digger.Position().WithY(0.15f);
        Touch(Opponent(side), ContactKind::Attack, {0.0f, 2.8f, -SignZ(side)}, ball);
        Planned = Contact(Digger, ContactKind::Dig, ball);
        Planned.Stance = Digger.CreateContactStance(ball, AthleteActionKind::Dive, {.Pancake = true});
        Hit = Event(BallEventKind::PlannedContactReached, ball, {0.0f, -6.0f, 18.0f * SignZ(side)});
        Tap = Probe::Open(Match, PromptKind::Reception, side);
        // Marked as answered without setting a quality, so the tap takes nothing away unless a
        // test lowers it.
        Tap->Answered = true;
    }
    static MatchConfig Tuned(MatchConfig config) {
        // Base 0.6 and no share for skill fix the quality of an undisturbed pancake at 0.6, the
        // number the tests below start from.
        config.Tuning.PancakeQualityBase = 0.6f;
        config.Tuning.PancakeQualitySkill = 0.0f;
        return config;
    }
    // Not a plain getter: it plays the contact, which closes the prompt and moves the ball, so
    // each scene is asked once.
    float Quality() {
        Probe::FirstContact(Match, Planned, Hit);
        return Match.Team(Planned.Team).Coordinator().PassQuality;
    }

    Athlete& Digger;
    PlannedContact Planned;
    BallEvent Hit;
    std::shared_ptr<Prompt> Tap;
};

TEST(FirstContact, IsAsGoodAsTheTap) {
    Dig dig;
    dig.Tap->ReceiveQuality = 0.5f;
    // The tap scales the contact: 0.6 * 0.5 = 0.3.
    EXPECT_FLOAT_EQ(dig.Quality(), 0.3f);
    EXPECT_FALSE(Probe::IsOpen(dig.Match, *dig.Tap));
    EXPECT_EQ(dig.Cues().front(), "PANCAKE");
    EXPECT_TRUE(dig.Match.Near().Coordinator().PancakedPass);

    MatchConfig config = RallyScene::Played();
    config.Tuning.PancakeQualityMax = 0.4f;
    // The maximum cuts the 0.6 down to 0.4; favouring the user's passes then overrides both and
    // gives 1.0.
    EXPECT_FLOAT_EQ(Dig(config).Quality(), 0.4f);
    config.FavourUser = UserFavour::Passes;
    EXPECT_EQ(Dig(config).Quality(), 1.0f);
}

TEST(FirstContact, SuffersFromAHardBall) {
    const auto qualityOf = [](TeamSide side, float serve, float spike, int cannon) {
        Dig dig(RallyScene::Played(), side);
        const std::int32_t segment = dig.Match.Ball().CurrentSegmentId();
        // The penalties are stored with the segment they belong to, so they are set for the flight
        // now on its way.
        Probe::Serve(dig.Match).HardSegment = segment;
        Probe::Serve(dig.Match).HardPenalty = serve;
        auto& attack = Probe::AttackState(dig.Match);
        attack.HardSegment = attack.CannonSegment = segment;
        attack.HardPenalty = spike;
        attack.CannonLevel = cannon;
        return dig.Quality();
    };
    EXPECT_FLOAT_EQ(qualityOf(Far, 0.0f, 0.0f, 0), 0.6f);
    // From 0.6 go 0.1 for the serve and 0.2 for the spike; the remaining 0.1 comes from cannon
    // level 5.
    EXPECT_FLOAT_EQ(qualityOf(Far, 0.1f, 0.2f, 5), 0.2f);
    // 0.6 - 0.9 would be negative, so the quality stops at its floor of 0.05.
    EXPECT_FLOAT_EQ(qualityOf(Far, 0.9f, 0.0f, 0), 0.05f);
    EXPECT_FLOAT_EQ(qualityOf(Near, 0.0f, 0.2f, 0), 0.6f) << "that was the user's own spike";
}

// The negative slack and the required dive would spoil the dig; the skill's floor holds it up, and
// the saved ball is announced as a skill moment.
TEST(FirstContact, ADiveSaverAlwaysSavesSomething) {
    MatchConfig config = RallyScene::Played();
    config.UserSkills = TeamSkillLevels(std::vector<std::int32_t>(35, 9));
    config.Tuning.PancakeQualityAsDig = true;
    Dig dig(config);
    dig.Planned.RequiresDive = true;
    dig.Planned.PreparationSlack = -1.0f;
    EXPECT_GE(dig.Quality(), SkillRules::DiveQualityFloor(9));
    EXPECT_EQ(dig.Match.Events().OfType<SkillMomentEvent>().back()->Line, SkillLine::DiveSave);
}

// The prompt may hold a shot that replaces the pass. A free ball goes over as it is, while a
// first-ball attack also needs the plan to offer that choice; without it the ball is dug as usual
// and the prompt closes all the same.
TEST(FirstContact, CanGoStraightBackOver) {
    Dig freeBall;
    freeBall.Tap->FreeBall = std::make_shared<SendFreeBallCommand>(Near, freeBall.Tap->Id, 2.0f, 6.0f, 0.0);
    freeBall.Quality();
    EXPECT_EQ(freeBall.LastKind(), ContactKind::FreeBall);

    for (const bool chance : {true, false}) {
        Dig spike;
        spike.Planned.IsFirstBallChoice = chance;
        spike.Tap->FirstBallShot =
            std::make_shared<CommitFirstBallAttackCommand>(Near, spike.Tap->Id, 2.0f, 6.0f, 0.0, 0.8f);
        spike.Quality();
        EXPECT_EQ(spike.LastKind(), chance ? ContactKind::Attack : ContactKind::Dig);
        EXPECT_FALSE(Probe::IsOpen(spike.Match, *spike.Tap));
    }
}

TEST(FirstContact, AHardSpikeCanHitTheHead) {
    MatchConfig config = RallyScene::Played();
    config.Tuning.KnockDowns = true;
    // A certain chance takes the dice out of the test, leaving height and favour to decide.
    config.Tuning.HeadShotChance = 1.0f;
    const auto hitAt = [](Dig& dig, float height) {
        // Without the pancake stance the ball meets the player at the event's height instead of
        // his hand on the floor.
        dig.Planned.Stance.reset();
        dig.Hit.Position.Y = height;
        dig.Quality();
        return dig.Digger.IsKnockedDown();
    };
    Dig head(config);
    EXPECT_TRUE(hitAt(head, 1.6f));
    EXPECT_THAT(head.Cues(), testing::Contains("HEAD SHOT"));
    EXPECT_TRUE(head.Match.Events().OfType<ContactResolvedEvent>().back()->IsBodyContact);
    Dig chest(config);
    EXPECT_FALSE(hitAt(chest, 1.3f));
    // The scenes above hold their own copies of the config, so this touches just the next one.
    config.FavourUser = UserFavour::Passes;
    Dig favoured(config);
    EXPECT_FALSE(hitAt(favoured, 1.6f));
}

// Speed and quality sit exactly on their limits, which therefore count as reached. The same record
// as a receive is not great, whatever its numbers.
TEST(FirstContact, OnlyAFastAndGoodDigIsGreat) {
    const GameplayTuning tuning;
    ContactRecord record;
    record.Kind = ContactKind::Dig;
    record.IncomingVelocity = {0.0f, 0.0f, tuning.BigDigSpeed};
    record.Quality = tuning.BigDigQuality;
    EXPECT_TRUE(MatchSimulation::IsGreatDig(record, tuning));
    record.Kind = ContactKind::Receive;
    EXPECT_FALSE(MatchSimulation::IsGreatDig(record, tuning));
}

TEST(FirstContact, ADrillsPassFallsIntoItsCart) {
    const MatchSimulation match{MatchConfig()};
    const GameplayTuning& tuning = match.Tuning();
    const Vec3 cart = match.PassCartSpot(Near, tuning.SetterContactHeight);
    EXPECT_NEAR(Vec3::HorizontalDistance(cart, TeamSpace::ToWorld(Near, tuning.SetterSpotU, tuning.SetterSpotV)), 0.0f,
                0.01f);
    // The spot depends on the height at which the ball is caught. Further down its path it has
    // come closer to the net, where Z is zero, hence the smaller distance.
    EXPECT_LT(std::abs(match.PassCartSpot(Near, 0.9f).Z), std::abs(cart.Z)) << "it flies on toward the net";
}

} // namespace
} // namespace gameplay
