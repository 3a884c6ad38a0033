#include <cstdio>

#include "engine/platform/Application.h"
#include "engine/platform/Platform.h"
#include "presentation/startup/BrimvaleBootstrap.h"

int main(int argc, char** argv) {
    engine::Platform::Current().Arguments.assign(argv + 1, argv + argc);
    try {
        engine::Application app;
        presentation::BrimvaleBootstrap::EnsureRunner();
        app.Run();
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
