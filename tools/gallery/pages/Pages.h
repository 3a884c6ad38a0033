#pragma once

#include <string_view>

#include "tools/gallery/pages/Pieces.h"

namespace gallery {

/// The screen that a page is built for, and what lies behind the page.
struct Room {
    /// Units.
    float Width = 0.0f;
    float Height = 0.0f;
    bool IsTablet = false;
    Element* Behind = nullptr;
};

/// Where two pictures, of the hall and of the team, stand in for the 3D scene. Units.
struct TeamPlace {
    bool HasWon = false;
    /// From the top to the front row's feet.
    float Feet = 0.0f;
    /// Of the whole row.
    float Width = 0.0f;
    float HallScale = 1.0f;
    /// The hall reaches at least so far down.
    float Floor = 0.0f;
};
void ShowTeam(Element& stage, const Room& room, const TeamPlace& place);

struct Page {
    /// Of the safe area.
    std::string_view Marks;
    /// Of the bands outside the safe area.
    Color TopEdge;
    Color BottomEdge;
    Pieces Content;
};

inline constexpr Color Night = Color::Hex(0x08193D);
inline constexpr Color QuietNight = Color::Hex(0x081B35);
inline constexpr Color Navy = Color::Hex(0x0C2552);
/// Of the play mark on white.
inline constexpr Color PlayInk = Color::Hex(0x0D245C);

Page HomePage(const Room& room);
Page CareerPage(const Room& room);
Page ResultsPage(const Room& room);
Page ClubPage(const Room& room);
Page CardPage(const Room& room);
Page StorePage(const Room& room);
Page SettingsPage(const Room& room);
Page RevealPage(const Room& room);

} // namespace gallery
