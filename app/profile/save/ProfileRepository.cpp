/*
 * Loads, changes and saves the one profile, keeping what is committed apart from what is pending.
 * An update runs on a copy, which Prepare validates, serializes and reads back into _pending;
 * WritePending puts it on the disk, and Commit then publishes it. Load has to come first, as
 * updates are refused until something is committed. It tries the primary file, then the backup,
 * and turns to the temporary file if neither exists. Failures go through Note, which keeps their
 * text and kind for the caller.
 */
#include "app/profile/save/ProfileRepository.h"

#include <algorithm>
#include <filesystem>
#include <utility>

#include "app/profile/ProfileLifecycle.h"
#include "app/profile/save/SaveFile.h"
#include "base/Errors.h"
#include "base/Numbers.h"
#include "presentation/text/Loc.h"

namespace app {

using presentation::Loc;

// The first matching type decides. FileError is asked after a full disk and denied access, so it
// stands for the other file failures. Format and rule errors mean that the bytes were read but
// their content was refused.
SaveProblem ProblemOf(const std::exception& failure) {
    if (dynamic_cast<const base::DiskFullError*>(&failure)) return SaveProblem::DiskFull;
    if (dynamic_cast<const base::AccessError*>(&failure)) return SaveProblem::NotAllowed;
    if (dynamic_cast<const base::FileError*>(&failure)) return SaveProblem::Device;
    const bool isContent =
        dynamic_cast<const base::FormatError*>(&failure) || dynamic_cast<const base::InvalidOperationError*>(&failure);
    return isContent ? SaveProblem::Damaged : SaveProblem::Unknown;
}

// The directory is made absolute first, because the three paths are built from it and must not
// shift with the working directory. The repository keeps a reference to files, which therefore has
// to outlive it.
ProfileRepository::ProfileRepository(const std::string& directory, std::unique_ptr<IProfileCodec> codec,
                                     std::unique_ptr<IAtomicProfileWriter> writer, base::Files& files)
    : _directory(std::filesystem::absolute(directory)),
      _primary(_directory + "/profile.save"),
      _backup(_directory + "/profile.backup"),
      _temporary(_directory + "/profile.temporary"),
      _codec(std::move(codec)),
      _writer(writer ? std::move(writer) : std::make_unique<AtomicProfileWriter>(files)),
      _files(files) {
    // Tests the member, as the parameter has already been moved from.
    if (!_codec) throw base::ArgumentNullError("codec");
}

// The flag is set before anything is read, so a failed load uses up the one call as well. The
// temporary file counts only when both primary and backup are absent.
ProfileLoadStatus ProfileRepository::Load() {
    if (_loaded) throw base::InvalidOperationError("Create a new repository to reload from disk.");
    _loaded = true;
    try {
        if (_files.Exists(_primary) || _files.Exists(_backup)) return LoadSaved();
        return _files.Exists(_temporary) ? LoadTemporary() : Begin();
    } catch (const UnsupportedProfileVersionException& refusal) {
        // TryRead lets this exception through, so an unsupported primary ends the load without a
        // look at the backup.
        Note(refusal);
        return ProfileLoadStatus::UnsupportedVersion;
    } catch (const std::exception& failure) {
        Note(failure);
        return ProfileLoadStatus::RecoveryRequired;
    }
}

ProfileLoadStatus ProfileRepository::LoadSaved() {
    // The backup is older, and a device can fail to read for a moment.
    for (int tries = 0; tries < 3; ++tries)
        if (auto profile = TryRead(_primary)) return Adopt(std::move(*profile), ProfileLoadStatus::Loaded);
    // Kept aside because reading the backup overwrites both fields through Note.
    const std::string primaryError = _lastError;
    const SaveProblem primaryProblem = _problem;
    // Its player can give access to it. Until then the next save would put it aside.
    if (primaryProblem == SaveProblem::NotAllowed) return ProfileLoadStatus::RecoveryRequired;
    if (auto profile = TryRead(_backup)) {
        // Set before Adopt, which may write at once when the backup has an older layout; that
        // write must already know to put the primary aside.
        _quarantinePrimary = _files.Exists(_primary);
        _isUnread = primaryProblem != SaveProblem::Damaged;
        return Adopt(std::move(*profile), ProfileLoadStatus::RecoveredBackup);
    }
    // With both files unreadable, the text names both errors. The lower enum value wins as the
    // problem: a damaged primary and a backup the device could not read give Device. If one file
    // is missing, the other's problem stands.
    _lastError = Loc::F("error.backup", primaryError, _lastError);
    if (!_files.Exists(_backup))
        _problem = primaryProblem;
    else if (_files.Exists(_primary))
        _problem = std::min(primaryProblem, _problem);
    return ProfileLoadStatus::RecoveryRequired;
}

// A temporary file that cannot be read does not block the start: a new profile begins instead.
ProfileLoadStatus ProfileRepository::LoadTemporary() {
    auto profile = TryRead(_temporary);
    if (!profile) return Begin();
    // Set before Adopt, since a migration there writes at once and would otherwise replace the
    // only good copy.
    _onlyTemporary = true;
    return Adopt(std::move(*profile), ProfileLoadStatus::Loaded);
}

// Commits a default profile in memory; its first file is written by the first successful update.
ProfileLoadStatus ProfileRepository::Begin() {
    Commit(std::make_shared<const ProfileData>());
    return ProfileLoadStatus::NewProfile;
}

// A current layout is committed without writing. After a recovery the error text stays, to tell
// why the backup is open. An older layout is migrated, counted as one more save and written at
// once.
ProfileLoadStatus ProfileRepository::Adopt(ProfileData profile, ProfileLoadStatus status) {
    if (profile.SchemaVersion == ProfileData::CurrentSchemaVersion) {
        if (status == ProfileLoadStatus::Loaded) _lastError.clear();
        Commit(std::make_shared<const ProfileData>(std::move(profile)));
        return status;
    }
    ProfileLifecycle::MigrateToSchema3(profile);
    profile.SchemaVersion = ProfileData::CurrentSchemaVersion;
    profile.Revision = base::CheckedAdd(profile.Revision, 1);
    Prepare(profile);
    std::string error;
    if (RetryPendingWrite(error)) return ProfileLoadStatus::Migrated;
    // Dropped so that a later RetryPendingWrite cannot write a migration that Load has reported as
    // failed.
    _pending = nullptr;
    return ProfileLoadStatus::RecoveryRequired;
}

ProfileData ProfileRepository::Read(const std::string& path) {
    // The size is tested before the whole file is brought into memory.
    if (_files.Size(path) > SaveFile::MaxBytes) throw base::FormatError("Save exceeds supported size.");
    const std::string file = _files.Read(path);
    ProfileData profile = SaveFile::Open(file, *_codec);
    // Taken over after Open has succeeded, so a refused file leaves no history behind.
    _history = SaveHistory::Of(file);
    return profile;
}

std::optional<ProfileData> ProfileRepository::TryRead(const std::string& path) {
    try {
        return Read(path);
    } catch (const UnsupportedProfileVersionException&) {
        // Passed on rather than noted: with an empty answer LoadSaved would open the backup, and
        // the next update would put the unsupported save aside.
        throw;
    } catch (const std::exception& failure) {
        Note(failure);
        return std::nullopt;
    }
}

// Holders of an earlier snapshot keep that object unchanged, since a commit replaces the pointer
// and not the profile.
std::shared_ptr<const ProfileData> ProfileRepository::Snapshot() const {
    if (!_committed) throw base::InvalidOperationError("Profile is not available.");
    return _committed;
}

bool ProfileRepository::TryUpdate(const Mutation& mutation, std::string& error) {
    return TryPrepare(mutation, 1, error) && RetryPendingWrite(error);
}

bool ProfileRepository::TryRemember(const Mutation& mutation, std::string& error) {
    return TryPrepare(mutation, 0, error) && CommitPending(error);
}

// Refused while a change is pending, because the new copy would start from the committed profile
// and lose that change.
bool ProfileRepository::TryPrepare(const Mutation& mutation, std::int32_t saves, std::string& error) {
    if (!_committed || _pending) {
        error = Loc::T(_pending ? "error.retry-first" : "error.recovery-first");
        return false;
    }
    try {
        ProfileData changed = *_committed;
        mutation(changed);
        // Set after the mutation, so the mutation has no say in it. From revision 41, TryUpdate
        // gives 42 and TryRemember stays at 41.
        changed.Revision = base::CheckedAdd(_committed->Revision, saves);
        Prepare(changed);
    } catch (const std::exception& failure) {
        return Fail(failure, error);
    }
    return true;
}

// The pending fields are assigned at the end, so an exception on the way leaves them as they were.
void ProfileRepository::Prepare(const ProfileData& profile) {
    profile.Validate();
    std::string json = _codec->Serialize(profile);
    SaveFile::RejectNullValues(json);
    // What is committed is what a later start will read.
    std::optional<ProfileData> readBack = _codec->Deserialize(json);
    if (!readBack) throw base::FormatError("Empty profile payload.");
    _pending = std::make_shared<const ProfileData>(std::move(*readBack));
    _pendingJson = std::move(json);
}

// After a failed write the pending change stays, and the call can be repeated.
bool ProfileRepository::RetryPendingWrite(std::string& error) {
    if (!_pending) {
        error = Loc::T("error.no-pending-save");
        return false;
    }
    try {
        WritePending();
    } catch (const std::exception& failure) {
        return Fail(failure, error);
    }
    return CommitPending(error);
}

bool ProfileRepository::CommitPending(std::string& error) {
    Commit(std::exchange(_pending, nullptr));
    _lastError.clear();
    error.clear();
    return true;
}

void ProfileRepository::WritePending() {
    _pending->Validate();
    _files.CreateDirectory(_directory);
    // Moved to the primary's place before the temporary name is used again. The flag falls after
    // the move, so a failed move is tried again.
    if (_onlyTemporary) _files.Move(_temporary, _primary);
    _onlyTemporary = false;
    _history.Add(_run, _pending->Revision);
    const std::string bytes = SaveFile::Encode(_history.With(_pendingJson));
    // Whatever else has its name, like a link or a pipe, gives way.
    _files.Delete(_temporary);
    _files.Write(_temporary, bytes);
    // Compared before the primary is touched: an incomplete write raises here and leaves the
    // primary in its place.
    if (_files.Read(_temporary) != bytes) throw base::FileError("Temporary save validation failed.");
    // The unreadable primary makes way only now that its replacement has been verified. The new
    // identifier keeps earlier files put aside from being overwritten.
    if (_quarantinePrimary && _files.Exists(_primary))
        _files.Move(_primary, _directory + "/profile.corrupt-" + base::NewIdentifier());
    _quarantinePrimary = false;
    _writer->Replace(_temporary, _primary, _backup);
}

void ProfileRepository::Commit(std::shared_ptr<const ProfileData> profile) {
    _committed = std::move(profile);
    ++_publications;
}

void ProfileRepository::Note(const std::exception& failure) {
    _lastError = failure.what();
    _problem = ProblemOf(failure);
}

// Returns false so that callers can report and leave in one statement.
bool ProfileRepository::Fail(const std::exception& failure, std::string& error) {
    Note(failure);
    error = _lastError;
    return false;
}

} // namespace app
