#pragma once

#include <string>
#include <string_view>

#include "presentation/hud/rules/Moment.h"

namespace presentation {

/// The short line of words under the scoreboard: what the display itself says, and what the match calls out.
/// `feedback` is on in warm-ups, where timing and everyday praise are called out too.
class CueLine {
public:
    static constexpr float ShownSeconds = 1.2f;
    /// For so long after an important cue, ordinary ones are left out.
    static constexpr float ImportantSeconds = 0.8f;

    /// Words in the player's language.
    void Show(std::string words, RealMoment now);
    /// As `Show`; other cues keep away for `hold` seconds. Without words, nothing.
    void Announce(std::string words, float hold, RealMoment now);
    /// A cue in the match's English, of the user's team or of none.
    void Hear(std::string_view cue, bool feedback, RealMoment now);
    /// A cue of the other team. Only its free balls matter.
    void HearRival(std::string_view cue, RealMoment now);

    /// Empty when there is nothing to show.
    std::string_view Words(RealMoment now, bool feedback) const;
    /// An important cue still has the line for itself.
    bool Held(RealMoment now) const { return now < _importantUntil; }

    /// A cue that says that the ball comes over without an attack.
    static bool TheirFreeBall(std::string_view cue);
    /// Everyday praise, in the player's language.
    static bool AmbientCue(std::string_view words);
    /// The words, or nothing when a match leaves them out.
    static std::string FeedbackCueWords(std::string words, bool feedback);

private:
    std::string _words;
    /// Only feedback gives these words.
    bool _isFeedback = false;
    RealMoment _until;
    RealMoment _importantUntil;
};

} // namespace presentation
