#pragma once

#include <cstdint>
#include <optional>

#include "engine/core/Color.h"
#include "engine/core/Math.h"
#include "engine/scene/Component.h"
#include "gameplay/core/MatchEventLog.h"

namespace gameplay {
class BallFlightPlan;
class MatchSimulation;
} // namespace gameplay

namespace presentation {

class LiveMatch;

/// Gives strong strikes their weight: the camera is kicked, and ball and striker stand still for a few hundredths of a
/// second. Nothing of it under reduced motion.
class ImpactAccents final : public engine::Component, public gameplay::IMatchEventSink {
public:
    static constexpr float KickSeconds = 0.16f;
    static constexpr float StreakSeconds = 0.22f;
    static constexpr float FlashSeconds = 0.3f;

    /// Light strikes are held a little too.
    static inline bool StrikeHoldAlways = true;
    /// Streaks and a flash over the picture.
    static inline bool OverThePicture = false;

    /// The match must outlive the node.
    static ImpactAccents& Create(engine::Node& root, gameplay::MatchSimulation& match);

    explicit ImpactAccents(gameplay::MatchSimulation& match) : _match(match) {}

    void Publish(const gameplay::MatchEventPtr& event) override;

    /// 0 to 1, fading.
    float KickStrength() const;
    engine::Vec3 KickDirection() const { return _kickDirection; }
    bool Flashing() const;
    /// The runner asks for reduced motion.
    bool Quiet() const;

    /// Seconds by which the ball is drawn late at `t`.
    float BallDebt(float t);
    /// Seconds by which an athlete is drawn late. Only the striker ever is, in his strike.
    float PoseDebt(gameplay::TeamSide team, gameplay::AthleteId athlete, std::int64_t actionIdentity, float t);

    /// 0 to 1: for the camera and the picture.
    static float Weight(gameplay::ContactKind kind, float speed, int skillTier);
    /// 0 to 1: for the hold.
    static float FeelWeight(gameplay::ContactKind kind, float outgoing, int skillTier);

protected:
    void OnCreated() override;
    void OnGui() override;

private:
    static constexpr float LongAgo = -100.0f;

    struct HeldStrike {
        float Seconds = 0.0f;
        float ContactTime = 0.0f;
        float From = LongAgo;
        /// The flight of the strike has not begun yet.
        bool IsBinding = false;
        std::int32_t Segment = -1;
        gameplay::TeamSide Team{};
        std::optional<gameplay::AthleteId> Athlete;
        std::int64_t Action = -1;
    };

    void Hold(const gameplay::ContactRecord& contact, float simTime, float feel);
    void Kick(const gameplay::ContactRecord& contact, float weight);
    /// The struck ball flies right into a block, so it must not stand still.
    bool MeetsBlock(const gameplay::BallFlightPlan& flight) const;
    /// Match seconds since then; very many while nothing runs.
    float Since(float from) const;

    gameplay::MatchSimulation& _match;
    const LiveMatch* _runner = nullptr;
    HeldStrike _held;
    float _kickFrom = LongAgo;
    float _kickStrength = 0.0f;
    engine::Vec3 _kickDirection;
    float _streakFrom = LongAgo;
    float _streakStrength = 0.0f;
    float _flashFrom = LongAgo;
    engine::Color _flashColor = engine::Color::White;
    base::Subscription _listening;
};

} // namespace presentation
