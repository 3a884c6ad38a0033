/*
 * Looks up an athlete's presenter in a remembered list, and gathers that list anew only when the
 * lookup fails while it is stale or holds an empty reference.
 */
#include "presentation/ball_and_cameras/ball/DrawnAthletes.h"

#include "presentation/athletes/AthletePresenter.h"

namespace presentation {

AthletePresenter* DrawnAthletes::Find(gameplay::TeamSide side, gameplay::AthleteId id) {
    for (int search = 0;; ++search) {
        bool isComplete = _isFresh;
        for (const engine::Ref<AthletePresenter>& athlete : _known) {
            if (!athlete)
                isComplete = false;
            else if (athlete->Team() == side && athlete->Id() == id && athlete->Owner().IsActive())
                return athlete;
        }
        if (isComplete || search > 0) return nullptr;
        // Inactive ones are kept too, so one switched on later is found without another search.
        const auto found = _hall.GetAllBelow<AthletePresenter>(engine::Inactive::Include);
        _known.assign(found.begin(), found.end());
        _isFresh = true;
    }
}

} // namespace presentation
