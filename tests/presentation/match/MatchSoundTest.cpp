/*
 * Checks what is heard during and after a match: clips set off by match events, the crowd's
 * answers, shoe squeaks, the order of the finish sounds, volumes and music loops. The HeardMatch
 * tests run a real simulation with the court's audio attached and read the count of played clips
 * and the last clip's name. The rest call the sound rules directly with times and levels of their
 * own, so they need no match.
 */
#include <gmock/gmock.h>

#include <algorithm>
#include <cmath>

#include "engine/scene/Scene.h"
#include "engine/sound/Sound.h"
#include "presentation/hud/rules/CelebrationDirector.h"
#include "presentation/services/GameSettings.h"
#include "presentation/sound/AudioMix.h"
#include "presentation/sound/CourtAudio.h"
#include "presentation/sound/FinishSound.h"
#include "presentation/sound/MusicCatalog.h"
#include "presentation/sound/MusicLibrary.h"
#include "presentation/venues/bounce/BallSurface.h"
#include "tests/presentation/athletes/TestMatch.h"
#include "tools/harness/Headless.h"

using namespace gameplay;

namespace presentation {

namespace {

/// The sound of a match that stands at its first serve.
struct HeardMatch : testing::Test {
    Headless Window;
    MatchSimulation Match{TestMatch(7)};
    CelebrationDirector& Director = CelebrationDirector::Attach(Match);
    CourtAudio& Audio = CourtAudio::Create(engine::Node::Create("Hall"), Match);

    // The scene goes first, while the match that the audio was created with still exists; members
    // are destroyed only after this body. The settings are static and would otherwise carry over
    // into the next test.
    ~HeardMatch() override {
        engine::Scene::Clear();
        Director.Detach();
        GameSettings::ResetStatics();
    }

