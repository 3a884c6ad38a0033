/*
 * Builds the club's team on the turntable, dresses it and chooses what each athlete does. Build
 * makes a hidden line, one athlete a frame, and puts it in place of the old one when it is
 * complete. Wear, Feel and StandAtResult only note what is wanted or redress the line; Pose,
 * called each frame, turns that into a motion. A take of the result's mood goes first, and the
 * athlete's own idle plan fills the rest.
 */
#include "presentation/shell/backdrop/BackdropTeam.h"

#include <algorithm>
#include <array>
#include <utility>

#include "app/catalogues/KitCatalog.h"
#include "app/catalogues/ShoeCatalog.h"
#include "base/Clock.h"
#include "engine/core/Time.h"
#include "engine/models/Clip.h"
#include "gameplay/core/DefaultRosters.h"
#include "presentation/device/GraphicsTier.h"
#include "presentation/device/LeanPicture.h"
#include "presentation/imported_athlete/KitAppearance.h"
#include "presentation/imported_athlete/clothing/AthleteClothing.h"
#include "presentation/imported_athlete/dressing/KitDressing.h"
#include "presentation/shell/backdrop/AppBackdrop.h"
#include "presentation/shell/backdrop/MenuStage.h"
#include "presentation/shell/backdrop/StillFigure.h"

namespace presentation {

using engine::Node;
using engine::Time;
using engine::Vec3;
using enum ImportedMotion;

namespace {

constexpr std::array WholeIdles{IdleRelaxed, HappyIdle, HappyIdleOther};
constexpr std::array TakesOnStandingFeet{HappyIdle, HappyIdleOther, HappyGesture, Victory, VictoryOther};
constexpr float StanceChangeSeconds = 1.2f;

/// Degrees by which an athlete turns away for each metre from the middle, and by chance at most.
constexpr float TurnPerMetre = 7.0f, TurnByChance = 7.0f;
/// Seconds by which the clocks of two athletes differ at most.
constexpr float LongestPhase = 5.0f;
/// Seconds by which each athlete cheers later than the one before.
constexpr float MoodDelay = 0.11f;

} // namespace

// Either Body or Figure is set, never both. Place is a node below the line's root and lives as
// long as that does.
struct BackdropTeam::Athlete {
    Node& Place;
    std::unique_ptr<ImportedAthleteAdapter> Body;
    /// In its place when there is none.
    std::unique_ptr<StillFigure> Figure;
    bool IsLibero = false;
    // Shifts only the time given to the body, so that equal loops do not run in step; plans and
    // moods use the common clock.
    float Phase = 0.0f;
    HomeIdlePlan Idle{};
    ImportedMotion Drawn = SocialIdle;
};

/// Seven athletes below a node of their own.
struct BackdropTeam::Line {
    engine::Ref<Node> Root;
    std::vector<Athlete> Athletes;

