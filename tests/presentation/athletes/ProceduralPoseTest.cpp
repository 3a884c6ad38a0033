/*
 * Plays a match on a test court and watches the drawn athletes, once as simple figures and once as
 * modelled bodies. One test compares hands with the ball at each touch, the other limits how far
 * joints move between frames. Touches are noted when the match reports them, but judged only when
 * the picture has reached their time.
 */
#include "presentation/athletes/figure/ProceduralPose.h"

#include <gtest/gtest.h>

#include <map>

#include "tests/presentation/athletes/TestCourt.h"

namespace presentation {
namespace {

using gameplay::ContactKind;

// A touch that waits to be drawn; At is in match time, and By is the first athlete who took part.
struct Touch {
    float At;
    ContactKind Kind;
    Vec3 Ball;
    AthletePresenter* By;
};

/// Notes every touch with the hands.
struct TouchList : gameplay::IMatchEventSink {
    explicit TouchList(TestCourt& court) : Court(court), Listening(court.Match->Events().AddListener(*this)) {}

    void Publish(const gameplay::MatchEventPtr& event) override {
        const auto* contact = gameplay::As<gameplay::ContactResolvedEvent>(event);
        // Contacts with the body say nothing about the hands, so they are left out.
        if (!contact || contact->IsBodyContact) return;
        const gameplay::ContactRecord& record = contact->Record;
        const auto& flight = Court.Match->Ball().Plan();
        // The outgoing flight tells best when the ball was touched; without one, the time of the
        // event has to do.
        Waiting.push_back({flight ? flight->StartSimTime() : event->SimTime, record.Kind, record.Position,
                           &Court.Of(record.Participants.front(), record.Team)});
    }

    TestCourt& Court;
    base::Subscription Listening;
    std::vector<Touch> Waiting;
};

/// From the ball's centre to the nearest wrist or fingertips.
float DistanceFromHands(const AthletePresenter& athlete, Vec3 ball) {
    using enum engine::HumanBone;
    float nearest = 100.0f;
    for (const DrawnJoint part :
         {DrawnJoint{7, LeftHand}, DrawnJoint{8, LeftMiddle3}, DrawnJoint{14, RightHand}, DrawnJoint{15, RightMiddle3}})
        nearest = std::min(nearest, Vec3::Distance(part.Of(athlete).Position(), ball));
    return nearest;
}

/// The simple figure, and the modelled body.
class BothBodies : public testing::TestWithParam<bool> {
protected:
    TestCourt Court{5, GetParam()};
};

TEST_P(BothBodies, HandsAreAtTheBallWhenItIsTouched) {
    TouchList touches(Court);
    std::map<ContactKind, int> seen;
    for (int frame = 0; frame < 60 * 90; ++frame) {
        Court.Frame(1.0f / 60.0f);
        std::erase_if(touches.Waiting, [&](const Touch& touch) {
            // The match runs ahead of what is drawn. Until presentation time reaches the touch,
            // the hands aren't there yet, so it stays in the list.
            if (Court.Match->Clock().PresentationTime() < touch.At) return false;
            ++seen[touch.Kind];
            // A ball that is dug in a dive may be barely reached.
            EXPECT_LT(DistanceFromHands(*touch.By, touch.Ball), touch.Kind == ContactKind::Dig ? 0.5f : 0.3f)
                << "kind " << static_cast<int>(touch.Kind) << " at " << touch.At;
            // Judged once, in the first frame that reaches it, and then removed.
            return true;
        });
    }
    for (const auto kind : {ContactKind::Serve, ContactKind::Receive, ContactKind::Dig, ContactKind::Set,
                            ContactKind::Attack, ContactKind::Block})
        EXPECT_GT(seen[kind], 0) << static_cast<int>(kind);
}

TEST_P(BothBodies, OneMotionPassesIntoTheNext) {
    using enum engine::HumanBone;
    // How far joints move in a frame at most, seen from the body whichever way it turns.
    struct Part {
        DrawnJoint Joint;
        // A limit per frame: at 60 frames a second, 0.45 allows 27 units a second.
        float Most;
    };
    const std::array parts{Part{{0, Hips}, 0.12f},           Part{{6, LeftLowerArm}, 0.42f},
                           Part{{8, LeftMiddle3}, 0.45f},    Part{{11, LeftFoot}, 0.4f},
                           Part{{13, RightLowerArm}, 0.42f}, Part{{15, RightMiddle3}, 0.45f},
                           Part{{18, RightFoot}, 0.4f}};
    std::map<const AthletePresenter*, std::array<Vec3, parts.size()>> before;
    for (int frame = 0; frame < 60 * 40; ++frame) {
        Court.Frame(1.0f / 60.0f);
        for (const AthletePresenter* athlete : Court.Athletes) {
            // Must be asked before the map is indexed below, which creates the entry; otherwise
            // the first frame would be compared with zeros.
            const bool known = before.contains(athlete);
            for (std::size_t i = 0; i < parts.size(); ++i) {
                const engine::Node& joint = parts[i].Joint.Of(*athlete);
                // Taken in the space of the rig, so that running and turning don't count as
                // movement of the joint.
                const Vec3 now = RigOf(*athlete).ToLocal(joint.Position());
                Vec3& last = before[athlete][i];
                if (known) {
                    EXPECT_LT(Vec3::Distance(now, last), parts[i].Most)
                        << joint.Name << ' ' << athlete->PresentationState();
                }
                last = now;
            }
        }
    }
}

INSTANTIATE_TEST_SUITE_P(ProceduralPose, BothBodies, testing::Bool(),
                         [](const auto& info) { return info.param ? "Modelled" : "Simple"; });

} // namespace
} // namespace presentation
