#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <typeindex>
#include <utility>
#include <vector>

#include "app/profile/ProfileData.h"
#include "base/Subscription.h"
#include "engine/scene/Component.h"
#include "engine/scene/Node.h"
#include "presentation/match/session/MatchSessionController.h"
#include "presentation/shell/Fitting.h"
#include "presentation/shell/MenuScreen.h"
#include "presentation/shell/ShellNavigation.h"
#include "presentation/shell/services/ShellAds.h"

namespace presentation {

class AppBackdrop;
class ApplicationServices;
class IApplicationServices;
class IRenderPass;
class ShellFrame;
class ShellSound;
class StartupLoader;
class TrainingDirector;
class WarmUpDirector;

/// The menus around the matches, for the life of the app. It starts the game, holds what all screens share, and builds
/// the one that is due anew after every change; the screens themselves are classes of their own, listed in
/// menus/ScreenTable.cpp. While a match runs it steps aside.
class ApplicationShell final : public engine::Component {
public:
    using Continuation = std::function<void()>;
    using Mutation = MatchSessionController::Mutation;
    /// Changes the profile, or refuses with false and leaves it alone.
    using Rule = std::function<bool(app::ProfileData&)>;

    enum class Backdrop : std::uint8_t { Gym, None };

    /// Makes what builds the screens: `RenderPass::Make`.
    using PassMaker = std::unique_ptr<IRenderPass> (&)(ApplicationShell&);

    /// Many tests of screens do without the gym.
    explicit ApplicationShell(PassMaker makePass, Backdrop backdrop = Backdrop::Gym);
    ~ApplicationShell() override;

    /// Begins with this profile, in place of the user's own. Once only; raises `InvalidOperationError` the second time.
    void Initialize(std::unique_ptr<app::ProfileRepository> repository);
    bool IsInitialized() const { return _isOpen; }
    /// It started by itself, as players meet it: with first steps, reminders and the loading screen.
    bool IsProduction() const { return _isProduction; }

    /// The first choices of a new player are still to be made.
    bool FirstRunPending() const;
    /// The loading screen still covers the menus.
    bool IsLoading() const { return _loader != nullptr; }

    /// A match that was started without the session has the screen.
    bool HasForeignMatch() const;

    /// Starts a newcomer's warm-up if it is still to come; false when it is not.
    bool OpenTraining();
    /// It begins by itself as soon as the loading screen is gone.
    bool AwaitsTraining() const { return _opensTraining && FreshTraining(*Profile()); }
    /// He has neither played nor skipped anything yet.
    static bool FreshTraining(const app::ProfileData& profile);
    /// Where the club is saved.
    static std::string ProfileDirectory();

    // --- What screens read

    MatchSessionController& Session() const { return *_session; }
    /// As it is on disk, with what waits for the next save. The same object until the next change, so hold it for as
    /// long as you read it.
    std::shared_ptr<const app::ProfileData> Profile() const { return _session->Repository()->Snapshot(); }
    TrainingDirector& Training() const { return *_training; }
    WarmUpDirector& WarmUp() const { return *_warmUp; }
    IApplicationServices& Services() const;
    ShellAds& Ads() { return _ads; }
    /// Null in tests that do without.
    AppBackdrop* Gym() const { return _backdrop; }
    ShellFrame& Frame() const { return *_frame; }
    ShellBlocks& Blocks() const { return *_blocks; }
    ShellSound& Sound() const { return *_sound; }
    /// 100 ns intervals, for everything that takes time.
    static std::int64_t UtcNow();
    /// "yyyy-MM-dd" where the player is, for everything that is counted by the day.
    static std::string LocalDay();

    /// The one screen, sheet or part of that type; made when it is first asked for.
    template <typename T>
    T& Of() {
        for (const auto& [type, screen] : _screens)
            if (type == typeid(T)) return static_cast<T&>(*screen);
        auto made = std::make_unique<T>(*this);
        T& screen = *made;
        _screens.emplace_back(typeid(T), std::move(made));
        return screen;
    }

    // --- What screens share

    ShellNavigation Navigation;
    presentation::Fitting Fitting;
    /// How the last match ended, for as long as the team shows it.
    std::optional<bool> LastResultWon;

    // --- Going places (ApplicationShellNavigation.cpp). Each builds the screen once.

