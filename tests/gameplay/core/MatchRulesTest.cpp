/*
 * Checks who wins a match, who serves, how a point is restored and which touches a team may make.
 * Play and At bring a MatchRules to a score by whole rallies, because the rules accept BeginRally
 * and EndRally only in turn. Checkpoints are taken just after a rally has begun and must bring
 * back a state that can be played on. The ledger tests count touches through Register, which
 * throws on an illegal one, and ask Evaluate where only the verdict is wanted.
 */
#include "gameplay/core/MatchRules.h"

#include <array>

#include <gtest/gtest.h>

#include "base/Errors.h"
#include "gameplay/core/Checkpoint.h"
#include "gameplay/core/ContactLedger.h"

namespace gameplay {
namespace {

constexpr TeamSide Near = TeamSide::Near;
constexpr TeamSide Far = TeamSide::Far;

// Plays one whole rally with a fixed reason. BeginRally has to come first, since ending a rally
// that was not begun throws, and so does beginning one after the match is won.
RallyResult Play(MatchRules& rules, TeamSide scorer) {
    rules.BeginRally();
    return rules.EndRally(RallyEndReason::AttackKill, scorer, 1, "");
}

/// A match that stands at that score, the near side serving.
MatchRules At(int near, int far) {
    MatchRules rules(ScoringProfile::QuickMatch(), Near);
    // Points are dealt in turn, far first, so that neither side wins on the way: 8:8 is reached
    // over 7:7 and 7:8, never through a finished score such as 7:5. Near scores last in each round
    // and therefore serves at the end, as long as near is not less than far.
    while (rules.ScoreFar() < far || rules.ScoreNear() < near) {
        if (rules.ScoreFar() < far) Play(rules, Far);
        if (rules.ScoreNear() < near) Play(rules, Near);
    }
    return rules;
}

TEST(ScoringProfile, KnowsWhenAMatchIsWon) {
    // In the quick match 7 points win with a lead of two, so 7:6 and 8:7 play on, and at 9 a lead
    // of one is enough. The tutorial ends at 3:2.
    const struct {
        int A, B;
        bool QuickMatch, Tutorial;
    } cases[] = {{7, 5, true, true}, {7, 6, false, true},  {8, 6, true, true},  {8, 7, false, true},
                 {9, 8, true, true}, {9, 9, false, false}, {2, 3, false, true}, {2, 2, false, false}};
    for (const auto& [a, b, quickMatch, tutorial] : cases) {
        EXPECT_EQ(ScoringProfile::QuickMatch().IsOver(a, b), quickMatch) << a << ":" << b;
        // The scores are passed the other way round here, so the table also shows that the order
        // of the sides does not matter.
        EXPECT_EQ(ScoringProfile::Tutorial().IsOver(b, a), tutorial) << a << ":" << b;
    }
    EXPECT_THROW(ScoringProfile("", 0, 1, 3), base::ArgumentOutOfRangeError);
    EXPECT_THROW(ScoringProfile("", 5, 1, 3), base::ArgumentError);
}

TEST(MatchRules, TheWinnerOfARallyServesTheNext) {
    MatchRules rules(ScoringProfile::QuickMatch(), Near);
    EXPECT_TRUE(Play(rules, Far).ServiceChanged);
    EXPECT_EQ(rules.ServingTeam(), Far);
    EXPECT_FALSE(Play(rules, Far).ServiceChanged);
    // The last rally has already been ended, so there is none left to end.
    EXPECT_THROW(rules.EndRally(RallyEndReason::Ace, Far, 1, ""), base::InvalidOperationError);

    rules.BeginRally();
    // The server cannot be changed while a rally is running.
    EXPECT_THROW(rules.SetServingTeam(Near), base::InvalidOperationError);
    // A let gives no point and leaves the result of rally 2 as the last one, but it uses up number
    // 3. The next rally is therefore number 4.
    rules.AbortRallyAsLet();
    EXPECT_EQ(rules.ScoreFar(), 2);
    EXPECT_EQ(rules.LastResult()->RallyId, 2);
    rules.BeginRally();
    EXPECT_EQ(rules.RallyId(), 4);
    EXPECT_THROW(rules.BeginRally(), base::InvalidOperationError);
}

TEST(MatchRules, SomebodyWins) {
    MatchRules rules = At(6, 5);
    // The next near point makes it 7:5, which wins; a far point would only make it 6:6.
    EXPECT_TRUE(rules.IsMatchPoint(Near));
    EXPECT_FALSE(rules.IsMatchPoint(Far));
    rules = At(8, 8);
    // From 8:8 either side's next point makes 9:8, which ends the match without a lead of two.
    EXPECT_TRUE(rules.IsMatchPoint(Near) && rules.IsMatchPoint(Far));
    EXPECT_TRUE(Play(rules, Far).MatchEnded);
    EXPECT_EQ(rules.Winner(), Far);
    // Once the match is won, nobody has a match point any more.
    EXPECT_FALSE(rules.IsMatchPoint(Near) || rules.IsMatchPoint(Far));
    EXPECT_THROW(rules.BeginRally(), base::InvalidOperationError);
}

TEST(MatchRules, RestoresThePointThatHasJustBegun) {
    MatchRules rules = At(3, 2);
    rules.BeginRally();
    const RulesCheckpoint good = rules.CaptureCheckpoint();
    // Starts with the other side serving, so the comparison below fails if the restore leaves the
    // server as it was.
    MatchRules restored(ScoringProfile::QuickMatch(), Far);
    restored.RestoreCheckpoint(good, rules.RallyId());
    EXPECT_EQ(restored.CaptureCheckpoint(), good);
    // Ending the same rally on both shows that the restored rules also play on alike, not only
    // that their snapshots match.
    EXPECT_EQ(restored.EndRally(RallyEndReason::Ace, Near, 9, "x"), rules.EndRally(RallyEndReason::Ace, Near, 9, "x"));

    // Each row spoils one thing in a good checkpoint. The score 2147483647 is the largest signed
    // 32-bit number, so adding the two scores would not fit in 32 bits. Side 2 does not exist,
    // while side 1 does but did not win the last rally.
    const struct {
        void (*Break)(RulesCheckpoint&);
        const char* Reason;
    } cases[] = {
        {[](auto& c) { c.ScoreNear = 4; }, "Invalid point-start score"},
        {[](auto& c) { c.ScoreNear = c.ScoreFar = 2147483647; }, "Invalid point-start score"},
        {[](auto& c) { c.ServingTeam = 2; }, "Invalid team side"},
        {[](auto& c) { c.HasLastResult = false; }, "Missing previous result"},
        {[](auto& c) { c.LastResult.Reason = 15; }, "Invalid previous result"},
        {[](auto& c) { c.ServingTeam = 1; }, "Result/server mismatch"},
    };
    for (const auto& [breakIt, reason] : cases) {
        RulesCheckpoint broken = good;
        breakIt(broken);
        try {
            // At 3:2 five rallies are over, so the one that has just begun is number 6.
            restored.RestoreCheckpoint(broken, 6);
            ADD_FAILURE() << reason;
        } catch (const base::ArgumentError& error) {
            EXPECT_EQ(error.what(), std::string("Invalid point checkpoint: ") + reason);
        }
    }
}

ContactRecord Touch(ContactLedger& ledger, TeamSide team, int athlete, ContactKind kind) {
    return ledger.Register(1, 0, team, std::array{AthleteId{athlete}}, kind, {}, {}, {}, 1);
}

TEST(ContactLedger, ATeamHasThreeHits) {
    ContactLedger ledger(1);
    EXPECT_EQ(Touch(ledger, Near, 1, ContactKind::Serve).RemainingLegalHits, 2);
    EXPECT_EQ(Touch(ledger, Far, 11, ContactKind::Receive).RemainingLegalHits, 2);
    // Athlete 11 has just received and may not touch the ball twice running. After athlete 12 has
    // set, 11 may attack.
    EXPECT_EQ(ledger.Evaluate(Far, AthleteId{11}, ContactKind::Set).Reason, ContactIllegality::DoubleContact);
    EXPECT_EQ(Touch(ledger, Far, 12, ContactKind::Set).RemainingLegalHits, 1);
    EXPECT_EQ(Touch(ledger, Far, 11, ContactKind::Attack).RemainingLegalHits, 0);
    // The near side's serve no longer counts against it once the far side has played the ball.
    EXPECT_EQ(ledger.HitsUsedBy(Near), 0);
    // Far has used its three hits, yet a block stays legal, while the free ball tried next would
    // be a fourth hit.
    EXPECT_TRUE(ledger.Evaluate(Far, AthleteId{13}, ContactKind::Block).IsLegal);
    try {
        Touch(ledger, Far, 13, ContactKind::FreeBall);
        ADD_FAILURE();
    } catch (const base::InvalidOperationError& error) {
        EXPECT_STREQ(error.what(),
                     "Illegal contact registered: FourHits (FreeBall by A13 for Far). The planner must not schedule "
                     "illegal contacts.");
    }
    // The refused free ball leaves no record, so the serve and three far touches remain.
    EXPECT_EQ(ledger.Records().size(), 4u);
}

TEST(ContactLedger, ABlockIsNoHit) {
    ContactLedger ledger(1);
    Touch(ledger, Near, 1, ContactKind::Attack);
    // The block costs none of the three hits, and the blocker himself may play the next ball.
    EXPECT_EQ(Touch(ledger, Far, 11, ContactKind::Block).RemainingLegalHits, 3);
    EXPECT_TRUE(ledger.Evaluate(Far, AthleteId{11}, ContactKind::Dig).IsLegal);
    EXPECT_EQ(ledger.RemainingHits(Near), 3);

    ledger.ResetForRally();
    EXPECT_FALSE(ledger.LastRecord());
    // The reset clears the records but not the numbering: two touches came before it, so this one
    // is number 3.
    EXPECT_EQ(Touch(ledger, Near, 1, ContactKind::Serve).ContactActionId, 3);
    EXPECT_THROW(ledger.SetCheckpointNextActionId(0), base::ArgumentError);
}

} // namespace
} // namespace gameplay
