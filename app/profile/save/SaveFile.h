#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "app/profile/save/IProfileCodec.h"

/// The envelope around a saved profile: a header, the SHA-256 of the JSON text, and that text as Base64, each on a
/// line.
namespace app::SaveFile {

inline constexpr std::string_view Header = "BRIMVALE-SAVE-1";
inline constexpr std::uint64_t MaxBytes = 32 * 1024 * 1024;

std::string Encode(std::string_view json);
/// The JSON text; raises `base::FormatError` when the file is not whole.
std::string Decode(std::string_view file);

/// Raises `base::FormatError` when the JSON text has a null, which no current save has.
void RejectNullValues(std::string_view json);

/// The profile in a file's bytes, checked and brought up to date. Raises `UnsupportedProfileVersionException` for one
/// from a newer game, and other errors for a damaged one.
ProfileData Open(std::string_view file, IProfileCodec& codec);

} // namespace app::SaveFile
