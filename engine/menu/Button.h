#pragma once

#include "engine/menu/Label.h"

namespace engine::menu {

/// `button` in a sheet; it centres its children and its own text. Of buttons within each other the innermost fires.
/// Enter and Space click the one that has the focus.
class Button : public Label {
public:
    /// `action` is its first listener for `EventKind::Click`.
    explicit Button(std::string_view text = {}, std::function<void()> action = {});

protected:
    void Handle(Event& event) override;
};

} // namespace engine::menu
