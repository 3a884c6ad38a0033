/*
 * Connects one athlete to the plan his team shares. `Publish` turns match events into a plan or
 * changes it, and looks up the athlete's member in it; `Sample` moves the plan on to the drawn
 * time and reads that member's frame. The first athlete to receive an event does the work for the
 * team, and the others find it done. The static helpers give the timing and the directions that
 * the plan uses.
 */
#include "presentation/athletes/between_rallies/TeamInteractionMotion.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdlib>

#include "gameplay/core/DeterministicRandom.h"
#include "presentation/athletes/between_rallies/TeamInteractionPlan.h"
#include "presentation/athletes/motion/AthleteFacing.h"

using engine::Quaternion;
using engine::Vec3;
using gameplay::MatchPhase;

namespace presentation {
namespace {

/// m/s in the middle of a walk, which lasts this long at least.
constexpr float PeakSpeed = 2.4f;
// At 2.4 m/s peak speed, ways shorter than 1.28 m take this long.
constexpr float ShortestWalk = 0.8f;
constexpr std::int32_t Styles = 5;

/// Each team goes through the styles in an order of its own, which a match keeps.
std::int32_t DrawnStyle(std::uint64_t seed, gameplay::TeamSide side, std::int32_t rally) {
    std::array<std::int32_t, Styles> order{0, 1, 2, 3, 4};
    gameplay::DeterministicRandom random(static_cast<std::uint32_t>(seed >> 32) ^ static_cast<std::uint32_t>(seed) ^
                                         static_cast<std::uint32_t>(side));
    // Stops before index 0 and draws from 1 to `i`, so style 0 keeps the first place and only the
    // other four are shuffled. Rallies 0 and 5 therefore get style 0, while rally 7 gets
    // `order[2]`.
    for (std::size_t i = order.size() - 1; i > 1; --i) {
        const std::uint64_t other = 1 + random.NextUInt64() % i;
        std::swap(order[i], order[other]);
    }
    return order[static_cast<std::size_t>(std::abs(rally % Styles))];
}

} // namespace

/// What the athletes of one team have in common.
struct TeamInteractionMotion::Shared {
    // Compared by address to find the team's record.
    const gameplay::TeamState* Team;
    /// The end of the rally for which the plan was made.
    gameplay::MatchEventPtr Event;
    std::shared_ptr<TeamInteractionMotion::Plan> Plan;

