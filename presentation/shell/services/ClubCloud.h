#pragma once

#include <string>
#include <utility>

namespace presentation {

/// A copy of the save outside the device, for whoever gets a new one.
class ClubCloud {
public:
    /// `folder` is where the save lies on the device.
    explicit ClubCloud(std::string folder) : _folder(std::move(folder)) {}

    /// Only where no save is. Raises when the device refuses a good copy: a new club must not take its place.
    void Restore();
    void BackUp() const;

private:
    bool HasSave() const;
    /// Nothing when there is none.
    std::string Fetch();

    std::string _folder;
    /// What lies in the cloud may be a club that could not be fetched.
    bool _isUnknown = false;
};

} // namespace presentation
