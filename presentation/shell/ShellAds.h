#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "app/profile/ProfileData.h"
#include "engine/menu/Button.h"

namespace presentation {

class ApplicationShell;
class CourtPreparationScreen;

/// Videos that the player watches for a reward, and the breaks between screens. Unbuilt: no video is ever offered, and
/// every break is over at once.
class ShellAds {
public:
    using Kind = app::RewardClaimKind;
    using Action = std::function<void()>;
    /// Hidden; shown, but no video is ready; ready.
    enum class Offer : std::int32_t { Hidden, Shown, Ready };
    /// A time that the player cannot set.
    struct TrustedTime {
        std::string LocalDay;
        std::int64_t UtcTicks = 0;
    };

    explicit ShellAds(ApplicationShell& shell) : _shell(shell) {}

    // --- For the shell

    void InitializeAds() {}
    /// Every frame between matches.
    void TickAds() {}
    /// At the start of every rebuild.
    void NoteAdVisits() {}
    void NoteAdAbsence(bool /*paused*/) {}
    void AskServerTime(bool /*now*/) {}
    /// The preparation screen may leave.
    bool PreparationExitReady(const CourtPreparationScreen& screen) const;

    // --- For screens

    /// On the way into a match. `next` may run later, or never when the player taps again.
    void AtBreak(const Action& next) { next(); }

    /// There is anybody who shows videos.
    bool HasVideos() const { return false; }
    /// How this visit of the screen shows an offer; the answer stays until the player leaves. `offer` tells one offer
    /// of a kind from the next, `capped` that the day's last one is used up.
    Offer AdShown(Kind /*kind*/, std::string_view /*offer*/, bool /*capped*/, bool /*inSheet*/ = false) {
        return Offer::Hidden;
    }
    /// A video of this kind can be watched now; `bagId` for the kinds that concern a bag.
    bool CanOffer(Kind /*kind*/, std::string_view /*bagId*/ = {}) const { return false; }
    /// Shows it. What it pays is saved first, and then the menus are built anew.
    void Request(Kind /*kind*/, std::string_view /*bagId*/ = {}) {}
    /// The sky-blue key with the play mark.
    engine::menu::Button& AdButton(engine::menu::Element& parent, std::string_view marks, std::string_view title,
                                   std::string_view subtitle, Action action);
    void TrackAdOffered(Kind /*kind*/, std::string_view /*offer*/) {}
    /// Nothing while it is unknown.
    std::optional<TrustedTime> TileNow() const { return std::nullopt; }

private:
    [[maybe_unused]] ApplicationShell& _shell;
};

} // namespace presentation
