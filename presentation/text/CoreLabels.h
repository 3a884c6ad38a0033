#pragma once

#include <set>
#include <string>
#include <string_view>

namespace presentation {

/// `Loc::Core`; labels without a translation are added to `missing`.
std::string TranslateLabel(std::string_view english, std::set<std::string, std::less<>>& missing);

/// `Loc::Slug`.
std::string SlugOf(std::string_view text);

} // namespace presentation
