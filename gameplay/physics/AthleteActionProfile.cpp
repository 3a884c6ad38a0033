/*
 * Holds the fixed timetable of the action kinds and answers which kind carries out a ball contact.
 * A contact is first turned into an action kind, by FromContact or, for a ball played from the
 * floor, by GroundContact with the ball's height; Get then gives that kind's moments. The table is
 * constant and shared, so a pointer to one of its rows stays valid. Checked builds a separate
 * profile from its arguments and neither reads nor changes the table.
 */
#include "gameplay/physics/AthleteActionProfile.h"

#include <array>

#include "base/Errors.h"

namespace gameplay {

AthleteActionProfile AthleteActionProfile::Checked(AthleteActionKind kind, float contact, float followThrough,
                                                   float release, float takeoff, float landing, float tossRelease,
                                                   float gameplayRelease, float gameplayContactLead) {
    if (contact < 0.0f || followThrough < contact || release < followThrough)
        throw base::ArgumentError("Action markers must be ordered relative seconds.");
    if (gameplayRelease >= 0.0f && (gameplayRelease < contact || release < gameplayRelease))
        throw base::ArgumentError("Gameplay release must fall between contact and presentation release.");
    // The negated test also sends a lead that is not a number to the default. An explicit lead of
    // 0 raises, whereas an omitted one may become 0 when the contact itself is at 0. With a
    // contact at 1.0 and a take-off at 0.6, an explicit lead must lie between 0.4 and 1.0; a
    // shorter one would let a late start skip past the take-off.
    if (!(gameplayContactLead >= 0.0f)) {
        gameplayContactLead = contact;
    } else if (gameplayContactLead <= 0.0f || contact < gameplayContactLead ||
               (takeoff >= 0.0f && gameplayContactLead < contact - takeoff)) {
        throw base::ArgumentError(
            "Gameplay contact lead must be positive, cover the airborne approach and be no "
            "longer than source preparation.");
    }
    return {kind,
            contact,
            followThrough,
            release,
            gameplayRelease < 0.0f ? release : gameplayRelease,
            gameplayContactLead,
            takeoff,
            landing,
            tossRelease};
}

namespace AthleteActionProfiles {

namespace {

using enum AthleteActionKind;

// clang-format off
constexpr std::array<AthleteActionProfile, 14> Profiles{{
    {},
    // Kind       Contact      FollowThroughEnd Release     GameplayRelease GameplayContactLead Takeoff  Landing   TossRelease
    {Serve,        1.05f,       2.1000001f,  2.5000002f,  1.55f,        1.05f,        -1.0f,        -1.0f,         0.29999995f},
    {JumpServe,    2.3166668f,  3.1499999f,  3.54f,       2.8166668f,   2.3166668f,    1.85f,        2.6499999f,  -1.0f},
    {Receive,      0.38300002f, 1.0f,        1.333f,      0.583f,       0.38300002f,  -1.0f,        -1.0f,        -1.0f},
    {Dig,          0.41866702f, 1.7419999f,  3.1353f,     0.75f,        0.41866702f,  -1.0f,         0.69699997f, -1.0f},
    {Set,          0.416667f,   0.65f,       0.85f,       0.61666703f,  0.416667f,    -1.0f,        -1.0f,        -1.0f},
    {EmergencySet, 0.416667f,   0.65f,       0.85f,       0.61666703f,  0.416667f,    -1.0f,        -1.0f,        -1.0f},
    {FreeBall,     0.38300002f, 1.0f,        1.333f,      0.583f,       0.38300002f,  -1.0f,        -1.0f,        -1.0f},
    {Spike,        1.013667f,   1.8169999f,  2.424f,      1.5636669f,   0.65f,         0.56369996f,  1.2303001f,  -1.0f},
    {Tip,          1.316333f,   2.0f,        2.666f,      1.816333f,    0.7f,          0.733f,       1.533f,      -1.0f},
    {Block,        1.0817001f,  1.4817f,     1.8483331f,  1.5817001f,   0.4f,          0.7483f,      1.4817f,     -1.0f},
    {Dive,         0.38333297f, 1.4f,        2.745f,      1.45f,        0.38333297f,  -1.0f,         1.1999999f,  -1.0f},
    {Landing,      0.0f,        0.58669984f, 1.1937f,     1.1937f,      0.0f,         -1.0f,        -1.0f,        -1.0f},
    {KnockedDown,  0.0f,        1.0f,        2.9f,        2.0f,         0.0f,         -1.0f,        -1.0f,        -1.0f},
}};
// clang-format on

} // namespace

// Uses the enum's number as the index, so the rows must stay in the order of AthleteActionKind,
// with the empty row at 0. A negative number turns into a huge index in the cast and raises like
// one past the end.
const AthleteActionProfile& Get(AthleteActionKind kind) {
    const auto index = static_cast<std::size_t>(kind);
    if (kind == None || index >= Profiles.size()) throw base::ArgumentOutOfRangeError("kind");
    return Profiles[index];
}

// Contact kinds without a case of their own become FreeBall. JumpServe never comes out of here, so
// whoever wants it has to name it.
AthleteActionKind FromContact(ContactKind kind) {
    switch (kind) {
        case ContactKind::Serve:
            return Serve;
        case ContactKind::Receive:
            return Receive;
        case ContactKind::Dig:
            return Dig;
        case ContactKind::Set:
            return Set;
        case ContactKind::EmergencySet:
            return EmergencySet;
        case ContactKind::Attack:
            return Spike;
        case ContactKind::Tip:
            return Tip;
        case ContactKind::Block:
            return Block;
        default:
            return FreeBall;
    }
}

// An emergency set at 1.8 m stays an EmergencySet, at 1.2 m it becomes a Receive and at 0.5 m a
// Dig. A dig skips the first test, so at 1.8 m it is a Receive. The odd last digits put a ball at
// exactly 1.8 m or 0.7 m on a definite side despite rounding.
AthleteActionKind GroundContact(ContactKind kind, float height) {
    if (kind == ContactKind::EmergencySet && height >= 1.79999f) return EmergencySet;
    if (kind == ContactKind::EmergencySet || kind == ContactKind::Dig) return height > 0.70001f ? Receive : Dig;
    return FromContact(kind);
}

} // namespace AthleteActionProfiles
} // namespace gameplay
