#pragma once

#include <gmock/gmock.h>

#include <set>

#include "app/profile/save/JsonProfileCodec.h"
#include "engine/scene/Scene.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/hud/HudControls.h"
#include "presentation/hud/MatchFinishDirector.h"
#include "presentation/hud/MatchHud.h"
#include "presentation/match/session/MatchSessionController.h"
#include "tests/ServeForUser.h"
#include "tools/harness/Headless.h"
#include "tools/harness/MemoryFiles.h"

namespace presentation {

/// Refuses every profile while told to, as a broken rule would.
struct TestCodec final : app::IProfileCodec {
    explicit TestCodec(const bool& refuses) : Refuses(refuses) {}
    const bool& Refuses;
    app::JsonProfileCodec Real;

    std::string Serialize(const app::ProfileData& profile) override {
        if (Refuses) throw base::FormatError("refused");
        return Real.Serialize(profile);
    }
    std::optional<app::ProfileData> Deserialize(std::string_view text) override { return Real.Deserialize(text); }
};

/// A session over a disk in memory, with a club that has played before.
struct MatchSession : testing::Test {
    Headless Window;
    MemoryFiles Disk;
    bool Refuses = false;
    MatchSessionController* Session = nullptr;
    int Changes = 0;
    base::Subscription _counting;

    MatchSession() {
        Window.Eye->Owner().Destroy();
        Restart();
        Session->Save([](app::ProfileData& profile) { profile.TeachingMatchComplete = true; });
    }
    ~MatchSession() override {
        engine::Scene::Clear();
        EXPECT_FALSE(GameSettings::Bound());
        EXPECT_EQ(MatchRunner::Live(), 0);
    }

    /// Ends the program and begins it anew.
    void Restart() {
        if (Session) Session->Owner().Destroy();
        Window.App.Frame();
        Session = &engine::Node::Create("Brimvale").Add<MatchSessionController>();
        Session->StagePresentation = false;
        Changes = 0;
        _counting = Session->Changed.Add([this] { ++Changes; });
        Session->Initialize(std::make_unique<app::ProfileRepository>(
            "Profile", std::make_unique<TestCodec>(Refuses), std::make_unique<app::AtomicProfileWriter>(Disk), Disk));
    }

    const app::ProfileData& Profile() const { return *Session->Repository()->Snapshot(); }
    gameplay::MatchSimulation& Match() const { return *Session->Runner()->Simulation(); }
    const HudState& Display() const { return Session->Runner()->Hud()->Controls().State; }
    void Start() { Session->StartExhibition("local_club", app::MatchDifficulty::Introductory); }

    void BreakDisk() {
        Disk.Operations = 0;
        Disk.FailsAt = 0;
        Disk.ForGood = true;
    }
    void MendDisk() { Disk.FailsAt.reset(); }

    /// Moves the match by a frame, without drawing it. The user serves and does nothing else.
    void Advance() {
        Match().Advance(1.0f / 60.0f);
        ServeForUser(Match());
        const auto advanced = Session->Runner()->Advanced;
        advanced();
    }
    /// Until the test holds, for five minutes of play at most.
    template <typename Test>
    void AdvanceUntil(Test&& done) {
        for (int i = 0; i < 5 * 60 * 60 && !done(); ++i) Advance();
        ASSERT_TRUE(done());
    }
    /// Up to the frame after the last rally, whose beat is skipped.
    void PlayOut() {
        PlayLastRally();
        if (!Session->Runner()) return;
        Session->Runner()->Finish()->Skip();
        Advance();
    }
    void PlayLastRally() {
        Match().RequireCourtPresentation(false);
        AdvanceUntil([this] { return !Session->Runner() || Match().Rules().IsMatchOver(); });
    }
    void NextPoint() {
        Match().RequireCourtPresentation(false);
        const auto rally = Match().LatestPointStartCheckpoint()->RallyId;
        AdvanceUntil([&] { return Match().LatestPointStartCheckpoint()->RallyId != rally; });
    }
};

} // namespace presentation
