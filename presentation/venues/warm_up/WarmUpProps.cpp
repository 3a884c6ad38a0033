/*
 * Dresses the hall around the warm-up drill and keeps its moving parts up to date. OnCreated
 * builds the marks, banner, trolley, spare carts and the two floor pictures once, so the Show
 * methods and Marks can be used only after it. The Show methods then change words, materials,
 * positions and visibility of what is there. OnLateTick asks the coach, if there is one, where his
 * balls are and places balls from a pool that grows but does not shrink.
 */
#include "presentation/venues/warm_up/WarmUpProps.h"

#include <algorithm>
#include <array>

#include "base/Text.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/training/rules/WarmUpCoach.h"
#include "presentation/venues/MobileVenue.h"
#include "presentation/venues/boards/HallBoards.h"
#include "presentation/venues/boards/SignText.h"
#include "presentation/venues/warm_up/PropBuilder.h"

namespace presentation {

namespace {

using engine::Node;
using engine::Vec3;

constexpr Vec3 StationAt{6.5f, 0.0f, 4.6f};
constexpr std::array<std::pair<Vec3, float>, 2> SpareCarts{{{{-6.4f, 0.0f, 4.2f}, -6.0f}, {{-6.5f, 0.0f, 5.7f}, 8.0f}}};
constexpr float TitleSize = 0.19f, LineSize = 0.085f;
constexpr float TextWidth = 7.6f;

/// Letters of a size at which so many still fit on the banner.
float FittingSize(float size, std::string_view text, float widthOfOne) {
    // A title letter takes 0.19 * 4.1 = 0.779, so 9 letters keep the full size and 10 shrink it to
    // about 0.185. An empty text divides by zero, which gives infinity in floating point, and the
    // size stays as it was.
    return std::min(size, TextWidth / (static_cast<float>(base::Units(text)) * widthOfOne));
}

/// Three layers of balls.
std::array<Vec3, 9> FullCart() {
    std::array<Vec3, 9> pile;
    // Layers of four, four and one. Ball 5, for example, gets x = 0.3 * (2 - 1) = 0.3, y = 0.6 and
    // z = 0.26 - 0.13 = 0.13; even balls are at z = -0.13.
    for (int k = 0; k < 9; ++k)
        pile[static_cast<std::size_t>(k)] = {0.3f * static_cast<float>(k % 3 - 1),
                                             k < 4   ? 0.33f
                                             : k < 8 ? 0.6f
                                                     : 0.8f,
                                             (k % 2 == 1 ? 0.26f : 0.0f) - 0.13f};
    return pile;
}

} // namespace

WarmUpProps& WarmUpProps::Create(Node& root, const gameplay::MatchSimulation& match) {
    return Node::Create("Warm-up props", &root).Add<WarmUpProps>(match);
}

void WarmUpProps::OnCreated() {
    // The marks keep a reference to _kit, which is declared before them and so is destroyed after
    // them.
    _marks.emplace(Owner(), _kit, _match.Geometry().NetHeight());
    BuildBanner();
    BuildStation();
    BuildSpareCarts();
    _footprints = &Decal("Warm-up footprints", "WarmUp/footprints", 0.95f, 0.95f);
    _arrow = &Decal("Warm-up arrow", "WarmUp/arrow", 2.2f, 0.99f);
}

// ---- The hall

void WarmUpProps::BuildBanner() {
    constexpr float Height = 2.8f;
    const engine::Bounds board = HallBoards::Place(MobileVenue::Local());
    Node& banner = Node::Create("Warm-up banner", &Owner());
    banner.SetLocalPosition(board.Center - engine::Forward * (board.Extents.Z + 0.12f));
    // Shrinks to the board's height plus 0.2 but does not grow: half a height of 1.0 gives 2.2 /
    // 2.8, about 0.79, and from 1.3 on the scale is 1.
    banner.SetLocalScale(std::min(1.0f, (2.0f * board.Extents.Y + 0.2f) / Height));

    PropBuilder parts;
    // What lies on the banner is stepped towards negative Z to stay visible: the panel's face is
    // at -0.025, the strips reach -0.035, the icon is at -0.04 and the letters are at -0.05.
    parts.Box({}, {11.6f, Height, 0.05f}, _kit.Board);
    for (const float side : {-1.0f, 1.0f}) {
        parts.Box({0.0f, 1.2f * side, -0.03f}, {11.1f, 0.055f, 0.01f}, _kit.RimLit);
        parts.Tube({5.82f * side, -1.52f, -0.02f}, {5.82f * side, 1.52f, -0.02f}, 0.1f, _kit.Rim);
        for (const float end : {-1.54f, 1.54f}) parts.Knob({5.82f * side, end, -0.02f}, 0.17f, _kit.Rim);
    }
    parts.Place(banner);

    PropBuilder icon;
    icon.Picture({-4.25f, 0.0f, -0.04f}, engine::Right * 2.35f, engine::Up * 2.35f, _kit.Pictured("WarmUp/icon-serve"));
    // One picture with one material gives one renderer; ShowBanner later swaps its material.
    _bannerIcon = icon.Place(banner, false).front();
    _bannerTitle = &SignText::Create(banner, "Banner title", {1.2f, 0.34f, -0.05f}, TitleSize, WarmUpKit::GoldInk);
    _bannerLine = &SignText::Create(banner, "Banner line", {1.2f, -0.66f, -0.05f}, LineSize, {0.92f, 0.95f, 1.0f});
}

/// The coach's trolley, with bottles, towels, a clipboard and balls.
void WarmUpProps::BuildStation() {
    Node& station = Node::Create("Coach station", &Owner());
    station.SetLocal(StationAt, engine::Quaternion::Yaw(90.0f));
    PropBuilder parts;
    constexpr std::array<Vec3, 4> Corners{
        {{-0.62f, 0.0f, -0.32f}, {0.62f, 0.0f, -0.32f}, {0.62f, 0.0f, 0.32f}, {-0.62f, 0.0f, 0.32f}}};
    for (std::size_t i = 0; i < Corners.size(); ++i) {
        const Vec3 corner = Corners[i], next = Corners[(i + 1) % Corners.size()];
        parts.Tube(corner.WithY(0.1f), corner.WithY(0.86f), 0.04f, _kit.Tube);
        parts.Tube(corner.WithY(0.26f), next.WithY(0.26f), 0.03f, _kit.Tube);
        parts.Box(corner.WithY(0.08f), engine::One * 0.05f, _kit.Tube);
        parts.Tube({corner.X, 0.05f, corner.Z - 0.022f}, {corner.X, 0.05f, corner.Z + 0.022f}, 0.1f, _kit.Tube);
    }
    parts.Tube({-0.72f, 0.96f, -0.27f}, {-0.72f, 0.96f, 0.27f}, 0.03f, _kit.Tube);
    for (const float z : {-0.27f, 0.27f}) parts.Tube({-0.62f, 0.84f, z}, {-0.72f, 0.96f, z}, 0.03f, _kit.Tube);
    parts.Box({0.0f, 0.88f, 0.0f}, {1.3f, 0.04f, 0.7f}, _kit.Wood);
    parts.Box({0.0f, 0.85f, 0.0f}, {1.32f, 0.025f, 0.72f}, _kit.Rim);
    for (int j = 0; j < 3; ++j) {
        const auto number = static_cast<float>(j);
        // The wooden top ends at 0.9, where the bottles stand. Their x runs -0.42, -0.28, -0.14,
        // and the middle one is set back by 0.1 in Z.
        const Vec3 foot{0.14f * number - 0.42f, 0.9f, 0.1f * static_cast<float>(j % 2) - 0.12f};
        parts.Tube(foot, foot + engine::Up * 0.24f, 0.075f, _kit.Bottle);
        parts.Tube(foot + engine::Up * 0.24f, foot + engine::Up * 0.28f, 0.05f, _kit.Rim);
        const Vec3 towel{0.36f, 0.925f + 0.05f * number, 0.02f};
        parts.Box(towel, {0.34f, 0.045f, 0.24f}, _kit.Towel);
        // The stripe is slightly longer and higher than the towel, so its faces do not fall
        // together with the towel's and flicker.
        parts.Box(towel, {0.345f, 0.047f, 0.03f}, _kit.Cloth);
    }
    parts.Box({-0.02f, 0.91f, 0.14f}, {0.24f, 0.012f, 0.32f}, _kit.Wood, 14.0f);
    parts.Box({-0.02f, 0.918f, 0.13f}, {0.2f, 0.006f, 0.27f}, _kit.Paper, 14.0f);
    parts.Box({0.0f, 0.4f, 0.0f}, {1.14f, 0.26f, 0.58f}, _kit.Cloth);
    parts.Place(station);
    PropBuilder mark;
    mark.Picture({0.0f, 0.4f, -0.3f}, engine::Right * 0.2f, engine::Up * 0.2f, _kit.Logo);
    mark.Place(station, false);
    // The last argument gives the five balls the turns 7 to 11, so they do not all lie the same
    // way.
    for (int j = 0; j < 5; ++j)
        _kit.Ball(station, {0.23f * static_cast<float>(j) - 0.46f, 0.59f, 0.08f * static_cast<float>(j % 2) - 0.04f},
                  j + 7);
}

void WarmUpProps::BuildSpareCarts() {
    for (const auto& [place, yaw] : SpareCarts) {
        Node& cart = Node::Create("Spare cart", &Owner());
        cart.SetLocal(place, engine::Quaternion::Yaw(yaw));
        // The returned rim is dropped, as spare carts are not lit. The temporary array lives until
        // the call ends, which is long enough for the span.
        _kit.Cart(cart, 0.55f, FullCart());
    }
}

Node& WarmUpProps::Decal(const char* name, const char* picture, float width, float height) {
    Node& decal = Node::Create(name, &Owner());
    PropBuilder flat;
    flat.Picture({}, engine::Right * width, engine::Up * height, _kit.Pictured(picture));
    flat.Place(decal, false);
    // Made upright and hidden; ShowStart and ShowArrow lay it on the floor when they have a place
    // for it.
    decal.SetActive(false);
    return decal;
}

// ---- The drill

void WarmUpProps::ShowBanner(WarmUpExercise exercise) {
    // _onBanner is empty at first, so the first call gets through whatever the exercise is. Later
    // calls with the same one cost nothing.
    if (std::exchange(_onBanner, exercise) == exercise) return;
    const WarmUpExercises::BannerWords& words = WarmUpExercises::Banner(exercise);
    _bannerTitle->Text = words.Heading;
    _bannerTitle->CharacterSize = FittingSize(TitleSize, words.Heading, 4.1f);
    _bannerLine->Text = words.Line;
    _bannerLine->CharacterSize = FittingSize(LineSize, words.Line, 3.3f);
    // The icon's material comes from the kit's map, so going back to an earlier exercise uses it
    // again.
    _bannerIcon->SetMaterial(_kit.Pictured("WarmUp/icon-" + std::string(words.Icon)));
}

void WarmUpProps::ShowStart(const std::optional<Vec3>& spot) {
    _footprints->SetActive(spot.has_value());
    if (!spot) return;
    // The net is taken to be at z = 0: a spot at z = -6 looks along Forward, one at z = 6 against
    // it, and so does one at exactly 0.
    const Vec3 toNet = engine::Forward * (spot->Z < 0.0f ? 1.0f : -1.0f);
    // Looking down turns the picture's face up to the viewer, with its top towards the net.
    _footprints->SetWorld(spot->WithY(0.021f), engine::Quaternion::Look(-engine::Up, toNet));
}

// The arrow keeps its size and is centred between the two points: from (0, 0, -6) to (2, 0, 4)
// puts it at x = 1, z = -1. Only the horizontal direction counts; if that comes out as zero, the
// last rotation stays. At 0.022 it lies just above the footprints at 0.021.
void WarmUpProps::ShowArrow(const std::optional<std::pair<Vec3, Vec3>>& way) {
    _arrow->SetActive(way.has_value());
    if (!way) return;
    const auto& [from, to] = *way;
    _arrow->SetPosition(Vec3::Lerp(from, to, 0.5f).WithY(0.022f));
    // The picture points to its right.
    if (const Vec3 along = (to - from).Horizontal().Normalized(); along != Vec3::Zero)
        _arrow->SetRotation(engine::Quaternion::Look(-engine::Up, Vec3::Cross(-engine::Up, along)));
}

bool WarmUpProps::HasTheBall(float simTime) const { return Coach && Coach->CartsHaveTheBall(simTime); }

void WarmUpProps::OnLateTick() {
    // Counts the pool's balls in use this tick. With one falling and two resting, indices 0 to 2
    // are placed and the others are hidden; without a coach all are hidden.
    std::size_t used = 0;
    if (Coach) {
        const float time = _match.Clock().SimTime();
        if (const auto falling = Coach->BallAtCarts(time)) PutBall(used++, *falling);
        for (const Vec3 resting : Coach->BallsInCarts(time)) PutBall(used++, resting);
    }
    for (; used < _balls.size(); ++used) _balls[used]->SetActive(false);
}

void WarmUpProps::PutBall(std::size_t index, Vec3 at) {
    // Indices come in order from 0, so a missing ball is always the next one and the pool grows by
    // one. Pool balls are made with the same turn, so it does not show when a resting ball changes
    // its index.
    if (index == _balls.size()) _balls.push_back(&_kit.Ball(Owner(), at));
    _balls[index]->SetActive(true);
    _balls[index]->SetPosition(at);
}

} // namespace presentation
