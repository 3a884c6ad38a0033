#pragma once

#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// What a video or a doubled gift has just paid.
class VideoPaidSheet final : public MenuSheet {
public:
    using MenuSheet::MenuSheet;

    void Build(const std::string& id) override;
};

} // namespace presentation
