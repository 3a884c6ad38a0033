#pragma once

#include <cstdint>
#include <optional>
#include <string_view>
#include <vector>

#include "app/catalogues/KitDefinition.h"
#include "app/catalogues/OpponentWardrobe.h"
#include "app/catalogues/ShoeDefinition.h"

/// Kits and shoes that share a theme. `KitCatalog` and `ShoeCatalog` list them all; each collection has its own source.
/// `LabelFor` is the slogan printed on the shirts of a design, the same in every language.
namespace app {

class DesignCollection {
public:
    static const std::vector<KitDefinition>& Kits();
    static const std::vector<ShoeDefinition>& Shoes();
};

class AnimeCollection {
public:
    static const std::vector<KitDefinition>& Kits();
    static const std::vector<ShoeDefinition>& Shoes();
    static std::optional<std::string_view> LabelFor(std::int32_t design);
};

class HalloweenCollection {
public:
    static const std::vector<KitDefinition>& Kits();
    static const std::vector<ShoeDefinition>& Shoes();
    /// Whether a design is that of one of these kits.
    static bool IsKit(std::int32_t design);
};

class MascotCollection {
public:
    static const std::vector<KitDefinition>& Kits();
    static std::optional<std::string_view> LabelFor(std::int32_t design);
};

/// Shoes sold one by one.
class SneakerCollection {
public:
    static const std::vector<ShoeDefinition>& Shoes();
};

class SafariCollection {
public:
    static const std::vector<KitDefinition>& Kits();
    static const std::vector<ShoeDefinition>& Shoes();
    static std::optional<std::string_view> LabelFor(std::int32_t design);
};

/// Seven small sets, each of two kits and a pair of shoes.
class SevenCollections {
public:
    static const std::vector<KitDefinition>& Kits();
    static const std::vector<ShoeDefinition>& Shoes();
};

class TrendCollection {
public:
    static const std::vector<KitDefinition>& Kits();
    static std::optional<std::string_view> LabelFor(std::int32_t design);
};

/// What the club "thunder" wears.
class ThunderUniform {
public:
    static constexpr std::string_view ShoeId = "opponent-thunder-strike";
    static constexpr std::int32_t ShoeDesign = 801;

    static const OpponentKitDefinition& Kit();
    static const ShoeDefinition& Shoe();
};

} // namespace app
