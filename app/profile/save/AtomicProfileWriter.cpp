#include "app/profile/save/AtomicProfileWriter.h"

namespace app {

void AtomicProfileWriter::Replace(const std::string& temporary, const std::string& primary, const std::string& backup) {
    if (_files.Exists(primary)) {
        // Written beside it first: a copy that is cut short must not cost the older backup.
        const std::string copy = backup + "-new";
        _files.Delete(copy);
        _files.Write(copy, _files.Read(primary));
        _files.Move(copy, backup);
    }
    _files.Move(temporary, primary);
}

} // namespace app
