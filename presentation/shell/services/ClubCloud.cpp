#include "presentation/shell/services/ClubCloud.h"

#include <exception>

#include "app/profile/save/JsonProfileCodec.h"
#include "app/profile/save/SaveFile.h"
#include "base/Files.h"
#include "engine/core/Log.h"
#include "engine/platform/Platform.h"
#include "presentation/services/platform/PlatformServices.h"
#include "presentation/shell/ApplicationShell.h"

namespace presentation {
namespace {

constexpr std::string_view CloudKey = "profile.save";
constexpr const char* SaveName = "/profile.save";
/// Lies beside the save until it is known what the cloud holds, and with which club the player goes on.
constexpr const char* UnsettledName = "/profile.cloud-unknown";
/// What was in the cloud and is not played; the next backup replaces it there.
constexpr const char* CopyName = "/profile.cloud";
/// What was on the device before the cloud's club came.
constexpr const char* ReplacedName = "/profile.replaced";

/// Nothing for a damaged file.
std::optional<ClubCloud::Club> OpenClub(std::string file) {
    try {
        app::JsonProfileCodec codec;
        auto state = std::make_shared<const app::ProfileData>(app::SaveFile::Open(file, codec));
        return ClubCloud::Club{std::move(file), std::move(state)};
    } catch (const app::UnsupportedProfileVersionException&) {
        return ClubCloud::Club{std::move(file), nullptr};
    } catch (const std::exception& damage) {
        engine::Log::Warning(std::string("Brimvale: a copy of the club is damaged: ") + damage.what());
        return {};
    }
}

} // namespace

bool ClubCloud::IsAvailable() { return ClubCloud(ApplicationShell::ProfileDirectory()).MayBackUp(); }

bool ClubCloud::MayBackUp() const {
    try {
        return PlatformServices::Current().CloudAvailable() && !base::Files::Current().Exists(_folder + UnsettledName);
    } catch (const std::exception&) {
        return false;
    }
}

std::optional<ClubCloud::Club> ClubCloud::Begun() const {
    base::Files& files = base::Files::Current();
    std::exception_ptr unread;
    // The save can be damaged, or missing when the game ended in the middle of a write.
    for (const char* name : {SaveName, "/profile.backup", "/profile.temporary"}) {
        try {
            if (!files.Exists(_folder + name)) continue;
            if (auto club = OpenClub(files.Read(_folder + name))) return club;
        } catch (const base::FileError&) {
            unread = std::current_exception();
        }
    }
    // It may be whole, so nothing must take its place.
    if (unread) std::rethrow_exception(unread);
    return {};
}

std::optional<std::string> ClubCloud::Fetch() {
    try {
        PlatformServices& platform = PlatformServices::Current();
        if (platform.CloudAvailable()) {
            std::string copy = platform.CloudGet(CloudKey);
            return copy.starts_with(std::string(app::SaveFile::Header) + "\n") ? copy : std::string();
        }
        // The player of an iPhone can sign in later.
        if (engine::Platform::Current().Device != engine::Platform::Kind::Iphone) return std::string();
    } catch (const std::exception& error) {
        engine::Log::Warning(std::string("Brimvale: iCloud restore skipped: ") + error.what());
    }
    return {};
}

std::optional<ClubCloud::TwoClubs> ClubCloud::Restore() const {
    base::Files& files = base::Files::Current();
    const std::string unsettled = _folder + UnsettledName, save = _folder + SaveName;
    const bool wasUnsettled = files.Exists(unsettled);
    if (!wasUnsettled && files.Exists(save)) return {};
    const std::optional<Club> here = Begun();
    if (!wasUnsettled && here) return {};

    const std::optional<std::string> copy = Fetch();
    if (!copy) {
        if (wasUnsettled) return {};
        files.CreateDirectory(_folder);
        files.Write(unsettled, {});
        return {};
    }
    const std::optional<Club> there = copy->empty() ? std::nullopt : OpenClub(*copy);
    if (here && there && here->File != there->File) {
        if (here->State && there->State) return TwoClubs{*here, *there};
        // Only a newer game can show both.
        return {};
    }
    try {
        const bool isTaken = there && !here;
        if (isTaken && files.Exists(save)) files.Move(save, _folder + ReplacedName);
        // They are the same when an earlier start was cut short. The one that was not chosen may lie aside by then.
        Settle(here && there ? std::string_view() : *copy, isTaken);
    } catch (const base::FileError& error) {
        if (!here) throw;
        // There is a club to play with, and a later start can try again.
        engine::Log::Warning(std::string("Brimvale: iCloud restore skipped: ") + error.what());
    }
    return {};
}

void ClubCloud::GoOnWith(Place place, const TwoClubs& clubs) const {
    const bool isTaken = place == Place::Cloud;
    if (isTaken) base::Files::Current().Write(_folder + ReplacedName, clubs.Here.File);
    Settle(clubs.There.File, isTaken);
}

void ClubCloud::Settle(std::string_view copy, bool isTaken) const {
    base::Files& files = base::Files::Current();
    if (!copy.empty()) {
        files.CreateDirectory(_folder);
        files.Write(_folder + CopyName, copy);
    }
    if (isTaken) {
        files.Move(_folder + CopyName, _folder + SaveName);
        engine::Log::Info("Brimvale: restored the club from iCloud.");
    }
    files.Delete(_folder + UnsettledName);
}

void ClubCloud::BackUp() const {
    if (!MayBackUp()) return;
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
