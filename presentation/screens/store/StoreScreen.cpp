/*
 * Builds the store page: header balances, a stage with the team's picture, and a panel whose chips
 * lead into one scrolling list. OpenStoreAt chooses a section and navigates; Build fills the list
 * and, when a jump is due, moves it a little later. After that `_section` is shared by chips and
 * list: a tapped chip moves the list, and scrolling changes the chosen chip. Scrolling is ignored
 * while a jump is due or shortly after a tap. OnRebuild must drop the element pointers before new
 * ones are made.
 */
#include "presentation/screens/store/StoreScreen.h"

#include <algorithm>
#include <cmath>

#include "app/catalogues/KitCatalog.h"
#include "base/Numbers.h"
#include "engine/core/Time.h"
#include "engine/menu/Image.h"
#include "presentation/screens/store/SetPieces.h"
#include "presentation/screens/store/StoreArtwork.h"
#include "presentation/screens/store/StoreBags.h"
#include "presentation/screens/store/StoreLooks.h"
#include "presentation/screens/store/StorePacks.h"
#include "presentation/screens/store/StorePicks.h"
#include "presentation/screens/store/StorePurchases.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/backdrop/AppBackdrop.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/shell/frame/ShellFrame.h"
#include "presentation/shell/services/ClubCloud.h"
#include "presentation/text/Loc.h"
#include "presentation/widgets/NavigationPaint.h"
#include "presentation/widgets/StorePaint.h"

