/*
 * Lays a panel with four tabs over a live picture of the team and tells the picture what to show.
 * Build puts the stage with the picture into the shell's frame, then a page with a clear space and
 * the panel, whose contents come from ClubTeam or DressingRoom. Shell.Fitting is the shared state:
 * its open tab decides the contents and the shot, and the pieces in it are what Dress puts on the
 * team. A tab's button changes that state through DressingRoom::OpenTab and then renders the shell
 * again.
 */
#include "presentation/screens/club/ClubScreen.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "app/profile/rewards/ProgressionService.h"
#include "base/EnumNames.h"
#include "engine/menu/Image.h"
#include "engine/menu/ScrollView.h"
#include "presentation/screens/club/ClubTeam.h"
#include "presentation/screens/club/DressingRoom.h"
#include "presentation/screens/pages/IdentityScreen.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/backdrop/AppBackdrop.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/shell/frame/ShellFrame.h"
#include "presentation/text/Loc.h"
#include "presentation/widgets/NavigationPaint.h"

namespace presentation {

using engine::menu::Length;
using Tab = Fitting::Tab;

namespace {

/// The panel covers so much of the live picture.
constexpr float PanelOverlap = 30.0f;
constexpr float LeastSpace = 120.0f;
/// Smaller changes of a size are none, or layout would never rest.
constexpr float SizeStep = 0.5f;

// Called from Geometry handlers, where setting a height brings on another layout. A height in
// another unit is replaced at once; otherwise 200.3 against a wanted 200 is left alone and 201 is
// not.
void FollowHeight(engine::menu::Element& element, float height) {
    const Length now = element.Resolved().Height;
    if (now.Unit != Length::Kind::Units || std::abs(now.Value - height) > SizeStep)
        element.Set(&engine::menu::Style::Height, height);
}

} // namespace

void ClubScreen::Build(Element& content) {
    const Tab tab = Shell.Fitting.Open;
    Element& stage = AddStage();
    const bool isList = tab == Tab::Team;
    // The team's list scrolls as a whole, so title space and panel go into the scroll view's
    // content. The dressing room stays fixed and has a scrolling list inside its panel.
    Element& page =
        isList ? content.Add<engine::menu::ScrollView>("#club-list.scroll") : content.Add("#club-dressing.club-fixed");
    page.AddMarks(".club-page.club-open-page");
    Element& inside = isList ? static_cast<engine::menu::ScrollView&>(page).Content() : page;

    Element& space = AddSpace(inside);
    const auto fit = [&stage, &page, &space] {
        // From the page's top down to the picture's foot, less the overlap: a stage ending at 400
        // and a page starting at 90 give 280.
        const float height = stage.WorldBox().YMax() - page.WorldBox().Y - PanelOverlap;
        if (stage.Box().Height > 0.0f && page.WorldBox().Height > 0.0f && height > LeastSpace)
            FollowHeight(space, height);
    };
    // The height depends on both boxes, so a change of either one measures again; until both are
    // laid out, fit does nothing.
    stage.On(EventKind::Geometry, fit);
    page.On(EventKind::Geometry, fit);

    Element& panel = inside.Add("#club-panel.club-panel");
    panel.Add(".club-panel-handle").SetPickable(false).SetShown(isList);
    AddTabs(panel);
    if (isList) return Shell.Of<ClubTeam>().ClubSections(panel);
    if (tab == Tab::Court) return Shell.Of<DressingRoom>().ClubCourt(panel, space);
    Shell.Of<DressingRoom>().ClubDressing(panel, space, tab == Tab::Shoes);
}

ClubScreen::Element& ClubScreen::AddStage() {
    Element& safe = Shell.Frame().Safe().AddClass("club-open");
    Element& stage = safe.Insert(0, engine::menu::Make("#club-scene.club-stage")).SetPickable(false);
    Ui.TurnsTeam(stage);
    Ui.TeamStage(stage, true);
    const auto picture = [this] { return Shell.Gym() ? Shell.Gym()->ClubBanner(Shot(), true) : nullptr; };
    auto& team = stage.Add<engine::menu::Image>(".club-live-team", picture(), engine::menu::Fit::Cover);
    team.SetPickable(false);
    stage.On(EventKind::Geometry, [picture, &stage, &team] {
        if (stage.Box().Width <= 0.0f) return;
        // The width leads and the height follows in whole units: were the aspect 1.5, a width of
        // 391 would give 261.
        FollowHeight(stage, std::nearbyint(stage.Box().Width / AppBackdrop::StageAspect(true)));
        team.SetPicture(picture());
    });
    stage.Add<NavigationPaint>({}, NavigationPaint::Kind::ClubOpen);
    stage.Add<NavigationPaint>(".club-stage-foot", NavigationPaint::Kind::ClubFoot);
    return stage;
}

ClubShot ClubScreen::Shot() const {
    switch (Shell.Fitting.Open) {
        case Tab::Kits:
            return Shell.Fitting.Shoe.empty() ? ClubShot::Team : ClubShot::Shoes;
        case Tab::Shoes:
            return ClubShot::Shoes;
        case Tab::Court:
            return Shell.Of<DressingRoom>().LooksAtBall() ? ClubShot::Ball : ClubShot::Court;
        default:
            return ClubShot::Team;
    }
}

ClubScreen::Element& ClubScreen::AddSpace(Element& page) {
    // Kits speak for themselves.
    static constexpr std::array<std::string_view, 4> Subtitles{
        "club.subtitle.team", {}, "club.subtitle.shoes", "club.subtitle.court"};
    Element& space = page.Add("#club-stage-space.club-stage-space");
    Element& heading = AppVisuals::Row(space, "club-heading");
    Element& words = heading.Add(".club-title-words");
    AppVisuals::Text(words, Loc::T("club.title"), true).AddClass("supporting-title");
    // Indexed by the tab's value, so the order of Subtitles has to match the enum; the kits' empty
    // entry adds no line.
    if (const std::string_view subtitle = Subtitles[static_cast<std::size_t>(Shell.Fitting.Open)]; !subtitle.empty())
        AppVisuals::Text(words, Loc::T(subtitle), false).AddClass("club-subtitle");
    Ui.Button(heading, "#club-edit.club-edit", Loc::T("club.edit"), [this] {
        Shell.Of<IdentityScreen>().OpenIdentity(false);
        Shell.Render();
    });
    return space;
}

void ClubScreen::AddTabs(Element& panel) {
    static constexpr std::array<std::string_view, 4> Names{"#open-team", "#open-kit", "#open-shoes", "#open-court"};
    Element& tabs = AppVisuals::Row(panel, "club-tabs").SetName("club-tabs");
    for (std::size_t i = 0; i < Names.size(); ++i) {
        // A name's place is its tab's value, so Names has to keep the enum's order: place 2 makes
        // "#open-shoes" open Tab::Shoes.
        const Tab tab = static_cast<Tab>(i);
        Ui.Button(tabs, Names[i], Loc::T("club.tab." + std::string(base::NameOf(tab))), [this, tab] {
              Shell.Of<DressingRoom>().OpenTab(tab);
              Shell.Render();
          }).SetClass("selected", tab == Shell.Fitting.Open);
    }
}

void ClubScreen::Dress(Staging& staging) const {
    const Fitting& tried = Shell.Fitting;
    if (!tried.Kit.empty()) staging.Kit = tried.Kit;
    if (!tried.Shoe.empty()) staging.Shoe = tried.Shoe;
    // Court and ball are dressed only on the court's tab, with nothing over it or just a sheet;
    // under another overlay staging keeps the ones it came with.
    if (tried.Open != Tab::Court || !(Shell.Navigation.Overlay.empty() || Shell.Navigation.HasSheet())) return;
    staging.Ball = app::ClubLooks::EquippedBall(*Shell.Profile());
    // The later id wins where both bring the same part. In the week's try-on Look carries the
    // court and WeeklyBall the ball, so both show. An id without a look changes nothing.
    for (const std::string& id : {tried.WeeklyBall, tried.Look}) {
        const app::LookDefinition* const look = app::ClubLooks::Find(id);
        if (look && look->Court) staging.Court = look->Court;
        if (look && look->Ball) staging.Ball = look->Ball;
    }
}

int ClubScreen::UpgradesReady(const app::ProfileData& profile) {
    return static_cast<int>(std::ranges::count_if(app::CardCatalog::All(), [&](const app::CardDefinition& card) {
        return app::ProgressionService::CanUpgradeCard(profile, card.Id);
    }));
}

} // namespace presentation