    // Inactive until Build has finished, so nobody sees half a team.
    explicit Line(Node& turntable) : Root(Node::Create("Menu team", &turntable)) { Root->SetActive(false); }
    ~Line() {
        // Bodies and figures stand on nodes below Root, so they go before it does.
        Athletes.clear();
        engine::Destroy(Root);
    }
    Line(const Line&) = delete;
    Line& operator=(const Line&) = delete;
};

// Seeded by the clock, so angles and idles differ from one start to the next.
BackdropTeam::BackdropTeam(Node& turntable)
    : _turntable(turntable), _dice(static_cast<std::uint64_t>(base::Clock::Current().UtcTicks())) {}
// Defined here because destroying the line needs its full type.
BackdropTeam::~BackdropTeam() = default;

// ---- Who stands there

engine::Routine BackdropTeam::Build(bool women) {
    _library = ImportedAthleteLibrary::LoadWithMoods();
    // Wear may be called while this routine waits, and then reaches only the old line. The copy
    // shows at the end whether the new one must be dressed again.
    const Clothes worn = _clothes;
    auto line = std::make_unique<Line>(_turntable);
    for (std::size_t i = 0; i < MenuStage::Spots.size(); ++i) {
        co_yield engine::NextFrame;
        Add(*line, i, women);
    }
    co_yield engine::NextFrame;
    // The old line is destroyed only now, so a team stands there during the whole rebuild.
    _line = std::move(line);
    if (worn != _clothes) DressAll();
    _isWomens = women;
    _isLightened = false;
    // The plans were rolled for the former team. _moodBegan stays, so a mood under way goes on
    // from where it was.
    _moodPlans.clear();
    _line->Root->SetActive(true);
}

void BackdropTeam::Add(Line& line, std::size_t index, bool women) const {
    // The roster must have at least as many athletes as there are spots.
    const gameplay::RosterAthlete member = gameplay::DefaultRosters::PlayerClub().Athletes()[index];
    const Vec3 spot = MenuStage::Spots[index];
    Node& place = Node::Create("Staged club athlete " + std::to_string(index + 1), line.Root.Get());
    const float chance = _dice.Range(-TurnByChance, TurnByChance);
    // An athlete 2 metres along X stands at 180 - 14 = 166 degrees, give or take 7.
    place.SetLocal(spot, engine::Quaternion::Yaw(180.0f - TurnPerMetre * spot.X + chance));

    const bool isLibero = member.Role == gameplay::Role::Libero;
    // The same people as on the court.
    const BodyOrder order{.StandingReach = member.Attributes.StandingReach,
                          .Appearance = member.Id.Value,
                          .Female = women,
                          .Reduced = LeanPicture::IsOn()};
    auto body = ImportedAthleteAdapter::TryCreate(place, _library, order, KitAppearance::Regular(_clothes.Kit));
    if (body) body->StandOn(SocialIdle, TakesOnStandingFeet);
    auto figure =
        body ? nullptr : std::make_unique<StillFigure>(place, static_cast<int>(index), member.Attributes.StandingReach);
    line.Athletes.push_back({place, std::move(body), std::move(figure), isLibero, _dice.Range(0.0f, LongestPhase)});
    Dress(line.Athletes.back());
}

void BackdropTeam::Dress(const Athlete& athlete) const {
    const app::KitDefinition& kit = app::KitCatalog::Resolve(_clothes.Kit);
    // Without a body there is no dressing to change, so the figure must be dealt with first; it
    // wears no chosen shoes.
    if (athlete.Figure)
        return athlete.Figure->Wear(
            athlete.IsLibero ? KitAppearance::UserLibero(kit.Id) : KitAppearance::Regular(kit.Id),
            KitAppearance::Number(kit));
    KitAppearance::Dress(athlete.Body->Dressing(), kit, app::ShoeCatalog::Resolve(_clothes.Shoe), athlete.IsLibero);
}

void BackdropTeam::Wear(const Clothes& clothes) {
    if (clothes == _clothes) return;
    _clothes = clothes;
    if (_line) DressAll();
}

void BackdropTeam::DressAll() {
    for (const Athlete& athlete : _line->Athletes) Dress(athlete);
    // Makes Pose lighten the athletes once more in their new clothes.
    _isLightened = false;
}

int BackdropTeam::Count() const { return _line ? static_cast<int>(_line->Athletes.size()) : 0; }

// Null for an index outside the line, and also for an athlete who is only a still figure.
ImportedAthleteAdapter* BackdropTeam::Body(int athlete) const {
    return athlete < 0 || athlete >= Count() ? nullptr : _line->Athletes[static_cast<std::size_t>(athlete)].Body.get();
}

// Needs a line and throws outside it, so ask Count first. A still figure keeps the initial
// SocialIdle.
ImportedMotion BackdropTeam::Drawn(int athlete) const {
    return _line->Athletes.at(static_cast<std::size_t>(athlete)).Drawn;
}

// ---- What they do

void BackdropTeam::Feel(BackdropMood mood) {
    // Repeating the same mood does not restart it, so this may be called on every rebuild.
    if (std::exchange(_mood, mood) != mood) RestartMood();
}

void BackdropTeam::RestartMood() {
    _moodBegan = Time::Now();
    // Empty plans make the next Pose roll new ones.
    _moodPlans.clear();
}

void BackdropTeam::StandAtResult(bool isThere) {
    // Only the step away from the result is stamped; further calls with false keep that time.
    if (_isAtResult && !isThere) _leftResultAt = Time::Now();
    _isAtResult = isThere;
}

// The finder holds this object and must not outlive it. It finds nothing without a library or
// clip, or for motions that do not suit the women's team.
TakeFinder BackdropTeam::Finder() const {
    return [this](ImportedMotion motion) -> std::optional<PlannedTake> {
        if (!_library || (_isWomens && ImportedAthleteLibrary::NotOnWomen(motion))) return std::nullopt;
        const MotionRecord* record = _library->FindExact(motion);
        if (!record || !record->Clip) return std::nullopt;
        return PlannedTake{record->Loop, record->Clip->Length()};
    };
}

void BackdropTeam::RollMood() {
    if (_mood == BackdropMood::Idle || !_moodPlans.empty()) return;
    _moodPlans = ResultMoodPlan::Roll(_mood == BackdropMood::Celebrate, Count(), Finder(), _dice);
}

// Nothing means that the athlete idles. With reduced motion it is the plan's first looping step,
// or SocialIdle, and only at the result.
std::optional<BackdropTeam::Take> BackdropTeam::MoodTake(std::size_t athlete, bool reducedMotion) const {
    if (_mood == BackdropMood::Idle || athlete >= _moodPlans.size()) return std::nullopt;
    const ResultMoodPlan::Plan& plan = _moodPlans[athlete];
    const TakeFinder find = Finder();
    if (reducedMotion) {
        const auto loop = std::ranges::find_if(plan, [&](const auto& step) { return find(step.Motion)->Loops; });
        return _isAtResult ? Take{loop == plan.end() ? SocialIdle : loop->Motion} : std::optional<Take>();
    }
    // The fourth athlete starts 3 * 0.11 = 0.33 seconds after the first.
    const float delay = MoodDelay * static_cast<float>(athlete);
    const auto moment = ResultMoodPlan::At(plan, Time::Now() - _moodBegan - delay);
    if (!moment) return _isAtResult ? Take{SocialIdle} : std::optional<Take>();
    // Taken without a check, as the plans were rolled through the same finder; whoever changes the
    // team must clear them.
    const PlannedTake take = *find(moment->Motion);
    // Now minus Into is when the take began. One begun before the player left the result plays to
    // its end, while loops and later takes give way to idling.
    const bool endsTake = !take.Loops && Time::Now() - moment->Into < _leftResultAt;
    if (!_isAtResult && !endsTake) return std::nullopt;
    return Take{moment->Motion, take.Loops ? 0.0f : base::Clamp01(moment->Into / take.Length)};
}

void BackdropTeam::Pose(const Frame& frame) {
    if (!_line) return;
    // Waits until no clothing is being sewn, then goes over the athletes once until they are
    // dressed again.
    if (!_isLightened && !AthleteClothing::IsSewing()) {
        for (const Athlete& athlete : _line->Athletes) GraphicsTier::LightenAthlete(athlete.Place);
        _isLightened = true;
    }
    RollMood();
    const float now = Time::Now();
    const TakeFinder find = Finder();
    for (std::size_t i = 0; i < _line->Athletes.size(); ++i) {
        Athlete& athlete = _line->Athletes[i];
        if (!athlete.Body) continue;
        std::optional<Take> take = MoodTake(i, frame.ReducedMotion);
        // Idling starts afresh after a cheer instead of picking up an old plan.
        if (take || frame.ReducedMotion)
            athlete.Idle.Reset();
        else
            athlete.Idle.Advance(now, frame.StandOnly, find, _dice);
        if (!take) take = Take{athlete.Idle.Motion(), athlete.Idle.Progress(now)};
        // This Idle is the motion, not the athlete's plan of that name; it stands in when the
        // wanted one cannot be found.
        athlete.Drawn = find(take->Motion) ? take->Motion : Idle;
        athlete.Body->Sample({.Time = now + athlete.Phase,
                              .Motion = athlete.Drawn,
                              .ActionProgress = take->Progress,
                              .ReducedMotion = frame.ReducedMotion,
                              .RestChangeSeconds = StanceChangeSeconds,
                              .KeepStandingSway = true,
                              .WholeLoops = WholeIdles});
    }
}

} // namespace presentation