namespace presentation {

namespace {

/// Of the team's picture, from the top.
constexpr float ShownShare = 0.856f;
/// The panel covers so much of the team's picture.
constexpr float PanelOverlap = 24.0f;
constexpr float NarrowHeader = 360.0f;
constexpr float SmallestChip = 8.0f;
constexpr float Noticeable = 0.5f;

/// Milliseconds until the list is laid out, so that its sections have a place.
constexpr double JumpDelay = 60.0;
constexpr double SpyPause = 0.3;
/// Above a section that was jumped to.
constexpr float JumpMargin = 4.0f;
/// A section is being read once its top is this near.
constexpr float SpyReach = 60.0f;
constexpr float AtEnd = 2.0f;

// Geometry handlers call this, and setting a height can change the geometry again. Differences of
// up to half a unit are left alone, so the handlers settle: 200.3 against 200 changes nothing, 201
// does.
void FollowHeight(engine::menu::Element& element, float height) {
    if (std::fabs(element.Box().Height - height) > Noticeable) element.Set(&engine::menu::Style::Height, height);
}

} // namespace

// The order matters: FillSections takes entries by index, the first is the fallback for unknown
// names, and the last is the one read at the end of the list.
const std::array<StoreScreen::Section, 5> StoreScreen::StoreSections{{{"Today", "store-today", "gift"},
                                                                      {"Bags", "store-bags", "bag"},
                                                                      {"Kits", "store-kits", "kit"},
                                                                      {"Gems", "store-currency", "gem"},
                                                                      {"Gold", "store-gold", "coin"}}};

// The pointers belong to the elements of the earlier build. Code that uses them checks for null.
void StoreScreen::OnRebuild() {
    _list = nullptr;
    _chips = {};
}

void StoreScreen::OpenStoreAt(const std::string& focus) {
    const auto named = std::ranges::find(StoreSections, focus, &Section::ElementName);
    const Section* const before = _section;
    // A name that is not a section leads to the first one. "store-starter" does so, and the
    // starter pack is built in that section.
    _section = named == StoreSections.end() ? &StoreSections.front() : &*named;
    _isJumpDue = true;
    // The section and the flag are set before navigating, because Build reads both and may run
    // during this call.
    Shell.GoTo(app::AppDestination::Store);
    if (Shell.Session().Destination() == app::AppDestination::Store) return;
    // The store was not reached, so the earlier choice returns and no jump waits for a later
    // visit.
    _section = before;
    _isJumpDue = false;
}

void StoreScreen::Dress(Staging& staging) const {
    const auto profile = Shell.Profile();
    const app::WeeklyLook look = Shell.Of<StorePurchases>().ThisWeeksLook();
    // Only pieces the player does not own yet are staged; for the others the staging keeps what it
    // had.
    if (const std::string kit = SetPieces(look.Set()).FirstKit(); !kit.empty() && !app::KitCatalog::Owns(*profile, kit))
        staging.Kit = kit;
    if (!app::ClubLooks::Owns(*profile, look.Court())) staging.Court = look.Court().Court;
}

void StoreScreen::Build(Element& content) {
    Shell.Frame().Safe().AddClass("store-screen");
    StoreHeader();
    StoreStage(content);
    Element& panel = content.Add("#store-panel-open.store-panel-open");
    AddChips(panel);
    ScrollView& list = panel.Add<ScrollView>("#store-list.scroll.store-page");
    _list = &list;
    Shell.Of<StoreArtwork>().Fill(list, [&] { FillSections(list); });

    // The element gets its name in FillSections, so this lookup has to come after the fill.
    Element& last = *list.Find("#store-gold");
    // The last section becomes at least as tall as the list, so that its top can be scrolled up to
    // the list's top. With a list of 600 and gold content of 250, it is given 600. The handler
    // remembers the last height and skips tiny changes.
    list.On(EventKind::Geometry, [&list, &last, height = 0.0f]() mutable {
        const float now = list.Box().Height;
        if (now > 0.0f && std::fabs(now - height) > Noticeable) last.Set(&Style::MinHeight, height = now);
    });
    list.On(EventKind::Changed, [this] { SpySection(); });
    // The flag stays set until the jump runs, which keeps SpySection from replacing the wanted
    // section meanwhile.
    if (_isJumpDue)
        list.After(JumpDelay, [this] {
            _isJumpDue = false;
            JumpToSection(*_section, false);
        });
}

void StoreScreen::StoreHeader() {
    Element* const bar = Shell.Frame().Safe().Find("#top-bar");
    if (!bar) return;
    for (const char* name : {"#gold-balance", "#gem-balance"})
        if (Element* balance = bar->Find(name)) {
            // Neither decoration is pickable, so that taps go to the balance itself.
            balance->Insert(0, engine::menu::Make(".store-balance-face")).SetPickable(false);
            balance->Add<Label>(".store-balance-plus", "+").SetPickable(false);
        }
    bar->On(EventKind::Geometry, [bar] { bar->SetClass("store-header-compact", bar->Box().Width < NarrowHeader); });
}

void StoreScreen::StoreStage(Element& content) {
    Element& safe = Shell.Frame().Safe().AddMarks(".club-open.store-stage-screen");
    Element& stage = safe.Insert(0, engine::menu::Make("#store-scene.club-stage")).SetPickable(false);
    Ui.TurnsTeam(stage);
    Ui.TeamStage(stage, false);
    const auto picture = [this] { return Shell.Gym() ? Shell.Gym()->ClubBanner(ClubShot::Team, false) : nullptr; };
    auto& team = stage.Add<engine::menu::Image>(".club-live-team", picture(), engine::menu::Fit::Cover);
    team.SetPickable(false).Set(&Style::Bottom, engine::menu::Auto);
    // The height follows from the width. At a width of 400 and an aspect of 1.6 the picture is 250
    // high and the stage 214, which is 250 times ShownShare. The picture is asked for again at
    // each change, and is null while there is no gym.
    stage.On(EventKind::Geometry, [picture, &stage, &team] {
        const float height = stage.Box().Width / AppBackdrop::StageAspect(false);
        if (height <= 0.0f) return;
        FollowHeight(stage, std::nearbyint(height * ShownShare));
        FollowHeight(team, height);
        team.SetPicture(picture());
    });
    stage.Add<NavigationPaint>({}, NavigationPaint::Kind::ClubBanner);
    stage.Add<NavigationPaint>(".club-stage-foot", NavigationPaint::Kind::ClubFoot);

    Element& space = content.Add("#store-stage-space.store-stage-space").SetPickable(false);
    // The stage lies outside the content, so this spacer pushes the panel below it. With the stage
    // ending at 300 and the spacer starting at 80, it becomes 300 - 80 - 24 = 196 high. Nothing
    // happens until both have a place.
    const auto fit = [&stage, &space] {
        if (stage.Box().Height > 0.0f && space.WorldBox().Y > 0.0f)
            FollowHeight(space, std::max(0.0f, stage.WorldBox().YMax() - space.WorldBox().Y - PanelOverlap));
    };
    // Either element can be laid out or moved first, so both trigger the fit.
    stage.On(EventKind::Geometry, fit);
    space.On(EventKind::Geometry, fit);
}

// ---- The list

void StoreScreen::FillSections(ScrollView& list) {
    // The index ties each section to its entry in StoreSections; the name set here is what jumps
    // and SpySection look for.
    const auto add = [&list](std::size_t index) -> Element& {
        return list.Content().Add(".store-section").SetName(StoreSections[index].ElementName);
    };
    Element& today = add(0);
    Shell.Of<StoreBags>().StoreTrophyOffer(today);
    // The starter pack leaves the list once it has been bought.
    if (!Shell.Profile()->StarterPackBought) Shell.Of<StorePacks>().StoreStarter(today);
    Shell.Of<StorePicks>().Build(today);
    Shell.Of<StoreBags>().Build(add(1));
    Shell.Of<StoreLooks>().Build(add(2));
    Shell.Of<StorePacks>().StoreGems(add(3));
    Element& gold = add(4);
    Shell.Of<StorePacks>().StoreGold(gold);
    StoreFooter(gold);
}

void StoreScreen::StoreFooter(Element& section) {
    const bool isInCloud = ClubCloud::IsAvailable();
    AppVisuals::Text(AppVisuals::Row(section, "store-foot"),
                     Loc::T(isInCloud ? "store.backup.icloud" : "store.backup.device"), false)
        .AddMarks("#store-gems-disclosure.store-foot-note");
}

// ---- The chips

void StoreScreen::AddChips(Element& panel) {
    Element& row = AppVisuals::Row(panel, "store-chips").SetName("store-chips");
    for (std::size_t i = 0; i < StoreSections.size(); ++i) {
        const Section& section = StoreSections[i];
        const std::string title = Loc::T("store.section." + std::string(section.Name));
        // Capturing the section by reference is sound because StoreSections is static and outlives
        // the button.
        Button& chip = Ui.Button(row, ".store-chip", {}, [this, &section] { JumpToSection(section, true); });
        chip.SetName("store-chip-" + std::string(section.Name)).SetTooltip(title);
        Shell.Of<StoreArtwork>().AddSoon(chip, section.Art);
        Label& words = chip.Add<Label>(".store-chip-label", title);
        words.SetPickable(false);
        AppVisuals::ShrinkToFit(words, SmallestChip);
        _chips[i] = &chip;
    }
    // The section may have been chosen by OpenStoreAt before any chip existed.
    SelectStoreChip();
}

void StoreScreen::SelectStoreChip() {
    for (std::size_t i = 0; i < _chips.size(); ++i) {
        if (!_chips[i]) continue;
        // Sections are compared by address, so `_section` must always point into StoreSections.
        const bool isSelected = &StoreSections[i] == _section;
        _chips[i]->SetClass("selected", isSelected);
        if (isSelected)
            StorePaint::Selected(*_chips[i]);
        else
            _chips[i]->RemoveClass("store-painted").Unset(&Style::Picture).Unset(&Style::BackgroundColor);
    }
}

// The choice is kept even without a list, so the next build starts from it.
void StoreScreen::JumpToSection(const Section& section, bool isTapped) {
    _section = &section;
    SelectStoreChip();
    if (!_list) return;
    // Moving the list reports changes too; the pause keeps those from choosing another section
    // than the tapped one.
    if (isTapped) _spyPausedUntil = engine::Time::Real() + SpyPause;
    const Element* const target = _list->Content().FindNamed(section.ElementName);
    // The first section goes to the very top. Others stop JumpMargin above their top, within the
    // list's range: a top of 500 gives 496, but with a highest offset of 400 it gives 400.
    const bool isFirst = &section == &StoreSections.front();
    _list->SetOffset(isFirst || !target ? 0.0f
                                        : base::Clamp(target->Box().Y - JumpMargin, 0.0f, _list->HighestOffset()));
}

// Goes through the sections in list order, and the last one whose top is within reach wins. At an
// offset of 450 a top of 500 counts, as 500 is at most 510, while 520 does not.
void StoreScreen::SpySection() {
    if (!_list || _isJumpDue || engine::Time::Real() < _spyPausedUntil) return;
    const float offset = _list->Offset(), highest = _list->HighestOffset();
    const Section* read = &StoreSections.front();
    for (const Section& section : StoreSections) {
        const Element* const element = _list->Content().FindNamed(section.ElementName);
        // A section without height is empty or not laid out yet, and its position would mislead.
        if (!element || element->Box().Height <= 0.0f) continue;
        if (element->Box().Y <= offset + SpyReach) read = &section;
    }
    // At the end of the list the last section wins, whatever the tops say. A list that cannot
    // scroll is left out, since its offset 0 would also be its end.
    if (highest > 0.0f && offset >= highest - AtEnd) read = &StoreSections.back();
    if (read == _section) return;
    _section = read;
    SelectStoreChip();
}

} // namespace presentation
