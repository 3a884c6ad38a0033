#pragma once

/// Fits the time in which a held spike's bar fills to the time that is left.
namespace presentation::SpikeHoldTime {

inline constexpr float MinSeconds = 0.4f;

/// Real seconds; the full time when none is left, or when it is no number.
float Fill(float fullSeconds, float realSecondsLeft);
/// Real seconds for `simLeft` of the match's, of which the last `slowLead` run at `slowScale`.
float RealSecondsLeft(float simLeft, float scaleNow, float slowLead, float slowScale);

} // namespace presentation::SpikeHoldTime
