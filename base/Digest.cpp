/*
 * Turns bytes into hexadecimal digests and Base64 text and back, with libsodium doing the work and
 * each function sizing its own buffers.
 */
#include "base/Digest.h"

#include <sodium.h>

#include "base/Errors.h"

namespace base {
namespace {

const unsigned char* Bytes(std::string_view text) { return reinterpret_cast<const unsigned char*>(text.data()); }

} // namespace

std::string Sha256(std::string_view bytes) {
    unsigned char digest[crypto_hash_sha256_BYTES];
    crypto_hash_sha256(digest, Bytes(bytes), bytes.size());
    std::string text;
    for (const unsigned char byte : digest) {
        // The high half comes first, so the byte 0xA7 becomes "A7".
        text += "0123456789ABCDEF"[byte >> 4];
        text += "0123456789ABCDEF"[byte & 15];
    }
    return text;
}

std::string ToBase64(std::string_view bytes) {
    std::string text(sodium_base64_ENCODED_LEN(bytes.size(), sodium_base64_VARIANT_ORIGINAL), '\0');
    sodium_bin2base64(text.data(), text.size(), Bytes(bytes), bytes.size(), sodium_base64_VARIANT_ORIGINAL);
    text.pop_back(); // the terminating zero
    return text;
}

std::string FromBase64(std::string_view text) {
    // Four characters hold at most three bytes. Padding makes it fewer: "TQ==" gets room for three
    // and decodes to one, hence the resize below.
    std::string bytes(text.size() / 4 * 3, '\0');
    std::size_t length = 0;
    // With no characters to ignore and no end pointer, anything left over after the Base64 text
    // counts as a failure.
    if (sodium_base642bin(reinterpret_cast<unsigned char*>(bytes.data()), bytes.size(), text.data(), text.size(),
                          nullptr, &length, nullptr, sodium_base64_VARIANT_ORIGINAL) != 0)
        throw FormatError("Not a Base64 text");
    bytes.resize(length);
    return bytes;
}

} // namespace base
