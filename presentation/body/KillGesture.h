#pragma once

#include <array>
#include <optional>

#include "base/Lists.h"
#include "gameplay/core/Identifiers.h"
#include "presentation/body/ImportedMotion.h"

namespace gameplay {
class MatchSimulation;
struct RallyEndedEvent;
} // namespace gameplay

namespace presentation {

/// What the scorer of a finishing attack does before he joins the others: a part of a clip, in seconds.
struct KillGesture {
    static constexpr std::array Takes{ImportedMotion::Victory, ImportedMotion::VictoryOther, ImportedMotion::Excited,
                                      ImportedMotion::FlexCheer, ImportedMotion::DanceHipHop};

    static bool IsTake(ImportedMotion motion) { return base::Contains(Takes, motion); }

    gameplay::AthleteId Scorer;
    ImportedMotion Take = ImportedMotion::Victory;
    float From = 0.0f;
    float To = 0.0f;
    /// Of the whole clip; 0 while that is unknown.
    float Length = 0.0f;

    float Seconds() const { return To - From; }
    /// Seconds from the end of the rally until a replay may follow it.
    float ReplayAfter() const { return Seconds() + 1.7f; }

    /// That of a point, if anybody makes one. Women have some of their own.
    static std::optional<KillGesture> Of(const gameplay::MatchSimulation& match, const gameplay::RallyEndedEvent& ended,
                                         bool womensTeam);
};

} // namespace presentation
