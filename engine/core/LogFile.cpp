/*
 * Writes each logged line to the file, flushed at once by `std::endl`.
 */
#include "engine/core/LogFile.h"

namespace engine {

LogFile::LogFile(const std::string& path)
    : _file(path),
      _listening(Log::Written().Add([this](const LogLine& line) { _file << line.Whole() << std::endl; })) {}

} // namespace engine
