/*
 * Keeps one copy of the save file in the platform's cloud storage and brings it back to a device
 * that has none. Both ways move the encoded text as it is, and failures end as a warning in the
 * log, so callers need not catch them.
 */
#include "presentation/shell/ClubCloud.h"

#include <algorithm>
#include <array>
#include <exception>

#include "app/profile/save/JsonProfileCodec.h"
#include "app/profile/save/SaveFile.h"
#include "base/Errors.h"
#include "base/Files.h"
#include "engine/core/Log.h"
#include "presentation/services/platform/PlatformServices.h"

namespace presentation {
namespace {

constexpr std::string_view CloudKey = "profile.save";
/// The save itself, and what is left of it when the game ended in the middle of a write.
constexpr std::array SaveNames{"/profile.save", "/profile.backup", "/profile.temporary"};

// Throws unless the copy can be decoded and read as a profile. The size is tested first, before
// any work is spent on it.
void Check(std::string_view copy) {
    if (copy.size() > app::SaveFile::MaxBytes) throw base::FormatError("Save exceeds supported size.");
    if (!app::JsonProfileCodec().Deserialize(app::SaveFile::Decode(copy)))
        throw base::FormatError("Empty profile payload.");
}

} // namespace

void ClubCloud::Restore(const std::string& folder) {
    PlatformServices& platform = PlatformServices::Current();
    base::Files& files = base::Files::Current();
    try {
        const bool hasSave =
            std::ranges::any_of(SaveNames, [&](const char* name) { return files.Exists(folder + name); });
        // A leftover of an interrupted write counts as a save too, so the cloud copy does not take
        // its place.
        if (hasSave || !platform.CloudAvailable()) return;
        const std::string copy = platform.CloudGet(CloudKey);
        // An empty answer or one in another format is passed over without a warning.
        if (!copy.starts_with(std::string(app::SaveFile::Header) + "\n")) return;
        // Before the folder is made, so that a damaged copy leaves nothing on disk.
        Check(copy);
        files.CreateDirectory(folder);
        files.Write(folder + SaveNames.front(), copy);
        engine::Log::Info("Brimvale: restored the club from iCloud.");
    } catch (const std::exception& error) {
        engine::Log::Warning(std::string("Brimvale: iCloud restore skipped: ") + error.what());
    }
}

void ClubCloud::BackUp(const std::string& folder) {
    PlatformServices& platform = PlatformServices::Current();
    if (!platform.CloudAvailable()) return;
    const std::string save = folder + SaveNames.front();
    try {
        base::Files& files = base::Files::Current();
        if (files.Exists(save)) platform.CloudPut(CloudKey, files.Read(save));
    } catch (const std::exception& error) {
        engine::Log::Warning(std::string("Brimvale: iCloud backup skipped: ") + error.what());
    }
}

} // namespace presentation
