#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "app/profile/ProfileData.h"

namespace app {

/// Turns a profile into text and back.
class IProfileCodec {
public:
    virtual ~IProfileCodec() = default;

    virtual std::string Serialize(const ProfileData& profile) = 0;
    /// Nothing when the text holds no profile; raises `base::FormatError` when it is damaged.
    virtual std::optional<ProfileData> Deserialize(std::string_view text) = 0;
};

} // namespace app
