#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Rect.h"
#include "gameplay/core/MatchEvent.h"
#include "presentation/hud/HudLessons.h"
#include "presentation/hud/input/Gesture.h"
#include "presentation/hud/rules/CueLine.h"
#include "presentation/hud/rules/Moment.h"
#include "presentation/hud/rules/PowerBar.h"
#include "presentation/hud/rules/SpikeChipSpots.h"

namespace gameplay {
class MatchSimulation;
} // namespace gameplay

namespace presentation {

class LiveMatch;

/// What the user has entered for the open prompts, as far as the display shows or grades it.
struct HudMarks {
    /// The user's serve was sent, or waits for the whistle.
    bool ServeSent = false;
    std::optional<std::int32_t> ChosenOption;
    /// The match's step in which a setter tip was sent.
    std::optional<std::int64_t> SetterTipTick;
    std::optional<gameplay::AthleteId> CommittedThreat;
    gameplay::OpportunityId AnsweredServe;
    gameplay::OpportunityId AnsweredAttack;
    gameplay::ShotKind Shot = gameplay::ShotKind::Spike;
    /// A reception that was tapped before its window.
    gameplay::OpportunityId EarlyArmed;

    // Whoever grades the contact clears these two.
    /// Of `PassRing`. Known at the tap: the ring's bands are gone with its prompt.
    std::optional<std::string_view> ReceiveTapGrade;
    /// Match seconds by which the finger came before the planned contact.
    std::optional<float> ReleasedAttackLead;
    /// The swing behind `ReleasedAttackLead` was the team's first touch.
    bool FirstBallLead = false;
    /// Whoever swung at a first touch stood ready when the finger came.
    bool ReceiveSettled = false;
};

/// What all parts of the match display share for one match, and the questions that several of them ask.
class HudState {
public:
    /// A set that was swiped before its options were there.
    struct PrimedSet {
        /// None until the finger is lifted. Whom it points at is known only with the options.
        std::optional<Gesture> Swipe;
        RealMoment Until;
        std::int32_t Rally = 0;
        /// The flight on which the set will be played.
        std::optional<std::int32_t> Segment;
        /// That flight begins only with the user's reception.
        bool FromReception = false;
    };

    struct Countdown {
        RealMoment Until;
        bool Silent = true;
    };

    /// The last rally, in the match's English.
    struct PointResult {
        /// Empty from the next serve on.
        std::string Label;
        std::string Evidence;
        gameplay::TeamSide Scorer{};
        RealMoment At;
    };

    /// Points of one team in a row.
    struct PointStreak {
        std::optional<gameplay::TeamSide> Team;
        int Count = 0;
        /// In the player's language; empty when there is nothing to tell.
        std::string Text;
        RealMoment Until;
    };

    /// Runner and match must live as long.
    HudState(LiveMatch& runner, gameplay::MatchSimulation& match);

    LiveMatch& Runner;
    gameplay::MatchSimulation& Match;
    const gameplay::TeamSide User;
    /// Never null.
    HudLessons* Lessons;
    /// Every grade and every cue is shown, as in a warm-up.
    bool TrainingFeedback = false;

    // ---- The user's open prompts; null for none

    std::shared_ptr<const gameplay::ServePromptEvent> Serve;
    std::shared_ptr<const gameplay::ReceivePromptEvent> Receive;
    std::shared_ptr<const gameplay::PlayOptionsChangedEvent> Options;
    std::shared_ptr<const gameplay::AttackPromptEvent> Attack;
    std::shared_ptr<const gameplay::DefenseOptionsChangedEvent> Threats;
    /// A ring last asked for a finger then.
    RealMoment LastAsked;
    RealMoment OptionsShown;
    RealMoment ThreatsShown;
    HudMarks Marks;
    /// The block leaves room for a tip; set by whoever looks at the lanes.
    bool TipMoment = false;

    // ---- Fingers, and what they left for later

    std::optional<Gesture> Drag;
    /// The column of a serve chip.
    std::optional<HeldChip<int>> ServeHold;
    std::optional<HeldChip<SpikeChip>> SpikeHold;
    std::optional<ChipPress> OnChip;
    bool HasLeftChip() const { return OnChip && OnChip->HasLeft; }
    bool HoldsChip() const { return (ServeHold || SpikeHold) && !HasLeftChip(); }
    /// Is played when the attack's window opens.
    std::optional<CourtAim> ArmedTip;
    PrimedSet Primed;
    RealMoment BufferedReceiveUntil;
    RealMoment ReceiptUntil;
    /// Where the last GUI pass drew buttons and chips: no gesture begins there.
    std::vector<engine::Rect> ButtonRects;
    /// Where it drew the line that asks for a tap to tip; empty for none.
    engine::Rect TipPrompt;

    // ---- Interruptions

