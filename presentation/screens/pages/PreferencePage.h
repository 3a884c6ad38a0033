#pragma once

#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// Timing, controls and camera: a page for each, named by the open overlay. It makes its own header.
class PreferencePage final : public MenuPage {
public:
    using MenuPage::MenuPage;

    void Build(Element& content) override;

private:
    void AddLevels(Element& list);
    void AddControls(Element& list);
    void AddCameras(Element& list);
};

} // namespace presentation
