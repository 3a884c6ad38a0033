#pragma once

#include <stdexcept>

namespace presentation {

/// The phone's side of a service has failed, or does not exist. The game goes on without it; every other error is a
/// fault of the program.
class PhoneError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

} // namespace presentation
