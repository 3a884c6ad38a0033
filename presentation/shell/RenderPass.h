#pragma once

#include <exception>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "app/profile/ProfileTypes.h"
#include "engine/scene/Node.h"
#include "presentation/shell/LayoutGuard.h"
#include "presentation/shell/frame/ScrollMemory.h"

namespace presentation {

class ApplicationShell;
class CourtPreparationScreen;
class MatchRunner;
class MenuPage;
struct PageRow;

/// Decides what the menus show, and builds it.
class RenderPass {
public:
    using Element = engine::menu::Element;

    explicit RenderPass(ApplicationShell& shell);
    ~RenderPass();

    /// Calls from within a pass, or from within `Together`, lead to a single pass afterwards.
    void Render();
    void Together(const std::function<void()>& work);
    /// The game could not be started at all.
    void ShowBrokenStart(const std::exception& error);

    /// What stands on the screen now.
    app::AppDestination Destination() const { return _destination; }

private:
    void RunPass();
    /// Changes that the shell itself owes the profile. True when one was saved, and another pass is on its way.
    bool SavesOwnChange();
    void ClearScreen();
    void StageTeam();

    // RenderPassScreens.cpp
    void BuildScreen();
    /// Nothing else can be reached before the save is whole.
    bool BuildTrouble();
    void BuildInMatch();
    void BuildPreparation();
    void BuildPaused();
    void BuildBetweenMatches();
    /// What comes before the menus: first steps, an open bag, a trophy.
    bool BuildFirst();
    void BuildDestination();
    void BuildSheet();
    void BuildPage(const PageRow& row);
    void BuildModal(MenuPage& page);
    void BuildTitled();

    ApplicationShell& _shell;
    ScrollMemory _scrolls;
    LayoutGuard _texts;
    app::AppDestination _destination = app::AppDestination::Home;
    std::string _overlay;
    bool _isRunning = false;
    bool _isAskedAgain = false;

    /// The match that is being built, and the screen that tells so.
    engine::Ref<MatchRunner> _preparing;
    std::shared_ptr<CourtPreparationScreen> _preparation;
};

} // namespace presentation