    /// No press counts before every finger has been lifted.
    bool WaitsForRelease = true;
    /// Something of the application covers the match.
    bool OverlayOpen = false;
    std::optional<Countdown> Resuming;
    bool MatchOver = false;

    // ---- What there is to tell

    CueLine Cue;
    PointResult Result;
    PointStreak Streak;
    int UserServesSeen = 0;
    int OpponentServesSeen = 0;
    /// The other team has rotated since the last serve.
    bool ScoutAfterRotation = false;

    // ---- Clocks

    static RealMoment Now();
    /// Of what a finger does in this frame. Never after a contact that is still open.
    InputStamp Stamp() const;
    /// Runs on between the match's steps, as do the moments by which it grades a finger.
    MatchMoment MatchNow() const;
    MatchMoment MappedOrNow(InputStamp stamp) const;
    /// Match seconds until a time of the match's.
    float SecondsTo(float simTime) const;
    /// A command of the next frame might come too late for that time.
    bool LastFrameBefore(float simTime) const;

    // ---- Preferences

    static bool ChipsAllowed();
    static bool SwipesAllowed();
    /// Prompts may speak of swipes.
    static bool SwipeWords();

    // ---- Questions

    bool Paused() const;
    /// The match runs uncovered, and no finger from before is left.
    bool InputOpen() const { return !Paused() && !WaitsForRelease && !OverlayOpen; }
    /// The player uses chips, and neither a gesture, a pause nor a replay hides them.
    bool ChipsShow() const;
    bool WarmUpHolds() const;
    bool Dragging(GestureKind kind) const { return Drag && Drag->Is(kind); }
    /// The prompt that a gesture would answer.
    gameplay::OpportunityId CurrentAimOpportunity() const;
    /// The flight on which the next contact is planned.
    std::optional<std::int32_t> PlannedSegment() const;

    bool CanPrimeServe() const;
    bool CanPrimeSet() const;

    bool ReceptionWindowOpen() const;
    /// The open reception was tapped before its window.
    bool EarlyArmed() const { return Receive && Receive->Opportunity == Marks.EarlyArmed; }
    /// Its window has opened since, so that a second tap makes it better.
    bool MayTapAgain() const { return EarlyArmed() && ReceptionWindowOpen(); }
    /// A tap counts from the moment it is sent: the match takes a few frames to confirm it.
    bool ReceptionTapped() const { return Receive && (Receive->Committed || Marks.ReceiveTapGrade); }
    /// The open reception may be struck straight back.
    bool FirstBallChoice() const { return Receive && Receive->CanAttack && !Receive->Committed && !Receive->Automatic; }
    /// The open reception is of a spike or a block.
    bool HardDig() const;
    bool LeaveBallOffered() const;

    bool ServeAnswered() const { return Serve && Serve->Opportunity == Marks.AnsweredServe; }
    bool AttackAnswered() const { return Attack && Attack->Opportunity == Marks.AnsweredAttack; }
    bool AttackWindowOpen(MatchMoment at) const;
    bool TipMomentOpen() const { return TipMoment && Attack; }
    /// Of the open attack, else of the first-ball choice.
    std::optional<gameplay::AthleteId> SpikeHitter() const;
    /// Where he strikes, across his own court. Only with a hitter.
    float HitterU() const;
    PowerBar ServeBar() const { return PowerBar::OfServe(Match); }
    PowerBar SpikeBar() const { return PowerBar::OfSpike(Match, SpikeHitter()); }

    /// Says for a moment that a touch has arrived; else empty.
    std::string InputReceipt() const;

    // ---- Deeds

    void Send(gameplay::MatchCommandPtr command);
    /// Sends the answer to a prompt. What changes in `Marks` from here on is taken back if the match rejects it.
    void Answer(gameplay::MatchCommandPtr command, const LessonInput& input);
    void TakeBack(const gameplay::MatchCommand& rejected);
    /// Shows the text of a key as a cue.
    void Say(std::string_view key);

    void CancelGesture() { Drag.reset(); }
    void ClearSelectionBuffer() { Primed.Swipe.reset(); }
    /// Off, no set can be swiped before its options.
    void EnableSelectionBuffer(bool enabled);
    /// Forgets what the fingers are doing.
    void DropFingers();
    /// Drops all fingers, and ignores new ones until all are lifted.
    void AwaitRelease();
    /// As `AwaitRelease`, and ends the resume countdown.
    void SuspendInteraction();
    /// Uncovers the match, and lets it go on after so many real seconds.
    void ShowResumeCountdown(float seconds);
    void ResumeAfterCountdown();
    /// Forgets all prompts, with what was entered for them.
    void ResetPrompts();

private:
    gameplay::MatchCommandPtr _lastAnswer;
    HudMarks _marksBefore;
    bool _selectionBufferEnabled = true;
};

} // namespace presentation
