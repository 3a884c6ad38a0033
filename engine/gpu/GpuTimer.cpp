/*
 * Times the graphics card with a ring of four queries: _begun counts those issued, _read those
 * answered. Begin and End must enclose the drawing; End also collects what has arrived, without
 * waiting. Nothing is measured before Milliseconds is first called.
 */
#include "engine/gpu/GpuTimer.h"

#include <GLES3/gl3.h>
#include <SDL_video.h>

#include "engine/gpu/Device.h"

namespace engine {

namespace {

constexpr GLenum TimeElapsed = 0x88BF, Result = 0x8866, ResultAvailable = 0x8867;

/// Null where the driver has no timer.
void (*TimerResult())(GLuint, GLenum, std::uint64_t*) {
    static const auto read = reinterpret_cast<void (*)(GLuint, GLenum, std::uint64_t*)>(
        Device::Offers("GL_EXT_disjoint_timer_query") ? SDL_GL_GetProcAddress("glGetQueryObjectui64vEXT") : nullptr);
    return read;
}

} // namespace

void GpuTimer::Begin() {
    // With 6 begun and 2 read, all four queries are pending, so this frame goes unmeasured.
    if (!_isWanted || !TimerResult() || _begun - _read == _queries.size()) return;
    std::uint32_t& query = _queries[_begun % _queries.size()];
    if (!query) glGenQueries(1, &query);
    glBeginQuery(TimeElapsed, query);
    _isOpen = true;
}

void GpuTimer::End() {
    if (_isOpen) {
        glEndQuery(TimeElapsed);
        ++_begun;
        _isOpen = false;
    }
    Read();
}

void GpuTimer::Read() {
    for (; _read < _begun; ++_read) {
        const std::uint32_t query = _queries[_read % _queries.size()];
        GLuint isThere = 0;
        glGetQueryObjectuiv(query, ResultAvailable, &isThere);
        // Asking for a result that is not there would make the processor wait for the card.
        if (!isThere) return;
        std::uint64_t nanoseconds = 0;
        TimerResult()(query, Result, &nanoseconds);
        _milliseconds = static_cast<float>(static_cast<double>(nanoseconds) * 1e-6);
    }
}

float GpuTimer::Milliseconds() {
    _isWanted = true;
    return _milliseconds;
}

} // namespace engine
