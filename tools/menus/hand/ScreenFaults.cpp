/*
 * Lists what is wrong with the screen as it stands, as sorted texts without repeats. The layout
 * guard judges the arrangement first; then a walk over the shown elements checks texts, pictures
 * and classes, and tries whether a finger could reach the enabled controls. That trial scrolls, so
 * the screen may be left in another position than before.
 */
#include "tools/menus/hand/ScreenFaults.h"

#include <algorithm>
#include <set>

#include "engine/menu/Button.h"
#include "engine/menu/Slider.h"
#include "engine/menu/Toggle.h"
#include "engine/menu/style/StyleSheet.h"
#include "presentation/shell/LayoutGuard.h"
#include "presentation/widgets/AppArt.h"
#include "presentation/widgets/ArtDrawings.h"
#include "presentation/widgets/MenuStyles.h"
#include "tools/menus/hand/TextFaults.h"

using namespace engine::menu;
using namespace presentation;

namespace {

/// Classes that only say what an element is; nobody gives them a look.
const std::set<std::string, std::less<>> MereMarks{"header-back-art",
                                                   "home-warm-up",
                                                   "identity-later",
                                                   "match-menu-screen",
                                                   "nav-screen",
                                                   "noted",
                                                   "preference-choice",
                                                   "preparation-screen",
                                                   "quick-earned-loss",
                                                   "quick-earned-summary",
                                                   "result-bag-tile",
                                                   "scene",
                                                   "scroll-content",
                                                   "star-row",
                                                   "store-offer-info",
                                                   "store-panel",
                                                   "store-trophy",
                                                   "team-choice",
                                                   "toggle",
                                                   "with-mark"};

bool HasRule(std::string_view name) {
    // Collected once, at the first call, and kept for the rest of the run. A class counts as
    // styled if it occurs in any step of a selector, even if the rule gives its look to something
    // inside.
    static const std::set<Mark> styled = [] {
        std::set<Mark> marks;
        std::vector<std::string_view> sheets(MenuStyles::Sheets.begin(), MenuStyles::Sheets.end());
        sheets.push_back("CourtPreparation");
        for (const std::string_view path : sheets)
            for (const StyleSheet::Rule& rule : StyleSheet::Load(path)->Rules())
                for (const auto& step : rule.Selector.Steps) marks.insert(step.begin(), step.end());
        return marks;
    }();
    return styled.contains(MarkOf('.', name)) || MereMarks.contains(name);
}

// The casts also accept types derived from these three.
bool IsControl(const Element& element) {
    return dynamic_cast<const Button*>(&element) || dynamic_cast<const Toggle*>(&element) ||
           dynamic_cast<const Slider*>(&element);
}

} // namespace

std::vector<std::string> ScreenFaults(const MenuProgram& game) {
    // A set, so that a class without a style is named once even if twenty elements carry it.
    std::set<std::string> faults;
    Element& root = game.Shell->Frame().Root();
    Element& screen = game.Shell->Frame().Safe();
    // The guard looks at the whole root, with the safe area beside it, whereas the walk below
    // covers only what lies in the safe area.
    for (const LayoutGuard::Finding& finding : LayoutGuard::Inspect(root, screen))
        if (finding.What != LayoutGuard::Fault::OverMark) faults.insert(LayoutGuard::Describe(finding));

    for (Element* element : screen.FindAll()) {
        // Hidden elements are skipped with everything below them, so a fault in a closed sheet
        // appears only once it is open.
        if (!MenuHand::IsShown(*element)) continue;
        if (const auto* label = dynamic_cast<const Label*>(element)) {
            // This bracket in a shown text is taken as the sign that no real text was found for
            // it.
            if (label->Text().find("⟦") != std::string::npos) faults.insert("no text: " + label->Text());
            if (const auto fault = TextFault(*label)) faults.insert(*fault);
        }
        // Art is at fault only if it has neither a picture nor a drawing and TryPainted does not
        // hold it back. That question comes last, so it is asked only about art that has nothing
        // to show.
        if (const auto* art = dynamic_cast<const AppArt*>(element);
            art && !art->Resolved().Picture && !ArtDrawings::Has(art->Symbol()) &&
            AppArt::TryPainted(art->Symbol())) // otherwise its painting is still on its way
            faults.insert("no symbol: " + art->Symbol());
        for (const std::string& name : element->Classes())
            if (!HasRule(name)) faults.insert("no style: ." + name);
        // Disabled controls are left out because Reach raises for them, which would report a fault
        // where there is none.
        if (!IsControl(*element) || !element->IsEnabledInTree()) continue;
        try {
            // Called only for what it raises; the place is dropped. A control further down a
            // scrolling list passes, since it is scrolled to, while a covered one is reported with
            // the name of what lies over it.
            game.Hand.Reach(*element);
        } catch (const std::runtime_error& trouble) {
            faults.insert(trouble.what());
        }
    }
    // The order of the set makes two runs with the same faults give equal lists.
    return {faults.begin(), faults.end()};
}
