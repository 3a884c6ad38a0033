/*
 * Writes the inner state of a running match as plain text over the court. One function reports the
 * simulation, another the playtest figures, and the drawing function joins them into a single
 * label. Nothing is kept between calls: the text is built afresh each time, and the match is only
 * read.
 */
#include "presentation/hud/panels/DeveloperOverlay.h"

#include "base/Format.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "gameplay/simulation/PlaytestMetrics.h"
#include "presentation/hud/skin/HudSkin.h"
#include "presentation/live_match/LiveMatch.h"

namespace presentation {

namespace {

using base::Format;
using gameplay::ContactKind;
using gameplay::TeamSide;

// Two decimals unless told otherwise, so 12.5 reads 12.50; the culture decides on the decimal
// sign.
std::string Fixed(float value, std::string_view format = "F2") { return Culture().Format(value, format); }

// Nobody may have the ball or the last touch; a dash then holds the place, so the line keeps its
// shape.
std::string OrDash(std::optional<TeamSide> side) { return side ? base::ToText(*side) : "-"; }

// Gives five lines without a break after the last. MetricLines relies on that and opens each of
// its own lines with a break.
std::string MatchLines(const gameplay::MatchSimulation& match) {
    const gameplay::GameplayClock& clock = match.Clock();
    const gameplay::ContactLedger& ledger = match.Ledger();
    // May be unset between contacts, so it is tested before its kind, athlete and time are read.
    const auto& planned = match.Ball().PlannedContact;
    return Format("phase {0}  sim {1}s  scale {2}  tick {3}\n", match.Phase(), Fixed(clock.SimTime()),
                  Fixed(clock.TimeScale()), clock.Tick()) +
           Format("rally {0}  seed {1}  rot N{2} F{3}\n", match.Rules().RallyId(), match.Config().Seed,
                  match.Near().Lineup().RotationIndex(), match.Far().Lineup().RotationIndex()) +
           Format("possession {0} hits {1}  lastTouch {2}  next {3}\n", OrDash(ledger.PossessionTeam()),
                  ledger.HitsUsed(), OrDash(ledger.LastTouchTeam()), OrDash(match.NextContactSide())) +
           Format("planned {0}\nidle {1}  stalls {2}  watchdog {3}",
                  planned ? Format("{0} by {1} @ {2}", planned->Kind, planned->Athlete, Fixed(planned->SimTime)) : "-",
                  match.IdleCounter(), clock.StallCount(), match.WatchdogCount());
}

std::string MetricLines(const gameplay::PlaytestMetrics& metrics, TeamSide user) {
    // At least one rally is assumed, so before the first is completed the seconds are divided by 1
    // and not by 0. Later 90 seconds over 12 rallies give 7.5.
    const float meanRally = metrics.ActiveRallySeconds / static_cast<float>(std::max(metrics.CompletedRallies, 1));
    return Format("\nrallies {0} · misses {1} · auto saves {2}", metrics.CompletedRallies, metrics.MissedReceptions,
                  metrics.EmergencyReceptions) +
           Format("\nmean rally {0}s · short decisions {1}", Fixed(meanRally, "F1"), metrics.ShortDecisions) +
           Format("\naces N{0} F{1} · serve errors N{2} F{3}", metrics.ServeAces[TeamSide::Near],
                  metrics.ServeAces[TeamSide::Far], metrics.ServeErrors[TeamSide::Near],
                  metrics.ServeErrors[TeamSide::Far]) +
           Format("\nuser kills spike {0} tip {1} · blocked {2}",
                  metrics.AttackOutcome(user, ContactKind::Attack, "kill"),
                  metrics.AttackOutcome(user, ContactKind::Tip, "kill"), metrics.UserAttacksBlocked) +
           Format("\nblock reads {0}/{1} · block pts {2} · fast {3}/{4}", metrics.UserBlockReadsCorrect,
                  metrics.UserBlockCommits, metrics.UserBlockPoints, metrics.UserFastSetsTaken,
                  metrics.UserFastSetOpportunities) +
           Format("\nsafe-return chains {0} (max {1})", metrics.SafeReturnChains, metrics.SafeReturnChainMax);
}

} // namespace

void DrawDeveloperOverlay(const HudSkin& skin, const LiveMatch& runner) {
    // The simulation is dereferenced without a test, so the caller may draw this only while the
    // runner has one.
    const gameplay::MatchSimulation& match = *runner.Simulation();
    std::string text = MatchLines(match);
    // Metrics are optional; without them the text ends after the match's own lines.
    if (runner.Metrics()) text += MetricLines(*runner.Metrics(), match.Config().UserTeam);
    const engine::Rect court = skin.Layout.Court;
    const float unit = skin.Layout.Unit;
    // Half a unit in from the court's upper left corner, in a box 10 units high that does not grow
    // with the text.
    engine::Gui::Label({court.X + 0.5f * unit, court.Y + 0.5f * unit, court.Width, 10.0f * unit}, text,
                       skin.Styles.Debug);
}

} // namespace presentation
