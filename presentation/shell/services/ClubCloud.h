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

/// A copy of the save outside the device, for whoever gets a new one.
class ClubCloud {
public:
    enum class Place : std::uint8_t { Device, Cloud };
    struct Club {
        std::string File;
        /// Null for a club from a newer game, which alone can read it.
        std::shared_ptr<const app::ProfileData> State;
    };
    /// The game can go on with one of them only, and no rule can know which one the player means.
    struct TwoClubs {
        Club Here, There;
    };

    /// `folder` is where the save lies on the device.
    explicit ClubCloud(std::string folder) : _folder(std::move(folder)) {}

    /// Fetches the club for a device that has none. If that fails, a new club begins there and leaves the copy alone;
    /// every later start tries again. When there are two by then, they are handed back as they are, at every start
    /// until `GoOnWith`; neither may be opened before.
    /// Raises when a device without a club refuses a good copy, or the note that there may be one: a new club must not
    /// take its place.
    std::optional<TwoClubs> Restore() const;
    /// The other club stays on the device, for whoever wants to rescue it. Nothing happens when the player has played
    /// on elsewhere while he was asked. `Restore` follows, and hands back what he must be asked then.
    void GoOnWith(Place place, const TwoClubs& clubs) const;
    void BackUp() const;

    /// What the player's club has is kept in the cloud, too.
    static bool IsAvailable();

private:
    /// The one that the game would go on with.
    std::optional<Club> Begun() const;
    /// Empty when there is none; nothing when that cannot be told.
    static std::optional<std::string> Fetch();
    void PutAside(std::string_view club) const;
    /// In place of the save.
    void Take(std::string_view copy) const;
    /// The file is whole, or as it was.
    void Write(std::string_view club, const std::string& name) const;
    /// Not while another club of the player's may lie there.
    bool MayBackUp() const;

    std::string _folder;
};

} // namespace presentation
