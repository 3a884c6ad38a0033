#pragma once

#include <string>
#include <string_view>

#include "base/Event.h"

namespace presentation {

/// The phone's store as the game sees it. Its end ends the connection.
class INativePurchaseStore {
public:
    virtual ~INativePurchaseStore() = default;

    /// There is a store on this platform.
    virtual bool Configured() const = 0;
    /// Purchases can be started now.
    virtual bool SellsGems() const = 0;
    /// As the store writes it; empty while unknown.
    virtual std::string GemPrice(std::string_view productId) const = 0;

    /// Every frame.
    virtual void Pump() = 0;
    virtual void PurchaseGems(std::string_view productId) = 0;
    /// The purchase is credited, and the store may forget it.
    virtual void FinishTransaction(std::string_view transactionId) = 0;
    /// Asks for prices and open purchases anew.
    virtual void Refresh() = 0;

    base::Event<> Changed;
    /// With the transaction and the product: this was paid, and waits to be credited.
    base::Event<const std::string&, const std::string&> GemDelivered;
};

} // namespace presentation
