/*
 * Sorts sets into quick, fast, combination and back-row kinds by their template, and picks the
 * flight time from that. The groups overlap: a `Tandem` is both fast and a combination.
 */
#include "gameplay/core/PlayOption.h"

#include "gameplay/core/GameplayTuning.h"

namespace gameplay {

bool PlayOption::IsFast() const {
    switch (Template) {
        case PlayTemplateKind::CentralQuick:
        case PlayTemplateKind::FastLeft:
        case PlayTemplateKind::FastMiddle:
        case PlayTemplateKind::FastRight:
        case PlayTemplateKind::CrossX:
        case PlayTemplateKind::Tandem:
            return true;
        default:
            return false;
    }
}

bool PlayOption::Combination() const {
    return Template == PlayTemplateKind::CrossX || Template == PlayTemplateKind::Tandem;
}

bool PlayOption::BackRow() const {
    return Template == PlayTemplateKind::BackLeft || Template == PlayTemplateKind::Pipe ||
           Template == PlayTemplateKind::BackRight;
}

// The set's own time wins, even if it is 0. Quick must be asked before fast, since `CentralQuick`
// is also fast and would otherwise get `FastSetFlightTime`. A `Pipe` is neither and flies as a
// high set.
float PlayOption::FlightTime(const GameplayTuning& tuning) const {
    if (Flight) return *Flight;
    if (IsQuick()) return tuning.QuickSetFlightTime;
    return IsFast() ? tuning.FastSetFlightTime : tuning.HighSetFlightTime;
}

} // namespace gameplay
