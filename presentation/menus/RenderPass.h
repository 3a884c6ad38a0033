#pragma once

#include <functional>
#include <memory>
#include <string>

#include "app/profile/ProfileTypes.h"
#include "engine/scene/Node.h"
#include "presentation/menus/ScreenTable.h"
#include "presentation/shell/IRenderPass.h"
#include "presentation/shell/LayoutGuard.h"
#include "presentation/shell/frame/FocusMemory.h"
#include "presentation/shell/frame/ScrollMemory.h"

namespace presentation {

class ApplicationShell;
class CourtPreparationScreen;
class MatchRunner;

/// Shows the screen that is due: trouble first, then what comes before the menus, then the destination with its page or
/// sheet.
class RenderPass final : public IRenderPass {
public:
    using Element = engine::menu::Element;

    explicit RenderPass(ApplicationShell& shell);
    ~RenderPass() override;
    /// For the shell, which does not know this class.
    static std::unique_ptr<IRenderPass> Make(ApplicationShell& shell) { return std::make_unique<RenderPass>(shell); }

    void MakeScreens() override { ScreenTable::MakeAll(_shell); }
    void Render() override;
    void Together(const std::function<void()>& work) override;
    void ShowBrokenStart(const std::exception& error) override;
    void AskForClub(const ClubCloud::TwoClubs& clubs, std::function<void(ClubCloud::Place)> answer) override;

    bool HoldsPlayer() const override;
    app::AppDestination Destination() const override { return _destination; }

private:
    void RunPass();
    /// Tells a visit of a screen from the next; each bag that is opened has offers of its own.
    std::string ScreenVisit() const;
    /// Changes that the shell itself owes the profile.
    void BringClubUpToDate();
    void ClearScreen();
    /// Tells the screen that stands from all others.
    std::string ScreenName() const;
    void StageTeam();
    void FinishScreen();

    // RenderPassScreens.cpp
    void BuildBeforeClub();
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
    FocusMemory _focus;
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
