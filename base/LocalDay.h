#pragma once

#include <cstdint>
#include <string>
#include <string_view>

/// Calendar days written "yyyy-MM-dd", so that a later day compares greater as a text. The empty text is no day, and
/// earlier than any other.
namespace base::LocalDay {

/// A date that exists, written exactly like that.
bool IsValid(std::string_view day);

/// The two below raise `FormatError` for a text that is no day.
std::string Next(std::string_view day);
/// Negative when `to` is the earlier one.
std::int32_t DaysBetween(std::string_view from, std::string_view to);

} // namespace base::LocalDay
