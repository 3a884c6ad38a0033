#pragma once

#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// The club's name, crest and team.
class IdentityScreen final : public MenuPage {
public:
    using MenuPage::MenuPage;

    void OnRebuild() override;
    void Build(Element& content) override;
    /// Begins with what the club has, and makes it the open page without building it. `offer` is the one time that the
    /// game asks by itself.
    void OpenIdentity(bool offer);

private:
    void AddHead();
    void AddName(Element& head);
    void AddShields(Element& content);
    void AddEmblems(Element& content);
    void AddPalettes(Element& content);
    /// A row for the choices of one kind.
    static Element& AddChoices(Element& content, std::string_view title);
    void Pick(std::string& part, std::string_view id);
    void SaveClub();
    void Leave();

    // What the player has picked and not saved yet.
    std::string _name;
    std::string _shield;
    std::string _emblem;
    std::string _palette;
    /// Until then the club bears its first crest, which is no choice of parts.
    bool _hasCrest = false;
    bool _womens = false;
    bool _isOffer = false;
    /// The name's field had the focus when the page was built anew.
    bool _isTyping = false;
    /// Where the emblems were scrolled to.
    float _railOffset = 0.0f;
    /// They begin with the chosen one in the middle.
    bool _centresEmblem = true;
};

} // namespace presentation
