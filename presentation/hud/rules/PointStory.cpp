/*
 * Collects a rally's contacts, the attackers on offer and the user's chosen one, then puts them
 * together as text when the point is decided. `Label` and `Evidence` only read this state, so they
 * have to be asked before `Forget` clears it. Their parts are joined by `Separator`, at which
 * `HudBanners` cuts them again.
 */
#include "presentation/hud/rules/PointStory.h"

#include <algorithm>

#include "gameplay/simulation/LaneChoiceChips.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/text/Loc.h"

namespace presentation {

using gameplay::ContactKind;
using gameplay::ContactRecord;
using gameplay::RallyEndReason;
using gameplay::RallyResult;

namespace {

// Puts `between` only where both sides have text, so a list can grow from an empty string without
// a leading separator.
std::string Together(std::string_view first, std::string_view second,
                     std::string_view between = PointStory::Separator) {
    std::string all(first);
    if (!first.empty() && !second.empty()) all += between;
    return all += second;
}

// The kind's value is its slot in `ByKind`, so `ContactKinds` must be greater than the largest
// value.
std::size_t Index(ContactKind kind) { return static_cast<std::size_t>(kind); }

} // namespace

void PointStory::Touched(const ContactRecord& contact) {
    _touches[contact.Team].ByKind[Index(contact.Kind)] = contact;
    _touches[contact.Team].Last = contact;
    const bool attacks = contact.Kind == ContactKind::Attack || contact.Kind == ContactKind::Tip;
    if (contact.Team != _match.Config().UserTeam) {
        if (attacks) _rivalAttacker = contact.PrimaryAthlete();
    } else if (contact.Kind == ContactKind::Set || contact.Kind == ContactKind::EmergencySet ||
               gameplay::IsAttackOverNet(contact.Kind)) {
        // Their attack was dug, and the ball played on: how it was read decides nothing any more.
        _committed.reset();
        _rivalAttacker.reset();
    }
}

// Without this, a contact or a choice from the rally before could be credited in the next.
void PointStory::Forget() {
    _touches = {};
    _threats.clear();
    _committed.reset();
    _rivalAttacker.reset();
}

std::string PointStory::Label(std::string_view call, const RallyResult& result) const {
    return Together(call, PointCredit(result));
}

std::string PointStory::Evidence(const RallyResult& result) const {
    // When the user's side is blocked, a fixed text replaces the match's evidence; the banner then
    // shows its shorter half, "BLOCKED".
    const bool blocked = result.Reason == RallyEndReason::BlockPoint && result.Scorer != _match.Config().UserTeam;
    return Together(BlockReadEvidence(result), blocked ? std::string_view("BLOCKED · BALL RETURNED") : result.Evidence);
}

// Looks only among the scorer's touches. The pointer leads into `_touches` and holds until the
// next `Touched` or `Forget`.
const ContactRecord* PointStory::Winner(const RallyResult& result) const {
    const Touches& touches = _touches[result.Scorer];
    const auto last = [&](ContactKind kind) {
        const auto& touch = touches.ByKind[Index(kind)];
        return touch ? &*touch : nullptr;
    };
    switch (result.Reason) {
        case RallyEndReason::Ace:
            return last(ContactKind::Serve);
        case RallyEndReason::AttackKill:
            return last(ContactKind::Attack);
        case RallyEndReason::TipKill:
            return last(ContactKind::Tip);
        case RallyEndReason::BlockPoint:
            return last(ContactKind::Block);
        case RallyEndReason::TouchOut:
            // A touch-out does not tell which kind of contact earned it, so the scorer's last one
            // counts.
            return touches.Last ? &*touches.Last : nullptr;
        // Other endings are nobody's merit, and `Label` is then the bare call.
        default:
            return nullptr;
    }
}

std::string PointStory::PointCredit(const RallyResult& result) const {
    const ContactRecord* touch = Winner(result);
    if (!touch) return {};
    if (result.Reason != RallyEndReason::BlockPoint) return Credit(result.Scorer, touch->PrimaryAthlete());
    std::string credits;
    // Everyone in the block is named. Joined by " & " instead of `Separator`, they stay one piece
    // when the banner cuts the label.
    for (const gameplay::AthleteId blocker : touch->Participants)
        credits = Together(credits, Credit(result.Scorer, blocker), " & ");
    return credits;
}

// Says nothing unless the user had committed to an attacker. A point for the user mentions the
// read only if the block made it; a lost one compares the chosen attacker with the one who hit
// last. If another hit from a lane labelled LEFT, the result is "WRONG READ · LEFT WAS OPEN".
std::string PointStory::BlockReadEvidence(const RallyResult& result) const {
    if (!_committed) return {};
    const gameplay::TeamSide user = _match.Config().UserTeam;
    if (result.Scorer == user) return result.Reason == RallyEndReason::BlockPoint ? "YOUR READ · BLOCK" : "";
    if (!_rivalAttacker) return {};
    if (_rivalAttacker == _committed) return "RIGHT READ · BEATEN";
    const auto threat =
        std::find_if(_threats.begin(), _threats.end(), [&](const auto& t) { return t.Attacker == *_rivalAttacker; });
    // An attacker who was not among the choices has no known lane, so only the wrong read is told.
    if (threat == _threats.end()) return std::string(WrongRead);
    // The lane is the attacker's, hence the label is asked for the opponent's side.
    const auto lane = gameplay::LaneChoiceChips::ScreenLaneLabel(Opponent(user), threat->Lane);
    return std::string(WrongRead) + " · " + std::string(lane) + " WAS OPEN";
}

std::string PointStory::Credit(gameplay::TeamSide side, gameplay::AthleteId athlete) const {
    const auto& name = _match.Team(side).Roster().Get(athlete).Name;
    return "#" + std::to_string(gameplay::LaneChoiceChips::JerseyNumber(athlete)) + " " + Surname(name);
}

// Takes what follows the last space, so only the final word of a longer surname remains; a name
// without a space is used whole.
std::string PointStory::Surname(std::string_view name) {
    const std::size_t space = name.rfind(' ');
    return Loc::UpperName(space == name.npos ? name : name.substr(space + 1));
}

} // namespace presentation
