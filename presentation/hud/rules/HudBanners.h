#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/core/Rect.h"
#include "presentation/hud/rules/CourtHudLayout.h"

/// The banners over the court after a point and after the match: what stands on them, and where.
namespace presentation::HudBanners {

struct Words {
    std::string Title;
    /// May be empty.
    std::string Line;
};

/// In the player's language, from the match's English call and evidence.
Words ForResult(std::string_view label, std::string_view evidence, bool userScored);
std::string EvidenceWords(std::string_view fact);
std::string FinishWord(bool won);

/// Pixels from the top left.
struct Place {
    engine::Rect Body;
    engine::Rect Title;
    /// The stroke between title and line; this and `Line` are empty on a banner without a line.
    engine::Rect Rule;
    engine::Rect Line;
    /// The pill below the banner.
    engine::Rect Streak;
};

/// `endLine` is the height on the screen of the middle of the user's end line, when the camera sees it.
Place ForResult(const CourtHudLayout& layout, bool hasLine, std::optional<float> endLine);
/// Has no more than a body and a title.
Place ForFinish(const CourtHudLayout& layout, std::optional<float> endLine);
/// The top of a banner of that height.
float ApronTop(const CourtHudLayout& layout, float height, std::optional<float> endLine);

/// How large a banner is that long after it appeared.
float ResultScale(double shownSeconds, bool reducedMotion);
float FinishScale(double shownSeconds, bool reducedMotion);

} // namespace presentation::HudBanners
