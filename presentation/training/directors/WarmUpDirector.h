#pragma once

#include <memory>
#include <string>

#include "base/Event.h"
#include "engine/scene/Component.h"
#include "presentation/hud/lessons/WarmUpPanel.h"
#include "presentation/hud/rules/Moment.h"
#include "presentation/training/directors/FollowedRunner.h"
#include "presentation/training/rules/WarmUpCoach.h"

namespace presentation {

class LessonDisplay;
class PortraitCameraRig;
class WarmUpProps;

/// Gives a warm-up match its coach, and carries between him, the display, the hall and the profile.
class WarmUpDirector final : public engine::Component {
public:
    explicit WarmUpDirector(MatchSessionController& session) : _session(session) {}

    /// Another match is followed, or the summary has come or gone.
    base::Event<> Changed;
    base::Event<WarmUpExercise> SeriesPlayed;

    /// Starts the warm-up when no match runs.
    void Begin();
    /// From the summary to the first exercise.
    void Again();
    void Leave();
    /// The routine is done. The match waits below.
    bool SummaryVisible() const { return _summaryVisible; }
    /// Null outside warm-ups.
    const WarmUpCoach* Coach() const { return _coach.get(); }

    /// Hits of the best series, -1 for none.
    static int Best(const app::ProfileData& profile, WarmUpExercise exercise);

protected:
    void OnCreated() override;
    void OnTick() override;
    void OnDestroyed() override;

private:
    void Reconcile();
    void Bind();
    void Unbind();
    /// The player can act: nothing is paused, covered or waiting to be saved.
    bool Runs() const;

    void GuidePlayer(LessonDisplay& display) const;
    void SayVerdict(MatchHud& hud);
    void FillPanel();
    void ShowDrill(WarmUpProps& props) const;
    void ShowSummary(MatchHud& hud);
    void SaySeries(WarmUpExercise exercise, int hits);
    void SaveTaught(WarmUpExercise exercise);

    // The player's choices
    void Pick(int exercise);
    void Answer(bool next);
    void Ready();
    void AnnounceExercise();

    MatchSessionController& _session;
    FollowedRunner _runner;
    std::unique_ptr<WarmUpCoach> _coach;
    engine::Ref<PortraitCameraRig> _rig;
    engine::Ref<WarmUpProps> _props;
    engine::Ref<MatchHud> _hud;
    WarmUpPanel _panel;
    int _verdictSerial = 0;
    /// Of a finished series; are said with the next verdict.
    std::string _seriesWords;
    /// Since when the coach waits for an answer.
    std::optional<RealMoment> _askedAt;
    bool _summaryVisible = false;
    base::Subscription _following;
    base::Subscription _inputs;
    base::Subscription _finishing;
    base::Subscription _teaching;
};

} // namespace presentation
