#pragma once

#include <array>
#include <string>
#include <string_view>

#include "engine/menu/ScrollView.h"
#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// Everything that is sold, in five sections of one list. The chips above the list lead to them, and follow it.
class StoreScreen final : public MenuPage {
public:
    using MenuPage::MenuPage;

    void OnRebuild() override;
    void Build(Element& content) override;
    void Dress(Staging& staging) const override;
    /// To the store, scrolled to a section or offer: "store-gold", "store-currency", "store-bags", "store-starter".
    void OpenStoreAt(const std::string& focus);

private:
    using ScrollView = engine::menu::ScrollView;

    struct Section {
        std::string_view Name;
        std::string_view ElementName;
        std::string_view Art;
    };
    static const std::array<Section, 5> StoreSections;

    void StoreHeader();
    void StoreStage(Element& content);
    void AddChips(Element& panel);
    void FillSections(ScrollView& list);
    static void StoreFooter(Element& section);

    void JumpToSection(const Section& section, bool isTapped);
    /// Chooses the section that is being read.
    void SpySection();
    void SelectStoreChip();

    const Section* _section = &StoreSections.front();
    /// The list still has to be moved to its section.
    bool _isJumpDue = false;
    /// Seconds since the program started; a tapped chip stays chosen while the list moves.
    double _spyPausedUntil = 0.0;

    // Null while another screen is shown.
    ScrollView* _list = nullptr;
    std::array<Element*, 5> _chips{};
};

} // namespace presentation
