/*
 * Finds texts that do not fit their place on a built screen and makes them smaller. Fit waits
 * until the screen is laid out, then Settle lets an Inspector walk what can be seen and hands each
 * finding to Mend, which picks the text for Shrink. As long as something shrank, another look
 * follows, because a smaller text can move its neighbours. The sizes that were found stay in
 * `_sizes`, and Recall sets them at once when the same text is built again.
 */
#include "presentation/shell/LayoutGuard.h"

#include <algorithm>
#include <cmath>

#include "engine/menu/Panel.h"
#include "engine/platform/Application.h"
#include "engine/platform/Screen.h"
#include "engine/text/TextService.h"
#include "presentation/text/Loc.h"

namespace presentation {

using engine::Rect;
using engine::menu::Style;

namespace {

constexpr double FirstLook = 160.0;
constexpr double NextLook = 130.0;
// Passes count from 0, so there are eight at most. The last one still shrinks, but nobody looks at
// its result.
constexpr int LastPass = 7;

// Both limits hold, and the larger wins: a text of 20 stops at 12, one of 12 stops at 8 and not at
// 7.2.
constexpr float SmallestShare = 0.6f;
constexpr float SmallestSize = 8.0f;
/// One line jumps to the size that fills so much of its place; several lines take a step.
constexpr float FilledShare = 0.96f;
constexpr float LinesStep = 0.9f;

// Units that are not seen.
constexpr float WidthSlack = 1.5f;
/// A text that wraps does so sooner.
constexpr float WrapSlack = 0.05f;
constexpr float EdgeSlack = 2.0f;
constexpr float TextOverlap = 3.0f;
constexpr float MarkOverlap = 4.0f;
/// Accents and descenders may leave the parent by this share of the text's height.
constexpr float HeightSlackShare = 0.4f;
constexpr float LargestMark = 70.0f;
constexpr float LeastOpacity = 0.05f;

// Rectangles that do not meet give a width or height of zero, never a negative one.
Rect Common(const Rect& a, const Rect& b) {
    const float x = std::max(a.X, b.X), y = std::max(a.Y, b.Y);
    return {x, y, std::max(std::min(a.XMax(), b.XMax()) - x, 0.0f), std::max(std::min(a.YMax(), b.YMax()) - y, 0.0f)};
}

// Must exceed the slack both ways: with a slack of 3, texts that share 30 across but only 2 down
// do not count as overlapping.
bool Covers(const Rect& a, const Rect& b, float slack) {
    const Rect common = Common(a, b);
    return common.Width > slack && common.Height > slack;
}

/// Without turning, as texts that are turned are left alone.
Rect ToWorld(const engine::menu::Element& element, const Rect& place) {
    const engine::Affine2 map = element.ToWorld();
    const engine::Vec2 from = map.Point(place.Position()), to = map.Point({place.XMax(), place.YMax()});
    return {from.X, from.Y, to.X - from.X, to.Y - from.Y};
}

std::string PlainOf(const engine::menu::Label& label) {
    return label.IsRich() ? engine::menu::RichText::Read(label.Text()).Plain : label.Text();
}

/// In pixels.
engine::TextStyle LettersOf(const engine::menu::Label& label) {
    // The text service is asked in pixels, while boxes are in the panel's units. Whoever measures
    // with these letters has to multiply widths by the scale on the way in and divide on the way
    // out.
    const Style& style = label.Resolved();
    const float scale = label.Panel()->Scale();
    engine::TextStyle letters;
    letters.Face = style.Font ? style.Font : engine::Font::Default();
    letters.Size = style.FontSize * scale;
    letters.Italic = style.Italic;
    letters.LetterSpacing = style.LetterSpacing * scale;
    return letters;
}

float WidestWord(const engine::menu::Label& label) {
    return engine::TextService::WidestWord(PlainOf(label), LettersOf(label)) / label.Panel()->Scale();
}

/// Wrapped at that width.
int LinesAt(const engine::menu::Label& label, float width) {
    engine::TextStyle letters = LettersOf(label);
    letters.Wraps = true;
    // Half a unit is added, so that a line which just fits is not counted as two.
    const float room = (width + 0.5f) * label.Panel()->Scale();
    return static_cast<int>(engine::TextService::Lay(PlainOf(label), letters, {room, 0.0f})->Lines.size());
}

/// A text as it lies on the screen.
struct Drawn {
    engine::menu::Label* Text;
    /// What it takes in a single line.
    engine::Vec2 Natural;
    /// What it takes with all its lines.
    float Height;
    /// All of it, and what can be seen of that.
    Rect Whole, Seen;
};

Drawn Draw(engine::menu::Label& label, const Rect& view) {
    const Style& style = label.Resolved();
    const Rect box = label.TextBox();
    const engine::Vec2 natural = label.MeasureText();
    const bool hasLines = style.TextWraps && natural.X > box.Width + WrapSlack;
    const float height = natural.Y * static_cast<float>(hasLines ? LinesAt(label, box.Width) : 1);
    const float width = std::min(natural.X, box.Width);
    // Takes the alignments as 0, 1 and 2; halved, they are the share of the free room that lies
    // before the text. In a box 100 wide, a text of 60 starts at 0, 20 or 40. A text higher than
    // its box has negative room: centred, 30 in a box of 20 starts 5 above it.
    const float across = static_cast<float>(style.TextAcross) * 0.5f, down = static_cast<float>(style.TextDown) * 0.5f;
    const Rect whole =
        ToWorld(label, {box.X + (box.Width - width) * across, box.Y + (box.Height - height) * down, width, height});
    return {&label, natural, height, whole, Common(whole, view)};
}

/// Walks the part of the tree that can be seen.
class Inspector {
public:
    // The whole inspection happens here, and `Found` is complete afterwards. `_tabs` must be known
    // before the walk; it stays null while a sheet is open, and the tabs then limit nothing.
    Inspector(engine::menu::Element& root, engine::menu::Element& screen) : _root(root), _screen(root.WorldBox()) {
        if (const engine::menu::Element* tabs = screen.Find("#menu-tabs"); tabs && !screen.Find(".scrim")) _tabs = tabs;
        Walk(screen, _screen, true);
        FindOverlaps();
    }

