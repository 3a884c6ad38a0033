#pragma once

#include <stdexcept>
#include <string>
#include <string_view>

/// The few kinds of error that the program raises. The texts are part of each operation's interface.
namespace base {

/// A value that cannot be used.
class ArgumentError : public std::invalid_argument {
public:
    using std::invalid_argument::invalid_argument;
};

/// A value outside the range that an operation accepts.
class ArgumentOutOfRangeError : public ArgumentError {
public:
    using ArgumentError::ArgumentError;
};

/// Something that must be given is missing.
class ArgumentNullError : public ArgumentError {
public:
    using ArgumentError::ArgumentError;
};

/// An operation that the object's present state does not allow, or a broken invariant.
class InvalidOperationError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

/// Text or bytes from outside that do not have the form they should have.
class FormatError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

/// Raises `InvalidOperationError` with the problem's text unless the rule holds.
inline void Require(bool holds, std::string_view problem) {
    if (!holds) throw InvalidOperationError(std::string(problem));
}

} // namespace base
