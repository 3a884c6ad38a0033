#pragma once

#include <cstdint>

#include "gameplay/core/Contact.h"
#include "gameplay/core/MatchTerms.h"

namespace presentation {

enum class LessonInputSource : std::int32_t { None = 0, Swipe = 1, BufferedSwipe = 2, Chip = 3, Drag = 4, Tap = 5 };

/// Something that the player did and the display passed on to the match.
struct LessonInput {
    gameplay::PromptKind Prompt = gameplay::PromptKind::Serve;
    LessonInputSource Source = LessonInputSource::None;
    /// -1 for none.
    int ScreenLane = -1;
    gameplay::ShotKind Shot = gameplay::ShotKind::Spike;
    gameplay::AttackDirection Direction = gameplay::AttackDirection::Line;
};

/// What warm-ups and hints add to the match display. By itself it answers as if there were none.
class HudLessons {
public:
    virtual ~HudLessons() = default;

    virtual bool HintVisible() const { return false; }
    /// Ends the hint that shows.
    virtual void LessonInputAccepted(const LessonInput&) {}

    // The warm-up plays that touch for the player.
    virtual bool SetMadeForPlayer() const { return false; }
    virtual bool SwingMadeForPlayer() const { return false; }
    /// A feed, or a touch that was made for the player: it gets no grade.
    virtual bool MadeForPlayer(const gameplay::ContactRecord&) const { return false; }
};

} // namespace presentation
