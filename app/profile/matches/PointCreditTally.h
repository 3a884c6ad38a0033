#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <optional>

#include "gameplay/core/Contact.h"

namespace gameplay {
struct MatchEvent;
enum class RallyEndReason : std::int32_t;
} // namespace gameplay

namespace app {

/// Who won the user's points. The athletes go by their place in the player club's roster.
class PointCreditTally {
public:
    using Counts = std::array<std::int32_t, 7>;

    /// The lowest quality of a dig that earns a credit.
    static constexpr float CleanDigQuality = 0.5f;

    explicit PointCreditTally(gameplay::TeamSide user);

    void Publish(const gameplay::MatchEvent& event);

    /// All credits of an athlete, up to 99, and those of each kind.
    const Counts& Credits() const { return _credits; }
    const Counts& Kills() const { return _kills; }
    const Counts& Blocks() const { return _blocks; }
    const Counts& Aces() const { return _aces; }
    const Counts& Digs() const { return _digs; }

private:
    void CreditPoint(gameplay::RallyEndReason reason);
    void Credit(gameplay::AthleteId athlete, Counts& kind);

    gameplay::TeamSide _user;
    Counts _credits{};
    Counts _kills{};
    Counts _blocks{};
    Counts _aces{};
    Counts _digs{};
    std::map<std::int32_t, std::size_t> _index;
    /// The user's last contact in the rally, of each kind and of any.
    std::map<gameplay::ContactKind, gameplay::ContactRecord> _last;
    std::optional<gameplay::ContactRecord> _lastAny;
};

} // namespace app
