#pragma once

#include <map>
#include <optional>
#include <string>

#include "base/Files.h"

/// A disk that can break at any step.
class MemoryFiles final : public base::Files {
public:
    std::map<std::string, std::string> Contents;
    /// The operation with this number, from 0, fails; absent for a sound disk.
    std::optional<int> FailsAt;
    /// With those that follow it.
    int FailsFor = 1;
    /// Nothing works after the failure, as when the process has ended.
    bool ForGood = false;
    /// Belongs to somebody else.
    std::string Locked;
    /// What fails, fails for want of room.
    bool IsFull = false;
    /// Keeps other bytes than it is given, and says nothing.
    bool Garbles = false;
    int Operations = 0;

    bool Exists(const std::string& path) override {
        Step(path);
        return Contents.contains(path);
    }
    std::uint64_t Size(const std::string& path) override { return Read(path).size(); }
    std::string Read(const std::string& path) override {
        Step(path);
        const auto found = Contents.find(path);
        if (found == Contents.end()) throw base::FileError(path + ": not found");
        if (path == Locked) throw base::AccessError(path + ": permission denied");
        return found->second;
    }
    void Write(const std::string& path, std::string_view bytes) override {
        const bool hasEnded = ForGood && FailsAt && Operations > *FailsAt;
        if (!hasEnded) Contents[path] = bytes.substr(0, bytes.size() / 2);
        Step(path);
        Contents[path] = bytes;
        if (Garbles) Contents[path].back() ^= 1;
    }
    void Move(const std::string& from, const std::string& to) override {
        Step(from);
        Contents[to] = Contents.at(from);
        Contents.erase(from);
    }
    void Delete(const std::string& path) override {
        Step(path);
        Contents.erase(path);
    }
    void CreateDirectory(const std::string& path) override { Step(path); }
    std::vector<std::string> List(const std::string& directory) override {
        Step(directory);
        std::vector<std::string> names;
        for (const auto& [path, bytes] : Contents)
            if (path.starts_with(directory + "/")) names.push_back(path.substr(directory.size() + 1));
        return names;
    }

private:
    void Step(const std::string& path) {
        const int step = Operations++;
        if (!FailsAt || step < *FailsAt || (!ForGood && step >= *FailsAt + FailsFor)) return;
        if (IsFull) throw base::DiskFullError(path + ": disk full");
        throw base::FileError(path + ": disk error");
    }
};
