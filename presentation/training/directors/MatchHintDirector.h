#pragma once

#include <deque>
#include <set>
#include <string_view>

#include "engine/scene/Component.h"
#include "gameplay/core/MatchEventLog.h"
#include "presentation/training/directors/FollowedRunner.h"

namespace presentation {

/// Gives newcomers a short hint when its moment comes, once a match and seldom in a life.
class MatchHintDirector final : public engine::Component, public gameplay::IMatchEventSink {
public:
    explicit MatchHintDirector(MatchSessionController& session) : _session(session) {}

    void Publish(const gameplay::MatchEventPtr& event) override;

protected:
    void OnCreated() override;
    void OnTick() override;

private:
    void Reconcile();
    /// Nothing keeps the player from reading.
    bool CanShow() const;
    void Want(std::string_view hint);
    void Show(std::string_view hint);

    MatchSessionController& _session;
    FollowedRunner _runner;
    bool _eligible = false;
    std::deque<std::string_view> _pending;
    /// Wanted or shown in this match.
    std::set<std::string_view> _known;
    base::Subscription _following;
    base::Subscription _listening;
};

} // namespace presentation
