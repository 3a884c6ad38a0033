#pragma once

#include <algorithm>
#include <vector>

namespace base {

template <typename List, typename Value>
constexpr bool Contains(const List& list, const Value& value) {
    return std::find(std::begin(list), std::end(list), value) != std::end(list);
}

/// Appends the value unless the list holds it already.
template <typename T, typename Value>
void AddOnce(std::vector<T>& list, const Value& value) {
    if (!Contains(list, value)) list.emplace_back(value);
}

} // namespace base