    std::vector<LayoutGuard::Finding> Found;

private:
    using Fault = LayoutGuard::Fault;

    // `view` is passed by value, so an element that clips narrows it for its own children and not
    // for its siblings. Each early return leaves out everything below the element as well.
    void Walk(engine::menu::Element& element, Rect view, bool isTop) {
        const Style& style = element.Resolved();
        if (style.Display == engine::menu::Display::None || style.Opacity < LeastOpacity) return;
        if (std::abs(style.Rotate) > 0.5f) return;
        const Rect box = element.WorldBox();
        if (style.Overflow != engine::menu::Overflow::Visible) view = Common(view, box);
        // Its middle lies behind the tabs, so it is skipped with its children. The screen itself
        // and what belongs to the tabs are exempt.
        if (_tabs && &element != _tabs && !isTop && _tabs->WorldBox().Contains(box.Center()) &&
            !_tabs->Contains(element))
            return;

        auto* label = dynamic_cast<engine::menu::Label*>(&element);
        if (label && !label->Text().empty())
            Inspect(*label, view);
        else if (element.HasClass("art") && box.Width <= LargestMark && box.Height <= LargestMark)
            _marks.emplace_back(&element, Common(box, AboveTabs(element, view)));

        const auto children = element.Children();
        // A sheet hides the screen below it.
        const auto sheet = std::ranges::find_if(children, [](const auto& child) { return child->HasClass("scrim"); });
        for (auto child = sheet == children.end() ? children.begin() : sheet; child != children.end(); ++child)
            Walk(**child, view, false);
    }

    /// What of the view the tabs leave free; they lie over all else.
    Rect AboveTabs(const engine::menu::Element& element, Rect view) const {
        // A view from 0 to 800 with tabs that begin at 720 keeps a height of 720. One that lies
        // wholly behind them gets 0, and its texts then count as unseen.
        if (_tabs && !_tabs->Contains(element))
            view.Height = std::max(0.0f, std::min(view.YMax(), _tabs->WorldBox().Y) - view.Y);
        return view;
    }

