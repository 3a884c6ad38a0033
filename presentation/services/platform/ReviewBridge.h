#pragma once

#include <string>

#include "base/Replaceable.h"
#include "presentation/services/platform/PhoneError.h"

namespace presentation {

/// The store's card for a rating, as the class "com.velbrix.brimvale.billing.BrimvalePlayReview" on the Android side
/// offers it. This one does not exist.
class ReviewBridge : public base::Replaceable<ReviewBridge> {
public:
    virtual ~ReviewBridge() = default;

    virtual void Request() { throw PhoneError("no review card on this device"); }
    /// Empty until the player is done with the card; then "done", or why it ended otherwise.
    virtual std::string Poll() { throw PhoneError("no review card on this device"); }

    static ReviewBridge& Machine() {
        static ReviewBridge machine;
        return machine;
    }
};

} // namespace presentation
