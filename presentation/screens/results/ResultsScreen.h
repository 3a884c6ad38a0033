#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "app/profile/AppRouting.h"
#include "app/profile/career/CareerObjectives.h"
#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// How the match ended, what it earned, and the way on.
class ResultsScreen final : public MenuPage {
public:
    using MenuPage::MenuPage;

    void Build(Element& content) override;

    /// The athlete who earned the club the most, from 0; -1 when nobody did.
    static int BestPlayer(const app::MatchResultData& result);
    /// "#2 Ife Okoro", or nothing.
    static std::string Contributor(const app::ProfileData& profile, const app::MatchResultData& result);

private:
    using Crest = std::function<void(Element&)>;

    void AddOutcome(Element& content, const app::ProfileData& profile, const app::CareerFixture* fixture);
    void AddScoreline(Element& outcome, const app::ProfileData& profile);
    void AddScore(Element& line, const app::MatchResultData& result);
    static void AddSide(Element& line, std::string_view name, const Crest& crest, bool hasWon);
    static void AddStars(Element& content, app::CareerStars earned, std::string_view rival, int margin);
    void AddBestPlayer(Element& content, const app::ProfileData& profile);
    static void AddAdvice(Element& content, const app::MatchResultData& result);
    void AddWayOn(Element& dock, const app::ProfileData& profile);
    void GoOn(app::ResultPrimaryAction action, const std::string& lostFixture);
    void PlayNext(const std::string& fixture);
    /// Once for each version of the game, after the second and the fifth career win.
    void AskForReview(const app::ProfileData& profile);
};

} // namespace presentation
