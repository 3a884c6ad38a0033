#pragma once

#include <array>
#include <optional>
#include <string_view>

#include "presentation/hud/HudState.h"

namespace presentation {

class CourtMarkers;

/// The user's serve, by held chip or by swipe. One that comes before the whistle waits for it.
class ServeControls {
public:
    struct Chip {
        std::string_view Key;
        float U;
    };
    /// From the left.
    static constexpr std::array<Chip, 3> Chips{
        {{"serve.corner", -3.6f}, {"serve.middle", 0.0f}, {"serve.corner", 3.6f}}};
    static constexpr float ChargeSeconds = 1.3f;

    explicit ServeControls(HudState& state) : _state(state) {}

    bool ChipsOffered() const {
        return _state.ChipsShow() && CanServe() && !_state.ServeAnswered() && !_state.WarmUpHolds();
    }
    /// The server is at his place before the prompt.
    bool ServerAtSpot() const;
    bool Queued() const { return _queued.has_value(); }
    /// 0 without a held chip.
    float HoldPower() const;
    /// Until a held chip has its full power.
    static float FillSeconds(const HudState& state);

    void BeginHold(int column, const Press& press);
    /// Serves with the chip that is held.
    void ReleaseHold(InputStamp stamp);
    void ReleaseSwipe(CourtAim aim, float power);
    /// Remembers the picture in which a swipe that begins now is aimed.
    void CapturePicture(Gesture& swipe) const;
    /// Cuts the dead ball short.
    void CallTheWhistle();

    /// The prompt has come.
    void SendQueued();
    void DropQueued() { _queued.reset(); }

    /// Rings where the serve would land.
    void SyncServeMarkers(CourtMarkers& markers) const;

private:
    struct Serve {
        CourtAim Aim;
        float Power;
        /// `Auto` for a swipe.
        gameplay::ServeKind Kind;
    };

    bool CanServe() const { return _state.Serve || ServerAtSpot(); }
    /// Only while a chip is held.
    Serve HeldServe() const;
    void Send(const Serve& serve, InputStamp stamp);
    void Queue(const Serve& serve, std::string_view cue);

    HudState& _state;
    std::optional<Serve> _queued;
};

} // namespace presentation
