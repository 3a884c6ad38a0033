#include "engine/platform/Platform.h"

namespace engine {

Platform& Platform::Current() {
    static Platform platform;
    return platform;
}

} // namespace engine
