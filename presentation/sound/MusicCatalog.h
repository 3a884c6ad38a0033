#pragma once

#include <span>
#include <string>
#include <string_view>

namespace presentation {

/// One of the styles in which the game's music exists.
class MusicStyle {
public:
    constexpr MusicStyle(std::string_view id, std::string_view displayName) : _id(id), _displayName(displayName) {}

    /// Stored in the preferences; also the folder of the style's clips.
    std::string_view Id() const { return _id; }
    /// The same in every language.
    std::string_view DisplayName() const { return _displayName; }
    /// A line about the style, in the current language.
    std::string Note() const;

private:
    std::string_view _id;
    std::string_view _displayName;
};

namespace MusicCatalog {

inline constexpr std::string_view DefaultId = "swagger";

/// As the settings list them.
std::span<const MusicStyle> All();
/// The first style when none has that id.
const MusicStyle& Resolve(std::string_view id);

} // namespace MusicCatalog
} // namespace presentation
