/*
 * Plays the gallery's pages on sample devices and fails on faults that a user would see or feel.
 * One group of checks lays out the text of the shown labels again in pixels and looks for missing
 * glyphs, bad breaks and overflow; the others put touches into the input and step the gallery by
 * hand. A fixture listens to the log during the whole test, so a logged line fails whichever test
 * caused it. Pages are settled before their places, texts or pictures are read, since what is
 * still moving would give changing results.
 */
#include <gmock/gmock.h>
#include <unicode/uchar.h>

#include <algorithm>
#include <cmath>
#include <random>

#include "base/Text.h"
#include "base/ThaiMarks.h"
#include "engine/menu/Button.h"
#include "engine/menu/ScrollView.h"
#include "engine/menu/style/StyleSheet.h"
#include "engine/platform/Input.h"
#include "engine/platform/Screen.h"
#include "engine/text/TextService.h"
#include "engine/text/TextShaper.h"
#include "presentation/widgets/AppArt.h"
#include "presentation/widgets/PhoneFonts.h"
#include "tools/gallery/pages/Gallery.h"
#include "tools/gallery/pages/Samples.h"

using namespace engine;
using namespace engine::menu;
using namespace gallery;
using presentation::PhoneFonts;

namespace {

/// Nothing may be logged: no mistake in the sheet, no missing font, no exception in a callback.
class Pages : public testing::Test {
protected:
    ~Pages() override { _listener.End(); }

private:
    // ADD_FAILURE does not stop the test, so one run reports all the lines together. A gallery is
    // local to its test body and dies before the fixture, so what it logs while being torn down
    // still counts.
    base::Subscription _listener = Log::Written().Add([](const LogLine& line) { ADD_FAILURE() << line.Text; });
};

// Takes a place in panel units. The panel's scale turns it into pixels, and the flip by the
// screen's height turns it into the input's vertical direction.
void PutFinger(Gallery& gallery, int finger, TouchPhase phase, Vec2 units) {
    Input::PutFinger(finger, phase, FlippedY(units * gallery.Panel().Scale(), Screen::Size().Y));
}

void Tap(Gallery& gallery, std::string_view marks) {
    // The centre is read once, before the press, so the release lands on the same spot even if the
    // press moves or shrinks the element. The marks have to match an element, as the result of
    // Find is used directly.
    const Vec2 place = gallery.Panel().Root().Find(marks)->WorldBox().Center();
    for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
        PutFinger(gallery, 0, phase, place);
        // A step after each phase lets the panel see press and release in separate frames.
        gallery.Step();
    }
}

// Climbs to the root, because an element under a hidden ancestor keeps its own Display value and
// would look shown by itself.
bool IsShown(const Element& element) {
    return element.Resolved().Display != Display::None && (!element.Parent() || IsShown(*element.Parent()));
}

/// The text as the label sets it, in pixels.
struct SetText {
    std::string Plain;
    TextStyle Letters;
    std::shared_ptr<const TextLayout> Layout;

    // Repeats the label's layout at the real pixel size: font size, letter spacing and width are
    // all multiplied by the panel's scale. Rich text is stripped of its markup first, so that the
    // tags are neither measured nor reported. The label has to belong to a panel.
    explicit SetText(const Label& label) : Plain(label.IsRich() ? RichText::Read(label.Text()).Plain : label.Text()) {
        const Style& style = label.Resolved();
        const float scale = label.Panel()->Scale();
        Letters.Face = style.Font;
        Letters.Size = style.FontSize * scale;
        Letters.LetterSpacing = style.LetterSpacing * scale;
        Letters.Wraps = style.TextWraps;
        Layout = TextService::Lay(Plain, Letters, {label.TextBox().Width * scale, 0});
    }
};

bool LacksAGlyph(const SetText& text) {
    // Glyph 0 is what a font gives for a character it does not have.
    return std::ranges::any_of(Shape(base::PlainThai(text.Plain), text.Letters),
                               [](const ShapedGlyph& glyph) { return glyph.Glyph == 0; });
}

