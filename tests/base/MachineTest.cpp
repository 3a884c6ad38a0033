/*
 * Runs the base services against the real machine: files, locks, digests, hashes, days and the
 * clock. Tests that touch the disk work in a freshly named folder under the temporary directory
 * and remove it at the end. The fsync defined at the bottom takes the place of the system's for
 * this program, and folderFlush tells it when to refuse, which is how a disk that cannot flush
 * folders is played.
 */
#include <cerrno>
#include <filesystem>

#include <sys/stat.h>
#include <sys/syscall.h>
#include <unistd.h>

#include <gtest/gtest.h>

#include "base/Clock.h"
#include "base/Digest.h"
#include "base/Errors.h"
#include "base/Files.h"
#include "base/FolderLock.h"
#include "base/Hash.h"
#include "base/Identifier.h"
#include "base/LocalDay.h"

namespace {

TEST(Files, ReplacesListsAndReports) {
    const std::string directory = std::filesystem::temp_directory_path() / base::NewIdentifier();
    const std::string file = directory + "/deep/a", other = directory + "/deep/b";
    base::Files& files = base::Files::Current();
    files.CreateDirectory(directory + "/deep");
    EXPECT_FALSE(files.Exists(file));
    files.Write(file, "long ago");
    // The explicit length keeps the zero byte. Size and Read must then report four bytes, where
    // treating the content as a C string would give three.
    files.Write(file, std::string("now\0", 4));
    EXPECT_EQ(files.Size(file), 4u);
    files.Write(other, "old");
    files.Write(other + "2", "");
    files.Move(file, other);
    EXPECT_EQ(files.Read(other), std::string("now\0", 4));
    EXPECT_EQ(files.List(directory + "/deep"), (std::vector<std::string>{"b", "b2"}));
    files.Delete(other);
    // Deleting what is already gone must not throw.
    files.Delete(other);
    EXPECT_THROW(files.Read(other), base::FileError);
    EXPECT_THROW(files.Move(other, file), base::FileError);
    EXPECT_THROW(files.Write(directory + "/missing/a", ""), base::FileError);
    std::filesystem::remove_all(directory);
}

TEST(Files, KeepTheirHeadAmongOddNeighbours) {
    const std::string directory = std::filesystem::temp_directory_path() / base::NewIdentifier();
    const std::string link = directory + "/link", pipe = directory + "/pipe";
    base::Files& files = base::Files::Current();
    files.CreateDirectory(directory);
    std::filesystem::create_symlink(directory + "/nowhere", link);
    ASSERT_EQ(::mkfifo(pipe.c_str(), 0600), 0);
    // The link leads nowhere, yet its name is taken; Exists answers for the link, while Read fails
    // on its target.
    EXPECT_TRUE(files.Exists(link));
    EXPECT_THROW(files.Read(link), base::FileError);
    EXPECT_THROW(files.Read(pipe), base::FileError);
    // Opening a pipe without a reader would normally wait for one, so this also checks that Write
    // does not hang.
    EXPECT_THROW(files.Write(pipe, "a"), base::FileError) << "nobody reads it";
    EXPECT_THROW(files.Write("/dev/full", "a"), base::DiskFullError);
    EXPECT_THROW(files.Write("/proc/sys/kernel/osrelease", "a"), base::AccessError);
    std::filesystem::remove_all(directory);
}

/// What the disk answers instead of flushing a folder; 0 flushes it.
int folderFlush = 0;

TEST(Files, MovesWhereFoldersCannotBeFlushed) {
    const std::string directory = std::filesystem::temp_directory_path() / base::NewIdentifier();
    const std::string from = directory + "/from", to = directory + "/to";
    base::Files& files = base::Files::Current();
    files.CreateDirectory(directory);
    // The first two answers say that folders cannot be flushed here, and the move counts as done.
    // EIO is a real disk error and must reach the caller.
    for (const auto& [answer, isFine] : {std::pair{EINVAL, true}, {ENOTSUP, true}, {EIO, false}}) {
        files.Write(from, "");
        folderFlush = answer;
        if (isFine)
            EXPECT_NO_THROW(files.Move(from, to)) << answer;
        else
            EXPECT_THROW(files.Move(from, to), base::FileError);
        // Put back at once, so later flushes in this process reach the disk.
        folderFlush = 0;
    }
    std::filesystem::remove_all(directory);
}

TEST(FolderLock, IsHeldByOneAtATime) {
    const std::string folder = std::filesystem::temp_directory_path() / base::NewIdentifier();
    {
        const base::FolderLock first(folder);
        EXPECT_FALSE(first.IsTaken());
        // This lock is a temporary that ends with the statement. The next line shows that its end
        // did not release what first holds.
        EXPECT_TRUE(base::FolderLock(folder).IsTaken());
        EXPECT_TRUE(base::FolderLock(folder).IsTaken()) << "who was refused takes nothing away";
        EXPECT_FALSE(base::FolderLock(folder + "/other").IsTaken());
    }
    EXPECT_FALSE(base::FolderLock(folder).IsTaken());
    std::filesystem::remove_all(folder);
}

TEST(Digest, MatchesPublishedValues) {
    EXPECT_EQ(base::Sha256("abc"), "BA7816BF8F01CFEA414140DE5DAE2223B00361A396177A9CB410FF61F20015AD");
    EXPECT_EQ(base::ToBase64("ab"), "YWI=");
    for (const char* text : {"", "a", "ab", "abc"}) EXPECT_EQ(base::FromBase64(base::ToBase64(text)), text);
    // In turn: padding left out, a space inside, a line break at the end, and a character outside
    // the alphabet.
    for (const char* text : {"YWI", "YW I=", "YWI=\n", "*"}) EXPECT_THROW(base::FromBase64(text), base::FormatError);
}

TEST(Hash, MixesUtf16Units) {
    EXPECT_EQ(base::Hash32("a"), 0xE40C292Cu);
    EXPECT_EQ(base::Hash64("a"), 0xAF63DC4C8601EC8Cu);
    // The letter is one UTF-16 unit, 0xE9, so there is a single round of xor and multiply. Hashing
    // its two UTF-8 bytes would take two rounds and give another value.
    EXPECT_EQ(base::Hash32("é"), (0x811C9DC5u ^ 0xE9u) * 16777619u);
}

TEST(LocalDay, FollowsTheCalendar) {
    EXPECT_EQ(base::LocalDay::Next("2024-02-28"), "2024-02-29");
    EXPECT_EQ(base::LocalDay::Next("2025-12-31"), "2026-01-01");
    // 2024 is a leap year, hence 366 and not 365.
    EXPECT_EQ(base::LocalDay::DaysBetween("2024-01-01", "2025-01-01"), 366);
    EXPECT_EQ(base::LocalDay::DaysBetween("2024-01-02", "2024-01-01"), -1);
    EXPECT_THROW(base::LocalDay::Next(""), base::FormatError);
}

TEST(Clock, CanBeReplacedForAWhile) {
    struct Fixed : base::Clock {
        std::int64_t UtcTicks() override { return 7; }
        std::string LocalDay() override { return "2026-05-04"; }
    } fixed;
    {
        // The replacement lasts as long as this object; after the block Current answers with the
        // earlier clock again.
        const base::Clock::StandIn standIn(fixed);
        EXPECT_EQ(base::Clock::Current().LocalDay(), "2026-05-04");
    }
    EXPECT_TRUE(base::LocalDay::IsValid(base::Clock::Current().LocalDay()));
    // 2024-01-01, in 100 ns since the year 1.
    EXPECT_GT(base::Clock::Current().UtcTicks(), 638'396'640'000'000'000);
}

} // namespace

/// Stands before the system's own.
extern "C" int fsync(int file) {
    struct stat about {};
    // Refuses folders alone. Ordinary files are still flushed while folderFlush is set, so Write
    // keeps working.
    if (folderFlush != 0 && ::fstat(file, &about) == 0 && S_ISDIR(about.st_mode)) {
        errno = folderFlush;
        return -1;
    }
    // Asks the kernel directly, since a call to fsync would come back to this function without
    // end.
    return static_cast<int>(::syscall(SYS_fsync, file));
}
