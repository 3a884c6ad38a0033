#pragma once

namespace presentation {

/// Makes shaders ready in idle moments. Not there yet: there is nothing to wait for.
class PipelineWarmUp {
public:
    static void Ensure() {}
    static void NoteIdle() {}
    static void NoteBusy() {}
    static bool Done() { return true; }
};

} // namespace presentation
