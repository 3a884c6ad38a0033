#pragma once

#include <string>

namespace presentation {

/// Asks an Android player to rate the game, on the store's own card.
class PlayReviewProvider {
public:
    static bool Available();
    static void Request();
    /// Empty until the card is gone; then "done", or why it ended otherwise.
    static std::string Poll();
};

} // namespace presentation
