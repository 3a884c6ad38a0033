#include "presentation/body/ServePresentation.h"

#include <algorithm>
#include <cstdint>
#include <optional>

#include "presentation/body/AthleteShotMotion.h"

namespace presentation {

using engine::Quaternion;
using engine::Vec3;
using gameplay::AthleteActionProfile;
using gameplay::MatchPhase;
using gameplay::MatchSimulation;
using gameplay::TeamSide;
using Kind = gameplay::AthleteActionKind;

namespace {

constexpr float HeldHeight = 1.2f;
/// Seconds in which a toss leaves the place where the ball was last seen in the hand.
constexpr float JumpBirthBlend = 0.2f;
/// From a hand to the middle of the ball on it.
constexpr Vec3 OnHand{0.0f, 0.16f, 0.0f};

Vec3 Thrown(Vec3 from, Vec3 to, float flight, float share) {
    return Vec3::Lerp(from, to, share) + engine::Up * (ServePresentation::TossBump(flight) * share * (1.0f - share));
}

/// One action of one server.
struct ServeTurn {
    std::int64_t Action;
    std::int32_t Segment;
    std::int32_t Rally;
    gameplay::AthleteId Server;
    TeamSide Side;

    bool operator==(const ServeTurn&) const = default;
};

/// The ball in the hand of a server who has not begun yet.
struct PreparedBall {
    /// From his feet.
    Vec3 Offset;
    std::int32_t Segment;
    std::int32_t Rally;
    gameplay::AthleteId Server;
    TeamSide Side;
    float SimTime;

    bool IsBefore(const ServeTurn& turn) const {
        return Segment == turn.Segment && Rally == turn.Rally && Server == turn.Server && Side == turn.Side;
    }
};

/// A toss as it is drawn. Times are those of the server's action.
struct Toss {
    Vec3 From;
    Vec3 To;
    float Release;
    float Contact;
    /// Added to the way at `Birth`, and then less and less.
    Vec3 Residual;
    float Birth;

    Vec3 At(float elapsed, Vec3 contact) const {
        const float fade = 1.0f - engine::Smoothstep((elapsed - Birth) / JumpBirthBlend);
        return Thrown(From, contact, Contact - Release, base::Share(elapsed, Release, Contact)) + Residual * fade;
    }
};

/// A jump server's ball, as it was last drawn on his hand.
struct HeldBall {
    ServeTurn Of;
    Vec3 At;
};

struct JumpRelease {
    ServeTurn Of;
    Vec3 From;
    Vec3 BirthResidual;
};

/// What is remembered of a match from one frame to the next.
struct Binding {
    bool IsBound = false;
    Vec3 Hand;
    Vec3 ReleaseHand;
    std::optional<PreparedBall> Prepared;
    std::optional<HeldBall> BeforeRelease;
    std::optional<JumpRelease> Released;
    std::optional<Toss> LastToss;
};

const gameplay::Athlete& Server(const MatchSimulation& match) {
    const gameplay::TeamState& team = match.Team(match.Rules().ServingTeam());
    return team.Get(team.Lineup().ServerId());
}

/// A server who has the ball, at the moment that is drawn.
class HeldServe {
public:
    HeldServe(const MatchSimulation& match, Binding& binding, float lag)
        : _match(match),
          _binding(binding),
          _server(Server(match)),
          _action(_server.Action()),
          _isJump(_action.IsProtected() && _action.Kind() == Kind::JumpServe),
          _isServing(_isJump || (_action.IsProtected() && _action.Kind() == Kind::Serve)),
          _profile(gameplay::AthleteActionProfiles::Get(_isJump ? Kind::JumpServe : Kind::Serve)),
          _release(_isJump ? _profile.Contact - ServePresentation::JumpTossFlight : _profile.TossRelease),
          _birth(_profile.Contact - match.JumpServeToss()),
          _elapsed(std::max(_action.Elapsed - lag, 0.0f)) {}

    Vec3 Ball() {
        if (!_isJump) _binding.Released.reset();
        if (!_binding.IsBound) GuessHands();
        if (!_isServing) {
            Prepare();
        } else if (_isJump ? _elapsed >= _release : _elapsed > _release) {
            return Tossed();
        } else if (_isJump) {
            _binding.Released.reset();
            _binding.BeforeRelease = {ThisTurn(), _binding.Hand + OnHand};
        }
        return _binding.Hand + OnHand;
    }

private:
    ServeTurn ThisTurn() const {
        return {_action.Identity, _action.SegmentId, _match.Rules().RallyId(), _server.Id(), _server.Side()};
    }

    /// From the keyed motion, when nobody has drawn the server.
    void GuessHands() {
        const Quaternion facing = Quaternion::AngleAxis(_server.Side() == TeamSide::Near ? 0.0f : 180.0f, engine::Up);
        const auto sample = [&](float elapsed, Vec3 root) {
            const Vec3 contact = facing.Inverse() * (_server.ServeContactPoint() - root);
            return AthleteShotMotion::Sample(_profile, elapsed, contact, 0.0f, {});
        };
        const Vec3 root = _server.Position();
        const AthleteShotMotion::Frame now = sample(_isServing ? _elapsed : 0.0f, root);
        const float handOver = _isJump ? ServePresentation::JumpHandOver(_match, _profile, _elapsed) : 0.0f;
        _binding.Hand = root + facing * Vec3::Lerp(now.LeftHand, now.RightHand, handOver);

        const Vec3 releaseRoot = _isJump ? _server.ServeRootAt(_release) : root;
        const AthleteShotMotion::Frame release = sample(_release, releaseRoot);
        _binding.ReleaseHand = releaseRoot + facing * (_isJump ? release.RightHand : release.LeftHand);
    }

