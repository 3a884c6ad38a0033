#pragma once

#include <optional>
#include <vector>

#include "gameplay/physics/PlannedContact.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/ball_and_cameras/cameras/CameraShot.h"

namespace presentation {

/// A match as the directors of its camera see it: turned so that the user's court always lies at negative Z. For one
/// frame.
class RallyView {
public:
    using Vec3 = engine::Vec3;
    using Points = std::vector<Vec3>;

    RallyView(const gameplay::MatchSimulation& match, gameplay::TeamSide user) : Match(match), User(user) {}

    const gameplay::MatchSimulation& Match;
    const gameplay::TeamSide User;

    /// From the world into the view, and back.
    Vec3 Turn(Vec3 point) const { return User == gameplay::TeamSide::Far ? Vec3{-point.X, point.Y, -point.Z} : point; }
    CameraShot Turn(const CameraShot& shot) const {
        return {Turn(shot.Position), Turn(shot.LookAt), shot.Lens, shot.Roll};
    }
    /// Into the room around the court that is worth looking at.
    static Vec3 Chased(Vec3 point);

    float Now() const { return Match.Clock().SimTime(); }
    bool InPlay() const { return Match.Phase() == gameplay::MatchPhase::InPlay; }
    bool IsBallFlying() const { return Match.Ball().InFlight(); }
    Vec3 Ball() const { return Turn(Match.Ball().PositionAt(Now())); }
    /// The touch expected next, or null.
    const gameplay::PlannedContact* Contact() const { return Match.Ball().PlannedContact.get(); }
    /// The touch expected next, or null once its time has come.
    const gameplay::PlannedContact* ComingContact() const;
    bool IsOurs(const gameplay::PlannedContact& contact) const { return contact.Team == User; }
    Vec3 PlaceOf(const gameplay::PlannedContact& contact) const;

    /// A serve is being prepared.
    static bool Serving(const gameplay::MatchSimulation& match);
    bool Serving() const { return Serving(Match); }
    bool UserServes() const { return Match.Rules().ServingTeam() == User; }
    /// Who serves, or will as soon as the libero has left the place for him.
    const gameplay::Athlete& Server(gameplay::TeamSide side) const;

    /// The ball flies off a block and will land outside the court, with nobody at it.
    bool LooseOffBlock() const;
    /// We play a ball that came off a block.
    bool PlayedOffBlock() const;
    /// An attack of theirs comes at us.
    bool AttackAtUs() const;
    /// An attack of ours flies, and nobody of us will touch it.
    bool OurAttackFlying() const;

    struct Arrival {
        Vec3 Point;
        float Seconds;
    };
    /// Where the ball is played next, or comes down to waist height.
    std::optional<Arrival> TryArrival() const;

    // Points that the picture should hold. Each call empties the list first.

    void Needed(Points& into) const;
    /// All athletes on court.
    void Wanted(Points& into) const;
    /// A ball that nobody plays, now and `lead` seconds ahead, or where it lands.
    void LooseBall(Points& into, float lead) const;
    void PlayedBall(Points& into, bool withBall) const;
    /// The end of the flight with `reach` metres of floor on both sides.
    void AttackFlight(Points& into, float reach) const;

private:
    const gameplay::BallFlightPlan* Flight() const { return Match.Ball().Plan().get(); }
};

} // namespace presentation
