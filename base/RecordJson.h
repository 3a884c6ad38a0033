#pragma once

// For sources only: this header brings in the JSON library.

#include <array>
#include <charconv>
#include <concepts>
#include <cstdint>
#include <limits>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include <nlohmann/json.hpp>

#include "base/Errors.h"
#include "base/Fields.h"

/// Records as JSON text: keys in declared order, enumerations as numbers, no whitespace. Every number comes back to
/// the same bits. A missing key leaves the field's default, an unknown key is ignored.
namespace base {

namespace record_json {

using Json = nlohmann::ordered_json;

/// More than any record has.
inline constexpr int DeepestNesting = 32;

/// Raises `FormatError` for what is no JSON text. Nested without end, it would exhaust the stack.
inline Json Parse(std::string_view text) {
    int depth = 0;
    bool isQuoted = false;
    for (std::size_t i = 0; i < text.size(); ++i) {
        const char c = text[i];
        if (isQuoted && c == '\\')
            ++i;
        else if (c == '"')
            isQuoted = !isQuoted;
        else if (!isQuoted && (c == '}' || c == ']'))
            --depth;
        else if (!isQuoted && (c == '{' || c == '[') && ++depth > DeepestNesting)
            throw FormatError("Nested too deeply");
    }
    Json json = Json::parse(text, nullptr, false);
    if (json.is_discarded()) throw FormatError("Not a JSON text");
    return json;
}

[[noreturn]] inline void Fail(std::string_view key, const char* problem) {
    throw FormatError("Field " + std::string(key) + " " + problem);
}

/// The shortest decimal that reads back to the same float, so that 0.1f is written as 0.1.
inline double Shortest(float value) {
    char text[32];
    const auto end = std::to_chars(text, text + sizeof text, value).ptr;
    double shortest = 0;
    std::from_chars(text, end, shortest);
    return static_cast<float>(shortest) == value ? shortest : static_cast<double>(value);
}

template <typename T>
Json Write(const T& value) {
    if constexpr (std::is_enum_v<T>) {
        return static_cast<std::underlying_type_t<T>>(value);
    } else if constexpr (std::is_same_v<T, float>) {
        return Shortest(value);
    } else if constexpr (std::is_arithmetic_v<T> || std::is_same_v<T, std::string>) {
        return value;
    } else if constexpr (Record<T>) {
        Json object = Json::object();
        // Keys are unique by construction, so they are appended without a look-up.
        auto& members = object.template get_ref<Json::object_t&>();
        T::ForEachField([&](const char* key, auto member) {
            static_cast<std::vector<std::pair<const std::string, Json>>&>(members).emplace_back(key,
                                                                                                Write(value.*member));
        });
        return object;
    } else {
        Json array = Json::array();
        for (const auto& item : value) array.push_back(Write(static_cast<const typename T::value_type&>(item)));
        return array;
    }
}

template <std::integral T>
T ReadWhole(const Json& json, std::string_view key) {
    if (!json.is_number_integer()) Fail(key, "is not a whole number");
    if (json.is_number_unsigned()) {
        const auto number = json.get<std::uint64_t>();
        if (!std::in_range<T>(number)) Fail(key, "is out of range");
        return static_cast<T>(number);
    }
    const auto number = json.get<std::int64_t>();
    if (!std::in_range<T>(number)) Fail(key, "is out of range");
    return static_cast<T>(number);
}

template <typename T>
void Read(const Json& json, std::string_view key, T& value) {
    if constexpr (std::is_enum_v<T>) {
        value = static_cast<T>(ReadWhole<std::underlying_type_t<T>>(json, key));
    } else if constexpr (std::is_same_v<T, bool>) {
        if (!json.is_boolean()) Fail(key, "is neither true nor false");
        value = json.get<bool>();
    } else if constexpr (std::is_integral_v<T>) {
        value = ReadWhole<T>(json, key);
    } else if constexpr (std::is_floating_point_v<T>) {
        if (!json.is_number()) Fail(key, "is not a number");
        const double number = json.get<double>();
        if (number > std::numeric_limits<T>::max() || number < std::numeric_limits<T>::lowest())
            Fail(key, "is out of range");
        value = static_cast<T>(number);
    } else if constexpr (std::is_same_v<T, std::string>) {
        if (!json.is_string()) Fail(key, "is not a text");
        value = json.get<std::string>();
    } else if constexpr (Record<T>) {
        if (!json.is_object()) Fail(key, "is not an object");
        T::ForEachField([&](const char* name, auto member) {
            const auto found = json.find(name);
            if (found != json.end()) Read(*found, name, value.*member);
        });
    } else {
        if (!json.is_array()) Fail(key, "is not a list");
        if constexpr (requires { value.clear(); }) {
            value.clear();
            for (const Json& item : json) {
                typename T::value_type element{};
                Read(item, key, element);
                value.push_back(std::move(element));
            }
        } else {
            if (json.size() != value.size()) Fail(key, "has the wrong length");
            for (std::size_t i = 0; i < value.size(); ++i) Read(json[i], key, value[i]);
        }
    }
}

} // namespace record_json

template <Record T>
std::string ToJson(const T& record) {
    return record_json::Write(record).dump();
}

/// Raises `FormatError` when the text is not JSON or a field has another form than the record's.
template <Record T>
T FromJson(std::string_view text) {
    T record{};
    record_json::Read(record_json::Parse(text), "(root)", record);
    return record;
}

} // namespace base
