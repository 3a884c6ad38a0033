/*
 * Takes an exclusive lock on a file in the folder without waiting, and holds it until the
 * descriptor closes.
 */
#include "base/FolderLock.h"

#include <cerrno>

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include "base/Files.h"

namespace base {

FolderLock::FolderLock(const std::string& folder) {
    Files::Machine().CreateDirectory(folder);
    _file = ::open((folder + "/lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    // Only EWOULDBLOCK means another holder; other failures leave this false.
    _isTaken = _file >= 0 && ::flock(_file, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK;
}

FolderLock::~FolderLock() {
    if (_file >= 0) ::close(_file);
}

} // namespace base
