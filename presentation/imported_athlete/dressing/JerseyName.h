#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/render/Texture.h"

/// Names and slogans, as they are printed on shirts.
namespace presentation::JerseyName {

inline constexpr int Height = 64;
inline constexpr int MaxWidth = 512;

/// Letters in capitals, as the alpha of a texture. Without a texture there is nothing to print.
struct Print {
    std::shared_ptr<engine::Texture> Letters;
    /// Width by height; 0 without letters.
    float Aspect = 0.0f;
};

/// What follows the last space of a name; nothing for an empty one.
std::optional<std::string> LastName(std::string_view name);

/// Two prints of one name in one font share their texture. Main thread only.
Print For(std::string_view name, std::string_view font);

} // namespace presentation::JerseyName
