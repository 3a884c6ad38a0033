#pragma once

#include <array>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Color.h"
#include "engine/core/Math.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Node.h"
#include "engine/text/TextMesh.h"
#include "gameplay/core/TeamSide.h"
#include "presentation/venues/boards/HallArt.h"
#include "presentation/venues/court/CourtMaterials.h"

namespace presentation {

/// The scoreboard and all else in the hall that tells which match is played and how it stands. Showing again what is
/// shown already costs next to nothing.
class HallBoards {
public:
    HallBoards(engine::Node& root, bool local) : _root(root), _local(local) {}

    /// The small board of the club's gym.
    void BuildLocal();
    /// Scoreboard and identity board of the arena; `trim` colours the serving marks.
    void BuildArena(const CourtMaterials::MaterialPtr& trim);
    /// The lit boards beside the court, near and far; the one of the serving team shines brighter.
    void SetSideBoards(CourtMaterials::MaterialPtr near, CourtMaterials::MaterialPtr far) { _sides = {near, far}; }
    void LightSideBoards(const engine::Color& near, const engine::Color& far, float idle, float serving);

    void ShowScore(int near, int far, std::optional<gameplay::TeamSide> serving);
    /// Until the next score.
    void ShowNoScore();
    void ShowFixture(std::string_view near, std::string_view far);
    void ShowCompetition(std::string_view competition, std::string_view round);
    void ShowCrests(const CrestArt& near, const CrestArt& far);

    /// The scoreboard's box within the root.
    static engine::Bounds Place(bool local);
    /// In the world, once it stands.
    std::optional<engine::Bounds> Bounds() const;

private:
    using Text = engine::Ref<engine::TextMesh>;

    Text Sign(std::string name, std::string text, engine::Vec3 position, float characterSize,
              const engine::Color& color);
    engine::Node* Sprite(std::string name, const std::shared_ptr<engine::Texture>& picture, const engine::Color& tint,
                         engine::Vec3 position, float size, int order);
    /// Moves a piece to a place on the gym's board, given as the board was designed.
    void PutOnBoard(engine::Node& piece, engine::Vec3 position);
    void ShowServing(std::optional<gameplay::TeamSide> serving);

    engine::Ref<engine::Node> _root;
    engine::Ref<engine::Node> _board;
    bool _local;
    bool _stands = false;

    std::array<CourtMaterials::MaterialPtr, 2> _sides;
    float _idleGlow = 0.3f;
    float _servingGlow = 0.55f;

    // Near and far.
    std::array<Text, 2> _scores, _scoreLabels, _clubNames;
    std::array<engine::Ref<engine::Node>, 2> _servingMarks;
    Text _scoreDash, _fixture, _competition, _round, _boardCompetition, _boardRound;
    std::vector<engine::Ref<engine::Node>> _competitionMarks, _crests;

    std::optional<std::array<std::string, 2>> _shownTeams;
    std::optional<gameplay::TeamSide> _shownServing;
    bool _blank = false;
};

} // namespace presentation
