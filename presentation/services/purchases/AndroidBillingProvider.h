#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "presentation/services/platform/BillingBridge.h"
#include "presentation/services/purchases/NativePurchaseStore.h"

namespace presentation {

/// Sells through the store of an Android phone. Elsewhere, and where the phone has no store, nothing is for sale.
class AndroidBillingProvider final : public INativePurchaseStore {
public:
    explicit AndroidBillingProvider(const std::vector<std::string>& productIds);

    bool Configured() const override { return _isAndroid; }
    bool SellsGems() const override;
    std::string GemPrice(std::string_view productId) const override;
    void Pump() override;
    void PurchaseGems(std::string_view productId) override;
    void FinishTransaction(std::string_view transactionId) override;
    void Refresh() override;

private:
    /// Unreachable; connected, but it has not answered yet; open.
    enum class StoreState : std::int32_t { Unavailable, Loading, Available };
    struct StoreMessage;

    void Connect(const std::vector<std::string>& productIds);
    /// Nothing happens without a store, or while it does not answer.
    template <typename F>
    void Call(const F& deed);
    void AskAgain();
    void Read(const std::string& text);
    void Take(const StoreMessage& message);

    const bool _isAndroid;
    /// Tells the messages of this connection from those of an earlier one.
    const std::string _generation;
    std::unique_ptr<BillingBridge> _bridge;
    StoreState _state = StoreState::Unavailable;
    std::map<std::string, std::string, std::less<>> _prices;
    /// Seconds since the program started.
    double _nextRefresh = 0.0;
    double _nextRecovery;
};

} // namespace presentation
