#pragma once

#include <compare>

namespace presentation {

/// A moment on one of the clocks that run during a match, in seconds. Moments of different clocks do not mix.
template <typename Clock>
struct Moment {
    double Seconds = 0.0;

    friend constexpr auto operator<=>(const Moment&, const Moment&) = default;
    friend constexpr Moment operator+(Moment moment, double seconds) { return {moment.Seconds + seconds}; }
    friend constexpr Moment operator-(Moment moment, double seconds) { return {moment.Seconds - seconds}; }
    friend constexpr double operator-(Moment a, Moment b) { return a.Seconds - b.Seconds; }
};

/// Since the program started, `engine::Time`: what fades, pops and disappears by itself.
using RealMoment = Moment<struct RealClock>;
/// Of the simulation, which stands still in a pause and runs slowly in slow motion: contacts and their prompts.
using MatchMoment = Moment<struct MatchClock>;
/// On the real seconds that the match has been handed, `LiveMatch::InputTimestamp`: when a command was given.
using InputStamp = Moment<struct InputClock>;

} // namespace presentation
