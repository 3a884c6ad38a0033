/*
 * Tests that the club on disk survives failing, garbling and locked storage, and that SaveFile and
 * JsonProfileCodec give back what was written. A repository is loaded once, then changed through
 * TryUpdate, which writes the new save, keeps the former one as backup and only then publishes a
 * new snapshot. MemoryFiles counts its operations and can fail at a chosen one, so the tests move
 * the failure step by step through a commit. A second repository on the same disk plays the next
 * start of the game.
 */
#include "app/profile/save/ProfileRepository.h"

#include <cmath>
#include <filesystem>

#include <sys/stat.h>

#include <gtest/gtest.h>

#include "app/profile/save/JsonProfileCodec.h"
#include "app/profile/save/SaveFile.h"
#include "base/Errors.h"
#include "base/Identifier.h"
#include "presentation/text/Loc.h"
#include "tools/harness/MemoryFiles.h"

namespace {

using app::ProfileData;
using app::ProfileLoadStatus;
using app::ProfileRepository;
using presentation::Loc;

const std::string Primary = "/club/profile.save";
const std::string Backup = "/club/profile.backup";
const std::string Temporary = "/club/profile.temporary";

// The repository works on the caller's disk and not on a copy, so a test can set up failures after
// opening it; the disk has to outlive the repository.
ProfileRepository Open(MemoryFiles& files) {
    return ProfileRepository("/club", std::make_unique<app::JsonProfileCodec>(), nullptr, files);
}

/// The error, or nothing.
std::string Rename(ProfileRepository& repository, const std::string& name) {
    std::string error;
    // TryUpdate tells of failure twice, by its result and by the text, and each rename checks that
    // the two agree.
    const bool saved = repository.TryUpdate([&](ProfileData& profile) { profile.ClubName = name; }, error);
    EXPECT_EQ(saved, error.empty());
    return error;
}

/// A disk with a save named "Second", and "First" as its backup.
MemoryFiles Saved() {
    MemoryFiles files;
    ProfileRepository repository = Open(files);
    // The load has to come first, since a repository that has not loaded has no profile to change.
    // The second rename then turns the save named "First" into the backup.
    repository.Load();
    Rename(repository, "First");
    Rename(repository, "Second");
    return files;
}

std::string Save(const std::string& json) { return app::SaveFile::Encode(json); }

std::string Json(const ProfileData& profile) { return app::JsonProfileCodec().Serialize(profile); }

TEST(ProfileRepository, TellsTheSameStoryAfterARestart) {
    MemoryFiles files = Saved();
    ProfileRepository repository = Open(files);
    EXPECT_EQ(repository.Load(), ProfileLoadStatus::Loaded);
    EXPECT_EQ(repository.Snapshot()->ClubName, "Second");
    // Two commits since the new profile, so revision 2.
    EXPECT_EQ(repository.Snapshot()->Revision, 2);
    EXPECT_EQ(files.List("/club"), (std::vector<std::string>{"profile.backup", "profile.save"}));
    // Without its opening brace the profile must be the end of the stored text, which leaves room
    // for something in front of its fields.
    EXPECT_TRUE(app::SaveFile::Decode(files.Contents[Primary]).ends_with(Json(*repository.Snapshot()).substr(1)))
        << "read and written, byte for byte";
    // A repository loads once; a new start needs a new one.
    EXPECT_THROW(repository.Load(), base::InvalidOperationError);
}

TEST(ProfileRepository, SharesOneSnapshotUntilTheNextCommit) {
    MemoryFiles files;
    ProfileRepository repository = Open(files);
    EXPECT_THROW(repository.Snapshot(), base::InvalidOperationError);
    EXPECT_EQ(repository.Load(), ProfileLoadStatus::NewProfile);
    EXPECT_EQ(repository.Publications(), 1);
    const auto before = repository.Snapshot();
    // Compares the pointers: between two commits both calls hand out the same object.
    EXPECT_EQ(before, repository.Snapshot());
    Rename(repository, "Other");
    // A commit builds a new snapshot and leaves the old one alone, so whoever still holds it goes
    // on reading a consistent club.
    EXPECT_EQ(before->ClubName, "Harbor Six");
    EXPECT_EQ(repository.Snapshot()->ClubName, "Other");
    EXPECT_EQ(repository.Publications(), 2);
}

TEST(ProfileRepository, RefusesWhatBreaksTheRules) {
    MemoryFiles files;
    ProfileRepository repository = Open(files);
    repository.Load();
    std::string error;
    EXPECT_FALSE(repository.TryUpdate([](ProfileData& profile) { profile.Credits = -1; }, error));
    EXPECT_EQ(error, "Invalid profile counters or identity.");
    // An exception thrown inside the change counts as a refusal: its message becomes the error,
    // and the profile stays as it was.
    EXPECT_FALSE(repository.TryUpdate([](ProfileData&) { throw base::InvalidOperationError("No."); }, error));
    EXPECT_EQ(error, "No.");
    EXPECT_EQ(repository.LastError(), "No.");
    // No number, which JSON cannot hold: waiting for a retry would block every later change.
    EXPECT_FALSE(repository.TryUpdate([](ProfileData& profile) { profile.ActiveSession.GameSpeed = NAN; }, error));
    EXPECT_FALSE(repository.HasPendingWrite());
    EXPECT_TRUE(repository.TryUpdate([](ProfileData& profile) { profile.Revision = 100; }, error));
    // The repository sets the revision itself. The 100 written by the change is ignored, and the
    // refusals above used up no number.
    EXPECT_EQ(repository.Snapshot()->Revision, 1);
}

TEST(ProfileRepository, SurvivesADiskThatFailsOnceAtAnyStep) {
    for (const bool damagedPrimary : {false, true}) {
        int step = 0;
        // Each round starts from a fresh disk and fails one operation later than the last. The
        // loop ends with the first commit that gets through, when the failure lies behind its last
        // operation.
        for (bool failed = true; failed; ++step) {
            MemoryFiles files = Saved();
            // With a damaged save the commit has more to do, as it must set that file aside, so
            // its steps are tried as well.
            if (damagedPrimary) files.Contents[Primary] = "broken";
            ProfileRepository repository = Open(files);
            repository.Load();
            // FailsAt counts from the birth of the disk, so the operations already used by Saved
            // and Load are added.
            files.FailsAt = files.Operations + step;
            failed = !Rename(repository, "Third").empty();
            if (failed) {
                EXPECT_TRUE(repository.HasPendingWrite());
                // Until the write has succeeded, readers see the old club. Other changes are
                // refused meanwhile, and the retry below writes "Third", not the refused "Fourth".
                EXPECT_NE(repository.Snapshot()->ClubName, "Third");
                EXPECT_EQ(Rename(repository, "Fourth"), Loc::T("error.retry-first"));
                std::string error;
                EXPECT_TRUE(repository.RetryPendingWrite(error)) << error;
            }
            EXPECT_EQ(repository.Snapshot()->ClubName, "Third");
            files.FailsAt.reset();
            ProfileRepository next = Open(files);
            EXPECT_EQ(next.Load(), ProfileLoadStatus::Loaded) << step;
            EXPECT_EQ(next.Snapshot()->ClubName, "Third");
        }
        // step is one more than the number of failed rounds, so at least five operations really
        // failed.
        EXPECT_GT(step, 5) << "the disk was never asked";
    }
}

TEST(ProfileRepository, KeepsTheOldSaveWhileTheDiskGarblesTheNewOne) {
    MemoryFiles files = Saved();
    const std::string before = files.Contents.at(Primary);
    ProfileRepository repository = Open(files);
    repository.Load();
    // The write must be found out as bad before the new file takes the place of the save, or the
    // good one would be lost.
    files.Garbles = true;
    EXPECT_NE(Rename(repository, "Third"), "");
    EXPECT_EQ(files.Contents.at(Primary), before);
    files.Garbles = false;
    std::string error;
    EXPECT_TRUE(repository.RetryPendingWrite(error)) << error;
}

TEST(ProfileRepository, LosesNothingWhenTheProcessEndsAtAnyStep) {
    const MemoryFiles sound = Saved();
    MemoryFiles damaged = sound;
    damaged.Contents[Primary] = "broken";
    MemoryFiles onlyTemporary;
    onlyTemporary.Contents[Temporary] = sound.Contents.at(Primary);
    // Each disk stands with the name that must open if the commit does not finish. The pairs refer
    // to the disks above, and each step works on its own copy.
    const std::pair<const MemoryFiles&, std::string> disks[] = {
        {sound, "Second"}, {damaged, "First"}, {onlyTemporary, "Second"}};
    for (const auto& [disk, before] : disks) {
        for (int step = 0;; ++step) {
            MemoryFiles files = disk;
            ProfileRepository repository = Open(files);
            repository.Load();
            files.FailsAt = files.Operations + step;
            // From this operation on the disk refuses everything, so the repository cannot tidy
            // up, just as if the process had ended there.
            files.ForGood = true;
            const bool ended = !Rename(repository, "Third").empty();
            files.FailsAt.reset();
            ProfileRepository next = Open(files);
            next.Load();
            ASSERT_TRUE(next.HasProfile()) << step;
            // There is nothing in between: a commit that reported an error must not turn up after
            // the restart, and one that reported success must be there.
            EXPECT_EQ(next.Snapshot()->ClubName, ended ? before : "Third") << step;
            // Whatever the broken commit left in the folder must not stand in the way of the next
            // one.
            EXPECT_EQ(Rename(next, "Fourth"), "");
            if (!ended) break;
        }
    }
}

TEST(ProfileRepository, SetsADamagedSaveAside) {
    MemoryFiles files = Saved();
    // One character less is enough to make the save invalid.
    files.Contents[Primary].pop_back();
    const std::string damaged = files.Contents[Primary];
    ProfileRepository repository = Open(files);
    EXPECT_EQ(repository.Load(), ProfileLoadStatus::RecoveredBackup);
    EXPECT_FALSE(repository.LastError().empty());
    EXPECT_EQ(repository.Snapshot()->ClubName, "First");
    Rename(repository, "Third");
    const auto names = files.List("/club");
    // The list is sorted by name, so the file set aside stands between the backup and the new
    // save. It appears with the first write, as loading writes nothing.
    ASSERT_EQ(names.size(), 3u);
    EXPECT_TRUE(names[1].starts_with("profile.corrupt-")) << names[1];
    EXPECT_EQ(files.Contents["/club/" + names[1]], damaged);
}

TEST(ProfileRepository, MayBeBehindASaveThatCouldNotBeReadUntilTheNextOneIsWritten) {
    for (const bool isDamaged : {false, true}) {
        MemoryFiles files = Saved();
        if (isDamaged) files.Contents[Primary].pop_back();
        // The first operation succeeds and the next three fail, which uses up the attempts to read
        // the save. The file itself is whole, so the backup that opens may be older than it.
        if (!isDamaged) files.FailsAt = files.Operations + 1;
        files.FailsFor = 3;
        ProfileRepository repository = Open(files);
        ASSERT_EQ(repository.Load(), ProfileLoadStatus::RecoveredBackup);
        std::string refusal;
        // A refused change writes nothing and therefore must not clear the warning.
        repository.TryUpdate([](ProfileData&) { throw base::InvalidOperationError("not enough gold"); }, refusal);
        EXPECT_EQ(repository.MayBeBehind(), !isDamaged);
        Rename(repository, "Third");
        EXPECT_FALSE(repository.MayBeBehind());
    }
}

TEST(ProfileRepository, EveryDamageEndsInItsStatus) {
    const std::string good = Saved().Contents[Primary];
    // Both profiles are one step beyond the versions the game can read: 3 for the schema and 5 for
    // the content.
    ProfileData newer;
    newer.SchemaVersion = 4;
    ProfileData newerContent;
    newerContent.ContentVersion = 6;
    struct Case {
        std::map<std::string, std::string> Disk;
        ProfileLoadStatus Status;
        std::string Error;
    };
    // A whole temporary file counts when it stands alone, but not beside a damaged save. A newer
    // version stops the load even though a good backup is there, because going on with the backup
    // would replace data that a newer game wrote. The row with version 9 has a list for its name,
    // so the version must be read before the other fields are.
    const Case cases[] = {
        {{{Temporary, good}}, ProfileLoadStatus::Loaded, ""},
        {{{Temporary, "half a sa"}}, ProfileLoadStatus::NewProfile, "Save header is invalid."},
        {{{Backup, good}}, ProfileLoadStatus::RecoveredBackup, Primary + ": not found"},
        {{{Primary, "x"}, {Backup, ""}, {Temporary, good}},
         ProfileLoadStatus::RecoveryRequired,
         Loc::F("error.backup", "Save header is invalid.", "Save header is invalid.")},
        {{{Primary, Save(Json(newer))}, {Backup, good}},
         ProfileLoadStatus::UnsupportedVersion,
         "Unsupported save version 4. Original data is preserved."},
        {{{Primary, Save(R"({"SchemaVersion":9,"ClubName":["of","another","kind"]})")}, {Backup, good}},
         ProfileLoadStatus::UnsupportedVersion,
         "Unsupported save version 9. Original data is preserved."},
        {{{Primary, Save(Json(newerContent))}},
         ProfileLoadStatus::UnsupportedVersion,
         "Unsupported content version 6. Original data is preserved."},
    };
    for (const Case& damage : cases) {
        MemoryFiles files;
        files.Contents = damage.Disk;
        ProfileRepository repository = Open(files);
        EXPECT_EQ(repository.Load(), damage.Status) << damage.Error;
        EXPECT_EQ(repository.LastError(), damage.Error);
        // Whatever is wrong with the disk, opening it leaves each file as it was, so the player
        // can still decide what to do.
        EXPECT_EQ(files.Contents, damage.Disk) << "loading writes nothing";
        // Without a profile there is nothing to change, and a write would replace files that might
        // still be saved.
        if (repository.HasProfile()) continue;
        EXPECT_EQ(Rename(repository, "Third"), Loc::T("error.recovery-first"));
    }
}

TEST(ProfileRepository, ReadsTheSaveAgainBeforeItsOlderBackup) {
    // The save is read up to three times: after two failures the third attempt still opens
    // "Second", after three the backup "First" is taken.
    const std::pair<int, const char*> cases[] = {{2, "Second"}, {3, "First"}};
    for (const auto& [failures, opened] : cases) {
        MemoryFiles files = Saved();
        files.FailsAt = files.Operations + 1;
        files.FailsFor = failures;
        ProfileRepository repository = Open(files);
        repository.Load();
        EXPECT_EQ(repository.Snapshot()->ClubName, opened);
    }
}

TEST(ProfileRepository, ADiskThatCannotBeReadIsNoNewProfile) {
    MemoryFiles files = Saved();
    // The very first operation fails, so it is not known whether a save exists. Taking that for an
    // empty folder would start a new club over the old one.
    files.FailsAt = files.Operations;
    ProfileRepository repository = Open(files);
    EXPECT_EQ(repository.Load(), ProfileLoadStatus::RecoveryRequired);
    EXPECT_FALSE(repository.HasProfile());
}

/// Only then is there a reason to begin anew.
TEST(ProfileRepository, IsDamagedWhereNoFileMayBeWhole) {
    const std::string good = Saved().Contents[Primary];
    // Damaged is the answer only if each file present was read and found bad. As soon as one could
    // not be read it may still be whole, so Device outweighs the damage of the other; in the last
    // row the failure is placed late enough to hit the good backup.
    const struct {
        std::map<std::string, std::string> Disk;
        /// Operations that succeed before the device fails to read.
        std::optional<int> Sound;
        app::SaveProblem Problem;
    } cases[] = {
        {{{Primary, "x"}}, {}, app::SaveProblem::Damaged},
        {{{Backup, "x"}}, {}, app::SaveProblem::Damaged},
        {{{Primary, "x"}, {Backup, "x"}}, {}, app::SaveProblem::Damaged},
        {{{Primary, good}}, 1, app::SaveProblem::Device},
        {{{Primary, good}, {Backup, "x"}}, 1, app::SaveProblem::Device},
        {{{Primary, "x"}, {Backup, good}}, 7, app::SaveProblem::Device},
    };
    for (const auto& [disk, sound, problem] : cases) {
        MemoryFiles files;
        files.Contents = disk;
        // The disk is new, so the number can be used as it is, without adding earlier operations.
        // An empty one means that nothing fails.
        files.FailsAt = sound;
        files.FailsFor = 3;
        ProfileRepository repository = Open(files);
        ASSERT_EQ(repository.Load(), ProfileLoadStatus::RecoveryRequired);
        EXPECT_EQ(repository.Problem(), problem);
    }
}

TEST(ProfileRepository, NoOlderBackupTakesThePlaceOfASaveThatItMayNotRead) {
    MemoryFiles files = Saved();
    // The backup "First" is whole, yet it must not open: the next commit would put it in the place
    // of a newer save that is merely locked.
    files.Locked = Primary;
    ProfileRepository repository = Open(files);
    EXPECT_EQ(repository.Load(), ProfileLoadStatus::RecoveryRequired);
    EXPECT_EQ(repository.Problem(), app::SaveProblem::NotAllowed);
    files.Locked.clear();
    ProfileRepository next = Open(files);
    EXPECT_EQ(next.Load(), ProfileLoadStatus::Loaded);
    EXPECT_EQ(next.Snapshot()->ClubName, "Second");
}

TEST(ProfileRepository, PipesAndLinksInItsFolderNeitherStopItNorCountAsNothing) {
    const std::string folder = std::filesystem::temp_directory_path() / base::NewIdentifier();
    std::filesystem::create_directories(folder);
    // Opening a pipe to read waits until somebody writes to it, so a repository that simply opened
    // these names would hang. Both names lie in the way of loading and saving, and neither may
    // count as a save.
    ASSERT_EQ(::mkfifo((folder + "/profile.temporary").c_str(), 0600), 0);
    ASSERT_EQ(::mkfifo((folder + "/profile.backup-new").c_str(), 0600), 0);
    // Uses the real file system, unlike the other tests; each call is a new start in the same
    // folder.
    const auto open = [&] { return ProfileRepository(folder, std::make_unique<app::JsonProfileCodec>()); };
    ProfileRepository repository = open();
    EXPECT_EQ(repository.Load(), ProfileLoadStatus::NewProfile);
    EXPECT_EQ(Rename(repository, "First"), "");
    EXPECT_EQ(Rename(repository, "Second"), "");

    std::filesystem::remove(folder + "/profile.save");
    // The link points to nothing. It still shows that a save was meant to be here, so the backup
    // opens as recovered, and without a backup recovery is required instead of a new profile.
    std::filesystem::create_symlink("/nowhere/profile.save", folder + "/profile.save");
    EXPECT_EQ(open().Load(), ProfileLoadStatus::RecoveredBackup);
    std::filesystem::remove(folder + "/profile.backup");
    EXPECT_EQ(open().Load(), ProfileLoadStatus::RecoveryRequired);
    EXPECT_TRUE(std::filesystem::is_symlink(folder + "/profile.save"));
    std::filesystem::remove_all(folder);
}

TEST(SaveFile, AcceptsOnlyItsOwnForm) {
    const std::string file = Save("{}");
    EXPECT_EQ(app::SaveFile::Decode(file), "{}");
    std::string lowerCase = file;
    // Lowers the characters from index 17 to 79 and leaves the start alone, so that the refusal
    // comes from the checksum, which is compared with regard to case, and not from the header.
    for (char& c : lowerCase)
        if (&c > lowerCase.data() + 16 && &c < lowerCase.data() + 80) c = static_cast<char>(std::tolower(c));
    const std::string header = "Save header is invalid.", checksum = "Save checksum does not match.";
    // The first 80 characters are the header. The last row joins the header of "[]" to the text
    // "{}": the length is the same, so the checksum alone can tell them apart.
    const std::pair<std::string, std::string> broken[] = {{file + "\n", header},
                                                          {"brimvale" + file.substr(8), header},
                                                          {"", header},
                                                          {lowerCase, checksum},
                                                          {Save("[]").substr(0, 80) + file.substr(80), checksum}};
    for (const auto& [text, message] : broken) {
        try {
            app::SaveFile::Decode(text);
            // Without this line a text that is wrongly accepted would pass, since the message is
            // compared only after a throw.
            ADD_FAILURE() << text;
        } catch (const base::FormatError& error) {
            EXPECT_EQ(error.what(), message) << text;
        }
    }
}

TEST(SaveFile, FindsNullOnlyOutsideTexts) {
    // In the last text the backslash is itself escaped, so the quote behind it ends the string and
    // the null is a real one.
    for (const char* json : {R"({"A":null})", R"(["null",null])", R"(["\\",null])"})
        EXPECT_THROW(app::SaveFile::RejectNullValues(json), base::FormatError) << json;
    // Here the escaped quotes belong to the string, so the null between them is still text.
    for (const char* json : {R"({"A":"null"})", R"({"A":"{\"B\":null}"})"})
        EXPECT_NO_THROW(app::SaveFile::RejectNullValues(json)) << json;
}

TEST(JsonProfileCodec, KeepsSeedsClocksAndFloats) {
    ProfileData profile;
    // Seed and clock need more than the 53 bits a double holds exactly, so a codec that went
    // through double would change their last digits.
    profile.ActiveSession.Seed = -6400000000000000123;
    profile.TrustedUtcTicks = 638000000000000001;
    profile.ActiveSession.ReactionShare = 0.5467f;
    // The largest unsigned 64-bit number. It travels inside a string and must come back unchanged.
    profile.CheckpointJson = R"({"State":18446744073709551615})";
    app::JsonProfileCodec codec;
    EXPECT_EQ(codec.Deserialize(codec.Serialize(profile)), profile);
    // A file that holds just null is no error but no profile either. A null field keeps its
    // default and an unknown field is ignored, while broken JSON throws.
    EXPECT_EQ(codec.Deserialize("null"), std::nullopt);
    EXPECT_EQ(codec.Deserialize(R"({"EquippedShoeId":null,"Extra":1})")->EquippedShoeId, "court");
    EXPECT_THROW(codec.Deserialize("{"), base::FormatError);
}

} // namespace
