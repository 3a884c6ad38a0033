/*
 * Holds the two shared settings records, each created on first use.
 */
#include "engine/render/Quality.h"

namespace engine {

Quality& Quality::Current() {
    static Quality quality;
    return quality;
}

Pipeline& Pipeline::Current() {
    static Pipeline pipeline;
    return pipeline;
}

} // namespace engine
