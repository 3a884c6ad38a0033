#pragma once

#include <string>

namespace presentation {

/// Four lines on the program and what it runs on, for a message to its makers.
std::string BuildDiagnostics();

} // namespace presentation
