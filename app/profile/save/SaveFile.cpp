/*
 * Wraps a profile's JSON text in a three-line envelope and turns such a file back into a checked
 * profile. Open tests the size first, then the envelope and its checksum, and only then hands the
 * text to the codec; schema version, content versions and normalising follow.
 */
#include "app/profile/save/SaveFile.h"

#include "app/profile/save/ProfileRepository.h"
#include "app/profile/save/SaveHistory.h"
#include "base/Digest.h"
#include "base/Errors.h"

namespace app::SaveFile {

std::string Encode(std::string_view json) {
    return std::string(Header) + '\n' + base::Sha256(json) + '\n' + base::ToBase64(json);
}

std::string Decode(std::string_view file) {
    const std::size_t first = file.find('\n');
    // A whole file has exactly two line breaks, so even one at its end is refused. If the first is
    // missing, npos is passed on rather than searched from.
    const std::size_t second = first == std::string_view::npos ? first : file.find('\n', first + 1);
    if (second == std::string_view::npos || file.find('\n', second + 1) != std::string_view::npos ||
        file.substr(0, first) != Header)
        throw base::FormatError("Save header is invalid.");
    std::string json = base::FromBase64(file.substr(second + 1));
    if (base::Sha256(json) != file.substr(first + 1, second - first - 1))
        throw base::FormatError("Save checksum does not match.");
    return json;
}

void RejectNullValues(std::string_view json) {
    bool inText = false;
    for (std::size_t i = 0; i < json.size(); ++i) {
        // Steps over the escaped character, so that \" does not end the text. The word null inside
        // a text is allowed.
        if (inText && json[i] == '\\')
            ++i;
        else if (json[i] == '"')
            inText = !inText;
        else if (!inText && json.substr(i, 4) == "null")
            throw base::FormatError("Current-schema save contains a null required value.");
    }
}

ProfileData Open(std::string_view file, IProfileCodec& codec) {
    if (file.size() > MaxBytes) throw base::FormatError("Save exceeds supported size.");
    const std::string json = Decode(file);
    std::optional<ProfileData> profile = codec.Deserialize(json);
    if (!profile) throw base::FormatError("Empty profile payload.");
    if (profile->SchemaVersion < 1 || profile->SchemaVersion > ProfileData::CurrentSchemaVersion)
        throw UnsupportedProfileVersionException(profile->SchemaVersion);
    profile->ValidateReadableContentVersions();
    ProfileRepository::Normalise(*profile);
    // The null test and the full validation hold for the current schema alone; an older profile is
    // returned with its old version number.
    if (profile->SchemaVersion == ProfileData::CurrentSchemaVersion) {
        // Searching the club alone takes longer.
        RejectNullValues(json.find("null") == json.npos ? json : SaveHistory::Without(json));
        profile->Validate();
    }
    return std::move(*profile);
}

} // namespace app::SaveFile
