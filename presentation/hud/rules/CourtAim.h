#pragma once

namespace presentation {

/// A place that the user aims at: `U` metres to the right as he faces the net, `V` metres beyond the net. His own half
/// has a negative `V`.
struct CourtAim {
    float U = 0.0f;
    float V = 0.0f;

    bool operator==(const CourtAim&) const = default;
};

} // namespace presentation
