#pragma once

#include <memory>
#include <optional>
#include <string>

#include "app/profile/ProfileData.h"
#include "presentation/screens/bags/BagReveal.h"
#include "presentation/shell/MenuScreen.h"

namespace presentation {

class GoldFlight;

/// A bag bursts open and shows what was in it. By then all of it is saved: this only tells.
class BagRevealScreen final : public MenuPage {
public:
    using MenuPage::MenuPage;

    void Build(Element& content) override;
    /// It covers everything else.
    bool IsShown() const { return _reveal.has_value(); }

    /// A ready bag of the rack; a practice bag shows its sheet instead.
    void OpenBag(const std::string& bagId);
    /// Opens a practice bag without a video.
    void OpenPracticeWithoutAd(const std::string& bagId);
    /// Opens it after one, which pays gems on top.
    void WatchToOpenPractice(const std::string& bagId);
    /// Shows a bag that has been opened and saved, wherever it came from; `before` is the profile without it. What was
    /// bought as a bundle goes by the bundle's name, and all of its gold counts as one.
    void ShowOpened(const app::ProfileData& before, const app::BagData& bag, const std::string& bundle = {});

private:
    /// Opens a held bag by this rule, and shows it.
    void Open(const std::string& bagId, bool (*rule)(app::ProfileData&, const std::string&));

    void BuildClosed(Element& content);
    void Shake(Element& element);

    // Times are in milliseconds after the bag has burst.
    void BuildOpen(Element& content);
    /// Returns the open bag.
    Element& AddBurst(Element& table, bool isMoving);
    /// Surplus copies turn into gold if there is a `flight`.
    void AddFan(Element& table, double cardsAt, const GoldFlight* flight, bool isMoving);
    void AddActions(Element& content, double doneAt);
    void OfferDouble(Element& actions);
    /// A video has paid the bag's gold once more.
    void NoteDoubledGold(const app::ProfileData& profile);
    /// Leads to the club, and there to this card if there is one.
    void RevealCards(const std::string& cardId);

    std::optional<BagReveal> _reveal;
    bool _isOpened = false;
    bool _isSkipped = false;
    /// When the open bag was first shown, in seconds since the program started.
    std::optional<double> _startedAt;
    /// Gold that a video may still double.
    std::int32_t _doubles = 0;
};

} // namespace presentation
