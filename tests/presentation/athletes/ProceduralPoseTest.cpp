#include "presentation/athletes/figure/ProceduralPose.h"

#include <gtest/gtest.h>

#include <map>

#include "presentation/athletes/figure/AthleteSkeleton.h"
#include "tests/presentation/athletes/TestCourt.h"

namespace presentation {
namespace {

using gameplay::ContactKind;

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
        if (!contact || contact->IsBodyContact) return;
        const gameplay::ContactRecord& record = contact->Record;
        const auto& flight = Court.Match->Ball().Plan();
        Waiting.push_back({flight ? flight->StartSimTime() : event->SimTime, record.Kind, record.Position,
                           &Court.Of(record.Participants.front(), record.Team)});
    }

    TestCourt& Court;
    base::Subscription Listening;
    std::vector<Touch> Waiting;
};

/// From the ball's centre to the nearest wrist or fingertips.
float DistanceFromHands(const AthleteSkeleton& body, Vec3 ball) {
    float nearest = 100.0f;
    for (const engine::Node* hand : {&body.LeftContact(), &body.RightContact()})
        for (const engine::Node* part : {hand, static_cast<const engine::Node*>(hand->Parent())})
            nearest = std::min(nearest, Vec3::Distance(part->Position(), ball));
    return nearest;
}

TEST(ProceduralPose, HandsAreAtTheBallWhenItIsTouched) {
    TestCourt court;
    TouchList touches(court);
    std::map<ContactKind, int> seen;
    for (int frame = 0; frame < 60 * 90; ++frame) {
        court.Frame(1.0f / 60.0f);
        std::erase_if(touches.Waiting, [&](const Touch& touch) {
            if (court.Match->Clock().PresentationTime() < touch.At) return false;
            ++seen[touch.Kind];
            // A ball that is dug in a dive may be barely reached.
            EXPECT_LT(DistanceFromHands(*touch.By->Skeleton(), touch.Ball),
                      touch.Kind == ContactKind::Dig ? 0.5f : 0.3f)
                << "kind " << static_cast<int>(touch.Kind) << " at " << touch.At;
            return true;
        });
    }
    for (const auto kind : {ContactKind::Serve, ContactKind::Receive, ContactKind::Dig, ContactKind::Set,
                            ContactKind::Attack, ContactKind::Block})
        EXPECT_GT(seen[kind], 0) << static_cast<int>(kind);
}

TEST(ProceduralPose, OneMotionPassesIntoTheNext) {
    TestCourt court;
    // Bones, and how far they move in a frame at most, seen from the body whichever way it turns.
    struct Part {
        std::size_t Bone;
        float Most;
    };
    constexpr std::array Parts{Part{0, 0.12f},  Part{6, 0.42f}, Part{8, 0.4f}, Part{11, 0.4f},
                               Part{13, 0.42f}, Part{15, 0.4f}, Part{18, 0.4f}};
    std::map<const AthletePresenter*, std::array<Vec3, Parts.size()>> before;
    for (int frame = 0; frame < 60 * 40; ++frame) {
        court.Frame(1.0f / 60.0f);
        for (const AthletePresenter* athlete : court.Athletes) {
            const AthleteSkeleton& body = *athlete->Skeleton();
            const engine::Node& rig = *body.Renderer().Owner().Parent()->Parent();
            const bool known = before.contains(athlete);
            for (std::size_t i = 0; i < Parts.size(); ++i) {
                const engine::Node& bone = *body.Bones()[Parts[i].Bone];
                const Vec3 now = rig.ToLocal(bone.Position());
                Vec3& last = before[athlete][i];
                if (known) {
                    EXPECT_LT(Vec3::Distance(now, last), Parts[i].Most)
                        << bone.Name << ' ' << athlete->PresentationState();
                }
                last = now;
            }
        }
    }
}

} // namespace
} // namespace presentation
