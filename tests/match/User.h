#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "base/Subscription.h"
#include "gameplay/simulation/MatchSimulation.h"

namespace match {

/// Somebody who answers what he is asked, through commands only, at a moment of his choice.
class User : public gameplay::IMatchEventSink {
public:
    static constexpr int MostFrames = 60 * 60 * 40;

    explicit User(const gameplay::MatchConfig& config);

    void Publish(const gameplay::MatchEventPtr& event) override;
    /// Answers every prompt once, `Late` seconds after its best moment.
    void Play();

    template <typename Command, typename... Args>
    void Send(Args... args) {
        Match.Commands().Enqueue(std::make_shared<const Command>(gameplay::TeamSide::Near, args..., Now()));
    }
    double Now() const { return Match.Clock().RealTimeElapsed(); }

    gameplay::MatchSimulation Match;
    float FrameSeconds = 1.0f / 60.0f;
    float Late = 0.0f;
    std::set<std::string> Refusals;
    std::array<int, 10> Contacts{};

protected:
    virtual void Answer(gameplay::PromptKind kind, gameplay::OpportunityId id);

private:
    bool IsDue(const gameplay::MatchSimulation::OpenPrompt& prompt) const;

    base::Subscription _listening;
    std::vector<gameplay::PlayOption> _sets;
    std::vector<gameplay::ThreatOption> _threats;
    float _attackAt = 0.0f;
    std::set<std::int32_t> _answered;
};

} // namespace match
