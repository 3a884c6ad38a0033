/*
 * Renders dressed athletes into a single PNG from the command line. The words become a Request,
 * Draw chooses the picture size for the view, and a LineUp builds the hall once, then stands
 * athletes in it and photographs them. In the match all twelve stay in the hall together; in the
 * other views each athlete is switched off after its picture, so that the next has the same place
 * to itself. Failures travel as exceptions up to main, which prints them and returns 1.
 */
#include <cstdio>
#include <deque>
#include <map>
#include <stdexcept>

#include "app/catalogues/KitCatalog.h"
#include "app/catalogues/ShoeCatalog.h"
#include "base/Files.h"
#include "engine/platform/Screen.h"
#include "presentation/ball_and_cameras/cameras/LiveCameraDirector.h"
#include "presentation/imported_athlete/dressing/KitDressing.h"
#include "presentation/venues/arena/ArenaDressing.h"
#include "presentation/venues/arena/ArenaLighting.h"
#include "presentation/venues/court/GrayboxCourtBuilder.h"
#include "presentation/venues/gym/LocalLook.h"
#include "tools/harness/Headless.h"

/// Draws dressed athletes in the hall of a match.
///
///     brimvale_lineup VIEW FILE.png [--women 1] [--reduced 1] [--kit harbor] [--shoe court] [--club vipers]
///                     [--first 0] [--count 6] [--turn 20] [--size 400] [--motion Idle] [--time 0] [--staff 0]
///
/// `match` is two teams from the game's camera. `portraits` and `figures` are a picture for each appearance, from 2 m
/// and from 6 m. `kits` are the player's kits from number `--first` on, each as a man wears it, from behind, on the
/// libero and on a woman; `clubs` the same of the other clubs. Staff are coaches (1) or referees (2).
namespace {

using namespace engine;
using namespace presentation;

struct Request {
    std::string View, File;
    // The defaults are also the list of known options, since the constructor only replaces values
    // that are already here.
    std::map<std::string, std::string> Options{{"--women", "0"},     {"--reduced", "0"},   {"--kit", "harbor"},
                                               {"--shoe", "court"},  {"--club", "vipers"}, {"--first", "0"},
                                               {"--count", "6"},     {"--turn", "20"},     {"--size", "400"},
                                               {"--motion", "Idle"}, {"--time", "0"},      {"--staff", "0"}};

    // The program's own name counts as a word, so a full call has an odd number: name, view and
    // file make 3, and each option adds 2. An even number means that an option has lost its value.
    explicit Request(std::span<char* const> words) {
        if (words.size() % 2 == 0 || words.size() < 3) throw std::invalid_argument("name a view and a file");
        View = words[1];
        File = words[2];
        // Because at does not insert, an unknown option raises instead of being ignored. An option
        // given twice keeps its last value.
        for (std::size_t i = 3; i < words.size(); i += 2) Options.at(words[i]) = words[i + 1];
    }

    const std::string& Word(const char* option) const { return Options.at(option); }
    // Numbers are converted when a view asks for them, so a word that is no number raises only
    // then, not while the options are read.
    int Whole(const char* option) const { return std::stoi(Options.at(option)); }
    float Number(const char* option) const { return std::stof(Options.at(option)); }
};

/// Where the near team stands; the far one faces it.
constexpr Vec3 Places[] = {{-3.0f, 0.0f, -1.4f}, {0.2f, 0.0f, -1.0f}, {3.0f, 0.0f, -1.6f},
                           {-2.6f, 0.0f, -5.6f}, {0.4f, 0.0f, -6.8f}, {2.8f, 0.0f, -5.4f}};
// An index into Places. The single pictures of Sheet and Kits are taken on this spot too, whoever
// is standing there.
constexpr int Libero = 4;

/// What an athlete wears: a kit of the player's, or that of another club against it.
struct Wardrobe {
    // Points at an entry of the catalogue and does not own it. It is needed for another club as
    // well, because that club's kit is resolved against this one.
    const app::KitDefinition* Kit;
    const app::ShoeDefinition* Shoe;
    /// Empty for the player's own.
    std::string Club;

    // The shoe and the player's kit are worn directly only without a club; otherwise the kit
    // merely decides what the club wears against it.
    void Dress(BodyDressing& body, bool libero) const {
        if (Club.empty())
            KitAppearance::Dress(body, *Kit, *Shoe, libero);
        else
            OpponentKitAppearance::Dress(body, app::OpponentKitCatalog::Resolve(Club, *Kit), libero);
    }
    std::string Name() const { return Club.empty() ? Kit->Id : Club; }
};

// The order of the members matters: the body is built on the place, and the dressing on the body.
struct Athlete {
    Node& Place = Node::Create("Athlete");
    ImportedBody Body;
    BodyDressing Dressing;

