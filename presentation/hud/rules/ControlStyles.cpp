/*
 * Turns a stored control style into its fixed name and its translated texts, and takes `Both` for
 * a number outside 0 to 2.
 */
#include "presentation/hud/rules/ControlStyles.h"

#include "app/profile/ProfileData.h"
#include "presentation/text/Loc.h"

namespace presentation {

namespace {

struct Style {
    std::string_view Name;
    std::string_view Label;
    std::string_view Summary;
};

// Indexed by the style number itself, so the entries must stand as Both 0, Chips 1, Swipes 2. The
// order in which a choice lists them, `InOrder`, is a different one.
constexpr std::array Styles{
    Style{"Both", "controls.Both", "controls.Both.summary"},
    Style{"Chips", "controls.Chips", "controls.Chips.summary"},
    Style{"Swipes", "controls.Swipes", "controls.Swipes.summary"},
};

const Style& StyleOf(std::int32_t style) {
    return Styles[static_cast<std::size_t>(ControlStyles::IsValid(style) ? style : ControlStyles::Both)];
}

} // namespace

std::int32_t ControlStyles::Of(const app::PlayerPreferences& preferences) {
    return IsValid(preferences.ControlStyle) ? preferences.ControlStyle : Both;
}

std::string_view ControlStyles::Name(std::int32_t style) { return StyleOf(style).Name; }
std::string ControlStyles::Label(std::int32_t style) { return Loc::T(StyleOf(style).Label); }
std::string ControlStyles::Summary(std::int32_t style) { return Loc::T(StyleOf(style).Summary); }

} // namespace presentation
