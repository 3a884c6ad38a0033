#pragma once

#include <algorithm>
#include <functional>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/models/HumanBone.h"
#include "presentation/athletes/AthletePresenter.h"
#include "presentation/hud/panels/ActionPrompts.h"
#include "presentation/hud/rules/GestureRules.h"
#include "tests/presentation/hud/PlayedMatch.h"
#include "tests/presentation/hud/ScreenReader.h"

namespace presentation {

/// A moment of a match at which a line asks for a finger, and the prompts as they stood then.
struct Asked {
    Asked(PlayedMatch& game, const ScreenReader& screen)
        : Game(game),
          Screen(screen),
          Options(game.State().Options),
          Threats(game.State().Threats),
          Attack(game.State().Attack) {}

    PlayedMatch& Game;
    const ScreenReader& Screen;
    std::shared_ptr<const gameplay::PlayOptionsChangedEvent> Options;
    std::shared_ptr<const gameplay::DefenseOptionsChangedEvent> Threats;
    std::shared_ptr<const gameplay::AttackPromptEvent> Attack;
};

/// A place on the screen as it is at that moment, in GUI pixels; none where it is not to be had.
using Place = std::function<std::optional<engine::Vec2>(const Asked&)>;

/// What a finger does. Lengths are in gesture units.
struct Stroke {
    Place From;
    /// Seconds on the glass.
    double Seconds = Hand::TapSeconds;
    /// None for a finger that does not move.
    Place Towards{};
    /// How far; 0 for the whole way.
    float Length = 0.0f;
    /// It is lifted where it came down.
    bool ComesBack = false;
    /// It came down there before the line did.
    bool Lies = false;
    /// Another one came down on the court before the line did, slips a little, and stays there.
    bool OtherRests = false;
    /// Another one has answered this prompt by staying down, and is still there.
    std::optional<gameplay::PromptKind> OtherAnswered{};
};

/// A line on the screen, a finger that obeys it, and what has to come of that.
struct FingerWay {
    /// For `After`: in the last frame before the contact.
    static constexpr double AtTheLast = -1.0;

