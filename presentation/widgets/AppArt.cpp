/*
 * Shows a menu symbol as a loaded picture or, without one, as a vector drawing. Pictures are
 * shared by name in one store, filled by a direct load in the constructor or by background
 * requests. Deferred symbols start as drawings until their maker passes a picture to ApplyPainted.
 */
#include "presentation/widgets/AppArt.h"

#include <map>

#include "base/Numbers.h"
#include "engine/platform/Resources.h"
#include "engine/render/Texture.h"
#include "presentation/widgets/ArtPen.h"

using engine::Color;
using engine::ResourceRequest;
using engine::Resources;
using engine::Texture;
using namespace engine::menu;

namespace presentation {
namespace {

constexpr std::pair<std::string_view, std::string_view> FamiliesByPrefix[] = {
    {"bag-", "bag"},  {"crest-", "crest"}, {"shield-", "crest"}, {"kit-style-", "kit"}, {"shoe-style-", "shoe"},
    {"gems-", "gem"}, {"coins-", "coin"},  {"emblem-", "star"},  {"frame-", "frame"}};

constexpr Color FadedPicture{0.72f, 0.8f, 0.94f};

// A null in Painted means that the picture was looked for and not found, so it is not tried again.
// Painting holds the loads still on their way.
struct Pictures {
    std::map<std::string, AppArt::Picture, std::less<>> Painted;
    std::map<std::string, std::shared_ptr<ResourceRequest>, std::less<>> Painting;

    /// With the loads that have finished since the last call.
    static Pictures& Current() {
        static auto& pictures = *new Pictures;
        // Finished loads move over whenever the store is asked for, so there is no callback, and
        // their places count as free at once.
        std::erase_if(pictures.Painting, [](const auto& entry) {
            const auto& [name, load] = entry;
            if (load->IsDone()) pictures.Painted[name] = load->template As<Texture>();
            return load->IsDone();
        });
        return pictures;
    }
};

std::string PathOf(std::string_view name) { return "UiArt/" + std::string(name); }

AppArt::Picture LoadPainted(std::string_view name) {
    if (const auto known = AppArt::TryPainted(name)) return *known;
    return Pictures::Current().Painted[std::string(name)] = Resources::Load<Texture>(PathOf(name));
}

} // namespace

AppArt::AppArt(std::string_view name, const Color& ink, const KitInks& kit, bool isDeferred)
    : _symbol(Family(name)), _ink(ink), _kit(kit) {
    SetPickable(false).AddClass("art").SetPainter([this](VectorPainter& painter) { Draw(painter); });
    if (!isDeferred) ApplyPainted(LoadPainted(name));
}

std::shared_ptr<AppArt> AppArt::Deferred(std::string_view name, const Color& ink, const KitInks& kit) {
    return Make<AppArt>({}, name, ink, kit, true);
}

// The result may point into the name itself, so it must not outlive it; the constructor copies it.
// "shoe-style-2" gives "shoe", and "trophy" stays as it is.
std::string_view AppArt::Family(std::string_view name) {
    for (const auto& [prefix, family] : FamiliesByPrefix)
        if (name.starts_with(prefix)) return family;
    return name == "unlock" ? "lock" : name;
}

std::optional<AppArt::Picture> AppArt::TryPainted(std::string_view name) {
    const auto& painted = Pictures::Current().Painted;
    const auto found = painted.find(name);
    return found != painted.end() ? std::optional(found->second) : std::nullopt;
}

// A name already on its way gets its request even at the limit. Painted is not checked here, so
// ask TryPainted first.
std::shared_ptr<ResourceRequest> AppArt::RequestPainted(std::string_view name, std::size_t concurrentLimit) {
    auto& painting = Pictures::Current().Painting;
    if (const auto found = painting.find(name); found != painting.end()) return found->second;
    if (painting.size() >= concurrentLimit) return nullptr;
    return painting[std::string(name)] = Resources::LoadInBackground<Texture>(PathOf(name));
}

AppArt& AppArt::Tinted(const Color& tint) {
    _tint = tint;
    // The repaint is for the drawing, which reads _tint only when it is painted.
    Set(&Style::PictureTint, tint).Repaint();
    return *this;
}

void AppArt::ApplyPainted(const Picture& picture) {
    if (!picture) return;
    SetPainter(nullptr).Set(&Style::Picture, picture).Set(&Style::PictureFit, Fit::Contain);
    // An explicit tint wins over the faded look, whichever is set first. An ink with alpha 0.4
    // shows the picture at 0.7, and from 0.7 on it is fully opaque.
    if (!_tint && _ink.A < 0.99f) Set(&Style::PictureTint, FadedPicture.WithAlpha(base::Clamp01(_ink.A + 0.3f)));
}

void AppArt::Draw(VectorPainter& painter) const {
    ArtDrawings::Draw(ArtPen(painter, ContentBox()), _symbol, _symbol == "star" ? _tint.value_or(_ink) : _ink, _kit);
}

} // namespace presentation