    Athlete(const ImportedAthleteLibrary::Ptr& library, const BodyOrder& order)
        : Body(Place, library, order), Dressing(Body, Color::White) {}
};

class LineUp {
public:
    // The library is loaded by its member initializer, so it can be checked here before the hall
    // is built.
    LineUp(const Request& request, int width, int height) : _request(request), _studio(width, height) {
        if (!_library) throw std::runtime_error("the library of athletes is missing");
        Node& root = Node::Create("Hall");
        LocalLook::Set({});
        _court.emplace(root, gameplay::CourtGeometry{}).Build();
        // Step does the work and tells whether more is left, so the empty loop finishes the whole
        // arena before the first picture.
        for (Routine dressing = ArenaDressing::Steps(*_court, root, true); dressing.Step();) {
        }
        Node& light = ArenaLighting::Create("Light");
        ArenaLighting::ApplyAmbient();
        ArenaDressing::Light(&light);
        ArenaLighting::ApplyShadowQuality();
    }

    Picture Match() {
        // Appearances run on across both teams: from 0, the near team gets 0 to 5 and the far team
        // 6 to 11.
        int appearance = _request.Whole("--first");
        for (const bool far : {false, true})
            for (int i = 0; i < 6; ++i) {
                const Vec3 place = Places[i];
                Wardrobe clothes = Asked();
                if (far) clothes.Club = _request.Word("--club");
                // Negating the place turns it about the middle of the court: (-3, 0, -1.4) becomes
                // (3, 0, 1.4). With the half turn, each player keeps the same side as seen by his
                // own team.
                Stand(appearance++, clothes, i == Libero, IsFemale(), far ? -place : place, far ? 180.0f : 0.0f);
            }
        const CameraShot shot = LiveCameraDirector::StillFor(LiveCameraDirector::StillView::Standard);
        return Seen(shot.Position, shot.LookAt, shot.Lens);
    }

    /// One athlete after the other, six to a row.
    Picture Sheet(bool portraits) {
        std::vector<Picture> pictures;
        for (int i = 0; i < _request.Whole("--count"); ++i) {
            // The camera stands on the negative side in z, so a yaw of 180 faces it. The default
            // turn of 20 leaves 160, slightly aside.
            Athlete& athlete = Stand(_request.Whole("--first") + i, Asked(), false, IsFemale(), Places[Libero],
                                     180.0f - _request.Number("--turn"));
            pictures.push_back(portraits ? Portrait(athlete) : Figure(athlete));
        }
        return Beside(pictures, 6);
    }

    /// Four pictures of each kit, two kits to a row.
    Picture Kits(bool clubs) {
        const auto& kits = app::KitCatalog::All();
        const auto& all = app::OpponentKitCatalog::All();
        const auto first = static_cast<std::size_t>(_request.Whole("--first"));
        const std::size_t last = first + static_cast<std::size_t>(_request.Whole("--count"));
        std::vector<Picture> pictures;
        // The end is cut to the length of the catalogue in use, so a large count simply shows what
        // is left.
        for (std::size_t i = first; i < std::min(last, clubs ? all.size() : kits.size()); ++i) {
            const Wardrobe clothes =
                clubs ? Wardrobe{Asked().Kit, Asked().Shoe, all[i].Id} : Wardrobe{kits[i], Asked().Shoe, ""};
            // The names are printed in the order of the sheet, which itself carries no captions:
            // the first two lines belong to its top row.
            std::printf("%s\n", clothes.Name().c_str());
            // One appearance serves all four pictures of a kit, so that only clothes, sex and
            // angle differ. It repeats after twelve kits: number 13 gets 101, as number 1 does.
            const int appearance = 100 + static_cast<int>(i % 12);
            const float turn = _request.Number("--turn");
            // With a turn of 20 the yaws are 160, -20, 200 and 160: front, back, the libero turned
            // to the other side, and the woman like the first man.
            for (const auto& [libero, female, yaw] : {std::tuple{false, false, 180.0f - turn},
                                                      {false, false, 0.0f - turn},
                                                      {true, false, 180.0f + turn},
                                                      {false, true, 180.0f - turn}})
                pictures.push_back(Figure(Stand(appearance, clothes, libero, female, Places[Libero], yaw)));
        }
        return Beside(pictures, 8);
    }

private:
    bool IsFemale() const { return _request.Whole("--women") != 0; }
    Wardrobe Asked() const {
        return {&app::KitCatalog::Resolve(_request.Word("--kit")), &app::ShoeCatalog::Resolve(_request.Word("--shoe")),
                ""};
    }

