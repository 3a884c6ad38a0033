#pragma once

#include <string>

#include "base/Files.h"

namespace app {

/// The last step of a save.
class IAtomicProfileWriter {
public:
    virtual ~IAtomicProfileWriter() = default;

    /// Makes the temporary file the primary one, and what was the primary one the backup.
    virtual void Replace(const std::string& temporary, const std::string& primary, const std::string& backup) = 0;
};

/// At every moment one of the files is whole.
class AtomicProfileWriter final : public IAtomicProfileWriter {
public:
    explicit AtomicProfileWriter(base::Files& files = base::Files::Current()) : _files(files) {}

    void Replace(const std::string& temporary, const std::string& primary, const std::string& backup) override;

private:
    base::Files& _files;
};

} // namespace app
