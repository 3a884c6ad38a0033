#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <utility>
#include <vector>

#include "gameplay/core/Contact.h"
#include "gameplay/core/DeterministicRandom.h"
#include "gameplay/core/MatchEventLog.h"
#include "gameplay/simulation/PerSide.h"

namespace gameplay {
class MatchSimulation;
} // namespace gameplay

namespace presentation {

/// Smaller ones first.
enum class Celebration : std::int32_t {
    None = 0,
    HighFives = 1,
    DoubleHighFives = 2,
    Circle = 3,
    Cheer = 4,
    JumpingCheer = 5,
    MatchWon = 6,
};

/// What the scorer does alone before he joins the others.
enum class ScorerGesture : std::int32_t {
    None = 0,
    FistPump = 1,
    BothArms = 2,
    PalmUp = 3,
    Excited = 4,
    Flex = 5,
    Cheering = 6,
    Battlecry = 7,
    Spin = 8,
    HipHop = 9,
    Twist = 10,
    Swing = 11,
};

/// What makes a point big or small.
struct PointFacts {
    gameplay::RallyEndReason Reason = gameplay::RallyEndReason::Ace;
    /// Touches of both sides in the whole rally.
    std::int32_t Contacts = 0;
    // Before the rally.
    bool ScorerMatchPoint = false;
    bool OpponentMatchPoint = false;
    bool MatchEnded = false;
    /// Points of the scorer in a row, this one included.
    std::int32_t Run = 0;
    /// The scorer is level again after a long chase.
    bool Comeback = false;
    /// Of the scorer's last touch, m/s.
    float StrikeSpeed = 0.0f;
};

/// How a point is celebrated by the side that won it.
struct PointCelebration {
    std::int32_t Rally = 0;
    gameplay::TeamSide Scorer{};
    /// How big the point was, 0 to 1.
    float Weight = 0.0f;
    /// What made it so.
    std::vector<std::string> Why;
    presentation::Celebration Celebration = presentation::Celebration::None;
    /// Who makes the gesture, if anybody.
    std::optional<gameplay::AthleteId> ScorerAthlete;
    ScorerGesture Gesture = ScorerGesture::None;

    /// The style of the team's interaction; none for no celebration.
    std::optional<std::int32_t> Style() const;
    float Seconds() const;
};

/// Listens to one match and decides how each point is celebrated. Chance comes from the match's seed and the rally's
/// number alone.
class CelebrationDirector final : public gameplay::IMatchEventSink {
public:
    static constexpr std::int32_t LongRallyContacts = 10;
    static constexpr std::int32_t BusyRallyContacts = 6;
    /// The lead that has to be made up for a comeback.
    static constexpr std::int32_t ComebackDeficit = 5;
    /// Contacts at which the crowd is as loud as it gets within a rally.
    static constexpr std::int32_t GreatRallyContacts = 15;
    static constexpr float CrowdLiftMax = 0.7f;
    /// m/s.
    static constexpr float BigStrikeSpeed = 25.0f;
    /// The least weights for these celebrations.
    static constexpr float CheerWeight = 0.5f;
    static constexpr float JumpWeight = 0.75f;

    /// The match's director; made on first use. It lives until `Detach`, or as long as the match.
    static CelebrationDirector& Attach(gameplay::MatchSimulation& match);
    /// The one attached, or null.
    static CelebrationDirector* For(const gameplay::MatchSimulation& match);
    /// Ends the director.
    void Detach();

    void Publish(const gameplay::MatchEventPtr& event) override;
    /// The same answer to everybody who asks about a point.
    const PointCelebration& PointFor(const gameplay::RallyEndedEvent& ended);
    /// In the order in which they were played.
    const std::vector<std::unique_ptr<const PointCelebration>>& Points() const { return _points; }
    /// Contacts in the current rally.
    std::int32_t RallyContacts() const { return _rallyContacts; }

    /// By how much a rally of that length lifts the crowd, 0 to `CrowdLiftMax`.
    static float CrowdLift(std::int32_t contacts);
    /// How big a point is, 0 to 1. Adds the reasons to `why`, unless that is null.
    static float Weigh(const PointFacts& facts, std::vector<std::string>* why = nullptr);
    /// The celebration that fits into `budget` seconds. Draws once.
    static Celebration Celebrate(const PointFacts& facts, float weight, float budget, Celebration lastRoutine,
                                 gameplay::DeterministicRandom& random);
    static float SecondsOf(Celebration celebration);
    /// One of those that everyday points get.
    static bool IsRoutine(Celebration celebration);
    /// What a scorer may do after such a point; empty when nothing.
    static std::span<const ScorerGesture> GesturePool(gameplay::RallyEndReason reason);

private:
    struct SideState {
        Celebration LastRoutine = Celebration::None;
        std::int32_t WorstDeficit = 0;
        bool ComebackMarked = false;
        /// When the current rally was served.
        bool MatchPoint = false;
        std::optional<gameplay::ContactRecord> LastContact;
    };

    explicit CelebrationDirector(gameplay::MatchSimulation& match);

    void BeginRally(gameplay::TeamSide server);
    PointFacts Read(const gameplay::RallyResult& result);
    bool IsComeback(const gameplay::RallyResult& result);
    void ChooseGesture(PointCelebration& point, gameplay::RallyEndReason reason);
    bool ServesNext(gameplay::TeamSide scorer, gameplay::AthleteId who) const;
    ScorerGesture NextGesture(std::span<const ScorerGesture> pool, gameplay::AthleteId who, gameplay::TeamSide side);

    gameplay::MatchSimulation& _match;
    std::uint64_t _seed;
    std::vector<std::unique_ptr<const PointCelebration>> _points;
    gameplay::PerSide<SideState> _sides;
    /// Each athlete's last one, by side and number.
    std::map<std::pair<gameplay::TeamSide, std::int32_t>, ScorerGesture> _gestures;
    std::int32_t _rallyContacts = 0;
    std::optional<gameplay::TeamSide> _servingTeam;
    std::int32_t _run = 0;
    std::optional<gameplay::TeamSide> _runTeam;
    base::Subscription _listening;
};

} // namespace presentation
