/*
 * Turns the match's English result strings into the words of a banner in the player's language,
 * and works out where the banner stands and how large it is drawn. A label or evidence is cut at
 * `PointStory::Separator`, at most one extra fact is chosen, and only then are the parts
 * translated, so the English texts matched here must agree with those that `PointStory` and the
 * match write. The rectangles all derive from `CourtHudLayout::Unit` and from `ApronTop`, which
 * both kinds of banner share. Nothing is stored between calls.
 */
#include "presentation/hud/rules/HudBanners.h"

#include <algorithm>
#include <array>
#include <vector>

#include "base/Numbers.h"
#include "base/Text.h"
#include "gameplay/simulation/Labels.h"
#include "presentation/hud/rules/PointStory.h"
#include "presentation/text/Loc.h"

namespace presentation {

namespace {

namespace labels = gameplay::labels;

constexpr std::string_view Point = "POINT — ";
// Starts with a space, so that cutting it off leaves the lane's bare name for translation.
constexpr std::string_view WasOpen = " WAS OPEN";

struct Fact {
    std::string_view English;
    std::string_view Key;
};

constexpr std::array Facts{
    Fact{"YOUR READ", "hud.evidence.your-read"}, Fact{"RIGHT READ", "hud.evidence.right-read"},
    Fact{"BEATEN", "hud.evidence.beaten"},       Fact{"WRONG READ", "hud.evidence.wrong-read"},
    Fact{"BLOCKED", "hud.evidence.blocked"},     Fact{"BALL RETURNED", "hud.evidence.ball-returned"},
};

/// How the ball fell: every call that these explain has said it already.
constexpr std::array<std::string_view, 6> Repetitions{
    labels::Out,    labels::BallDown,    labels::OutsideTheAntenna, labels::NoHitsRemaining,
    "INTO THE NET", "JUMP SERVE MISSED",
};

// The pieces are views into `text` and must not outlive it. There is at least one, even for an
// empty text, so callers may take the first unasked.
std::vector<std::string_view> Pieces(std::string_view text) {
    std::vector<std::string_view> pieces;
    for (std::size_t end; (end = text.find(PointStory::Separator)) != text.npos;
         text.remove_prefix(end + PointStory::Separator.size()))
        pieces.push_back(text.substr(0, end));
    pieces.push_back(text);
    return pieces;
}

// Leaves one fact for the banner's single line: of "RIGHT READ · BEATEN" it keeps "BEATEN". Of
// equally short ones the first wins.
std::string_view Shortest(std::string_view evidence) {
    const auto pieces = Pieces(evidence);
    return *std::min_element(pieces.begin(), pieces.end(),
                             [](auto a, auto b) { return base::Units(a) < base::Units(b); });
}

// `widest` is in layout units, but 94% of the court is the limit: with a court of 400 pixels and a
// unit of 20, a `widest` of 21 asks for 420 and gets 376.
engine::Rect Centered(const CourtHudLayout& layout, float top, float widest, float height) {
    const float width = std::min(0.94f * layout.Court.Width, widest * layout.Unit);
    return {layout.Court.Center().X - width * 0.5f, top, width, height};
}

// Starts at 1 + `pop` and falls in a straight line to 1 after `seconds`; the clamp keeps it there
// afterwards.
float Scale(double shownSeconds, bool reducedMotion, float pop, float seconds) {
    if (reducedMotion) return 1.0f;
    return 1.0f + pop * base::Clamp01(1.0f - static_cast<float>(shownSeconds) / seconds);
}

} // namespace

HudBanners::Words HudBanners::ForResult(std::string_view label, std::string_view evidence, bool userScored) {
    const auto pieces = Pieces(label);
    std::string_view call = pieces[0];
    if (call.starts_with(Point)) call.remove_prefix(Point.size());
    std::string fact;
    // The label's second piece, who made the point, goes before any evidence and stays
    // untranslated because it holds a name. Evidence that merely repeats the call leaves the line
    // without a fact.
    if (pieces.size() > 1 && !pieces[1].empty())
        fact = pieces[1];
    else if (const auto why = Shortest(evidence); std::ranges::find(Repetitions, why) == Repetitions.end())
        fact = EvidenceWords(why);

    // Where a ball is sent over and where it arrives, many languages name it differently.
    const bool fellHere = !userScored && label.starts_with(labels::CallFreeBall);
    Words words{Loc::T(userScored ? "hud.banner.your-point" : "hud.banner.their-point"),
                fellHere ? Loc::T("hud.cue.free-ball-fell") : Loc::Core(call)};
    if (!fact.empty()) words.Line += std::string(PointStory::Separator) + fact;
    return words;
}

// Whole facts are looked up first, then the lane pattern: "LEFT WAS OPEN" becomes "LEFT", which is
// translated and put into the lane sentence. Anything else goes to `Loc::Core` as it is.
std::string HudBanners::EvidenceWords(std::string_view fact) {
    for (const Fact& known : Facts)
        if (fact == known.English) return Loc::T(known.Key);
    if (!fact.ends_with(WasOpen)) return Loc::Core(fact);
    fact.remove_suffix(WasOpen.size());
    return Loc::F("hud.evidence.lane-open", Loc::Core(fact));
}

std::string HudBanners::FinishWord(bool won) { return Loc::T(won ? "hud.finish.victory" : "hud.finish.defeat"); }

HudBanners::Place HudBanners::ForResult(const CourtHudLayout& layout, bool hasLine, std::optional<float> endLine) {
    const float u = layout.Unit;
    // Room for the parts below: the title ends at 2.8 units, the rule starts at 2.85 and the line
    // fills 3.05 to 4.3. Change these together.
    const float height = (hasLine ? 4.5f : 3.2f) * u;
    const engine::Rect body = Centered(layout, ApronTop(layout, height, endLine), 21.0f, height);
    Place place{.Body = body,
                .Title = {body.X + 0.6f * u, body.Y + 0.2f * u, body.Width - 1.2f * u, 2.6f * u},
                .Rule = {},
                .Line = {},
                .Streak = {body.Center().X - 4.0f * u, body.YMax() + 0.25f * u, 8.0f * u, 1.7f * u}};
    if (hasLine) {
        // At least two pixels thick, so that the rule does not vanish on a small layout.
        place.Rule = {body.X + 0.14f * body.Width, body.Y + 2.85f * u, 0.72f * body.Width, std::max(2.0f, 0.12f * u)};
        place.Line = {body.X + 0.6f * u, body.Y + 3.05f * u, body.Width - 1.2f * u, 1.25f * u};
    }
    return place;
}

HudBanners::Place HudBanners::ForFinish(const CourtHudLayout& layout, std::optional<float> endLine) {
    const float u = layout.Unit;
    const float height = 5.4f * u;
    const engine::Rect body = Centered(layout, ApronTop(layout, height, endLine), 22.0f, height);
    return {.Body = body,
            .Title = {body.X + 0.6f * u, body.Y + 0.35f * u, body.Width - 1.2f * u, height - 0.7f * u},
            .Rule = {},
            .Line = {},
            .Streak = {}};
}

// The banner goes just below the end line, or at 78% of the court when that is not known, but no
// higher than 55%. With a court of 1000 pixels from 0, a unit of 20, a height of 90 and the bottom
// at 850, the wanted 780 is pulled up to 752.
float HudBanners::ApronTop(const CourtHudLayout& layout, float height, std::optional<float> endLine) {
    const engine::Rect court = layout.Court;
    const float wanted = endLine ? *endLine + 0.6f * layout.Unit : court.Y + 0.78f * court.Height;
    const float highest = court.Y + 0.55f * court.Height;
    // The inner maximum keeps the clamp's range in order when there is little room; the 55% limit
    // then wins over the distance from the bottom.
    return base::Clamp(wanted, highest, std::max(highest, layout.Bottom.Y - height - 0.4f * layout.Unit));
}

float HudBanners::ResultScale(double shownSeconds, bool reducedMotion) {
    return Scale(shownSeconds, reducedMotion, 0.25f, 0.18f);
}

float HudBanners::FinishScale(double shownSeconds, bool reducedMotion) {
    return Scale(shownSeconds, reducedMotion, 0.35f, 0.22f);
}

} // namespace presentation
