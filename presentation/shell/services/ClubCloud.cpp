#include "presentation/shell/services/ClubCloud.h"

#include <cstdint>
#include <exception>
#include <tuple>

#include "app/profile/save/JsonProfileCodec.h"
#include "app/profile/save/SaveFile.h"
#include "base/Files.h"
#include "engine/core/Log.h"
#include "engine/platform/Platform.h"
#include "presentation/services/ads/InterstitialRules.h"
#include "presentation/services/platform/PlatformServices.h"

namespace presentation {
namespace {

constexpr std::string_view CloudKey = "profile.save";
constexpr const char* SaveName = "/profile.save";
/// Lies beside the save until it is known what the cloud holds.
constexpr const char* UnknownName = "/profile.cloud-unknown";

} // namespace

/// A club in a file, and what speaks for it where there are two.
struct ClubCloud::Club {
    std::string File;
    /// From a newer game, which alone can tell more about it.
    bool IsNewer = false;
    bool WasPaidFor = false;
    std::int32_t Saves = 0;

    /// Nothing for a damaged file.
    static std::optional<Club> Open(std::string file) {
        try {
            app::JsonProfileCodec codec;
            const app::ProfileData club = app::SaveFile::Open(file, codec);
            return Club{std::move(file), false, InterstitialRules::Paid(club), club.Revision};
        } catch (const app::UnsupportedProfileVersionException&) {
            return Club{std::move(file), true};
        } catch (const std::exception& damage) {
            engine::Log::Warning(std::string("Brimvale: a copy of the club is damaged: ") + damage.what());
            return {};
        }
    }

    /// No play brings back what was bought; after that, the one counts that was played more.
    bool Outweighs(const Club& other) const {
        return std::tie(WasPaidFor, Saves) > std::tie(other.WasPaidFor, other.Saves);
    }
};

bool ClubCloud::IsAvailable() {
    try {
        return PlatformServices::Current().CloudAvailable();
    } catch (const std::exception&) {
        return false;
    }
}

std::optional<ClubCloud::Club> ClubCloud::Begun() const {
    base::Files& files = base::Files::Current();
    // The save can be damaged, or missing when the game ended in the middle of a write.
    for (const char* name : {SaveName, "/profile.backup", "/profile.temporary"})
        if (files.Exists(_folder + name))
            if (auto club = Club::Open(files.Read(_folder + name))) return club;
    return {};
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
    if (!wasUnknown && files.Exists(_folder + SaveName)) return;
    const std::optional<Club> begun = Begun();
    if (!wasUnknown && begun) return;

    const std::optional<std::string> copy = Fetch();
    try {
        _isUnknown = !copy || !Settle(*copy, begun);
        if (_isUnknown && !wasUnknown) {
            files.CreateDirectory(_folder);
            files.Write(unknown, {});
        } else if (!_isUnknown) {
            files.Delete(unknown);
        }
    } catch (const base::FileError& error) {
        if (!begun) throw;
        // There is a club to play with, and a later start can try again.
        _isUnknown = true;
        engine::Log::Warning(std::string("Brimvale: iCloud restore skipped: ") + error.what());
    }
}

bool ClubCloud::Settle(const std::string& copy, const std::optional<Club>& begun) const {
    if (!copy.starts_with(std::string(app::SaveFile::Header) + "\n")) return true;
    const std::optional<Club> fetched = Club::Open(copy);
    if (fetched && begun && (fetched->IsNewer || begun->IsNewer)) return false;

    base::Files& files = base::Files::Current();
    files.CreateDirectory(_folder);
    // What is not taken stays there, for whoever wants to rescue it: the next backup replaces it in the cloud.
    const std::string aside = _folder + "/profile.cloud", save = _folder + SaveName;
    files.Write(aside, copy);
    if (!fetched || (begun && !fetched->Outweighs(*begun))) return true;
    if (begun)
        files.Write(_folder + "/profile.replaced", begun->File);
    else if (files.Exists(save))
        files.Move(save, _folder + "/profile.replaced");
    files.Move(aside, save);
    engine::Log::Info("Brimvale: restored the club from iCloud.");
    return true;
}

void ClubCloud::BackUp() const {
    if (_isUnknown || !IsAvailable()) return;
    try {
        base::Files& files = base::Files::Current();
        if (!files.Exists(_folder + SaveName)) return;
        const std::string save = files.Read(_folder + SaveName);
        // A damaged one must not cost the good copy.
        app::SaveFile::Decode(save);
        PlatformServices::Current().CloudPut(CloudKey, save);
    } catch (const std::exception& error) {
        engine::Log::Warning(std::string("Brimvale: iCloud backup skipped: ") + error.what());
    }
}

} // namespace presentation
