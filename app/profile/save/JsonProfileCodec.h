#pragma once

#include "app/profile/save/IProfileCodec.h"

namespace app {

/// A profile as one JSON object, whose keys are the names of the fields in their order. Reading ignores unknown keys;
/// what is missing or null keeps its default.
class JsonProfileCodec final : public IProfileCodec {
public:
    std::string Serialize(const ProfileData& profile) override;
    std::optional<ProfileData> Deserialize(std::string_view text) override;
};

} // namespace app
