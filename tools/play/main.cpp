#include <chrono>
#include <cstdlib>
#include <fstream>
#include <optional>
#include <sstream>
#include <string_view>

#include "app/profile/save/SaveFile.h"
#include "engine/platform/Application.h"
#include "engine/scene/Scene.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellFrame.h"
#include "presentation/startup/BrimvaleBootstrap.h"
#include "tools/harness/Calendar.h"
#include "tools/harness/Driver.h"
#include "tools/harness/FilesBelow.h"
#include "tools/harness/MemoryFiles.h"
#include "tools/menus/hand/MenuHand.h"

namespace {

/// A save file as the game writes it, or the bare JSON text of a profile.
std::string ReadSave(const std::string& path) {
    std::stringstream text;
    text << std::ifstream(path, std::ios::binary).rdbuf();
    return text.str().starts_with(app::SaveFile::Header) ? text.str() : app::SaveFile::Encode(text.str());
}

engine::menu::Panel& Menus() { return engine::Scene::Find<presentation::ApplicationShell>()->Frame().Panel(); }

} // namespace

/// The game as a new player meets it, under the test driver; nothing is saved on the disk. The same seed and script
/// give the same pictures:
///
///     brimvale_play 7 --script fingers.txt --out /tmp/shots
///
/// With a file between the two, the player begins with that save. Besides what the driver knows, a script can say
///
///     pass SECONDS    time goes by in the world outside    fill-disk    empty-disk
int main(int argc, char** argv) {
    int own = 0;
    while (own + 1 < argc && !std::string_view(argv[own + 1]).starts_with("--")) ++own;
    Calendar calendar;
    calendar.Pass(std::chrono::seconds(own > 0 ? std::atoi(argv[1]) : 1));
    const base::Clock::StandIn day(calendar);
    MemoryFiles disk;
    std::optional<FilesBelow> files;
    std::optional<base::Files::StandIn> inMemory;

    return Driver().Run(argc - own, argv + own, [&](Driver& driver) {
        inMemory.emplace(files.emplace(engine::Application::Current().DataPath() + "/Profile", disk));
        if (own > 1) disk.Contents[files->Folder() + "/profile.save"] = ReadSave(argv[2]);
        driver.PlaceOf = [](const std::string& name) { return MenuHand(Menus()).Reach(name) * Menus().Scale(); };
        driver.Deeds["pass"] = [&](const std::string& time) { calendar.Pass(std::chrono::seconds(std::stoll(time))); };
        driver.Deeds["fill-disk"] = [&](const std::string&) {
            disk.Operations = disk.FailsAt.emplace(0);
            disk.ForGood = true;
        };
        driver.Deeds["empty-disk"] = [&](const std::string&) { disk.FailsAt.reset(); };
        presentation::BrimvaleBootstrap::EnsureRunner();
    });
}
