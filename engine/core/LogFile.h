#pragma once

#include <fstream>
#include <string>

#include "engine/core/Log.h"

namespace engine {

/// Everything that is logged while this lives, in a file that begins empty.
class LogFile {
public:
    explicit LogFile(const std::string& path);

private:
    std::ofstream _file;
    base::Subscription _listening;
};

} // namespace engine
