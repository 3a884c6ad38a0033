/*
 * Runs a test court and compares what is drawn with what the match holds. TestCourt owns the match
 * and a presenter for each athlete; Frame advances both, while Sync only brings the drawing up to
 * date. The tests change the match or the drawn body and then read position, pose, colour or label
 * from the presenter. What they set stays in place until the court is gone, so the later checks of
 * a test build on the earlier ones.
 */
#include "presentation/athletes/AthletePresenter.h"

#include <gtest/gtest.h>

#include "app/catalogues/KitColor.h"
#include "engine/render/Renderer.h"
#include "presentation/athletes/figure/AthleteSkeleton.h"
#include "tests/presentation/athletes/TestCourt.h"

namespace presentation {
namespace {

using engine::Vec3;
using gameplay::MatchPhase;
using gameplay::TeamSide;

TEST(AthletePresenter, PointsStartBecauseEverybodyStandsReady) {
    // The rates show that neither readiness nor speed depends on the frame length, and the last
    // pair repeats the slow case with modelled bodies.
    for (const auto& [rate, modelled] : {std::pair(60.0f, false), std::pair(20.0f, false), std::pair(20.0f, true)}) {
        TestCourt court(5, modelled);
        std::vector<Vec3> last;
        float fastest = 0.0f;
        // To the last point, and on while it is celebrated.
        for (float over = 0.0f; over < 3.0f;
             over += court.Match->Phase() == MatchPhase::MatchOver ? 1.0f / rate : 0.0f) {
            // Ends the test if the match does not finish, since the loop counts time only after
            // MatchOver.
            ASSERT_LT(court.Match->Clock().SimTime(), 400.0f);
            court.Frame(1.0f / rate);
            std::vector<Vec3> now;
            for (const AthletePresenter* athlete : court.Athletes) {
                EXPECT_EQ(athlete->Body() != nullptr, modelled) << "nobody changes into another figure";
                // Between rallies an athlete may be out of sight, but not while the ball is in
                // play.
                EXPECT_TRUE(athlete->DrawnOnCourt() || court.Match->Phase() != MatchPhase::InPlay)
                    << athlete->PresentationState();
                // The current athlete has not been added to now yet, so its size is the index of
                // the same athlete in last. The first frame has nothing to compare with.
                if (!last.empty())
                    fastest = std::max(fastest, Vec3::Distance(athlete->Owner().Position(), last[now.size()]));
                now.push_back(athlete->Owner().Position());
            }
            last = std::move(now);
        }
        const TeamSide winner = *court.Match->Rules().Winner();
        const AthletePresenter& server = court.Of(court.Match->Team(winner).Lineup().ServerId(), winner);
        EXPECT_NE(server.PresentationState().find("social True"), std::string::npos) << "he celebrates with the others";
        EXPECT_EQ(court.Match->CourtReadinessTimeouts(), 0) << rate;
        // The largest distance in one frame times the frame rate is a speed: at 20 frames a
        // second, 0.45 m in a frame is already 9 m/s.
        EXPECT_LT(fastest * rate, 9.0f) << "bodies run, they do not jump from place to place";
        EXPECT_TRUE(court.Warnings.empty()) << court.Warnings.front();
    }
}

TEST(AthletePresenter, IsDrawnBetweenTwoStepsAndStandsWhilePaused) {
    TestCourt court;
    gameplay::Athlete& athlete = court.Match->Team(TeamSide::Near).Get(court.Athletes[1]->Id());
    AthletePresenter& drawn = *court.Athletes[1];
    float now = court.Match->Clock().SimTime();
    athlete.SetTarget(athlete.Position() + Vec3{3.0f, 0.0f, 0.0f}, gameplay::AthleteTask::Cover);
    for (int i = 0; i < 20; ++i) {
        // Drawn before the athlete steps, so the last step has not been shown when the loop ends.
        drawn.Sync(now += 1.0f / 60.0f, true, false, 1.0f, 0.0f, 0.0f);
        athlete.Step(1.0f / 60.0f, court.Match->Geometry());
    }
    // The checks below tell the two positions apart, which needs them to differ.
    ASSERT_GT(Vec3::Distance(athlete.PreviousPosition(), athlete.Position()), 0.01f);

    // While paused, the body does not go to the athlete's new position, even with the fourth
    // argument at 1.
    drawn.Sync(now + 0.01f, true, true, 1.0f, 0.0f, 0.0f);
    EXPECT_NE(drawn.Owner().Position(), athlete.Position());
    // The fourth argument is the share of the step to draw: 0 gives the previous position and 1
    // the current one.
    drawn.Sync(now + 0.01f, true, false, 0.0f, 0.0f, 0.0f);
    EXPECT_EQ(drawn.Owner().Position(), athlete.PreviousPosition());
    drawn.Sync(now + 0.02f, true, false, 1.0f, 0.0f, 0.0f);
    EXPECT_EQ(drawn.Owner().Position(), athlete.Position());
}

TEST(AthletePresenter, TellsTeamsAndLiberosApart) {
    TestCourt court;
    const auto shirt = [&](TeamSide side, gameplay::Role role) {
        const gameplay::AthleteId id = court.Match->Team(side).Roster().Find(role, 0);
        // The colour is read from the material that is really drawn with, so the check covers what
        // the kit does to it.
        return court.Of(id, side).Skeleton()->Renderer().Materials.front()->Color();
    };
    for (const std::string_view kit : {"harbor", "supporter", "midnight"}) {
        // Both teams get the same kit, which is the hardest case for telling them apart.
        for (AthletePresenter* athlete : court.Athletes) athlete->ApplyCosmeticKit(kit);
        std::vector<engine::Color> worn;
        for (const TeamSide side : {TeamSide::Near, TeamSide::Far})
            for (const auto role : {gameplay::Role::Setter, gameplay::Role::Libero}) worn.push_back(shirt(side, role));
        // Four shirts make six pairs for each kit, and each pair is compared once.
        for (std::size_t i = 0; i < worn.size(); ++i)
            for (std::size_t j = i + 1; j < worn.size(); ++j)
                EXPECT_GT(app::KitColor::Distance({worn[i].R, worn[i].G, worn[i].B}, {worn[j].R, worn[j].G, worn[j].B}),
                          0.5f)
                    << kit << ' ' << i << ' ' << j;
    }
}

TEST(AthletePresenter, IsSeenHittingAfterItsOwnTouchOnly) {
    TestCourt court;
    AthletePresenter& hitter = *court.Athletes[1];
    gameplay::ContactRecord record;
    record.Team = hitter.Team();
    record.Participants = {hitter.Id()};
    record.Kind = gameplay::ContactKind::Attack;
    // Publishes the contact and runs two frames before reading the pose. The record is captured by
    // the caller and changed between calls, so each check differs from the last in one or two
    // fields.
    const auto touch = [&](const gameplay::ContactRecord& of, bool body) {
        court.Match->Events().Publish(std::make_shared<gameplay::ContactResolvedEvent>(of, body));
        for (int i = 0; i < 2; ++i) court.Frame(1.0f / 60.0f);
        return hitter.Pose();
    };

    // The hitter is named in the record here, but the second argument marks a touch by the body,
    // so no swing is shown.
    EXPECT_EQ(touch(record, true), AthletePose::Ready) << "the ball hit him";
    record.Participants = {court.Athletes[2]->Id()};
    EXPECT_EQ(touch(record, false), AthletePose::Ready) << "a team-mate's";
    // The hitter now stands second in the list, behind his team-mate, and being there is enough
    // for the swing.
    record.Participants.push_back(hitter.Id());
    EXPECT_EQ(touch(record, false), AthletePose::Spike);
    record.Kind = gameplay::ContactKind::Tip;
    EXPECT_EQ(touch(record, false), AthletePose::Tip);
    // 25 frames are about 0.42 s, after which the tip must have ended.
    for (int i = 0; i < 25; ++i) court.Frame(1.0f / 60.0f);
    EXPECT_NE(hitter.Pose(), AthletePose::Tip);
}

TEST(AthletePresenter, OneOfTwoEqualLabelsThatStandTogetherGivesWay) {
    TestCourt court;
    // The camera stands at x = 0, so an athlete with a smaller x, regardless of sign, is nearer to
    // the middle of the picture.
    court.Window.Eye->Owner().SetPosition({0.0f, 2.0f, -20.0f});
    gameplay::TeamState& team = court.Match->Team(TeamSide::Near);
    std::array<AthletePresenter*, 2> hitters{};
    for (int i = 0; i < 2; ++i) {
        const gameplay::AthleteId id = team.Roster().Find(gameplay::Role::OutsideHitter, i);
        hitters[static_cast<std::size_t>(i)] = &court.Of(id, TeamSide::Near);
        // Both are highlighted and have the same role, so neither label has precedence for those
        // reasons.
        team.Get(id).Highlighted = true;
    }
    const auto visible = [&](float a, float b) {
        team.Get(hitters[0]->Id()).SnapTo({a, 0.0f, -5.0f});
        team.Get(hitters[1]->Id()).SnapTo({b, 0.0f, -5.0f});
        // The athletes were moved by a jump, so the bodies are put in place at once before the
        // labels are compared.
        for (AthletePresenter* hitter : hitters) hitter->RecoverPresentation();
        court.Sync();
        return std::pair(hitters[0]->LabelVisible(), hitters[1]->LabelVisible());
    };
    EXPECT_EQ(visible(0.5f, 1.0f), std::pair(true, false)) << "the one nearer to the middle stays";
    EXPECT_EQ(visible(-1.0f, 0.5f), std::pair(false, true));
    // At 8 m apart the labels do not meet, so both stay although they are equally far from the
    // middle.
    EXPECT_EQ(visible(-4.0f, 4.0f), std::pair(true, true));
}

TEST(AthletePresenter, AnAthleteOnTheBenchIsReadyOnceOffTheCourt) {
    TestCourt court;
    gameplay::Athlete& bench = *court.Match->Team(TeamSide::Near).BenchedAthlete();
    AthletePresenter& drawn = court.Of(bench.Id(), TeamSide::Near);
    // The two places are 6 cm apart and on either side of the limit, so readiness must change
    // between x = 4.9 and 4.96.
    for (const auto& [x, ready] : {std::pair(4.9f, false), std::pair(4.96f, true)}) {
        bench.SnapTo({x, 0.0f, -2.0f});
        court.Sync();
        EXPECT_EQ(drawn.CourtPresentationReady(), ready) << x;
    }
}

TEST(AthletePresenter, ABodyThatVanishedIsFoundAndBroughtBack) {
    TestCourt court;
    AthletePresenter& drawn = *court.Athletes[1];
    // True only if the loss was noticed and then repaired. The body is whole again afterwards, so
    // the next kind of loss starts from a drawn athlete.
    const auto lost = [&](auto&& lose) {
        lose();
        const bool missing = !drawn.DrawnOnCourt();
        drawn.RecoverPresentation();
        return missing && drawn.DrawnOnCourt();
    };
    EXPECT_TRUE(drawn.DrawnOnCourt());
    EXPECT_TRUE(lost([&] { drawn.Owner().SetActive(false); }));
    EXPECT_TRUE(lost([&] { drawn.Skeleton()->Renderer().ForcedOff = true; }));
    // Only the drawn body is moved. The athlete in the match stays where he was, and the distance
    // between them counts as a loss.
    EXPECT_TRUE(lost([&] { drawn.Owner().SetPosition({0.0f, 0.0f, 8.0f}); }));
}

} // namespace
} // namespace presentation
