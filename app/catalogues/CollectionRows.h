#pragma once

#include <cstdint>
#include <initializer_list>
#include <optional>
#include <span>
#include <string_view>
#include <vector>

#include "app/catalogues/KitDefinition.h"
#include "app/catalogues/ShoeDefinition.h"

/// The rows of the themed collections' tables. Colours are 0xRRGGBB. Everything in them is sold in the store.
namespace app {

/// Ends the row of a light shirt, against which the other club's libero has to wear a dark one.
inline constexpr bool LightShirt = true;
inline constexpr std::optional<std::uint32_t> NoGradient;

struct CollectionKit {
    const char* Id;
    const char* Name;
    const char* UnlockHint;
    KitSet Set;
    std::int32_t Design;
    std::uint32_t Shirt;
    std::uint32_t Trim;
    std::uint32_t Shorts;
    std::uint32_t Number;
    std::uint32_t Accent;
    bool OpponentLiberoIsDark = false;
    std::optional<std::uint32_t> Gradient = {};
    std::optional<std::uint32_t> Libero = {};
};

struct CollectionShoe {
    const char* Id;
    const char* Name;
    const char* UnlockHint;
    KitSet Set;
    std::int32_t Design;
    std::uint32_t Upper;
    std::uint32_t Sole;
    std::uint32_t Band;
    std::uint32_t Heel;
};

std::vector<KitDefinition> KitsOf(std::initializer_list<CollectionKit> rows);
std::vector<ShoeDefinition> ShoesOf(std::initializer_list<CollectionShoe> rows);

/// The slogan of a design, where `slogans` are those of the designs from `first` on.
std::optional<std::string_view> SloganOf(std::int32_t design, std::int32_t first,
                                         std::span<const std::string_view> slogans);

} // namespace app