bool BreaksBadly(const SetText& text) {
    const auto isIn = [](std::string_view set, char16_t unit) {
        return base::ToUtf16(set).find(unit) != std::string::npos;
    };
    // Tells where a break would split a word. Letters and digits below the Thai block, in 1E00 to
    // 1EFF and from the Hangul syllables upwards count; Thai, kana and Han do not, since their
    // lines may break between letters without a space. So U+0061 and U+1EA1 count, U+4E00 does
    // not.
    const auto isOfAWord = [](char16_t unit) {
        return u_isalnum(unit) && (unit < 0x0E00 || unit >> 8 == 0x1E || unit >= 0xAC00);
    };
    // Looks at both sides of each break, hence the start at the second line. From is a byte offset
    // into the UTF-8 text, so the text is cut there before it becomes UTF-16. "ab cd" cut at 3 has
    // a space before the break and passes; cut at 4 it has "c" and "d" on the two sides and is
    // bad.
    return std::any_of(text.Layout->Lines.begin() + 1, text.Layout->Lines.end(), [&](const TextLayout::Line& line) {
        const char16_t last = base::ToUtf16(text.Plain.substr(0, line.From)).back();
        const char16_t next = base::ToUtf16(text.Plain.substr(line.From)).front();
        return last == u'\u2060' || next == u'\u2060' || isIn(PhoneFonts::Leading, next) ||
               isIn(PhoneFonts::Following, last) || (isOfAWord(last) && isOfAWord(next));
    });
}

// Compares in panel units with one unit to spare. The height is reckoned as 1.2 times the font
// size per line: two lines at 20 need 48, so a box 46 high is reported.
bool IsLargerThanMeasured(const Label& label, const SetText& text) {
    const float scale = label.Panel()->Scale();
    const float lines = static_cast<float>(text.Layout->Lines.size());
    return text.Layout->Size.X / scale > label.TextBox().Width + 1.0f ||
           lines * label.Resolved().FontSize * 1.2f > label.TextBox().Height + 1.0f;
}

/// Beyond the key, the tile or the screen that it stands on.
bool SticksOut(const Label& label) {
    // Climbs to the nearest ancestor that paints something or is a button, for that is the edge
    // the eye sees. Plain containers in between are passed over.
    const Element* ground = label.Parent();
    const auto isGround = [](const Element& element) {
        const Style& style = element.Resolved();
        return style.BackgroundColor.A > 0 || style.Picture || element.Type() == "button";
    };
    while (!isGround(*ground)) ground = ground->Parent();
    // A negative top margin lifts the label over its ground on purpose, so the room grows by as
    // much: a margin of -6 gives 7 units, one of them for rounding.
    const float pulledUp = std::min(label.Resolved().MarginTop.Value, 0.0f);
    const Rect text = label.WorldBox(), room = ground->WorldBox().Grown(1.0f - pulledUp);
    // On these grounds the text may run past the top and bottom, and just the sides are checked.
    const bool scrolls = ground->Is(".application") || ground->Is(".safe-area") || ground->Is(".store-panel-open");
    return text.X < room.X || text.XMax() > room.XMax() || (!scrolls && (text.Y < room.Y || text.YMax() > room.YMax()));
}

// A label can add several entries, one for each check that it fails. Hidden and empty labels are
// skipped.
std::vector<std::string> FaultsOfTexts(Element& root) {
    std::vector<std::string> faults;
    for (const Label* label : root.FindAll<Label>()) {
        if (label->Text().empty() || !IsShown(*label)) continue;
        const SetText text(*label);
        // These two may overhang their ground, but they still have to pass the other three checks.
        const bool isBadge = label->Is(".reveal-copies") || label->Is(".store-value-tag");
        if (LacksAGlyph(text)) faults.push_back("no glyph: " + text.Plain);
        if (BreaksBadly(text)) faults.push_back("bad break: " + text.Plain);
        if (IsLargerThanMeasured(*label, text)) faults.push_back("cut: " + text.Plain);
        if (!isBadge && SticksOut(*label)) faults.push_back("sticks out: " + text.Plain);
    }
    return faults;
}

TEST_F(Pages, FindThePicturesOfTheirSymbols) {
    Gallery gallery(Devices[0], 1);
    // Showing each page first lets the fixture catch whatever is logged on the way; the names
    // below are then looked up directly.
    for (const std::string_view page : PageNames) gallery.Show(page);
    for (const char* name : {"coin", "gem", "bag-King", "bag-open-Medium", "nav-card-whistle", "crest-foxes", "Store"})
        EXPECT_TRUE(presentation::AppArt::TryPainted(name).value()) << name;
}

