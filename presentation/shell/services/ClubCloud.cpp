#include "presentation/shell/services/ClubCloud.h"

#include <cstdint>
#include <exception>
#include <limits>

#include "app/profile/save/JsonProfileCodec.h"
#include "app/profile/save/SaveFile.h"
#include "base/Files.h"
#include "engine/core/Log.h"
#include "engine/platform/Platform.h"
#include "presentation/services/platform/PlatformServices.h"

namespace presentation {
namespace {

constexpr std::string_view CloudKey = "profile.save";
constexpr const char* SaveName = "/profile.save";
/// Lies beside the save until it is known what the cloud holds.
constexpr const char* UnknownName = "/profile.cloud-unknown";

/// How often the club in a file was saved; nothing for a damaged file.
std::optional<std::int32_t> SavesOf(std::string_view file) {
    try {
        app::JsonProfileCodec codec;
        return app::SaveFile::Open(file, codec).Revision;
    } catch (const app::UnsupportedProfileVersionException&) {
        // A club from a newer game is whole too: the player is told, and nothing replaces it.
        return std::numeric_limits<std::int32_t>::max();
    } catch (const std::exception& damage) {
        engine::Log::Warning(std::string("Brimvale: a copy of the club is damaged: ") + damage.what());
        return {};
    }
}

} // namespace

bool ClubCloud::IsAvailable() {
    try {
        return PlatformServices::Current().CloudAvailable();
    } catch (const std::exception&) {
        return false;
    }
}

bool ClubCloud::HasSave() const {
    base::Files& files = base::Files::Current();
    if (files.Exists(_folder + SaveName)) return true;
    // What is left of one when the game ended in the middle of a write. Damaged, it must not keep the club away.
    for (const char* rest : {"/profile.backup", "/profile.temporary"})
        if (files.Exists(_folder + rest) && SavesOf(files.Read(_folder + rest))) return true;
    return false;
}

std::optional<std::string> ClubCloud::Fetch() {
    try {
        PlatformServices& platform = PlatformServices::Current();
        if (platform.CloudAvailable()) return platform.CloudGet(CloudKey);
        // The player of an iPhone can sign in later.
        if (engine::Platform::Current().Device != engine::Platform::Kind::Iphone) return std::string();
    } catch (const std::exception& error) {
        engine::Log::Warning(std::string("Brimvale: iCloud restore skipped: ") + error.what());
    }
    return {};
}

void ClubCloud::Restore() {
    base::Files& files = base::Files::Current();
    const std::string unknown = _folder + UnknownName;
    const bool wasUnknown = files.Exists(unknown);
    if (!wasUnknown && HasSave()) return;

    const std::optional<std::string> copy = Fetch();
    _isUnknown = !copy;
    if (copy && copy->starts_with(std::string(app::SaveFile::Header) + "\n")) Take(*copy);
    if (_isUnknown == wasUnknown) return;
    if (wasUnknown) return files.Delete(unknown);
    files.CreateDirectory(_folder);
    files.Write(unknown, {});
}

void ClubCloud::Take(std::string_view copy) const {
    base::Files& files = base::Files::Current();
    files.CreateDirectory(_folder);
    // What is not taken stays there, for whoever wants to rescue it: the next backup replaces it in the cloud.
    const std::string fetched = _folder + "/profile.cloud", save = _folder + SaveName;
    files.Write(fetched, copy);
    const std::optional<std::int32_t> saves = SavesOf(copy);
    if (files.Exists(save)) {
        const std::string begun = files.Read(save);
        if (saves <= SavesOf(begun)) return;
        files.Write(_folder + "/profile.replaced", begun);
    }
    if (!saves) return;
    files.Move(fetched, save);
    engine::Log::Info("Brimvale: restored the club from iCloud.");
}

void ClubCloud::BackUp() const {
    if (_isUnknown || !IsAvailable()) return;
    try {
        base::Files& files = base::Files::Current();
        if (files.Exists(_folder + SaveName))
            PlatformServices::Current().CloudPut(CloudKey, files.Read(_folder + SaveName));
    } catch (const std::exception& error) {
        engine::Log::Warning(std::string("Brimvale: iCloud backup skipped: ") + error.what());
    }
}

} // namespace presentation