    // One text can give several findings, as the tests do not exclude each other. A text without a
    // box, or with nothing in view, gives none and takes no part in the overlaps either.
    void Inspect(engine::menu::Label& label, const Rect& view) {
        const Rect box = label.TextBox();
        if (box.Width < 1.0f) return;
        const Drawn drawn = Draw(label, AboveTabs(label, view));
        if (drawn.Seen.Width <= 0.0f || drawn.Seen.Height <= 0.0f) return;
        const auto report = [&](Fault fault, engine::menu::Element* other = nullptr) {
            Found.push_back({fault, &label, other});
        };

        if (!label.Resolved().TextWraps) {
            // A text that may end in dots has been thought of.
            const bool isWide = drawn.Natural.X > box.Width + WidthSlack;
            if (isWide && !label.Resolved().Ellipsis) report(Fault::ClipWidth);
        } else if (drawn.Natural.X > box.Width + WrapSlack) {
            // Wrapping cannot help a single word that is wider than the line.
            if (WidestWord(label) > box.Width + WrapSlack) report(Fault::ClipWord);
            if (drawn.Height > box.Height + EdgeSlack) report(Fault::ClipHeight);
        }
        if (LeavesParent(label, drawn.Whole)) report(Fault::OutsideBox, label.Parent());
        // Rivals come and go in the reel.
        const bool stays = !label.FindAbove("#quick-reel");
        // Only the sides are tested, so a text may run past the top or bottom of the screen
        // without a finding.
        if (stays && (drawn.Whole.X < _screen.X - EdgeSlack || drawn.Whole.XMax() > _screen.XMax() + EdgeSlack))
            if (drawn.Seen.Width > EdgeSlack) report(Fault::OffScreen);
        _texts.push_back(drawn);
    }

    // Texts placed absolutely may leave their parent upwards and downwards, but not sideways. For
    // the others the slack grows with the text: one that is 20 high may stand out by 8.
    bool LeavesParent(const engine::menu::Label& label, const Rect& text) const {
        const engine::menu::Element* parent = label.Parent();
        if (!parent || parent == &_root) return false;
        const Rect room = parent->WorldBox();
        const bool floats = label.Resolved().Position == engine::menu::Position::Absolute;
        const float slack = HeightSlackShare * text.Height;
        return text.X < room.X - EdgeSlack || text.XMax() > room.XMax() + EdgeSlack ||
               (!floats && (text.Y < room.Y - slack || text.YMax() > room.YMax() + slack));
    }

    void FindOverlaps() {
        // Each pair of texts is compared once, and by the parts that can be seen, so what is
        // clipped away collides with nothing.
        for (auto a = _texts.begin(); a != _texts.end(); ++a) {
            for (auto b = a + 1; b != _texts.end(); ++b)
                if (!AreNested(*a->Text, *b->Text) && Covers(a->Seen, b->Seen, TextOverlap))
                    Found.push_back({Fault::Overlap, a->Text, b->Text});
            for (const auto& [mark, place] : _marks) {
                // A text placed absolutely beside a mark of the same parent is meant to lie on it,
                // like a number on an icon.
                const bool isBadge = mark->Parent() == a->Text->Parent() &&
                                     a->Text->Resolved().Position == engine::menu::Position::Absolute;
                if (!isBadge && !AreNested(*a->Text, *mark) && Covers(a->Seen, place, MarkOverlap))
                    Found.push_back({Fault::OverMark, a->Text, mark});
            }
        }
    }

    static bool AreNested(const engine::menu::Element& a, const engine::menu::Element& b) {
        return a.Contains(b) || b.Contains(a);
    }

