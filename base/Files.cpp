/*
 * Carries out file operations on the real disk, by the standard library where that is enough and
 * by POSIX descriptors where data must reach the device before the call returns. Error codes from
 * both pass through one Fail overload, which sorts them into full disk, denied access and the
 * rest. Write flushes the file itself, while Move and Delete flush the directory that holds the
 * name.
 */
#include "base/Files.h"

#include <algorithm>
#include <cerrno>
#include <filesystem>
#include <fstream>
#include <system_error>

#include <fcntl.h>
#include <unistd.h>

namespace base {
namespace {

namespace fs = std::filesystem;

[[noreturn]] void Fail(const std::string& path, const std::string& reason) { throw FileError(path + ": " + reason); }

// Reads errno, so call it straight after the failed operation, before another call can change it.
std::error_code LastError() { return {errno, std::generic_category()}; }

[[noreturn]] void Fail(const std::string& path, const std::error_code& error) {
    // EDQUOT, a user's used-up quota, is compared by its number because std::errc has no name for
    // it.
    if (error == std::errc::no_space_on_device || error.value() == EDQUOT)
        throw DiskFullError(path + ": " + error.message());
    if (error == std::errc::permission_denied || error == std::errc::operation_not_permitted ||
        error == std::errc::read_only_file_system)
        throw AccessError(path + ": " + error.message());
    Fail(path, error.message());
}

/// An open file, closed when its owner is done.
class Descriptor {
public:
    /// Does not wait for somebody at the other end of a pipe.
    Descriptor(const std::string& path, int flags)
        : _path(path), _number(::open(path.c_str(), flags | O_CLOEXEC | O_NONBLOCK, 0600)) {
        // Throwing here means the destructor does not run, so a negative number is never closed.
        if (_number < 0) Fail();
    }
    ~Descriptor() { ::close(_number); }
    // A copy would close the same number a second time, perhaps after the system has given it to
    // another file.
    Descriptor(const Descriptor&) = delete;
    Descriptor& operator=(const Descriptor&) = delete;

    void Write(std::string_view bytes) {
        // The system may take fewer bytes than offered: if it takes 4,096 of 10,000, the loop goes
        // on with the remaining 5,904.
        while (!bytes.empty()) {
            const ssize_t written = ::write(_number, bytes.data(), bytes.size());
            // A signal came before anything was written; the same bytes are offered again.
            if (written < 0 && errno == EINTR) continue;
            if (written < 0) Fail();
            bytes.remove_prefix(static_cast<std::size_t>(written));
        }
    }

    void Flush() {
        if (::fsync(_number) != 0) Fail();
    }

    /// Some disks know no flushing of folders.
    void FlushFolder() {
        if (::fsync(_number) != 0 && errno != EINVAL && errno != ENOTSUP) Fail();
    }

private:
    // Hides the free functions of that name inside this class, hence the qualified call.
    [[noreturn]] void Fail() const { base::Fail(_path, LastError()); }

    // Only a reference: the path must outlive the descriptor.
    const std::string& _path;
    int _number;
};

/// Runs an operation of the standard library, whose errors name no file.
template <typename Operation>
auto Checked(const std::string& path, Operation&& operation) {
    // The operation reports through this code instead of throwing, so that Fail can add the path
    // and choose the error type.
    std::error_code error;
    const auto result = operation(error);
    if (error) Fail(path, error);
    return result;
}

class MachineFiles final : public Files {
public:
    bool Exists(const std::string& path) override {
        return Checked(path, [&](std::error_code& error) {
            const fs::file_type type = fs::symlink_status(path, error).type();
            // A missing file is reported as an error too, but here it is a valid answer. Other
            // errors stay set and are raised by Checked.
            if (type == fs::file_type::not_found) error.clear();
            return type != fs::file_type::not_found;
        });
    }

    std::uint64_t Size(const std::string& path) override {
        return Checked(path, [&](std::error_code& error) { return fs::file_size(path, error); });
    }

    std::string Read(const std::string& path) override {
        std::string bytes(Size(path), '\0');
        std::ifstream file(path, std::ios::binary);
        if (!file) Fail(path, LastError());
        file.read(bytes.data(), static_cast<std::streamsize>(bytes.size()));
        // Also reached when the file has become shorter since its size was taken, as the read then
        // hits the end early.
        if (!file) Fail(path, "cannot be read");
        return bytes;
    }

    void Write(const std::string& path, std::string_view bytes) override {
        Descriptor file(path, O_WRONLY | O_CREAT | O_TRUNC);
        file.Write(bytes);
        // Must come before the descriptor closes: without it the bytes might still be only in the
        // system's cache on return.
        file.Flush();
    }

    void Move(const std::string& from, const std::string& to) override {
        if (std::rename(from.c_str(), to.c_str()) != 0) Fail(from, LastError());
        FlushNames(to);
    }

    void Delete(const std::string& path) override {
        // The removal yields false when there was no such file, and then no directory entry has
        // changed that would need flushing.
        if (Checked(path, [&](std::error_code& error) { return fs::remove(path, error); })) FlushNames(path);
    }

    void CreateDirectory(const std::string& path) override {
        Checked(path, [&](std::error_code& error) { return fs::create_directories(path, error); });
    }

    std::vector<std::string> List(const std::string& directory) override {
        std::vector<std::string> names;
        for (const auto& entry :
             Checked(directory, [&](std::error_code& error) { return fs::directory_iterator(directory, error); }))
            names.push_back(entry.path().filename());
        // The directory iterator gives names in no particular order.
        std::sort(names.begin(), names.end());
        return names;
    }

private:
    /// A name has come or gone on the device only once its directory is there.
    static void FlushNames(const std::string& path) {
        const std::string directory = fs::path(path).parent_path();
        // A bare name such as "a.txt" has an empty parent and means the current directory. The
        // temporary path lives until the end of this statement, long enough for the descriptor's
        // reference.
        Descriptor(directory.empty() ? "." : directory, O_RDONLY | O_DIRECTORY).FlushFolder();
    }
};

} // namespace

Files& Files::Machine() {
    // Never freed: threads may still read when the program ends.
    static auto& files = *new MachineFiles;
    return files;
}

} // namespace base
