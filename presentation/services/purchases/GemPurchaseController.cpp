/*
 * Turns a store's report of a paid purchase into an entry in the profile's gem ledger, and then
 * lets the store close it. Deliver saves the credit first and calls Finish only when the ledger,
 * read anew, holds the transaction.
 */
#include "presentation/services/purchases/GemPurchaseController.h"

#include <algorithm>
#include <utility>

#include "app/economy/StoreCatalog.h"
#include "base/Text.h"

namespace presentation {
namespace {

bool IsSold(const std::string& productId) {
    using app::StoreCatalog;
    return StoreCatalog::FindPack(productId) || StoreCatalog::FindGoldPack(productId) ||
           productId == StoreCatalog::Starter().ProductId;
}

} // namespace

GemPurchaseController::GemPurchaseController(Read read, Save save, IGemPurchaseProvider& provider, Day day)
    : _read(std::move(read)), _save(std::move(save)), _provider(provider), _day(std::move(day)) {}

void GemPurchaseController::Deliver(const std::string& transactionId, const std::string& productId) {
    if (base::Trim(transactionId).empty()) return;
    if (!IsSold(productId)) return UndeliverableProduct.Raise(productId);

    // A purchase already in the ledger is reported again when the store has not closed it, so only
    // Finish is repeated, without a second credit or event.
    if (IsCredited(transactionId)) return _provider.Finish(transactionId);
    _save([&](app::ProfileData& profile) { _store.CreditGemPurchase(profile, transactionId, productId, _day()); },
          [this, transactionId, productId] {
              // The purchase stays open unless the saved profile really holds it.
              if (!IsCredited(transactionId)) return;
              _provider.Finish(transactionId);
              Credited.Raise(productId);
          });
}

bool GemPurchaseController::IsCredited(const std::string& transactionId) const {
    const auto profile = _read();
    return std::ranges::count(profile->GemLedger, transactionId, &app::GemPurchaseData::TransactionId) > 0;
}

} // namespace presentation
