#pragma once

#include <cstdint>
#include <memory>
#include <optional>

#include "gameplay/physics/ContactSolver.h"
#include "gameplay/physics/PlannedContact.h"
#include "presentation/hud/HudState.h"

namespace presentation {

/// The user's attack: off a set, or straight off a reception.
class SpikeControls {
public:
    static constexpr float ChargeSeconds = 0.8f;
    static constexpr float TipPower = 0.65f;

    struct Shot {
        gameplay::ShotKind Kind;
        gameplay::AttackDirection Direction;
        CourtAim Aim;
        float Power;
    };
    using Preview = std::optional<gameplay::ContactSolver::SpikePreview>;

    explicit SpikeControls(HudState& state) : _state(state) {}

    bool ChipsOffered() const;
    /// The spike of a column, 0 to 2. Only with a hitter.
    SpikeChip Chip(int column) const;
    /// 0 without a held chip.
    float HoldPower() const;

    /// A finger that is lifted within `leastSeconds` does not swing.
    void BeginHold(int column, const Press& press, float leastSeconds);
    /// The finger leaves the chip that it held.
    void ReleaseHold(InputStamp stamp);
    /// Tips now, or when the attack's window opens.
    void TapTip(int column);
    /// Answers the open attack, unless it is too early for that.
    void AttackRelease(const Shot& shot, InputStamp stamp);
    void Tip(CourtAim aim, InputStamp stamp);
    /// Only during a first-ball choice.
    void FirstBallRelease(const Shot& shot, InputStamp stamp, LessonInputSource source);

    // Each frame.
    void SwingHeldSpike();
    void SwingArmedTip();

    /// How the ball would fly. Solved when the question changes, and at most once a frame: ask only while painting.
    const Preview& SpikePreview(CourtAim aim, float power);
    int SpikePreviewSolves() const { return _solves; }
    /// 0 when there is no preview.
    float SpikeKmh(CourtAim aim, float power);

private:
    struct AimKey {
        CourtAim Aim;
        float Power;
        gameplay::OpportunityId Opportunity;
        std::int32_t Segment;
        std::shared_ptr<const gameplay::PlannedContact> Planned;
        std::optional<std::int32_t> Play;

        bool operator==(const AimKey&) const = default;
    };

    /// Only with a hitter.
    float ContactSimTime() const;
    float RealSecondsLeft() const;
    void Swing(InputStamp stamp);
    bool MustWait(MatchMoment at) const;

    HudState& _state;
    std::optional<AimKey> _previewKey;
    Preview _preview;
    std::int64_t _previewFrame = -1;
    int _solves = 0;
};

} // namespace presentation
