#pragma once

#include <cstdint>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "base/Replaceable.h"

namespace base {

/// A file operation that the machine refused; the text names the file and the reason.
class FileError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

/// Nothing more fits on the disk, or of this user.
class DiskFullError : public FileError {
public:
    using FileError::FileError;
};

/// The machine does not let the game read or write there.
class AccessError : public FileError {
public:
    using FileError::FileError;
};

/// The file system. Every operation raises `FileError` when it fails.
class Files : public Replaceable<Files> {
public:
    virtual ~Files() = default;

    /// True for a link that leads nowhere, too.
    virtual bool Exists(const std::string& path) = 0;
    virtual std::uint64_t Size(const std::string& path) = 0;
    virtual std::string Read(const std::string& path) = 0;
    /// Creates the file or replaces what it held; returns once the bytes are on the device.
    virtual void Write(const std::string& path, std::string_view bytes) = 0;
    /// Renames a file within its disk. A file of the new name is replaced in the same instant.
    virtual void Move(const std::string& from, const std::string& to) = 0;
    /// For good, even when the power fails. A missing file is fine.
    virtual void Delete(const std::string& path) = 0;
    /// With missing parents.
    virtual void CreateDirectory(const std::string& path) = 0;
    /// The names in a directory, sorted.
    virtual std::vector<std::string> List(const std::string& directory) = 0;

    static Files& Machine();
};

} // namespace base
