#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "base/Replaceable.h"
#include "presentation/services/platform/PhoneError.h"

namespace presentation {

/// The phone's store, as its own class "com.velbrix.brimvale.billing.BrimvalePlayBilling" on the Android side offers
/// it. It keeps a paid purchase open until it is told to finish it, and delivers it again after `Recover` and
/// `Refresh`. Its end is the end of the connection. All calls may raise `PhoneError`.
class BillingBridge {
public:
    virtual ~BillingBridge() = default;

    virtual void Recover() = 0;
    virtual void Refresh() = 0;
    /// The next message as a JSON text (`StoreMessage`); empty when none is waiting.
    virtual std::string Poll() = 0;
    virtual void Purchase(std::string_view productId) = 0;
    virtual void Finish(std::string_view transactionId) = 0;
};

/// Makes the bridge. This one cannot.
class BillingBridges : public base::Replaceable<BillingBridges> {
public:
    virtual ~BillingBridges() = default;

    /// Every message of the bridge carries `generation`. `productIds` are joined with ",".
    virtual std::unique_ptr<BillingBridge> Connect(std::string_view /*generation*/, std::string_view /*productIds*/) {
        throw PhoneError("no store on this device");
    }

    static BillingBridges& Machine() {
        static BillingBridges machine;
        return machine;
    }
};

} // namespace presentation