    /// Builds what is shown anew. Asked for while a screen is being built, it happens once more afterwards.
    void Render();
    /// Tells all screens that their elements go.
    void BeforeRebuild();
    /// Several changes at once: however often `work` asks, the screen is built a single time when it ends.
    void Together(const Continuation& work);
    /// To a destination's screen, with a page or sheet over it if one is named. The session may refuse or decide
    /// otherwise: a result that was not seen yet comes first.
    void GoTo(app::AppDestination destination, const std::string& overlay = {});
    /// A page by its name in ScreenTable.cpp; empty closes what is open.
    void OpenOverlay(const std::string& page);
    void OpenSheet(std::string_view kind, std::string_view id = {});
    /// Back to where the first of the open sheets came from.
    void CloseSheet();
    void Back();
    /// From a page of the settings, in a paused match too.
    void BackToSettings();

    // --- Saving (ApplicationShellSaving.cpp)
    //
    // Everything that changes the profile goes through here, one tap at a time: no other tap counts before the next
    // frame. `then` runs once the change is on disk: at once, after a retry minutes later, or never. So it holds values
    // only, never elements. Without one, the screen is built anew.

    /// False when it was refused, or is not on disk yet.
    bool Save(const Mutation& change, Continuation then = {});
    /// A refusal shows the text of the key `refusal`.
    bool Save(const Rule& rule, std::string_view refusal, Continuation then = {});
    /// For a change that no tap asked for, known by `what`. Once refused, it is not tried again until the profile or
    /// the day changes: a screen that saves whenever it is built would else never stand still.
    bool SaveUnasked(const std::string& what, const Mutation& change, Continuation then = {});
    /// The same for what the next look at the club would do anew anyway. It waits in memory for the next save, and
    /// builds no screen.
    bool RememberUnasked(const std::string& what, const Mutation& change);
    /// Whether the game may remind the player; only a phone asks.
    void AskForNotificationsOnce() const;

    /// In the player's language, or the phone's when empty.
    void ApplyLanguage(const std::string& pick);

protected:
    void OnCreated() override;
    void OnStarted() override;
    void OnTick() override;
    void OnPaused(bool paused) override;
    void OnFocus(bool focused) override;
    void OnDestroyed() override;

private:
    /// When a change was refused: after so many commits, on that day.
    using Attempt = std::pair<std::int32_t, std::string>;
    /// Of the match's pictures and sounds, while the loading screen leaves.
    static constexpr int LoadsInFlight = 3;

    // ApplicationShellBoot.cpp
    engine::Routine Boot();
    void OpenProfile();
    void AddServices();
    void FollowSessionEvents();
    void ShowLoader();

    /// A club could be opened, and is.
    bool HasClub() const;
    /// What a start does, for whom the game has stayed open while he played elsewhere, or could not open his club.
    void LookIntoCloud();
    /// Nothing is under way that would be lost.
    bool CanBeginAnew() const;

    bool TryUnasked(const std::string& what, const std::function<bool()>& attempt);

    void FollowSession();
    void TickMenus();
    /// For a foreign match.
    void StepAside();
    void StartTrainingWhenDue();

    PassMaker _makePass;
    const Backdrop _wanted;
    /// Everything is there, and screens can be built.
    bool _isOpen = false;
    bool _isProduction = false;
    /// The first warm-up begins by itself once the loading screen is gone.
    bool _opensTraining = false;
    bool _isAside = false;
    /// The game has come back to the front, and has not looked into the cloud since.
    bool _wasAway = false;
    /// Another shell takes this one's place.
    bool _beginsAnew = false;

    std::unique_ptr<ShellFrame> _frame;
    std::unique_ptr<ShellBlocks> _blocks;
    std::unique_ptr<ShellSound> _sound;
    std::unique_ptr<IRenderPass> _pass;
    ShellAds _ads{*this};
    AppBackdrop* _backdrop = nullptr;
    std::shared_ptr<StartupLoader> _loader;

    MatchSessionController* _session = nullptr;
    WarmUpDirector* _warmUp = nullptr;
    TrainingDirector* _training = nullptr;
    ApplicationServices* _services = nullptr;
    std::vector<std::pair<std::type_index, std::unique_ptr<MenuScreen>>> _screens;
    std::map<std::string, Attempt, std::less<>> _refused;
    std::vector<base::Subscription> _following;
};

} // namespace presentation