    Athlete& Stand(int appearance, const Wardrobe& clothes, bool libero, bool female, Vec3 place, float yaw) {
        // A deque never moves its elements when it grows at the end, so references to earlier
        // athletes stay good.
        Athlete& athlete = _athletes.emplace_back(_library, BodyOrder{.Appearance = appearance,
                                                                      .Female = female,
                                                                      .Player = _request.Whole("--staff") == 0,
                                                                      .Reduced = _request.Whole("--reduced") != 0});
        clothes.Dress(athlete.Dressing, libero);
        // This follows Dress so that it reaches the materials the athlete ends up with, including
        // those on parts that are switched off.
        for (const auto* part : athlete.Place.GetAllBelow<SkinnedMeshRenderer>(Inactive::Include))
            for (const auto& material : part->Materials) material->Set("_Staff", _request.Number("--staff"));
        athlete.Dressing.SetJerseyName(appearance % 2 ? "Okafor" : "Ito");
        athlete.Place.SetWorld(place, Quaternion::Euler(0.0f, yaw, 0.0f));
        Pose(athlete.Body);
        return athlete;
    }

    // Slot i of the mixer belongs to motion i of the library. A name that matches no motion fills
    // no slot, and the mixer is evaluated as it stands. Portrait and Figure measure from the
    // bones, so this has to come before them.
    void Pose(ImportedBody& body) const {
        const auto& motions = _library->Motions;
        for (std::size_t i = 0; i < motions.size(); ++i)
            if (NameOf(motions[i].Kind) == _request.Word("--motion"))
                body.Mixer.Body[i] = {motions[i].Clip, _request.Number("--time"), 1.0f};
        body.Mixer.Evaluate();
    }

    Picture Portrait(Athlete& athlete) {
        // Aiming from the head bone keeps faces at the same height in the picture, however tall
        // the athlete is.
        const Vec3 middle = athlete.Body.Bone(HumanBone::Head)->Position() + Up * 0.06f;
        return Alone(athlete, middle + Vec3{0.0f, 0.06f, -2.0f}, middle, 17.0f);
    }
    Picture Figure(Athlete& athlete) {
        const Vec3 middle = athlete.Body.Hips.Position();
        return Alone(athlete, middle + Vec3{0.0f, 0.7f, -6.0f}, middle, 21.0f);
    }

    /// The athlete leaves the hall again.
    Picture Alone(Athlete& athlete, Vec3 from, Vec3 middle, float fieldOfView) {
        Picture picture = Seen(from, middle, fieldOfView);
        // Switched off only after the picture is taken, and not destroyed: the athlete stays in
        // the deque.
        athlete.Place.SetActive(false);
        return picture;
    }

    Picture Seen(Vec3 from, Vec3 middle, float fieldOfView) {
        _studio.Eye->FieldOfView = fieldOfView;
        _studio.Eye->Owner().SetPosition(from);
        _studio.Eye->Owner().LookAt(middle);
        return _studio.Frame();
    }

    // The pictures must all have the size of the screen, because the cells are measured by it.
    // Seven pictures in 6 columns need (7 + 5) / 6 = 2 rows; cells left over stay black.
    static Picture Beside(const std::vector<Picture>& pictures, int columns) {
        const int width = Screen::Width(), height = Screen::Height(), count = static_cast<int>(pictures.size());
        Picture sheet(width * std::min(count, columns), height * ((count + columns - 1) / columns), {0, 0, 0});
        for (int i = 0; i < count; ++i)
            for (int y = 0; y < height; ++y)
                std::copy_n(&pictures[static_cast<std::size_t>(i)].At(0, y), width,
                            &sheet.At(i % columns * width, sheet.Height - (i / columns + 1) * height + y));
        return sheet;
    }

    // Only a reference, so the request has to outlive the line-up.
    const Request& _request;
    Headless _studio;
    ImportedAthleteLibrary::Ptr _library = ImportedAthleteLibrary::LoadWithMoods();
    std::optional<GrayboxCourtBuilder> _court;
    std::deque<Athlete> _athletes;
};

Picture Draw(const Request& request) {
    // The size is the height of one picture, and the width follows from the view: 400 gives 184
    // for the match, 320 for portraits, 240 for figures and 200 for kits.
    const int size = request.Whole("--size");
    if (request.View == "match") return LineUp(request, size * 390 / 844, size).Match();
    if (request.View == "portraits") return LineUp(request, size * 4 / 5, size).Sheet(true);
    if (request.View == "figures") return LineUp(request, size * 3 / 5, size).Sheet(false);
    if (request.View == "kits" || request.View == "clubs")
        return LineUp(request, size / 2, size).Kits(request.View == "clubs");
    throw std::invalid_argument("the views are match, portraits, figures, kits and clubs");
}

} // namespace

int main(int argc, char** argv) {
    try {
        const Request request({argv, argv + argc});
        // The picture is drawn and encoded before Write is called, so a failed drawing leaves an
        // existing file untouched.
        base::Files::Current().Write(request.File, Draw(request).EncodePng());
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
