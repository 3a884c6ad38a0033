#pragma once

#include <array>
#include <optional>

#include "gameplay/core/Identifiers.h"
#include "presentation/imported_athlete/ImportedMotion.h"

namespace gameplay {
class MatchSimulation;
struct RallyEndedEvent;
} // namespace gameplay

namespace presentation {

/// What the scorer of a finishing attack does before he joins the others: a part of a clip, in seconds.
struct KillGesture {
    static constexpr std::array Takes{ImportedMotion::Victory, ImportedMotion::VictoryOther, ImportedMotion::Excited,
                                      ImportedMotion::FlexCheer, ImportedMotion::DanceHipHop};

    gameplay::AthleteId Scorer;
    ImportedMotion Take = ImportedMotion::Victory;
    float From = 0.0f;
    float To = 0.0f;
    /// Of the whole clip.
    float Length = 0.0f;

    float Seconds() const { return To - From; }

    /// Unbuilt: which gesture follows a point. Until then nobody makes one.
    static std::optional<KillGesture> Of(const gameplay::MatchSimulation&, const gameplay::RallyEndedEvent&) {
        return std::nullopt;
    }
};

} // namespace presentation
