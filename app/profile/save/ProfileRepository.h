#pragma once

#include <cstdint>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "app/profile/ProfileData.h"
#include "app/profile/save/AtomicProfileWriter.h"
#include "app/profile/save/IProfileCodec.h"
#include "app/profile/save/SaveHistory.h"

namespace app {

/// Why a club could not be opened or saved, as far as its player can tell. Of two files' problems the first counts:
/// whatever is not damaged may be whole.
enum class SaveProblem { DiskFull, NotAllowed, Device, Unknown, Damaged };

SaveProblem ProblemOf(const std::exception& failure);

/// Owns the one committed profile and its files. `Load` once, then read and update. Main thread only.
class ProfileRepository {
public:
    using Mutation = std::function<void(ProfileData&)>;

    /// Without a writer, an `AtomicProfileWriter`.
    ProfileRepository(const std::string& directory, std::unique_ptr<IProfileCodec> codec,
                      std::unique_ptr<IAtomicProfileWriter> writer = nullptr,
                      base::Files& files = base::Files::Current());

    /// Recovers from a damaged save and brings older ones forward. After `RecoveryRequired` and `UnsupportedVersion`
    /// there is no profile, and the files are as they were.
    ProfileLoadStatus Load();

    /// The committed profile, the same object until the next commit. Both raise `InvalidOperationError` without one.
    std::shared_ptr<const ProfileData> Snapshot() const;
    /// A copy of one's own.
    ProfileData Current() const { return *Snapshot(); }

    /// The only way to change the profile: runs the mutation on a copy, checks it, writes it, commits it. When anything
    /// fails, the answer is false with a text to show, and the committed profile is as before; if only the write
    /// failed, the change waits for `RetryPendingWrite`.
    bool TryUpdate(const Mutation& mutation, std::string& error);
    bool RetryPendingWrite(std::string& error);
    /// The same in memory alone, until the next update writes it: for what a later start would do anew anyway.
    bool TryRemember(const Mutation& mutation, std::string& error);

    bool HasProfile() const { return _committed != nullptr; }
    bool HasPendingWrite() const { return _pending != nullptr; }
    /// An earlier state is open, since the save could not be read. It may be whole, and stays until the next update.
    bool MayBeBehind() const { return _quarantinePrimary && _isUnread; }
    /// Empty when the latest operation succeeded.
    const std::string& LastError() const { return _lastError; }
    /// Of the latest failure.
    SaveProblem Problem() const { return _problem; }
    /// Counts the commits.
    std::int32_t Publications() const { return _publications; }

    /// Brings a record that was read up to date: content of older versions, starting designs, the first run.
    static void Normalise(ProfileData& profile);
    static void MigrateContent(ProfileData& profile);
    /// Brings what was stored under other prices, rewards, limits and catalogues to those of today, or forgets it. What
    /// the club owns stays.
    static void Renew(ProfileData& profile);

private:
    ProfileLoadStatus LoadSaved();
    ProfileLoadStatus LoadTemporary();
    ProfileLoadStatus Begin();
    /// Takes a record that was read, bringing it to the current layout if need be.
    ProfileLoadStatus Adopt(ProfileData profile, ProfileLoadStatus status);
    ProfileData Read(const std::string& path);
    /// Nothing for a damaged or missing file, with the reason in `LastError`.
    std::optional<ProfileData> TryRead(const std::string& path);

    /// The change will be on the disk after so many saves: one, or none.
    bool TryPrepare(const Mutation& mutation, std::int32_t saves, std::string& error);
    /// Checks the profile and makes it the one to be written.
    void Prepare(const ProfileData& profile);
    void WritePending();
    void Commit(std::shared_ptr<const ProfileData> profile);
    bool CommitPending(std::string& error);
    void Note(const std::exception& failure);
    bool Fail(const std::exception& failure, std::string& error);

    std::string _directory;
    std::string _primary;
    std::string _backup;
    std::string _temporary;
    std::unique_ptr<IProfileCodec> _codec;
    std::unique_ptr<IAtomicProfileWriter> _writer;
    base::Files& _files;

    std::shared_ptr<const ProfileData> _committed;
    /// Checked, but not on the disk yet; with its text.
    std::shared_ptr<const ProfileData> _pending;
    std::string _pendingJson;
    SaveHistory _history;
    std::string _run = base::NewIdentifier();
    bool _loaded = false;
    /// The file is unreadable. The next write puts it aside first, for whoever wants to rescue it.
    bool _quarantinePrimary = false;
    /// It may be whole: the device failed to read it.
    bool _isUnread = false;
    /// The temporary file is the only good one: it must not be written over.
    bool _onlyTemporary = false;
    std::string _lastError;
    SaveProblem _problem = SaveProblem::Unknown;
    std::int32_t _publications = 0;
};

} // namespace app
