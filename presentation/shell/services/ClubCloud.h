#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

namespace app {
struct ProfileData;
}

namespace presentation {

/// A copy of the save outside the device, for whoever gets a new one or plays on several.
class ClubCloud {
public:
    /// Where the club lies with which the player goes on. Alone on its device, it has no cloud any more.
    enum class Place : std::uint8_t { Device, Cloud, DeviceAlone };
    struct Club {
        std::string File;
        /// Null for a club from a newer game, which alone can read it.
        std::shared_ptr<const app::ProfileData> State;
    };
    /// The player has gone on with both of them, and no rule can know which one he means.
    struct TwoClubs {
        Club Here, There;
    };

    /// `folder` is where the save lies on the device.
    explicit ClubCloud(std::string folder) : _folder(std::move(folder)) {}

    /// Before the club is opened: takes the one in the cloud where the device has none, or only an earlier state of it.
    /// Where neither came of the other, both are handed back as they are, at every start until `GoOnWith`.
    /// Raises when a device without a club refuses a good copy: a new club must not take its place.
    std::optional<TwoClubs> Restore() const;
    /// The other club stays on the device, for whoever wants to rescue it; what was bought for it goes with the player.
    /// When he has played on elsewhere while he was asked, nothing happens, and he must be asked about what is handed
    /// back.
    std::optional<TwoClubs> GoOnWith(Place place, const TwoClubs& clubs) const;
    /// While the club is open: a start would open a later state of it now, or ask. Then the open one must go.
    bool HasNews() const;
    /// Only in place of a copy from which the club came, or which lies on the device, too.
    void BackUp() const;

    /// What the player's club has is kept in the cloud, too.
    static bool IsAvailable();

private:
    bool IsThere() const;
    /// Empty when there is none, or nobody can tell.
    std::string TryFetch() const;
    /// The one that the game would go on with. Empty when that is an earlier state, since the device fails to read the
    /// save: then nothing can be said of the two.
    std::optional<Club> Begun() const;
    /// Whether the one is a later state of the other, and lacks nothing of it. The other stays on the device unless
    /// that is certain.
    bool ComesOf(const Club& later, const Club& earlier) const;
    /// It stays on the device, in place of its earlier states there.
    void Leave(const Club& club) const;
    bool IsAside(std::string_view club) const;
    void PutAside(std::string_view club) const;
    std::optional<std::string> TryReadSave() const;
    void Take(std::string_view copy, std::string_view known) const;
    /// The save stays on the device unless it is `known`.
    void ReplaceSave(std::string_view club, std::string_view known) const;
    /// The file is whole, or as it was.
    void Write(std::string_view club, const std::string& name) const;

    std::string _folder;
};

} // namespace presentation
