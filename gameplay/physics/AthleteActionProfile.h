#pragma once

#include <cstdint>

#include "gameplay/core/Contact.h"

namespace gameplay {

enum class AthleteActionKind : std::int32_t {
    None = 0,
    Serve = 1,
    JumpServe = 2,
    Receive = 3,
    Dig = 4,
    Set = 5,
    EmergencySet = 6,
    FreeBall = 7,
    Spike = 8,
    Tip = 9,
    Block = 10,
    Dive = 11,
    Landing = 12,
    KnockedDown = 13,
};

/// When things happen in one kind of action: seconds from its start, -1 where it has no such moment.
struct AthleteActionProfile {
    AthleteActionKind Kind = AthleteActionKind::None;
    /// The ball is touched.
    float Contact = 0.0f;
    float FollowThroughEnd = 0.0f;
    /// The animation ends.
    float Release = 0.0f;
    /// The athlete is free for the next play, though the animation may go on.
    float GameplayRelease = 0.0f;
    /// The shortest time from the start to the contact; a late start skips the beginning of the action.
    float GameplayContactLead = 0.0f;
    float Takeoff = -1.0f;
    /// The body meets the floor, after a jump or a dive.
    float Landing = -1.0f;
    float TossRelease = -1.0f;

    /// A profile from moments that are checked for their order. Without a gameplay release it is the release; without a
    /// contact lead it is the whole time to the contact.
    static AthleteActionProfile Checked(AthleteActionKind kind, float contact, float followThrough, float release,
                                        float takeoff = -1.0f, float landing = -1.0f, float tossRelease = -1.0f,
                                        float gameplayRelease = -1.0f, float gameplayContactLead = -1.0f);

    /// The take-off of an action that was started as late as possible; -1 without a jump.
    float GameplayTakeoffLead() const { return Takeoff < 0.0f ? -1.0f : Takeoff - (Contact - GameplayContactLead); }
};

/// The one table of moments. Play and animation both follow it.
namespace AthleteActionProfiles {

/// Raises for `None` and for kinds outside the table. The profile lives for ever.
const AthleteActionProfile& Get(AthleteActionKind kind);

/// The action that performs a contact.
AthleteActionKind FromContact(ContactKind kind);

/// The action that performs a contact from the floor, for a ball at `height`.
AthleteActionKind GroundContact(ContactKind kind, float height);

} // namespace AthleteActionProfiles

inline const AthleteActionProfile& SpikeProfile() { return AthleteActionProfiles::Get(AthleteActionKind::Spike); }
inline const AthleteActionProfile& BlockProfile() { return AthleteActionProfiles::Get(AthleteActionKind::Block); }
inline const AthleteActionProfile& DiveProfile() { return AthleteActionProfiles::Get(AthleteActionKind::Dive); }

} // namespace gameplay
