#include "presentation/shell/services/ClubCloud.h"

#include <algorithm>
#include <exception>

#include "app/economy/StoreService.h"
#include "app/profile/save/JsonProfileCodec.h"
#include "app/profile/save/SaveFile.h"
#include "app/profile/save/SaveHistory.h"
#include "base/Digest.h"
#include "base/Files.h"
#include "base/Identifier.h"
#include "base/Numbers.h"
#include "engine/core/Log.h"
#include "presentation/services/platform/PlatformServices.h"
#include "presentation/shell/ApplicationShell.h"

namespace presentation {
namespace {

constexpr std::string_view CloudKey = "profile.save";
constexpr const char* SaveName = "/profile.save";
constexpr const char* UnfinishedName = "/profile.unfinished";
/// Clubs that are not played, each under a name of its own: none ever takes another's place.
constexpr const char* AsideName = "/profile.aside-";
/// Among them, what nobody has left: it may be an earlier state of the club that is played.
constexpr const char* EarlierName = "/profile.aside-earlier-";
/// While it lies there, this device keeps its club for itself.
constexpr const char* AloneName = "/profile.alone";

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

/// What lies in the cloud; empty when it is no save.
std::string Fetch() {
    std::string copy = PlatformServices::Current().CloudGet(CloudKey);
    return copy.starts_with(std::string(app::SaveFile::Header) + "\n") ? copy : std::string();
}

std::optional<bool> Continues(const ClubCloud::Club& later, const ClubCloud::Club& earlier) {
    return app::SaveHistory::Of(later.File).Continues(app::SaveHistory::Of(earlier.File));
}

/// Saved more or less often, and by others.
bool AreSame(const ClubCloud::Club& one, const ClubCloud::Club& other) {
    app::ProfileData state = *one.State;
    state.Revision = other.State->Revision;
    // Those that an update grants get names of their own on each device.
    const std::vector<app::BagData>& bags = other.State->Bags;
    for (std::size_t i = 0; i < std::min(state.Bags.size(), bags.size()); ++i) state.Bags[i].Id = bags[i].Id;
    app::JsonProfileCodec codec;
    return codec.Serialize(state) == codec.Serialize(*other.State);
}

/// As a game would save it that has opened the club.
std::string NextState(const ClubCloud::Club& club, app::ProfileData changed) {
    changed.Revision = base::CheckedAdd(changed.Revision, 1);
    auto history = app::SaveHistory::Of(club.File);
    history.Add(base::NewIdentifier(), changed.Revision);
    return app::SaveFile::Encode(history.With(app::JsonProfileCodec().Serialize(changed)));
}

} // namespace

bool ClubCloud::IsAvailable() {
    const ClubCloud cloud(ApplicationShell::ProfileDirectory());
    const std::string copy = cloud.TryFetch();
    return !copy.empty() && cloud.TryReadSave() == copy;
}

bool ClubCloud::IsThere() const {
    const auto isAlone = [this] { return base::Files::Current().Exists(_folder + AloneName); };
    if (!PlatformServices::Current().CloudAvailable()) return false;
    try {
        return !isAlone();
    } catch (const base::FileError&) {
        // A device can fail for a moment.
        return !isAlone();
    }
}

std::string ClubCloud::TryFetch() const {
    try {
        if (IsThere()) return Fetch();
    } catch (const std::exception& error) {
        engine::Log::Warning(std::string("Brimvale: iCloud restore skipped: ") + error.what());
    }
    return {};
}

std::optional<ClubCloud::Club> ClubCloud::Begun() const {
    base::Files& files = base::Files::Current();
    std::exception_ptr unread;
    // The save can be damaged, or missing when the game ended in the middle of a write. A device can also fail to read
    // it for a moment.
    for (const std::string name : {SaveName, SaveName, "/profile.backup", "/profile.temporary"}) {
        try {
            if (!files.Exists(_folder + name)) continue;
            if (auto club = OpenClub(files.Read(_folder + name))) return unread && name != SaveName ? Club() : club;
        } catch (const base::FileError&) {
            unread = std::current_exception();
        }
    }
    // It may be whole, so nothing must take its place.
    if (unread) std::rethrow_exception(unread);
    return {};
}

std::optional<ClubCloud::TwoClubs> ClubCloud::Restore() const {
    const std::string copy = TryFetch();
    if (copy.empty()) return {};
    const std::optional<Club> here = Begun();
    try {
        if (here && (here->File == copy || IsAside(copy))) return {};
        const std::optional<Club> there = OpenClub(copy);
        if (!there) {
            PutAside(copy);
        } else if (!here) {
            Take(copy, {});
        } else if (here->State && there->State && !ComesOf(*here, *there)) {
            if (AreSame(*there, *here) || ComesOf(*there, *here))
                Take(copy, here->File);
            else
                return TwoClubs{*here, *there};
        }
    } catch (const std::exception& error) {
        if (!here) throw;
        // There is a club to play with, and a later start can try again.
        engine::Log::Warning(std::string("Brimvale: iCloud restore skipped: ") + error.what());
    }
    return {};
}

std::optional<ClubCloud::TwoClubs> ClubCloud::GoOnWith(Place place, const TwoClubs& clubs) const {
    if (place == Place::DeviceAlone) {
        Write("The club on this device is its own, and not in the cloud.\n", AloneName);
        return {};
    }
    const std::string copy = TryFetch();
    if (!copy.empty() && copy != clubs.There.File && !IsAside(copy))
        if (const auto there = OpenClub(copy); there && there->State) return TwoClubs{clubs.Here, *there};
    const auto& [here, there] = clubs;
    if (place == Place::Device) {
        // Another answer on another device is a later one, and must not meet this very state.
        ReplaceSave(NextState(here, *here.State), here.File);
        Leave(there);
    } else {
        Leave(here);
        app::ProfileData club = *there.State;
        const bool hasMore = app::StoreService().CreditPurchasesOf(*here.State, club);
        Take(hasMore ? NextState(there, club) : there.File, here.File);
    }
    return {};
}

bool ClubCloud::HasNews() const {
    const std::optional<std::string> save = TryReadSave();
    if (!save || TryFetch() == *save) return false;
    try {
        // What cannot be read any more may be a later state.
        return Restore() || TryReadSave() != save;
    } catch (const base::FileError&) {
        return false;
    }
}

bool ClubCloud::ComesOf(const Club& later, const Club& earlier) const {
    const app::ProfileData &now = *later.State, &then = *earlier.State;
    // Not after a reset on another device.
    if (!app::HasAllOf(now, then)) return false;
    if (const auto isKnown = Continues(later, earlier)) return *isKnown;
    if (now.ProfileId != then.ProfileId || now.Revision <= then.Revision) return false;
    Write(earlier.File, EarlierName + base::Sha256(earlier.File));
    return true;
}

void ClubCloud::Leave(const Club& club) const {
    PutAside(club.File);
    base::Files& files = base::Files::Current();
    for (const std::string& name : files.List(_folder)) {
        const std::string path = "/" + name;
        if (!path.starts_with(AsideName) || path.starts_with(EarlierName)) continue;
        try {
            const auto earlier = OpenClub(files.Read(_folder + path));
            if (earlier && earlier->State && Continues(club, *earlier).value_or(false) &&
                app::HasAllOf(*club.State, *earlier->State))
                files.Delete(_folder + path);
        } catch (const base::FileError&) {
            // It only takes room.
        }
    }
}

bool ClubCloud::IsAside(std::string_view club) const {
    const std::string digest = base::Sha256(club);
    base::Files& files = base::Files::Current();
    return files.Exists(_folder + AsideName + digest) || files.Exists(_folder + EarlierName + digest);
}

void ClubCloud::PutAside(std::string_view club) const { Write(club, AsideName + base::Sha256(club)); }

std::optional<std::string> ClubCloud::TryReadSave() const {
    try {
        return base::Files::Current().Read(_folder + SaveName);
    } catch (const base::FileError&) {
        return {};
    }
}

void ClubCloud::Take(std::string_view copy, std::string_view known) const {
    ReplaceSave(copy, known);
    engine::Log::Info("Brimvale: restored the club from iCloud.");
}

void ClubCloud::ReplaceSave(std::string_view club, std::string_view known) const {
    base::Files& files = base::Files::Current();
    const std::string save = _folder + SaveName;
    if (files.Exists(save)) {
        // It may be whole, and could not be read for a moment only.
        const std::optional<std::string> before = TryReadSave();
        if (!before)
            files.Move(save, _folder + AsideName + base::NewIdentifier());
        else if (*before != known)
            PutAside(*before);
    }
    Write(club, SaveName);
}

void ClubCloud::Write(std::string_view club, const std::string& name) const {
    base::Files& files = base::Files::Current();
    files.CreateDirectory(_folder);
    files.Write(_folder + UnfinishedName, club);
    files.Move(_folder + UnfinishedName, _folder + name);
}

void ClubCloud::BackUp() const {
    try {
        base::Files& files = base::Files::Current();
        if (!IsThere() || !files.Exists(_folder + SaveName)) return;
        const std::string save = files.Read(_folder + SaveName), copy = Fetch();
        if (copy == save) return;
        // A damaged one raises an error here, and does not cost the good copy.
        const auto history = app::SaveHistory::Of(save);
        if (copy.empty() || IsAside(copy) || history.Continues(app::SaveHistory::Of(copy)).value_or(false))
            PlatformServices::Current().CloudPut(CloudKey, save);
    } catch (const std::exception& error) {
        engine::Log::Warning(std::string("Brimvale: iCloud backup skipped: ") + error.what());
    }
}

} // namespace presentation
