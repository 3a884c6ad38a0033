/*
 * Takes still pictures of dressed athletes, or of their clothes alone, and writes them as PNG
 * files with a clear background. Main picks a subject and calls the matching method of
 * Photographer, which hands Take a name and a function that makes the picture. That function
 * builds a Model, which poses and dresses a body in its constructor, may strip it down to some
 * garments, and passes camera position, target and angle to Studio. A Model removes its node when
 * it goes out of scope, so each picture shows only the athletes built for it.
 */
#include <algorithm>
#include <array>
#include <cmath>
#include <cstdio>
#include <filesystem>
#include <string>
#include <vector>

#include "app/catalogues/KitCatalog.h"
#include "app/catalogues/ShoeCatalog.h"
#include "base/Files.h"
#include "engine/render/Light.h"
#include "engine/render/Quality.h"
#include "engine/render/Renderer.h"
#include "engine/render/Shader.h"
#include "gameplay/core/DefaultRosters.h"
#include "presentation/imported_athlete/dressing/AthleteRim.h"
#include "presentation/imported_athlete/dressing/KitDressing.h"
#include "presentation/imported_athlete/dressing/ModelledKit.h"
#include "tools/harness/Headless.h"

/// Photographs the player's own team and what it can wear, in a studio, on a clear ground.
///
///     brimvale_studio SUBJECT FOLDER [WORD...]
///
/// `faces`, `kits` and `shoes` give a picture for each, `sets` one for each poster. Words keep those whose name
/// contains one. art/photos makes the menus' pictures of them.
namespace {

using namespace engine;
using namespace presentation;

/// How one of a poster's two athletes stands.
struct Pose {
    // Compared with NameOf of the library's motions, so it must be spelled exactly like one of
    // them.
    std::string_view Motion;
    /// Seconds on the motion.
    float Time;
    /// Degrees to the side.
    float Turn;
};
struct Poster {
    std::string_view Name;
    /// What the left and the right one wear.
    std::array<std::string_view, 2> Kits;
    // Counted from 0 in the player's club, while the names of the face pictures count from 1:
    // member 5 here is the one in face-6.
    std::array<int, 2> Members;
    std::array<Pose, 2> Poses;
    Color Rim;
};
// In each pair the first entry is the left athlete and the second the right one. Kits, members and
// poses belong together by index.
const Poster Posters[] = {
    {"safari",
     {"safari-leopard-luxe", "safari-tiger-rush"},
     {1, 5},
     {{{"WeightShiftIdle", 0.5f, 24.0f}, {"FlexCheer", 2.9f, -14.0f}}},
     {1.0f, 0.72f, 0.35f}},
    {"animeclub",
     {"anime-neon-ronin", "anime-solar-burst"},
     {3, 2},
     {{{"FlexCheer", 0.6f, -22.0f}, {"WeightShiftIdle", 3.4f, 6.0f}}},
     {0.6f, 0.95f, 1.0f}},
    {"nocturne",
     {"nocturne-crimson-rose", "nocturne-bone-court"},
     {4, 0},
     {{{"WeightShiftIdle", 1.0f, 24.0f}, {"WeightShiftIdle", 3.4f, -24.0f}}},
     {1.0f, 0.3f, 0.42f}},
    {"orbit",
     {"orbit-alien-acid", "orbit-stardust"},
     {5, 3},
     {{{"Salute", 1.1f, 12.0f}, {"WeightShiftIdle", 0.5f, -22.0f}}},
     {0.5f, 1.0f, 0.85f}},
    {"y2k",
     {"y2k-chrome-angel", "y2k-pink-crush"},
     {2, 4},
     {{{"Greeting", 1.2f, 14.0f}, {"WeightShiftIdle", 3.4f, -20.0f}}},
     {1.0f, 0.7f, 0.95f}},
    {"candy",
     {"candy-gummy-riot", "candy-cherry-pop"},
     {6, 1},
     {{{"Excited", 0.89f, 14.0f}, {"HappyIdle", 0.3f, -20.0f}}},
     {1.0f, 0.85f, 0.95f}},
};

struct Size {
    int Width, Height;
};

class Studio {
public:
    Studio() {
        // The angles are degrees. The strong warm light alone casts shadows; the weaker cool one
        // comes from the other side and only fills in.
        Shine({40.0f, 38.0f, 0.0f}, {1.0f, 0.96f, 0.9f}, 1.25f, true);
        Shine({14.0f, -62.0f, 0.0f}, {0.72f, 0.82f, 1.0f}, 0.42f, false);
        Ambient::Current() = {{0.34f, 0.37f, 0.44f}, {0.24f, 0.25f, 0.29f}, {0.16f, 0.14f, 0.13f}};
        // This look is shared by all athletes and holds until it is set again, as Sets does for
        // each poster.
        AthleteRim::Look(Color{0.8f, 0.9f, 1.0f}, 0.7f, 2.6f);
        Quality& quality = Quality::Current();
        quality.ShadowResolution = 3;
        // One cascade is enough for a range of 9, since the pictures are taken from about 2 to 5
        // metres away.
        quality.ShadowCascades = 1;
        quality.ShadowDistance = 9.0f;
        _window.Eye->Background = Color::Clear;
        _window.Eye->Near = 0.1f;
    }

