/*
 * Makes the tactical choices of one team by scoring candidates from the profile, the tuning and
 * where the opponents stand, then picking the best or drawing by weight. All draws come from one
 * stored random stream, so adding, dropping or reordering a draw changes the decisions after it.
 * Two memories carry over between decisions: the opponent's recent set lanes, which steer the
 * block commitment, and the lane of the team's own last set, which makes a repeat less attractive.
 * A checkpoint holds both memories, and the state of the stream travels beside it.
 */
#include "gameplay/tactics/OpponentBrain.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "base/EnumNames.h"
#include "base/Numbers.h"
#include "gameplay/tactics/Best.h"
#include "gameplay/tactics/FixedList.h"
#include "gameplay/tactics/PlayPlanner.h"
#include "gameplay/tactics/TeamState.h"

namespace gameplay {
namespace {

/// Spread of a shot's aim.
constexpr float ShotZoneJitter = 0.7f;
/// How far a defender covers the floor, and how much an attacker minds.
constexpr float ShotReadRadius = 2.5f;
constexpr float ShotDefenderWeight = 1.6f;
/// Beyond this depth an attack comes from the back row.
constexpr float BackRowDepth = 1.8f;

/// A place of the opposing team as the deciding team sees it.
TeamPoint AcrossTheNet(const TeamState& opponent, AthleteId athlete) {
    // The teams face each other, so the opponent's right is this team's left: u changes its sign
    // while v stays the distance from the net.
    const TeamPoint place = TeamSpace::ToLocal(opponent.Side(), opponent.Get(athlete).Position());
    return {-place.U, place.V};
}

/// The last where the draw goes beyond all.
template <typename Items, typename WeightOf>
std::size_t IndexAt(float draw, const Items& items, WeightOf&& weightOf) {
    // Each weight is taken off the draw until nothing is left. With weights 1, 2, 1 and a draw of
    // 2.5, the rest is 1.5 and then -0.5, which picks index 1. The list must not be empty.
    for (std::size_t i = 0; i < items.size(); ++i)
        if ((draw -= weightOf(items[i])) <= 0.0f) return i;
    return items.size() - 1;
}

} // namespace

// The random stream is copied, so draws made here do not advance the caller's generator. Team,
// profile and tuning are held by reference and must outlive the brain.
OpponentBrain::OpponentBrain(const TeamState& team, const OpponentProfile& profile, const DeterministicRandom& random,
                             const GameplayTuning& tuning)
    : _team(team), _profile(profile), _random(random), _tuning(tuning) {}

float OpponentBrain::ReactionDelay() const { return _profile.ReactionDelay; }

void OpponentBrain::RememberOpponentSet(Lane lane) {
    // The newest lane goes to the back and the oldest are dropped from the front; a memory length
    // of 0 keeps nothing.
    _opponentSetMemory.push_back(lane);
    while (std::ssize(_opponentSetMemory) > _profile.MemoryLength) _opponentSetMemory.pop_front();
}

// --- Serve ---

bool OpponentBrain::DecideServeGoesForIt() {
    return _random.Chance(_tuning.ServeGoForItRate * _profile.ServeAggression);
}

TeamPoint OpponentBrain::DecideServeCorner() {
    const bool left = _random.Chance(0.5f);
    return {left ? -_tuning.ServeGoForItWidth : _tuning.ServeGoForItWidth, _tuning.ServeGoForItDepth};
}

bool OpponentBrain::DecideServeJumps(std::optional<AthleteId> server) {
    const float rate = _tuning.ServeJumpRate * _profile.ServeAggression;
    // Drawn before the early returns, so the stream is used alike whether or not the profile jumps
    // and whoever serves.
    const bool jump = _random.Chance(rate);
    if (!_profile.JumpServes) return false;
    if (!_tuning.ServerKeepsServe || !server) return jump;

    // The best servers of the six always jump, the others never do.
    const auto scoreOf = [&](AthleteId id) {
        const AthleteAttributes& attributes = _team.Get(id).Attributes();
        // Jump height leads the ranking; the serve skill enters at a hundredth of its value.
        return attributes.JumpHeight + attributes.Serve * 0.01f;
    };
    const float own = scoreOf(*server);
    bool isRegular = false;
    int better = 0;
    for (int slot = 0; slot < LineupController::SlotCount; ++slot) {
        const AthleteId regular = _team.Lineup().RegularAtSlot(slot);
        if (regular == *server) {
            isRegular = true;
            continue;
        }
        const float score = scoreOf(regular);
        // Equal scores are ordered by the lower athlete id, so no two regulars share a rank.
        if (score > own || (score == own && regular.Value < server->Value)) ++better;
    }
    // A server who is none of the six regulars has no rank among them, so the draw decides.
    if (!isRegular) return jump;
    // The rate becomes a number of jumpers among six: 0.4 gives 2.4, rounded to 2, so only servers
    // with fewer than two better regulars jump.
    return static_cast<float>(better) < base::RoundHalfEven(base::Clamp01(rate) * 6.0f);
}

TeamPoint OpponentBrain::DecideServeTarget(const TeamState& opponent) {
    const float a = _profile.ServeAggression;
    const LineupController& lineup = opponent.Lineup();
    // Seven is the exact maximum: one central aim, two corners, two seams, the weakest passer and
    // the setter. Another kind of aim needs a larger list, or `push_back` raises.
    FixedList<WeightedAim, 7> aims;
    // Aggression moves the weight from here to the corners: at 0 this aim weighs 1.0 and the
    // corners 0, at 1 it weighs 0.4 and they weigh 0.9 each.
    aims.push_back({{0.0f, 5.5f}, (1.0f - a) * 0.6f + 0.4f});
    // More aggression also pushes the corners outwards, from (1.5, 6.5) at 0 to (3.9, 8.3) at 1.
    const TeamPoint corner{2.4f * a + 1.5f, 1.8f * a + 6.5f};
    aims.push_back({corner, 0.9f * a});
    aims.push_back({{-corner.U, corner.V}, 0.9f * a});

    std::array<float, 3> backRow{};
    Best<AthleteId> weakest;
    for (std::size_t i = 0; i < backRow.size(); ++i) {
        const AthleteId athlete = lineup.OccupantAtPosition(std::array{5, 6, 1}[i]);
        backRow[i] = AcrossTheNet(opponent, athlete).U;
        // The sign is turned so that the lowest passing skill gives the highest score.
        weakest.Offer(-opponent.Get(athlete).Attributes().Passing, athlete);
    }
    // The athletes may have moved out of their rotation order, and a seam only makes sense between
    // neighbours. Sorted places -3, 0 and 3 give seams at -1.5 and 1.5.
    std::sort(backRow.begin(), backRow.end());
    for (std::size_t i = 0; i + 1 < backRow.size(); ++i) {
        const float seam = (backRow[i] + backRow[i + 1]) / 2.0f;
        aims.push_back({{base::Clamp(seam, -3.5f, 3.5f), 6.4f}, 0.5f * a + 0.5f});
    }

    const auto aimAt = [&](AthleteId athlete, float beyond, float weight) {
        const TeamPoint place = AcrossTheNet(opponent, athlete);
        // The clamps keep the aim inside the court and deep enough: a setter at depth 2 with 1.5
        // beyond gives 3.5, which becomes 5.
        aims.push_back({{base::Clamp(place.U, -3.5f, 3.5f), base::Clamp(place.V + beyond, 5.0f, 8.0f)}, weight});
    };
    if (_profile.ServesAtWeakestPasser) aimAt(*weakest, 0.0f, 0.6f * a + 1.1f);
    if (_profile.ServesAtSetter) aimAt(opponent.DesignatedSetter(), 1.5f, 0.6f * a + 1.0f);

    // The floor leaves a small chance to an aim without weight, such as the corners at aggression
    // 0. The sum and the pick must use the same floored weights.
    const auto weightOf = [](const WeightedAim& aim) { return std::max(0.01f, aim.Weight); };
    float sum = 0.0f;
    for (const WeightedAim& aim : aims) sum += weightOf(aim);
    return aims[IndexAt(_random.Range(0.0f, sum), aims, weightOf)].Aim;
}

// --- Set ---

PlayOption OpponentBrain::DecideSet(const PlayPlanResult& plan, const TeamState& opponent, float passQuality) {
    // A single option is returned without a draw, and the last own lane stays as it was.
    if (plan.Options.size() == 1) return plan.Options.front();
    const bool combinations =
        _tuning.Combinations && std::any_of(plan.Options.begin(), plan.Options.end(),
                                            [](const PlayOption& option) { return option.Combination(); });
    const PlayOption* chosen = nullptr;
    // The chance is drawn only when the plan holds a combination. If that pass yields nothing, the
    // ordinary options are judged next.
    if (combinations && _random.Chance(_tuning.AiCombinationChance))
        chosen = BestSet(plan, opponent, passQuality, true);
    if (!chosen) chosen = BestSet(plan, opponent, passQuality, false);
    // Nothing may fit, for instance when a fast set is wanted but the only fast options are
    // combinations, which the ordinary pass leaves out.
    if (!chosen) chosen = &plan.Conservative();
    _lastOwnLane = chosen->Lane;
    return *chosen;
}

const PlayOption* OpponentBrain::BestSet(const PlayPlanResult& plan, const TeamState& opponent, float passQuality,
                                         bool combinationsOnly) {
    const bool judged = passQuality >= 0.0f;
    // Rescales the quality so that 0.45 and below count as 0 and 0.8 and above as 1; 0.625 gives
    // 0.5. An unjudged pass counts as perfect.
    const float pass = judged ? base::Clamp01((passQuality - 0.45f) / 0.35f) : 1.0f;
    bool wantFast = combinationsOnly;
    // Speed is settled once for the whole pass, before any option is scored. A poor pass halves
    // the quick tendency and a perfect one raises it by half, up to a chance of 0.95.
    if (!combinationsOnly &&
        std::any_of(plan.Options.begin(), plan.Options.end(), [](const PlayOption& option) { return option.IsFast(); }))
        wantFast =
            _random.Chance(judged ? std::min(0.95f, (pass + 0.5f) * _profile.QuickTendency) : _profile.QuickTendency);

    Best<const PlayOption*> best;
    for (const PlayOption& option : plan.Options) {
        if (option.Template == PlayTemplateKind::FreeBall || option.IsFast() != wantFast ||
            option.Combination() != combinationsOnly)
            continue;
        // The blockers' positions are in world space, so the target is converted before the gaps
        // are measured.
        const float x = TeamSpace::ToWorld(_team.Side(), PlayPlanner::TargetU(option, _tuning), 0.0f).X;
        float block = 0.0f;
        for (const Athlete& blocker : opponent.FrontRowAthletes()) {
            const float gap = std::abs(blocker.Position().X - x);
            // Each front-row opponent within 1.4 m adds up to 1; a gap of 0.35 m adds 0.75.
            if (gap < 1.4f) block += 1.0f - gap / 1.4f;
        }
        const bool middle = option.Lane == Lane::Middle;
        float passTerm = 0.0f;
        // A high middle set loses 0.5 after a perfect pass and 1.3 after a poor one, while slow
        // sets to the wings gain up to 0.3 as the pass gets worse.
        if (judged && option.Template == PlayTemplateKind::HighMiddle)
            passTerm = (1.0f - pass) * -0.8f - 0.5f;
        else if (judged && !option.IsFast() && !middle)
            passTerm = (1.0f - pass) * 0.3f;

        const float repeat = _lastOwnLane == option.Lane ? -0.15f : 0.0f;
        const float preference = middle ? _profile.MiddleSetPreference : _profile.WingSetPreference;
        // Drawn only for options that passed the filter, so their number decides how far the
        // stream moves.
        const float noise = _random.Range(0.0f, 0.3f);
        float score = _team.Get(option.Hitter).Attributes().Attack * 0.6f + block * -0.9f + repeat + preference +
                      passTerm + noise;
        if (option.BackRow()) score += _tuning.BackRowSetWeight;
        best.Offer(score, &option);
    }
    // Points into the plan's own options, or is null when none fitted; `DecideSet` copies the
    // option before it returns.
    return *best;
}

// Each of three places is scored by its nearest opponent and the largest distance wins. With 1.0,
// 1.5 and 0.8 m, the middle place is open for a gap of 1.2 but not for 1.6.
std::optional<TeamPoint> OpponentBrain::OpenShortPlace(const TeamState& opponent, float v, float gap) const {
    Best<TeamPoint> widest;
    for (const float u : {-2.5f, 0.0f, 2.5f}) {
        const Vec3 place = TeamSpace::OpponentCourtToWorld(_team.Side(), u, v);
        float nearest = std::numeric_limits<float>::max();
        for (const Athlete& athlete : opponent.ActiveAthletes())
            nearest = std::min(nearest, Vec3::HorizontalDistance(athlete.Position(), place));
        widest.Offer(nearest, {u, v});
    }
    return widest.Score() > gap ? widest.Candidate() : std::nullopt;
}

std::optional<TeamPoint> OpponentBrain::DecideSetterTip(const TeamState& opponent) {
    if (!_random.Chance(_profile.SetterDumpTendency)) return std::nullopt;
    return OpenShortPlace(opponent, 1.8f, 1.2f);
}

// --- Attack ---

OpponentBrain::Attack OpponentBrain::DecideAttack(const TeamState& opponent, Vec3 contactPoint, bool blockFormed) {
    const TeamPoint contact = TeamSpace::ToLocal(_team.Side(), contactPoint);
    const float a = _profile.Aggression;
    // The side of the contact, so that one table of shots serves both wings: a positive factor on
    // `s` aims straight on, a negative one across.
    const float s = contact.U >= 0.0f ? 1.0f : -1.0f;
    const bool backRow = contact.V >= BackRowDepth && _tuning.BackRowAttack;

    // A profile that seeks open places never takes the other tip: if no place is open or the
    // chance fails, it goes on to the spikes.
    if (!backRow && _profile.SeekOpenShortTips) {
        const std::optional<TeamPoint> open = OpenShortPlace(opponent, 2.4f, 1.6f);
        if (open && _random.Chance(_profile.TipTendency)) return {open->U, open->V, ShotKind::Tip, 1.0f};
    } else if (!backRow && blockFormed && _random.Chance(_profile.TipTendency * 0.4f)) {
        return {s * -1.2f, 2.4f, ShotKind::Tip, 1.0f};
    }

    // Pulls most targets inwards for a cautious team: the factor is 1 at aggression 1 and 0.65 at
    // 0.
    const float k = 1.0f - 0.35f * (1.0f - a);
    // The columns are u, v, power and preference. From the back row the two shots at about half
    // depth get a negative preference.
    std::array<AttackShot, 5> shots{{
        {s * 3.6f * k, 7.8f * k, 1.0f, 0.8f},
        {s * -3.2f * k, 7.6f * k, 1.0f, 1.2f},
        {s * -3.9f, 4.6f, 0.95f, backRow ? -0.4f : 0.3f * a + 0.35f},
        {s * -0.9f, 7.2f * k, 1.0f, 0.5f},
        {s * -1.4f, 4.2f, 0.6f, backRow ? -0.4f : 0.35f},
    }};
    std::array<float, shots.size()> weights{};
    float sum = 0.0f;
    for (std::size_t i = 0; i < shots.size(); ++i) {
        // The aim is scattered before it is weighed, so the weight judges the very place that is
        // returned.
        shots[i].U += _random.Range(-ShotZoneJitter, ShotZoneJitter);
        shots[i].V += _random.Range(-ShotZoneJitter, ShotZoneJitter);
        weights[i] = ShotWeight(shots[i], opponent, contactPoint, contact.V);
        sum += weights[i];
    }
    const AttackShot& shot = shots[IndexAt(_random.Range(0.0f, sum), weights, [](float weight) { return weight; })];
    return {shot.U, shot.V, ShotKind::Spike, shot.Power};
}

float OpponentBrain::ShotWeight(const AttackShot& shot, const TeamState& opponent, Vec3 contactPoint,
                                float contactV) const {
    // Scores the nearest defender on the ground, the block at the point where the ball crosses the
    // net, and the risk of a target near the lines, then turns the total into a positive weight.
    const Vec3 target = TeamSpace::OpponentCourtToWorld(_team.Side(), shot.U, shot.V);
    float cover = 0.0f;
    for (const Athlete& defender : opponent.ActiveAthletes())
        if (!defender.IsAirborne())
            cover = std::max(cover, 1.0f - Vec3::HorizontalDistance(defender.Position(), target) / ShotReadRadius);

    // The ball crosses the net after the share of its way that lies on this side: from 0.5 m to a
    // target 7.5 m beyond, after one sixteenth. The lower limit keeps the divisor off zero.
    const float crossingX = contactPoint.X + (target.X - contactPoint.X) * contactV / std::max(0.1f, contactV + shot.V);
    float read = 0.0f;
    for (const Athlete& blocker : opponent.FrontRowAthletes()) {
        // An athlete on his way to a block at the net is judged by where he is going, any other by
        // where he stands.
        const bool blocks = blocker.Task() == AthleteTask::Block && std::abs(blocker.Target().Z) <= 1.0f;
        const float gap = std::abs((blocks ? blocker.Target() : blocker.Position()).X - crossingX);
        if (gap < 0.7f) read = std::max(read, (1.0f - gap / 0.7f) * 1.8f);
    }
    const bool risky = shot.V > 8.2f || std::abs(shot.U) > 3.6f;
    const float risk = risky ? (1.0f - _profile.Aggression) * 0.9f : 0.0f;
    // The exponential keeps each weight above zero, so every shot stays possible. An advantage of
    // 0.35 in the score makes a shot about 2.7 times as likely.
    return std::exp((shot.Preference - read * _profile.BlockReadWeight - risk - cover * ShotDefenderWeight) / 0.35f);
}

// --- Block ---

std::optional<AthleteId> OpponentBrain::DecideBlockCommit(std::span<const ThreatOption> threats,
                                                          const TeamState& opponent) {
    if (threats.empty()) return std::nullopt;
    if (!_random.Chance(_profile.BlockCommitEagerness)) return std::nullopt;
    // A remembered pattern overrides the scores, and no further draw is made. Without a threat in
    // the favourite lane the scoring below decides.
    if (_profile.AdaptsToPatterns)
        if (const std::optional<Lane> favourite = FavouriteLane())
            for (const ThreatOption& threat : threats)
                if (threat.Lane == *favourite) return threat.Attacker;

    Best<AthleteId> best;
    for (const ThreatOption& threat : threats) {
        // One draw for each threat, in the order given, so that order affects the result.
        const float noise = _random.Range(0.0f, 0.35f);
        const float wing = threat.Lane == Lane::Middle ? 0.0f : _profile.WingBlockPreference;
        best.Offer(opponent.Get(threat.Attacker).Attributes().Attack + noise + wing, threat.Attacker);
    }
    return best.Candidate();
}

std::optional<Lane> OpponentBrain::FavouriteLane() const {
    // A single set is no pattern yet.
    if (_opponentSetMemory.size() < 2) return std::nullopt;
    Best<Lane> favourite;
    for (const Lane lane : _opponentSetMemory)
        favourite.Offer(static_cast<float>(std::count(_opponentSetMemory.begin(), _opponentSetMemory.end(), lane)),
                        lane);
    return favourite.Candidate();
}

// --- Checkpoint ---

RandomCheckpoint OpponentBrain::CaptureCheckpoint(TeamCheckpoint& checkpoint) const {
    checkpoint.OpponentSetMemory.clear();
    for (const Lane lane : _opponentSetMemory) checkpoint.OpponentSetMemory.push_back(static_cast<std::int32_t>(lane));
    checkpoint.HasLastOwnLane = _lastOwnLane.has_value();
    // The lane written here without a last set is only a filler; the flag tells the two cases
    // apart.
    checkpoint.LastOwnLane = static_cast<std::int32_t>(_lastOwnLane.value_or(Lane::Left));
    return _random.CaptureCheckpoint();
}

void OpponentBrain::RestoreCheckpoint(const TeamCheckpoint& checkpoint, const RandomCheckpoint& random) {
    const auto isLane = [](std::int32_t lane) { return base::IsDefined(static_cast<Lane>(lane)); };
    const std::vector<std::int32_t>& memory = checkpoint.OpponentSetMemory;
    // The whole record is checked before the first field changes. The filler lane is not checked
    // when the flag says that there was no last set.
    CheckpointGuard::Require(std::ssize(memory) <= _profile.MemoryLength &&
                                 std::all_of(memory.begin(), memory.end(), isLane) &&
                                 (!checkpoint.HasLastOwnLane || isLane(checkpoint.LastOwnLane)),
                             "Invalid tactical memory");
    _opponentSetMemory.clear();
    for (const std::int32_t lane : memory) _opponentSetMemory.push_back(static_cast<Lane>(lane));
    _lastOwnLane.reset();
    if (checkpoint.HasLastOwnLane) _lastOwnLane = static_cast<Lane>(checkpoint.LastOwnLane);
    _random.RestoreCheckpoint(random);
}

} // namespace gameplay
