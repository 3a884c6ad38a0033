#pragma once

#include <string>
#include <string_view>

namespace gameplay {

class MatchSimulation;

/// What a match has done so far, as one text, and that text's digest: two matches are the same when their
/// fingerprints are.
namespace MatchFingerprint {

using NumberFormat = std::string (*)(float);

/// Who did what, and who scored.
std::string Structural(const MatchSimulation& simulation);
/// The same with every place, speed and quality, in decimals that read back to the same float.
std::string RoundTrip(const MatchSimulation& simulation);
/// The same, bit for bit.
std::string Exact(const MatchSimulation& simulation);
/// Without a number format, numbers are left out.
std::string Describe(const MatchSimulation& simulation, NumberFormat number);
/// SHA-256, in upper-case hexadecimal.
std::string Hash(std::string_view text);

} // namespace MatchFingerprint
} // namespace gameplay
