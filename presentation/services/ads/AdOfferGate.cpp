/*
 * Fixes the visibility of an offer at the first question in a visit and drops it once that visit
 * is no longer open.
 */
#include "presentation/services/ads/AdOfferGate.h"

#include <utility>

namespace presentation {

void AdOfferGate::Visit(Visits visits) {
    _open = std::move(visits);
    std::erase_if(_shown, [this](const auto& entry) { return !_open.contains(entry.first); });
}

AdOffer AdOfferGate::Offer(const std::string& visit, const std::string& key, bool isReady, bool isComing) {
    if (!_open.contains(visit)) Visit({visit});
    // An existing entry wins: a video that arrives later reveals nothing.
    if (!_shown[visit].try_emplace(key, isReady || isComing).first->second) return AdOffer::Hidden;
    return isReady ? AdOffer::Ready : AdOffer::Waiting;
}

} // namespace presentation
