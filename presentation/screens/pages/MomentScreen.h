#pragma once

#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// A trophy that was won for the first time, before its result is shown.
class MomentScreen final : public MenuPage {
public:
    using MenuPage::MenuPage;

    void Build(Element& content) override;
    /// Notes what the pending result is to celebrate; called again for the same result, it adds nothing.
    void QueueMoments(const app::ProfileData& profile);
    bool MomentPending() const { return _shown < _moments.size(); }

private:
    struct Moment {
        std::string Title;
        std::string Line;
        std::string Symbol;
        engine::Color Ink;
    };

    std::vector<Moment> _moments;
    std::size_t _shown = 0;
    /// The match and the language that they were made for.
    std::string _madeFor;
};

} // namespace presentation
