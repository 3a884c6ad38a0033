/*
 * Plays career fixtures with a user who answers by himself, and counts the points that his
 * athletes lost although he had done his part. Each match has its own CareerUser, whose two flags
 * follow the prompts and contacts of a rally and are judged when it ends. The counts of the
 * matches are then added up across threads.
 */
#include "tests/match/CareerPoints.h"

#include <sstream>

#include "app/profile/matches/AppMatchConfigFactory.h"
#include "tests/app/profile/PlayedMatches.h"
#include "tests/match/PlayTogether.h"
#include "tests/match/User.h"

namespace match {
namespace {

using namespace gameplay;

constexpr float ArmsReach = 1.0f;

class CareerUser final : public User {
public:
    CareerUser(const MatchConfig& config, CareerPoints& points) : User(config), _points(points) {}

    void Publish(const MatchEventPtr& event) override {
        User::Publish(event);
        if (const auto* prompt = As<ReceivePromptEvent>(event)) {
            // A later prompt for the near team that is not committed takes the tap back. Prompts
            // for the far team leave it alone.
            if (prompt->Team == TeamSide::Near) _tapped = prompt->Committed;
        } else if (const auto* contact = As<ContactResolvedEvent>(event)) {
            // Any contact, by either team, settles the tap.
            _tapped = false;
            const ContactKind kind = contact->Record.Kind;
            // After the last legal hit nobody of the team may play the ball, so its drop is not
            // held against them. Blocks, serves and body contacts do not count as own balls
            // either.
            _ownBall = contact->Record.Team == TeamSide::Near && contact->Record.RemainingLegalHits > 0 &&
                       !contact->IsBodyContact && kind != ContactKind::Block && kind != ContactKind::Serve;
        } else if (const auto* rally = As<RallyEndedEvent>(event)) {
            ++_points.Points;
            // Blame reads both flags, so it has to run before they are cleared for the next rally.
            if (rally->Result.Scorer == TeamSide::Far) Blame();
            _tapped = _ownBall = false;
        }
    }

private:
    // Height is ignored, and a distance of exactly one metre still counts. Whoever is recovering
    // could not have reached the ball.
    bool StoodBeside(Vec3 landing) const {
        for (const Athlete& athlete : Match.Team(TeamSide::Near).ActiveAthletes())
            if (athlete.Activity() != AthleteActivity::Recovering &&
                Vec3::HorizontalDistance(athlete.Position(), landing) <= ArmsReach)
                return true;
        return false;
    }

    // A lost point is counted once at most, and the tap goes first if both flags are set. A point
    // that fits neither case leaves no note.
    void Blame() {
        if (_tapped)
            ++_points.LostAfterTap;
        else if (_ownBall && StoodBeside(Match.Ball().Plan()->PositionAt(Match.Clock().StepEndSimTime())))
            ++_points.DroppedBeside;
        else
            return;
        std::ostringstream note;
        note << Match.Config().OpponentProfile.Id << ", seed " << Match.Config().Seed << ", second "
             << Match.Clock().SimTime() << (_tapped ? ": tapped" : ": dropped");
        _points.Notes.push_back(note.str());
    }

    CareerPoints& _points;
    bool _tapped = false;
    bool _ownBall = false;
};

CareerPoints PlayFixture(const app::CareerFixture& fixture, std::int64_t seed) {
    const app::ProfileData club = played::BeforeTheFinal(app::CareerCatalog::LeagueOf(fixture));
    const app::MatchSessionData session = app::ProfileLifecycle::CreateSession(
        club, app::AppMatchMode::Career, fixture.Id, fixture.OpponentId, fixture.Difficulty, seed);
    CareerPoints points;
    CareerUser user(app::AppMatchConfigFactory::Create(session, 1), points);
    // From the last moment to the earliest that counts as timely.
    user.Late = -0.1f * static_cast<float>(seed % 4);
    // Seed 100 plays with Late at 0, seed 103 at -0.3, and seed 104 at 0 again.
    user.Play();
    return points;
}

} // namespace

CareerPoints& CareerPoints::operator+=(const CareerPoints& other) {
    Points += other.Points;
    LostAfterTap += other.LostAfterTap;
    DroppedBeside += other.DroppedBeside;
    Notes.insert(Notes.end(), other.Notes.begin(), other.Notes.end());
    return *this;
}

CareerPoints PlayCareers(std::int32_t seeds) {
    const std::vector<app::CareerFixture>& fixtures = app::CareerCatalog::Fixtures();
    const std::size_t matches = fixtures.size() * static_cast<std::size_t>(seeds);
    // Fixture and seed follow from the match number alone, so the counts do not depend on the
    // number of threads. The order of the notes does.
    return PlayTogether<CareerPoints>(matches, [&](std::size_t i, CareerPoints& sum) {
        sum += PlayFixture(fixtures[i % fixtures.size()], static_cast<std::int64_t>(100 + i));
    });
}

} // namespace match
