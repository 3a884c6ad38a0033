#pragma once

#include <functional>
#include <string>

#include "app/profile/ProfileData.h"
#include "engine/platform/Screen.h"
#include "presentation/services/platform/PlatformServices.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellFrame.h"
#include "tools/harness/Calendar.h"
#include "tools/harness/FilesBelow.h"
#include "tools/harness/Headless.h"
#include "tools/harness/MemoryFiles.h"
#include "tools/menus/hand/MenuHand.h"

/// A phone, tablet or window: points, and pixels for a point.
struct MenuDevice {
    std::string_view Name;
    int Width;
    int Height;
    float TopInset = 0.0f;
    float BottomInset = 0.0f;
    /// How much its player enlarges all texts.
    float TextScale = 1.0f;

    static const MenuDevice Phone, Small, Tablet, LargeTexts, Desk;
};
inline constexpr MenuDevice MenuDevice::Phone{"phone", 390, 844, 44.0f, 20.0f};
inline constexpr MenuDevice MenuDevice::Small{"small", 360, 640};
inline constexpr MenuDevice MenuDevice::Tablet{"tablet", 820, 1180, 24.0f, 16.0f};
inline constexpr MenuDevice MenuDevice::LargeTexts{"large-texts", 390, 844, 44.0f, 20.0f, 1.15f};
/// A window over the whole screen.
inline constexpr MenuDevice MenuDevice::Desk{"desk", 1440, 810};

struct MenuOptions {
    MenuDevice Device = MenuDevice::Phone;
    int PixelsPerPoint = 1;
    presentation::ApplicationShell::Backdrop Backdrop = presentation::ApplicationShell::Backdrop::None;
    /// Starts as players start it, with the loading screen, first steps and what opens by itself, and runs so long.
    std::optional<int> BootFrames = {};
};

/// The real menus over a disk in memory, on a day that passes only when a test says so. It begins at home with a club
/// that has learned to play, changed as the test wants it.
///
///     MenuProgram game([](app::ProfileData& club) { club.Gems = 40; });
///     game.Hand.Tap("gem-balance");
///     EXPECT_EQ(game.Saved().Gems, 40);
class MenuProgram {
public:
    using Change = std::function<void(app::ProfileData&)>;

    /// Makes the club that of somebody who has just installed the game.
    static void Newcomer(app::ProfileData& club);

    explicit MenuProgram(const Change& change = {}, const MenuOptions& options = {});
    ~MenuProgram();

    presentation::MatchSessionController& Session() const { return Shell->Session(); }
    /// As the save file has it.
    app::ProfileData Saved();
    /// As the player sees it, with what waits in memory for the next save.
    const app::ProfileData& Club() const { return *Shell->Profile(); }
    /// Changes the club behind the game's back, and shows it.
    void Alter(const Change& change);

    /// The program ends without a last word to the disk, and begins anew.
    void Restart();

    /// Turns the screen into that of another device.
    void MoveTo(const MenuDevice& device);
    /// Sixtieths of a second.
    void Frames(int count);
    /// Until texts and sheets have come to rest.
    void Settle() { Frames(60); }
    /// After so many more operations nothing can be written any more, until `RepairDisk`.
    void BreakDisk(int afterOperations = 0);
    void RepairDisk() { Disk.FailsAt.reset(); }
    /// Writes what is on the screen to a PNG file.
    void Shoot(const std::string& path);

    const MenuOptions Options;
    Headless Program;
    Calendar Clock;
    const base::Clock::StandIn Day{Clock};
    MemoryFiles Disk;
    FilesBelow Files{Program.App.DataPath() + "/Profile", Disk};
    const base::Files::StandIn InMemory{Files};
    const std::string SaveName = Files.Folder() + "/profile.save";
    struct DeviceServices final : presentation::PlatformServices {
        float Scale = 1.0f;
        /// There is a cloud once a club lies in it.
        std::string Cloud;

        float TextScale() override { return Scale; }
        bool CloudAvailable() override { return !Cloud.empty(); }
        std::string CloudGet(std::string_view) override { return Cloud; }
        void CloudPut(std::string_view, std::string_view club) override { Cloud = club; }
    };
    DeviceServices Services;
    const presentation::PlatformServices::StandIn Serving{Services};
    presentation::ApplicationShell* Shell = nullptr;
    MenuHand Hand;

private:
    std::unique_ptr<app::ProfileRepository> OpenProfile();
    /// Writes a club to the disk.
    void Found(const Change& change);
    void Begin();
};
