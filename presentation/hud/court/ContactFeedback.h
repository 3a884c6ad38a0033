#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "engine/core/Color.h"
#include "engine/core/Rect.h"
#include "gameplay/core/MatchEvent.h"
#include "presentation/hud/rules/Moment.h"

namespace presentation {

class CourtLabels;
struct HudSkin;
class HudState;
class HudTexts;

/// Grades the touches of the user's team, and shows the grade beside the athlete.
class ContactFeedback {
public:
    static constexpr float HoldSeconds = 1.4f;

    explicit ContactFeedback(HudState& state) : _state(state) {}

    void Show(const gameplay::ContactResolvedEvent& contact);
    /// A touch was graded just now, whether or not the grade is drawn.
    bool Fresh() const;
    /// "PERFECT", "GOOD", "OK", "POOR", "EARLY" or "LATE"; empty before the first.
    std::string_view LastGrade() const { return _grade; }
    /// What there is to show now, in English; empty for nothing.
    std::string_view Text() const;
    /// The same in the player's language.
    std::string_view Display(const HudTexts& texts) const;

    void Draw(const HudSkin& skin, CourtLabels& labels);

private:
    float SecondsLeft() const;
    /// The attack is the team's first touch, and is judged by a reception's ring.
    bool TimedAsPass() const;
    std::string_view GradeAttack(float lead) const;
    std::string_view ContactName() const;
    std::optional<engine::Rect> FindPlace(const HudSkin& skin, const CourtLabels& labels);

    HudState& _state;
    std::string_view _grade;
    gameplay::AthleteId _athlete;
    gameplay::ContactKind _kind{};
    /// The user timed it.
    bool _manual = false;
    bool _poorPass = false;
    bool _pancake = false;
    /// A dig that was played like a pass.
    bool _passMotion = false;
    RealMoment _until;
    /// None until room has been found.
    std::optional<engine::Rect> _place;
    std::vector<engine::Rect> _obstacles;
};

} // namespace presentation
