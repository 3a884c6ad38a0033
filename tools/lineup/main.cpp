#include <cstdio>
#include <deque>
#include <map>
#include <stdexcept>

#include "base/Files.h"
#include "engine/platform/Screen.h"
#include "presentation/ball_and_cameras/cameras/LiveCameraDirector.h"
#include "presentation/venues/arena/ArenaDressing.h"
#include "presentation/venues/arena/ArenaLighting.h"
#include "presentation/venues/court/GrayboxCourtBuilder.h"
#include "presentation/venues/gym/LocalLook.h"
#include "tools/harness/Headless.h"
#include "tools/strips/Mannequin.h"
#include "tools/strips/Outfit.h"

/// Draws dressed athletes in the hall of a match.
///
///     brimvale_lineup match|portraits|figures FILE.png [--women 1] [--reduced 1] [--sleeveless 1] [--first 0]
///                     [--count 6] [--turn 20] [--size 400] [--motion Idle] [--time 0]
///
/// `match` is two teams from the game's camera; the others are a picture for each appearance, from 2 m and from 6 m.
namespace {

using namespace engine;
using namespace presentation;

struct Request {
    std::string View, File;
    std::map<std::string, std::string> Options{{"--women", "0"},  {"--reduced", "0"},   {"--sleeveless", "0"},
                                               {"--first", "0"},  {"--count", "6"},     {"--turn", "20"},
                                               {"--size", "400"}, {"--motion", "Idle"}, {"--time", "0"}};

    explicit Request(std::span<char* const> words) {
        if (words.size() % 2 == 0 || words.size() < 3) throw std::invalid_argument("name a view and a file");
        View = words[1];
        File = words[2];
        for (std::size_t i = 3; i < words.size(); i += 2) Options.at(words[i]) = words[i + 1];
    }

    int Whole(const char* option) const { return std::stoi(Options.at(option)); }
    float Number(const char* option) const { return std::stof(Options.at(option)); }
};

/// Where the near team stands; the far one faces it.
constexpr Vec3 Places[] = {{-3.0f, 0.0f, -1.4f}, {0.2f, 0.0f, -1.0f}, {3.0f, 0.0f, -1.6f},
                           {-2.6f, 0.0f, -5.6f}, {0.4f, 0.0f, -6.8f}, {2.8f, 0.0f, -5.4f}};

class LineUp {
public:
    LineUp(const Request& request, int width, int height) : _request(request), _studio(width, height) {
        if (!_library) throw std::runtime_error("the library of athletes is missing");
        Node& root = Node::Create("Hall");
        LocalLook::Set({});
        _court.emplace(root, gameplay::CourtGeometry{}).Build();
        for (Routine dressing = ArenaDressing::Steps(*_court, root, true); dressing.Step();) {
        }
        Node& light = ArenaLighting::Create("Light");
        ArenaLighting::ApplyAmbient();
        ArenaDressing::Light(&light);
        ArenaLighting::ApplyShadowQuality();
    }

    Picture Match() {
        int appearance = _request.Whole("--first");
        for (const bool far : {false, true})
            for (const Vec3& place : Places) Stand(appearance++, far, far ? -place : place, far ? 180.0f : 0.0f);
        const CameraShot shot = LiveCameraDirector::StillFor(LiveCameraDirector::StillView::Standard);
        return Seen(shot.Position, shot.LookAt, shot.Lens);
    }

    /// One athlete after the other, six to a row.
    Picture Sheet(bool portraits) {
        const int count = _request.Whole("--count"), width = Screen::Width(), height = Screen::Height();
        Picture sheet(width * std::min(count, 6), height * ((count + 5) / 6), {0, 0, 0});
        for (int i = 0; i < count; ++i) {
            const int appearance = _request.Whole("--first") + i;
            Mannequin& body = Stand(appearance, appearance % 12 >= 6, Places[4], 180.0f - _request.Number("--turn"));
            const Vec3 hips = body.Bone(HumanBone::Hips).Position();
            const Vec3 middle = portraits ? body.Bone(HumanBone::Head).Position() + Up * 0.06f : hips;
            const Picture picture = Seen(middle + (portraits ? Vec3{0.0f, 0.06f, -2.0f} : Vec3{0.0f, 0.7f, -6.0f}),
                                         middle, portraits ? 17.0f : 23.0f);
            for (int y = 0; y < height; ++y)
                std::copy_n(&picture.At(0, y), width,
                            &sheet.At(i % 6 * width, sheet.Height - (i / 6 + 1) * height + y));
            body.Root().SetActive(false);
        }
        return sheet;
    }

private:
    Mannequin& Stand(int appearance, bool visitor, Vec3 place, float yaw) {
        Outfit outfit{_request.Whole("--women") != 0, appearance, _request.Whole("--sleeveless") != 0,
                      _request.Whole("--reduced") != 0};
        if (visitor) outfit.Shirt = Color::Hex(0xd2323c);
        Mannequin& body = _bodies.emplace_back(outfit.Female ? *_library->FemaleModel : *_library->Model);
        outfit.Dress(body.Root(), *_library);
        body.Root().SetWorld(place, Quaternion::Euler(0.0f, yaw, 0.0f));
        Pose(body);
        return body;
    }

    /// Without the motion, the arms are just let down.
    void Pose(Mannequin& body) const {
        for (const MotionRecord& motion : _library->Motions)
            if (NameOf(motion.Kind) == _request.Options.at("--motion"))
                return body.Pose(motion.Clip, _request.Number("--time"));
        body.Bone(HumanBone::LeftUpperArm).SetLocalRotation(Quaternion::Euler(0.0f, 0.0f, 74.0f));
        body.Bone(HumanBone::RightUpperArm).SetLocalRotation(Quaternion::Euler(0.0f, 0.0f, -74.0f));
    }

    Picture Seen(Vec3 from, Vec3 middle, float fieldOfView) {
        _studio.Eye->FieldOfView = fieldOfView;
        _studio.Eye->Owner().SetPosition(from);
        _studio.Eye->Owner().LookAt(middle);
        return _studio.Frame();
    }

    const Request& _request;
    Headless _studio;
    ImportedAthleteLibrary::Ptr _library = ImportedAthleteLibrary::LoadWithMoods();
    std::optional<GrayboxCourtBuilder> _court;
    std::deque<Mannequin> _bodies;
};

Picture Draw(const Request& request) {
    const int size = request.Whole("--size");
    if (request.View == "match") return LineUp(request, size * 390 / 844, size).Match();
    if (request.View == "portraits") return LineUp(request, size * 4 / 5, size).Sheet(true);
    if (request.View == "figures") return LineUp(request, size * 3 / 5, size).Sheet(false);
    throw std::invalid_argument("the views are match, portraits and figures");
}

} // namespace

int main(int argc, char** argv) {
    try {
        const Request request({argv, argv + argc});
        base::Files::Current().Write(request.File, Draw(request).EncodePng());
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
