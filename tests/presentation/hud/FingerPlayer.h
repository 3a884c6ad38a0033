#pragma once

#include <algorithm>
#include <functional>
#include <optional>

#include "engine/platform/Application.h"
#include "engine/scene/Scene.h"
#include "gameplay/core/TeamSpace.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/hud/HudControls.h"
#include "presentation/hud/MatchHud.h"
#include "presentation/hud/court/CourtProjector.h"
#include "presentation/match/MatchRunner.h"
#include "tests/presentation/hud/Hand.h"

namespace presentation {

/// How a `FingerPlayer` answers each prompt. Columns and lanes count from the left of the screen.
struct PlayerHabits {
    enum class Pass { Tap, HoldThrough, FreeBall, Never };
    enum class Set { Lane, Tip, Combination, Never };
    enum class Attack { Spike, Tip, SafeReturn, Never };

    /// Chips are used where they are shown, unless he swipes.
    bool Swipes = false;
    /// Real seconds from a prompt to the finger.
    float Reaction = 0.0f;

    bool Serves = true;
    int ServeColumn = 1;
    /// A chip is lifted when its gauge shows this power; a swipe is so many gesture units long.
    float ServePower = 0.85f;
    float ServeLength = 0.6f;

    Pass Passes = Pass::Tap;
    /// Match seconds before the contact; without it, as soon as the ring shows.
    std::optional<float> PassLead{};
    bool AttacksFirstBalls = false;

    Set Sets = Set::Lane;
    /// Another is taken when this one is closed.
    int SetLane = 0;

    Attack Attacks = Attack::Spike;
    int AttackColumn = 1;
    float SpikePower = 0.9f;
    /// Match seconds before the contact at which the finger is lifted; without it, as soon as the ring is green.
    std::optional<float> SwingLead{};

    std::optional<int> BlockLane = 1;
};

/// Plays whatever match is on the screen, for as long as he lives: looks at the display after each frame, and acts with
/// one finger alone.
class FingerPlayer {
public:
    explicit FingerPlayer(PlayerHabits habits = {}, int pointer = 0) : Habits(habits), Finger(pointer) {
        _looking = engine::Application::Current().FrameEnded.Add([this] { Look(); });
    }
    ~FingerPlayer() {
        if (engine::Application::Exists()) _looking.End();
    }
    FingerPlayer(const FingerPlayer&) = delete;
    FingerPlayer& operator=(const FingerPlayer&) = delete;

    PlayerHabits Habits;
    Hand Finger;
    /// While it answers true, he only finishes what his finger has begun.
    std::function<bool()> Rests;

private:
    using Vec2 = engine::Vec2;

    void Look() {
        if (!_runner) _runner = engine::Scene::Find<MatchRunner>();
        _hud = _runner && _runner->Hud() ? &_runner->Hud()->Controls() : nullptr;
        Finger.Step();
        if (_holding) return WatchHeldFinger();
        if (!_hud || !Finger.Idle() || (Rests && Rests())) return;
        if (!State().InputOpen()) {
            _prompt = {};
            return;
        }
        const gameplay::OpportunityId prompt = OpenPrompt();
        if (std::exchange(_prompt, prompt) != prompt) {
            _seenAt = HudState::Now();
            _answered = false;
        }
        if (!prompt.IsNone() && !_answered && HudState::Now() >= _seenAt + Habits.Reaction) _answered = Answer();
    }

    const HudState& State() const { return _hud->State; }
    bool Receives() const { return State().Receive && !State().Receive->Automatic && !State().Receive->Committed; }
    gameplay::OpportunityId OpenPrompt() const {
        return Receives() ? State().Receive->Opportunity : State().CurrentAimOpportunity();
    }

    /// False to look again in the next frame.
    bool Answer() {
        if (State().FirstBallChoice() && Habits.AttacksFirstBalls) return Spike();
        if (Receives()) return Pass();
        if (State().Attack) return Attack();
        if (State().Serve) return Serve();
        return State().Options ? Set() : Block();
    }

    /// A serve waits for him for ever, so he tries until it is sent.
    bool Serve() {
        if (Habits.Serves && !State().Marks.ServeSent && !State().Drag) TryServe();
        return false;
    }

    void TryServe() {
        if (const auto chip = Chip(ChipKind::Serve, Habits.ServeColumn)) return void(Hold(*chip));
        const Vec2 from = OnScreen(0.5f, 0.93f);
        const float u = ServeControls::Chips[static_cast<std::size_t>(Habits.ServeColumn)].U;
        const float depth = ServePower::Depth(State().ServeBar().SwipePower(Habits.ServeLength));
        const Vec2 way = OnCourt(u, depth) - from;
        Finger.Swipe(from, from + way / way.Length() * (Habits.ServeLength * Gesture::Scale()));
    }

    bool Pass() {
        using enum PlayerHabits::Pass;
        if (Habits.Passes == Never || !Due(State().Receive->ContactSimTime, Habits.PassLead)) return false;
        if (Habits.Passes == FreeBall) return SwipeTo(1);
        if (Habits.Passes == HoldThrough) return Hold(Middle());
        Finger.Tap(Chip(ChipKind::Pass, 0).value_or(Middle()));
        return true;
    }

