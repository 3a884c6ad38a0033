/*
 * Turns the match's events into one verdict for each ball and moves the series on. Publish stores
 * the user's prompts in _rep and passes contacts to NoteContact, which scores digs and blocks at
 * the touch and hands balls to the carts. When the rep ends, EndRep has Judge score a ball that
 * has no verdict yet, and then clears _rep. Score updates the count, hits and streak, and prepares
 * the next ball or closes the series. _rep.Judged keeps a ball from being scored twice.
 */
#include <algorithm>

#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/text/Loc.h"
#include "presentation/training/rules/WarmUpCoach.h"

namespace presentation {

namespace {

using gameplay::ContactKind;
using gameplay::RallyEndReason;

/// The height at which a ball on its way down is handed to the carts.
constexpr float HandOverHeight = WarmUpCarts::Rim + WarmUpCarts::HandOver;
// Slack for a set's landing, used when no drop into a cart was worked out.
constexpr float CartSlack = 0.3f;
/// Seconds for which a ball is watched after it lies in its cart.
constexpr float AfterDrop = 0.25f;
// Seconds for which a dig stays in view: the least time with a drop, the whole time without one.
constexpr float DigShown = 1.1f;
/// A blocked ball that is played on would soon ask for blocks that do not count.
constexpr float AfterBlockedBall = 0.2f;

bool IsSet(ContactKind kind) { return kind == ContactKind::Set || kind == ContactKind::EmergencySet; }

} // namespace

void WarmUpCoach::Publish(const gameplay::MatchEventPtr& event) {
    using namespace gameplay;
    // The type of the kept pointer selects the event, so other events leave it alone. A newer
    // prompt of the same type replaces the older one.
    const auto remember = [&]<typename Prompt>(std::shared_ptr<const Prompt>& kept) {
        if (auto prompt = std::dynamic_pointer_cast<const Prompt>(event); prompt && prompt->Team == User())
            kept = std::move(prompt);
    };
    remember(_rep.Serve);
    remember(_rep.Receive);
    remember(_rep.Sets);
    remember(_rep.Attack);
    remember(_rep.Threats);
    // An automatic reception leaves the flag as it was.
    if (const auto* receive = As<ReceivePromptEvent>(event); receive && receive->Team == User() && !receive->Automatic)
        _rep.Diving = receive->RequiresDive;
    if (const auto* block = As<BlockCommittedEvent>(event); block && block->Team == User())
        _rep.Blocked = block->TargetAttacker;
    if (const auto* contact = As<ContactResolvedEvent>(event)) {
        // Tested before NoteContact, so the block that scores does not end the rep itself. The
        // next contact by either team does.
        if (_playing == WarmUpExercise::Block && _rep.Judged) _match.EndRepAfter(AfterBlockedBall);
        if (contact->Record.Team != User())
            _rep.RivalHasSet |= IsSet(contact->Record.Kind);
        else if (!_rep.Dropped)
            NoteContact(contact->Record);
    }
    // Comes last, because EndRep clears what the steps above have stored.
    if (const auto* rep = As<RepEndedEvent>(event)) EndRep(*rep);
}

void WarmUpCoach::NoteContact(const gameplay::ContactRecord& record) {
    const bool isOpen = !_rep.Judged;
    switch (record.Kind) {
        case ContactKind::Receive:
            _rep.Received = true;
            // In other exercises the received ball has to be played on, so it must not go to a
            // cart.
            if (_playing != WarmUpExercise::Pass) break;
            HandToCarts();
            // Reads the drop, so it has to follow HandToCarts. The pass itself is judged when the
            // rep ends.
            EndRepAfterDrop(0.5f, 2.0f);
            break;
        case ContactKind::FreeBall:
            // Sent over the net, but not missed.
            _rep.Received = true;
            break;
        case ContactKind::Dig:
            if (_playing != WarmUpExercise::Dive || !isOpen) break;
            // A dig succeeds at the touch, wherever the ball flies next; the cart has no say in
            // the verdict.
            Score(_rep.Diving ? "diving-save" : "dug-up", true);
            HandToCarts();
            EndRepAfterDrop(DigShown, DigShown);
            break;
        case ContactKind::Set:
        case ContactKind::EmergencySet:
            if (_playing == WarmUpExercise::Set) HandToCarts();
            break;
        case ContactKind::Attack:
        case ContactKind::Tip:
            _rep.Swung = true;
            break;
        case ContactKind::Block:
            if (_playing == WarmUpExercise::Block && isOpen) Score("blocked", true);
            break;
        default:
            break;
    }
}

// Works out the whole drop in advance, from the place and speed the ball will have when it sinks
// to HandOverHeight. Without a flight, carts or such a moment, the old drop stays stored, and its
// rally number tells whether it still counts.
void WarmUpCoach::HandToCarts() {
    const auto& flight = _match.Ball().Plan();
    if (!flight || _carts.Count() == 0) return;
    const auto time = flight->SimTimeDescendingTo(HandOverHeight);
    if (!time) return;
    _drop = _carts.Drop(flight->PositionAt(*time), flight->VelocityAt(*time), *time);
    _dropRally = _match.Rules().RallyId();
}

void WarmUpCoach::EndRepAfterDrop(float atLeast, float withoutDrop) {
    const CartDrop* drop = PresentDrop();
    // A drop that ends in 1.4 s gives 1.65 s with the added AfterDrop, which beats the 0.5 s asked
    // for a pass. Without a drop, a pass gets 2 s.
    _match.EndRepAfter(drop ? std::max(atLeast, drop->EndSimTime() - _match.Clock().SimTime() + AfterDrop)
                            : withoutDrop);
}

// Points into _drop, so the result must not be kept beyond the next HandToCarts. A drop from an
// earlier rally counts as none.
const CartDrop* WarmUpCoach::PresentDrop() const {
    return _drop && _dropRally == _match.Rules().RallyId() ? &*_drop : nullptr;
}

void WarmUpCoach::EndRep(const gameplay::RepEndedEvent& rep) {
    // Has to run before _rep is cleared, as the verdict is read from it. It may also set
    // _seriesOver or _nextPending, which are tested below.
    if (!_rep.Dropped && !_rep.Judged) Judge(rep);
    _rep = {};
    _playing = _exercise;
    if (_seriesOver) {
        _awaitingChoice = true;
    } else if (_nextPending) {
        PrepareBall();
        _match.SetFeed(Feed());
    }
    _nextPending = false;
}

void WarmUpCoach::Judge(const gameplay::RepEndedEvent& rep) {
    const bool comesDown = _playing == WarmUpExercise::Serve || _playing == WarmUpExercise::Spike;
    // Exercises other than serve and spike clear the mark of an earlier landing.
    _landing = comesDown ? rep.Landing : std::nullopt;
    const auto [verdict, good] = VerdictOn(rep);
    Score(verdict, good);
}

// Digs and blocks that succeed are scored at the touch, so for those two exercises only failures
// are left here.
std::pair<std::string_view, bool> WarmUpCoach::VerdictOn(const gameplay::RepEndedEvent& rep) const {
    const CartDrop* drop = PresentDrop();
    switch (_playing) {
        case WarmUpExercise::Serve:
            if (rep.Reason != RallyEndReason::Ace || !rep.Landing)
                return {rep.Reason == RallyEndReason::ServeIntoNet ? "net" : "out", false};
            if (Target().Contains(*rep.Landing, WarmUpTarget::LineSlack)) return {"on-target", true};
            return {"in-missed-the-zone", false};
        case WarmUpExercise::Pass:
            if (!_rep.Received) return {"missed", false};
            if (drop && drop->Cart == 0) return {"in-the-cart", true};
            return {drop && drop->TouchedRim ? "off-the-rim" : "missed-the-cart", false};
        case WarmUpExercise::Set:
            return VerdictOnSet(rep);
        case WarmUpExercise::Spike:
            return VerdictOnSpike(rep);
        case WarmUpExercise::Block: {
            if (!_rep.Blocked) return {"no-block", false};
            const auto hitter = RivalHitter();
            // If the hitter is not known, a committed block reads as too late.
            return {hitter && *hitter != *_rep.Blocked ? "wrong-hitter" : "too-late", false};
        }
        case WarmUpExercise::Dive:
            break;
    }
    return {"down", false};
}

std::pair<std::string_view, bool> WarmUpCoach::VerdictOnSet(const gameplay::RepEndedEvent& rep) const {
    const CartDrop* drop = PresentDrop();
    // Without a drop, the landing point decides, with some slack around the lit cart.
    if (!drop) {
        const bool isIn = rep.Landing && Target().Contains(*rep.Landing, CartSlack);
        return {isIn ? "in-the-cart" : "wrong-cart", isIn};
    }
    if (drop->Cart == static_cast<int>(_lit)) return {"in-the-cart", true};
    // Only a ball that went into no cart (Cart below 0) and came down nearest the lit one was off
    // the rim. _targets must not be empty here, since the result is dereferenced.
    const auto nearest = std::ranges::min_element(_targets, {}, [&](const WarmUpTarget& target) {
        return base::Vec3::HorizontalDistance(target.Center, drop->Path.front());
    });
    return {drop->Cart < 0 && *nearest == Target() ? "off-the-rim" : "wrong-cart", false};
}

std::pair<std::string_view, bool> WarmUpCoach::VerdictOnSpike(const gameplay::RepEndedEvent& rep) const {
    // Comes first, since without a swing the reason for the rally's end says nothing about the
    // player's aim.
    if (!_rep.Swung) return {"no-swing", false};
    if (rep.Reason == RallyEndReason::AttackKill || rep.Reason == RallyEndReason::TipKill) {
        if (!rep.Landing) return {"net", false};
        const bool isIn = Target().Contains(*rep.Landing, WarmUpTarget::LineSlack);
        return {isIn ? "on-target" : "in-missed-the-zone", isIn};
    }
    const bool isOut = rep.Reason == RallyEndReason::AttackOut || rep.Reason == RallyEndReason::AttackAntenna;
    return {isOut ? "out" : "net", false};
}

// Call it once for a ball: each call moves _ball on, and the callers check _rep.Judged for that.
void WarmUpCoach::Score(std::string_view verdict, bool good) {
    _verdict = Loc::T("warm-up.coach.verdict." + std::string(verdict));
    _verdictGood = good;
    ++_verdictSerial;
    _rep.Judged = true;
    _hits += good;
    _streak = good ? _streak + 1 : 0;
    // The equality holds on one ball of the series, and erase returns 0 for an exercise that was
    // not being taught, so Taught is raised only for a real lesson.
    if (++_ball == TaughtBalls && _teach.erase(_exercise) > 0) Taught.Raise(_exercise);
    if (_ball >= Balls) {
        _results[WarmUpExercises::PlaceOf(_exercise)] = _hits;
        SeriesFinished.Raise(_exercise, _hits);
        _seriesOver = true;
        _match.HoldReps = true;
    } else if (_match.Phase() == gameplay::MatchPhase::InPlay) {
        _nextPending = true;
    } else {
        PrepareBall();
        _match.SetFeed(Feed());
    }
}

} // namespace presentation
