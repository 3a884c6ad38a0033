/*
 * Opens a bag and shows what it brought, first as a closed bag to tap and then as a fan of cards
 * with the gold. Each way of opening keeps the profile from before, and ShowOpened compares it
 * with the current one to fill _reveal. Build chooses the closed or open view by _isOpened and may
 * run many times for one reveal, so _startedAt and _isSkipped decide whether the motion plays
 * again. The views read _reveal without a check, so it must be set while they are built; the
 * buttons that lead on clear it.
 */
#include "presentation/screens/bags/BagRevealScreen.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

#include "app/profile/rewards/ProgressionService.h"
#include "engine/core/Time.h"
#include "engine/menu/paint/VectorPainter.h"
#include "presentation/screens/bags/BagArt.h"
#include "presentation/screens/bags/BagClock.h"
#include "presentation/screens/bags/FreshCopies.h"
#include "presentation/screens/bags/GoldFlight.h"
#include "presentation/screens/bags/RevealCard.h"
#include "presentation/services/IApplicationServices.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/text/Loc.h"
#include "presentation/widgets/AppArt.h"

namespace presentation {

using app::AppDestination;
using app::CardCatalog;
using app::ProgressionService;
using engine::Color;
using engine::Vec2;
using engine::menu::Percent;
using engine::menu::VectorPainter;

namespace {

/// Seconds after which a rebuild no longer begins the opening again.
constexpr double OpeningLasts = 0.6;
/// Milliseconds.
constexpr double CardsWithoutGold = 260.0, BetweenCards = 220.0, ConvertsAfter = 650.0, BagGoesAfter = 400.0;
// Milliseconds between two steps of the shaking, about sixty a second.
constexpr double FrameTime = 16.0;
// Seconds: the bag shakes for the first 0.5 of every 1.4 and then stands still.
constexpr double ShakePeriod = 1.4, ShakeLasts = 0.5;
constexpr int Sparks = 7;

/// Light on the floor, brightest in the middle.
void FloorRing(VectorPainter& painter, const engine::Rect& area) {
    constexpr int Rings = 6, Corners = 48;
    for (int ring = 0; ring < Rings; ++ring) {
        // Goes from 0 for the innermost ring to 1 for the outermost. On the way the opacity falls
        // from 0.75 to 0 and the line widens from 3 to 9, so the light fades outwards.
        const float out = static_cast<float>(ring) / (Rings - 1);
        painter.StrokeColor = {1.0f, 0.82f, 0.3f, (1.0f - out) * 0.75f};
        painter.LineWidth = 3.0f + 6.0f * out;
        const Vec2 radius{(0.42f + 0.06f * out) * area.Width, (0.3f + 0.06f * out) * area.Height};
        painter.BeginPath();
        for (int corner = 0; corner < Corners; ++corner) {
            // Forty-eight straight pieces stand in for an ellipse, as the two radii differ.
            const float angle = static_cast<float>(corner) / Corners * 2.0f * std::numbers::pi_v<float>;
            const Vec2 point = area.Center() + Vec2{std::cos(angle) * radius.X, std::sin(angle) * radius.Y};
            corner == 0 ? painter.MoveTo(point) : painter.LineTo(point);
        }
        painter.ClosePath();
        painter.Stroke();
    }
}

/// Two arcs on each side of the bag, as if it rattled.
void WobbleLines(VectorPainter& painter, const engine::Rect& area) {
    painter.Cap = engine::menu::LineCap::Round;
    painter.LineWidth = 5.0f;
    // Degrees at which the arcs begin. Each spans 40, so they cover 160 to 200 on the left and -20
    // to 20 on the right, even about the bag's middle.
    for (const float from : {160.0f, -20.0f})
        for (const float out : {0.0f, 1.0f}) {
            painter.StrokeColor = {0.55f, 0.85f, 1.0f, 0.85f - 0.3f * out};
            painter.BeginPath();
            // A move first, or the arc is tied to the one before.
            const float radius = area.Width * (0.4f + 0.07f * out), radians = from * std::numbers::pi_v<float> / 180.0f;
            painter.MoveTo(area.Center() + Vec2{std::cos(radians) * radius, std::sin(radians) * radius});
            painter.Arc(area.Center(), radius, from, from + 40.0f);
            painter.Stroke();
        }
}

/// Two rows of large cards need such a table.
constexpr float RoomForLargeRows = 385.0f;

/// How the cards are spread: each one's angle and height.
struct Pose {
    // The values here are those of a lone card: upright and raised by 14.
    float Angle = 0.0f;
    float Lift = -14.0f;

