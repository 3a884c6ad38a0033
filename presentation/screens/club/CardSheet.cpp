/*
 * Shows one card, found by its id, in a sheet with a scrolling body and a footer that stays in
 * view. The body tells what the current and the next level bring; the footer gets the row for
 * paging and, from CardUpgrade, the cost and the key that pays. Two fields carry news from one
 * build to the next: Step notes the direction and Celebrate the upgraded card, both before the
 * sheet is built again. That build plays the slide or the pop, and timers on the hero clear the
 * fields.
 */
#include "presentation/screens/club/CardSheet.h"

#include <algorithm>
#include <cmath>
#include <utility>
#include <vector>

#include "base/EnumNames.h"
#include "engine/menu/ScrollView.h"
#include "gameplay/core/TeamFormRules.h"
#include "presentation/screens/club/CardUpgrade.h"
#include "presentation/screens/club/ClubCards.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/shell/frame/ShellFrame.h"
#include "presentation/text/Loc.h"
#include "presentation/widgets/AppArt.h"
#include "presentation/widgets/NavigationPaint.h"

namespace presentation {

using app::CardCatalog;
using app::CardDefinition;
using app::CardKind;

namespace {

/// On lower screens the sheet is set closer.
constexpr float CompactBelow = 700.0f;
constexpr float SlideFrom = 90.0f;
/// Milliseconds.
constexpr double SlideDelay = 20.0;
constexpr float PopFrom = 0.88f;
constexpr int PercentPerTrainingLevel = 4;

/// The cards that are paged through together.
std::vector<const CardDefinition*> SiblingsOf(const CardDefinition& card) {
    std::vector<const CardDefinition*> siblings;
    // Only player or not is compared, so tactics and training cards share one run, in the order of
    // the catalogue. The result holds addresses of the catalogue's own entries, and the lookups
    // below compare addresses, so a copy of a card would not be found.
    for (const CardDefinition& other : CardCatalog::All())
        if ((other.Kind == CardKind::Player) == (card.Kind == CardKind::Player)) siblings.push_back(&other);
    return siblings;
}

// Levels 1, 3 and 5 have headlines of their own; the others tell by how many percent reactions
// come sooner. A scale of 0.92 leaves a little less than 8 in floats, which is why it is rounded:
// the cast alone would cut it to 7.
std::string FormHeadline(std::int32_t level) {
    if (level == 1 || level == 3 || level == 5) return Loc::T("upgrade.form." + std::to_string(level));
    const float saved = (1.0f - gameplay::TeamFormRules::ReactionScale(level)) * 100.0f;
    return Loc::F("upgrade.form.sooner", static_cast<int>(std::nearbyint(saved)));
}

} // namespace

void CardSheet::Build(const std::string& id) {
    const CardDefinition* const card = CardCatalog::Find(id);
    if (!card) {
        // A name from an older save; the sheet is gone with the next build.
        Shell.Navigation.Overlay.clear();
        return;
    }
    // Tactics and training cards share the team sheet, which tells them apart further down.
    card->Kind == CardKind::Player ? PlayerCardSheet(*card) : TeamCardSheet(*card);
}

// ---- The frame

CardSheet::Frame CardSheet::UpgradeSheet(std::string_view title) {
    Element& safe = Shell.Frame().Safe().AddMarks(".refined-ui.upgrade-screen");
    Element& sheet = Ui.Sheet("card-detail", title).AddClass("upgrade-card-sheet");
    // Done before the body and the footer are added, so it takes out only what Ui.Sheet itself
    // brought along.
    for (NavigationPaint* paint : sheet.FindAll<NavigationPaint>()) paint->Remove();

    // A height of 0 counts as not known yet and leaves the sheet at its normal spacing. A height
    // of 640 sets the compact class, 700 does not.
    const float height = safe.ContentBox().Height;
    sheet.SetClass("upgrade-compact", height > 0.0f && height < CompactBelow);
    Element& scrim = *sheet.Parent();
    // Decides again whenever the geometry changes, so a first guess without a height is put right.
    // The handler holds plain references, so the sheet has to stay in its scrim for as long as the
    // scrim lives.
    scrim.On(EventKind::Geometry,
             [&scrim, &sheet] { sheet.SetClass("upgrade-compact", scrim.Box().Height < CompactBelow); });

    // The body is the content inside the scroll view, while the footer is a child of the sheet
    // itself and so does not scroll along.
    Element& body = sheet.Add<engine::menu::ScrollView>("#card-detail-body.upgrade-body").Content();
    return {sheet, body, sheet.Add("#card-upgrade-footer.upgrade-footer")};
}

// Pops only for the card that Celebrate named. The id is cleared by a timer on the hero and not
// during the build, so a second build before the timer runs still finds it. It is cleared for
// other cards too, which keeps an old celebration from turning up later.
void CardSheet::Welcome(Element& hero, const CardDefinition& card) {
    if (_upgradedCard == card.Id) Ui.Pop(hero, 0.0, PopFrom);
    hero.After(0.0, [this] { _upgradedCard.clear(); });
}

// Gives the sheet its ways to the neighbours, by swipe and by arrows, and lets the hero slide in
// when the sheet was itself opened by such a step.
void CardSheet::UpgradeBrowse(const Frame& frame, Element& hero, const CardDefinition& card) {
    const auto siblings = SiblingsOf(card);
    const auto place = std::ranges::find(siblings, &card) - siblings.begin();
    // The step keeps a reference to the card for as long as the keys live, so the card must be the
    // catalogue's entry and not a local copy.
    const auto step = [this, &card](int by) { Step(card, by); };
    Ui.SheetSwipe(frame.Sheet, hero, step);
    Element& row = AppVisuals::Row(frame.Footer, "upgrade-browse");
    Ui.Button(row, "#previous-card.upgrade-arrow", "‹", [step] { step(-1); });
    AppVisuals::Text(row, Loc::F("upgrade.position", place + 1, siblings.size()), false).AddClass("upgrade-position");
    Ui.Button(row, "#next-card.upgrade-arrow", "›", [step] { step(1); });

    // Zero means that the sheet was not reached by paging, so the hero simply stands in its place.
    if (_cardSwipe == 0) return;
    if (!Shell.Profile()->Preferences.ReducedMotion) {
        hero.AddClass("player-hero-slide");
        // A step of 1 starts the hero at +90 and a step of -1 at -90, both unseen. After the delay
        // the two overrides are taken off and the hero returns to the values of its style.
        hero.Set(&Style::Translate, {static_cast<float>(_cardSwipe) * SlideFrom, 0}).Set(&Style::Opacity, 0.0f);
        hero.After(SlideDelay, [&hero] { hero.Unset(&Style::Translate).Unset(&Style::Opacity); });
    }
    // Outside the check for reduced motion, so that the direction is also forgotten when no slide
    // was played.
    hero.After(0.0, [this] { _cardSwipe = 0; });
}

void CardSheet::Step(const CardDefinition& card, int by) {
    const auto siblings = SiblingsOf(card);
    const auto count = static_cast<std::ptrdiff_t>(siblings.size());
    const auto place = std::ranges::find(siblings, &card) - siblings.begin();
    // Adding the count before the remainder keeps the place from going negative, so the run is a
    // ring. With 10 cards, a step back from place 0 gives (0 - 1 + 10) % 10 = 9, and a step on
    // from 9 gives 0.
    const CardDefinition& target = *siblings[static_cast<std::size_t>((place + by + count) % count)];
    // The focus comes back to the card that was looked at last.
    if (std::string& opener = Shell.Navigation.SheetOpener;
        opener.starts_with("open-athlete-") || opener.starts_with("open-card-"))
        opener = ClubCards::KeyName(target);
    // Has to be set before the sheet opens, because the build of the next card reads it.
    _cardSwipe = by;
    Shell.OpenSheet("Card", target.Id);
}

// ---- Cards of the whole team

void CardSheet::TeamCardSheet(const CardDefinition& card) {
    const auto profile = Shell.Profile();
    // Null stands for a card that was not found yet, and is treated as level 0 from here on. The
    // profile is held in a local for as long as the stack found in it is used.
    const app::CardStackData* const stack = CardCatalog::FindStack(*profile, card.Id);
    const std::int32_t level = stack ? stack->Level : 0;
    const bool isAtTop = level >= card.MaxLevel;

    const Frame frame = UpgradeSheet(Loc::T("upgrade.club-title"));
    Element& hero = AppVisuals::Row(frame.Body, "upgrade-hero").SetName("card-hero");
    hero.Add<AppArt>({}, "nav-card-" + std::string(ShellBlocks::CardSymbol(card)));
    Element& words = hero.Add(".upgrade-identity");
    AppVisuals::Text(words, card.DisplayName(), true).AddClass("supporting-card-title");
    AppVisuals::Text(words, Loc::T("upgrade.applies-team"), false).AddClass("upgrade-description");
    const std::string levelLine = level == 0 ? Loc::T("card.not-found")
                                  : isAtTop  ? Loc::F("card.level-max", level)
                                             : Loc::F("upgrade.level-next", level, level + 1);
    AppVisuals::Text(words, levelLine, false).AddClass("upgrade-level");

    if (card.Kind == CardKind::Training) {
        TrainingBenefit(frame.Body, card, level);
    } else {
        // The next level stands above the current one. At level 2 with more to come, the blocks
        // are 3 and then 2, followed by the line on earlier levels; at level 0 there is only the
        // block for 1, and at the top only the current one.
        if (!isAtTop) FormBenefit(frame.Body, level + 1, true);
        if (level > 0) FormBenefit(frame.Body, level, false);
        if (level > 1)
            AppVisuals::Text(frame.Body, Loc::T("upgrade.previous-active"), false).AddClass("upgrade-description");
    }
    Welcome(hero, card);
    UpgradeBrowse(frame, hero, card);
    Shell.Of<CardUpgrade>().UpgradePurchase(frame.Footer, card, stack);
}

// The gain grows by 4 percent a level: level 3 shows 12, an arrow and 16. A card not found yet
// shows just the 4 it would start with, and a card at the top just what it has, without an arrow.
void CardSheet::TrainingBenefit(Element& body, const CardDefinition& card, std::int32_t level) {
    const bool isAtTop = level >= card.MaxLevel;
    // The name of the track completes three text keys below, so a new or renamed track needs its
    // name, note and unit among the texts.
    const std::string track(base::NameOf(card.Track));
    const auto value = [](std::int32_t at) { return Loc::F("bag.card.percent", PercentPerTrainingLevel * at); };
    Element& block = body.Add(".upgrade-benefit");
    AppVisuals::Text(block,
                     isAtTop     ? Loc::T("upgrade.kicker.max")
                     : level > 0 ? Loc::F("upgrade.kicker.improves", level + 1)
                                 : Loc::T("upgrade.kicker.unlock"),
                     false)
        .AddClass("upgrade-kicker");
    AppVisuals::Text(block, Loc::T("bag.card.effect.name." + track), true).AddClass("upgrade-benefit-title");
    AppVisuals::Text(block, Loc::T("bag.card.effect.note." + track), false).AddClass("upgrade-description");
    Element& values = AppVisuals::Row(block, "upgrade-values");
    if (level > 0) AppVisuals::Text(values, value(level), true).AddClass("upgrade-value-now");
    if (level > 0 && !isAtTop) AppVisuals::Text(values, "→", false).AddClass("upgrade-value-arrow");
    if (!isAtTop) AppVisuals::Text(values, value(level + 1), true).AddClass("upgrade-value-next");
    AppVisuals::Text(block, Loc::T("bag.card.effect.unit." + track), false).AddClass("upgrade-description");
}

// One block serves both uses: the next level gets a headline with its gain, the current one only
// the note that it is active. The description of the step is the same in either case.
void CardSheet::FormBenefit(Element& body, std::int32_t level, bool isNext) {
    Element& block =
        body.Add(isNext ? ".upgrade-benefit.supporting-stat-next" : ".upgrade-current.supporting-stat-now");
    AppVisuals::Text(block, Loc::F("bag.card.level", level), false).AddClass("upgrade-kicker");
    AppVisuals::Text(block, isNext ? FormHeadline(level) : Loc::T("upgrade.already-active"), true)
        .AddClass(isNext ? "upgrade-benefit-title" : "upgrade-current-title");
    AppVisuals::Text(block, Loc::Core(gameplay::TeamFormRules::StepDescription(level)), false)
        .AddClass("upgrade-description");
}

} // namespace presentation
