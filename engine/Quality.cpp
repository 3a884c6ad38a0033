/*
 * Builds one shared Quality, Pipeline and Platform for the whole process, each on its first
 * Current() call.
 */
#include "engine/Quality.h"

#include "engine/Platform.h"

namespace engine {

Quality& Quality::Current() {
    static Quality quality;
    return quality;
}

Pipeline& Pipeline::Current() {
    static Pipeline pipeline;
    return pipeline;
}

Platform& Platform::Current() {
    static Platform platform;
    return platform;
}

} // namespace engine
