#pragma once

#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// The reel that draws a rival and starts the match by itself.
class QuickMatchSheet final : public MenuSheet {
public:
    using MenuSheet::MenuSheet;

    void Build(const std::string& id) override;
    /// Draws a rival and shows how; nothing while it is open.
    void OpenQuickMatch();
    /// `isNew` spins the reel.
    void ShowPreparedQuickMatch(bool isNew);
    /// Neither the reel nor the start that follows it goes on.
    void StopQuickAnimation() {}
};

} // namespace presentation
