/*
 * Checks what happens when a planned attack reaches the hitter and when a spike meets the block.
 * Spike builds the rally up to the set and opens the attack prompt; Decide stores the user's swing
 * and Resolve hands the contact to the match, so no clock has to run. Blocked does the same for a
 * ball that arrives at the hands. Results are read from the cues, the events, the last touch and
 * the attack state, whose segment ids tie each mark to one particular flight.
 */
#include <cmath>
#include <limits>

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "tests/gameplay/simulation/RallyScene.h"

namespace gameplay {
namespace {

using Probe = MatchProbe<RallyScene>;
using enum TeamSide;

constexpr float NaN = std::numeric_limits<float>::quiet_NaN();

/// The near side has set, and its outside hitter is about to strike.
struct Spike : RallyScene {
    // The dig and the set have to be played in this order, so that the near side has the ball and
    // a pass behind it when the prompt opens. Hitter is already bound here, because members are
    // initialised before the constructor's body runs.
    explicit Spike(const MatchConfig& config = Played(), float setQuality = 0.0f) : RallyScene(config) {
        Touch(Near, ContactKind::Dig);
        Touch(Near, ContactKind::Set, {1.0f, 2.4f, -1.0f}, {-3.5f, 2.9f, -1.2f}, setQuality);
        Match.Team(Near).Coordinator().PassQuality = 0.9f;
        Asked = Probe::Open(Match, PromptKind::Attack, Near);
        Asked->Hitter = Hitter.Id();
        Planned = Contact(Hitter, ContactKind::Attack, {-3.5f, 2.9f, -1.2f});
    }
    /// The user swings so many seconds before the contact.
    void Decide(float lead, float power = 0.8f) {
        // Moves the contact instead of the clock. The release is stamped with the present moment,
        // so a lead of 0.2 means a swing 0.2 s before the contact.
        Planned.SimTime = Match.Clock().SimTime() + lead;
        Probe::AttackState(Match).Decision[Near] = AttackDecision{.Power = power,
                                                                  .U = 2.0f,
                                                                  .V = 6.0f,
                                                                  .TimingQuality = 0.5f,
                                                                  .FromUser = true,
                                                                  .Opportunity = Asked->Id,
                                                                  .Hitter = Hitter.Id(),
                                                                  .ReleaseTimestamp = Match.Clock().RealTimeElapsed()};
    }
    void Resolve() { Probe::Attack(Match, Planned, Event(BallEventKind::PlannedContactReached, Planned.Point)); }
    std::int32_t Segment() const { return Match.Ball().CurrentSegmentId(); }

