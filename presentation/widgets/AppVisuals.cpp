/*
 * Builds small menu pieces by adding child elements to a parent and handing back a reference, so
 * that callers can go on styling them. Panel and Progress are made of Row, and ClubCrest picks
 * between a plain picture and the layered Crest.
 */
#include "presentation/widgets/AppVisuals.h"

#include "app/profile/ProfileData.h"
#include "presentation/widgets/AppArt.h"

using app::ClubIdentity;
using engine::menu::Percent;
using engine::menu::Style;

namespace presentation::AppVisuals {
namespace {

AppArt& CrestLayer(Element& crest, std::string_view name, std::int32_t color) {
    return crest.Add<AppArt>(".crest-layer", name, Rgb(color)).Tinted(Rgb(color));
}

} // namespace

Label& Text(Element& parent, std::string_view text, bool isTitle) {
    return parent.Add<Label>(isTitle ? ".heading" : ".copy", text);
}

Element& Row(Element& parent, std::string_view styleClass) { return parent.Add().AddClass(styleClass); }

Element& Panel(Element& parent, std::string_view title, std::string_view copy) {
    Element& card = Row(parent, "card");
    if (!title.empty()) Text(card, title, true);
    if (!copy.empty()) Text(card, copy, false);
    return card;
}

void Progress(Element& parent, std::int32_t completed, std::int32_t total) {
    // Without the zero check an empty goal would divide by zero. 3 of 8 gives 37.5, so the fill
    // takes 37.5 percent of the track.
    const float percent = total == 0 ? 0.0f : static_cast<float>(completed) * 100.0f / static_cast<float>(total);
    Row(Row(parent, "progress-track"), "progress-fill").Set(&Style::Width, Percent(percent));
}

Element& ClubCrest(Element& parent, const app::ProfileData& profile) {
    if (!ClubIdentity::HasCrest(profile)) return parent.Add<AppArt>({}, "crest", Gold);
    return Crest(parent, profile.CrestShield, profile.CrestEmblem, ClubIdentity::FindPalette(profile.CrestPalette));
}

Element& Crest(Element& parent, std::string_view shield, std::string_view emblem,
               const ClubIdentity::Palette& palette) {
    // Centre and size are shares of the crest's height, so a centre of 0.5 and a size of 0.4 would
    // put the top at 30 percent.
    const float emblemTop = ClubIdentity::EmblemCentreY(shield) - ClubIdentity::EmblemSize / 2.0f;
    Element& crest = parent.Add(".art.club-crest").SetPickable(false);
    CrestLayer(crest, shield, palette.Shield);
    CrestLayer(crest, emblem, palette.Emblem).AddClass("crest-emblem").Set(&Style::Top, Percent(emblemTop * 100.0f));
    return crest;
}

} // namespace presentation::AppVisuals
