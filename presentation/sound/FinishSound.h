#pragma once

namespace presentation {

/// When the sounds after a match may be heard: first the sting, then the ovation and the hall on the results screen,
/// and the menu's theme once both are gone. All times are real seconds.
class FinishSound {
public:
    static constexpr float CrowdAfterSting = 0.1f;
    /// The hall comes in so long before the ovation ends.
    static constexpr float HallLead = 3.0f;
    static constexpr float CrowdFadeOut = 0.8f;
    static constexpr float ThemeFadeIn = 1.5f;

    // Volumes, before the player's own.
    static constexpr float WinSting = 0.34f;
    static constexpr float LossSting = 0.45f;
    static constexpr float OvationWon = 0.32f;
    static constexpr float OvationLost = 0.3f;
    static constexpr float HallWon = 0.3f;
    static constexpr float HallLost = 0.18f;

    /// The sting is due once the court has hushed, `hush` seconds from now.
    void RequestSting(bool won, float now, float hush);
    bool StingWon() const { return _stingWon; }
    bool StingDue(float now) const { return _stingAt >= 0.0f && now >= _stingAt; }
    void StingStarted(float now, float length);
    /// A sting is to come, plays, or has only just ended.
    bool StingHolds(float now) const;
    void Cancel();

    bool CrowdMayStart(float now, bool onResults) const { return onResults && !StingHolds(now); }
    bool ThemeAllowed(float now, bool onResults, float crowdLevel) const {
        return !onResults && !StingHolds(now) && crowdLevel <= 0.0f;
    }
    /// The crowd's next level: full on the results screen, fading elsewhere.
    static float CrowdLevel(float level, bool onResults, float dt);
    /// 0 to 1; below 0, `hallStarted` says that it has not.
    static float HallLevel(float now, float hallStarted);

private:
    // Below 0 when none.
    float _stingAt = -1.0f;
    float _stingEnds = -1.0f;
    bool _stingWon = false;
};

} // namespace presentation
