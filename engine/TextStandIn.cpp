// Until the text service and the immediate GUI are written, texts take no room and the GUI draws nothing. Delete this
// file with the first of their sources.

#include "engine/Font.h"
#include "engine/Gui.h"
#include "engine/Material.h"
#include "engine/TextService.h"

namespace engine {

struct Font::Face {};

Font::~Font() = default;

const std::shared_ptr<Font>& Font::Default() {
    static const std::shared_ptr<Font> none;
    return none;
}

const std::shared_ptr<engine::Material>& Font::Material() const {
    static const std::shared_ptr<engine::Material> none;
    return none;
}

std::shared_ptr<const TextLayout> TextService::Lay(std::string_view, const TextStyle&, Vec2) {
    static const auto nothing = std::make_shared<const TextLayout>();
    return nothing;
}

Vec2 TextService::Measure(std::string_view, const TextStyle&, float) { return {}; }

void Gui::RunPasses(Canvas&) {}
void Gui::Label(const Rect&, std::string_view, const GuiStyle&) {}
bool Gui::Button(const Rect&, std::string_view, const GuiStyle&) { return false; }

const GuiStyle& Gui::LabelStyle() {
    static const GuiStyle style;
    return style;
}

const GuiStyle& Gui::ButtonStyle() { return LabelStyle(); }

} // namespace engine
