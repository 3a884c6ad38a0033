#pragma once

#include <cstdint>
#include <map>
#include <set>
#include <string>

namespace presentation {

/// How a screen shows the offer of a video.
enum class AdOffer : std::int32_t { Hidden, Waiting, Ready };

/// Keeps the offers of videos from flickering: whether one is shown is decided once for each visit of a screen or
/// sheet, and holds until the player leaves.
class AdOfferGate {
public:
    using Visits = std::set<std::string>;

    /// Where the player is now. What was decided elsewhere is forgotten.
    void Visit(Visits visits);
    /// A video is there, or on its way.
    AdOffer Offer(const std::string& visit, const std::string& key, bool isReady, bool isComing);

private:
    Visits _open;
    /// By visit and key: whether the offer is shown.
    std::map<std::string, std::map<std::string, bool>> _shown;
};

} // namespace presentation
