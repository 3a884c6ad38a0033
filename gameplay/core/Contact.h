#pragma once

#include <cstdint>
#include <vector>

#include "gameplay/core/Identifiers.h"
#include "gameplay/core/TeamSide.h"

namespace gameplay {

enum class ContactKind : std::int32_t {
    Serve = 0,
    Receive = 1,
    Dig = 2,
    Set = 3,
    EmergencySet = 4,
    Attack = 5,
    Tip = 6,
    FreeBall = 7,
    SafeReturn = 8,
    Block = 9,
};

constexpr bool ConsumesTeamHit(ContactKind kind) { return kind != ContactKind::Block; }
/// Whether the contact sends the ball to the other court on purpose. A serve is not an attack.
constexpr bool IsAttackOverNet(ContactKind kind) {
    return kind == ContactKind::Attack || kind == ContactKind::Tip || kind == ContactKind::FreeBall ||
           kind == ContactKind::SafeReturn;
}

enum class ContactIllegality : std::int32_t {
    None = 0,
    FourHits = 1,
    DoubleContact = 2,
    // The rest of the book's faults; movement rules them out, so nothing reports them.
    LiberoAttack = 3,
    BackRowAttack = 4,
    BlockOfServe = 5,
    BackRowBlock = 6,
    LiberoBlock = 7,
};

struct ContactLegality {
    bool IsLegal = true;
    ContactIllegality Reason = ContactIllegality::None;

    static constexpr ContactLegality Legal() { return {}; }
    static constexpr ContactLegality Illegal(ContactIllegality reason) { return {false, reason}; }
    bool operator==(const ContactLegality&) const = default;
};

/// One touch of the ball, as booked.
struct ContactRecord {
    std::int32_t MatchId = 0;
    std::int32_t RallyId = 0;
    /// Counts through the whole match, from 1.
    std::int32_t ContactActionId = 0;
    std::int64_t SimulationTick = 0;
    TeamSide Team = TeamSide::Near;
    /// At least one.
    std::vector<AthleteId> Participants;
    ContactKind Kind = ContactKind::Serve;
    /// Where the ball left the contact.
    Vec3 Position;
    Vec3 IncomingVelocity;
    Vec3 OutgoingVelocity;
    /// Hits that the team has left.
    std::int32_t RemainingLegalHits = 0;
    /// 0..1.
    float Quality = 0.0f;

    AthleteId PrimaryAthlete() const { return Participants.front(); }
    bool operator==(const ContactRecord&) const = default;
};

} // namespace gameplay