    /// Lives as long as an athlete of the team is drawn, hence never longer than the team.
    static std::shared_ptr<Shared> Of(const gameplay::TeamState& team) {
        // Holds weak pointers, so the list keeps no record alive. Expired ones must go before the
        // search, which uses each locked pointer without asking whether it is null.
        static std::vector<std::weak_ptr<Shared>> teams;
        std::erase_if(teams, [](const std::weak_ptr<Shared>& entry) { return entry.expired(); });
        for (const std::weak_ptr<Shared>& entry : teams)
            if (auto shared = entry.lock(); shared->Team == &team) return shared;
        auto shared = std::make_shared<Shared>(Shared{&team, nullptr, nullptr});
        teams.push_back(shared);
        return shared;
    }
};

TeamInteractionMotion::TeamInteractionMotion() = default;
TeamInteractionMotion::~TeamInteractionMotion() = default;

void TeamInteractionMotion::Publish(const gameplay::MatchEventPtr& event, const gameplay::TeamState& team,
                                    const gameplay::Athlete& athlete, const Circumstances& circumstances) {
    if (gameplay::As<gameplay::ServePromptEvent>(event)) {
        Clear();
        return;
    }
    if (!_shared) _shared = Shared::Of(team);
    // Every athlete of the team may bring the same event. Only the first finds it new and builds
    // the plan; a second plan would tear the group apart.
    if (const auto* ended = gameplay::As<gameplay::RallyEndedEvent>(event); ended && event != _shared->Event) {
        const std::int32_t chosen = circumstances.ChosenStyle.value_or(-1);
        const std::int32_t style =
            chosen >= 0 && chosen < Styles ? chosen : DrawnStyle(circumstances.Seed, team.Side(), event->RallyId);
        _shared->Event = event;
        _shared->Plan = std::make_shared<Plan>(team, ended->Result.Scorer == team.Side(), style, circumstances.Budget,
                                               circumstances.Beat);
        if (ended->Result.MatchEnded) _shared->Plan->CheerOn();
    }
    const auto* rotated = gameplay::As<gameplay::RotationChangedEvent>(event);
    if (rotated && rotated->Team == team.Side()) {
        // A rotation may come when no plan exists. This one has no winners, so nobody gathers.
        if (!_shared->Plan) _shared->Plan = std::make_shared<Plan>(team, false, 0, circumstances.Budget, std::nullopt);
        _shared->Plan->Rotation(std::static_pointer_cast<const gameplay::RotationChangedEvent>(event));
        if (circumstances.NextServer) _shared->Plan->ExcludeServer(*circumstances.NextServer);
    }
    _plan = _shared->Plan;
    _member = _plan ? _plan->Find(athlete.Id()) : nullptr;
    if (_member && !_member->HasBegun()) _member->Position = circumstances.VisiblePosition;
}

bool TeamInteractionMotion::Sample(float time, MatchPhase phase, Vec3 normal, Frame& frame, bool returnForServe,
                                   std::optional<Vec3> visible) {
    frame = {};
    if (!_member) return false;
    const bool between =
        phase == MatchPhase::PreServe || phase == MatchPhase::DeadBall || phase == MatchPhase::MatchOver;
    // One athlete's sample closes the plan for the whole team; repeated calls have no effect.
    if (!between || (returnForServe && phase == MatchPhase::PreServe)) _plan->Close(time);
    _member->Normal = normal;
    // Set before `Advance`, which copies the position as the start of the first walk.
    if (!_member->HasBegun()) _member->Position = visible.value_or(normal);
    _plan->Advance(time);
    return _plan->Sample(*_member, time, frame);
}

void TeamInteractionMotion::Clear() {
    // The shared record is emptied only if it still holds this athlete's plan, so a newer one made
    // for the team survives. The comparison needs `_plan` before it is reset.
    if (_shared && _shared->Plan == _plan) {
        _shared->Plan.reset();
        _shared->Event.reset();
    }
    _plan.reset();
    // Points into the plan, so it must not outlive `_plan`.
    _member = nullptr;
}

float TeamInteractionMotion::RequiredDuration() const { return _plan ? _plan->RequiredDuration() : Duration; }

float TeamInteractionMotion::TravelSeconds(float distance) {
    // A smoothstep is 1.5 times as fast in its middle as on average: 3.2 m take 2 s, which peaks
    // at 2.4 m/s.
    return std::max(ShortestWalk, distance * 1.5f / PeakSpeed);
}

Vec3 TeamInteractionMotion::Travel(Vec3 from, Vec3 to, float elapsed, bool& moving) {
    const float distance = Vec3::Distance(from, to);
    const float seconds = TravelSeconds(distance);
    // A way of a millimetre or less counts as arrived at once.
    moving = elapsed < seconds && distance > 0.001f;
    return Vec3::Lerp(from, to, engine::Smoothstep(elapsed / seconds));
}

float TeamInteractionMotion::Contact(float progress) {
    // Rises over the first fifth, stays at 1, and falls over the last fifth: progress 0.1 gives
    // 0.5, and so does 0.9.
    return std::min(engine::Smoothstep(progress / 0.2f), engine::Smoothstep((1.0f - progress) / 0.2f));
}

Quaternion TeamInteractionMotion::Facing(Vec3 direction) {
    // A direction of almost no length cannot be looked along, so it gives the identity.
    return engine::LengthSquared(direction) > 0.0001f ? Quaternion::Look(direction) : Quaternion::Identity;
}

Quaternion TeamInteractionMotion::TowardCamera(Vec3 at, float side) {
    const Vec3 net{0.0f, 0.0f, -side};
    // For `side` -1 and an athlete at X 0, the net lies towards +Z and the camera behind him. That
    // half turn is cut to 150 degrees.
    const float turn =
        AthleteFacing::Wrapped(AthleteFacing::YawOf(net), AthleteFacing::YawOf((CameraFloor - at).Horizontal()));
    return Quaternion::AngleAxis(base::Clamp(turn, -SoloTurn, SoloTurn), engine::Up) * Quaternion::Look(net);
}

} // namespace presentation
