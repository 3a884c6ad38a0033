/*
 * Places a prop model and gives every material slot a new paint, chosen by the name of the
 * surface. `Place` strips that name of additions, then takes the caller's override or asks the
 * cache on the parent node. On a miss the cache has `Make` build a material from the surface table
 * and the model's own texture maps. The cache lives on the parent, so pieces placed below the same
 * parent share paints.
 */
#include "presentation/venues/MobileArenaArt.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <tuple>

#include "engine/models/Model.h"
#include "engine/render/Renderer.h"
#include "engine/render/Texture.h"
#include "presentation/device/PresentationResources.h"
#include "presentation/venues/arena/ArenaDressing.h"

namespace presentation {

using engine::Color;
using engine::Material;
using engine::Node;

namespace {

constexpr const char* Folder = "BrimvaleArt/";
constexpr const char* PropShader = "BrimvaleProp";

/// Where a surface has its colour from.
enum class Dye { Own, Tinted, Painted };

// Rows of the table fill these fields by position, so their order matters. The defaults complete
// short rows and describe surfaces that the table does not know.
struct ArenaSurface {
    std::string_view Name;
    /// Amounts of light.
    Color Linear{0.5f, 0.5f, 0.5f};
    float Metallic = 0.0f;
    float Smoothness = 0.3f;
    float Normal = 1.0f;
    float Glow = 0.0f;
    // `Tinted` takes the caller's tint and falls back to `Linear` without one. `Painted` keeps
    // `Linear` and adds the model's base map.
    Dye Colored = Dye::Own;
};

// The arena's colours are stored as picked, the table's as amounts of light, hence the conversion.
// `Make` turns every row back with `Picked`.
ArenaSurface PaletteSurface(std::string_view name, const Color& picked, float smoothness, float normal) {
    return {name, picked.Linear(), 0.0f, smoothness, normal};
}

ArenaSurface SurfaceOf(std::string_view name) {
    static const auto surfaces = std::to_array<ArenaSurface>({
        {"Anodised aluminium", {0.8f, 0.81f, 0.83f}, 0.75f, 0.58f},
        {"Black plastic", {0.02f, 0.02f, 0.022f}, 0.0f, 0.55f},
        {"Galvanised steel", {0.62f, 0.63f, 0.64f}, 1.0f, 0.65f},
        {"Pad vinyl", {0.03f, 0.26f, 0.62f}, 0.0f, 0.32f, 0.3f, 0.0f, Dye::Tinted},
        {"Antenna fibreglass", {1.0f, 1.0f, 1.0f}, 0.0f, 0.78f, 1.0f, 0.0f, Dye::Painted},
        {"Antenna sleeve", {0.015f, 0.015f, 0.017f}, 0.0f, 0.15f},
        {"Tread rubber", {0.03f, 0.03f, 0.032f}, 0.0f, 0.1f},
        {"Laminate white", {0.86f, 0.87f, 0.88f}, 0.0f, 0.62f},
        {"LED face", {0.012f, 0.05f, 0.18f}, 0.0f, 0.7f, 1.0f, 1.2f},
        {"Screen glass", {0.35f, 0.55f, 0.85f}, 0.0f, 0.9f, 1.0f, 0.25f},
        {"Bottle plastic", {0.75f, 0.85f, 0.95f}, 0.0f, 0.9f},
        {"Chrome", {0.9f, 0.9f, 0.92f}, 1.0f, 0.88f},
        {"Seat fabric", {0.035f, 0.045f, 0.075f}, 0.0f, 0.1f, 0.5f},
        {"Powder-coat graphite", {0.07f, 0.075f, 0.08f}, 0.3f, 0.55f},
        {"Bench shell near", {0.03f, 0.26f, 0.62f}, 0.0f, 0.6f, 0.3f, 0.0f, Dye::Tinted},
        {"Towel", {0.9f, 0.9f, 0.88f}, 0.0f, 0.05f},
        {"Carrier plastic", {0.02f, 0.02f, 0.025f}, 0.0f, 0.5f},
        {"LED module face", {0.1f, 0.32f, 0.7f}, 0.0f, 0.7f, 1.0f, 0.85f, Dye::Tinted},
        {"Cabinet black", {0.012f, 0.013f, 0.015f}, 0.2f, 0.45f},
        {"Pad foam PVC", {0.015f, 0.015f, 0.018f}, 0.0f, 0.3f},
        {"Kick rubber", {0.02f, 0.02f, 0.022f}, 0.0f, 0.1f},
        {"Scoreboard cabinet", {0.012f, 0.013f, 0.015f}, 0.3f, 0.5f},
        {"Scoreboard trim", {0.55f, 0.56f, 0.58f}, 1.0f, 0.7f},
        {"LED seam", {0.0f, 0.0f, 0.0f}, 0.0f, 0.4f},
        {"Game ball orange", {0.274f, 0.0489f, 0.00054f}, 0.0f, 0.32f},
        {"Game ball blue", {0.00054f, 0.0437f, 0.274f}, 0.0f, 0.32f},
        {"Game ball white", {0.604f, 0.604f, 0.571f}, 0.0f, 0.32f},
        PaletteSurface("Painted block", ArenaDressing::HallWall, 0.15f, 0.6f),
        {"Acoustic fabric", {0.006f, 0.01f, 0.0242f}, 0.0f, 0.05f, 0.5f},
        {"Opal diffuser", {0.58f, 0.76f, 0.89f}, 0.0f, 0.6f, 1.0f, 1.5f},
        PaletteSurface("Perforated fascia", ArenaDressing::Navy, 0.35f, 1.0f),
        {"Painted steel", {0.0242f, 0.0331f, 0.0561f}, 0.7f, 0.6f},
        PaletteSurface("Wall pad vinyl", ArenaDressing::Navy, 0.32f, 0.3f),
        {"Truss aluminium", {0.72f, 0.73f, 0.75f}, 1.0f, 0.65f},
        {"Sling polyester", {0.01f, 0.01f, 0.0137f}, 0.0f, 0.1f},
        {"Flood housing", {0.0134f, 0.0152f, 0.0194f}, 0.6f, 0.55f},
        {"Flood lens", {1.0f, 0.97f, 0.92f}, 0.0f, 0.85f, 1.0f, 6.0f},
        {"Roof deck", {0.0048f, 0.006f, 0.01f}, 0.5f, 0.45f},
    });
    // An unknown name is no error: it yields a plain grey of 0.5 with smoothness 0.3. That
    // result's `Name` still points into the caller's text, which has to outlive it.
    const auto found = std::ranges::find(surfaces, name, &ArenaSurface::Name);
    return found != surfaces.end() ? *found : ArenaSurface{name};
}

std::shared_ptr<Material> Make(const std::string& model, const std::string& name, const std::optional<Color>& tint) {
    const ArenaSurface surface = SurfaceOf(name);
    auto paint = std::make_shared<Material>(engine::Shader::Find(PropShader), "Prop " + name);
    // A tint is already a picked colour and goes in unchanged. Surfaces that are not `Tinted`
    // ignore it.
    paint->SetColor(surface.Colored == Dye::Tinted && tint ? *tint : surface.Linear.Picked());
    paint->Set("_Metallic", surface.Metallic);
    paint->Set("_Smoothness", surface.Smoothness);
    paint->Set("_NormalStrength", surface.Normal);
    paint->Set("_Glow", surface.Glow);
    const auto lay = [&](const char* map, const char* ending) {
        // Maps belong to the model, not to the surface: for a model "Bench" this loads
        // "BrimvaleArt/Bench_Normal" for all its surfaces. When a picture is missing, the shader's
        // slot is left untouched.
        if (const auto picture = engine::Resources::Load<engine::Texture>(Folder + model + ending))
            paint->Set(map, picture);
    };
    lay("_NormalMap", "_Normal");
    lay("_MaskMap", "_Mask");
    if (surface.Colored == Dye::Painted) lay("_BaseMap", "_Base");
    return paint;
}

/// The materials of the models below its node.
class MobileArenaMaterialCache : public engine::Component {
public:
    std::shared_ptr<Material> Cached(const std::string& model, const std::string& surface,
                                     const std::optional<Color>& tint) {
        // The lookup inserts a null entry for a new key, which the next line fills. The model is
        // part of the key because the maps differ by model. The tint counts even for surfaces that
        // ignore it, so two tints of one model make two materials of each surface.
        auto& material = _materials[{model, surface, tint ? std::optional(BytesOf(*tint)) : std::nullopt}];
        if (!material) material = PresentationResources::For(Owner()).Own(Make(model, surface, tint));
        return material;
    }

private:
    using Bytes = std::array<std::uint8_t, 4>;
    // Bytes can be ordered, as the map's key must be. Tints that come out as the same bytes share
    // one material, in the colour of whichever came first.
    static Bytes BytesOf(engine::Color32 tint) { return {tint.R, tint.G, tint.B, tint.A}; }

