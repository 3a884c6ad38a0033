#pragma once

#include <memory>
#include <optional>
#include <string>

#include "base/Subscription.h"
#include "engine/scene/Component.h"

namespace app {
class ProfileRepository;
}

namespace presentation {

class MatchSessionController;

/// Takes the place of the menus until they exist: one quick match follows the other. Whenever the game stands still,
/// a card says why, and a tap anywhere goes on.
class QuickMatchLoop : public engine::Component {
public:
    struct Card {
        std::string Title;
        std::string Text;
        /// What a tap does; empty when nothing helps.
        std::string Action;
    };

    /// With the profile in the user's data folder.
    QuickMatchLoop();
    explicit QuickMatchLoop(std::unique_ptr<app::ProfileRepository> repository);
    ~QuickMatchLoop() override;

    MatchSessionController& Session() const { return *_session; }
    /// Nothing while a match is played.
    const std::optional<Card>& Shown() const { return _card; }

protected:
    void OnCreated() override;
    void OnTick() override;
    void OnGui() override;

private:
    void Refresh();
    std::optional<Card> Describe() const;
    void GoOn();

    std::unique_ptr<app::ProfileRepository> _repository;
    MatchSessionController* _session = nullptr;
    std::optional<Card> _card;
    base::Subscription _following;
};

} // namespace presentation
