#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace app {
struct ProfileData;
}

namespace presentation {

/// A copy of the save outside the device, for whoever gets a new one or plays on several.
class ClubCloud {
public:
    enum class Place : std::uint8_t { Device, Cloud };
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
    /// Where neither came of the other, both are handed back as they are, at every start until `GoOnWith`. After that
    /// no later state of the other club is asked about.
    /// Raises when a device without a club refuses a good copy: a new club must not take its place.
    std::optional<TwoClubs> Restore() const;
    /// The other club stays on the device, for whoever wants to rescue it. When the player has played on elsewhere
    /// while he was asked, nothing happens, and he must be asked about what is handed back.
    std::optional<TwoClubs> GoOnWith(Place place, const TwoClubs& clubs) const;
    /// While the club is open: a start would open a later state of it now, or ask. Then the open one must go.
    bool HasNews() const;
    /// Only in place of a copy from which the club came, or which lies on the device, too.
    void BackUp() const;

    /// What the player's club has is kept in the cloud, too.
    static bool IsAvailable();

private:
    /// The one that the game would go on with.
    std::optional<Club> Begun() const;
    /// Whether the one is a later state of the other, and lacks nothing of it. The other stays on the device unless
    /// that is certain.
    bool ComesOf(const Club& later, const Club& earlier) const;
    /// The player did not go on with an earlier state of the one in the cloud.
    bool IsRefused(const Club& there, const Club& here) const;
    /// It stays on the device, in place of its earlier states.
    void Refuse(const Club& club) const;
    std::vector<Club> Refused() const;
    /// What this one came of is no longer needed beside it.
    void DropEarlier(const Club& club) const;
    bool IsAside(std::string_view club) const;
    void PutAside(std::string_view club) const;
    std::optional<std::string> TryReadSave() const;
    /// In place of the save. That stays on the device unless it is `known`.
    void Take(std::string_view copy, std::string_view known) const;
    /// The file is whole, or as it was.
    void Write(std::string_view club, const std::string& name) const;

    std::string _folder;
};

} // namespace presentation
