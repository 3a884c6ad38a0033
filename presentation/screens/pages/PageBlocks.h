#pragma once

#include <functional>
#include <string_view>

#include "app/profile/ProfileData.h"
#include "engine/menu/Button.h"

namespace presentation {

class ApplicationShell;

/// What quiet pages are built of: those that are read and set rather than played. Rows belong into the group that
/// `SettingsSection` returns; empty symbols, notes and values are left out.
class PageBlocks {
public:
    using Element = engine::menu::Element;
    using Button = engine::menu::Button;
    using Action = std::function<void()>;
    template <typename T>
    using Setter = std::function<void(app::PlayerPreferences&, T)>;

    explicit PageBlocks(ApplicationShell& shell) : _shell(shell) {}

    /// First of all: the page's looks, and a place of its own in the memory of lists. `key` is its name in lower case.
    void RefinedPage(std::string_view key);
    void PreferenceIntro(Element& parent, std::string_view title, std::string_view copy, std::string_view symbol);
    /// Gives each group's last row its end; after all rows are there.
    void FinishPreferenceGroups();

    /// A heading, and the group for its rows.
    Element& SettingsSection(Element& parent, std::string_view title);
    /// Leads somewhere.
    Button& SettingsRow(Element& group, std::string_view marks, std::string_view label, std::string_view value,
                        Action action, std::string_view symbol = {}, std::string_view note = {});
    /// On or off. The change is saved and applied, and the screen built anew.
    void Preference(Element& group, std::string_view label, bool value, Setter<bool> setter, std::string_view note = {},
                    std::string_view symbol = {});
    /// 0 to 1 in tenths. Each step of the finger is saved and heard.
    void Volume(Element& group, std::string_view marks, std::string_view label, float value, Setter<float> setter);

    Button& Choice(Element& parent, std::string_view marks, std::string_view title, std::string_view note,
                   Action action);
    /// One of several, with a mark that shows whether it is the chosen one.
    Button& PreferenceChoice(Element& parent, std::string_view marks, std::string_view title, std::string_view note,
                             bool selected, Action choose, bool recommended = false);
    Element& InformationBlock(Element& parent, std::string_view title, std::string_view copy, bool danger = false);
    /// Reminds those who make the game of an address that this build lacks; players see nothing. `text` is a key.
    static void AddMissing(Element& parent, std::string_view text);

    struct Card {
        Element& Body;
        /// Stays in view below the body.
        Element& Footer;
    };
    /// Fills the whole screen. `step` is 1 to 3; 0 for a card that belongs to no series.
    Card SetupCard(std::string_view name, std::string_view symbol, int step, std::string_view title,
                   std::string_view copy);

    /// An address that may be offered as a link.
    static bool ValidWeb(std::string_view url);

private:
    ApplicationShell& _shell;
};

} // namespace presentation
