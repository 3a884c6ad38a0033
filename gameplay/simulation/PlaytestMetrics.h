#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "gameplay/core/MatchEventLog.h"
#include "gameplay/simulation/PerSide.h"

namespace gameplay {

class MatchSimulation;

/// Counts what happens in one match. Add it to the match's event log; it changes nothing there.
class PlaytestMetrics final : public IMatchEventSink {
public:
    /// Keeps looking at the match.
    explicit PlaytestMetrics(const MatchSimulation& sim);

    void Publish(const MatchEventPtr& event) override;

    /// How often each of some texts came up, in the order in which they first did.
    struct Tally {
        std::vector<std::string> Names;
        std::vector<std::int32_t> Counts;

        void Add(std::string_view name);
        std::int32_t Count(std::string_view name) const;
    };

    /// A user's athlete who received or dug.
    struct ReceiverStats {
        AthleteId Athlete;
        std::int32_t Passes = 0;
        std::int32_t Dives = 0;
        std::string Name;
        std::string Role;
    };

    /// Which program played the match; set by whoever runs it.
    std::string Build;
    bool HumanControlled;

    // --- Both teams
    std::int32_t CompletedRallies = 0;
    std::int32_t Contacts = 0;
    /// Digs count as receives too.
    std::int32_t Receives = 0;
    std::int32_t Recoveries = 0;
    /// Digs of a ball that came off the team's own block.
    std::int32_t BlockRecoveries = 0;
    float ReceptionQualityTotal = 0.0f;
    PerSide<std::int32_t> ServeAces;
    PerSide<std::int32_t> ServeErrors;
    PerSide<std::int32_t> ServesInPlay;
    /// Points that the server's team won before the other had played the ball twice.
    PerSide<std::int32_t> ServeWonPoints;
    /// "Near/Attack/kill": team, kind of contact, and kill, out, net, blocked, dug or other.
    Tally AttackOutcomes;
    /// "Near/quick/kill": the same by the set's tempo: quick, fast, high or none.
    Tally AttackTempoOutcomes;
    /// "Near/AttackKill": who won points, and how.
    Tally PointReasons;
    /// Runs of more than two free balls or safe returns, and the longest.
    std::int32_t SafeReturnChains = 0;
    std::int32_t SafeReturnChainMax = 0;
    /// Real seconds, pauses left out.
    float ActiveRallySeconds = 0.0f;
    float LongestRallySeconds = 0.0f;
    std::vector<float> RallyDurations;

    // --- The user's decisions
    /// Questions that the user answered or let pass.
    std::int32_t HumanDecisions = 0;
    /// Real seconds that he had for them, and how often less than 0.6.
    float DecisionReadableSeconds = 0.0f;
    std::int32_t ShortDecisions = 0;
    std::int32_t MissedReceptions = 0;
    std::int32_t EmergencyReceptions = 0;

    // --- The user's receptions
    std::vector<ReceiverStats> UserReceivers;
    std::int32_t UserStandingPasses = 0;
    std::int32_t UserDivingSaves = 0;
    std::int32_t UserTipPasses = 0;
    std::int32_t UserMissedTips = 0;
    std::int32_t UserUnreachableTips = 0;
    std::int32_t PhysicalReachMisses = 0;
    /// Fifths of the quality, worst first.
    std::array<std::int32_t, 5> UserContactQualityHistogram{};

    // --- The user's sets and attacks
    std::int32_t UserSetOpportunities = 0;
    std::int32_t UserFastSetOpportunities = 0;
    std::int32_t UserNoHitterOpportunities = 0;
    /// Why sets were not on offer.
    Tally SetLimitations;
    std::int32_t UserFastSetsTaken = 0;
    std::int32_t UserEmergencySets = 0;
    std::int32_t UserFreeBalls = 0;
    std::int32_t Tips = 0;
    std::int32_t Spikes = 0;
    std::int32_t UserAttacksBlocked = 0;
    std::int32_t UserAttacksTooledOut = 0;

    // --- The user's block
    std::int32_t UserBlockCommits = 0;
    /// Commitments too late for a second blocker.
    std::int32_t UserLateBlockCommits = 0;
    std::int32_t UserBlockReadsCorrect = 0;
    std::int32_t UserBlockReadsWrong = 0;
    std::int32_t UserBlockPoints = 0;
    std::int32_t UserCommittedBlockPoints = 0;

    std::int32_t AttackOutcome(TeamSide team, ContactKind kind, std::string_view outcome) const;
    std::int32_t AttackTempoOutcome(TeamSide team, std::string_view tempo, std::string_view outcome) const;
    std::int32_t PointsByReason(TeamSide scorer, RallyEndReason reason) const;
    std::int32_t AttacksByKind(TeamSide team, ContactKind kind) const;

private:
    /// The user's reception that is being waited for.
    struct Reception {
        OpportunityId Opportunity;
        AthleteId Receiver;
        bool RequiresDive;
        bool IsTip;
    };
    /// An attack whose outcome is not known yet.
    struct Attack {
        TeamSide Team;
        ContactKind Kind;
        std::string_view Tempo;
    };
    struct Rally {
        std::optional<double> Start;
        std::optional<TeamSide> Server;
        /// Nobody has touched the serve yet.
        bool ServePending = false;
        std::int32_t ReceivingContacts = 0;
        PerSide<std::string_view> SetTempo{{"none", "none"}};
    };
    struct UserBlock {
        std::optional<AthleteId> Target;
        bool Committed = false;
    };

    void On(const PlayOptionsChangedEvent& event);
    void On(const ReceivePromptEvent& event);
    void On(const PromptClosedEvent& event);
    void On(const BlockCommittedEvent& event);
    void On(const RallyEndedEvent& event);
    void On(const ContactRecord& contact);

    void RecordWindow(TeamSide team, OpportunityId opportunity, float time);
    void CountDecision(const PromptClosedEvent& event);
    void BeginRally(TeamSide server);
    void CountServe(RallyEndReason reason, TeamSide scorer);
    void StartAttack(const ContactRecord& contact);
    void ResolveAttack(std::string_view outcome);
    void CountReception(const ContactRecord& contact);
    void CountUserReception(const ContactRecord& contact);
    void CountUserContact(ContactKind kind);
    void CloseChain();
    ReceiverStats& StatsOf(AthleteId athlete);
    const PlayOption* ChosenPlay(TeamSide team) const;
    bool IsUser(TeamSide team) const;

    const MatchSimulation& _sim;
    std::set<std::int32_t> _setOffers;
    std::set<std::int32_t> _decisions;
    /// By opportunity: the real seconds that the user had when he was asked.
    std::map<std::int32_t, float> _windows;
    std::optional<Reception> _reception;
    std::optional<ContactRecord> _lastContact;
    std::optional<Attack> _attack;
    Rally _rally;
    UserBlock _userBlock;
    std::int32_t _chain = 0;
};

} // namespace gameplay
