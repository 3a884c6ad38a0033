/*
 * Starts the program: the arguments go to the platform before a flag is asked for, then the help
 * is printed or the game runs until its loop ends. A standard exception from either goes to stderr
 * and makes the exit code 1.
 */
#include <cstdio>

#include "base/Errors.h"
#include "base/FolderLock.h"
#include "engine/core/LogFile.h"
#include "engine/platform/Application.h"
#include "engine/platform/Platform.h"
#include "presentation/services/DevOptions.h"
#include "presentation/startup/BrimvaleBootstrap.h"

namespace {

void PrintHelp() {
    std::printf(
        "Brimvale, an indoor volleyball game. Start it without options to play.\n\n"
        "Your club is saved in %s/Profile\n\n"
        "For developers, as an option or in the environment:\n%s",
        engine::Application::UserFolder().c_str(), presentation::DevOptions::Help().c_str());
}

void Play() {
    const std::string folder = engine::Application::UserFolder();
    // Two programs would write over each other's saves.
    const base::FolderLock lock(folder);
    // Thrown before the log is opened, so a second program does not touch the log of the first.
    if (lock.IsTaken()) throw base::InvalidOperationError("Brimvale is already running.");
    const engine::LogFile log(folder + "/brimvale.log");

    engine::LaunchOptions options;
    options.Icon = "Loading/Ball.png";
    options.KeepsWindow = true;
    // Declared after lock and log, so it is destroyed before them, and the folder stays locked
    // until the application is gone.
    engine::Application app(options);
    presentation::BrimvaleBootstrap::EnsureRunner();
    app.Run();
}

} // namespace

int main(int argc, char** argv) {
    engine::Platform::Current().Arguments.assign(argv + 1, argv + argc);
    try {
        presentation::DevOptions::Flag("--help") ? PrintHelp() : Play();
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
