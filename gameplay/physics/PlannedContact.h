#pragma once

#include <cstdint>
#include <optional>

#include "gameplay/core/Contact.h"
#include "gameplay/core/Identifiers.h"
#include "gameplay/core/TeamSide.h"
#include "gameplay/physics/AirContactFrame.h"
#include "gameplay/physics/ContactStance.h"

namespace gameplay {

/// The next touch that a team expects: who meets the ball, where, when and how. Immutable once made.
struct PlannedContact {
    TeamSide Team{};
    AthleteId Athlete{};
    Vec3 Point{};
    float SimTime = 0.0f;
    ContactKind Kind{};
    /// The flight on which it is planned; it counts for no other.
    std::int32_t SegmentId = 0;
    bool RequiresDive = false;
    /// Seconds to spare in getting ready.
    float PreparationSlack = 0.0f;
    /// The opponent's ball is attacked straight back.
    bool IsFirstBallChoice = false;
    std::optional<ContactStance> Stance{};
    std::optional<AirContactFrame> AirFrame{};
    /// Seconds of preparation with which a reflex contact gets along; 0 for an ordinary one.
    float ReflexLead = 0.0f;

    /// The floor point under the athlete at the contact.
    Vec3 RootTarget() const;
    Vec3 ContactForward() const;
};

} // namespace gameplay