    void Prepare() {
        _binding.Prepared = {_binding.Hand + OnHand - _server.Position(),
                             _match.Ball().CurrentSegmentId(),
                             _match.Rules().RallyId(),
                             _server.Id(),
                             _server.Side(),
                             _match.Clock().SimTime()};
    }

    Vec3 Tossed() {
        if (_isJump && !(_binding.Released && _binding.Released->Of == ThisTurn())) LetGo();
        const Vec3 from = _isJump ? _binding.Released->From : _binding.ReleaseHand + OnHand;
        const Vec3 residual = _isJump ? _binding.Released->BirthResidual : Vec3::Zero;
        const Toss& toss = _binding.LastToss.emplace(
            Toss{from, _server.ServeContactPoint(), _release, _profile.Contact, residual, _birth});
        return toss.At(_elapsed, toss.To);
    }

    /// Fixes the start of a jump serve's toss.
    void LetGo() {
        const ServeTurn turn = ThisTurn();
        const std::optional<PreparedBall> prepared = std::exchange(_binding.Prepared, std::nullopt);
        if (const auto& held = _binding.BeforeRelease; held && held->Of == turn) {
            // The hand that is drawn comes only near the place that the keyed motion has for it.
            _binding.Released = {turn, held->At, {}};
            return;
        }
        _binding.Released = {turn, _binding.ReleaseHand + OnHand, {}};
        const float begun = _match.Clock().SimTime() - (_action.Elapsed - _birth);
        if (!prepared || !prepared->IsBefore(turn) || prepared->SimTime > begun + 0.001f) return;

        // The frame was so long that the ball was never seen on its way to the releasing hand. It leaves from where it
        // was last seen, and joins the toss on the way up.
        const float share = base::Share(_birth, _release, _profile.Contact);
        const Vec3 seen = _server.ServeHoldPosition() + prepared->Offset;
        _binding.Released->BirthResidual = (seen - _binding.Released->From) * (1.0f - share);
    }

    const MatchSimulation& _match;
    Binding& _binding;
    const gameplay::Athlete& _server;
    const gameplay::AthleteAction& _action;
    bool _isJump;
    bool _isServing;
    const AthleteActionProfile& _profile;
    // Seconds of the action.
    float _release;
    /// When the match began a jump serve's action.
    float _birth;
    float _elapsed;
};

} // namespace

bool ServePresentation::IsHolding(const MatchSimulation& match) {
    const MatchPhase phase = match.Phase();
    if (match.Ball().InFlight() ||
        (phase != MatchPhase::PreServe && phase != MatchPhase::ServeAim && phase != MatchPhase::IdlePause) ||
        !match.Team(match.Rules().ServingTeam()).Lineup().HasServer())
        return false;
    const Vec3 hold = Server(match).ServeHoldPosition().WithY(HeldHeight);
    return Vec3::Distance(match.Ball().HeldPosition(), hold) < 0.001f;
}

void ServePresentation::Bind(const MatchSimulation& match, Vec3 hand, Vec3 releaseHand) {
    Binding& binding = match.Companions().Get<Binding>();
    binding.Hand = hand;
    binding.ReleaseHand = releaseHand;
    binding.IsBound = true;
}

float ServePresentation::JumpHandOver(const MatchSimulation& match, const AthleteActionProfile& jump,
                                      float actionElapsed) {
    return engine::Smoothstep(
        base::Share(actionElapsed, jump.Contact - match.JumpServeToss(), jump.Contact - JumpTossFlight));
}

Vec3 ServePresentation::BallPosition(const MatchSimulation& match, float simTime, float lag) {
    if (IsHolding(match)) return HeldServe(match, match.Companions().Get<Binding>(), lag).Ball();

    const gameplay::BallSimulation& ball = match.Ball();
    if (auto* const binding = match.Companions().Find<Binding>()) {
        binding->IsBound = false;
        binding->Prepared.reset();
        binding->Released.reset();
        // The picture has not come to the strike yet.
        const gameplay::BallFlightPlan* const plan = ball.Plan().get();
        const bool isServe = plan && plan->ShotKind() == gameplay::ContactKind::Serve && !ball.PreviousPlan();
        if (binding->LastToss && isServe && simTime < plan->StartSimTime()) {
            const float untilContact = plan->StartSimTime() - simTime;
            return binding->LastToss->At(binding->LastToss->Contact - untilContact, plan->StartPosition());
        }
        binding->LastToss.reset();
    }
    return ball.PresentationPositionAt(simTime);
}

void ServePresentation::Forget(const MatchSimulation& match) { match.Companions().End<Binding>(); }

} // namespace presentation
