#include "presentation/widgets/MenuStyles.h"

#include "engine/menu/Element.h"
#include "engine/menu/style/StyleSheet.h"

namespace presentation {

void MenuStyles::AddTo(engine::menu::Element& root) {
    for (const char* sheet : {"ApplicationStyles", "Styles/Home", "Styles/Pages", "Styles/Career", "Styles/Results",
                              "Styles/Club", "Styles/DressingRoom", "Styles/Store", "Styles/Bags"})
        root.AddSheet(engine::menu::StyleSheet::Load(sheet));
}

} // namespace presentation
