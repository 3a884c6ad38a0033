/*
 * Sends each file operation either to a given disk, for paths that begin with one folder, or to
 * the machine's own files.
 */
#pragma once

#include <filesystem>
#include <string>

#include "base/Files.h"

/// A folder lies on another disk; everything else is where it always was.
class FilesBelow final : public base::Files {
public:
    // The folder is made absolute once. The disk is not owned and must outlive this object.
    FilesBelow(const std::string& folder, base::Files& disk)
        : _folder(std::filesystem::absolute(folder)), _disk(disk) {}

    const std::string& Folder() const { return _folder; }

    bool Exists(const std::string& path) override { return DiskOf(path).Exists(path); }
    std::uint64_t Size(const std::string& path) override { return DiskOf(path).Size(path); }
    std::string Read(const std::string& path) override { return DiskOf(path).Read(path); }
    void Write(const std::string& path, std::string_view bytes) override { DiskOf(path).Write(path, bytes); }
    // The disk of the source does the whole move, wherever the target lies.
    void Move(const std::string& from, const std::string& to) override { DiskOf(from).Move(from, to); }
    void Delete(const std::string& path) override { DiskOf(path).Delete(path); }
    void CreateDirectory(const std::string& path) override { DiskOf(path).CreateDirectory(path); }
    std::vector<std::string> List(const std::string& directory) override { return DiskOf(directory).List(directory); }

private:
    // Compares plain text, so callers must spell paths as Folder() does; a relative path goes to
    // the machine.
    base::Files& DiskOf(const std::string& path) { return path.starts_with(_folder) ? _disk : Machine(); }

    std::string _folder;
    base::Files& _disk;
};