TEST_F(Pages, LeadToEachOtherAndASheetShieldsWhatLiesBelow) {
    Gallery gallery(Devices[0], 1);
    gallery.Show("home");
    // Each key is tapped on the page that the step before led to, so the order matters. The first
    // tap on #open-settings must leave "card" in place, as the sheet above takes it; the same key
    // works once the sheet is closed.
    const std::pair<const char*, const char*> way[] = {
        {"#home-career", "career"}, {"#career-play", "results"}, {"#result-main", "home"},
        {"#open-bag", "reveal"},    {"#reveal-cards", "card"},   {"#open-settings", "card"},
        {"#sheet-close", "club"},   {"#tab-Store", "store"},     {"#open-settings", "settings"}};
    for (const auto& [key, page] : way) {
        gallery.Settle();
        Tap(gallery, key);
        ASSERT_EQ(gallery.Shown(), page) << key;
    }
}

/// Taps, drags, flicks, second fingers and touches that the system takes away.
class RandomFingers {
public:
    explicit RandomFingers(Gallery& gallery) : _gallery(gallery) {}

    // Plays one whole gesture and steps until the input holds no touch, so that two gestures never
    // overlap.
    void Play() {
        const Rect screen = _gallery.Panel().Root().Box();
        Vec2 place{Between(0, screen.Width), Between(0, screen.Height)};
        Put(0, TouchPhase::Began, place);
        const bool hasSecond = OneIn(8);
        if (hasSecond) Put(1, TouchPhase::Began, screen.Center());
        // Half of the gestures get no move, and a quarter of the rest draw zero, so 5 in 8 are
        // plain taps. The moves are not held to the screen, so a finger may wander off it.
        for (auto moves = OneIn(2) ? 0 : _random() % 4; moves > 0; --moves) {
            place = place + Vec2{Between(-40, 40), Between(-90, 90)};
            Put(0, TouchPhase::Moved, place);
        }
        Put(0, OneIn(12) ? TouchPhase::Cancelled : TouchPhase::Ended, place);
        if (hasSecond) Put(1, TouchPhase::Ended, screen.Center());
        do _gallery.Step();
        while (!Input::Touches().empty());
    }

private:
    bool OneIn(unsigned count) { return _random() % count == 0; }
    float Between(float low, float high) { return std::uniform_real_distribution(low, high)(_random); }
    void Put(int finger, TouchPhase phase, Vec2 place) {
        PutFinger(_gallery, finger, phase, place);
        // Stepping just half of the time lets several phases fall into one frame.
        if (OneIn(2)) _gallery.Step();
    }

    Gallery& _gallery;
    // The fixed seed repeats the same gestures, so a failing finger number can be played again.
    std::mt19937 _random{7};
};

class EachPage : public Pages, public testing::WithParamInterface<std::string_view> {};

TEST_P(EachPage, HoldsEveryTextWholeInEveryLanguageAndSize) {
    for (const Device& device : Devices) {
        Gallery gallery(device);
        for (const std::string_view locale : Samples::Locales) {
            gallery.Speak(locale);
            gallery.Show(GetParam());
            gallery.Settle();
            EXPECT_THAT(FaultsOfTexts(gallery.Panel().Root()), testing::IsEmpty()) << device.Name << " " << locale;
        }
    }
}

TEST_P(EachPage, OutlastsTenThousandRandomFingers) {
    Gallery gallery(Devices[1], 1);
    // Used before and after the fingers; the two pictures have to be equal, so nothing that the
    // touches did may linger in a page shown anew.
    const auto showAfresh = [&] {
        gallery.Show(GetParam());
        gallery.Settle();
        return gallery.Shoot();
    };
    const Picture before = showAfresh();
    int clicks = 0;
    // Counts at the root the clicks that reach a button. Without the lower bound of 100 below, the
    // test would pass even if the fingers hit nothing.
    gallery.Panel().Root().Intercept(EventKind::Click,
                                     [&](Event& click) { clicks += click.Target.Type() == "button"; });

    RandomFingers fingers(gallery);
    for (int finger = 0; finger < 10000; ++finger) {
        fingers.Play();
        // With no touch left, an element that still holds the pointer would swallow the next
        // gesture.
        ASSERT_FALSE(gallery.Panel().Captor()) << finger;
        // A click may have led to another page, so the tested one is brought back for the next
        // finger.
        if (gallery.Shown() != GetParam()) gallery.Show(GetParam());
    }
    gallery.Settle();
    EXPECT_GT(clicks, 100);
    for (const ScrollView* view : gallery.Panel().Root().FindAll<ScrollView>())
        EXPECT_THAT(view->Offset(), testing::AllOf(testing::Ge(0), testing::Le(view->HighestOffset())));
    EXPECT_TRUE(showAfresh() == before);
}

INSTANTIATE_TEST_SUITE_P(Gallery, EachPage, testing::ValuesIn(PageNames),
                         [](const auto& page) { return std::string(page.param); });

} // namespace
