#pragma once

#include <concepts>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <variant>

namespace presentation {

/// A number or a text to be put into a sentence. Texts are looked at, not kept.
class TextArgument {
public:
    TextArgument(std::string_view text) : _value(text) {}
    TextArgument(const std::string& text) : _value(std::string_view(text)) {}
    TextArgument(const char* text) : _value(std::string_view(text)) {}
    template <std::integral T>
    TextArgument(T number) : _value(static_cast<std::int64_t>(number)) {}
    TextArgument(double number) : _value(number) {}
    /// Taken as its shortest decimal, so that 1.1f is shown as 1.1.
    TextArgument(float number);

    const std::variant<std::string_view, std::int64_t, double>& Value() const { return _value; }

private:
    std::variant<std::string_view, std::int64_t, double> _value;
};

/// How a language writes numbers and capital letters.
class Culture {
public:
    /// Belongs to no language: 1,234.5.
    Culture() = default;
    /// A name such as "pt-BR". Raises `ArgumentError` when no such culture is known.
    explicit Culture(std::string_view name);

    const std::string& Name() const { return _name; }

    std::string Upper(std::string_view text) const;
    /// Capital letters only where sentences begin.
    std::string Sentences(std::string_view text) const;

    /// Formats: "" as short as possible and with group marks; "N0", "N1" and so on with group marks and so many
    /// decimals; "F0", "F1" the same without group marks; "0.0#" with as many decimals as zeros stand behind the
    /// point, and up to as many as there are signs. Halves are rounded away from zero. Texts ignore the format.
    std::string Format(const TextArgument& value, std::string_view format = {}) const;

    /// The text with "{0}", "{1:N0}" and so on replaced by the arguments; "{{" and "}}" stand for the braces.
    /// Raises `FormatError` for a broken placeholder and for one without an argument.
    std::string Compose(std::string_view text, std::span<const TextArgument> arguments) const;

private:
    std::string _name;
};

} // namespace presentation
