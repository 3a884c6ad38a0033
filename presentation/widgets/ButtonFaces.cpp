/*
 * Gives buttons a separate painted face, put in as a child below their other content. Gold,
 * Primary and CompactFace insert faces that the style sheet dresses by class. CompactButtonFace
 * instead waits for the first layout and then moves the button's own look to a face of a given
 * size, so that the button's area can differ from what is seen.
 */
#include "presentation/widgets/Gradients.h"
#include "presentation/widgets/NavigationPaint.h"

using engine::Color;
using namespace engine::menu;

namespace presentation {
namespace {

// The index sets the painting order, lower ones lying further back. Faces cannot be picked, so
// that a press lands on the button itself.
Element& InsertFace(Element& button, std::size_t index, std::string_view faceClass) {
    return button.Insert(index, Make()).AddClass(faceClass).SetPickable(false);
}

Element& MoveTextIntoLabel(Button& button) {
    Label& label = button.Add<Label>({}, button.Text());
    button.SetText({});
    return label.SetPickable(false);
}

template <typename... Members>
void Copy(const Style& from, Element& to, Members... members) {
    (to.Set(members, from.*members), ...);
}

// Runs Copy for the four sides or corners of one property.
template <typename T>
void CopyFour(const Style& from, Element& to, const Four<T>& members) {
    for (const auto member : members) Copy(from, to, member);
}

void Centre(Element& face, float height, float width) {
    face.Set(&Style::Position, Position::Absolute);
    // The top edge is put at half the button's height and then pulled up by half the face: a
    // height of 44 gives a margin of -22. A width of zero or less stretches the face from side to
    // side.
    face.Set(&Style::Height, height).Set(&Style::Top, Percent(50)).Set(&Style::MarginTop, -height / 2.0f);
    if (width > 0.0f)
        face.Set(&Style::Width, width).Set(&Style::Left, Percent(50)).Set(&Style::MarginLeft, -width / 2.0f);
    else
        face.Set(&Style::Left, 0).Set(&Style::Right, 0);
}

void HandLookToFace(Button& button, float height, float width) {
    // This must be a copy taken before the changes below, which clear the very background and
    // borders that the face is to get.
    const Style look = button.Resolved();
    // Without its text it would be too narrow. A share of its place follows a window that changes its size.
    const float now = button.Box().Width, room = button.Parent()->ContentBox().Width;
    // A button 150 wide in a place of 600 becomes 25 percent. A fixed face width, or a place
    // without width, which could not be divided by, keeps the measured length.
    button.Set(&Style::Width, width > 0.0f || room <= 0.0f ? Length(now) : Percent(100.0f * now / room));
    button.Set(&Style::BackgroundColor, Color::Clear).Set(AllBorders, 0);

    Element& face = button.Insert(0, Make()).SetPickable(false);
    Centre(face, height, width);
    Copy(look, face, &Style::BackgroundColor);
    CopyFour(look, face, AllBorderColors);
    CopyFour(look, face, AllBorders);
    CopyFour(look, face, AllRadii);

    Element& label = MoveTextIntoLabel(button).Cover().Set(AllMargins, 0).Set(AllPaddings, 0);
    Copy(look, label, &Style::FontSize, &Style::Font, &Style::Italic, &Style::TextColor, &Style::LetterSpacing);
    label.Set(&Style::TextAcross, TextAlign::Center).Set(&Style::TextDown, TextAlign::Center);
    label.Set(&Style::TextWraps, false);
}

} // namespace

void NavigationPaint::Gold(Element& button) { InsertFace(button, 0, "nav-gold-paint"); }

void NavigationPaint::Primary(Element& button) {
    InsertFace(button, 0, "nav-primary-shadow");
    InsertFace(button, 1, "nav-primary-face").Set(&Style::Picture, PrimaryGradient());
}

const std::shared_ptr<engine::Texture>& NavigationPaint::PrimaryGradient() {
    static const auto& picture =
        *new auto(GradientPicture("Navigation primary gradient", 350, 56, [](float column, float row) {
            // Row 55 is the top. The top left corner gives 0, and the bottom right one (column
            // 349, row 0) gives (51.7 + 119.358) / 171.058 = 1.
            const float along = base::Clamp01(((55.0f - row) * 0.94f + column * 0.342f) / 171.058f);
            return Color::Lerp(Color::Hex(0xFFE478), Color::Hex(0xFFD23F), along);
        }));
    return picture;
}

void NavigationPaint::CompactFace(Element& button, std::string_view faceClass) {
    InsertFace(button, 0, faceClass);
    auto* real = dynamic_cast<Button*>(&button);
    if (real && !real->Text().empty()) MoveTextIntoLabel(*real).AddClass("nav-compact-label");
}

void NavigationPaint::CompactButtonFace(Button& button, float height, float width) {
    button.On(EventKind::Geometry, [&button, height, width, isDone = false]() mutable {
        if (isDone || button.Box().Width <= 0.0f) return;
        // Set before the work, because the new sizes can raise the same event again, and a second
        // run would add another face.
        isDone = true;
        HandLookToFace(button, height, width);
    });
}

} // namespace presentation
