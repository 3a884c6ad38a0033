#pragma once

#include <functional>
#include <string_view>
#include <vector>

#include "engine/menu/style/Style.h"

namespace engine::menu {

/// Turns a property's value in a sheet into declarations; none when it is not understood.
using PropertyReader = std::function<std::vector<Declaration>(std::string_view value)>;

/// Null for a name that is no property.
const PropertyReader* FindProperty(std::string_view name);

} // namespace engine::menu
