#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "app/economy/StoreService.h"
#include "app/profile/ProfileData.h"
#include "base/Event.h"

namespace presentation {

/// Hears that a purchase is in the profile, so that the store may forget it.
class IGemPurchaseProvider {
public:
    virtual ~IGemPurchaseProvider() = default;

    virtual void Finish(std::string_view transactionId) = 0;
};

/// Credits what was paid for, exactly once: the store keeps a purchase open until the profile with it is on the disk,
/// and the profile remembers which purchases it holds.
class GemPurchaseController {
public:
    using Mutation = std::function<void(app::ProfileData&)>;
    using Read = std::function<std::shared_ptr<const app::ProfileData>()>;
    /// The continuation runs once the change is on the disk: at once, later, or never.
    using Save = std::function<void(const Mutation&, std::function<void()> then)>;
    /// Today where the player is.
    using Day = std::function<std::string()>;

    GemPurchaseController(Read read, Save save, IGemPurchaseProvider& provider, Day day);

    /// The store says that this was paid. It does so again until it hears that the purchase is finished.
    void Deliver(const std::string& transactionId, const std::string& productId);

    /// With the product: this build does not sell it. The purchase stays open.
    base::Event<const std::string&> UndeliverableProduct;
    /// With the product, once for each purchase.
    base::Event<const std::string&> Credited;

private:
    bool IsCredited(const std::string& transactionId) const;

    const Read _read;
    const Save _save;
    IGemPurchaseProvider& _provider;
    const Day _day;
    app::StoreService _store;
};

} // namespace presentation