    std::string_view Line;
    std::string_view Finger;
    gameplay::PromptKind Prompt;
    /// Real seconds from the moment at which the line begins to stand there.
    double After;
    Stroke Does;
    /// Plays on to see it.
    std::function<bool(Asked&)> Comes;
};

// ---- Places

namespace places {

/// That place, unless it lies beyond the window's edge.
inline std::optional<engine::Vec2> IfSeen(std::optional<engine::Vec2> at) {
    return at && engine::Rect{0.0f, 0.0f, engine::Screen::Size().X, engine::Screen::Size().Y}.Contains(*at)
               ? at
               : std::nullopt;
}
inline Place OnScreen(float across, float down) {
    return [=](const Asked&) {
        const engine::Vec2 screen = engine::Screen::Size();
        return std::optional(engine::Vec2{across * screen.X, down * screen.Y});
    };
}
/// Metres across their court and beyond the net; a negative depth lies on the own half.
inline Place OnCourt(float u, float v) {
    return [=](const Asked& asked) {
        return IfSeen(CourtProjector().ToGui(gameplay::TeamSpace::OpponentCourtToWorld(asked.Game.State().User, u, v)));
    };
}
inline std::optional<engine::Vec2> BoneOf(const Asked& asked, gameplay::TeamSide side, gameplay::AthleteId athlete,
                                          engine::HumanBone bone) {
    for (const AthletePresenter* drawn : asked.Game.Runner->Athletes())
        if (drawn->Team() == side && drawn->Id() == athlete && drawn->Bone(bone))
            return IfSeen(CourtProjector().ToGui(drawn->Bone(bone)->Position()));
    return std::nullopt;
}
/// Of the user's attack, as he is drawn.
inline Place Hitter(engine::HumanBone bone) {
    return [=](const Asked& asked) {
        return asked.Attack ? BoneOf(asked, asked.Game.State().User, asked.Attack->Hitter, bone) : std::nullopt;
    };
}
/// Whom the user can set to in a lane of the screen.
inline Place SetHitter(int lane, engine::HumanBone bone = engine::HumanBone::Hips) {
    return [=](const Asked& asked) -> std::optional<engine::Vec2> {
        const gameplay::TeamSide user = asked.Game.State().User;
        const auto* set = asked.Options ? GestureRules::SetInLane(asked.Options->Options, user, lane) : nullptr;
        if (!set || set->Template == gameplay::PlayTemplateKind::FreeBall) return std::nullopt;
        return BoneOf(asked, user, set->Hitter, bone);
    };
}
/// Whom the user can block in a lane of the screen.
inline Place Threat(int lane, engine::HumanBone bone = engine::HumanBone::Hips) {
    return [=](const Asked& asked) -> std::optional<engine::Vec2> {
        const gameplay::TeamSide user = asked.Game.State().User;
        const auto* threat = asked.Threats ? GestureRules::ThreatInLane(asked.Threats->Threats, user, lane) : nullptr;
        return threat ? BoneOf(asked, Opponent(user), threat->Attacker, bone) : std::nullopt;
    };
}
/// A button that can be pressed; `down` is 0 at its upper edge and 1 at the lower one.
inline Place Button(ChipKind kind, int column, float down = 0.5f) {
    return [=](const Asked& asked) -> std::optional<engine::Vec2> {
        for (const DrawnChip& chip : asked.Game.Hud().Band.Drawn())
            if (chip.Kind == kind && chip.Column == column && chip.Open)
                return engine::Vec2{chip.Area.Center().X, chip.Area.Y + down * chip.Area.Height};
        return std::nullopt;
    };
}
/// On their court, while the setter may tip.
inline Place OnCourtForSetter(float u, float v) {
    return [=](const Asked& asked) {
        return asked.Game.Hud().Choices.SetterTipOffered() ? OnCourt(u, v)(asked) : std::nullopt;
    };
}
/// Words that the display shows.
inline Place Words(std::string_view words) {
    return [=](const Asked& asked) {
        const ScreenReader::Piece* piece = asked.Screen.Find(words);
        return piece ? std::optional(piece->Letters.Center()) : std::nullopt;
    };
}
/// That place, while the other is to be had, too.
inline Place While(Place other, Place place) {
    return [=](const Asked& asked) { return other(asked) ? place(asked) : std::nullopt; };
}
/// So many gesture units to the right and up from there.
inline Place Beside(Place place, float right, float up) {
    return [=](const Asked& asked) {
        const auto at = place(asked);
        return at ? std::optional(*at + engine::Vec2{right, -up} * Gesture::Scale()) : std::nullopt;
    };
}

} // namespace places

// ---- Strokes

namespace strokes {

inline Stroke Tap(Place at) { return {std::move(at)}; }
/// A tap under which the finger rolls by so many gesture units.
inline Stroke Roll(Place at, engine::Vec2 way) {
    Place to = places::Beside(at, way.X, way.Y);
    return {std::move(at), 0.1, std::move(to)};
}
inline Stroke PressFor(Place at, double seconds) { return {std::move(at), seconds}; }
/// A quick one; the way is to the right and up.
inline Stroke SwipeBy(Place from, engine::Vec2 way) {
    Place to = places::Beside(from, way.X, way.Y);
    return {std::move(from), 0.08, std::move(to)};
}
inline Stroke SwipeTowards(Place from, Place to, float length) {
    return {std::move(from), 0.08, std::move(to), length};
}
inline Stroke WhileAnotherRests(Stroke stroke) {
    stroke.OtherRests = true;
    return stroke;
}
/// With the thumb that did not receive, or spike.
inline Stroke WhileAnotherStaysFrom(gameplay::PromptKind answered, Stroke stroke) {
    stroke.OtherAnswered = answered;
    return stroke;
}
/// A press under which the finger slips away by so many gesture units, and comes back.
inline Stroke SlipAndBack(Place at, engine::Vec2 way) {
    Place to = places::Beside(at, way.X, way.Y);
    return {.From = std::move(at), .Seconds = 0.3, .Towards = std::move(to), .ComesBack = true};
}

} // namespace strokes

// ---- What comes of it

namespace outcomes {

using gameplay::ContactKind;

inline bool Passes(Asked& asked) {
    const auto touch = asked.Game.Next<gameplay::ContactResolvedEvent>(nullptr, 5);
    return touch && touch->Record.Team == asked.Game.State().User &&
           (touch->Record.Kind == ContactKind::Receive || touch->Record.Kind == ContactKind::Dig);
}
/// The user touches the ball that way, and it comes to the others: over the net, or to their block.
inline bool GoesOver(Asked& asked, ContactKind kind) {
    PlayedMatch& game = asked.Game;
    if (!game.NextTouch(kind, 5)) return false;
    const gameplay::TeamSide user = game.State().User;
    const auto isTheirs = [&] {
        const gameplay::BallSimulation& ball = game.Match().Ball();
        const float z = ball.PositionAt(game.Match().Clock().SimTime()).Z;
        return (user == gameplay::TeamSide::Near ? z : -z) > 0.3f ||
               (ball.Plan() && ball.Plan()->InitiatingTeam() != user);
    };
    return game.Until(isTheirs, 2);
}
inline bool Tips(Asked& asked) { return GoesOver(asked, ContactKind::Tip); }
inline bool SendsOver(Asked& asked) { return asked.Game.NextTouch(ContactKind::FreeBall, 5) != nullptr; }
/// The setter's second touch goes over.
inline bool SetterTips(Asked& asked) {
    const auto touch = asked.Game.Next<gameplay::ContactResolvedEvent>(
        [&](const auto& next) { return next.Record.Team == asked.Game.State().User; }, 5);
    return touch && touch->Record.Kind == ContactKind::Tip;
}
inline bool Spikes(Asked& asked) { return asked.Game.NextTouch(ContactKind::Attack, 5) != nullptr; }
inline bool ReturnsSafely(Asked& asked) { return GoesOver(asked, ContactKind::SafeReturn); }
/// The user's next attack is that of the lane of the screen in which the set was on offer.
inline std::function<bool(Asked&)> SetsTo(int lane) {
    return [=](Asked& asked) {
        const auto* set = GestureRules::SetInLane(asked.Options->Options, asked.Game.State().User, lane);
        const auto attack = asked.Game.Next<gameplay::AttackPromptEvent>(nullptr, 2);
        return set && attack && attack->Hitter == set->Hitter;
    };
}
inline bool ChoosesNoBlock(Asked& asked) {
    return !asked.Game.Until([&] { return asked.Game.State().Marks.CommittedThreat.has_value(); }, 0.3);
}
inline std::function<bool(Asked&)> Blocks(int lane) {
    return [=](Asked& asked) {
        const auto* threat = GestureRules::ThreatInLane(asked.Threats->Threats, asked.Game.State().User, lane);
        const auto block = asked.Game.Next<gameplay::BlockCommittedEvent>(
            [&](const auto& made) { return made.Team == asked.Game.State().User; }, 1);
        return threat && block && block->TargetAttacker == threat->Attacker;
    };
}

} // namespace outcomes

/// Obeys lines as a finger really does, again and again in a running match, in an upright window and in a wide one.
class ObeyingFinger : public PlayedMatch, public testing::WithParamInterface<engine::Vec2> {
public:
    static constexpr int Tries = 10;

