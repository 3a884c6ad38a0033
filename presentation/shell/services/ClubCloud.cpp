#include "presentation/shell/services/ClubCloud.h"

#include <exception>

#include "app/profile/save/JsonProfileCodec.h"
#include "app/profile/save/SaveFile.h"
#include "base/Digest.h"
#include "base/Files.h"
#include "engine/core/Log.h"
#include "engine/platform/Platform.h"
#include "presentation/services/platform/PlatformServices.h"
#include "presentation/shell/ApplicationShell.h"

namespace presentation {
namespace {

constexpr std::string_view CloudKey = "profile.save";
constexpr const char* SaveName = "/profile.save";
/// Lies beside the save until it is known what the cloud holds, and with which club the player goes on. It names the
/// copy that he has answered about.
constexpr const char* UnsettledName = "/profile.cloud-unknown";
constexpr const char* UnfinishedName = "/profile.unfinished";
/// Clubs that are not played, each under a name of its own: none ever takes another's place.
constexpr const char* AsideName = "/profile.aside-";

/// Nothing for a damaged file, or an empty one.
std::optional<ClubCloud::Club> OpenClub(std::string file) {
    if (file.empty()) return {};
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
    const std::optional<Club> there = OpenClub(*copy);
    const bool isAnswered = wasUnsettled && files.Read(unsettled) == base::Sha256(*copy);
    if (here && there && here->File != there->File && !isAnswered) {
        if (here->State && there->State) return TwoClubs{*here, *there};
        // Only a newer game can show both.
        return {};
    }
    try {
        if (there && !here) {
            if (files.Exists(save)) PutAside(files.Read(save));
            Take(*copy);
        } else if (!there && !copy->empty()) {
            PutAside(*copy);
        }
        files.Delete(unsettled);
    } catch (const base::FileError& error) {
        if (!here) throw;
        // There is a club to play with, and a later start can try again.
        engine::Log::Warning(std::string("Brimvale: iCloud restore skipped: ") + error.what());
    }
    return {};
}

void ClubCloud::GoOnWith(Place place, const TwoClubs& clubs) const {
    const std::optional<Club> there = OpenClub(Fetch().value_or(""));
    if (there && there->State && there->File != clubs.There.File) return;
    const bool isTaken = place == Place::Cloud;
    PutAside((isTaken ? clubs.Here : clubs.There).File);
    if (isTaken) Take(clubs.There.File);
    base::Files::Current().Write(_folder + UnsettledName, base::Sha256(clubs.There.File));
}

void ClubCloud::PutAside(std::string_view club) const { Write(club, AsideName + base::Sha256(club)); }

void ClubCloud::Take(std::string_view copy) const {
    Write(copy, SaveName);
    engine::Log::Info("Brimvale: restored the club from iCloud.");
}

void ClubCloud::Write(std::string_view club, const std::string& name) const {
    base::Files& files = base::Files::Current();
    files.CreateDirectory(_folder);
    files.Write(_folder + UnfinishedName, club);
    files.Move(_folder + UnfinishedName, _folder + name);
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
