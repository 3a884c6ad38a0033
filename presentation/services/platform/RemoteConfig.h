#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

#include "base/Replaceable.h"
#include "presentation/services/platform/PhoneError.h"

namespace presentation {

/// The service that keeps a few values for all players, so that they can be changed without a new build. It shares its
/// start with the analytics service. This one does not exist: it never answers.
class RemoteConfig : public base::Replaceable<RemoteConfig> {
public:
    struct Settings {
        /// Within this time a fetch is answered from what was fetched last.
        std::int64_t MinimumFetchIntervalMilliseconds = 0;
        /// 0 leaves it to the service.
        std::int64_t FetchTimeoutMilliseconds = 0;
    };
    using Defaults = std::vector<std::pair<std::string, std::variant<bool, std::int32_t>>>;

    virtual ~RemoteConfig() = default;

    virtual void Configure(const Settings& /*settings*/) {}
    /// `done` is called on any thread.
    virtual void SetDefaults(const Defaults& /*defaults*/, std::function<void()> /*done*/) {}
    /// `done` hears whether it worked, on any thread.
    virtual void FetchAndActivate(std::function<void(bool succeeded)> /*done*/) {}

    /// The active value of a key. They raise when it cannot be read as such.
    virtual bool Bool(std::string_view /*key*/) { throw PhoneError("no remote parameters"); }
    virtual std::int64_t Integer(std::string_view /*key*/) { throw PhoneError("no remote parameters"); }
    virtual std::string Text(std::string_view /*key*/) { throw PhoneError("no remote parameters"); }

    static RemoteConfig& Machine() {
        static RemoteConfig machine;
        return machine;
    }
};

} // namespace presentation
