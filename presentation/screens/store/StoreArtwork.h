#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "app/catalogues/KitDefinition.h"
#include "app/catalogues/ShoeDefinition.h"
#include "engine/menu/ScrollView.h"
#include "presentation/shell/MenuScreen.h"
#include "presentation/widgets/AppArt.h"

namespace presentation {

/// Pictures of what is sold. A long list loads only those in view, a few at a time; elsewhere they are there at once.
class StoreArtwork final : public MenuScreen {
public:
    using MenuScreen::MenuScreen;

    /// As `parent.Add<AppArt>(...)`.
    AppArt& Add(Element& parent, std::string_view marks, std::string_view symbol,
                const engine::Color& ink = engine::Color::White, const KitInks& kit = {});
    AppArt& AddKit(Element& parent, std::string_view marks, const app::KitDefinition& kit);
    /// The kit that it is worn with may colour its stripe.
    AppArt& AddShoe(Element& parent, std::string_view marks, const app::ShoeDefinition& shoe,
                    const app::KitDefinition& kit);
    /// Outside a list: at first drawn, and painted once its picture has come.
    AppArt& AddSoon(Element& parent, std::string_view symbol);
    /// A picture from "UiArt/" as the element's ground; the first of the two that exists.
    void PaintGround(Element& element, const std::string& symbol, const std::string& fallback = {});

    /// Whatever `build` adds to the list gets its pictures when it comes into view.
    void Fill(engine::menu::ScrollView& list, const std::function<void()>& build);

private:
    /// A picture that is still to come.
    struct Painting {
        std::shared_ptr<Element> Target;
        std::string Symbol;
        std::string Fallback;
        std::function<void(const AppArt::Picture&)> Assign;
    };
    using Queue = std::vector<Painting>;

    void PaintSoon(Painting painting);
    /// False when nothing in view waits any more.
    static bool PaintVisible(Queue& queue);
    static bool IsInView(const Element& element);

    /// The pictures of the list that is being filled.
    std::shared_ptr<Queue> _queue;
};

} // namespace presentation
