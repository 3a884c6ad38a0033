#pragma once

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <memory>
#include <sstream>
#include <string>
#include <string_view>
#include <utility>

#include "engine/core/Log.h"
#include "engine/menu/Label.h"
#include "engine/sound/SoundDevice.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/hud/MatchFinishDirector.h"
#include "presentation/shell/frame/ShellFrame.h"
#include "tools/harness/AtOnce.h"
#include "tools/menus/hand/MenuProgram.h"

namespace presentation {

/// The program in the hands of somebody who plays it for weeks. Frames are long, so that days pass quickly. Nothing may
/// be logged as wrong while the disk is sound.
class Life {
    AtOnce _work;

public:
    static constexpr double FrameTime = 1.0 / 15.0;

    explicit Life(const MenuProgram::Change& change = {}, const MenuOptions& options = {}) : Game(change, options) {
        Game.Program.App.PushClock(FrameTime);
    }

    MenuProgram Game;
    const base::Subscription Listening = engine::Log::Written().Add([this](const engine::LogLine& line) {
        if (line.Kind != engine::LogKind::Info && !Game.Disk.FailsAt) ADD_FAILURE() << line.Where << ": " << line.Text;
    });

    /// Music and effects are told apart by silencing the other.
    void Hear(bool music, bool effects) {
        Game.Alter([&](app::ProfileData& club) {
            club.Preferences.MusicVolume = music;
            club.Preferences.EffectsVolume = effects;
        });
        Game.Session().ApplyPreferences();
        Game.Frames(1);
    }
    /// The loudest moment of the next seconds.
    float Loudness(double seconds) {
        float loudest = 0.0f;
        for (int frame = 0; frame < std::lround(seconds / FrameTime); ++frame) {
            Game.Frames(1);
            for (const float sample : engine::SoundDevice::Heard()) loudest = std::max(loudest, std::abs(sample));
        }
        return loudest;
    }

    bool Sees(std::string_view control) const { return Game.Hand.Sees(control); }
    /// A name that ends in "*" stands for the first one on the screen that begins so.
    std::string Named(const std::string& control) const {
        if (!control.ends_with('*')) return control;
        const std::string_view start(control.data(), control.size() - 1);
        for (const engine::menu::Element* element : Game.Shell->Frame().Safe().FindAll())
            if (element->Name().starts_with(start) && MenuHand::IsShown(*element)) return element->Name();
        return control;
    }

    /// Half a minute at most.
    template <typename Done>
    void WaitUntil(const Done& done, std::string_view what) {
        for (int frame = 0; !done(); ++frame) {
            if (frame == 450) throw std::runtime_error("never came: " + std::string(what));
            Game.Frames(1);
        }
    }
    /// One control after the other, with spaces between their names; each as soon as it is there. One with an "@" is
    /// touched near its corner, since other controls lie in its middle.
    void Tap(const std::string& controls) {
        std::istringstream names(controls);
        for (std::string name; names >> name;) {
            const bool isPoster = name.starts_with('@');
            if (isPoster) name.erase(0, 1);
            std::string control;
            const auto isThere = [&] {
                control = Named(name);
                return Sees(control) && Game.Hand.Find(control).IsEnabledInTree();
            };
            WaitUntil(isThere, name);
            if (!isPoster) {
                Game.Hand.Tap(control);
                continue;
            }
            Game.Hand.Reach(control);
            Game.Hand.TapAt(Game.Hand.Find(control).WorldBox().Position() + engine::Vec2{30.0f, 60.0f});
        }
    }

    /// Plays the match that begins: the loser makes so many points, then the winner all of his.
    void Decide(bool wins, int ofLoser = 3) {
        const MatchSessionController& session = Game.Session();
        WaitUntil([&] { return session.Runner() && !session.Preparing(); }, "a match");
        Game.Frames(2);
        gameplay::MatchSimulation& match = *session.Runner()->Simulation();
        auto& rules = const_cast<gameplay::MatchRules&>(match.Rules());
        const gameplay::TeamSide own = match.Config().UserTeam, winner = wins ? own : Opponent(own);
        gameplay::RallyResult point;
        while (!rules.IsMatchOver()) {
            if (!rules.IsRallyOpen()) rules.BeginRally();
            point = rules.EndRally(gameplay::RallyEndReason::AttackKill,
                                   rules.Score(Opponent(winner)) < ofLoser ? Opponent(winner) : winner, 1, "decided");
        }
        // The players on the court know nothing of these points.
        session.Runner()->AdvanceBlocked = true;
        match.Events().Publish(std::make_shared<gameplay::RallyEndedEvent>(point, ""));
        session.Runner()->Finish()->Skip();
        WaitUntil([&] { return !session.Runner(); }, "the end of the match");
        Game.Frames(2);
    }
};

} // namespace presentation