    // Each call sets the whole view anew, so no picture depends on the one before. The angle is
    // vertical and in degrees; the width follows from the shape of the picture.
    Picture Photograph(Vec3 from, Vec3 at, float fieldOfView, Size size) {
        Camera& eye = *_window.Eye;
        eye.FieldOfView = fieldOfView;
        eye.Owner().SetPosition(from);
        eye.Owner().LookAt(at);
        // Rendering into a texture of its own makes the size of the picture independent of the
        // window.
        const auto film = std::make_shared<RenderTexture>(
            RenderTexture::Layout{.Width = size.Width, .Height = size.Height, .Samples = 4});
        eye.Target = film;
        _window.Frame();
        // The camera outlives this call, so it must let go of the film, which is still held here
        // for reading.
        eye.Target = nullptr;
        return film->Read();
    }

private:
    static void Shine(Vec3 angles, Color tint, float intensity, bool shadows) {
        Node& node = Node::Create("Studio light");
        node.SetLocalRotation(Quaternion::Euler(angles));
        auto& light = node.Add<Light>();
        light.Tint = tint;
        light.Intensity = intensity;
        light.Shadows = shadows ? Light::Softness::Soft : Light::Softness::None;
        light.ShadowStrength = 0.5f;
        light.ShadowBias = 0.02f;
    }

    Headless _window;
};

/// One of the player's team.
class Model {
public:
    struct Look {
        int Member = 0;
        bool Female = false;
        // Kit and shoe are references, not copies, so the definitions must still exist when the
        // Model is built from the Look.
        const app::KitDefinition& Kit = app::KitCatalog::Resolve(app::KitCatalog::DefaultId);
        const app::ShoeDefinition& Shoe = app::ShoeCatalog::Resolve(app::ShoeCatalog::DefaultId);
        std::string_view Motion = "Idle";
        /// Seconds on the motion.
        float Time = 0.0f;
        /// Degrees to the side.
        float Turn = 0.0f;
        Vec3 Place{};
    };

    Model(const ImportedAthleteLibrary::Ptr& library, const Look& look) : _body(_place, library, OrderFor(look)) {
        KitAppearance::Dress(_dressing, look.Kit, look.Shoe, MemberOf(look).Role == gameplay::Role::Libero);
        // The mixer's slots run parallel to the library's motions, so the index found here is also
        // the slot. A name that matches nothing leaves all slots as they were.
        for (std::size_t i = 0; i < library->Motions.size(); ++i)
            if (NameOf(library->Motions[i].Kind) == look.Motion)
                _body.Mixer.Body[i] = {library->Motions[i].Clip, look.Time, 1.0f};
        // The pose is worked out now rather than with the next frame, because callers read bone
        // positions right after construction to aim the camera.
        _body.Mixer.Evaluate();
        // The camera stands on the negative z side, so half a turn makes the athlete face it; Turn
        // is added to that.
        _place.SetLocal(look.Place, Quaternion::Yaw(180.0f + look.Turn));
    }
    ~Model() { _place.Destroy(); }
    // A copy would refer to the same node and destroy it a second time.
    Model(const Model&) = delete;
    Model& operator=(const Model&) = delete;

    ImportedBody& Body() { return _body; }
    float HeadHeight() const { return _body.Bone(HumanBone::Head)->Position().Y; }

