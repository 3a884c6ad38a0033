/*
 * Cuts the last stroke of a rally out of the recording and finds a camera for it. SegmentOf sets
 * the beginning by the kind of stroke, any combination and what a save has already shown, and the
 * end by the landing or a fall. Prepare refuses what is too short and passes the segment's places
 * on to the choice of the shot. The segment only points to the recording, which therefore has to
 * outlive it and stay unchanged while it plays.
 */
#include "presentation/ball_and_cameras/replays/PointFinish.h"

#include <cmath>

#include "gameplay/core/Contact.h"
#include "presentation/ball_and_cameras/replays/ReplayCast.h"
#include "presentation/ball_and_cameras/replays/ReplaySchedule.h"

using engine::Vec3;

namespace presentation {
namespace {

// Recorded seconds before a stroke.
constexpr float StrokeLead = 1.0f;
constexpr float ServeLead = 0.35f;
constexpr float CombinationRunUp = 0.7f;
constexpr float LeadAfterSave = 0.35f;
// Recorded seconds after it: when the ball is not seen to land, after a landing, and after a fall.
constexpr float Tail = 1.35f;
constexpr float LandingHold = 0.9f;
constexpr float FallHold = 1.9f;
constexpr float ShortestSegment = 0.6f;

/// So low, a ball that was not planned to land has landed.
constexpr float OnTheFloor = 0.35f;
constexpr float NearTheNet = 0.35f;

// Tries the planned flight first, then the recorded frames. If neither shows a landing,
// `LandingAt` stays empty and the last recorded place of the ball stands in. Needs at least one
// frame.
void FindLanding(ReplaySegment& segment, const gameplay::BallFlightPlan* flight) {
    const Take& take = *segment.Source;
    segment.Landing = take.BallAt(take.Count() - 1);
    if (const auto landing = ReplayLanding::Of(flight, segment.ContactAt, take.LastTime())) {
        segment.LandingAt = landing->At;
        segment.Landing = landing->Where;
        return;
    }
    for (int frame = take.FirstFrom(segment.ContactAt); frame < take.Count(); ++frame) {
        // The frame of the stroke itself does not count, or a ball played close to the floor would
        // pass for landed.
        if (take.TimeAt(frame) <= segment.ContactAt || take.BallAt(frame).Y >= OnTheFloor) continue;
        segment.LandingAt = take.TimeAt(frame);
        segment.Landing = take.BallAt(frame);
        return;
    }
}

/// Where the ball passed the net after the stroke, or the stroke itself.
Vec3 NetPoint(const ReplaySegment& segment) {
    // The net stands at Z = 0, and the first frame within 0.35 m of it on either side is taken.
    const Take& take = *segment.Source;
    for (int frame = take.FirstFrom(segment.ContactAt); frame < take.Count(); ++frame)
        if (std::abs(take.BallAt(frame).Z) < NearTheNet) return take.BallAt(frame);
    return segment.Contact;
}

ReplaySegment SegmentOf(const PlannedReplay& plan, const Take& ring, const ReplayCast& cast,
                        std::optional<float> shownUntil) {
    // The plan must have a finishing contact.
    const gameplay::ContactRecord& stroke = *plan.Finish.Contact;
    const bool isServe = stroke.Kind == gameplay::ContactKind::Serve;
    ReplaySegment segment;
    segment.Source = &ring;
    segment.Contact = stroke.Position;
    segment.ContactAt = plan.Finish.At;
    segment.Combination = plan.Finish.Combination;
    segment.Lead = isServe ? ServeLead : StrokeLead;
    // Goes back to 0.7 seconds before the set, but never shortens the usual lead. A set 1.2
    // seconds before the stroke gives a lead of 1.9.
    if (segment.Combination)
        segment.Lead = std::max(segment.Lead, segment.ContactAt - segment.Combination->SetAt + CombinationRunUp);
    segment.First = std::max(ring.FirstTime(), segment.ContactAt - segment.Lead);
    // Does not repeat what the save showed, yet leaves 0.35 seconds before the stroke. For a
    // stroke at 20, a save shown until 19.5 lets the finish begin there; one shown until 19.9 lets
    // it begin at 19.65.
    if (shownUntil && segment.First < *shownUntil)
        segment.First = std::min(*shownUntil, segment.ContactAt - LeadAfterSave);

    FindLanding(segment, plan.LastFlight.get());
    segment.End = segment.LandingAt ? *segment.LandingAt + LandingHold : segment.ContactAt + Tail;
    // A fall from before the first frame is left out. Otherwise it can only lengthen the segment:
    // a landing at 20.8 ends it at 21.7, a fall at 20.6 moves that to 22.5.
    if (plan.KnockedDown && segment.First <= plan.KnockedDown->At) {
        segment.KnockedDown = plan.KnockedDown;
        segment.End = std::max(segment.End, plan.KnockedDown->At + FallHold);
    }
    // Last, because the holds above may reach past the recording.
    segment.End = std::min(segment.End, ring.LastTime());

    if (!isServe) segment.Hitter = cast.Athlete(stroke.Team, stroke.PrimaryAthlete());
    if (segment.Combination && segment.Combination->Decoy)
        segment.Decoy = cast.Athlete(segment.Combination->Side, *segment.Combination->Decoy);
    return segment;
}

} // namespace

std::optional<PointFinish> PointFinish::Prepare(const PlannedReplay& plan, const Take& recording,
                                                const ReplayCast& cast, int number, std::optional<float> shownUntil) {
    if (recording.Count() < 2) return std::nullopt;
    const ReplaySegment segment = SegmentOf(plan, recording, cast, shownUntil);
    // The second test catches a recording that began only after the stroke.
    if (recording.LastTime() - segment.First < ShortestSegment || segment.ContactAt < segment.First)
        return std::nullopt;
    return PointFinish{segment, ReplayShot::OfFinish(segment, cast, plan.OnCourt,
                                                     {.Reason = plan.Reason,
                                                      .Contact = segment.Contact,
                                                      .Hitter = plan.Finish.Contact->Team,
                                                      .Landing = segment.Landing,
                                                      .NetPoint = NetPoint(segment),
                                                      .Replay = number,
                                                      .Combination = segment.Combination.has_value()})};
}

} // namespace presentation
