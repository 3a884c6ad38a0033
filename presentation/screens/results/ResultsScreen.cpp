/*
 * Builds the screen after a match from the pending result in the profile: the outcome and score,
 * then stars, best player and advice where they apply, then the rewards and the way on. Nothing is
 * built without a pending result. The main button's words and its effect both come from one
 * routing action, through TitleOf and GoOn, so a new action needs a case in each. Leaving goes
 * through the session, which acknowledges the result and names the next destination. A career win
 * may also lead to a request for a review.
 */
#include "presentation/screens/results/ResultsScreen.h"

#include <algorithm>
#include <array>
#include <utility>
#include <vector>

#include "app/catalogues/ClubIdentity.h"
#include "app/catalogues/ClubSquad.h"
#include "app/profile/career/CareerCatalog.h"
#include "app/profile/matches/ResultCoaching.h"
#include "engine/platform/Platform.h"
#include "engine/platform/Preferences.h"
#include "gameplay/core/OpponentProfile.h"
#include "presentation/hud/rules/HudBanners.h"
#include "presentation/screens/career/QuickMatchSheet.h"
#include "presentation/screens/results/ResultRewards.h"
#include "presentation/screens/results/TeamBand.h"
#include "presentation/services/IApplicationServices.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/shell/frame/ShellFrame.h"
#include "presentation/text/Loc.h"
#include "presentation/widgets/AppArt.h"

