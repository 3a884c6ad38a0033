/*
 * Dresses both end walls in a league's colours and can put them back as they were. DressLeague
 * keeps one LeagueDress component on the hall, takes off whatever it put up before and then puts
 * on the new league, if any. PutOn places an emblem, recolours the sign, hides the slogan pennants
 * and hangs two flags on a wall. Each of these steps notes its change in one of three lists, which
 * TakeOff replays and empties.
 */
#include <algorithm>
#include <span>
#include <vector>

#include "presentation/device/PresentationResources.h"
#include "presentation/venues/gym/LocalGym.h"
#include "presentation/venues/gym/LocalGymMaterials.h"

namespace presentation {

using engine::Color;
using engine::Inactive;
using engine::Node;
using engine::Ref;
using engine::Renderer;

namespace {

using PartNames = std::span<const std::string_view>;

constexpr std::string_view Disc = "Gold volleyball printed disc export", Seam = "Gold volleyball printed seam export";
constexpr std::array<std::string_view, 2> LeagueCloth{"League banner export", "League banner stitched hem export"};
constexpr std::array<std::string_view, 2> LeagueTrim{"Banner gold rule export", Disc};
constexpr std::array<std::string_view, 1> LeagueSeam{Seam};
constexpr std::array<std::string_view, 8> SloganPennants{"Motivation banner export",
                                                         "Motivation banner stitched hem export",
                                                         "Motivation banner corner fastener export",
                                                         "Pennant gold pointed hem export",
                                                         "Pennant gold side export",
                                                         "Pennant gold top export",
                                                         Disc,
                                                         Seam};
constexpr float LeagueFlagY = 4.3f, LeagueFlagScale = 1.4f;

/// The pieces of an end wall that a league changes.
struct EndWall {
    std::string_view Sign, Pennants;
    std::array<std::string_view, 2> Slogans;
    bool IsDimmed;
};
// Sign and pennants are one module here, so its disc and seam are first retinted and then hidden
// with the pennants. On the near wall they are separate modules, and the sign keeps both.
constexpr EndWall FarWall{"Local Banners", "Local Banners", {"Local left-pennant", "Local right-pennant"}, true};
constexpr EndWall NearWall{
    "Local near league sign", "Local near banners", {"Near left pennant", "Near right pennant"}, false};

/// None of a module that is missing.
std::vector<Renderer*> PartsNamed(const Node* module, PartNames names) {
    // Inactive parts are included, so a piece that is switched off at the moment still gets the
    // league's colours.
    auto parts = module ? module->GetAllBelow<Renderer>(Inactive::Include) : std::vector<Renderer*>();
    std::erase_if(parts, [&](const Renderer* part) { return !std::ranges::count(names, part->Owner().Name); });
    return parts;
}

} // namespace

/// On the hall's node: dresses it for a league, and remembers how to undo that.
class LocalGym::LeagueDress : public engine::Component {
public:
    // Expects the lists to be empty: on top of another league it would note that league's colours
    // as the ones to return to.
    void PutOn(const LeagueArt& league) {
        Node& hall = Owner();
        const SurfaceSet surfaces = LocalGymMaterials::Create(PresentationResources::For(hall), "");
        Node& emblem = Place(hall, "league-emblem", EmblemAt, 0.0f, &surfaces, "Local league emblem");
        // Noted with the flags, so TakeOff removes the emblem together with them.
        _flags.emplace_back(emblem);
        Retint(&emblem, league, FarWall.IsDimmed);
        DressWall(hall, FarWall, league, surfaces);
        // The frame is looked up first, so a hall without a near wall is dressed at the far end
        // only. Inside the frame the far wall's coordinates serve unchanged.
        if (hall.Child("Local near wall frame")) DressWall(NearWallFrame(hall), NearWall, league, surfaces);
    }

    // Does nothing when no league is on, so it may be called at any time. References that no
    // longer hold a piece are skipped.
    void TakeOff() {
        for (auto& [part, materials] : _recoloured)
            if (part) part->Materials = std::move(materials);
        for (Node* piece : _hidden)
            if (piece) piece->SetActive(true);
        for (Node* flag : _flags) {
            if (!flag) continue;
            // Hidden first, so the old flags are out of sight before the next league hangs its own
            // in the same places.
            flag->SetActive(false);
            flag->Destroy();
        }
        _recoloured.clear();
        _hidden.clear();
        _flags.clear();
    }

private:
    void DressWall(Node& origin, const EndWall& wall, const LeagueArt& league, const SurfaceSet& surfaces) {
        Retint(origin.Child(wall.Sign), league, wall.IsDimmed);
        for (const Renderer* part : PartsNamed(origin.Child(wall.Pennants), SloganPennants)) Hide(&part->Owner());
        for (const std::string_view slogan : wall.Slogans) Hide(origin.Child(slogan));
        const Flag flag{league.Crest, league.Name, league.FlagCloth, league.Trim};
        // One flag on each side, at X -7.3 and 7.3. HangFlag mutes their colours itself, so they
        // get the plain ones and not those dimmed for the sign.
        for (const float x : {-PennantX, PennantX})
            _flags.emplace_back(
                HangFlag(origin, "Local league flag", flag, {x, LeagueFlagY, FlagZ}, LeagueFlagScale, surfaces));
    }

    // The three name lists share no entry, so a part is noted and recoloured once in each call.
    void Retint(const Node* module, const LeagueArt& league, bool isDimmed) {
        const auto shown = [&](const Color& color) { return isDimmed ? Dimmed(color) : color; };
        Recolour(module, LeagueCloth, shown(league.Cloth));
        Recolour(module, LeagueTrim, shown(league.Trim));
        Recolour(module, LeagueSeam, shown(league.Seam));
    }

    void Recolour(const Node* module, PartNames names, const Color& color) {
        for (Renderer* part : PartsNamed(module, names)) {
            // Must come before the loop, which replaces entries in this very list; the copy noted
            // here is what TakeOff gives back.
            _recoloured.emplace_back(part, part->Materials);
            for (auto& material : part->Materials) {
                // Empty slots and materials without a colour stay as they are. The others are
                // copied before they are tinted, since other pieces may share them.
                if (!material || !material->Has("_Color")) continue;
                material = PresentationResources::For(Owner()).Own(material->Copy());
                material->SetColor(color);
            }
        }
    }

    // Notes only what it switched off itself. A piece that was already inactive is left out, so
    // TakeOff does not switch it on, and one asked for twice is noted once.
    void Hide(Node* piece) {
        if (!piece || !piece->IsActiveSelf()) return;
        piece->SetActive(false);
        _hidden.emplace_back(piece);
    }

    std::vector<std::pair<Ref<Renderer>, std::vector<std::shared_ptr<engine::Material>>>> _recoloured;
    std::vector<Ref<Node>> _hidden, _flags;
};

void LocalGym::DressLeague(Node& hall, const std::optional<LeagueArt>& league) {
    auto& dress = hall.GetOrAdd<LeagueDress>();
    // Also runs when there is no league, which is how the hall gets its own signs and pennants
    // back.
    dress.TakeOff();
    if (league) dress.PutOn(*league);
}

} // namespace presentation
