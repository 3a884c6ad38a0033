/*
 * Turns the course of the match into what the referee and the two coaches show. Publish notes the
 * last rally and the last serve with their times; from these and the present time FollowMatch
 * derives the signal, the clip and the celebrating team, and the figures are then posed from what
 * it stored. Nothing counts down, so a pose depends on how long ago an event was and not on how
 * many frames were drawn. Meanwhile BringBodies exchanges boxes for modelled bodies, one figure at
 * a time.
 */
#include "presentation/athletes/courtside/CourtsidePresenter.h"

#include <algorithm>

#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "gameplay/tactics/Formations.h"
#include "presentation/athletes/AthletePresenter.h"
#include "presentation/device/AndroidFrameRateStep.h"
#include "presentation/device/FrameMarks.h"
#include "presentation/device/GraphicsTier.h"
#include "presentation/device/PresentationResources.h"
#include "presentation/venues/court/BoxRow.h"

namespace presentation {

using engine::Color;
using engine::Node;
using engine::Vec3;
using gameplay::RallyEndReason;
using gameplay::TeamSide;

namespace {

// Seconds after the end of a rally for which its reason is shown and the coaches react.
constexpr float PointShown = 2.5f;
/// The arm towards the scorer comes first.
constexpr float ScorerShown = 0.45f;
// Less than PointShown, so at the end of a match this signal cuts the reason short.
constexpr float MatchOverFrom = 2.0f;
constexpr float ServeShown = 0.9f;
/// The clip of the permission to serve is played so much faster.
constexpr float ServeClipSpeed = 1.25f;
/// The clip of who serves next ends by then, for the one that tells why.
constexpr float TeamClipShown = 1.5f;
/// The two coaches do not move as one.
constexpr float FarCoachAhead = 0.35f;

// The upper face of the platform box: its centre at 1.4 plus half its height of 0.12.
constexpr Vec3 StandTop{0.0f, 1.46f, 0.0f};

const char* ClipOf(RefereeSignal reason) {
    switch (reason) {
        case RefereeSignal::Net:
            return "Referee_Net_Touched_by_Player";
        case RefereeSignal::Touch:
            return "Referee_Ball_Touched";
        case RefereeSignal::Out:
            return "Referee_Ball_Out";
        default:
            return "Referee_Ball_In";
    }
}

} // namespace

// Exists just while the presenter is constructed. The figures take shared pointers to the paints,
// so the materials outlast it.
struct CourtsidePresenter::Wardrobe {
    using Paint = std::shared_ptr<engine::Material>;
    Paint Skin, Dark, Light, Blue, Gray, NearJacket, FarJacket;

    Wardrobe(Node& courtside, std::optional<Color> nearKit, std::optional<Color> farKit) {
        const auto paint = [&](const Color& color) {
            return PresentationResources::For(courtside).Own(CourtMaterials::MakeMaterial(color));
        };
        Skin = paint({0.78f, 0.55f, 0.38f});
        Dark = paint({0.13f, 0.17f, 0.23f});
        Light = paint({0.94f, 0.94f, 0.88f});
        Blue = paint({0.18f, 0.43f, 0.83f});
        Gray = paint({0.42f, 0.49f, 0.57f});
        // Without a kit the near jacket shares the paint of the stand's platform; the far jacket
        // has a paint of its own in either case.
        NearJacket = nearKit ? paint(*nearKit) : Blue;
        FarJacket = paint(farKit.value_or(Color{0.95f, 0.43f, 0.16f}));
    }

