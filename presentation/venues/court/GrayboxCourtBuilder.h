#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string_view>
#include <utility>

#include "engine/core/Math.h"
#include "engine/render/Mesh.h"
#include "engine/scene/Node.h"
#include "gameplay/core/CourtGeometry.h"
#include "gameplay/core/TeamSide.h"
#include "presentation/venues/arena/ArenaHall.h"
#include "presentation/venues/boards/HallArt.h"
#include "presentation/venues/boards/HallBoards.h"
#include "presentation/venues/court/CourtMaterials.h"

namespace presentation {

/// Builds the court and its hall below a root, which stays at the origin. The names of the pieces are an interface:
/// others find them by name to tint, hide or move them.
class GrayboxCourtBuilder : public CourtMaterials {
public:
    using CrestArt = presentation::CrestArt;
    using LeagueArt = presentation::LeagueArt;

    /// Ink of each side's score, and of what the display marks for it.
    static constexpr engine::Color NearInk{0.55f, 0.78f, 1.0f};
    static constexpr engine::Color FarInk{1.0f, 0.62f, 0.5f};

    GrayboxCourtBuilder(engine::Node& root, const gameplay::CourtGeometry& geometry);
    /// Once.
    void Build();

    // What the hall tells of the match; see `HallBoards`.
    /// Of nobody while a rally is played.
    void ShowScore(int near, int far, std::optional<gameplay::TeamSide> serving) {
        _boards.ShowScore(near, far, serving);
    }
    void ShowNoScore() { _boards.ShowNoScore(); }
    void ShowFixture(std::string_view nearName, std::string_view farName) { _boards.ShowFixture(nearName, farName); }
    void ShowCompetition(std::string_view competition, std::string_view round) {
        _boards.ShowCompetition(competition, round);
    }
    void ShowCrests(const CrestArt& near, const CrestArt& far) { _boards.ShowCrests(near, far); }
    /// Nothing undresses the hall.
    void ShowLeague(const std::optional<LeagueArt>& league);
    void ShowClubFlag(const CrestArt& crest, const engine::Color& cloth, std::string_view clubName, bool userNear);
    /// The boards beside the court: their colours, and how bright they are while their team serves or not.
    void LightBoards(const engine::Color& near, const engine::Color& far, float idle, float serving) {
        _boards.LightSideBoards(near, far, idle, serving);
    }

    /// In the world; nothing until it stands.
    std::optional<engine::Bounds> ScoreboardBounds() const { return _boards.Bounds(); }
    /// Where it stands within the root, in the club's gym or in the arena.
    static engine::Bounds Scoreboard(bool local) { return HallBoards::Place(local); }

private:
    MaterialPtr Painted(const engine::Color& color);
    MaterialPtr Wood(const engine::Color& color);
    void AddMesh(const char* name, engine::MeshData data, const MaterialPtr& material);
    /// `side` and `end`: how far the floor reaches from the middle of the court.
    void BuildFloor(float side, float end, const ArenaHall::Paint& paint);
    void BuildNet(const ArenaHall::Paint& paint);

    // Thin pieces that cover edges (GrayboxCourtEdges.cpp)
    using MeshPtr = std::shared_ptr<engine::Mesh>;
    void CoverLines(const MaterialPtr& lines);
    void CoverNet();
    void CoverTape(const char* name);
    void CoverAntennas(const char* name, const MaterialPtr& material);
    /// A copy that knows its edges, or of a painted line the top of it. Equal boxes share one.
    MeshPtr EdgeMesh(const MeshPtr& source, bool isPaint);

    engine::Node& _root;
    gameplay::CourtGeometry _geometry;
    bool _local;
    HallBoards _boards;
    std::map<std::pair<MeshPtr, bool>, MeshPtr> _edgeMeshes;
};

} // namespace presentation