    static Pose Of(std::size_t card, std::size_t cards) {
        // A single card would make the divisor below zero.
        if (cards < 2) return {};
        // From -1 at the left end to 1 at the right. Five cards get the angles -7, -3.5, 0, 3.5
        // and 7 and the lifts 0, -6, -8, -6 and 0, so the middle one stands highest.
        const float side = static_cast<float>(card) / static_cast<float>(cards - 1) * 2.0f - 1.0f;
        const float angle = cards <= 3 ? 9.0f : cards == 4 ? 12.0f : 7.0f;
        return {angle * side, (side * side - 1.0f) * (cards < 5 ? 14.0f : 8.0f)};
    }
};

// Takes the first in the catalog's order. An empty id means that there is none, and AddActions
// chooses its link by that.
std::string FirstReadyCard(const app::ProfileData& profile) {
    for (const app::CardDefinition& card : CardCatalog::All())
        if (ProgressionService::CanUpgradeCard(profile, card.Id)) return card.Id;
    return {};
}

void RevealReward(engine::menu::Element& row, std::string_view art, std::int32_t amount, std::string_view words) {
    engine::menu::Element& reward = AppVisuals::Row(row, "reveal-reward");
    reward.Add<AppArt>({}, art, art == "coin" ? AppVisuals::Gold : Color::White);
    engine::menu::Element& text = reward.Add();
    AppVisuals::Text(text, "+" + Loc::Amount(amount), true).AddClass("reveal-reward-value");
    AppVisuals::Text(text, words, false).AddClass("reveal-reward-name");
}

} // namespace

// ---- Opening

void BagRevealScreen::OpenBag(const std::string& bagId) {
    const auto profile = Shell.Profile();
    const app::BagData* bag = BagClock::Find(*profile, bagId);
    // Practice bags are opened by other rules, without an ad or after one, so they go to the sheet
    // and not straight to the reveal.
    if (bag && bag->Type == app::BagType::Practice) return Shell.OpenSheet("Bag", bagId);
    // Captures nothing, as Open takes a plain function pointer; the id comes in as an argument
    // instead.
    Open(bagId, [](app::ProfileData& changed, const std::string& id) {
        return ProgressionService().TryOpenBag(changed, id, ApplicationShell::UtcNow());
    });
}

void BagRevealScreen::OpenPracticeWithoutAd(const std::string& bagId) {
    Open(bagId, [](app::ProfileData& changed, const std::string& id) {
        return ProgressionService().TryOpenPracticeWithoutAd(changed, id);
    });
}

void BagRevealScreen::WatchToOpenPractice(const std::string& bagId) {
    const auto before = Shell.Profile();
    const app::BagData* bag = BagClock::Find(*before, bagId);
    if (!bag || !Shell.Ads().CanOffer(ShellAds::Kind::PracticeOpen, bagId)) return;
    Shell.Navigation.Overlay.clear();
    // `bag` points into `before`, so the callback has to hold both. When the ad does not pay,
    // nothing is shown.
    Shell.Ads().Request(ShellAds::Kind::PracticeOpen, bagId, [this, before, bag](bool isPaid) {
        if (isPaid) ShowOpened(*before, *bag);
    });
}

// Shared by the ways of opening that need no ad; `rule` makes the change to the profile. The bag
// is looked up beforehand, because the reveal needs its cards as they were.
void BagRevealScreen::Open(const std::string& bagId, bool (*rule)(app::ProfileData&, const std::string&)) {
    const auto before = Shell.Profile();
    const app::BagData* bag = BagClock::Find(*before, bagId);
    if (!bag) return;
    Shell.Save([bagId, rule](app::ProfileData& profile) { return rule(profile, bagId); }, "purchase.bag-locked",
               [this, before, bag] { ShowOpened(*before, *bag); });
}

void BagRevealScreen::ShowOpened(const app::ProfileData& before, const app::BagData& bag, const std::string& bundle) {
    const auto profile = Shell.Profile();
    Shell.Of<FreshCopies>().NoteFreshCopies(before);
    BagReveal reveal = BagReveal::RevealFor(before, bag);
    // What was gained is read off the balances: 500 before and 620 now make 120. This needs a
    // `before` that the save has left untouched.
    reveal.Gold = profile->Credits - before.Credits;
    if (bag.Type == app::BagType::Practice) reveal.Gems = profile->Gems - before.Gems;
    if (bundle.empty()) {
        // If 40 of those 120 come from converted copies, 80 are the bag's own.
        reveal.BaseGold = reveal.Gold - reveal.ConvertedGold();
    } else {
        reveal.Title = bundle;
        // A bundle goes by its own title and shows no entry with converted copies. BaseGold stays
        // empty, so all its gold counts as the bag's own.
        std::erase_if(reveal.Entries, [](const RevealEntry& entry) { return entry.Converted > 0; });
    }
    _reveal = std::move(reveal);
    _isOpened = _isSkipped = false;
    // Cleared so that the motion is timed from the first build of the open bag, however long the
    // closed one waits.
    _startedAt.reset();
    // Remembered now, because NoteDoubledGold needs the amount after the profile has dropped it.
    _doubles = profile->LastOpenedBagGold;
    Shell.Navigation.Overlay.clear();
    Shell.Render();
}

// ---- The closed bag

void BagRevealScreen::Build(Element& content) { _isOpened ? BuildOpen(content) : BuildClosed(content); }

void BagRevealScreen::BuildClosed(Element& content) {
    Button& stage = Ui.Button(content, "#reveal-next.reveal-stage.closed", {}, [this] {
        // Set before the render, so that the next Build takes the open view.
        _isOpened = true;
        Ui.PlaySound("bag-burst", 0.5f);
        Shell.Services().Track(ApplicationEvent::BagOpened, static_cast<std::int64_t>(_reveal->Type));
        Shell.Render();
    });
    const auto paint = [&stage](std::string_view marks, void (*draw)(VectorPainter&, const engine::Rect&)) {
        Element& place = stage.Add(marks).SetPickable(false);
        // The box is read at each painting, as the layout is not settled while the screen is being
        // built. The places are not pickable, so taps on them reach the button.
        place.SetPainter([&place, draw](VectorPainter& painter) { draw(painter, place.ContentBox()); });
    };
    paint(".reveal-floor", FloorRing);
    Element& bag =
        stage.Add<AppArt>("#reveal-bag.reveal-bag", BagArt::Closed(_reveal->Type), BagArt::BagColor(_reveal->Type));
    paint(".reveal-wobble", WobbleLines);
    Shake(bag.SetPickable(false));
    AppVisuals::Text(stage, Loc::T("reveal.tap-to-open"), true).AddClass("reveal-tap").SetPickable(false);
}

void BagRevealScreen::Shake(Element& element) {
    // Without a timer the bag simply stands still.
    if (Shell.Profile()->Preferences.ReducedMotion) return;
    element.Every(FrameTime, [&element, start = engine::Time::NowExact()] {
        const double time = std::fmod(engine::Time::NowExact() - start, ShakePeriod);
        // Swings four times a second, so twice in the half second. The reach starts at 6 and
        // shrinks to 0 just as the shaking ends, which avoids a jump back to rest.
        const double swing = (1.0 - 2.0 * time) * 6.0 * std::sin(8.0 * std::numbers::pi * time);
        element.Set(&Style::Rotate, time < ShakeLasts ? static_cast<float>(swing) : 0.0f);
    });
}

// ---- The open bag

void BagRevealScreen::BuildOpen(Element& content) {
    const auto profile = Shell.Profile();
    // Comes before anything that reads the gold, or the balance and rewards below would miss a
    // doubling.
    NoteDoubledGold(*profile);
    const double now = engine::Time::NowExact();
    // Only the first build sets it. A rebuild within 0.6 seconds plays the opening from the start,
    // a later one shows its end at once.
    if (!_startedAt) _startedAt = now;
    const bool isMoving = !profile->Preferences.ReducedMotion && !_isSkipped && now - *_startedAt <= OpeningLasts;
    // Stays right after a doubling, which raises both numbers: 620 - 120 and 740 - 240 both give
    // 500.
    const std::int32_t before = profile->Credits - _reveal->Gold;

    Element* wallet = nullptr;
    Label* balance = nullptr;
    // The wallet and its balance are made together or not at all, so the test of `wallet` further
    // down covers both.
    if (_reveal->Gold > 0) {
        wallet = &AppVisuals::Row(AppVisuals::Row(content, "reveal-wallet-row"), "reveal-wallet");
        wallet->SetName("reveal-wallet").Add<AppArt>({}, "coin");
        // While things move it shows the old balance, which is also the one that GoldFlight is
        // given to start from.
        balance = &AppVisuals::Text(*wallet, Loc::Amount(isMoving ? before : profile->Credits), true);
        balance->SetName("reveal-balance");
    }
    Element& title = content.Add("#reveal-title.reveal-title");
    AppVisuals::Text(title, Loc::T("reveal.bag-opened"), false).AddClass("reveal-title-words");
    AppVisuals::Text(title, _reveal->Title, true).AddClass("reveal-title-bag");

    Element& table = content.Add("#reveal-table.reveal-stage");
    Element& bag = AddBurst(table, isMoving);
    const std::size_t cards = _reveal->Entries.size();
    std::optional<GoldFlight> flight;
    if (isMoving && wallet) flight.emplace(Ui, table, *wallet, *balance, before);
    const std::int32_t ownGold = _reveal->BaseGold.value_or(_reveal->Gold);
    // The cards wait until the bag's own gold has been poured; without such gold they start after
    // a fixed 260 ms.
    const double cardsAt = flight && ownGold > 0 ? flight->PourGold(ownGold) : CardsWithoutGold;
    // Three cards that start at 260 are done at 260 + 3 * 220 = 920 ms, and the open bag goes at
    // 1320.
    const double doneAt = cardsAt + BetweenCards * static_cast<double>(cards);
    // A bag without cards stays in view, since nothing takes its place.
    if (cards > 0) {
        if (isMoving)
            bag.After(doneAt + BagGoesAfter, [&bag] { bag.AddClass("gone"); });
        else
            bag.AddClass("gone");
        Label& found = AppVisuals::Text(table, Loc::P("reveal.found", static_cast<std::int64_t>(cards), cards), true);
        found.AddMarks("#reveal-found.reveal-found");
        Ui.Pop(found, cardsAt, 0.6f);
    }
    AddFan(table, cardsAt, flight ? &*flight : nullptr, isMoving);
    AddActions(content, doneAt);
}

engine::menu::Element& BagRevealScreen::AddBurst(Element& table, bool isMoving) {
    Element& rays = table.Add<AppArt>(".reveal-rays", "burst-rays", AppVisuals::Gold).SetPickable(false);
    Ui.Pop(rays, 0.0, 0.4f);
    Element& bag = table.Add<AppArt>("#reveal-bag-open.reveal-bag-open", BagArt::Open(_reveal->Type),
                                     BagArt::BagColor(_reveal->Type));
    // Without motion there are no sparks and there is nothing to skip.
    if (!isMoving) return bag;
    // A touch anywhere on the table ends the opening: the rebuild finds _isSkipped set and puts
    // everything in its final place.
    table.On(EventKind::PointerDown, [this] {
        _isSkipped = true;
        Shell.Render();
    });
    for (int i = 0; i < Sparks; ++i) {
        Element& spark = table.Add<AppArt>(".reveal-spark", "spark", AppVisuals::Gold).SetPickable(false);
        // Scatters the sparks without chance, so a rebuild puts them in the same places. The first
        // three lie at 18, 55 and 26 percent from the left and 12, 35 and 58 from the top.
        spark.Set(&Style::Left, Percent(static_cast<float>(37 * i % 66 + 18)));
        spark.Set(&Style::Top, Percent(static_cast<float>(23 * i % 56 + 12)));
        Ui.Pop(spark, 80.0 + 60.0 * i, 0.1f);
    }
    return bag;
}

void BagRevealScreen::AddFan(Element& table, double cardsAt, const GoldFlight* flight, bool isMoving) {
    const std::vector<RevealEntry>& entries = _reveal->Entries;
    Element& fan = AppVisuals::Row(table, "reveal-fan").SetName("reveal-fan");
    // Four cards count as many, and from five on they also stand in rows.
    fan.SetClass("many", entries.size() > 3).SetClass("rows", entries.size() > 4);
    // The table's height is known only after layout, so the larger size is chosen when the
    // geometry is reported and not during the build.
    table.On(EventKind::Geometry, [&table, &fan] { fan.SetClass("roomy", table.Box().Height >= RoomForLargeRows); });
    for (std::size_t i = 0; i < entries.size(); ++i) {
        Element& tile = RevealCard::Add(Shell, fan, entries[i], entries.size() > 3);
        // Holds the pose by value, because it may run long after this loop has ended.
        const auto settle = [&tile, pose = Pose::Of(i, entries.size())] {
            tile.Set(&Style::Translate, {0.0f, pose.Lift}).Set(&Style::Rotate, pose.Angle);
        };
        if (!isMoving) {
            settle();
            continue;
        }
        // Starts 230 below its place, small and invisible, until its turn comes.
        tile.AddClass("flying").Set(&Style::Translate, {0.0f, 230.0f});
        tile.Set(&Style::Scale, 0.25f).Set(&Style::Opacity, 0.0f);
        // Each card comes 220 ms after the one before: from 260 on, the third arrives at 700.
        const double at = cardsAt + BetweenCards * static_cast<double>(i);
        tile.After(at, [this, &tile, settle] {
            tile.Set(&Style::Scale, 1.0f).Set(&Style::Opacity, 1.0f);
            settle();
            Ui.PlaySound("card-flip", 0.5f);
        });
        // A conversion follows 650 ms after its own card, so that third one turns to gold at 1350.
        // There is no flight when no gold was gained.
        if (flight && entries[i].Converted > 0)
            flight->ConvertToGold(tile, entries[i].Converted * app::BagRules::OverflowGoldPerCopy, at + ConvertsAfter);
    }
}

// ---- The way on

void BagRevealScreen::AddActions(Element& content, double doneAt) {
    Element& actions = content.Add(".reveal-actions");
    if (_reveal->Gold > 0 || _reveal->Gems > 0) {
        Element& rewards = AppVisuals::Row(actions, "reveal-rewards").SetName("reveal-gold");
        if (_reveal->Gold > 0) RevealReward(rewards, "coin", _reveal->Gold, Loc::T("result.tile.coins"));
        if (_reveal->Gems > 0) RevealReward(rewards, "gem", _reveal->Gems, Loc::P("result.tile.gems", _reveal->Gems));
        // Only the rewards wait for the last card; the buttons below can be used from the start.
        Ui.Pop(rewards, doneAt, 0.7f);
    }
    OfferDouble(actions);
    Ui.Primary(actions, "#reveal-done.reveal-primary", Loc::T("reveal.continue"), [this] {
        _reveal.reset();
        Shell.Render();
    });
    const std::string ready = FirstReadyCard(*Shell.Profile());
    // With an empty id the link leads to the club alone, otherwise also to the sheet of the card
    // that can be upgraded.
    Ui.TextLink(actions, "#reveal-cards.reveal-link",
                Loc::T(ready.empty() ? "reveal.view-cards" : "reveal.upgrade-link"),
                [this, ready] { RevealCards(ready); });
}

void BagRevealScreen::OfferDouble(Element& actions) {
    using Offer = ShellAds::Offer;
    constexpr auto Kind = ShellAds::Kind::BagGoldDouble;
    const auto profile = Shell.Profile();
    const std::string& bag = profile->LastOpenedBagId;
    // Zero means that there is nothing to double, or that it has been doubled already.
    if (profile->LastOpenedBagGold < 1) return;
    const bool isCapped = ProgressionService::BagGoldDoublesLeft(*profile, ApplicationShell::LocalDay()) == 0;
    const Offer offer = Shell.Ads().AdShown(Kind, bag, isCapped);
    if (offer == Offer::Hidden) return;
    // An offer that is shown but cannot be taken now keeps its button, disabled. Only an enabled
    // one is tracked as offered.
    const bool isReady = offer == Offer::Ready && Shell.Ads().CanOffer(Kind);
    Shell.Ads()
        .AdButton(actions, "#rewarded-bag-gold.reveal-double", Loc::T("reveal.gold-double"), {},
                  [this, bag] { Shell.Ads().Request(Kind, bag); })
        .SetEnabled(isReady);
    if (isReady) Shell.Ads().TrackAdOffered(Kind, bag);
}

// Takes a LastOpenedBagGold that has fallen to zero as the sign that the doubling was paid.
void BagRevealScreen::NoteDoubledGold(const app::ProfileData& profile) {
    if (profile.LastOpenedBagGold > 0) return;
    // Emptied as it is read, so later rebuilds add nothing: 120 become 240 once and stay there.
    const std::int32_t gained = std::exchange(_doubles, 0);
    _reveal->Gold += gained;
    // The added gold counts as the bag's own, as no copies were converted for it.
    if (_reveal->BaseGold) *_reveal->BaseGold += gained;
}

void BagRevealScreen::RevealCards(const std::string& cardId) {
    // Copies the card's id, because it may run only after a result has been acknowledged, when
    // this call is long over.
    const auto show = [this, cardId] {
        Shell.Together([&] {
            _reveal.reset();
            Shell.Navigation.SheetOrigin = AppDestination::Club;
            Shell.Navigation.SheetOpener.clear();
            Shell.GoTo(AppDestination::Club, cardId.empty() ? "" : ShellNavigation::SheetNamed("Card", cardId));
        });
    };
    // A match result that still waits is acknowledged first, and the way to the cards is handed
    // along to follow it.
    if (Shell.Profile()->HasPendingResult)
        Shell.Session().AcknowledgeResult(AppDestination::Club, show);
    else
        show();
}

} // namespace presentation
