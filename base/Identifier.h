#pragma once

#include <string>

#include "base/Replaceable.h"

namespace base {

/// Where new identifiers come from.
class IdentifierSource : public Replaceable<IdentifierSource> {
public:
    virtual ~IdentifierSource() = default;
    virtual std::string Next() = 0;

    static IdentifierSource& Machine();
};

/// 128 random bits as 32 lower-case hexadecimal digits.
inline std::string NewIdentifier() { return IdentifierSource::Current().Next(); }

} // namespace base
