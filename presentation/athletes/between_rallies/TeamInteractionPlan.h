#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "presentation/athletes/between_rallies/TeamInteractionMotion.h"

namespace presentation {

/// One athlete's part in the plan of his team. Times are simulation times.
struct TeamInteractionMotion::Member {
    const gameplay::Athlete* Athlete = nullptr;
    /// His place in the circle; -1 outside the group.
    std::int32_t Slot = -1;
    /// Played the point.
    bool ActiveAtPoint = false;
    /// Changes places with the libero, and comes on court by that.
    bool Swap = false;
    bool Incoming = false;
    /// Has reached his spot in the circle, and his meeting point at the sideline.
    bool Arrived = false;
    bool SwapArrived = false;
    /// Too far away to gather in time.
    bool Dropped = false;
    /// On the bench and free to change places.
    bool WaitingLatched = false;
    /// Takes no further part.
    bool Finished = false;
    /// The scorer with a gesture of his own.
    bool Solo = false;
    engine::Quaternion SoloFacing;
    std::optional<float> ReactionAt;
    std::optional<float> GatherAt;
    std::optional<float> SwapAt;
    std::optional<float> ReturnAt;
    engine::Vec3 Position;
    /// Where the current walk began.
    engine::Vec3 From;
    engine::Vec3 ReturnVelocity;
    /// Where he would be drawn without all this.
    std::optional<engine::Vec3> Normal;

    bool HasBegun() const { return Finished || WaitingLatched || ReactionAt || ReturnAt || SwapAt; }
    /// Where his walk home ends.
    engine::Vec3 Home() const { return Normal.value_or(Athlete->Position()); }
};

/// What a team does from the end of a rally until everybody is back in place.
class TeamInteractionMotion::Plan {
public:
    Plan(const gameplay::TeamState& team, bool won, std::int32_t style, float budget, std::optional<KillGesture> beat);
    Plan(const Plan&) = delete;
    Plan& operator=(const Plan&) = delete;

    Member* Find(gameplay::AthleteId athlete);
    /// Lets the libero and the other athlete of the exchange change places, where there is time for it.
    void Rotation(const std::shared_ptr<const gameplay::RotationChangedEvent>& event);
    /// The next server goes to his spot instead.
    void ExcludeServer(gameplay::AthleteId server);
    /// No point follows: who has gathered cheers on.
    void CheerOn() { _cheersOn = true; }
    /// Moves everybody on; nothing happens when it is called again for the same time.
    void Advance(float time);
    bool Sample(const Member& member, float time, Frame& frame) const;
    /// Sends everybody home.
    void Close(float time);

    /// Seconds that the team needs for all of it.
    float RequiredDuration() const { return _requiredDuration; }

private:
    void Gather();
    float DurationNeeded() const;
    float GroupDuration() const;
    float SoloSeconds(const Member& member) const;
    /// How long he reacts before he does anything else.
    float ReactionSeconds(const Member& member) const;
    engine::Vec3 Spot(const Member& member) const;
    engine::Vec3 Meeting(const Member& member) const;
    void LeaveGroup(Member& member);

    void Act(Member& member, float time);
    void Return(Member& member, float time);
    void HoldGesture(float time);
    void ExchangePlaces(float time);
    bool ReadyToSwap(const Member& member, float time) const;
    void StepHome(Member& member, float dt);

    bool Applies(const Member& member) const;
    void SampleExchange(const Member& member, float time, Frame& frame) const;
    void SampleGesture(const Member& member, float since, Frame& frame) const;
    void SampleCheer(const Member& member, float since, Frame& frame) const;
    void JoinShoulders(const Member& member, Frame& frame) const;
    void MeetHands(const Member& member, Frame& frame) const;

    const gameplay::TeamState& _team;
    /// The sign of the team's half.
    float _side;
    std::vector<Member> _members;
    /// Those who gather, in the order of their slots.
    std::vector<Member*> _winners;
    std::int32_t _style;
    float _budget;
    std::optional<KillGesture> _beat;
    engine::Vec3 _center;
    /// Seconds after the start by which the group must stand.
    float _gatherDeadline;
    float _requiredDuration;

    std::shared_ptr<const gameplay::RotationChangedEvent> _rotation;
    bool _exchangeFits = false;
    std::optional<float> _gestureAt;
    std::optional<float> _departAt;
    std::optional<float> _exchangeAt;
    bool _closing = false;
    bool _cheersOn = false;
    std::optional<float> _start;
    std::optional<float> _lastTime;
};

} // namespace presentation
