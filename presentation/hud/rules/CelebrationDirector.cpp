/*
 * Decides how the scoring side celebrates each point and whether the scorer makes a gesture of
 * their own. The director listens to the match: a serve prompt opens a rally and notes who has
 * match point, contacts are counted and the last one of each side is kept, and the end of the
 * rally leads to PointFor. That gathers the facts, weighs them, picks a celebration that fits the
 * dead-ball time and then a gesture. Choices come from the match seed and the rally or athlete, so
 * the same course of play gives the same celebrations.
 */
#include "presentation/hud/rules/CelebrationDirector.h"

#include <algorithm>
#include <array>

#include "base/EnumNames.h"
#include "base/Numbers.h"
#include "gameplay/simulation/MatchSimulation.h"

namespace presentation {

namespace {

using gameplay::RallyEndReason;
using gameplay::TeamSide;

// The order counts here and in the next list, since NextGesture steps through them one by one.
constexpr std::array BlockGestures{ScorerGesture::BothArms, ScorerGesture::FistPump, ScorerGesture::Flex};
constexpr std::array StrikeGestures{ScorerGesture::FistPump, ScorerGesture::BothArms, ScorerGesture::Excited,
                                    ScorerGesture::Flex, ScorerGesture::HipHop};
// The small celebrations that alternate after ordinary points. Only these are remembered as a
// side's last routine.
constexpr std::array Everyday{Celebration::HighFives, Celebration::DoubleHighFives, Celebration::Circle};

// The share of the weight that comes from the way the point was won; Weigh adds the rest.
float BaseWeight(RallyEndReason reason) {
    switch (reason) {
        case RallyEndReason::Ace:
            return 0.5f;
        case RallyEndReason::BlockPoint:
            return 0.55f;
        case RallyEndReason::AttackKill:
        case RallyEndReason::TipKill:
        case RallyEndReason::TouchOut:
            return 0.2f;
        default:
            return 0.05f;
    }
}

/// The scorer's last touch won the point.
bool WonByStrike(RallyEndReason reason) { return !CelebrationDirector::GesturePool(reason).empty(); }

// Picks among the routines other than the last one. After high fives two are left, and a pick of
// 0.7 gives 0.7 * 2 = 1.4, so index 1, the circle. The limit covers a pick of exactly 1.
Celebration Routine(Celebration last, float pick) {
    std::array<Celebration, Everyday.size()> others{};
    const auto end = std::copy_if(Everyday.begin(), Everyday.end(), others.begin(), [&](auto c) { return c != last; });
    const auto count = static_cast<std::size_t>(end - others.begin());
    return others[std::min(static_cast<std::size_t>(pick * static_cast<float>(count)), count - 1)];
}

// One step down. Repeated steps end at high fives, which the shrinking loop in Celebrate relies on
// to finish.
Celebration Smaller(Celebration celebration) {
    switch (celebration) {
        case Celebration::JumpingCheer:
            return Celebration::Cheer;
        case Celebration::Cheer:
            return Celebration::Circle;
        default:
            return Celebration::HighFives;
    }
}

} // namespace

// The jumping cheer and the won match share a style and differ in their length. A value without a
// style gives none.
std::optional<std::int32_t> PointCelebration::Style() const {
    switch (Celebration) {
        case Celebration::HighFives:
            return 2;
        case Celebration::DoubleHighFives:
            return 4;
        case Celebration::Circle:
            return 0;
        case Celebration::Cheer:
            return 1;
        case Celebration::JumpingCheer:
        case Celebration::MatchWon:
            return 3;
        default:
            return std::nullopt;
    }
}

float PointCelebration::Seconds() const { return CelebrationDirector::SecondsOf(Celebration); }

CelebrationDirector::CelebrationDirector(gameplay::MatchSimulation& match)
    : _match(match), _seed(match.Config().Seed ^ 0xE3071D), _listening(match.Events().AddListener(*this)) {}

// One director per match: a second call returns the one already attached. The match's companions
// own it.
CelebrationDirector& CelebrationDirector::Attach(gameplay::MatchSimulation& match) {
    if (CelebrationDirector* attached = For(match)) return *attached;
    return match.Companions().Keep(std::unique_ptr<CelebrationDirector>(new CelebrationDirector(match)));
}

CelebrationDirector* CelebrationDirector::For(const gameplay::MatchSimulation& match) {
    return match.Companions().Find<CelebrationDirector>();
}

// The companions own this object, so nothing here may touch its members after the call.
void CelebrationDirector::Detach() { _match.Companions().End<CelebrationDirector>(); }

void CelebrationDirector::Publish(const gameplay::MatchEventPtr& event) {
    if (const auto* prompt = gameplay::As<gameplay::ServePromptEvent>(event)) {
        BeginRally(prompt->Team);
    } else if (const auto* contact = gameplay::As<gameplay::ContactResolvedEvent>(event)) {
        ++_rallyContacts;
        _sides[contact->Record.Team].LastContact = contact->Record;
    } else if (const auto* ended = gameplay::As<gameplay::RallyEndedEvent>(event)) {
        PointFor(*ended);
    }
}

// Match points are read before the rally is played, because the point itself changes the score
// they depend on. The contacts are cleared so that a touch from the last rally cannot be credited
// with this point.
void CelebrationDirector::BeginRally(TeamSide server) {
    _servingTeam = server;
    _rallyContacts = 0;
    for (const TeamSide side : gameplay::BothSides) {
        _sides[side].MatchPoint = _match.Rules().IsMatchPoint(side);
        _sides[side].LastContact.reset();
    }
}

// Safe to ask again for the same rally: the stored answer is returned, whether the event or
// another caller came first. This matters because Read and ChooseGesture advance state that must
// move once per point. The reference stays good while the list grows, since each point has its own
// allocation.
const PointCelebration& CelebrationDirector::PointFor(const gameplay::RallyEndedEvent& ended) {
    const gameplay::RallyResult& result = ended.Result;
    const auto known =
        std::find_if(_points.rbegin(), _points.rend(), [&](const auto& p) { return p->Rally == result.RallyId; });
    if (known != _points.rend()) return **known;

    const PointFacts facts = Read(result);
    auto point = std::make_unique<PointCelebration>();
    point->Rally = result.RallyId;
    point->Scorer = result.Scorer;
    point->Weight = Weigh(facts, &point->Why);

    const auto rally = static_cast<std::uint64_t>(result.RallyId);
    // A generator of its own for each rally, so the draw does not depend on how many were made
    // before.
    gameplay::DeterministicRandom random(_seed ^ (rally * 0x9E3779B97F4A7C15u));
    Celebration& lastRoutine = _sides[result.Scorer].LastRoutine;
    point->Celebration = Celebrate(facts, point->Weight, _match.CurrentDeadBallBudget(), lastRoutine, random);
    // Cheers leave the memory alone, so the next routine still differs from the last routine
    // before them.
    if (IsRoutine(point->Celebration)) lastRoutine = point->Celebration;

    ChooseGesture(*point, result.Reason);
    return *_points.emplace_back(std::move(point));
}

// Updates the run as well as reading it, so it must be called once per rally. Points to A, A and B
// give runs of 1, 2 and 1.
PointFacts CelebrationDirector::Read(const gameplay::RallyResult& result) {
    _run = _runTeam == result.Scorer ? _run + 1 : 1;
    _runTeam = result.Scorer;

    const SideState& scorer = _sides[result.Scorer];
    PointFacts facts;
    facts.Reason = result.Reason;
    facts.Contacts = _rallyContacts;
    facts.ScorerMatchPoint = scorer.MatchPoint;
    facts.OpponentMatchPoint = _sides[Opponent(result.Scorer)].MatchPoint;
    facts.MatchEnded = result.MatchEnded;
    facts.Run = _run;
    facts.Comeback = IsComeback(result);
    // The last touch has a meaningful speed only if it won the point; after an opponent's error it
    // says nothing about the strike.
    if (scorer.LastContact && WonByStrike(result.Reason))
        facts.StrikeSpeed = scorer.LastContact->OutgoingVelocity.Length();
    return facts;
}

bool CelebrationDirector::IsComeback(const gameplay::RallyResult& result) {
    const bool near = result.Scorer == TeamSide::Near;
    const std::int32_t own = near ? result.ScoreNear : result.ScoreFar;
    const std::int32_t theirs = near ? result.ScoreFar : result.ScoreNear;
    SideState& scorer = _sides[result.Scorer];
    // As it stood before this point.
    scorer.WorstDeficit = std::max(scorer.WorstDeficit, theirs - own + 1);
    // Counts when the side draws level or leads after a large enough deficit, and once per side at
    // most.
    if (scorer.ComebackMarked || scorer.WorstDeficit < ComebackDeficit || own < theirs) return false;
    scorer.ComebackMarked = true;
    return true;
}

// Adds up the weight and, if `why` is given, a word for each share. An ace on a run of four gives
// 0.5 + 0.16 = 0.66; saving a match point with it adds 0.35, and the sum of 1.01 is cut to 1.
float CelebrationDirector::Weigh(const PointFacts& facts, std::vector<std::string>* why) {
    float weight = 0.0f;
    const auto add = [&](float more, std::string reason) {
        weight += more;
        if (why) why->push_back(std::move(reason));
    };
    // Winning the match outweighs the rest, so no other reason is added.
    if (facts.MatchEnded) {
        add(1.0f, "match won");
        return weight;
    }
    add(BaseWeight(facts.Reason), std::string(base::NameOf(facts.Reason)));
    if (facts.Contacts >= LongRallyContacts)
        add(0.3f, "long rally");
    else if (facts.Contacts >= BusyRallyContacts)
        add(0.12f, "busy rally");
    const bool struckDown = facts.Reason == RallyEndReason::Ace || facts.Reason == RallyEndReason::AttackKill;
    if (struckDown && facts.StrikeSpeed >= BigStrikeSpeed) add(0.1f, "big hit");
    if (facts.OpponentMatchPoint) add(0.35f, "match point saved");
    // A run starts to count at three points: 0.08, then 0.16, and 0.2 from five on.
    if (facts.Run > 2)
        add(std::min(0.2f, static_cast<float>(facts.Run - 2) * 0.08f), "run of " + std::to_string(facts.Run));
    if (facts.Comeback) add(0.2f, "comeback");
    return base::Clamp01(weight);
}

Celebration CelebrationDirector::Celebrate(const PointFacts& facts, float weight, float budget, Celebration lastRoutine,
                                           gameplay::DeterministicRandom& random) {
    // Drawn before any return, so that each call takes exactly one number from the generator.
    const float pick = random.NextFloat();
    if (facts.MatchEnded) return Celebration::MatchWon;
    // The weight sets the size, then the budget shrinks it. With 2.0 seconds a jumping cheer of
    // 2.8 goes to a cheer of 2.6, a circle of 2.2 and at last high fives of 1.8. High fives stay
    // even if they too are over the budget.
    Celebration chosen = weight >= JumpWeight    ? Celebration::JumpingCheer
                         : weight >= CheerWeight ? Celebration::Cheer
                                                 : Routine(lastRoutine, pick);
    while (chosen > Celebration::HighFives && SecondsOf(chosen) > budget) chosen = Smaller(chosen);
    // Shrinking can land on the last routine again. The two kinds of high fives then change
    // places, which keeps to the budget as both last equally long; a circle may repeat.
    if (chosen != lastRoutine) return chosen;
    if (chosen == Celebration::HighFives) return Celebration::DoubleHighFives;
    return chosen == Celebration::DoubleHighFives ? Celebration::HighFives : chosen;
}

float CelebrationDirector::SecondsOf(Celebration celebration) {
    switch (celebration) {
        case Celebration::HighFives:
        case Celebration::DoubleHighFives:
            return 1.8f;
        case Celebration::Circle:
            return 2.2f;
        case Celebration::Cheer:
            return 2.6f;
        case Celebration::JumpingCheer:
            return 2.8f;
        case Celebration::MatchWon:
            return 6.0f;
        default:
            return 0.0f;
    }
}

bool CelebrationDirector::IsRoutine(Celebration celebration) {
    return std::find(Everyday.begin(), Everyday.end(), celebration) != Everyday.end();
}

// Zero up to a busy rally, then rising evenly to the maximum at a great one; a rally halfway
// between them gets half.
float CelebrationDirector::CrowdLift(std::int32_t contacts) {
    constexpr auto Span = static_cast<float>(GreatRallyContacts - BusyRallyContacts);
    return CrowdLiftMax * base::Clamp01(static_cast<float>(contacts - BusyRallyContacts) / Span);
}

// An empty pool means that the scorer's last touch did not win the point. WonByStrike rests on
// this, so a reason added here also makes the strike speed count.
std::span<const ScorerGesture> CelebrationDirector::GesturePool(RallyEndReason reason) {
    switch (reason) {
        case RallyEndReason::Ace:
        case RallyEndReason::AttackKill:
        case RallyEndReason::TipKill:
        case RallyEndReason::TouchOut:
            return StrikeGestures;
        case RallyEndReason::BlockPoint:
            return BlockGestures;
        default:
            return {};
    }
}

void CelebrationDirector::ChooseGesture(PointCelebration& point, RallyEndReason reason) {
    const auto& lastContact = _sides[point.Scorer].LastContact;
    // Each early return leaves the point without a scorer and a gesture: only the user's team gets
    // them, and not when the match is won.
    if (!_match.CurrentPointCelebrated() || point.Celebration == Celebration::MatchWon) return;
    if (point.Scorer != _match.Config().UserTeam || !lastContact) return;
    const auto pool = GesturePool(reason);
    const gameplay::AthleteId athlete = lastContact->PrimaryAthlete();
    // An athlete who is about to serve is left out.
    if (pool.empty() || ServesNext(point.Scorer, athlete)) return;
    point.ScorerAthlete = athlete;
    point.Gesture = NextGesture(pool, athlete, point.Scorer);
}

bool CelebrationDirector::ServesNext(TeamSide scorer, gameplay::AthleteId who) const {
    // A side that wins the serve back rotates first.
    return _servingTeam && *_servingTeam != scorer && _match.Team(scorer).Lineup().OccupantAtPosition(2) == who;
}

ScorerGesture CelebrationDirector::NextGesture(std::span<const ScorerGesture> pool, gameplay::AthleteId who,
                                               TeamSide side) {
    // The side is part of the key, so equal ids on the two sides do not share a memory. Both pools
    // share it, though.
    const auto [last, isFirst] = _gestures.try_emplace({side, who.Value});
    std::size_t next = 0;
    if (isFirst) {
        // Through 32 unsigned bits first, so that a negative id does not fill the upper half. The
        // hash gives athletes different starting places.
        const std::uint64_t athlete = static_cast<std::uint32_t>(who.Value);
        const auto team = static_cast<std::uint64_t>(side);
        next = (_seed ^ (athlete * 2654435761u) ^ (team * 2246822507u)) % pool.size();
    } else if (const auto at = std::find(pool.begin(), pool.end(), last->second); at != pool.end()) {
        // The next in the pool, back to the start after the last: in the block pool Flex, at index
        // 2, leads to 3 % 3 = 0, BothArms. A last gesture from outside the pool, such as HipHop
        // before a block, also starts at 0.
        next = static_cast<std::size_t>(at - pool.begin() + 1) % pool.size();
    }
    return last->second = pool[next];
}

} // namespace presentation