    engine::menu::Element& _root;
    Rect _screen;
    const engine::menu::Element* _tabs = nullptr;
    std::vector<Drawn> _texts;
    std::vector<std::pair<engine::menu::Element*, Rect>> _marks;
};

/// Tells texts apart that look alike in the table: by place as well as by words.
std::string KeyOf(const engine::menu::Label& label) {
    // Language and screen width come first, since a size that fits one of them says nothing about
    // another. A label without a name is known by up to two classes and the nearest named element
    // above: "en|1080|title.big.@shop|Kits".
    std::string key = Loc::Locale() + "|" + std::to_string(engine::Screen::Width()) + "|";
    if (!label.Name().empty()) return key + label.Name() + "|" + label.Text();
    for (std::size_t i = 0; i < std::min<std::size_t>(label.Classes().size(), 2); ++i) key += label.Classes()[i] + ".";
    for (const engine::menu::Element* above = label.Parent(); above; above = above->Parent())
        if (!above->Name().empty()) return key + "@" + above->Name() + "|" + label.Text();
    return key + "|" + label.Text();
}

} // namespace

void LayoutGuard::Fit(Element& root, Element& screen) {
    // Thai sets vowels and tone marks above and below its consonants, and spacing between letters
    // would tear them apart. It comes before any measuring, as it changes the widths.
    if (Loc::Locale() == "th")
        for (Label* label : screen.FindAll<Label>()) label->Set(&Style::LetterSpacing, 0.0f);
    // Right away and not at the first look, so that texts already known do not visibly jump.
    Recall(screen);
    // A look still under way holds references to the elements of an earlier call, which may be
    // gone by now.
    _next.Stop();
    _looking.End();
    _next = screen.After(FirstLook, [this, &root, &screen] { SettleOnceLaidOut(root, screen, 0); });
}

void LayoutGuard::SettleOnceLaidOut(Element& root, Element& screen, int pass) {
    // The end of the frame is awaited because the boxes are laid out by then. The subscription is
    // ended on its first call, so each pass looks once.
    _looking = engine::Application::Current().FrameEnded.Add([this, &root, &screen, pass] {
        _looking.End();
        Settle(root, screen, pass);
    });
}

void LayoutGuard::Recall(Element& screen) const {
    if (_sizes.empty()) return;
    for (Label* label : screen.FindAll<Label>())
        if (const auto known = _sizes.find(KeyOf(*label)); known != _sizes.end() && !label->Text().empty())
            label->Set(&Style::FontSize, known->second.Fitted);
}

std::vector<LayoutGuard::Finding> LayoutGuard::Inspect(Element& root, Element& screen) {
    return Inspector(root, screen).Found;
}

std::string LayoutGuard::Describe(const Finding& finding) {
    // In the order of `Fault`.
    static constexpr std::string_view Names[] = {"clip-width", "clip-word", "clip-height", "outside-box",
                                                 "off-screen", "overlap",   "over-mark"};
    std::string text(Names[static_cast<std::size_t>(finding.What)]);
    text += ": '" + finding.Text->Text() + "'";
    if (const auto* other = dynamic_cast<const Label*>(finding.Other)) text += " and '" + other->Text() + "'";
    return text;
}

void LayoutGuard::Settle(Element& root, Element& screen, int pass) {
    bool shrank = false;
    // `|=` does not cut short, so Mend runs for every finding even after one text has shrunk.
    for (const Finding& finding : Inspect(root, screen)) shrank |= Mend(finding);
    if (shrank && pass < LastPass)
        _next = screen.After(NextLook, [this, &root, &screen, pass] { SettleOnceLaidOut(root, screen, pass + 1); });
}

// True when a text became smaller. A mark under a text, and a wrapping text that leaves the
// screen, are reported by Inspect but not mended. Of two texts that overlap, the second shrinks
// only if the first cannot, so one pass changes one of them for that finding.
bool LayoutGuard::Mend(const Finding& finding) {
    const bool wraps = finding.Text->Resolved().TextWraps;
    if (finding.What == Fault::OverMark || (finding.What == Fault::OffScreen && wraps)) return false;
    if (Shrink(*finding.Text, finding.What, finding.Other)) return true;
    // `Other` can also be the parent of a text that leaves its box, so it is shrunk for overlaps
    // alone.
    auto* other = dynamic_cast<Label*>(finding.Other);
    return finding.What == Fault::Overlap && other && Shrink(*other, finding.What, finding.Text);
}

bool LayoutGuard::Shrink(Label& label, Fault fault, const Element* parent) {
    const std::string key = KeyOf(label);
    const auto known = _sizes.find(key);
    // The size before the first shrinking, kept through all passes. Measured from the current
    // size, the lower limit would sink a little each time.
    const float now = label.Resolved().FontSize, original = known == _sizes.end() ? now : known->second.Original;
    const float smallest = std::max(original * SmallestShare, SmallestSize);
    if (now <= smallest + 0.05f) return false;

    float room = label.TextBox().Width;
    const float natural = label.MeasureText().X;
    float wanted = now * LinesStep;
    if (label.Resolved().TextWraps) {
        // The text stands on one line anyway, so a smaller size would save no line.
        if (natural <= 0.98f * room) return false;
    } else {
        // The parent may be narrower than the text's own box, and then it sets the limit.
        if (fault == Fault::OutsideBox && parent) room = std::min(room, parent->ContentBox().Width);
        if (natural <= 0.0f || room <= 1.0f) return false;
        // At size 20, a text of 100 in a room of 90 wants 20 * 0.9 * 0.96 = 17.28, which is cut to
        // 17.2 below.
        wanted = now * room / natural * FilledShare;
    }
    // Rounded down to tenths, so that rounding never makes the text wider again. A single line
    // with room to spare wants more than it has: 90 in a room of 100 would go from 20 to 21.3. It
    // is held at 20, and the next line refuses it.
    const float size = std::min(std::max(std::floor(wanted * 10.0f) / 10.0f, smallest), now);
    if (size >= now) return false;
    label.Set(&Style::FontSize, size);
    // Later passes overwrite the fitted size and keep the original, so Recall goes straight to the
    // last result.
    _sizes[key] = {original, size};
    if (Watcher) Watcher(label, size / original);
    return true;
}

} // namespace presentation
