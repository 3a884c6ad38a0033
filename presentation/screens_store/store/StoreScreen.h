#pragma once

#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// Everything that is sold, in five sections of one list.
class StoreScreen final : public MenuPage {
public:
    using MenuPage::MenuPage;

    void Build(Element& content) override;
    void Dress(Staging& staging) const override;
    /// To the store, scrolled to a section or offer: "store-gold", "store-currency", "store-bags", "store-starter".
    void OpenStoreAt(const std::string& focus);
};

} // namespace presentation
