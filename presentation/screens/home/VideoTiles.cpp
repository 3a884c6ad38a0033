/*
 * Offers free videos for gold and gems as tiles on the home page, and pays attention to their
 * waiting times. The table in Offer ties each kind to its art and to the ProgressionService rules,
 * so the rest of the code treats both kinds alike. Build adds a tile for an offer that is open and
 * has videos left; a tap on a ready one goes through Watch to the paid sheet. A tile that has to
 * wait shows a clock instead, which OnTick updates until the wait is over and the page is rendered
 * again.
 */
#include "presentation/screens/home/VideoTiles.h"

#include <algorithm>
#include <array>
#include <cstdio>

#include "app/profile/rewards/ProgressionService.h"
#include "base/Clock.h"
#include "engine/core/Time.h"
#include "presentation/screens/pages/VideoPaidSheet.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/shell/frame/ShellFrame.h"
#include "presentation/text/Loc.h"
#include "presentation/widgets/AppArt.h"

namespace presentation {

using app::ProfileData;
using app::ProgressionService;

namespace {

constexpr float SmallestCaption = 11.0f;
constexpr engine::Color PlayInk{0.05f, 0.14f, 0.36f, 1.0f};

} // namespace

/// One kind of free video.
struct VideoTiles::Offer {
    app::RewardClaimKind Kind;
    std::string_view Marks;
    std::string_view Art;
    std::string_view Currency;
    bool (*IsOpen)(const ProfileData&, const std::string& day);
    std::int32_t (*Left)(const ProfileData&, const std::string& day);
    std::int32_t (*Amount)(const ProfileData&, const std::string& day);
    // The moment when the wait ends, in ticks, not its length; 0 when there is nothing to wait
    // for.
    std::int64_t (*WaitUntil)(const ProfileData&, std::int64_t now);

