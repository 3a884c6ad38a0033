#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "base/Replaceable.h"

namespace engine {

/// A few values that stay on the device, apart from the player's profile.
class Preferences : public base::Replaceable<Preferences> {
public:
    virtual ~Preferences() = default;

    virtual std::optional<std::string> Text(std::string_view key) = 0;
    virtual void SetText(std::string_view key, std::string_view value) = 0;
    virtual void Delete(std::string_view key) = 0;
    /// Writes changes to the device at once; otherwise they follow when the program pauses or ends.
    virtual void Save() = 0;

    /// Deletes those of the keys that are there, and saves if it found any.
    void Forget(std::span<const std::string> keys);
    bool Has(std::string_view key) { return Text(key).has_value(); }
    /// `otherwise` when the key is missing or holds no number.
    std::int32_t Int(std::string_view key, std::int32_t otherwise = 0);
    void SetInt(std::string_view key, std::int32_t value);
    float Float(std::string_view key, float otherwise = 0.0f);
    void SetFloat(std::string_view key, float value);

    static Preferences& Machine();

private:
    friend class Application;

    /// Reads what the machine keeps in this folder.
    static void Open(std::string folder);
};

} // namespace engine
