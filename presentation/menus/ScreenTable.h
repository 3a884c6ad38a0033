#pragma once

#include <cstdint>
#include <span>
#include <string_view>

#include "app/profile/ProfileTypes.h"

namespace presentation {

class ApplicationShell;
class MenuPage;
class MenuScreen;
class MenuSheet;

/// The screen of a destination.
struct DestinationRow {
    enum class Around : std::uint8_t {
        /// Nothing but the screen.
        Nothing,
        /// The top bar, and the tabs.
        Bars,
    };

    app::AppDestination Destination;
    MenuPage& (*Page)(ApplicationShell&);
    Around Frame;
    /// Besides "scene", for the safe area.
    std::string_view Marks = {};
};

/// A page that covers the destination's screen.
struct PageRow {
    enum class Use : std::uint8_t { Anywhere, Menus, Match };
    enum class Around : std::uint8_t {
        /// A title and the way back, over a list.
        Header,
        /// A list.
        List,
        /// The page makes its own.
        Own,
    };

    std::string_view Name;
    MenuPage& (*Page)(ApplicationShell&);
    /// The key of its title.
    std::string_view Title = {};
    /// The page that its way back leads to; empty for what lies below.
    std::string_view Parent = {};
    Use Where = Use::Anywhere;
    Around Frame = Around::Header;
};

/// What opens from below, by its kind.
struct SheetRow {
    std::string_view Kind;
    MenuSheet& (*Sheet)(ApplicationShell&);
};

/// All screens of the menus. Each row leads to a class of its own.
class ScreenTable {
public:
    /// Null for one that has no screen of its own.
    static const DestinationRow* Find(app::AppDestination destination);
    static const PageRow* FindPage(std::string_view name);
    static const SheetRow* FindSheet(std::string_view kind);

    static std::span<const DestinationRow> Destinations();
    static std::span<const PageRow> Pages();
    static std::span<const SheetRow> Sheets();
    /// Makes all of them, so that each has its time every frame.
    static void MakeAll(ApplicationShell& shell);
};

} // namespace presentation