    std::map<std::tuple<std::string, std::string, std::optional<Bytes>>, std::shared_ptr<Material>> _materials;
};

// The whole text has to be one number that fits an int: "002" passes, "2a" and an empty text do
// not.
bool IsWholeNumber(std::string_view text) {
    int number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size();
}

} // namespace

Node* MobileArenaArt::Place(Node& parent, const std::string& model, std::string name, engine::Vec3 position, float yaw,
                            const std::optional<Color>& tint, const SurfaceSet& overrides) {
    const auto source = engine::Model::Load(Folder + model);
    // Both checks come before anything is placed, so a null result leaves nothing behind below the
    // parent.
    if (!source || !engine::Shader::Find(PropShader)) return nullptr;
    Node& piece = source->Place(&parent);
    piece.Name = std::move(name);
    piece.SetLocal(position, engine::Quaternion::AngleAxis(yaw, engine::Up));
    for (engine::Renderer* part : piece.GetAllBelow<engine::Renderer>(engine::Inactive::Include))
        for (auto& material : part->Materials) {
            // A slot without a material is looked up as well, and so gets a paint instead of
            // staying null.
            const std::string surface = material ? SurfaceName(material->Name) : "";
            const auto given = overrides.find(surface);
            // An override wins over table and tint alike, and never enters the cache. The cache
            // component is only added to the parent once a surface needs it.
            material = given != overrides.end()
                           ? given->second
                           : parent.GetOrAdd<MobileArenaMaterialCache>().Cached(model, surface, tint);
        }
    return &piece;
}

std::string MobileArenaArt::SurfaceName(std::string_view material) {
    constexpr std::string_view Instance = " (Instance)";
    std::string name(material);
    // This has to come before the number is cut, since the number must stand at the end:
    // "Towel.002 (Instance)" first becomes "Towel.002", then "Towel".
    for (std::size_t at; (at = name.find(Instance)) != std::string::npos;) name.erase(at, Instance.size());
    const std::size_t dot = name.rfind('.');
    // Only the last number goes, so "Pad.1.2" becomes "Pad.1". A name that begins with its only
    // dot is kept whole, as nothing would be left of it.
    if (dot != std::string::npos && dot > 0 && IsWholeNumber(std::string_view(name).substr(dot + 1))) name.resize(dot);
    return name;
}

} // namespace presentation
