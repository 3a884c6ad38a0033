#include "presentation/services/platform/PlatformServices.h"

#include "base/Files.h"
#include "engine/platform/Application.h"

namespace presentation {

engine::Routine PlatformServices::ShareScreen(std::string /*text*/) {
    // The frame that is under way is still being drawn.
    co_yield engine::NextFrame;
    engine::Application& application = engine::Application::Current();
    const std::string folder = application.DataPath() + "/Cache";
    base::Files& files = base::Files::Current();
    files.CreateDirectory(folder);
    files.Write(folder + "/brimvale-result.png", application.Capture().EncodePng());
}

} // namespace presentation