    Node& BuildStand(Node& courtside) const {
        Node& stand = Node::Create("RefereeStand", &courtside);
        stand.SetLocalPosition(RefereeStand);
        constexpr float Bounce = 0.5f;
        const Vec3 otherLeg{0.68f, 0.0f, 0.0f};
        BoxRow::Build(stand,
                      {
                          {"Platform", {0.0f, 1.4f, 0.0f}, {0.85f, 0.12f, 1.0f}, Blue, Bounce},
                          {"Leg", {-0.34f, 0.7f, -0.4f}, {0.07f, 1.4f, 0.07f}, Gray, Bounce, 2, otherLeg},
                          {"Leg", {-0.34f, 0.7f, 0.4f}, {0.07f, 1.4f, 0.07f}, Gray, Bounce, 2, otherLeg},
                          {"Step", {-0.42f, 0.28f, 0.0f}, {0.08f, 0.05f, 0.7f}, Light, Bounce, 4, {0.0f, 0.28f, 0.0f}},
                      });
        return stand;
    }
};

CourtsidePresenter& CourtsidePresenter::Create(Node& hall, gameplay::MatchSimulation& match,
                                               std::optional<Color> nearKit, std::optional<Color> farKit) {
    Node& courtside = Node::Create("Courtside", &hall);
    auto& presenter = courtside.Add<CourtsidePresenter>(courtside, match, nearKit, farKit);
    // Gives the boxes a pose at once, without waiting for the first Sync, which does nothing
    // during a pause.
    presenter.PoseAnew();
    return presenter;
}

// The temporary wardrobe lives until the other constructor has finished, so that one may use it by
// reference. The kits are settled here as plain colours because BringBodies needs them some frames
// later.
CourtsidePresenter::CourtsidePresenter(Node& courtside, gameplay::MatchSimulation& match, std::optional<Color> nearKit,
                                       std::optional<Color> farKit)
    : CourtsidePresenter(courtside, match, Wardrobe(courtside, nearKit, farKit),
                         nearKit.value_or(AthletePresenter::DefaultKit(TeamSide::Near)),
                         farKit.value_or(AthletePresenter::DefaultKit(TeamSide::Far))) {}

CourtsidePresenter::CourtsidePresenter(Node& courtside, gameplay::MatchSimulation& match, const Wardrobe& in,
                                       Color nearKit, Color farKit)
    : _match(match),
      _stand(in.BuildStand(courtside)),
      _referee(courtside, "Referee", RefereeStand + StandTop, 90.0f, {in.Light, in.Dark, in.Skin}),
      _near(courtside, "NearCoach", gameplay::Formations::CoachPosition(TeamSide::Near), -90.0f,
            {in.NearJacket, in.Dark, in.Skin}),
      _far(courtside, "FarCoach", gameplay::Formations::CoachPosition(TeamSide::Far), -90.0f,
           {in.FarJacket, in.Dark, in.Skin}),
      _nearKit(nearKit),
      _farKit(farKit) {}

void CourtsidePresenter::OnCreated() {
    _listening = _match.Events().AddListener(*this);
    Run(BringBodies());
}

// Spreads the work: the near coach comes after one frame, the far coach after two, the referee
// after three. The lambda and the library are locals of the routine and so survive its yields.
engine::Routine CourtsidePresenter::BringBodies() {
    using Staff = CourtsideBody::Staff;
    co_yield engine::NextFrame;
    const auto library = ImportedAthleteLibrary::Load();
    const auto dress = [&](CourtsideFigure& figure, const CourtsideBody::Looks& looks) {
        const auto timing = FrameMarks::Measure("match-courtside-body");
        figure.UseAthleteBody(library, looks);
        PoseAnew();
    };
    dress(_near, {.Shirt = _nearKit, .Appearance = 3});
    co_yield engine::NextFrame;
    dress(_far, {.Shirt = _farKit, .Appearance = 8, .StandsRelaxed = true});
    co_yield engine::NextFrame;
    _clips = CourtsideClips::Load();
    // Without a list of clips the referee stays a figure of boxes, which can show the signals by
    // RefereePose.
    if (_clips) dress(_referee, {.Shirt = Color::White, .Appearance = 5, .Role = Staff::Referee});
}

RefereeSignal CourtsidePresenter::SignalFor(RallyEndReason reason) {
    switch (reason) {
        case RallyEndReason::ServeIntoNet:
        case RallyEndReason::AttackIntoNet:
            return RefereeSignal::Net;
        case RallyEndReason::ServeOut:
        case RallyEndReason::ServeAntenna:
        case RallyEndReason::AttackOut:
        case RallyEndReason::AttackAntenna:
            return RefereeSignal::Out;
        case RallyEndReason::TouchOut:
            return RefereeSignal::Touch;
        default:
            return RefereeSignal::In;
    }
}

// A rally reported twice is ignored the second time; otherwise its signals would start again. A
// serve clears the result, which ends the showing of the point, but leaves _lastRally for that
// check and for the coaches' pacing.
void CourtsidePresenter::Publish(const gameplay::MatchEventPtr& event) {
    if (const auto* ended = gameplay::As<gameplay::RallyEndedEvent>(event)) {
        if (ended->Result.RallyId == _lastRally) return;
        _result = ended->Result;
        _lastRally = ended->Result.RallyId;
        _rallyAt = _match.Clock().SimTime();
    } else if (const auto* serve = gameplay::As<gameplay::ServePromptEvent>(event)) {
        _result.reset();
        _serveAt = _match.Clock().SimTime();
        _server = serve->Team;
    }
}

// After a rally: Point until 0.45 seconds, then the reason until 2.5, then nothing. If the match
// has ended, the reason gives way at 2.0 to MatchOver, which lasts as long as the result is kept.
// That test has to stand before the one for PointShown, or MatchOver would come half a second
// late.
RefereeSignal CourtsidePresenter::SignalAt(float simTime) const {
    const float sinceServe = simTime - _serveAt;
    if (_result) {
        const float since = simTime - _rallyAt;
        if (since < ScorerShown) return RefereeSignal::Point;
        if (since >= MatchOverFrom && _result->MatchEnded) return RefereeSignal::MatchOver;
        if (since < PointShown) return SignalFor(_result->Reason);
    }
    // The first value of _serveAt, -100, keeps a match that starts at 0 from opening with a serve
    // signal.
    return sinceServe >= 0.0f && sinceServe < ServeShown ? RefereeSignal::Serve : RefereeSignal::Idle;
}

/// The serve's clip goes on until it is over; a point's clips are first who serves next, then why.
CourtsidePresenter::Official CourtsidePresenter::OfficialAt(float simTime) const {
    // An empty result leaves a modelled referee to the watching clip, which SyncReferee passes
    // along.
    if (!_clips) return {};
    const float sinceServe = simTime - _serveAt, sinceRally = simTime - _rallyAt;
    const bool showsPoint = _result && sinceRally < PointShown;
    // The clip may outlast the Serve signal: at 1.25 times the speed, one of 2 seconds runs for
    // 1.6, while the signal ends at 0.9. A point that is being shown takes precedence.
    if (!showsPoint && sinceServe >= 0.0f) {
        const Official serve{_clips->Find("Referee_Authorization_to_Serve", _server == TeamSide::Far),
                             sinceServe * ServeClipSpeed};
        if (serve.Clip && serve.Age < serve.Clip->Length()) return serve;
    }
    // Reads the signal that FollowMatch has just stored. The age is counted from the moment
    // MatchOver begins, so the clip starts at its first frame.
    if (_signal == RefereeSignal::MatchOver) return {_clips->Find("Referee_End_of_Set"), sinceRally - MatchOverFrom};
    if (!showsPoint) return {};
    const bool left = _result->Scorer == TeamSide::Far;
    const auto team = _clips->Find("Referee_Team_to_Serve", left);
    // With a team clip of 2 seconds the cut is at 1.5, so 1.8 seconds after the rally the clip of
    // the reason is 0.3 seconds old. If the team clip is not there, the reason starts at once.
    const float teamShown = team ? std::min(team->Length(), TeamClipShown) : 0.0f;
    if (sinceRally < teamShown) return {team, sinceRally};
    return {_clips->Find(ClipOf(SignalFor(_result->Reason)), left), sinceRally - teamShown};
}

void CourtsidePresenter::FollowMatch(float simTime) {
    const bool showsPoint = _result && simTime - _rallyAt < PointShown;
    // The signal must be set before OfficialAt, which reads it.
    _signal = SignalAt(simTime);
    _official = OfficialAt(simTime);
    _celebrating = showsPoint ? std::optional(_result->Scorer) : std::nullopt;
}

// Unlike Sync it does not look at the pause, and it poses referee and coaches in the same frame.
void CourtsidePresenter::PoseAnew() {
    const float now = _match.Clock().SimTime();
    FollowMatch(now);
    SyncReferee(now, false);
    SyncCoaches(now, false);
}

void CourtsidePresenter::Sync(float simTime, bool reducedMotion) {
    // In a pause the figures keep their last pose.
    if (_match.Clock().IsPaused()) return;
    FollowMatch(simTime);

    // On weak devices an idle referee and the coaches take turns.
    const bool isHalfRate = GraphicsTier::SidelineHalfRateOn() && !AndroidFrameRateStep::Stepped();
    const bool isOdd = engine::Time::Frame() % 2 != 0;
    // At half rate the referee is posed on odd frames and the coaches on even ones, but a referee
    // with a signal or a clip is posed on each frame so that his gesture stays smooth. The state
    // itself was already brought up to date above.
    if (!isHalfRate || isOdd || _official.Clip || _signal != RefereeSignal::Idle) SyncReferee(simTime, reducedMotion);
    if (!isHalfRate || !isOdd) SyncCoaches(simTime, reducedMotion);
    if (!engine::Camera::Main()) return;
    // The ball's position is taken as local to the courtside node, while Watch expects a point of
    // the world.
    const Vec3 ball = Owner().ToWorld(_match.Ball().PositionAt(simTime));
    _near.Watch(ball);
    _far.Watch(ball);
}

void CourtsidePresenter::SyncReferee(float simTime, bool reducedMotion) {
    if (CourtsideBody* body = _referee.Body())
        return body->PlayOfficial(_official.Clip, _official.Age, _clips ? _clips->Find("Referee_Watching") : nullptr,
                                  simTime, reducedMotion);
    // Each signal is aged from its own event. When there is no result, Near merely fills the
    // argument, since Idle does not use it.
    const bool serves = _signal == RefereeSignal::Serve;
    const TeamSide scorer = _result ? _result->Scorer : TeamSide::Near;
    _referee.RefereePose(_signal, serves ? _server : scorer, simTime - (serves ? _serveAt : _rallyAt), reducedMotion);
}

void CourtsidePresenter::SyncCoaches(float simTime, bool reducedMotion) {
    const bool reacting = _celebrating.has_value();
    const bool between = _match.Phase() != gameplay::MatchPhase::InPlay && !reacting;
    // They do not go the same way.
    if (_near.Body()) _near.Body()->Pace(between, reacting, _lastRally, simTime, reducedMotion);
    if (_far.Body()) _far.Body()->Pace(between, reacting, _lastRally + 1, simTime, reducedMotion);
    _near.CoachPose(reacting, _celebrating == TeamSide::Near, simTime, reducedMotion);
    // The shift in time puts the two claps out of step: 13 * 0.35 is 4.55 radians, about 0.72 of a
    // clap.
    _far.CoachPose(reacting, _celebrating == TeamSide::Far, simTime + FarCoachAhead, reducedMotion);
}

} // namespace presentation