    /// Hides all other parts, the body included.
    void ShowOnly(std::initializer_list<std::string_view> garments) const {
        // Parts are matched by the end of their name, and each one is switched on or off. Call
        // this before Line: a node called "Lining" matches none of the garments and would be
        // hidden again.
        for (auto* part : _place.GetAllBelow<SkinnedMeshRenderer>())
            part->SetEnabled(std::ranges::any_of(
                garments, [&](std::string_view garment) { return part->Owner().Name.ends_with(garment); }));
    }

    /// Clothes have no inside; a copy that is turned inside out closes what collars and sleeves would let through.
    void Line() const {
        for (const auto* part : _place.GetAllBelow<SkinnedMeshRenderer>()) {
            // Only visible parts get a lining, otherwise the hidden body and clothes would come
            // back as inside-out copies.
            if (!part->IsEnabled()) continue;
            auto& lining = Node::Create("Lining", part->Owner().Parent()).Add<SkinnedMeshRenderer>();
            // The mesh is copied first, since turning its triangles round would otherwise change
            // the garment itself.
            lining.Mesh = part->Mesh->Copy();
            // Reversing the whole index list flips each triangle: 0 1 2, 3 4 5 becomes 5 4 3, 2 1
            // 0. The order of the triangles changes too, but each keeps its own three corners.
            for (auto& triangles : lining.Mesh->Edit().SubMeshes) std::ranges::reverse(triangles);
            lining.Materials = part->Materials;
            // With the same bones the lining follows the garment in any pose.
            lining.Bones = part->Bones;
            lining.RootBone = part->RootBone;
            lining.LocalBounds = part->LocalBounds;
        }
    }

private:
    // The member must be a valid index into the club, from 0 to one less than its size; it is not
    // checked here.
    static gameplay::RosterAthlete MemberOf(const Look& look) {
        return gameplay::DefaultRosters::PlayerClub().Athletes()[static_cast<std::size_t>(look.Member)];
    }
    static BodyOrder OrderFor(const Look& look) {
        const gameplay::RosterAthlete member = MemberOf(look);
        // The athlete's id decides the appearance, so a member looks the same in each picture that
        // shows them.
        return {.StandingReach = member.Attributes.StandingReach, .Appearance = member.Id.Value, .Female = look.Female};
    }

    // The order of these three matters, as members are built in the order of declaration: the body
    // needs the place, and the dressing needs the body.
    Node& _place = Node::Create("Model");
    ImportedBody _body;
    BodyDressing _dressing{_body, Color::White};
};

class Photographer {
public:
    Photographer(std::string folder, std::vector<std::string> words)
        : _folder(std::move(folder)), _words(std::move(words)) {
        if (!_library) throw std::runtime_error("the library of athletes is missing");
        std::filesystem::create_directories(_folder);
    }

    void Faces() {
        for (const bool female : {false, true})
            for (int member = 0; member < static_cast<int>(gameplay::TeamRoster::Size); ++member)
                Take((female ? "face-w-" : "face-") + std::to_string(member + 1), [&] {
                    Model model(_library, {.Member = member, .Female = female, .Turn = -14.0f});
                    const Vec3 face = model.Body().Bone(HumanBone::Head)->Position() + Up * 0.1f;
                    // At 2.2 m an angle of 14.2 degrees covers about 0.55 m, enough for the head
                    // and a margin.
                    return _studio.Photograph(face + Vec3{0.0f, 0.05f, -2.2f}, face - Up * 0.015f, 14.2f, {640, 640});
                });
    }

    void Kits() {
        for (const bool female : {false, true})
            for (const app::KitDefinition* kit : app::KitCatalog::All())
                Take((female ? "kit-style-w-" : "kit-style-") + kit->Id, [&] {
                    Model model(_library, {.Female = female, .Kit = *kit, .Turn = -16.0f});
                    model.ShowOnly({"Kit_Jersey", "Kit_JerseyTank", "Kit_VShorts"});
                    // Must follow ShowOnly, as it lines just the parts that are enabled.
                    model.Line();
                    const Vec3 middle = model.Body().Hips.Position() + Up * 0.17f;
                    return _studio.Photograph(middle + Vec3{0.0f, 0.25f, -5.0f}, middle, 12.0f, {640, 640});
                });
    }

