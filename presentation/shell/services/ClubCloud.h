#pragma once

#include <optional>
#include <string>
#include <utility>

namespace presentation {

/// A copy of the save outside the device, for whoever gets a new one.
class ClubCloud {
public:
    /// `folder` is where the save lies on the device.
    explicit ClubCloud(std::string folder) : _folder(std::move(folder)) {}

    /// Fetches the club for a device that has none. If that fails, a new club begins there and leaves the copy alone;
    /// every later start tries again. Then one of the two stays: that for which money was spent, or else that which was
    /// saved more often.
    /// Raises when a device without a club refuses a good copy, or the note that there may be one: a new club must not
    /// take its place.
    void Restore();
    void BackUp() const;

    /// The device keeps such copies now.
    static bool IsAvailable();

private:
    struct Club;

    /// The one that the game would go on with.
    std::optional<Club> Begun() const;
    /// Empty when there is none; nothing when that cannot be told.
    static std::optional<std::string> Fetch();
    /// Chooses one and puts the other aside. False while only a newer game could compare them.
    bool Settle(const std::string& copy, const std::optional<Club>& begun) const;

    std::string _folder;
    /// In the cloud may lie a club that could not be fetched.
    bool _isUnknown = false;
};

} // namespace presentation
