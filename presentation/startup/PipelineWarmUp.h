#pragma once

namespace presentation {

/// Unbuilt: makes shaders ready in idle moments. Until then they are compiled when they are first drawn with.
class PipelineWarmUp {
public:
    static void Ensure() {}
    static void NoteIdle() {}
    static void NoteBusy() {}
    static bool Done() { return true; }
};

} // namespace presentation
