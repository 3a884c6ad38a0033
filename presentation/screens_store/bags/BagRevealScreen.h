#pragma once

#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// A bag bursts open and shows what was in it.
class BagRevealScreen final : public MenuPage {
public:
    using MenuPage::MenuPage;

    void Build(Element& content) override;
    /// It covers everything else.
    bool IsShown() const { return false; }
    /// Opens a practice bag without a video.
    void OpenPracticeWithoutAd(const std::string& bagId);
};

} // namespace presentation