    ObeyingFinger() {
        // Fewer pictures a second show as many moments in half the time.
        Window.App.PushClock(1.0 / 30.0);
        engine::Screen::Resize(static_cast<int>(GetParam().X), static_cast<int>(GetParam().Y));
    }

    /// Each way has to work in nine of ten tries. What it really did is noted as a property of the test.
    void Obey(std::span<const FingerWay> ways) {
        std::vector<Tally> tallies;
        for (const FingerWay& way : ways) tallies.push_back({way});
        Start();
        int matches = 1;
        while (std::ranges::any_of(tallies, [](const Tally& tally) { return tally.Tried < Tries; })) {
            // Every hitter has his turn.
            Habits().SetLane = (Habits().SetLane + 1) % 3;
            Tally* due = nullptr;
            ASSERT_TRUE(TakeOverWhen([&] { return (due = LeastTried(tallies)) || State().MatchOver; }));
            if (due) {
                Try(*due);
            } else {
                ASSERT_LT(++matches, 4) << "some line does not come";
                Start();
            }
            _other.Cancel();
            HandBack();
        }
        for (const auto& [way, tried, worked] : tallies) {
            const std::string name = std::string(way.Line) + ", " + std::string(way.Finger);
            RecordProperty(name, worked);
            EXPECT_GE(10 * worked, 9 * tried) << name << ": " << worked << " of " << tried;
        }
    }

private:
    struct Tally {
        const FingerWay& Way;
        int Tried = 0;
        int Worked = 0;
    };

    /// The prompt whose line stands on the screen and waits for a finger.
    std::optional<gameplay::PromptKind> Standing() const {
        using enum gameplay::PromptKind;
        const HudState& state = State();
        const auto when = [](bool waits, gameplay::PromptKind kind) {
            return waits ? std::optional(kind) : std::nullopt;
        };
        // A ball that a block may still touch is somebody else's soon.
        if (state.Receive)
            return when(!state.HardDig() && !state.Receive->Automatic && !state.ReceptionTapped() &&
                            !state.FirstBallChoice() && !ActionPrompts::TooEarlyToTap(state),
                        Reception);
        if (state.Attack) return when(!state.AttackAnswered() && state.AttackWindowOpen(state.MatchNow()), Attack);
        if (state.Options) return when(!state.Marks.ChosenOption, SetChoice);
        return when(state.Threats && !state.Marks.CommittedThreat, BlockCommit);
    }

