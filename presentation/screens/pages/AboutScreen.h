#pragma once

#include <string>

#include "presentation/shell/MenuScreen.h"

namespace presentation {

class PageBlocks;

/// Help, privacy, and the way to a new start.
class AboutScreen final : public MenuPage {
public:
    using MenuPage::MenuPage;

    void Build(Element& content) override;

private:
    void AddHelp(PageBlocks& page, Element& group);
    /// Until the player has followed it, once for each version.
    void AddRating(PageBlocks& page, Element& group);
    void AddFeedback(PageBlocks& page, Element& group);
    void AddPrivacy(PageBlocks& page, Element& group);
    static void AddLink(PageBlocks& page, Element& group, std::string_view name, std::string_view text,
                        const std::string& address, std::string_view symbol);
};

} // namespace presentation
