#include "presentation/shell/services/ClubCloud.h"

#include <exception>

#include "app/profile/save/JsonProfileCodec.h"
#include "app/profile/save/SaveFile.h"
#include "base/Files.h"
#include "engine/core/Log.h"
#include "presentation/services/platform/PlatformServices.h"

namespace presentation {
namespace {

constexpr std::string_view CloudKey = "profile.save";
constexpr const char* SaveName = "/profile.save";

/// A club from a newer game is whole too: the player is told, and nothing replaces it.
bool IsWhole(std::string_view save) {
    try {
        app::JsonProfileCodec codec;
        app::SaveFile::Open(save, codec);
        return true;
    } catch (const app::UnsupportedProfileVersionException&) {
        return true;
    } catch (const std::exception& damage) {
        engine::Log::Warning(std::string("Brimvale: a copy of the club is damaged: ") + damage.what());
        return false;
    }
}

} // namespace

bool ClubCloud::HasSave() const {
    base::Files& files = base::Files::Current();
    if (files.Exists(_folder + SaveName)) return true;
    // What is left of one when the game ended in the middle of a write. Damaged, it must not keep the club away.
    for (const char* rest : {"/profile.backup", "/profile.temporary"})
        if (files.Exists(_folder + rest) && IsWhole(files.Read(_folder + rest))) return true;
    return false;
}

std::string ClubCloud::Fetch() {
    try {
        return PlatformServices::Current().CloudGet(CloudKey);
    } catch (const std::exception& error) {
        engine::Log::Warning(std::string("Brimvale: iCloud restore skipped: ") + error.what());
        _isUnknown = true;
        return {};
    }
}

void ClubCloud::Restore() {
    if (!PlatformServices::Current().CloudAvailable() || HasSave()) return;
    const std::string copy = Fetch();
    if (!copy.starts_with(std::string(app::SaveFile::Header) + "\n")) return;
    base::Files& files = base::Files::Current();
    files.CreateDirectory(_folder);
    // A damaged one stays there, for whoever wants to rescue it: the next backup replaces it in the cloud.
    const std::string fetched = _folder + "/profile.cloud";
    files.Write(fetched, copy);
    if (!IsWhole(copy)) return;
    files.Move(fetched, _folder + SaveName);
    engine::Log::Info("Brimvale: restored the club from iCloud.");
}

void ClubCloud::BackUp() const {
    PlatformServices& platform = PlatformServices::Current();
    if (_isUnknown || !platform.CloudAvailable()) return;
    try {
        base::Files& files = base::Files::Current();
        if (files.Exists(_folder + SaveName)) platform.CloudPut(CloudKey, files.Read(_folder + SaveName));
    } catch (const std::exception& error) {
        engine::Log::Warning(std::string("Brimvale: iCloud backup skipped: ") + error.what());
    }
}

} // namespace presentation