    /// The ball that this prompt is about is on its way, for a set or a block.
    bool IsToCome(gameplay::PromptKind prompt) const {
        const auto& planned = Match().Ball().PlannedContact;
        return prompt == gameplay::PromptKind::SetChoice
                   ? State().CanPrimeSet()
                   : !State().Threats && planned && planned->Team != State().User &&
                         planned->Kind == gameplay::ContactKind::Receive;
    }

    Tally* LeastTried(std::vector<Tally>& tallies) {
        Tally* least = nullptr;
        const Asked asked(*this, _screen);
        for (Tally& tally : tallies) {
            const Stroke& stroke = tally.Way.Does;
            const bool possible = stroke.OtherAnswered ? stroke.OtherAnswered == Standing()
                                  : stroke.Lies || stroke.OtherRests
                                      ? IsToCome(tally.Way.Prompt)
                                      : tally.Way.Prompt == Standing() && stroke.From(asked) &&
                                            (!stroke.Towards || stroke.Towards(asked));
            if (possible && tally.Tried < Tries && (!least || tally.Tried < least->Tried)) least = &tally;
        }
        return least;
    }

    /// No frame after the next one reads a finger before the ball is struck.
    bool AtTheLast() const {
        constexpr float Step = gameplay::GameplayClock::FixedStep;
        const float struck = std::ceil(State().Attack->ContactSimTime / Step) * Step;
        return State().SecondsTo(struck) <= 2.0f * engine::Time::Delta() * Match().Clock().TimeScale();
    }

    /// Plays on with the player's finger until `stands`; false when the rally ends before.
    bool OtherAnswersAndStays(gameplay::PromptKind prompt, engine::Vec2 rest, const std::function<bool()>& stands) {
        if (prompt == gameplay::PromptKind::Attack) {
            if (!Until([&] { return !State().Attack || HeldSpikeLands(); }, 5) || !State().Attack) return false;
            rest = Chip(ChipKind::Spike, 1);
        }
        _other.Down(rest);
        if (!Until([&] { return !State().Receive && !State().Attack; }, 5)) return false;
        HandBack();
        const auto ended = [&] { return Match().Phase() != gameplay::MatchPhase::InPlay; };
        return TakeOverWhen([&] { return stands() || ended(); }) && !ended();
    }

    void Try(Tally& tally) {
        const Stroke& stroke = tally.Way.Does;
        const auto stands = [&] { return Standing() == tally.Way.Prompt; };
        const engine::Vec2 rest{0.5f * engine::Screen::Size().X, 0.7f * engine::Screen::Size().Y};
        if (stroke.OtherAnswered && !OtherAnswersAndStays(*stroke.OtherAnswered, rest, stands)) return;
        if (stroke.Lies) Finger().Down(*stroke.From(Asked(*this, _screen)));
        if (stroke.OtherRests) _other.Down(rest);
        bool passes = false;
        const auto standsAtLast = [&] {
            passes = passes || State().Dragging(GestureKind::Reception);
            return stands();
        };
        // One that lies there may have passed a ball instead.
        if (!Until(standsAtLast, 2) || (stroke.Lies && passes)) return Finger().Cancel();
        if (tally.Way.After == FingerWay::AtTheLast)
            ASSERT_TRUE(Until([&] { return AtTheLast(); }, 5));
        else
            Wait(tally.Way.After);
        if (stroke.OtherRests) _other.Move(rest + engine::Vec2{0.07f * Gesture::Scale(), 0.0f}), Wait(0.1);

        Asked asked(*this, _screen);
        const auto from = stroke.From(asked), to = stroke.Towards ? stroke.Towards(asked) : from;
        if (!from || !to || !stands()) return Finger().Cancel();
        const engine::Vec2 way = *to - *from;
        const float share = stroke.Length > 0.0f ? stroke.Length * Gesture::Scale() / way.Length() : 1.0f;
        if (!stroke.Lies) Finger().Down(*from);
        if (stroke.Towards) {
            Finger().Move(*from + way * (0.5f * share), 0.5 * stroke.Seconds);
            Finger().Move(*from + way * share, 0.4 * stroke.Seconds);
        }
        if (stroke.ComesBack) Finger().Move(*from, 0.5 * stroke.Seconds);
        Finger().Up(stroke.Towards ? 0.1 * stroke.Seconds : stroke.Seconds);
        ++tally.Tried;
        tally.Worked += tally.Way.Comes(asked);
    }

    ScreenReader _screen;
    Hand _other{1};
};

inline auto UprightAndWide() { return testing::Values(engine::Vec2{390, 844}, engine::Vec2{1920, 1061}); }
inline std::string WindowName(const testing::TestParamInfo<engine::Vec2>& window) {
    return window.param.X < window.param.Y ? "Upright" : "Wide";
}

} // namespace presentation
