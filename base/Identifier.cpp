/*
 * Makes identifiers from libsodium's random bytes, written as hexadecimal text.
 */
#include "base/Identifier.h"

#include <sodium.h>

#include "base/Errors.h"

namespace base {
namespace {

class RandomIdentifiers final : public IdentifierSource {
public:
    RandomIdentifiers() {
        // Must precede the first draw. A repeated call returns 1, which is no failure.
        if (sodium_init() < 0) throw InvalidOperationError("No source of random numbers");
    }

    std::string Next() override {
        unsigned char bits[16];
        randombytes_buf(bits, sizeof bits);
        // Two digits for each of 16 bytes and a terminating zero: 33 characters.
        char text[2 * sizeof bits + 1];
        return sodium_bin2hex(text, sizeof text, bits, sizeof bits);
    }
};

} // namespace

IdentifierSource& IdentifierSource::Machine() {
    static RandomIdentifiers source;
    return source;
}

} // namespace base
