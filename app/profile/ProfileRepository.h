#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "app/profile/AtomicProfileWriter.h"
#include "app/profile/IProfileCodec.h"
#include "app/profile/ProfileData.h"

namespace app {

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

    bool HasProfile() const { return _committed != nullptr; }
    bool HasPendingWrite() const { return _pending != nullptr; }
    /// Empty when the latest operation succeeded.
    const std::string& LastError() const { return _lastError; }
    /// Counts the commits.
    std::int32_t Publications() const { return _publications; }

    /// Brings a record that was read up to date: content of older versions, starting designs, the first run.
    static void Normalise(ProfileData& profile);
    static void MigrateContent(ProfileData& profile);

private:
    ProfileData Read(const std::string& path);
    /// The first file that can be read; fills the status when the search ends without one.
    std::optional<ProfileData> ReadAny(ProfileLoadStatus& status);
    ProfileLoadStatus Migrate(ProfileData profile);
    void Write();
    void Commit(std::shared_ptr<const ProfileData> profile);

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
    bool _loaded = false;
    /// The primary file could not be read and must be set aside before the next write.
    bool _quarantinePrimary = false;
    std::string _lastError;
    std::int32_t _publications = 0;
};

} // namespace app