    static const std::array<Offer, 2>& All() {
        static constexpr std::array<Offer, 2> Offers{
            {{app::RewardClaimKind::GoldVideo, "#home-gold-video", "goldvideo", "coin",
              &ProgressionService::GoldVideoOpen, &ProgressionService::GoldVideosLeft,
              &ProgressionService::NextGoldVideo, &ProgressionService::GoldVideoWaitUntil},
             {app::RewardClaimKind::GemsVideo, "#home-gems-video", "gemsvideo", "gem",
              &ProgressionService::GemsVideoOpen, &ProgressionService::GemsVideosLeft,
              &ProgressionService::NextGemsVideo, &ProgressionService::GemsVideoWaitUntil}}};
        return Offers;
    }
};

// Build and the clocks share this source, so a wait is measured against the same time in both.
std::int64_t VideoTiles::Now() {
    const auto trusted = Shell.Ads().TileNow();
    return trusted ? trusted->UtcTicks : ApplicationShell::UtcNow();
}

void VideoTiles::Build(Element& band) {
    const auto profile = Shell.Profile();
    if (profile->HasPendingResult || !Shell.Ads().HasVideos()) return;
    const auto trusted = Shell.Ads().TileNow();
    // Trusted time may come without a local day; the device's day is used then too.
    const std::string day = trusted && !trusted->LocalDay.empty() ? trusted->LocalDay : ApplicationShell::LocalDay();
    const auto column = engine::menu::Make("#home-tiles.home-tiles");
    column->SetPickable(false);
    for (const Offer& offer : Offer::All())
        if (offer.IsOpen(*profile, day) && offer.Left(*profile, day) > 0) AddTile(*column, offer, day, Now());
    // The column joins the band only when it has a tile, so no empty element is left there.
    if (!column->Children().empty()) band.Add(column);
}

void VideoTiles::AddTile(Element& column, const Offer& offer, const std::string& day, std::int64_t now) {
    const auto profile = Shell.Profile();
    ShellAds& ads = Shell.Ads();
    const std::int64_t wait = offer.WaitUntil(*profile, now);
    // Changes with the day and with the number left, so after a watched video the next one counts
    // as a new visit: the ending goes from ":3" to ":2".
    const std::string visit = day + ":" + std::to_string(offer.Left(*profile, day));
    if (wait == 0) ads.AdShown(offer.Kind, visit, false);
    // The wait can be over while no video is at hand. The tile then shows its amount but rests,
    // without the play sign and the dot.
    const bool isReady = wait == 0 && ads.CanOffer(offer.Kind);
    if (isReady) ads.TrackAdOffered(offer.Kind, visit);

    // Readiness is fixed when the tile is built. A resting tile ignores taps until a render builds
    // it anew.
    Button& tile = Ui.Button(column, offer.Marks, {}, [this, kind = offer.Kind, isReady] {
        if (isReady) Watch(kind);
    });
    tile.AddClass("home-tile").SetClass("resting", !isReady);
    tile.Add<AppArt>(".home-tile-art", offer.Art).SetPickable(false);

    Element& caption = tile.Add(".home-tile-button.blue").SetPickable(false);
    if (isReady) caption.Add(".home-tile-play").Add<AppArt>({}, "play-triangle", PlayInk);
    const std::string amount = "+" + Loc::Culture().Format(offer.Amount(*profile, day));
    // The amount, such as +50, or the time that is still to wait.
    Label& words = AppVisuals::Text(caption, wait == 0 ? amount : ClockFor(wait - now), true);
    words.AddClass("home-tile-words");
    AppVisuals::ShrinkToFit(words, SmallestCaption);
    if (wait == 0)
        caption.Add<AppArt>({}, offer.Currency);
    else
        _clocks.emplace_back(&words, offer.Kind);
    if (isReady) tile.Add(".home-tile-dot").SetPickable(false);
}

// Shows what was really paid, as found in the claim, and not the amount that the tile promised.
// The profile is fetched inside the callback, since the reward is written after the request is
// made.
void VideoTiles::Watch(Kind kind) {
    Shell.Ads().Request(kind, {}, [this, kind](bool isPaid) {
        if (!isPaid) return;
        const auto profile = Shell.Profile();
        const auto& claims = profile->RewardClaims;
        // Searched from the back, to find the last awarded claim of this kind. If there is none,
        // no sheet is shown.
        const auto paid = std::find_if(claims.rbegin(), claims.rend(), [kind](const app::RewardClaimData& claim) {
            return claim.Kind == kind && claim.State == app::RewardClaimState::Awarded;
        });
        if (paid != claims.rend()) Shell.Of<VideoPaidSheet>().Show({paid->Credits, paid->Gems, true, false});
    });
}

std::string VideoTiles::ClockFor(std::int64_t ticks) {
    // Rounds up, so a clock does not read 00:00 while part of a second remains: 61.2 seconds
    // become 62 and show as 01:02. Negative time becomes 0.
    const std::int64_t seconds = std::max<std::int64_t>((ticks + base::TicksPerSecond - 1) / base::TicksPerSecond, 0);
    char text[32];
    // Minutes are not split into hours, so 3725 seconds read 62:05. The longest result fits in the
    // buffer, so the value that snprintf returns is the length of the text.
    return {text, static_cast<std::size_t>(std::snprintf(text, sizeof text, "%02lld:%02lld",
                                                         static_cast<long long>(seconds / 60),
                                                         static_cast<long long>(seconds % 60)))};
}

void VideoTiles::OnTick() {
    // Does nothing without a waiting tile, and otherwise runs at most once a second while the
    // frame is not in use.
    if (_clocks.empty() || engine::Time::Now() < _nextTick || Shell.Frame().IsInUse()) return;
    _nextTick = engine::Time::Now() + 1.0f;
    TickVideoClocks();
}

void VideoTiles::TickVideoClocks() {
    const auto profile = Shell.Profile();
    const std::int64_t now = Now();
    for (const auto& [label, kind] : _clocks) {
        // Finds an entry each time, because the kinds in _clocks were taken from this same table
        // in AddTile.
        const auto offer = std::ranges::find(Offer::All(), kind, &Offer::Kind);
        // The first wait that is over ends the loop with a render, and the remaining labels are
        // not touched after it.
        const std::int64_t wait = offer->WaitUntil(*profile, now);
        // The next video can be offered.
        if (wait == 0) return Shell.Render();
        label->SetText(ClockFor(wait - now));
    }
}

} // namespace presentation
