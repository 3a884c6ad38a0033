/*
 * Builds the score and name signs of a hall, then changes their words, glow and visibility as the
 * match goes on. BuildLocal or BuildArena runs first, matching `_local`, and fills the slots for
 * texts and marks; slots that a hall lacks stay empty, and the Show methods pass over them.
 * ShowScore and ShowNoScore switch between a running score and a blank board through `_blank`, and
 * both leave the serving side to ShowServing. The last teams and server are remembered so that
 * repeats return early, whereas ShowCrests makes its sprites anew on each call.
 */
#include "presentation/venues/boards/HallBoards.h"

#include <algorithm>
#include <utility>

#include "app/catalogues/ClubIdentity.h"
#include "base/Text.h"
#include "engine/platform/Resources.h"
#include "presentation/device/PresentationResources.h"
#include "presentation/text/Loc.h"
#include "presentation/venues/boards/SignText.h"
#include "presentation/venues/court/GrayboxCourtBuilder.h"
#include "presentation/venues/gym/LocalBannerInk.h"
#include "presentation/venues/gym/LocalGym.h"

namespace presentation {

using engine::Color;
using engine::Node;
using engine::Vec3;
using gameplay::TeamSide;

namespace {

// Same order as the near and far slots of the arrays, so index i of a score, serving mark or side
// board belongs to BoardSides[i].
constexpr std::array<TeamSide, 2> BoardSides{TeamSide::Near, TeamSide::Far};

// The gym's board was designed at one place and hangs, enlarged, at another.
constexpr Vec3 LocalBoardPivot{0.0f, 4.55f, 18.23f};
// A piece designed at height 4.35 lies 0.2 below the pivot; enlarged 1.6 times that is 0.32 below
// 5.3, so it hangs at 4.98 within the root.
constexpr Vec3 LocalBoardAt{0.0f, 5.3f, 18.23f};
constexpr float LocalBoardScale = 1.6f;

constexpr Color LocalDigits{1.0f, 0.5f, 0.08f};

constexpr std::array<const char*, 2> ScoreLabels{"HOME", "GUEST"};
constexpr const char* Dash = "–";

// Empty slots and unchanged words end at once, so callers need not ask which signs their hall has.
// A text with a LocalBannerInk is reprinted after its words are set, since the print has to follow
// the new words.
void Show(engine::TextMesh* text, std::string_view words) {
    if (!text || text->Text == words) return;
    text->Text = words;
    if (auto* ink = text->Owner().Get<LocalBannerInk>()) ink->Reprint();
}

/// Names of clubs, in letters small enough for their place.
void WriteName(engine::TextMesh* text, const std::string& name, float largest, float width) {
    if (!text || text->Text == name) return;
    text->Text = name;
    // An empty name counts as one letter, which avoids dividing by zero. With the gym's 0.032 and
    // width 1.6, names of up to 11 letters keep the full size, and 12 letters give 1.6 / 52.8,
    // about 0.030.
    const auto letters = static_cast<float>(std::max<std::size_t>(base::Units(name), 1));
    text->CharacterSize = std::min(largest, width / (letters * 4.4f));
}

/// Sprites of a higher order cover those of a lower one.
std::shared_ptr<engine::Material> SpriteMaterial(int order) {
    // Made on first use and shared by the sprites of all boards. The queues 3000 to 3002 settle
    // which sprite is drawn over which; the order is used directly as an index, so it must be 0, 1
    // or 2.
    static const std::array<std::shared_ptr<engine::Material>, 3> materials = [] {
        std::array<std::shared_ptr<engine::Material>, 3> made;
        for (int i = 0; i < 3; ++i) {
            auto& material = made[static_cast<std::size_t>(i)];
            material = std::make_shared<engine::Material>(engine::Shader::Sprite(), "Board sprite");
            material->SetQueue(3000 + i);
        }
        return made;
    }();
    return materials[static_cast<std::size_t>(order)];
}

} // namespace

void HallBoards::BuildLocal() {
    Node& board = Node::Create("Local board", _root);
    board.SetLocalPosition(LocalBoardAt);
    board.SetLocalScale(LocalBoardScale);
    // Must be set before the first sign is made, because PutOnBoard hangs its pieces on `_board`.
    _board = board;
    LocalGym::Place(board, "scoreboard", Vec3{0.0f, 3.825f, 18.23f} - LocalBoardPivot, 0.0f, nullptr,
                    "Local scoreboard model")
        .SetLocalScale({0.7f, 1.0f, 1.0f});
    _stands = true;

    const auto light = PresentationResources::For(*_root).Own(CourtMaterials::MakeMaterial(LocalDigits));
    light->Set("_Glow", 0.6f);
    for (std::size_t i = 0; i < 2; ++i) {
        const float x = i == 0 ? -1.05f : 1.05f;
        // Sign creates the text under the root at the origin; PutOnBoard then moves it to the
        // board, so the places below can stay in the coordinates of the design.
        const auto sign = [&](const char* name, const char* text, float y, float size, const Color& color) {
            Text made = Sign(name, text, {}, size, color);
            PutOnBoard(made->Owner(), {x, y, 18.14f});
            return made;
        };
        _clubNames[i] = sign("Local club name", "", 5.01f, 0.032f, {0.93f, 0.93f, 0.88f});
        _scoreLabels[i] = sign("Local score label", ScoreLabels[i], 4.79f, 0.02f, {0.6f, 0.65f, 0.69f});
        _scores[i] = sign("Local score", "0", 4.35f, 0.115f, LocalDigits);
        Node& mark = CourtMaterials::Box(board, "Local serving indicator", Vec3{x, 3.93f, 18.14f} - LocalBoardPivot,
                                         {0.6f, 0.025f, 0.02f}, light);
        // Starts hidden to agree with the empty `_shownServing`: a first ShowServing without a
        // server returns early and would not switch the mark off.
        mark.SetActive(false);
        _servingMarks[i] = mark;
    }
    _round = Sign("Local round", "", {}, 0.02f, LocalDigits);
    PutOnBoard(_round->Owner(), {0.0f, 4.45f, 18.14f});
    // Hangs on the root and not on the board, so the board's shift and enlargement do not touch
    // it.
    _competition = LocalGym::Label(*_root, LocalGym::Title, "title", {0.0f, 2.99f, 18.2f}, 0.054f, LocalGym::SignInk);
}

void HallBoards::BuildArena(const CourtMaterials::MaterialPtr& trim) {
    // Slot refers to the member itself, so assigning to it in the loop fills that member.
    struct Row {
        Text& Slot;
        const char* Name;
        const char* Words;
        Vec3 At;
        float Size;
        Color Ink;
    };
    const Color pale{0.93f, 0.96f, 1.0f};
    for (const Row& row : {
             Row{_boardCompetition, "Board competition", "", {0.0f, 1.73f, 17.2f}, 0.065f, {0.98f, 0.86f, 0.55f}},
             Row{_boardRound, "Board round", "", {0.0f, 1.1f, 17.2f}, 0.038f, {0.78f, 0.85f, 0.92f}},
             Row{_clubNames[0], "Board near club", "", {-5.25f, 1.3f, 17.2f}, 0.06f, pale},
             Row{_clubNames[1], "Board far club", "", {5.25f, 1.3f, 17.2f}, 0.06f, pale},
             Row{_competition, "Competition", "", {0.0f, 10.62f, 19.74f}, 0.13f, {0.95f, 0.82f, 0.52f}},
             Row{_round, "Round", "", {0.0f, 9.72f, 19.74f}, 0.062f, {0.64f, 0.77f, 0.8f}},
             Row{_fixture,
                 "Scoreboard fixture",
                 "HOME   v   AWAY",
                 {0.0f, 8.74f, 19.52f},
                 0.085f,
                 {0.8f, 0.86f, 0.92f}},
             Row{_scores[0], "Scoreboard near", "0", {-2.3f, 7.5f, 19.52f}, 0.3f, GrayboxCourtBuilder::NearInk},
             Row{_scores[1], "Scoreboard far", "0", {2.3f, 7.5f, 19.52f}, 0.3f, GrayboxCourtBuilder::FarInk},
             Row{_scoreDash, "Scoreboard dash", Dash, {0.0f, 7.5f, 19.52f}, 0.18f, {0.62f, 0.7f, 0.8f}},
         })
        row.Slot = Sign(row.Name, row.Words, row.At, row.Size, row.Ink);

    // If the picture is missing, Sprite returns null and `_competitionMarks` stays empty. Order 0
    // keeps the ball behind the crests, which use 1 and 2.
    const auto ball = engine::Resources::Load<engine::Texture>("UiArt/ball");
    for (const float x : {-3.0f, 3.0f})
        if (Node* mark = Sprite("Board ball mark", ball, Color::White.WithAlpha(0.3f), {x, 1.3f, 17.2f}, 0.75f, 0)) {
            mark->SetActive(false);
            _competitionMarks.emplace_back(mark);
        }
    for (std::size_t i = 0; i < 2; ++i) {
        Node& mark = CourtMaterials::Box(*_root, i == 0 ? "Scoreboard serve near" : "Scoreboard serve far",
                                         {i == 0 ? -3.55f : 3.55f, 7.5f, 19.52f}, {0.22f, 0.22f, 0.05f}, trim);
        mark.SetActive(false);
        _servingMarks[i] = mark;
    }
    _stands = true;
}

// Needs SetSideBoards first, as sides without a material are skipped. Both glow levels are kept
// for ShowServing, which picks between them when the server changes.
void HallBoards::LightSideBoards(const Color& near, const Color& far, float idle, float serving) {
    _idleGlow = idle;
    _servingGlow = serving;
    for (std::size_t i = 0; i < 2; ++i) {
        if (!_sides[i]) continue;
        _sides[i]->SetColor(i == 0 ? near : far);
        _sides[i]->Set("_Glow", idle);
    }
}

void HallBoards::ShowScore(int near, int far, std::optional<TeamSide> serving) {
    // Only the first score after a blank board has to bring back the labels and the dash. The
    // fixture is not restored here but by the next ShowFixture.
    if (std::exchange(_blank, false)) {
        for (std::size_t i = 0; i < 2; ++i) Show(_scoreLabels[i], ScoreLabels[i]);
        Show(_scoreDash, Dash);
    }
    Show(_scores[0], std::to_string(near));
    Show(_scores[1], std::to_string(far));
    ShowServing(serving);
}

void HallBoards::ShowServing(std::optional<TeamSide> serving) {
    if (serving == _shownServing) return;
    _shownServing = serving;
    // An empty `serving` equals neither side, so both marks go out and both side boards fall back
    // to the idle glow.
    for (std::size_t i = 0; i < 2; ++i) {
        if (_servingMarks[i]) _servingMarks[i]->SetActive(serving == BoardSides[i]);
        if (_sides[i]) _sides[i]->Set("_Glow", serving == BoardSides[i] ? _servingGlow : _idleGlow);
    }
}

void HallBoards::ShowNoScore() {
    if (std::exchange(_blank, true)) return;
    for (const Text& text : {_scores[0], _scores[1], _scoreLabels[0], _scoreLabels[1], _scoreDash, _fixture})
        Show(text, "");
    // Forgetting the teams lets ShowFixture write the cleared fixture again even when the same two
    // clubs follow.
    _shownTeams.reset();
    ShowServing(std::nullopt);
}

void HallBoards::ShowFixture(std::string_view near, std::string_view far) {
    // Compares the names as they were passed in, which spares a repeat the conversion to capitals.
    if (_shownTeams && (*_shownTeams)[0] == near && (*_shownTeams)[1] == far) return;
    _shownTeams = {std::string(near), std::string(far)};
    const std::array<std::string, 2> names{app::ClubIdentity::UpperName(near), app::ClubIdentity::UpperName(far)};
    for (std::size_t i = 0; i < 2; ++i)
        WriteName(_clubNames[i], names[i], _local ? 0.032f : 0.06f, _local ? 1.6f : 2.6f);
    // One known name is enough to show the fixture; with both empty the line is cleared, so no
    // lone "v" is left hanging.
    const bool named = !names[0].empty() || !names[1].empty();
    Show(_fixture, named ? names[0] + "   v   " + names[1] : "");
}

void HallBoards::ShowCompetition(std::string_view competition, std::string_view round) {
    const std::string title = Loc::UpperName(competition), stage = Loc::UpperName(round);
    // The gym falls back to its own title when no competition is given, while the arena's sign
    // goes empty. `shown` may be a view into `title`, which therefore has to outlive it.
    const std::string_view shown = _local && title.empty() ? LocalGym::Title : title;
    // Checked here as well as in Show so that the search for the second title runs only on a
    // change; that title follows the first.
    if (_competition && _competition->Text != shown) {
        Show(_competition, shown);
        if (const Node* near = _root->Find(LocalGym::NearTitleName)) Show(near->Get<engine::TextMesh>(), shown);
    }
    Show(_boardCompetition, title);
    for (const Text& text : {_round, _boardRound}) Show(text, stage);
    for (const auto& mark : _competitionMarks)
        if (mark) mark->SetActive(!title.empty());
}

void HallBoards::ShowCrests(const CrestArt& near, const CrestArt& far) {
    struct Row {
        const char* Name;
        bool Front;
        /// Of the far crest; the near one hangs opposite.
        Vec3 At;
        float Size;
    };
    static constexpr std::array<Row, 2> Gym{{{"Local club crest", false, {1.88f, 4.46f, 18.14f}, 0.43f},
                                             {"Local club emblem", true, {1.88f, 4.46f, 18.135f}, 0.25f}}};
    static constexpr std::array<Row, 4> Arena{{{"Scoreboard crest", false, {4.72f, 7.9f, 19.5f}, 1.25f},
                                               {"Scoreboard crest emblem", true, {4.72f, 7.93f, 19.49f}, 0.7f},
                                               {"Board crest", false, {7.0f, 1.3f, 17.19f}, 1.35f},
                                               {"Board crest emblem", true, {7.0f, 1.33f, 17.18f}, 0.76f}}};

    // The old pieces go before new ones are made, so a club without a picture does not keep the
    // crest of the club before it.
    for (const auto& crest : _crests) engine::Destroy(crest);
    _crests.clear();
    const std::span<const Row> rows = _local ? std::span<const Row>(Gym) : std::span<const Row>(Arena);
    for (const Row& row : rows)
        for (const float side : {-1.0f, 1.0f}) {
            const CrestArt& crest = side < 0.0f ? near : far;
            // Mirrors the far place for the near club: a crest at x 4.72 for far hangs at -4.72
            // for near.
            const Vec3 at{side * row.At.X, row.At.Y, row.At.Z};
            Node* piece = row.Front ? Sprite(row.Name, crest.Front, crest.FrontTint, at, row.Size, 2)
                                    : Sprite(row.Name, crest.Back, crest.BackTint, at, row.Size, 1);
            if (!piece) continue;
            // Sprite has placed the piece under the root; in the gym the same coordinates are
            // those of the design and must be converted to the board.
            if (_local) PutOnBoard(*piece, at);
            _crests.emplace_back(piece);
        }
}

engine::Bounds HallBoards::Place(bool local) {
    // Extents are half sizes in the root's measure, with the gym board's enlargement already in
    // them: 2.24 times 1.6 is 3.584.
    return local ? engine::Bounds{LocalBoardAt, {3.584f, 1.16f, 0.296f}}
                 : engine::Bounds{{0.0f, 7.9f, 19.6f}, {5.6f, 1.45f, 0.1f}};
}

std::optional<engine::Bounds> HallBoards::Bounds() const {
    if (!_stands || !_root) return std::nullopt;
    const engine::Bounds place = Place(_local);
    // The extents follow the root's scale but not its rotation, so the box fits a root that is not
    // turned.
    const Vec3 scale = _root->Scale(), half = place.Extents;
    return engine::Bounds{_root->ToWorld(place.Center), {half.X * scale.X, half.Y * scale.Y, half.Z * scale.Z}};
}

HallBoards::Text HallBoards::Sign(std::string name, std::string text, Vec3 position, float characterSize,
                                  const Color& color) {
    auto& sign = SignText::Create(*_root, std::move(name), position, characterSize, color);
    sign.Text = std::move(text);
    return sign;
}

Node* HallBoards::Sprite(std::string name, const std::shared_ptr<engine::Texture>& picture, const Color& tint,
                         Vec3 position, float size, int order) {
    if (!picture) return nullptr;
    Node& node = Node::Create(std::move(name), _root);
    node.SetLocalPosition(position);
    auto& sprite = node.Add<engine::SpriteRenderer>();
    sprite.Picture = picture;
    sprite.Tint = tint;
    const auto width = static_cast<float>(picture->Width()), height = static_cast<float>(picture->Height());
    // The longer edge becomes `size` and the proportions stay: a picture of 256 by 128 at size
    // 1.25 measures 1.25 by 0.625.
    const float metres = size / std::max(width, height);
    sprite.Size = {width * metres, height * metres};
    sprite.Shadows = engine::ShadowMode::Off;
    sprite.SetMaterial(SpriteMaterial(order));
    return &node;
}

void HallBoards::PutOnBoard(Node& piece, Vec3 position) {
    // The parent comes first, because the local position that follows is meant relative to the
    // board.
    piece.SetParent(_board);
    piece.SetLocalPosition(position - LocalBoardPivot);
}

} // namespace presentation
