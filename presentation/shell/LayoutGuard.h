#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "base/Subscription.h"
#include "engine/core/Rect.h"
#include "engine/menu/Label.h"
#include "engine/menu/Scheduled.h"

namespace presentation {

/// Makes texts fit that are longer in one language than in another: what is cut, leaves its place or covers another
/// text gets smaller letters, a little at a time. A size that was found is used at once when the same text is built
/// again.
class LayoutGuard {
public:
    using Element = engine::menu::Element;
    using Label = engine::menu::Label;

    enum class Fault : std::uint8_t {
        /// One line, wider than its place.
        ClipWidth,
        /// Several lines, with a word that is wider.
        ClipWord,
        ClipHeight,
        /// Leaves its parent.
        OutsideBox,
        OffScreen,
        /// Two texts.
        Overlap,
        /// Over a small symbol. Never mended by size.
        OverMark,
    };
    struct Finding {
        Fault What;
        Label* Text;
        /// The parent, the other text or the symbol.
        Element* Other = nullptr;
    };

    /// After every rebuild of the screen: at once from memory, and a moment later by looking.
    void Fit(Element& root, Element& screen);

    /// Only what can be seen counts: nothing under a sheet or the tabs, nothing that a list has scrolled away.
    static std::vector<Finding> Inspect(Element& root, Element& screen);
    static std::string Describe(const Finding& finding);
    /// While set, it is told each text that gets smaller letters, and what share of their size is left.
    static inline std::function<void(const Label&, float share)> Watcher;

private:
    struct Sizes {
        float Original;
        float Fitted;
    };

    void Recall(Element& screen) const;
    /// Texts that count have changed already when a frame's schedule runs, but their places have not.
    void SettleOnceLaidOut(Element& root, Element& screen, int pass);
    void Settle(Element& root, Element& screen, int pass);
    bool Mend(const Finding& finding);
    bool Shrink(Label& label, Fault fault, const Element* parent);

    std::map<std::string, Sizes, std::less<>> _sizes;
    engine::menu::Scheduled _next;
    base::Subscription _looking;
};

} // namespace presentation
