#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

namespace engine {

/// What the program runs on. A value: a desktop can be told to start, stage and scale as a phone does.
struct Platform {
    enum class Kind : std::int32_t { Desktop, Android, Iphone };

    Kind Device = Kind::Desktop;
    /// As the driver names it; filled when the window opens.
    std::string GraphicsDevice;
    /// There is no graphics card: the driver draws on the processor. Filled when the window opens.
    bool DrawsInSoftware = false;
    /// "GLES3"; filled when the window opens.
    std::string GraphicsInterface;
    /// 0 when unknown.
    int MemoryMb = 0;
    /// The most samples for each pixel that a picture can have.
    int MostSamples = 4;
    /// For people: "Linux".
    std::string Name;
    /// The program's name in an app store; empty outside of them.
    std::string Identifier;
    std::string Version = "1.0";
    /// Another one for each program that was linked.
    std::string BuildId;
    /// Built for those who make the game, and never handed to players.
    bool IsDevelopment = false;
    std::vector<std::string> Arguments;
    /// The user's languages, best loved first, as in "de-CH,en". May raise; filled when the application starts.
    std::function<std::string()> ReadLanguageTags;

    bool IsPhone() const { return Device != Kind::Desktop; }

    static Platform& Current();
};

} // namespace engine
