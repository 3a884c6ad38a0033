#include "app/profile/save/JsonProfileCodec.h"

#include "base/RecordJson.h"

namespace app {
namespace {

using base::record_json::Json;

/// Older saves may have nulls, which stand for what is not there.
void DropNulls(Json& json) {
    if (json.is_object()) {
        for (auto member = json.begin(); member != json.end();)
            member = member->is_null() ? json.erase(member) : std::next(member);
    }
    if (json.is_structured())
        for (Json& child : json) DropNulls(child);
}

} // namespace

std::string JsonProfileCodec::Serialize(const ProfileData& profile) { return base::ToJson(profile); }

std::optional<ProfileData> JsonProfileCodec::Deserialize(std::string_view text) {
    if (text.empty()) return std::nullopt;
    Json json = base::record_json::Parse(text);
    if (json.is_null()) return std::nullopt;
    DropNulls(json);

    // A newer layout may hold other kinds of values, and must not look damaged for it.
    std::int32_t version = ProfileData::CurrentSchemaVersion;
    if (json.contains("SchemaVersion")) base::record_json::Read(json["SchemaVersion"], "SchemaVersion", version);
    if (version > ProfileData::CurrentSchemaVersion) throw UnsupportedProfileVersionException(version);

    ProfileData profile;
    base::record_json::Read(json, "(root)", profile);
    return profile;
}

} // namespace app
