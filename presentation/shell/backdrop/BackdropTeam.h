#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/scene/Node.h"
#include "engine/scene/Routine.h"
#include "presentation/imported_athlete/ImportedAthleteAdapter.h"
#include "presentation/shell/backdrop/IdlePlans.h"

namespace presentation {

enum class BackdropMood : std::int32_t;

/// The club's seven on the turntable: who they are, what they wear, and what they do.
class BackdropTeam {
public:
    /// Ids of the catalogues.
    struct Clothes {
        std::string Kit = "harbor";
        std::string Shoe = "court";

        friend bool operator==(const Clothes&, const Clothes&) = default;
    };

    explicit BackdropTeam(engine::Node& turntable);
    ~BackdropTeam();

    /// A new team in the place of the present one, which goes once all of the new one stand. An athlete in each step.
    engine::Routine Build(bool women);
    /// For those who stand, and all who come.
    void Wear(const Clothes& clothes);
    const Clothes& Worn() const { return _clothes; }

    void Feel(BackdropMood mood);
    /// The present mood from its beginning.
    void RestartMood();
    /// The team is seen beside a result. Elsewhere its mood ends with the take that is being played.
    void StandAtResult(bool isThere);

    struct Frame {
        /// Nobody begins anything new.
        bool StandOnly = false;
        bool ReducedMotion = false;
    };
    /// While the turntable shows its front: feet keep to the floor that they stand on.
    void Pose(const Frame& frame);

    bool Stands() const { return _line != nullptr; }
    bool IsWomens() const { return _isWomens; }
    int Count() const;
    /// Null where a still figure stands.
    ImportedAthleteAdapter* Body(int athlete) const;
    ImportedMotion Drawn(int athlete) const;

private:
    struct Athlete;
    struct Line;

    void Add(Line& line, std::size_t index, bool women) const;
    void Dress(const Athlete& athlete) const;
    void DressAll();
    void RollMood();
    TakeFinder Finder() const;
    /// What the mood makes an athlete do, if anything; `progress` is that of a take that plays once.
    struct Take {
        ImportedMotion Motion;
        float Progress = 0.0f;
    };
    std::optional<Take> MoodTake(std::size_t athlete, bool reducedMotion) const;

    engine::Node& _turntable;
    std::unique_ptr<Line> _line;
    ImportedAthleteLibrary::Ptr _library;
    Clothes _clothes;
    bool _isWomens = false;
    /// The clothes of the present team are being sewn; its bounds are to be measured after that.
    bool _isLightened = false;
    mutable gameplay::DeterministicRandom _dice;

    BackdropMood _mood{};
    bool _isAtResult = false;
    /// When the mood began, and when its result was left.
    float _moodBegan = 0.0f, _leftResultAt = 0.0f;
    /// For the present team and mood; empty when they are to be rolled.
    std::vector<ResultMoodPlan::Plan> _moodPlans;
};

} // namespace presentation
