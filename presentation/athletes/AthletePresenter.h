#pragma once

#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "engine/core/Color.h"
#include "engine/core/Math.h"
#include "engine/models/HumanBone.h"
#include "engine/scene/Component.h"
#include "engine/scene/Node.h"
#include "gameplay/core/Identifiers.h"
#include "gameplay/core/MatchEventLog.h"
#include "gameplay/core/TeamSide.h"
#include "presentation/body/AthletePose.h"
#include "presentation/body/KillGesture.h"
#include "presentation/imported_athlete/ImportedAthleteLibrary.h"

namespace app {
struct KitDefinition;
}

namespace gameplay {
class Athlete;
class MatchSimulation;
class TeamState;
struct ContactResolvedEvent;
struct RallyEndedEvent;
} // namespace gameplay

namespace presentation {

class AthleteSkeleton;
class ImportedAthleteAdapter;
struct BodyOnFloor;
struct FigurePose;
struct SyncFrame;

/// Draws one athlete of a match: its node stands on the floor under the body, and everything drawn hangs below it.
/// Reads the match and never changes it, except for how long the presentation wants a dead ball to last.
class AthletePresenter final : public engine::Component, public gameplay::IMatchEventSink {
public:
    struct Looks {
        /// Where there is no modelled body: one skin over bones instead of boxes.
        bool ConnectedRig = true;
        /// Instead of the side's own colours.
        std::optional<engine::Color> RegularKit{};
        std::optional<engine::Color> LiberoKit{};
        /// For modelled bodies; null for none.
        ImportedAthleteLibrary::Ptr Library{};
        bool Female = false;
        /// Coarser meshes.
        bool Reduced = false;
    };

    /// Makes the node under `parent` and draws the athlete once. Without a match it is a still figure. Team, athlete
    /// and match must outlive the node.
    static AthletePresenter& Create(engine::Node& parent, const gameplay::TeamState& team,
                                    const gameplay::Athlete& athlete, gameplay::MatchSimulation* match,
                                    const Looks& looks);

    AthletePresenter(const gameplay::TeamState& team, const gameplay::Athlete& athlete,
                     gameplay::MatchSimulation* match, const Looks& looks);
    ~AthletePresenter() override;

    /// Dresses the athlete for the user's kit and shoes: in them, or as the opponent against them.
    void ApplyCosmeticKit(std::string_view kit, std::string_view shoe = "court");

    // ---- Every frame: `Sync` for everybody who is not away, then the two passes over all; the second not while paused

    /// Draws the athlete at `simTime`, which lies `alpha` of the way through the last step. The action is drawn `lag`
    /// seconds late, of which `held` hold the pose of a hit.
    void Sync(float simTime, bool reducedMotion, bool paused, float alpha, float lag, float held);
    /// Hides one of two equal labels that stand close together on the screen.
    static void ResolveLabelOverlaps(std::span<AthletePresenter* const> presenters);
    /// Brings the hands of team-mates together between rallies.
    static void ResolveTeamInteractions(std::span<AthletePresenter* const> presenters);

    void Publish(const gameplay::MatchEventPtr& event) override;

    // ---- Who it is

    gameplay::TeamSide Team() const;
    gameplay::AthleteId Id() const;
    /// Not in the hall: neither drawn nor synchronised.
    bool Away() const;
    /// Plays for the user, or practises with him.
    bool WearsClubKit() const;
    /// A side's shirt when nobody chose one.
    static engine::Color DefaultKit(gameplay::TeamSide side);

    // ---- How it is drawn now

    AthletePose Pose() const;
    /// Null for a modelled body and for a figure of boxes.
    AthleteSkeleton* Skeleton() const;
    // Null while another figure than the modelled body is drawn.
    const ImportedAthleteAdapter* Body() const;
    engine::Node* Bone(engine::HumanBone bone) const;
    /// The opponent's ball is on its way to an attack, or already struck.
    bool UnderThreat() const;

    bool LabelVisible() const;
    std::string LabelText() const;
    engine::Vec3 LabelPosition() const;
    void SetRoleLabelVisibility(bool show);

    // ---- Whether the drawing keeps up with the match

    /// The body has settled for the next point; somebody away has.
    bool CourtPresentationReady() const;
    /// The body is to be seen where it belongs.
    bool DrawnOnCourt() const;
    /// One line, for warnings.
    std::string PresentationState() const;
    /// Drops whatever is only drawn, so that the next `Sync` follows the match.
    void RecoverPresentation();

protected:
    void OnDestroyed() override;

private:
    struct Drawing;

    void Build();
    void BuildModelled(engine::Color shirt);
    void DressModelled(const app::KitDefinition& kit, std::string_view shoe);
    /// What the scorer does, if his body knows how.
    std::optional<KillGesture> GestureOf(const gameplay::RallyEndedEvent& ended) const;
    void NoteContact(const gameplay::ContactResolvedEvent& event);
    engine::Vec3 Shoulder(bool left) const;
    /// Tells his hands where to go to his team-mates, and answers how far they should be on their way.
    float GreetMates(std::span<AthletePresenter* const> presenters);
    // The steps of `Sync`.
    BodyOnFloor Lying() const;
    SyncFrame Observe(float simTime, bool reducedMotion, float lag, float held);
    void PlaceBody(SyncFrame& frame, float alpha);
    void PoseBody(SyncFrame& frame);
    void PoseFigure(const SyncFrame& frame, const FigurePose& pose);

    const gameplay::TeamState& _team;
    const gameplay::Athlete& _athlete;
    gameplay::MatchSimulation* _match;
    Looks _looks;
    std::unique_ptr<Drawing> _drawing;
    base::Subscription _listening;
};

} // namespace presentation