    void Shoes() {
        for (const app::ShoeDefinition* shoe : app::ShoeCatalog::All())
            Take("shoe-style-" + shoe->Id, [&] {
                Model model(_library, {.Shoe = *shoe, .Motion = "", .Turn = -62.0f});
                model.ShowOnly({ModelledKit::Shoes});
                model.Line();
                Node& leg = *model.Body().Leg(false)[0];
                // Moves one leg aside so that the shoes don't hide each other. The offset is
                // turned with the body, and it comes before the middle is measured so that the
                // picture is centred on the feet as they now stand.
                leg.SetPosition(leg.Position() + model.Body().Root.Rotation() * Vec3{0.07f, 0.0f, 0.05f});
                const Vec3 middle = (model.Body().Foot(true).Position() + model.Body().Foot(false).Position()) * 0.5f;
                return _studio.Photograph(middle + Vec3{0.0f, 0.8f, -2.4f}, middle, 14.0f, {640, 640});
            });
    }

    void Sets() {
        for (const bool female : {false, true})
            for (const Poster& poster : Posters)
                Take((female ? "hero-w-" : "hero-") + std::string(poster.Name), [&] {
                    // Set before the picture is rendered, and replaced by the next poster's
                    // colour.
                    AthleteRim::Look(poster.Rim, 1.1f, 2.2f);
                    const auto stand = [&](std::size_t i, Vec3 place) {
                        const Pose& pose = poster.Poses[i];
                        return Model::Look{.Member = poster.Members[i],
                                           .Female = female,
                                           .Kit = app::KitCatalog::Resolve(poster.Kits[i]),
                                           .Motion = pose.Motion,
                                           .Time = pose.Time,
                                           .Turn = pose.Turn,
                                           .Place = place};
                    };
                    const Model left(_library, stand(0, {-0.37f, 0.0f, -0.15f}));
                    const Model right(_library, stand(1, {0.37f, 0.0f, 0.2f}));
                    // The store's price lies over the lowest third.
                    constexpr float Headroom = 0.52f, Height = 1.9f, Distance = 5.0f;
                    // The taller athlete sets the upper edge. With the higher head bone at 1.6 it
                    // lies at 2.12, the middle at 1.17 and the lower edge at 0.22, so the feet are
                    // cut off.
                    const float top = std::max(left.HeadHeight(), right.HeadHeight()) + Headroom;
                    const Vec3 middle{0.0f, top - Height / 2.0f, 0.0f};
                    // The angle is worked out from the wanted height: twice the arctangent of 0.95
                    // / 5, about 21.5 degrees.
                    return _studio.Photograph(middle + Vec3{0.0f, 0.0f, -Distance}, middle,
                                              Degrees(2.0f * std::atan2(Height / 2.0f, Distance)), {2100, 1008});
                });
    }

private:
    // The picture comes as a function, so a name that the words rule out costs neither a model nor
    // a rendering. One matching word is enough: "face-w" keeps all the women's faces, and no words
    // keep everything.
    template <typename Photograph>
    void Take(const std::string& name, const Photograph& photograph) {
        if (!_words.empty() &&
            std::ranges::none_of(_words, [&](const auto& word) { return name.find(word) != name.npos; }))
            return;
        // Printed before the work starts, so after an error the last name shown is the picture
        // that failed.
        std::printf("%s\n", name.c_str());
        base::Files::Current().Write(_folder + "/" + name + ".png", photograph().EncodePng());
    }

    Studio _studio;
    ImportedAthleteLibrary::Ptr _library = ImportedAthleteLibrary::LoadWithMoods();
    std::string _folder;
    std::vector<std::string> _words;
};

} // namespace

int main(int argc, char** argv) {
    if (argc < 3) {
        std::fprintf(stderr, "name a subject and a folder\n");
        return 1;
    }
    try {
        // The words are whatever follows the folder; with exactly two arguments the range is empty
        // and nothing is filtered.
        Photographer photographer(argv[2], {argv + 3, argv + argc});
        const std::string subject = argv[1];
        if (subject == "faces") photographer.Faces();
        if (subject == "kits") photographer.Kits();
        if (subject == "shoes") photographer.Shoes();
        if (subject == "sets") photographer.Sets();
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
