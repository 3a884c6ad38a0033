/*
 * Sets up a whole match with a presenter for each athlete of both teams, so that tests can look at
 * the drawn bodies. Frame advances the match, brings the presenters up to its clock and reports
 * back whether all of them are ready. Sync does only the drawing, which lets a test draw the same
 * moment again or hold it. The helpers before it find a joint or the root in either kind of body,
 * the imported one or the built figure.
 */
#pragma once

#include <algorithm>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Log.h"
#include "engine/scene/Scene.h"
#include "presentation/athletes/AthletePresenter.h"
#include "presentation/athletes/figure/AthleteSkeleton.h"
#include "presentation/imported_athlete/ImportedAthleteAdapter.h"
#include "tests/presentation/athletes/TestMatch.h"
#include "tools/harness/Headless.h"

namespace presentation {

/// A joint of whichever body is drawn.
struct DrawnJoint {
    // Names the same joint twice: as an index into the figure's bones and as a bone of the
    // imported model. Both have to be given, since the body drawn decides which one is used.
    std::size_t InFigure;
    engine::HumanBone InModel;

    const engine::Node& Of(const AthletePresenter& athlete) const {
        return athlete.Body() ? *athlete.Bone(InModel) : *athlete.Skeleton()->Bones()[InFigure];
    }
};

/// Stands where the body stands, and faces where it faces.
inline const engine::Node& RigOf(const AthletePresenter& athlete) {
    if (athlete.Body()) return athlete.Body()->Body().Root;
    return *athlete.Skeleton()->Renderer().Owner().Parent()->Parent();
}

/// A match with all its athletes drawn, run as the match runner runs it.
struct TestCourt {
    Headless Window;
    std::unique_ptr<gameplay::MatchSimulation> Match;
    std::vector<AthletePresenter*> Athletes;
    std::vector<std::string> Warnings;

    explicit TestCourt(std::uint64_t seed = 5, bool modelled = false)
        : Match(std::make_unique<gameplay::MatchSimulation>(TestMatch(seed))), _court(engine::Node::Create("Court")) {
        Match->RequireCourtPresentation(true);
        AthletePresenter::Looks looks;
        if (modelled) looks.Library = ImportedAthleteLibrary::LoadWithGestures();
        for (const auto side : {gameplay::TeamSide::Near, gameplay::TeamSide::Far})
            for (const gameplay::Athlete& athlete : Match->Team(side).Athletes())
                Athletes.push_back(&AthletePresenter::Create(_court, Match->Team(side), athlete, Match.get(), looks));
        // Subscribes after the athletes have been created, so lines written while they are built
        // are not collected.
        _listening = engine::Log::Written().Add([this](const engine::LogLine& line) { Warnings.push_back(line.Text); });
    }
    ~TestCourt() {
        // Listening ends first, so nothing written while the scene is emptied reaches Warnings.
        // The match is a member and outlives the presenters, which hold a pointer to it.
        _listening.End();
        engine::Scene::Clear();
    }

    AthletePresenter& Of(gameplay::AthleteId id, gameplay::TeamSide side) {
        // The athlete has to be part of this match, because the result of the search is
        // dereferenced directly.
        return **std::ranges::find_if(Athletes, [&](const auto* a) { return a->Id() == id && a->Team() == side; });
    }

    void Sync(float held = 0.0f) {
        const gameplay::GameplayClock& clock = Match->Clock();
        for (AthletePresenter* athlete : Athletes)
            athlete->Sync(clock.PresentationTime(), false, clock.IsPaused(), clock.StepAlpha(),
                          clock.PresentationLag() + held, held);
        // Labels and team interactions compare athletes with each other, so they wait until each
        // one has been synced to this moment.
        AthletePresenter::ResolveLabelOverlaps(Athletes);
        AthletePresenter::ResolveTeamInteractions(Athletes);
    }

    void Frame(float seconds) {
        Match->Advance(seconds);
        Sync();
        const bool ready = std::ranges::all_of(Athletes, [](const auto* a) { return a->CourtPresentationReady(); });
        // The revision is read after the advance, so the answer belongs to the court that has just
        // been drawn. One athlete who is not ready is enough for a no.
        Match->ReportCourtPresentationReady(Match->CourtReadinessRevision(), ready);
    }

private:
    engine::Node& _court;
    base::Subscription _listening;
};

} // namespace presentation
