#pragma once

#include <array>
#include <string>

#include "engine/core/Math.h"
#include "gameplay/core/RallyResult.h"
#include "gameplay/core/TeamSide.h"

namespace presentation {

/// Where the camera of a replay stands. Metres, in the world.
struct ReplayAngle {
    std::string Name;
    engine::Vec3 Eye;
    /// Sees more of the court.
    bool Wide = false;
    /// Looks at the landing from the beginning.
    bool WatchesLanding = false;

    std::string ToString() const;
};

/// Chooses the angle of a replay, so that what decided the point is seen: from within the hall, off the line of the
/// ball, and past the referee's stand. Equal play gives an equal angle.
class ReplayAngles {
public:
    /// How a rally ended.
    struct Finish {
        gameplay::RallyEndReason Reason{};
        /// The last stroke, and whose it was.
        engine::Vec3 Contact;
        gameplay::TeamSide Hitter{};
        engine::Vec3 Landing;
        /// Where the ball passed the net after it, or the contact.
        engine::Vec3 NetPoint;
        /// Counts the replays of a match from 1; kills are shown from one side after the other.
        int Replay = 1;
        bool Combination = false;
        /// From farther away, where there is a choice.
        bool StandsBack = false;
    };
    static ReplayAngle Choose(const Finish& finish);

    /// A save or a fall.
    struct Rescue {
        engine::Vec3 Contact;
        /// Where the athlete looked.
        engine::Vec3 Facing;
        gameplay::TeamSide Team{};
    };
    /// A place from which to look at it.
    struct SaveTry {
        /// How much from the front, 0 to 1.
        float Front;
        float Height;
    };
    /// In the order in which they are tried, each on both sides.
    static constexpr std::array<SaveTry, 5> SaveTries{
        {{0.3f, 1.4f}, {0.65f, 1.4f}, {0.3f, 3.0f}, {0.65f, 3.0f}, {0.3f, 4.5f}}};
    /// `side` is +1 or -1.
    static ReplayAngle Save(const Rescue& rescue, float side, SaveTry from, bool standsBack);
    static float PreferredSaveSide(const Rescue& rescue);

    /// The nearest place within the room for cameras.
    static engine::Vec3 Inside(engine::Vec3 eye);
    /// The eye, moved so far that the referee's stand is not in the way of the strike.
    static engine::Vec3 PastTheReferee(engine::Vec3 eye, engine::Vec3 strike);
};

} // namespace presentation