    Athlete& Hitter = At(Near, 4);
    std::shared_ptr<Prompt> Asked;
    PlannedContact Planned;
};

// Offsets are release time minus contact time, so negative ones are early. The grade is 1 between
// about -0.24 and -0.12 and falls to 0.75 on both sides.
TEST(Attack, IsBestReleasedALittleBeforeTheContact) {
    const auto grade = [](const MatchConfig& config, float offset) {
        return MatchSimulation(config).AttackTimingQuality(offset, ShotKind::Spike, Near);
    };
    MatchConfig config;
    EXPECT_EQ(grade(config, -0.18f), 1.0f);
    EXPECT_EQ(grade(config, -0.239f), 1.0f);
    EXPECT_EQ(grade(config, -0.121f), 1.0f);
    EXPECT_FLOAT_EQ(grade(config, -0.45f), 0.75f) << "the window opens";
    // -0.06 is midway between the end of the perfect band at -0.12 and the contact at 0, which
    // gives (1 + 0.75) / 2 = 0.875.
    EXPECT_FLOAT_EQ(grade(config, -0.06f), 0.875f) << "half way from perfect to the contact";
    EXPECT_FLOAT_EQ(grade(config, 0.0f), 0.75f);
    EXPECT_FLOAT_EQ(grade(config, 0.5f), 0.75f);
    config.RelaxedTiming = true;
    // Relaxed timing raises the lowest grade from 0.75 to 0.85, and the free setting removes the
    // loss altogether.
    EXPECT_FLOAT_EQ(grade(config, 0.5f), 0.85f);
    config.Tuning.UserAttackTimingFree = true;
    EXPECT_EQ(grade(config, 0.5f), 1.0f);
}

TEST(Attack, AGoodSetWidensThePerfectZone) {
    MatchConfig config = RallyScene::Played();
    config.Tuning.SkilledSetExcellentBonus = 0.15f;
    // A set of quality 0.3 earns no bonus, so the zone keeps its plain width of 0.12 s.
    EXPECT_FLOAT_EQ(Spike(config, 0.3f).Match.AttackExcellentZone(ShotKind::Spike), 0.12f);
    Spike good(config, 1.0f);
    const float setting = good.At(Near, 5).Attributes().Setting;
    // The bonus is scaled by the Setting attribute of the near side's athlete 5. It applies to the
    // spike of the side that set, not to a tip or to the other side.
    EXPECT_FLOAT_EQ(good.Match.AttackExcellentZone(ShotKind::Spike), 0.12f + 0.15f * setting);
    EXPECT_FLOAT_EQ(good.Match.AttackExcellentZone(ShotKind::Tip), 0.12f);
    EXPECT_FLOAT_EQ(good.Match.AttackExcellentZone(ShotKind::Spike, Far), 0.12f);
}

TEST(Attack, OnlyAnEarlySwingIsCalledEarly) {
    // A lead of 0.3 s falls before the perfect band, which opens at about 0.24 s, while 0.2 s
    // falls inside it.
    for (const auto& [lead, cue] : {std::pair{0.3f, "EARLY ATTACK"}, {0.2f, "PERFECT ATTACK"}}) {
        Spike spike;
        spike.Decide(lead);
        spike.Resolve();
        EXPECT_EQ(spike.LastKind(), ContactKind::Attack);
        EXPECT_THAT(spike.Cues(), testing::ElementsAre(cue)) << lead;
        EXPECT_FALSE(Probe::IsOpen(spike.Match, *spike.Asked));
    }
}

// Each row resolves the contact without a valid swing. The flags decide whether the ball is sent
// over safely or left alone, and the outcome records whether the prompt timed out, was answered by
// a safe hit or was settled automatically.
TEST(Attack, WithoutADecisionTheBallIsReturnedSafelyOrNotAtAll) {
    const struct {
        const char* What;
        bool NeedsSwipe, SafeHit, Automatic, Stale;
        const char* Cue;
        PromptOutcome Outcome;
    } cases[] = {
        {"nothing", false, false, false, false, "SAFE RETURN", PromptOutcome::TimedOutFallback},
        {"a swipe for another prompt", false, false, false, true, "SAFE RETURN", PromptOutcome::TimedOutFallback},
        {"no swipe", true, false, false, false, "NO HIT", PromptOutcome::TimedOutFallback},
        {"a safe hit", true, true, false, false, "SAFE RETURN", PromptOutcome::Answered},
        {"no time", true, false, true, false, "EMERGENCY RETURN", PromptOutcome::AutomaticRecovery},
    };
    for (const auto& row : cases) {
        MatchConfig config = RallyScene::Played();
        config.Tuning.UserAttackNeedsSwipe = row.NeedsSwipe;
        Spike spike(config);
        spike.Asked->SafeHit = row.SafeHit;
        spike.Asked->AutomaticRecovery = row.Automatic;
        if (row.Stale) {
            spike.Decide(0.2f);
            // A swing belonging to another prompt must have the same result as no swing at all, as
            // in the first row.
            Probe::AttackState(spike.Match).Decision[Near]->Opportunity = {99};
        }
        spike.Resolve();
        EXPECT_EQ(spike.Cues().front(), row.Cue) << row.What;
        EXPECT_EQ(spike.Match.Events().OfType<PromptClosedEvent>().front()->Outcome, row.Outcome) << row.What;
        // When nobody hits the ball the set stays the last touch, and the match remembers that the
        // near side left it.
        const bool untouched = row.Cue == std::string("NO HIT");
        EXPECT_EQ(spike.LastKind(), untouched ? ContactKind::Set : ContactKind::SafeReturn) << row.What;
        EXPECT_EQ(spike.Match.LeftTheBall(Near), untouched) << row.What;
    }
}

TEST(Attack, ThePassCountsAsLayoutOnlyForTheSideThatMadeIt) {
    const Spike spike;
    EXPECT_EQ(spike.Match.SpikeLayoutQuality(Near), 0.9f);
    // Far has made no pass in this rally, and NaN says so. It has to be tested with isnan, since
    // NaN compares unequal even to itself.
    EXPECT_TRUE(std::isnan(spike.Match.SpikeLayoutQuality(Far)));
}

/// A user whose spikes have levels.
MatchConfig Levelled() {
    MatchConfig config = RallyScene::Played();
    config.Tuning.UserSpikeLevels = true;
    config.Tuning.UserSpikePowerRisk = true;
    config.Tuning.UserSpikeHardDig = 0.2f;
    config.Tuning.UserSpikePerfectDig = 0.1f;
    config.Tuning.UserSpikePerfectFirmLoss = 0.1f;
    return config;
}

TEST(Attack, AHardSpikeMarksItsFlight) {
    // This scene is never resolved; it supplies the power limits of this hitter, so the test keeps
    // working when the tuning shifts them.
    const Spike still(Levelled());
    const UserSpikeBar bar = still.Match.UserSpikeBarFor(still.Hitter.Id(), 0.9f, 0.0f);
    // Without a gap here no power could be perfect and still stay in, and the loop below would
    // test nothing useful.
    ASSERT_LT(bar.PerfectFrom, bar.OutAbove);
    for (const float power : {bar.PerfectFrom, 0.5f}) {
        Spike spike(Levelled());
        spike.Decide(0.18f, power);
        spike.Resolve();
        const auto& marks = Probe::AttackState(spike.Match);
        // The comparison of floats is exact because power is a copy of the same value.
        const bool perfect = power == bar.PerfectFrom;
        EXPECT_EQ(marks.HardSegment, spike.Segment());
        // A perfect spike adds the hard part, 0.2 times the ramp at this power, to the fixed 0.1.
        // At a power of 0.5 the flight is still marked as hard, but with no penalty.
        EXPECT_FLOAT_EQ(marks.HardPenalty, perfect ? 0.2f * bar.DigRamp(power) + 0.1f : 0.0f);
        EXPECT_EQ(marks.PerfectSegment, perfect ? spike.Segment() : -1);
    }
}

TEST(Attack, ACannonSpikeIsAnnouncedAndMarked) {
    for (const float power : {0.95f, 0.8f}) {
        MatchConfig config = RallyScene::Played();
        // Gives all 35 skill entries level 4, which is the level the cannon mark has to report
        // below.
        config.UserSkills = TeamSkillLevels(std::vector<std::int32_t>(35, 4));
        Spike spike(config);
        spike.Decide(0.18f, power);
        spike.Resolve();
        // The two powers lie on either side of the point where the cannon begins; the weaker one
        // must leave no event, no mark and no level.
        const bool cannon = power > 0.9f;
        EXPECT_EQ(spike.Match.Events().OfType<SkillMomentEvent>().size(), cannon ? 1 : 0);
        EXPECT_EQ(Probe::AttackState(spike.Match).CannonSegment, cannon ? spike.Segment() : -1);
        EXPECT_EQ(Probe::AttackState(spike.Match).CannonLevel, cannon ? 4 : 0);

        Spike plain(RallyScene::Played());
        plain.Decide(0.18f, power);
        plain.Resolve();
        const auto speed = [](const Spike& struck) { return struck.Match.Ball().Plan()->InitialVelocity().Length(); };
        // The comparison spike uses the same power without skills, so extra speed can come from
        // the cannon alone. The 2 percent margin keeps small differences from counting.
        EXPECT_EQ(speed(spike) > speed(plain) * 1.02f, cannon);
    }
}

/// The near side spikes into the far side's hands, `across` metres from their middle.
struct Blocked : RallyScene {
    Blocked(const MatchConfig& config, float across, bool perfect = false) : RallyScene(config) {
        Touch(Near, ContactKind::Attack, {0.0f, 2.9f, -1.0f}, {0.0f, 0.1f, 7.0f});
        // The marks have to be set after the spike, whose flight gives the segment id, and before
        // the block is handled, which begins another flight.
        if (perfect) {
            auto& marks = Probe::AttackState(Match);
            marks.PerfectSegment = marks.HardSegment = Match.Ball().CurrentSegmentId();
        }
        BallEvent event = Event(BallEventKind::BlockContact, {across, 2.7f, 0.0f}, {0.0f, -4.0f, 18.0f});
        // Both blockers have the same figures and are centred on zero, so `across` is the distance
        // from the middle for either of them.
        event.Blockers = {{At(Far, 2).Id(), Far, 0.0f, 0.42f, 2.43f, 2.9f, 0.0f},
                          {At(Far, 3).Id(), Far, 0.0f, 0.42f, 2.43f, 2.9f, 0.0f}};
        Probe::Handle(Match, event);
    }
};

TEST(Block, IsFirmInTheMiddleOfTheHandsAndSoftAtTheirEdge) {
    const Blocked firm(MatchConfig(), 0.0f);
    EXPECT_EQ(firm.Cues().front(), "BLOCK");
    // The spike came with positive Z, so a negative value means that a firm block sends it back to
    // the near side.
    EXPECT_LT(firm.Match.Ball().Plan()->InitialVelocity().Z, 0.0f);
    const Blocked soft(MatchConfig(), 0.35f);
    EXPECT_EQ(soft.Cues().front(), "BLOCK TOUCH");
    EXPECT_EQ(soft.LastKind(), ContactKind::Block);
    // A block touch does not use up one of the side's hits.
    EXPECT_EQ(soft.Match.Ledger().HitsUsedBy(Far), 0);
}

TEST(Block, AWallIsFirmFartherOut) {
    MatchConfig config;
    constexpr float Across = 0.25f;
    // The same contact is first tried without skills: 0.25 m is too far out for an ordinary firm
    // block, so the change below is due to the level 9 skills.
    EXPECT_EQ(Blocked(config, Across).Cues().front(), "BLOCK TOUCH");
    config.OpponentSkills = TeamSkillLevels(std::vector<std::int32_t>(35, 9));
    const Blocked wall(config, Across);
    EXPECT_EQ(wall.Cues().front(), "BLOCK");
    const auto moment = wall.Match.Events().OfType<SkillMomentEvent>().back();
    EXPECT_EQ(moment->Line, SkillLine::Wall);
    EXPECT_EQ(moment->Team, Far);
}

TEST(Block, APerfectSpikeStaysHardOffASoftTouch) {
    Blocked soft(Levelled(), 0.35f, true);
    // The deflection starts a new segment, and the marks must move to it; left on the old id they
    // would no longer match the ball in play.
    EXPECT_EQ(Probe::AttackState(soft.Match).HardSegment, soft.Match.Ball().CurrentSegmentId());
    EXPECT_EQ(Probe::AttackState(soft.Match).PerfectSegment, soft.Match.Ball().CurrentSegmentId());
}

} // namespace
} // namespace gameplay
