/*
 * Loads the style sheets in list order and adds each to the given root element.
 */
#include "presentation/widgets/MenuStyles.h"

#include "engine/menu/Element.h"
#include "engine/menu/style/StyleSheet.h"

namespace presentation {

void MenuStyles::AddTo(engine::menu::Element& root) {
    for (const std::string_view sheet : Sheets) root.AddSheet(engine::menu::StyleSheet::Load(sheet));
}

} // namespace presentation
