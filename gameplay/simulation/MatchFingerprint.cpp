/*
 * Writes a match's touches and rally ends, in the order of the event log, as lines of fields
 * separated by colons, and closes with the random draw counts of the latest checkpoint.
 * `Structural`, `RoundTrip` and `Exact` differ only in the formatter that they hand to `Describe`:
 * none, decimal or raw bits. `Hash` reduces such a text to a digest.
 */
#include "gameplay/simulation/MatchFingerprint.h"

#include <bit>
#include <cstdint>
#include <cstdio>

#include "base/Digest.h"
#include "base/Format.h"
#include "gameplay/simulation/MatchSimulation.h"

namespace gameplay::MatchFingerprint {

namespace {

std::string Decimal(float value) { return base::ToText(value); }

std::string Bits(float value) {
    // Eight digits and the terminating zero.
    char text[9];
    // 1.0 becomes 3F800000. Zero and minus zero differ here though they compare equal as floats.
    std::snprintf(text, sizeof text, "%08X", std::bit_cast<std::uint32_t>(value));
    return text;
}

std::string Describe(const ContactResolvedEvent& event, NumberFormat number) {
    const ContactRecord& record = event.Record;
    std::string text = base::Format("{0}:{1}:{2}:{3}:{4}:{5}", event.Tick, event.RallyId, record.ContactActionId,
                                    record.Team, record.Kind, record.PrimaryAthlete());
    // A null formatter drops the vectors and the quality but keeps the identifiers.
    if (number) {
        for (const Vec3& v : {record.Position, record.IncomingVelocity, record.OutgoingVelocity})
            text += ":" + number(v.X) + "," + number(v.Y) + "," + number(v.Z);
        text += ":" + number(record.Quality);
    }
    return text + "\n";
}

std::string Describe(const RallyEndedEvent& event) {
    const RallyResult& result = event.Result;
    return base::Format("{0}:{1}:END:{2}:{3}:{4}\n", event.Tick, event.RallyId, result.TerminalEventId, result.Scorer,
                        result.Reason);
}

} // namespace

std::string Structural(const MatchSimulation& simulation) { return Describe(simulation, nullptr); }
std::string RoundTrip(const MatchSimulation& simulation) { return Describe(simulation, Decimal); }
std::string Exact(const MatchSimulation& simulation) { return Describe(simulation, Bits); }

std::string Describe(const MatchSimulation& simulation, NumberFormat number) {
    std::string text;
    // Other kinds of event leave no trace in the text.
    for (const MatchEventPtr& event : simulation.Events().Events()) {
        if (const auto* contact = As<ContactResolvedEvent>(event)) text += Describe(*contact, number);
        if (const auto* end = As<RallyEndedEvent>(event)) text += Describe(*end);
    }
    // Tells apart matches with the same touches that had drawn differently by the start of the
    // latest point; left out without a checkpoint.
    if (const auto& checkpoint = simulation.LatestPointStartCheckpoint()) {
        std::string counts;
        for (const std::int64_t count : checkpoint->RandomDrawCounts())
            counts += (counts.empty() ? "" : ",") + base::ToText(count);
        text += counts + "\n";
    }
    return text;
}

std::string Hash(std::string_view text) { return base::Sha256(text); }

} // namespace gameplay::MatchFingerprint
