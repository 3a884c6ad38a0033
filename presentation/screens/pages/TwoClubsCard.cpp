/*
 * Shows the club on the device and the one in the cloud, and hands the player's pick to a
 * callback. Ask has to come before Build, which reads the state of both clubs. The player can go
 * on with either or keep the device's club apart; each of these takes the callback out, which ends
 * the asking.
 */
#include "presentation/screens/pages/TwoClubsCard.h"

#include <algorithm>
#include <cstdint>
#include <string>
#include <utility>

#include "presentation/screens/pages/PageBlocks.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/text/Loc.h"

namespace presentation {

namespace {

/// Older clubs have not counted all of them in one place.
std::int64_t WinsOf(const app::ProfileData& club) {
    // Takes the larger count: with 12 in the lifetime total, but 9 career and 5 exhibition wins,
    // it gives 14. The sum is made in 64 bits.
    return std::max<std::int64_t>(club.Lifetime.Wins, std::int64_t{club.CareerWins} + club.ExhibitionWins);
}

} // namespace

void TwoClubsCard::Ask(const ClubCloud::TwoClubs& clubs, Answer answer) {
    // Read before `_clubs` is replaced, as it asks about the clubs of the last call. The first
    // time there is no cloud file yet, so the usual copy is shown; once one was held, the text
    // says that something has changed.
    _hasChanged = !_clubs.There.File.empty();
    _clubs = clubs;
    _answer = std::move(answer);
}

void TwoClubsCard::Build(Element& /*content*/) {
    const std::string copy = Loc::T(_hasChanged ? "two-clubs.changed" : "two-clubs.copy");
    Element& list = PageBlocks(Shell).SetupCard("two-clubs", "cloud", 0, Loc::T("two-clubs.title"), copy).Body;
    AddClub(list, *_clubs.Here.State, ClubCloud::Place::Device);
    AddClub(list, *_clubs.There.State, ClubCloud::Place::Cloud);
    AppVisuals::Text(list, Loc::T("two-clubs.note"), false).AddClass("preference-note");
    Element& apart = list.Add(".information-block");
    AppVisuals::Text(apart, Loc::T("two-clubs.apart"), false).AddClass("two-clubs-apart");
    // The exchange empties `_answer` before the call, so IsAsking is already false while the
    // callback runs, and a new Ask from inside it is not wiped afterwards.
    Ui.Quiet(apart, "#keep-club-apart", Loc::T("two-clubs.keep-apart"),
             [this] { std::exchange(_answer, nullptr)(ClubCloud::Place::DeviceAlone); });
}

void TwoClubsCard::AddClub(Element& list, const app::ProfileData& club, ClubCloud::Place place) {
    // Goes into both the text key and the button's id, as in "two-clubs.device" and
    // "#play-club-device".
    const std::string name = place == ClubCloud::Place::Device ? "device" : "cloud";
    // Another copy has another key: the second tap on the one before does not answer for it.
    Element& block = list.Add("#revision-" + std::to_string(club.Revision) + ".information-block");
    Element& identity = AppVisuals::Row(block, "two-clubs-identity");
    AppVisuals::ClubCrest(identity, club);
    Element& words = identity.Add(".two-clubs-words");
    AppVisuals::Text(words, Loc::T("two-clubs." + name), false).AddClass("small");
    AppVisuals::Text(words, app::ClubIdentity::CleanName(club.ClubName), true);
    AppVisuals::Text(words, Loc::F("two-clubs.facts", WinsOf(club), club.Gems), false);
    Ui.Primary(block, "#play-club-" + name, Loc::T("two-clubs.play"),
               [this, place] { std::exchange(_answer, nullptr)(place); });
}

} // namespace presentation
