#pragma once

#include <gtest/gtest.h>

#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "tools/menus/hand/MenuProgram.h"

/// Something that the menus can show, and how a player comes to see it.
struct MenuState {
    /// "family/state"
    std::string_view Name;
    /// What the save file holds before the program starts.
    MenuProgram::Change Club = {};
    /// What is done then.
    std::function<void(MenuProgram&)> Way = {};
    /// As in `MenuOptions`.
    std::optional<int> BootFrames = {};
    /// It ends by itself.
    bool Passes = false;

    std::string_view Family() const { return Name.substr(0, Name.find('/')); }
    MenuOptions Options(const MenuDevice& device = MenuDevice::Phone) const {
        return {.Device = device, .BootFrames = BootFrames};
    }
    /// Brings a program that has just started with `Club` to the state.
    void Reach(MenuProgram& game) const {
        if (Way) Way(game);
        game.Frames(3);
    }

    /// Every screen, sheet and state of the menus.
    static std::span<const MenuState> All();
    static std::vector<std::string> Families();
    /// For tests that go through the families.
    static std::string TestName(const testing::TestParamInfo<std::string>& family);
};
