#pragma once

#include <string>
#include <string_view>

#include "engine/scene/Node.h"
#include "engine/text/TextMesh.h"
#include "presentation/athletes/SyncFrame.h"

namespace presentation {

/// The word over an athlete's head that says what he is about to do.
class RoleLabel {
public:
    explicit RoleLabel(engine::Node& athlete);

    void Sync(const SyncFrame& frame);
    /// The match display's switch.
    void SetVisible(bool visible);

    bool IsVisible() const { return _text.Owner().IsActive() && _text.IsEnabled(); }
    const std::string& Text() const { return _text.Text; }
    Vec3 Position() const { return _text.Owner().Position(); }
    /// Hidden while another label stands in its place.
    void SetCovered(bool covered) { _text.SetEnabled(!covered); }

private:
    engine::TextMesh& _text;
    bool _shown = true;
    /// The athlete is worth a label in this frame.
    bool _wanted = false;
};

} // namespace presentation