    void Frames(int count) {
        for (int i = 0; i < count; ++i) Window.App.Frame();
    }
    /// What is heard first after some more frames.
    std::string Next(int frames) {
        // Stops at the first frame in which the count goes up, so a later clip cannot hide the one
        // that came first. An empty name means that nothing was played in that time.
        const std::int32_t heard = Audio.PlayedCount();
        for (int i = 0; i < frames && Audio.PlayedCount() == heard; ++i) Window.App.Frame();
        return Audio.PlayedCount() == heard ? "" : Audio.LastClip();
    }
    // Publishes a made-up end of a rally, without moving the match. The rally number matters,
    // because a number that was already heard is ignored.
    void EndRally(RallyEndReason reason, TeamSide scorer, int rally) {
        RallyResult result;
        result.RallyId = rally;
        result.Reason = reason;
        result.Scorer = scorer;
        Match.Events().Publish(std::make_shared<RallyEndedEvent>(result, ""));
    }
};

} // namespace

TEST_F(HeardMatch, APointIsAFloorAWhistleAndTheCrowd) {
    EXPECT_EQ(Audio.LoadedClipCount(), 23);
    Frames(2);
    EXPECT_TRUE(Audio.AmbiencePlaying());

    EndRally(RallyEndReason::AttackKill, TeamSide::Near, 7);
    // No frame has passed yet: the floor sounds with the event itself, while the whistle and the
    // crowd follow some frames later.
    EXPECT_EQ(Audio.LastClip(), "floor");
    EXPECT_EQ(Next(9), "whistle");
    EXPECT_EQ(Next(24), "point");

    // Heard once, however often it is told; a ball at the antenna does not fall.
    const int heard = Audio.PlayedCount();
    EndRally(RallyEndReason::AttackKill, TeamSide::Near, 7);
    EndRally(RallyEndReason::AttackAntenna, TeamSide::Far, 8);
    EXPECT_EQ(Audio.PlayedCount(), heard);
    EXPECT_EQ(Next(9), "whistle");
    EXPECT_EQ(Next(24), "crowd-groan");
}

TEST_F(HeardMatch, TheCrowdCheersABigPointAfterAShortRally) {
    const auto isBig = [&] {
        // Ten contacts would bring a cheer for any point of the user's. Fewer than ten make sure
        // that the cheer comes from the big point.
        return Match.Celebrating() && Director.Points().back()->Scorer == Match.Config().UserTeam &&
               Director.RallyContacts() < 10;
    };
    while (!isBig() && Match.Phase() != MatchPhase::MatchOver) Match.Step();
    ASSERT_TRUE(isBig());
    Frames(32);
    EXPECT_EQ(Audio.LastClip(), "crowd-cheer");
}

TEST_F(HeardMatch, EveryTouchIsHeardAtOnce) {
    struct Touches : IMatchEventSink {
        explicit Touches(const CourtAudio& audio) : Audio(audio) {}
        void Publish(const MatchEventPtr& event) override {
            const auto* contact = As<ContactResolvedEvent>(event);
            if (!contact) return;
            ++Count;
            // The audio was attached before this listener, so by now it has handled the same
            // touch. The swell of the crowd may start with a touch and then be the last clip.
            EXPECT_THAT(Audio.LastClip(),
                        testing::AnyOf(CourtAudio::ContactSound(contact->Record.Kind), "crowd-swell"));
        }
        const CourtAudio& Audio;
        int Count = 0;
    } touches(Audio);
    const auto listening = Match.Events().AddListener(touches);
    ASSERT_TRUE(Match.RunToCompletion(100'000));
    // Without a lower bound the test would pass on a match in which no touch was reported.
    EXPECT_GT(touches.Count, 50);
}

TEST_F(HeardMatch, NothingSoundsWhenNobodyShouldHearIt) {
    Frames(2);
    // The frame lets the audio notice the new state before a cue is tried. The count has to stay
    // at zero throughout, so one sound in an earlier case would fail the later ones too.
    const auto silent = [&](const char* why) {
        Frames(1);
        Audio.PlayCue();
        EXPECT_EQ(Audio.PlayedCount(), 0) << why;
        EXPECT_FALSE(Audio.AmbiencePlaying()) << why;
    };
    CourtAudio::SetEnabled(false);
    silent("switched off");
    // Each cause is undone before the next, so that each has to silence the hall by itself.
    CourtAudio::SetEnabled(true);
    Window.App.SetFocused(false);
    silent("out of focus");
    Window.App.SetFocused(true);
    Match.Commands().Enqueue(std::make_shared<PauseMatchCommand>(TeamSide::Near, 0.0));
    // Advancing by no time at all is enough to have the pause command carried out.
    Match.Advance(0.0f);
    silent("paused");
}

TEST_F(HeardMatch, BouncesGetLouderAndNeverRattle) {
    // The same call with 5 instead of 1 is heard below, so this bounce is too weak to sound.
    Audio.PlayBounce(BallSurface::Floor, 1.0f, 0.0f);
    EXPECT_EQ(Audio.PlayedCount(), 0);
    Audio.PlayBounce(BallSurface::Net, 5.0f, 0.0f);
    EXPECT_EQ(Audio.LastClip(), "net");
    Audio.PlayBounce(BallSurface::Floor, 5.0f, 0.0f);
    // The floor follows the net at the same moment and is dropped. Four steps later a bounce is
    // heard again, and a board uses the floor's clip.
    EXPECT_EQ(Audio.PlayedCount(), 1);
    for (int i = 0; i < 4; ++i) Match.Step();
    Audio.PlayBounce(BallSurface::Board, 5.0f, 0.0f);
    EXPECT_EQ(Audio.LastClip(), "floor");
}

TEST_F(HeardMatch, TheHushIsForGood) {
    Frames(2);
    EndRally(RallyEndReason::AttackKill, TeamSide::Far, 7);
    Audio.Hush();
    // The hush fades: after 10 frames something is left of the level, after 24 nothing is.
    Frames(10);
    EXPECT_GT(Audio.HushLevel(), 0.0f);
    Frames(14);
    EXPECT_EQ(Audio.HushLevel(), 0.0f);
    EXPECT_FALSE(Audio.AmbiencePlaying());
    // The whistle and the crowd of the rally above must not come in late. Only the victory music,
    // asked for explicitly, still plays.
    EXPECT_EQ(Next(30), "");
    Audio.PlayVictory();
    EXPECT_EQ(Audio.LastClip(), "victory");
}

TEST(CourtAudio, TheCrowdAnswersToWhatItSaw) {
    const auto after = [](bool user, bool big, int contacts) {
        const auto reaction = CourtAudio::CrowdAfter(user, big, contacts);
        return std::pair(reaction.Clip, reaction.Volume);
    };
    using Heard = std::pair<std::string_view, float>;
    // Ten contacts make a long rally, which is cheered whoever wins it. Below that the user's
    // point gets a cheer if it is big and "point" if not, and the opponent's gets a groan even
    // when it is big.
    EXPECT_EQ(after(true, true, 2), Heard("crowd-cheer", 0.3f));
    EXPECT_EQ(after(true, false, 9), Heard("point", 0.18f));
    EXPECT_EQ(after(true, false, 10), Heard("crowd-cheer", 0.24f));
    EXPECT_EQ(after(false, true, 9), Heard("crowd-groan", 0.12f));
    EXPECT_EQ(after(false, false, 10), Heard("crowd-cheer", 0.16f));

    // Takes count from zero and clip names from one, so take 2 is "crowd-won-3".
    EXPECT_EQ(CourtAudio::CrowdAtMatchEnd(true, 2).Clip, "crowd-won-3");
    EXPECT_EQ(CourtAudio::CrowdAtMatchEnd(false, 0).Clip, "crowd-groan");
    // With -1 no take came before and 5 leads to take 2. If 2 was the last one, the same 5 moves
    // on to 0, so a take does not follow itself.
    EXPECT_EQ(CourtAudio::NextWonTake(5, -1), 2);
    EXPECT_EQ(CourtAudio::NextWonTake(5, 2), 0);

    EXPECT_EQ(CourtAudio::PointHushTarget(true, MatchPhase::ServeAim, false), 0.45f);
    EXPECT_EQ(CourtAudio::PointHushTarget(true, MatchPhase::InPlay, false), 1.0f);
    EXPECT_EQ(CourtAudio::PointHushTarget(true, MatchPhase::PreServe, true), 1.0f);
}

TEST(ShoeSqueaks, OnlyHardStopsAndLandings) {
    struct Row {
        const char* What;
        float From, To;
        bool WasAirborne;
        bool Squeaks;
    };
    for (const Row& row :
         {Row{"a hard stop", 5.0f, 1.5f, false, true}, Row{"a stop from a jog", 3.0f, 0.5f, false, false},
          Row{"a gentle one", 5.0f, 3.0f, false, false}, Row{"a landing", 1.0f, 1.0f, true, true}}) {
        ShoeSqueaks shoes;
        // The first look at an athlete has nothing to compare with and only sets the state for the
        // second.
        EXPECT_FALSE(shoes.Observe(1, row.From, row.WasAirborne, 1.0f, 1.0f)) << row.What;
        EXPECT_EQ(shoes.Observe(1, row.To, false, 1.2f, 1.2f), row.Squeaks) << row.What;
    }
}

TEST(ShoeSqueaks, TakeTurns) {
    ShoeSqueaks shoes;
    // A landing takes two observations, one in the air and one on the ground, here at the same
    // time.
    const auto land = [&](int athlete, float at) {
        shoes.Observe(athlete, 0.0f, true, at, at);
        return shoes.Observe(athlete, 0.0f, false, at, at);
    };
    EXPECT_FALSE(shoes.Observe(1, 0.0f, false, 0.0f, 0.0f));
    EXPECT_TRUE(land(1, 1.0f));
    // A second athlete waits for the court, and is then heard; a third one waits too long.
    EXPECT_FALSE(land(2, 1.1f));
    // The squeak at 1.0 keeps the court busy at 1.1, but the second athlete's landing is
    // remembered and heard at 1.35. The third lands at 1.4, just after that, and by 1.9 has waited
    // 0.5, which is too long.
    EXPECT_TRUE(shoes.Observe(2, 0.0f, false, 1.35f, 1.35f));
    EXPECT_FALSE(land(3, 1.4f));
    EXPECT_FALSE(shoes.Observe(3, 0.0f, false, 1.9f, 1.9f));
    // The court has been quiet for 0.6, yet the first athlete's own last squeak was at 1.0, only
    // 0.95 ago. At 2.3 it is 1.3 ago and allowed.
    EXPECT_FALSE(land(1, 1.95f));
    EXPECT_TRUE(land(1, 2.3f));
}

TEST(FinishSound, OneAfterTheOther) {
    FinishSound sound;
    EXPECT_TRUE(sound.ThemeAllowed(0.0f, false, 0.0f));
    sound.RequestSting(true, 10.0f, 0.35f);
    // Asked for at 10.0 with a delay of 0.35, the sting is due from 10.35: not at 10.3, but at
    // 10.36.
    EXPECT_FALSE(sound.StingDue(10.3f));
    EXPECT_TRUE(sound.StingDue(10.36f));
    EXPECT_FALSE(sound.CrowdMayStart(10.36f, true));
    sound.StingStarted(10.4f, 5.0f);
    EXPECT_FALSE(sound.StingDue(11.0f));
    // Started at 10.4 and 5.0 long, the sting ends at 15.4. The crowd waits a little beyond that:
    // 15.45 is too early, 15.55 is not.
    EXPECT_FALSE(sound.CrowdMayStart(15.45f, true));
    EXPECT_TRUE(sound.CrowdMayStart(15.55f, true));
    // The theme comes last: at the same moment it is refused while the second argument is true or
    // the third is above zero.
    EXPECT_FALSE(sound.ThemeAllowed(15.55f, true, 0.0f));
    EXPECT_FALSE(sound.ThemeAllowed(15.55f, false, 0.5f));
    EXPECT_TRUE(sound.ThemeAllowed(15.55f, false, 0.0f));
    EXPECT_FLOAT_EQ(FinishSound::CrowdLevel(1.0f, false, 0.4f), 0.5f);
    EXPECT_EQ(FinishSound::HallLevel(5.0f, -1.0f), 0.0f);
    EXPECT_FLOAT_EQ(FinishSound::HallLevel(6.5f, 5.0f), 0.5f);
}

TEST(AudioMix, FollowsThePlayersSliders) {
    GameSettings::ResetStatics();
    GameSettings::Change([](app::PlayerPreferences& wanted) {
        wanted.MusicVolume = 0.25f;
        // Beyond the top of the range on purpose: it has to come out as 1.0, for the effects, the
        // crowd and the interface alike.
        wanted.EffectsVolume = 3.0f;
    });
    EXPECT_EQ(AudioMix::Level(AudioGroup::Music), 0.25f);
    for (const auto group : {AudioGroup::Effects, AudioGroup::Crowd, AudioGroup::Interface})
        EXPECT_EQ(AudioMix::Level(group), 1.0f);
    CourtAudio::SetEnabled(false);
    EXPECT_EQ(AudioMix::Level(AudioGroup::Music), 0.0f);
    EXPECT_EQ(AudioMix::GroupOf("crowd-won-1"), AudioGroup::Crowd);
    EXPECT_EQ(AudioMix::GroupOf("victory"), AudioGroup::Music);
    EXPECT_EQ(AudioMix::GroupOf("whistle"), AudioGroup::Effects);
    GameSettings::ResetStatics();
}

TEST(MusicCatalog, UnknownStylesAreTheFirstOne) {
    EXPECT_EQ(MusicCatalog::Resolve("stadium").DisplayName(), "Stadium Rush");
    // Ids are compared with their case, so "Stadium" is as unknown as "polka" and gets the first
    // style.
    for (const char* id : {"Stadium", "", "polka"}) EXPECT_EQ(MusicCatalog::Resolve(id).DisplayName(), "Big Swagger");
    for (const MusicStyle& style : MusicCatalog::All()) EXPECT_EQ(style.Note().find("⟦"), std::string::npos);
}

/// As the engine plays them: the step from a loop's last sample to its first is one like those around it.
TEST(Sounds, LoopsCloseWithoutASeam) {
    const Headless window;
    std::vector<std::string> loops{"Audio/crowd-bed", "Audio/crowd-after", "Audio/crowd-after-won"};
    for (const MusicStyle& style : MusicCatalog::All())
        for (const auto clip : {MusicLibrary::Menu, MusicLibrary::Match})
            loops.push_back(MusicLibrary::PathOf(style.Id(), clip));
    for (const std::string& path : loops) {
        const auto clip = engine::AudioClip::Find(path);
        ASSERT_NE(clip, nullptr) << path;
        const auto samples = clip->Samples();
        // The index below picks one side out of interleaved pairs, which only holds for two
        // channels.
        ASSERT_EQ(clip->Channels(), 2) << path;
        for (std::size_t side = 0; side < 2; ++side) {
            // Wraps at the end of the clip, so the step at the last index is the one from the last
            // sample back to the first.
            const auto at = [&](std::size_t i) { return samples[(i % (samples.size() / 2)) * 2 + side]; };
            const auto step = [&](std::size_t i) { return std::abs(at(i + 1) - at(i)); };
            const std::size_t last = samples.size() / 2 - 1;
            int around = 0;
            // Looks at 200 steps on either side of the seam and leaves out the seam itself. The
            // index is unsigned, so the clip has to be longer than 200 samples a side.
            for (std::size_t i = last - 200; i < last + 200; ++i)
                if (i != last) around = std::max(around, step(i));
            // The seam may be half as large again as the largest step near it: with 100 around it,
            // up to 150 passes. Loud passages therefore allow more than quiet ones.
            EXPECT_LE(step(last), around + around / 2) << path;
        }
    }
}

} // namespace presentation
