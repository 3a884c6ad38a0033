#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "engine/core/Math.h"
#include "engine/scene/Component.h"
#include "engine/scene/Node.h"
#include "gameplay/core/MatchEventLog.h"

namespace gameplay {
class MatchSimulation;
} // namespace gameplay

namespace presentation {

/// What a touch leaves behind for a moment: a word on the screen, a trail on the ball, a sway of the net.
class ImpactFeedback final : public engine::Component, public gameplay::IMatchEventSink {
public:
    /// Metres.
    static constexpr float NetSwayAmplitude = 0.07f;
    static constexpr float BlockSwayAmplitude = 0.035f;
    static constexpr float NetSwaySeconds = 0.6f;

    /// The match must outlive the node. The net is looked for below `parent`.
    static ImpactFeedback& Create(engine::Node& parent, gameplay::MatchSimulation& match);

    explicit ImpactFeedback(gameplay::MatchSimulation& match) : _match(match) {}

    void Publish(const gameplay::MatchEventPtr& event) override;

    /// Empty when there is nothing to say.
    std::string_view Cue() const;
    /// 0 to 3: how special the skill behind the last touch was.
    int SkillTier() const;
    gameplay::SkillLine SkillTierLine() const { return _skillLine; }
    /// The ball was struck hard just now.
    bool StrongTrail() const;
    /// The ball's next flight burns.
    void NotePerfectAttack();
    /// Whether that flight burns. Ask with every flight that is drawn.
    bool FireBall(std::int32_t segment);
    /// The net swings to the side to which `towardsZ` points, by metres.
    void SwayNet(float towardsZ, float amplitude);

    /// 0 to 0.75.
    static float Strength(gameplay::ContactKind kind, float speed);
    static std::string Callout(std::string_view athleteName, gameplay::SkillLine line, int level);
    static std::string_view ResultCue(gameplay::RallyEndReason reason, std::string_view evidence);

protected:
    void OnCreated() override;
    void OnTick() override;
    void OnPaused(bool paused) override;
    void OnDestroyed() override;

private:
    /// A moved part of the net, and where it hangs at rest.
    struct Part {
        engine::Ref<engine::Node> Node;
        engine::Vec3 Rest;
    };

    static constexpr float Never = -1.0f;

    float Now() const;
    void ShowCue(std::string_view cue, float seconds);
    void BeginPoint();
    void FeelContact(const gameplay::ContactRecord& contact);
    void FeelSkill(const gameplay::SkillMomentEvent& moment);
    void FeelRallyEnd(const gameplay::RallyResult& result);
    /// When the ball's current flight began.
    float FlightStart() const;
    void FindNet();
    void MoveNet();

    gameplay::MatchSimulation& _match;
    std::string _cue;
    // Match seconds.
    float _cueUntil = Never;
    float _trailUntil = Never;
    float _skillUntil = Never;
    int _skillTier = 0;
    gameplay::SkillLine _skillLine{};
    /// Published just before the touch to which it belongs.
    std::shared_ptr<const gameplay::SkillMomentEvent> _pendingMoment;
    bool _firePending = false;
    std::int32_t _fireSegment = -1;
    /// The last cue tells of a ball played on off the net.
    bool _netRecovery = false;

    float _swayAt = -10.0f;
    float _swayDirection = 1.0f;
    float _swayAmplitude = NetSwayAmplitude;
    bool _swaying = false;
    bool _netSearched = false;
    std::array<Part, 3> _net;
    bool _wasPaused = false;
    base::Subscription _listening;
};

} // namespace presentation
