#pragma once

#include <array>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "gameplay/core/Contact.h"
#include "gameplay/core/PlayOption.h"
#include "gameplay/core/RallyResult.h"
#include "gameplay/simulation/PerSide.h"

namespace gameplay {
class MatchSimulation;
} // namespace gameplay

namespace presentation {

/// Remembers a rally, to say who won the point and whether the user read the attack. In the match's English, apart from
/// names.
class PointStory {
public:
    /// Between the parts of a line.
    static constexpr std::string_view Separator = " · ";
    /// The user's block went with another attacker.
    static constexpr std::string_view WrongRead = "WRONG READ";

    /// The match must live as long.
    explicit PointStory(const gameplay::MatchSimulation& match) : _match(match) {}

    void Touched(const gameplay::ContactRecord& contact);
    /// The attackers of whom the user could choose one to block.
    void Threatened(std::vector<gameplay::ThreatOption> threats) { _threats = std::move(threats); }
    /// The one whom he had chosen when the choice closed.
    void Committed(std::optional<gameplay::AthleteId> attacker) { _committed = attacker; }
    /// The rally is over and told.
    void Forget();

    /// The call, and who made the point.
    std::string Label(std::string_view call, const gameplay::RallyResult& result) const;
    /// Why it was won; what the user's block had to do with it comes first.
    std::string Evidence(const gameplay::RallyResult& result) const;

    /// "#7 SURNAME", or empty when nobody earned it.
    std::string PointCredit(const gameplay::RallyResult& result) const;
    std::string BlockReadEvidence(const gameplay::RallyResult& result) const;
    std::string Credit(gameplay::TeamSide side, gameplay::AthleteId athlete) const;
    /// In capitals.
    static std::string Surname(std::string_view name);

private:
    static constexpr std::size_t ContactKinds = 10;

    struct Touches {
        std::array<std::optional<gameplay::ContactRecord>, ContactKinds> ByKind;
        std::optional<gameplay::ContactRecord> Last;
    };

    /// The touch that won the point, if one did.
    const gameplay::ContactRecord* Winner(const gameplay::RallyResult& result) const;

    const gameplay::MatchSimulation& _match;
    gameplay::PerSide<Touches> _touches;
    std::vector<gameplay::ThreatOption> _threats;
    std::optional<gameplay::AthleteId> _committed;
    /// Who of the other team struck or tipped last.
    std::optional<gameplay::AthleteId> _rivalAttacker;
};

} // namespace presentation