    bool Set() {
        using enum PlayerHabits::Set;
        if (Habits.Sets == Never) return false;
        if (Habits.Sets == Tip && HudState::Now() < _seenAt + ChoiceChips::SetTapGuardSeconds) return false;
        if (Habits.Sets == Tip && _hud->Choices.SetterTipOffered()) return TapTip(ChipKind::SetterTip);
        if (const auto chip = Chip(ChipKind::Combination, 3); chip && Habits.Sets == Combination) return Tap(*chip);

        const auto chips = _hud->Choices.SetChips();
        const LabelledChip* set = &chips[static_cast<std::size_t>(Habits.SetLane)];
        if (!set->Available) set = &*std::ranges::max_element(chips, {}, &LabelledChip::Available);
        return Choose(ChipKind::Set, set->ScreenLane);
    }

    bool Attack() {
        using enum PlayerHabits::Attack;
        if (Habits.Attacks == Spike) return this->Spike();
        if (Habits.Attacks == Never || !MaySwing()) return false;
        return Habits.Attacks == Tip ? TapTip(ChipKind::Tip) : Tap(OnScreen(0.5f, 0.75f));
    }

    bool Spike() {
        if (!MaySwing() && !Habits.SwingLead) return false;
        if (const auto chip = Chip(ChipKind::Spike, Habits.AttackColumn)) return Hold(*chip);
        Hold(Middle());
        Finger.Move(Middle() + SpikeWay() * (0.5f * Gesture::Scale()));
        return true;
    }

    /// Straight up along the hitter's own side, aslant to the middle, and flat to a far column.
    Vec2 SpikeWay() const {
        const int side = SpikeChipSpots::SideOf(State().HitterU()), direction = Habits.AttackColumn - 1;
        if (direction == side) return {0.0f, -1.0f};
        return direction == 0 ? Vec2{-0.7f * static_cast<float>(side), -0.7f}
                              : Vec2{static_cast<float>(direction), 0.0f};
    }

    bool Block() { return Habits.BlockLane && Choose(ChipKind::Block, *Habits.BlockLane); }

    void WatchHeldFinger() {
        if (_hud && KeepsHolding()) return;
        Finger.Up();
        _holding = false;
    }

    bool KeepsHolding() const {
        if (State().ServeHold) return _hud->Serve.HoldPower() < Habits.ServePower;
        if (State().SpikeHold && !Habits.SwingLead) return _hud->Spike.HoldPower() < Habits.SpikePower;
        if (State().Dragging(GestureKind::Reception)) return true;
        return (State().SpikeHold || State().Drag) && !MaySwing();
    }

    bool MaySwing() const {
        if (!State().Attack) return true;
        return State().AttackWindowOpen(State().MatchNow()) && Due(State().Attack->ContactSimTime, Habits.SwingLead);
    }

    /// No later frame than the next comes nearer to that moment.
    bool Due(float contact, std::optional<float> lead) const {
        const float frame = engine::Time::Delta() * State().Match.Clock().TimeScale();
        return !lead || State().SecondsTo(contact) - 1.5f * frame <= *lead;
    }

    // ---- Places and deeds

    static Vec2 OnScreen(float across, float down) {
        return {across * engine::Screen::Size().X, down * engine::Screen::Size().Y};
    }
    static Vec2 Middle() { return OnScreen(0.5f, 0.6f); }
    Vec2 OnCourt(float u, float v) const {
        return CourtProjector().ToGui(gameplay::TeamSpace::OpponentCourtToWorld(State().User, u, v)).value_or(Middle());
    }
    std::optional<Vec2> Chip(ChipKind kind, int column) const {
        for (const DrawnChip& chip : _hud->Band.Drawn())
            if (chip.Kind == kind && chip.Column == column && !Habits.Swipes) return chip.Area.Center();
        return std::nullopt;
    }

    bool Tap(Vec2 at) {
        Finger.Tap(at);
        return true;
    }
    bool Hold(Vec2 at) {
        Finger.Down(at);
        return _holding = true;
    }
    bool SwipeTo(int lane) {
        const Vec2 way = lane == 1 ? Vec2{0.0f, -1.0f} : Vec2{static_cast<float>(lane - 1), 0.0f};
        Finger.Swipe(Middle(), Middle() + way * (0.25f * Gesture::Scale()));
        return true;
    }
    bool Choose(ChipKind kind, int lane) {
        const auto chip = Chip(kind, lane);
        return chip ? Tap(*chip) : SwipeTo(lane);
    }
    bool TapTip(ChipKind kind) {
        const CourtAim spot = SpikeChipSpots::Tip(Habits.AttackColumn - 1);
        return Tap(Chip(kind, Habits.AttackColumn).value_or(OnCourt(spot.U, spot.V)));
    }

    base::Subscription _looking;
    engine::Ref<MatchRunner> _runner;
    HudControls* _hud = nullptr;
    gameplay::OpportunityId _prompt;
    RealMoment _seenAt;
    bool _answered = false;
    bool _holding = false;
};

} // namespace presentation
