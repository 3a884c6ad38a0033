/*
 * Fills the store interface without selling: purchases, refreshes and finished transactions are
 * ignored, and neither Changed nor GemDelivered is raised here, so a caller must not wait for an
 * answer.
 */
#pragma once

#include <string>
#include <string_view>

#include "engine/platform/Platform.h"
#include "presentation/services/purchases/NativePurchaseStore.h"

namespace presentation {

/// Holds the place of a store everywhere but on Android: nothing is for sale.
class IosPurchaseProvider final : public INativePurchaseStore {
public:
    // Tells only that the device is an iPhone; whether a purchase can start is for SellsGems to
    // say.
    bool Configured() const override { return IsIphone(); }
    bool SellsGems() const override { return false; }
    std::string GemPrice(std::string_view) const override { return {}; }
    void Pump() override {}
    void PurchaseGems(std::string_view) override {}
    void FinishTransaction(std::string_view) override {}
    void Refresh() override {}

    static bool ReviewAvailable() { return IsIphone(); }
    static void RequestReview() {}

private:
    static bool IsIphone() { return engine::Platform::Current().Device == engine::Platform::Kind::Iphone; }
};

} // namespace presentation
