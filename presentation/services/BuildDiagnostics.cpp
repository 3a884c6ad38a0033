/*
 * Joins the platform's version, build and name with the profile's content and rules versions into
 * four lines of text, without a line break at the end.
 */
#include "presentation/services/BuildDiagnostics.h"

#include "app/profile/ProfileData.h"
#include "engine/platform/Platform.h"

namespace presentation {

std::string BuildDiagnostics() {
    using app::ProfileData;
    const engine::Platform& platform = engine::Platform::Current();
    return "Brimvale " + platform.Version + "\nBuild " + platform.BuildId + "\nPlatform " + platform.Name +
           "\nContent " + std::to_string(ProfileData::CurrentContentVersion) + " / rules " +
           std::to_string(ProfileData::CurrentRulesVersion);
}

} // namespace presentation
