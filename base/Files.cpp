#include "base/Files.h"

#include <algorithm>
#include <cerrno>
#include <cstring>
#include <filesystem>
#include <fstream>

#include <fcntl.h>
#include <unistd.h>

namespace base {
namespace {

namespace fs = std::filesystem;

[[noreturn]] void Fail(const std::string& path, const std::string& reason) { throw FileError(path + ": " + reason); }

/// An open file, closed when its owner is done.
class Descriptor {
public:
    Descriptor(const std::string& path, int flags)
        : _path(path), _number(::open(path.c_str(), flags | O_CLOEXEC, 0600)) {
        if (_number < 0) Fail();
    }
    ~Descriptor() { ::close(_number); }
    Descriptor(const Descriptor&) = delete;
    Descriptor& operator=(const Descriptor&) = delete;

    void Write(std::string_view bytes) {
        while (!bytes.empty()) {
            const ssize_t written = ::write(_number, bytes.data(), bytes.size());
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
    [[noreturn]] void Fail() const { base::Fail(_path, std::strerror(errno)); }

    const std::string& _path;
    int _number;
};

/// Runs an operation of the standard library, whose errors name no file.
template <typename Operation>
auto Checked(const std::string& path, Operation&& operation) {
    std::error_code error;
    const auto result = operation(error);
    if (error) Fail(path, error.message());
    return result;
}

class MachineFiles final : public Files {
public:
    bool Exists(const std::string& path) override {
        return Checked(path, [&](std::error_code& error) { return fs::exists(path, error); });
    }

    std::uint64_t Size(const std::string& path) override {
        return Checked(path, [&](std::error_code& error) { return fs::file_size(path, error); });
    }

    std::string Read(const std::string& path) override {
        std::string bytes(Size(path), '\0');
        std::ifstream file(path, std::ios::binary);
        file.read(bytes.data(), static_cast<std::streamsize>(bytes.size()));
        if (!file) Fail(path, "cannot be read");
        return bytes;
    }

    void Write(const std::string& path, std::string_view bytes) override {
        Descriptor file(path, O_WRONLY | O_CREAT | O_TRUNC);
        file.Write(bytes);
        file.Flush();
    }

    void Move(const std::string& from, const std::string& to) override {
        if (std::rename(from.c_str(), to.c_str()) != 0) Fail(from, std::strerror(errno));
        // The new name is on the device only once its directory is.
        const std::string directory = fs::path(to).parent_path();
        Descriptor(directory.empty() ? "." : directory, O_RDONLY | O_DIRECTORY).FlushFolder();
    }

    void Delete(const std::string& path) override {
        Checked(path, [&](std::error_code& error) { return fs::remove(path, error); });
    }

    void CreateDirectory(const std::string& path) override {
        Checked(path, [&](std::error_code& error) { return fs::create_directories(path, error); });
    }

    std::vector<std::string> List(const std::string& directory) override {
        std::vector<std::string> names;
        for (const auto& entry :
             Checked(directory, [&](std::error_code& error) { return fs::directory_iterator(directory, error); }))
            names.push_back(entry.path().filename());
        std::sort(names.begin(), names.end());
        return names;
    }
};

} // namespace

Files& Files::Machine() {
    // Never freed: threads may still read when the program ends.
    static auto& files = *new MachineFiles;
    return files;
}

} // namespace base
