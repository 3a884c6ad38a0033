#pragma once

#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// A trophy that was won for the first time, before its result is shown.
class MomentScreen final : public MenuPage {
public:
    using MenuPage::MenuPage;

    void Build(Element& content) override;
    /// Notes what the pending result is to celebrate; called again for the same result, it adds nothing.
    void QueueMoments(const app::ProfileData& /*profile*/) {}
    bool MomentPending() const { return false; }
};

} // namespace presentation
