#pragma once

#include <memory>
#include <string>
#include <string_view>

namespace engine {
class AudioClip;
} // namespace engine

namespace presentation {

/// The game's music, in the style that the player likes.
namespace MusicLibrary {

inline constexpr std::string_view Menu = "menu";
inline constexpr std::string_view Match = "match";
inline constexpr std::string_view Win = "win";
inline constexpr std::string_view Loss = "loss";

/// Of the player's style.
std::string StyleId();
std::string PathOf(std::string_view styleId, std::string_view clip);
/// A style without such a clip has that of the default style; null when that is missing too.
std::shared_ptr<engine::AudioClip> Load(std::string_view styleId, std::string_view clip);
std::shared_ptr<engine::AudioClip> Load(std::string_view clip);

} // namespace MusicLibrary
} // namespace presentation