namespace presentation {

using app::AppDestination;
using app::AppMatchMode;
using app::CareerCatalog;
using app::CareerObjectives;
using app::CareerStars;
using app::MatchResultData;
using app::ResultPrimaryAction;

namespace {

// Stars land one after another, at 90, 260 and 430 when all three are earned.
constexpr double FirstStarLands = 90.0, BetweenStars = 170.0;
// Exact counts of career wins, not thresholds: a third win does not ask, even if the second one
// did not either.
constexpr std::array ReviewAfterWins{2, 5};
/// Milliseconds in which the player sees what he has won.
constexpr double ReviewDelay = 1800.0;

std::string RivalName(const std::string& id) { return CareerCatalog::Opponent(id).DisplayName; }

// The tags need a label with rich text switched on, which each caller sets itself.
std::string Underlined(std::string_view text) { return "<u>" + std::string(text) + "</u>"; }

// The league is named only when the fixture was found. A career result without one takes the
// wording of a quick or daily match.
std::string OccasionOf(const MatchResultData& result, const app::CareerFixture* fixture, int careerRuns) {
    std::string occasion;
    if (result.Mode == AppMatchMode::Career && fixture)
        occasion = Loc::Upper(CareerCatalog::LeagueName(*fixture));
    else if (result.Mode == AppMatchMode::Tutorial)
        occasion = Loc::T("result.mode.training");
    else
        occasion = Loc::T(result.DailyDay.empty() ? "result.mode.quick" : "result.mode.daily");
    // Only the first run through the career gets the first-clear wording; later runs have a count
    // above 0.
    const bool isFirstClear = result.FirstClearCredits > 0 && result.Mode == AppMatchMode::Career && careerRuns == 0;
    return isFirstClear ? Loc::F("result.first-clear", occasion) : occasion;
}

std::string TitleOf(ResultPrimaryAction action, const app::ProfileData& profile) {
    // A function rather than a value, so the next fixture is looked up only for the two titles
    // that name a rival. With no next fixture, the opponent just played is named.
    const auto rival = [&] {
        const app::CareerFixture* next = CareerCatalog::NextFixture(profile);
        return Loc::UpperName(RivalName(next ? next->OpponentId : profile.PendingResult.OpponentId));
    };
    switch (action) {
        case ResultPrimaryAction::NextFixture:
            return Loc::F("result.play-next", rival());
        case ResultPrimaryAction::NextChapter:
            return Loc::F("result.next-league", rival());
        case ResultPrimaryAction::Retry:
            return Loc::T("result.retry");
        case ResultPrimaryAction::Exhibition:
            return Loc::T("result.play-quick-match");
        case ResultPrimaryAction::CareerComplete:
            return Loc::T("result.lift-trophy");
        case ResultPrimaryAction::NextQuickMatch:
            return Loc::T("result.next-quick-match");
        default:
            return Loc::T("result.continue");
    }
}

/// What an athlete did, as (count, kind); at least one line.
std::vector<std::pair<int, std::string_view>> PlaysOf(const MatchResultData& result, std::size_t athlete) {
    // The pairs hold references to the result's lists, so they must not outlive the result.
    const std::array<std::pair<const std::vector<std::int32_t>&, std::string_view>, 4> kinds{{
        {result.AthleteKills, "kill"},
        {result.AthleteBlocks, "block"},
        {result.AthleteAces, "ace"},
        {result.AthleteDigs, "dig"},
    }};
    std::vector<std::pair<int, std::string_view>> plays;
    // A list may be shorter than the athlete's number, or empty, and then counts as zero. With 5
    // kills, no blocks, 1 ace and no digs, the lines are 5 kills and 1 ace.
    for (const auto& [counts, kind] : kinds)
        if (athlete < counts.size() && counts[athlete] > 0) plays.emplace_back(counts[athlete], kind);
    // Credits stand in when no single kind was counted. This index is not checked, so the athlete
    // must come from the credits list, as BestPlayer's answer does.
    if (plays.empty()) plays.emplace_back(result.AthleteCredits[athlete], "play");
    return plays;
}

} // namespace

void ResultsScreen::Build(Element& content) {
    const auto profile = Shell.Profile();
    // The screen can be asked for with no result waiting, and then the content stays empty.
    if (!profile->HasPendingResult) return;
    const MatchResultData& result = profile->PendingResult;
    const app::CareerFixture* fixture = CareerCatalog::Find(result.FixtureId);
    Shell.Frame().Safe().AddMarks(".nav-screen.result-screen");

    content.Add(".result-air");
    AddOutcome(content, *profile, fixture);
    // Stars belong to a won career match whose fixture is known, since its rules decide which were
    // earned. The margin is passed on to explain a missed star.
    if (result.Mode == AppMatchMode::Career && fixture && result.Won())
        AddStars(content, CareerObjectives::Earned(*fixture, result), fixture->OpponentId,
                 result.UserScore - result.OpponentScore);
    if (result.Won() && result.Mode != AppMatchMode::Tutorial) AddBestPlayer(content, *profile);
    AddAdvice(content, result);

    // The same object serves both calls, so the rewards go into the content and the video button
    // into the dock. The offer comes after the main button and so stands below it.
    auto& rewards = Shell.Of<ResultRewards>();
    rewards.Build(content);
    Element& dock = Ui.ActionDock();
    AddWayOn(dock, *profile);
    rewards.OfferDouble(dock);
    // Continue already leads home, so the link would repeat the main button. Every other action
    // needs it as a second way out.
    if (app::AppRouting::ResultAction(*profile) != ResultPrimaryAction::Continue)
        Ui.TextLink(dock, "#result-main.result-back-link", Underlined(Loc::T("result.back-to-play")), [this] {
              Shell.Session().AcknowledgeResult(AppDestination::Home);
          }).SetRich(true);
    AskForReview(*profile);
}

// ---- Who beat whom

void ResultsScreen::AddOutcome(Element& content, const app::ProfileData& profile, const app::CareerFixture* fixture) {
    const MatchResultData& result = profile.PendingResult;
    Element& outcome = content.Add("#outcome.result-heading");
    TeamBand::Add(Shell, "#result-scene.result-team-band", outcome);
    AppVisuals::Text(outcome, OccasionOf(result, fixture, profile.CareerRuns), false).AddClass("nav-eyebrow");
    AppVisuals::Text(outcome, HudBanners::FinishWord(result.Won()), true)
        .AddClass("result-title")
        .SetClass("lost", !result.Won());
    AddScoreline(outcome, profile);
}

void ResultsScreen::AddScoreline(Element& outcome, const app::ProfileData& profile) {
    const MatchResultData& result = profile.PendingResult;
    Element& line = AppVisuals::Row(outcome, "result-scoreline").SetName("result-scoreline");
    // The crest is drawn by a callback because the sides differ: the club's is made from the
    // profile, the rival's is a picture named after its id.
    AddSide(
        line, profile.ClubName, [&](Element& crest) { AppVisuals::ClubCrest(crest, profile); }, result.Won());
    AddScore(line, result);
    AddSide(
        line, RivalName(result.OpponentId),
        [&](Element& crest) { crest.Add<AppArt>({}, "crest-" + result.OpponentId, AppVisuals::Teal); }, !result.Won());
}

void ResultsScreen::AddSide(Element& line, std::string_view name, const Crest& crest, bool hasWon) {
    Element& side = line.Add(".result-side").SetPickable(false);
    // The crest box exists and has its won or beaten class before the callback draws into it.
    crest(side.Add(".result-crest").SetPickable(false).AddClass(hasWon ? "won" : "beaten"));
    AppVisuals::Text(side, app::ClubIdentity::UpperName(name), false).AddClass("result-side-name");
}

void ResultsScreen::AddScore(Element& line, const MatchResultData& result) {
    // A career match opens its statistics even when no metrics were recorded.
    const bool hasStats = result.MetricsAvailable || result.Mode == AppMatchMode::Career;
    // Button or plain box, the score is added in the same way, so the lines below need not know
    // which it is.
    Element& middle =
        hasStats ? Ui.Button(line, "#open-result-stats", {}, [this] { Shell.OpenSheet("Stats"); }) : line.Add();
    middle.AddClass("result-score-middle");
    AppVisuals::Text(middle, Loc::F("shell.result.score", result.UserScore, result.OpponentScore), true)
        .AddClass("result-score")
        .SetPickable(false);
    if (hasStats)
        AppVisuals::Text(middle, Underlined(Loc::T("result.stats-link")), false)
            .SetRich(true)
            .AddClass("result-stats-link")
            .SetPickable(false);
}

// ---- What was played well, and what was not

void ResultsScreen::AddStars(Element& content, CareerStars earned, std::string_view rival, int margin) {
    Element& row = AppVisuals::Row(content, "star-row").AddMarks("#result-stars.result-star-row");
    int landed = 0;
    for (const CareerStars star : {CareerStars::Win, CareerStars::Margin, CareerStars::Tactical}) {
        // The stars are bits in one value, so each is tested on its own.
        const bool isEarned = (earned & star) != CareerStars::None;
        Element& place = AppVisuals::Row(row, "result-star");
        Element& art = isEarned ? place.Add<AppArt>(".star.falling", "star", AppVisuals::Gold)
                                : place.Add<AppArt>(".star", "star-empty");
        // The delay counts stars landed, not places in the row. With the first and third earned,
        // they land at 90 and 260, with no gap left for the missed one.
        if (isEarned) art.After(FirstStarLands + BetweenStars * landed++, [&art] { art.AddClass("earned"); });
        AppVisuals::Text(place, CareerObjectives::Caption(star, rival), false)
            .AddClass("star-caption")
            .SetClass("open", !isEarned);
        // Tells how close it was, and only for the margin star, as the other two are not a matter
        // of points.
        if (!isEarned && star == CareerStars::Margin && margin > 0)
            AppVisuals::Text(place, Loc::F("result.won-by", margin), false).AddClass("star-miss");
    }
}

// Gives an index into the credits, or -1 when the list is empty or nobody has more than zero. On a
// tie the earlier athlete wins: credits of 3, 7 and 7 give 1.
int ResultsScreen::BestPlayer(const MatchResultData& result) {
    const auto best = std::ranges::max_element(result.AthleteCredits);
    return best == result.AthleteCredits.end() || *best <= 0 ? -1
                                                             : static_cast<int>(best - result.AthleteCredits.begin());
}

std::string ResultsScreen::Contributor(const app::ProfileData& profile, const MatchResultData& result) {
    const int best = BestPlayer(result);
    // Shirt numbers start at 1 and indexes at 0, so index 1 is shown as "#2". With no best player
    // the text is empty.
    return best < 0 ? std::string() : "#" + std::to_string(best + 1) + " " + app::ClubSquad::AthleteName(profile, best);
}

void ResultsScreen::AddBestPlayer(Element& content, const app::ProfileData& profile) {
    const MatchResultData& result = profile.PendingResult;
    const int best = BestPlayer(result);
    // From here on the index is valid, which the face and the list of plays rely on.
    if (best < 0) return;
    Element& card = content.Add("#result-player.result-player").SetPickable(false);
    Element& face = card.Add(".result-player-face").SetPickable(false);
    Ui.FaceBackground(face, best);
    face.Add<AppArt>(".result-player-medal", "star", AppVisuals::Gold);

    Element& words = card.Add(".result-player-words").SetPickable(false);
    AppVisuals::Text(words, Loc::T("result.player-of-the-match"), false).AddClass("result-player-eyebrow");
    AppVisuals::Text(words, Contributor(profile, result), true).AddClass("result-player-name");

    Element& stats = card.Add("#result-player-stats.result-player-stats").SetPickable(false);
    for (const auto& [count, kind] : PlaysOf(result, static_cast<std::size_t>(best))) {
        Element& stat = stats.Add(".result-player-stat").SetPickable(false);
        AppVisuals::Text(stat, Loc::Amount(count), true).AddClass("result-player-points");
        // The kind is the last part of the text key, so a new kind in PlaysOf needs its own
        // "result.unit." text.
        AppVisuals::Text(stat, Loc::P("result.unit." + std::string(kind), count, count), false)
            .AddClass("result-player-unit");
    }
}

void ResultsScreen::AddAdvice(Element& content, const MatchResultData& result) {
    const auto add = [&](std::string_view marks, std::string_view title, std::string_view copy) {
        Element& box = content.Add(marks);
        AppVisuals::Text(box, title, false).AddClass("nav-eyebrow");
        AppVisuals::Text(box, copy, false);
    };
    // An empty tip means there is nothing to advise. A tip takes precedence over the closing
    // words, so at most one of the two boxes appears.
    const std::string tip = app::ResultCoaching::LossTip(result);
    if (!tip.empty() && result.Mode != AppMatchMode::Tutorial)
        add("#result-tip.result-advice", Loc::T("result.tip-title"), tip);
    else if (result.Mode == AppMatchMode::Exhibition && result.DailyDay.empty() && result.BaseCredits == 0)
        add(".result-finish", Loc::T("result.good-game"), Loc::T("result.match-complete"));
}

// ---- The way on

void ResultsScreen::AddWayOn(Element& dock, const app::ProfileData& profile) {
    const ResultPrimaryAction action = app::AppRouting::ResultAction(profile);
    // The action and the fixture id are copied, because the button is pressed long after this call
    // and the pending result may have changed by then.
    const auto goOn = [this, action, fixture = profile.PendingResult.FixtureId] { GoOn(action, fixture); };
    // Only a way that leads on to another match passes through the ad break. Going home or to the
    // trophy runs at once.
    const bool leadsToMatch = action != ResultPrimaryAction::Continue && action != ResultPrimaryAction::CareerComplete;
    Ui.NavigationPrimary(dock, "#result-primary", TitleOf(action, profile), [this, goOn, leadsToMatch] {
        if (leadsToMatch)
            Shell.Ads().AtBreak(goOn);
        else
            goOn();
    });
}

// Carries out the action chosen when the button was built. The fixture id matters only to a retry;
// the other cases ignore it.
void ResultsScreen::GoOn(ResultPrimaryAction action, const std::string& lostFixture) {
    MatchSessionController& session = Shell.Session();
    switch (action) {
        case ResultPrimaryAction::NextFixture:
        case ResultPrimaryAction::NextChapter:
            // The next fixture is looked up when the button is pressed, from the profile as it is
            // then.
            if (const app::CareerFixture* next = CareerCatalog::NextFixture(*Shell.Profile())) PlayNext(next->Id);
            return;
        case ResultPrimaryAction::Retry:
            return PlayNext(lostFixture);
        case ResultPrimaryAction::NextQuickMatch:
            // The session prepares the match, and the sheet opens from its callback, which also
            // learns whether the match is new.
            return session.NextQuickMatch(
                [this](bool isNew) { Shell.Of<QuickMatchSheet>().ShowPreparedQuickMatch(isNew); });
        case ResultPrimaryAction::Exhibition:
            return session.AcknowledgeResult(AppDestination::Exhibition);
        case ResultPrimaryAction::CareerComplete:
            return session.AcknowledgeResult(AppDestination::CareerComplete);
        default:
            return session.AcknowledgeResult(AppDestination::Home);
    }
}

void ResultsScreen::PlayNext(const std::string& fixture) {
    // Cleared before leaving, so that the flag is already off when the career destination is
    // reached.
    Shell.Navigation.PreviewFromCareer = false;
    // The match starts from the callback, not straight after the call, so the result is
    // acknowledged first. The id is captured by value, since the reference may be gone when the
    // callback runs.
    Shell.Session().AcknowledgeResult(AppDestination::Career,
                                      [this, fixture] { Shell.Session().StartCareer(fixture); });
}

// Asks at most once for each app version and win count. It takes a career win, a service that can
// ask, and one of the listed win counts.
void ResultsScreen::AskForReview(const app::ProfileData& profile) {
    const MatchResultData& result = profile.PendingResult;
    if (!result.Won() || result.Mode != AppMatchMode::Career || !Shell.Services().ReviewAvailable() ||
        std::ranges::find(ReviewAfterWins, profile.CareerWins) == ReviewAfterWins.end())
        return;
    engine::Preferences& preferences = engine::Preferences::Current();
    // With the version in the key, a new version may ask again at the same number of wins.
    const std::string key =
        "Brimvale.ReviewAsked." + engine::Platform::Current().Version + "." + std::to_string(profile.CareerWins);
    if (preferences.Int(key) == 1) return;
    // Saved before the request goes out. If the screen is rebuilt, or left during the delay, the
    // question still counts as asked and is not repeated.
    preferences.SetInt(key, 1);
    preferences.Save();
    Shell.Services().Track(ApplicationEvent::ReviewRequested, profile.CareerWins);
    Shell.Frame().Safe().After(ReviewDelay, [this] { Shell.Services().RequestReview(); });
}

} // namespace presentation
