#pragma once

#include <vector>

#include "engine/scene/Node.h"
#include "gameplay/core/Identifiers.h"
#include "gameplay/core/TeamSide.h"

namespace presentation {

class AthletePresenter;

/// Finds who draws an athlete. Everybody stands below one hall.
class DrawnAthletes {
public:
    explicit DrawnAthletes(const engine::Node& hall) : _hall(hall) {}

    /// Null for somebody who is not to be seen.
    AthletePresenter* Find(gameplay::TeamSide side, gameplay::AthleteId id);
    /// Looks through the hall again when somebody is missing next.
    void Renew() { _isFresh = false; }

private:
    const engine::Node& _hall;
    std::vector<engine::Ref<AthletePresenter>> _known;
    bool _isFresh = false;
};

} // namespace presentation
