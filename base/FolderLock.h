#pragma once

#include <string>

namespace base {

/// Keeps a folder for one program at a time. The system lets go of it when the program ends, in whatever way.
class FolderLock {
public:
    /// Creates the folder where it is missing.
    explicit FolderLock(const std::string& folder);
    ~FolderLock();
    FolderLock(const FolderLock&) = delete;
    FolderLock& operator=(const FolderLock&) = delete;

    /// Another program has the folder. False where the disk knows no locks.
    bool IsTaken() const { return _isTaken; }

private:
    int _file;
    bool _isTaken;
};

} // namespace base
