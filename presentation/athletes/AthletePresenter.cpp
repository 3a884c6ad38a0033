/*
 * Builds the figure that stands for an athlete, dresses it, and turns match events into what the
 * drawing must remember. `Create` builds first, then listens to the match and draws once; from
 * then on `Publish` leaves times, contacts and gestures in the shared `Drawing`. Kits can be
 * changed later, which recolours the existing materials. The two static passes work on all
 * presenters together, since a label or a hand depends on where the others are, and they expect
 * everybody's drawing to be up to date.
 */
#include "presentation/athletes/AthletePresenter.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "app/catalogues/KitCatalog.h"
#include "app/catalogues/OpponentKitCatalog.h"
#include "app/catalogues/ShoeCatalog.h"
#include "engine/platform/Screen.h"
#include "engine/render/Camera.h"
#include "gameplay/simulation/Labels.h"
#include "presentation/athletes/AthleteDrawing.h"
#include "presentation/body/KillGesture.h"
#include "presentation/hud/rules/CelebrationDirector.h"
#include "presentation/imported_athlete/KitAppearance.h"
#include "presentation/imported_athlete/dressing/JerseyName.h"
#include "presentation/imported_athlete/dressing/KitDressing.h"
#include "presentation/imported_athlete/limbs/SocialReach.h"
#include "presentation/venues/court/CourtMaterials.h"

using app::KitCatalog;
using engine::Color;
using gameplay::As;
using gameplay::ContactKind;
using gameplay::MatchPhase;
using Kind = gameplay::AthleteActionKind;

namespace presentation {
namespace {

constexpr std::array SkinTones{Color{0.79f, 0.54f, 0.36f}, Color{0.48f, 0.28f, 0.18f}, Color{0.92f, 0.72f, 0.53f},
                               Color{0.64f, 0.40f, 0.27f}};
constexpr Color ShortsAndShoes{0.07f, 0.12f, 0.19f};
/// Equal labels nearer to each other than this share of the screen's width do not both show.
constexpr float LabelRoom = 0.16f;
/// The hands lie on a team-mate's shoulder, not in it.
constexpr float OverShoulder = 0.04f;

std::shared_ptr<engine::Material> Coloured(Color color) { return CourtMaterials::MakeMaterial(color); }

bool IsLibero(const gameplay::Athlete& athlete) { return athlete.Info().Role == gameplay::Role::Libero; }

/// The touch that the action was for is due and has not been made.
bool IsMissedReceiver(const gameplay::AthleteAction& action) {
    // A window on both sides of the planned contact: -0.03 and 0.04 count as due, 0.06 does not. A
    // protected action whose contact is registered was no miss, whatever the time.
    const Kind kind = action.Kind();
    return action.IsProtected() && !action.ContactRegistered &&
           (kind == Kind::Receive || kind == Kind::Dig || kind == Kind::Set || kind == Kind::EmergencySet) &&
           std::abs(action.RelativeContactTime()) <= 0.05f;
}

/// The library has a clip for each action, so that no athlete ever changes into another figure.
bool ShowsAllActions(const ImportedAthleteLibrary& library) {
    constexpr std::array Actions{Kind::Serve, Kind::JumpServe, Kind::Receive,    Kind::Dig,
                                 Kind::Set,   Kind::Spike,     Kind::Tip,        Kind::Block,
                                 Kind::Dive,  Kind::Landing,   Kind::KnockedDown};
    // One missing clip is enough to fail, and `Build` then makes a second figure beside the
    // modelled body.
    return std::ranges::all_of(Actions, [&](Kind action) {
        return library.FindExact(ImportedAthleteLibrary::ActionMotion(action)) != nullptr;
    });
}

bool IsMissCue(std::string_view cue) {
    namespace labels = gameplay::labels;
    return cue == labels::MissedReceive || cue == labels::TooEarlyRetryMissed || cue == labels::MissedSet;
}

} // namespace

// Shadow and label hang on the node and not on the rig, so they do not turn with the body.
AthletePresenter::Drawing::Drawing(engine::Node& node, Materials materials)
    : Rig(engine::Node::Create("Rig", &node)), Looks(std::move(materials)), Shadow(node), Label(node) {}

void AthletePresenter::Drawing::BuildFigure(const gameplay::Athlete& athlete, bool connectedRig) {
    if (connectedRig)
        Skeleton = std::make_unique<AthleteSkeleton>(
            Rig, AthleteSkeleton::Looks{Looks.Kit, Looks.Skin, Looks.Dark, Looks.Trim, athlete.Id().Value},
            athlete.Attributes().StandingReach);
    else
        Boxes.emplace(Rig, PrimitiveFigure::Materials{Looks.Kit, Looks.Skin, Looks.Dark});
}

void AthletePresenter::Drawing::PaintNumbers(Color color) {
    // Inactive numbers are painted too; otherwise a figure that is hidden now would show its old
    // colour when it comes back.
    for (engine::TextMesh* number : Rig.GetAllBelow<engine::TextMesh>(engine::Inactive::Include)) number->Tint = color;
}

// ---- Life

AthletePresenter& AthletePresenter::Create(engine::Node& parent, const gameplay::TeamState& team,
                                           const gameplay::Athlete& athlete, gameplay::MatchSimulation* match,
                                           const Looks& looks) {
    engine::Node& node = engine::Node::Create(team.Roster().TeamName() + "/" + athlete.Info().Name, &parent);
    auto& presenter = node.Add<AthletePresenter>(team, athlete, match, looks);
    // Must come before the listener is added, because `Publish` uses `_drawing` without asking
    // whether it exists.
    presenter.Build();
    if (match) presenter._listening = match->Events().AddListener(presenter);
    // Draws the end of the last step (`alpha` 1) with no lag, so that the athlete has a pose
    // before the first regular frame. A still figure gets time 0.
    presenter.Sync(match ? match->Clock().SimTime() : 0.0f, true, false, 1.0f, 0.0f, 0.0f);
    return presenter;
}

AthletePresenter::AthletePresenter(const gameplay::TeamState& team, const gameplay::Athlete& athlete,
                                   gameplay::MatchSimulation* match, const Looks& looks)
    : _team(team), _athlete(athlete), _match(match), _looks(looks) {}

AthletePresenter::~AthletePresenter() = default;

void AthletePresenter::Build() {
    const bool libero = IsLibero(_athlete);
    Color kit = DefaultKit(Team());
    if (libero)
        kit = Team() == gameplay::TeamSide::Far ? KitAppearance::ToColor(KitCatalog::OpponentLiberoDefault)
                                                : KitAppearance::Libero();
    // A chosen colour wins over the default of the side. For a libero only `LiberoKit` counts: if
    // just `RegularKit` is given, he keeps the libero's default.
    kit = (libero ? _looks.LiberoKit : _looks.RegularKit).value_or(kit);

    // The id alone decides, so an athlete has the same skin whenever he is built. With four tones,
    // id 6 gets the one at index 2.
    const auto tone = static_cast<std::size_t>(Id().Value) % SkinTones.size();
    const Color trim = KitAppearance::Trim(kit);
    _drawing = std::make_unique<Drawing>(Owner(), Drawing::Materials{Coloured(kit), Coloured(SkinTones[tone]),
                                                                     Coloured(ShortsAndShoes), Coloured(trim)});
    // Goes first, for the next line depends on whether there is a modelled body. `Modelled` is
    // tested before the library is dereferenced, as the library may be null.
    BuildModelled(kit);
    if (!_drawing->Modelled || !ShowsAllActions(*_looks.Library)) _drawing->BuildFigure(_athlete, _looks.ConnectedRig);
    _drawing->PaintNumbers(trim);
}

void AthletePresenter::BuildModelled(Color shirt) {
    const BodyOrder order{_athlete.Attributes().StandingReach, Id().Value, _looks.Female, true, _looks.Reduced};
    auto body = ImportedAthleteAdapter::TryCreate(Owner(), _looks.Library, order, shirt);
    // `Modelled` stays empty then, and `Build` falls back to a skeleton or boxes.
    if (!body) return;
    body->Dressing().SetJerseyName(JerseyName::LastName(_athlete.Info().Name).value_or(""));
    body->StandOn(ImportedMotion::SocialIdle, KillGesture::Takes);
    const auto& roster = _team.Roster().Athletes();
    // Index in roster order, 0 for the first athlete. Together with seed, id and side it makes up
    // the key for the idle motion.
    const auto place = std::ranges::find(roster, Id(), &gameplay::RosterAthlete::Id) - roster.begin();
    // Without a match there is no seed to take, and a fixed 1 keeps the key of a still figure the
    // same each time.
    const auto seed = _match ? static_cast<std::int32_t>(_match->Config().Seed) : 1;
    _drawing->Modelled.emplace(std::move(body), CourtIdleKey{seed, Id().Value, static_cast<std::int32_t>(place),
                                                             static_cast<std::int32_t>(Team())});
}

void AthletePresenter::OnDestroyed() {
    // Listening ends first: an event that arrived after the drawing is gone would dereference null
    // in `Publish`.
    _listening.End();
    _drawing.reset();
}

void AthletePresenter::DressModelled(const app::KitDefinition& kit, std::string_view shoe) {
    // Skeleton and boxes need nothing more, as they are coloured through the materials in `Looks`.
    if (!_drawing->Modelled) return;
    BodyDressing& body = _drawing->Modelled->Body().Dressing();
    const bool libero = IsLibero(_athlete);
    // Club kit implies a match, so the last branch is the still figure, which only takes over the
    // shirt colour.
    if (WearsClubKit())
        KitAppearance::Dress(body, kit, app::ShoeCatalog::Resolve(shoe), libero);
    else if (_match)
        OpponentKitAppearance::Dress(body, app::OpponentKitCatalog::Resolve(_match->Config().OpponentProfile.Id, kit),
                                     libero);
    else
        body.SetKit({.Shirt = _drawing->Looks.Kit->Color()});
}

void AthletePresenter::ApplyCosmeticKit(std::string_view kitId, std::string_view shoe) {
    const app::KitDefinition& kit = KitCatalog::Resolve(kitId);
    const bool libero = IsLibero(_athlete);
    Drawing& drawing = *_drawing;
    // Starts from the present colour, because one of the branches below does not choose a new one.
    Color shirt = drawing.Looks.Kit->Color();
    Color trim;
    Color number;
    if (WearsClubKit()) {
        shirt = libero ? KitAppearance::UserLibero(kit.Id) : KitAppearance::ToColor(kit.Shirt);
        trim = number = libero ? KitAppearance::LiberoDesign(kit).Trim : KitAppearance::ToColor(kit.Trim);
    } else if (_match) {
        // The opponent's look is resolved against the user's kit, so it has to be worked out anew
        // whenever that kit changes. Unlike the club kit it has a number colour of its own.
        const auto look = app::OpponentKitCatalog::Resolve(_match->Config().OpponentProfile.Id, kit);
        shirt = KitAppearance::ToColor(libero ? look.Libero : look.Shirt);
        trim = KitAppearance::ToColor(libero ? look.LiberoTrim : look.Trim);
        number = KitAppearance::ToColor(libero ? look.LiberoNumber : look.Number);
    } else {
        // Without a match a regular athlete keeps his shirt whatever kit is named; only a libero
        // changes, and the trim is derived from the result.
        if (libero) shirt = KitAppearance::OpponentLibero(kit.Id);
        trim = number = KitAppearance::Trim(shirt);
    }
    // The materials come before `DressModelled`, which may read the shirt back from `Looks.Kit`.
    drawing.Looks.Kit->SetColor(shirt);
    drawing.Looks.Trim->SetColor(trim);
    drawing.PaintNumbers(number);
    DressModelled(kit, shoe);

    drawing.Supporter = WearsClubKit() && kit.Id == KitCatalog::SupporterId;
    // Changing out of the supporters' kit also ends a celebration that is still running; -100
    // stands for a time long past.
    if (!drawing.Supporter) drawing.CelebratedAt = -100.0f;
}

// ---- Events

void AthletePresenter::Publish(const gameplay::MatchEventPtr& event) {
    // `_match` is not tested in here, since `Create` adds the listener only when there is a match.
    Drawing& drawing = *_drawing;
    const auto* ended = As<gameplay::RallyEndedEvent>(event);
    const auto* rotated = As<gameplay::RotationChangedEvent>(event);
    const bool won = ended && ended->Result.Scorer == Team();

    TeamInteractionMotion::Circumstances now;
    // While `Break` draws the athlete at a place of its own, that place counts and not the node's,
    // so that the interaction starts from where he is seen.
    now.VisiblePosition = drawing.Break.Drawn().value_or(Owner().Position());
    now.Seed = _match->Config().Seed;
    now.Budget = _match->CurrentDeadBallBudget();
    // `NextServer` stays unset unless this team has just rotated, the match goes on, the team
    // serves and the lineup has a server. `HasServer` is asked before `ServerId` is used.
    if (rotated && rotated->Team == Team() && GoesOn(*_match) && _match->Rules().ServingTeam() == Team() &&
        _team.Lineup().HasServer())
        now.NextServer = _team.Lineup().ServerId();
    if (ended) {
        // Only the side that scored takes the director's style; the others keep the default. The
        // gesture below is looked up for both sides.
        if (auto* director = CelebrationDirector::For(*_match); director && won)
            now.ChosenStyle = director->PointFor(*ended).Style();
        now.Beat = GestureOf(*ended);
    }
    TeamInteractionMotion& interaction = drawing.Break.Interaction;
    interaction.Publish(event, _team, _athlete, now);
    // The delay is only ever lengthened here, and a delay of 0 stays 0. As the presenters are told
    // one after another, the longest need wins: from 2.0 a need of 3.5 makes 3.5, and a later need
    // of 3.0 changes nothing.
    if (_match->PointPresentationDelay > 0.0f && (ended || rotated))
        _match->PointPresentationDelay = std::max(_match->PointPresentationDelay, interaction.RequiredDuration());

    // A lost rally wipes out the last win, while events other than the end of a rally leave it
    // alone.
    if (ended) drawing.WonAt = won ? event->SimTime : -100.0f;
    if (won && drawing.Supporter) drawing.CelebratedAt = event->SimTime;
    // The next serve prompt ends the supporters' celebration, whichever side serves.
    if (As<gameplay::ServePromptEvent>(event)) drawing.CelebratedAt = -100.0f;
    // The new point starts without the last contact and without a remembered miss, which would
    // otherwise reach into the next rally.
    if (const auto* phase = As<gameplay::PhaseChangedEvent>(event); phase && phase->Phase == MatchPhase::PreServe) {
        drawing.Contact.At = -100.0f;
        drawing.Exit.ForgetMiss();
    }
    // The cue is read for its team and text only. The athlete's own action tells whether he is the
    // one who missed, so his team-mates do not react.
    if (const auto* cue = As<gameplay::LiveCueEvent>(event);
        cue && cue->Team == Team() && IsMissCue(cue->Cue) && IsMissedReceiver(_athlete.Action()))
        drawing.Exit.Miss(_athlete.Action(), event->SimTime);
    if (const auto* contact = As<gameplay::ContactResolvedEvent>(event)) NoteContact(*contact);
}

std::optional<KillGesture> AthletePresenter::GestureOf(const gameplay::RallyEndedEvent& ended) const {
    auto gesture = KillGesture::Of(*_match, ended, _looks.Female);
    // The library is asked only when a modelled body exists. A take that is found therefore means
    // that `gesture` is set too, and it may be dereferenced below.
    const MotionRecord* take = gesture && _drawing->Modelled ? _looks.Library->FindExact(gesture->Take) : nullptr;
    if (!take) return std::nullopt;
    // The length comes from the clip that will really be played.
    gesture->Length = take->Clip->Length();
    return gesture;
}

void AthletePresenter::NoteContact(const gameplay::ContactResolvedEvent& event) {
    const gameplay::ContactRecord& record = event.Record;
    // A touch by the other side or a ball that merely hits a body leaves the last contact as it
    // was.
    if (record.Team != Team() || event.IsBodyContact) return;
    // Several athletes can share a contact, as in a block, and each participant notes it for
    // himself.
    if (std::ranges::find(record.Participants, Id()) == record.Participants.end()) return;

    _drawing->Finish.Struck(_athlete.Action(), record.Kind == ContactKind::Tip);
    // The start of the planned flight is preferred to the time of the event, so that the hit is
    // drawn in step with the ball. The event's time serves when the ball has no plan.
    const auto& flight = _match->Ball().Plan();
    _drawing->Contact = {flight ? flight->StartSimTime() : event.SimTime, record.Kind, record.Position,
                         record.OutgoingVelocity};
}

// ---- All athletes together

void AthletePresenter::ResolveLabelOverlaps(std::span<AthletePresenter* const> presenters) {
    // All are uncovered first, even when there is no camera, so that a label hidden in the last
    // frame can return once there is room.
    for (AthletePresenter* presenter : presenters) presenter->_drawing->Label.SetCovered(false);
    const engine::Camera* eye = engine::Camera::Main();
    if (!eye) return;

    const float width = static_cast<float>(engine::Screen::Width());
    for (std::size_t i = 0; i < presenters.size(); ++i) {
        RoleLabel& label = presenters[i]->_drawing->Label;
        if (!label.IsVisible()) continue;
        const Vec3 at = eye->ToScreen(label.Position());
        // Looking only at later presenters compares each pair once.
        for (AthletePresenter* later : presenters.subspan(i + 1)) {
            RoleLabel& other = later->_drawing->Label;
            if (!other.IsVisible() || other.Text() != label.Text()) continue;
            const Vec3 there = eye->ToScreen(other.Position());
            // Without a positive depth a label is not in front of the eye, and its distance on the
            // screen means nothing.
            if (at.Z <= 0.0f || there.Z <= 0.0f) continue;
            // Height is measured against the width as well, so the room is a circle. On a screen
            // 1920 wide it is about 307: labels 300 apart collide, labels 310 apart both show.
            if (std::hypot(at.X - there.X, at.Y - there.Y) > width * LabelRoom) continue;
            // The label nearer to the middle of the width stays. With a width of 1920, one at 900
            // is 60 away and one at 1100 is 140 away, so the first stays. A tie goes to the
            // earlier presenter.
            const bool nearerTheMiddle = std::abs(at.X - width * 0.5f) <= std::abs(there.X - width * 0.5f);
            (nearerTheMiddle ? other : label).SetCovered(true);
            // A label that has just been covered must not go on to cover others.
            if (!nearerTheMiddle) break;
        }
    }
}

Vec3 AthletePresenter::Shoulder(bool left) const {
    using enum engine::HumanBone;
    // `Bone` gives null while the modelled body is not shown, and the skeleton's shoulder is used
    // instead. Boxes have no shoulders to ask for, so both sides come out at the rig's own
    // position.
    if (const engine::Node* arm = Bone(left ? LeftUpperArm : RightUpperArm)) return arm->Position();
    const AthleteSkeleton* figure = Skeleton();
    return (!figure ? _drawing->Rig : left ? figure->LeftShoulder() : figure->RightShoulder()).Position();
}

void AthletePresenter::ResolveTeamInteractions(std::span<AthletePresenter* const> presenters) {
    /// Of the whole way that hands go in a second.
    constexpr float HandRate = 5.0f;
    for (AthletePresenter* presenter : presenters) {
        Drawing& drawing = *presenter->_drawing;
        Drawing::Greeting& hands = drawing.Hands;
        // Time that runs backwards would give a negative step, so the greeting starts afresh.
        if (drawing.LastTime < hands.Time) hands = {};
        // Reads the old time and stores the new one at once. From 2.00 to 2.02 the step is 0.02,
        // which at `HandRate` moves the weight by 0.1. When time stands still the step is 0 and
        // nothing moves.
        const float dt = drawing.LastTime - std::exchange(hands.Time, drawing.LastTime);
        hands.Weight = engine::MoveTowards(hands.Weight, presenter->GreetMates(presenters), HandRate * dt);
        // The targets are kept relative to the body and are turned back into the hall with the rig
        // as it stands in this frame.
        const SocialHand left = hands.Left.From(drawing.Rig), right = hands.Right.From(drawing.Rig);
        if (drawing.ShowsModelled()) {
            const ImportedBody& body = drawing.Modelled->Body().Body();
            for (const bool isLeft : {true, false}) {
                EasedArm& eased = hands.Arms[isLeft];
                // The right hand takes part in every greeting, the left one only when both do.
                const bool reaches = hands.Weight > 0.0f && (hands.BothHands || !isLeft);
                // An arm that no longer reaches is still eased until it is at rest; skipping it
                // sooner would make it snap back.
                if (!reaches && eased.IsAtRest()) continue;
                const Limb arm = body.Arm(isLeft);
                // Must be taken before `ReachForMate` moves the bones, as it holds the arm without
                // the greeting. Only the hand's rotation is replaced afterwards, by the one that
                // the reach has given it.
                ArmPose alone = ArmPose::Of(arm);
                if (reaches) ReachForMate(body, isLeft, isLeft ? left : right, hands.Weight);
                alone.Hand = arm[2]->Rotation();
                eased.Ease(arm, alone, dt);
            }
        } else if (drawing.Skeleton && hands.Weight > 0.0f) {
            // The skeleton blends by weight alone. A figure of boxes gets no greeting here.
            drawing.Skeleton->ApplySocialContact(left.Target, right.Target, hands.Weight, hands.BothHands, left.Fingers,
                                                 right.Fingers);
        }
    }
}

float AthletePresenter::GreetMates(std::span<AthletePresenter* const> presenters) {
    const TeamInteractionMotion::Frame& social = _drawing->Break.Frame();
    // Returns without touching `Hands`, so that while the weight runs down to 0 the hands let go
    // from where they last were.
    if (!_drawing->Break.IsRunning() || social.ContactWeight <= 0.0f) return 0.0f;
    SocialHand left{social.LeftHand, {}}, right{social.RightHand, {}};
    // In this style the hands lie on the partners' shoulders. If a partner is not among the
    // presenters, the target from the frame remains.
    if (social.Style == 0 && social.BothHands)
        for (const AthletePresenter* mate : presenters) {
            if (mate->Team() != Team()) continue;
            // Against the mate's own forward direction, so the fingers point over his shoulder
            // towards his back.
            const Vec3 fingers = -mate->_drawing->Rig.Forward();
            // The mate on the left offers his right shoulder and the one on the right his left:
            // the near ones when they stand side by side and face the same way.
            if (mate->Id() == social.LeftPartner) left = {mate->Shoulder(false) + engine::Up * OverShoulder, fingers};
            if (mate->Id() == social.RightPartner) right = {mate->Shoulder(true) + engine::Up * OverShoulder, fingers};
        }
    Drawing::Greeting& hands = _drawing->Hands;
    // Stored as seen from this rig; `ResolveTeamInteractions` undoes it with the same rig.
    hands.Left = left.SeenFrom(_drawing->Rig);
    hands.Right = right.SeenFrom(_drawing->Rig);
    hands.BothHands = social.BothHands;
    // Nobody reaches behind himself: he turns round first.
    const float ahead = std::min(hands.Right.Ahead(), hands.BothHands ? hands.Left.Ahead() : 1.0f);
    // The hand that is less far ahead holds back both. A contact weight of 0.8 with 0.5 ahead
    // gives 0.4. A left hand that takes no part counts as 1 and does not hold back the right.
    return social.ContactWeight * ahead;
}

// ---- Questions

gameplay::TeamSide AthletePresenter::Team() const { return _team.Side(); }
gameplay::AthleteId AthletePresenter::Id() const { return _athlete.Id(); }
bool AthletePresenter::Away() const { return _athlete.Away; }

bool AthletePresenter::WearsClubKit() const {
    // In a warm-up the other side wears the club kit too, unless the rival plays itself. Without a
    // match nobody does, which the dressing methods rely on to recognise a still figure.
    return _match && (Team() == _match->Config().UserTeam || (_match->IsWarmUp() && !_match->RivalPlaysItself()));
}

Color AthletePresenter::DefaultKit(gameplay::TeamSide side) {
    return side == gameplay::TeamSide::Near ? KitAppearance::Regular(KitCatalog::DefaultId)
                                            : KitAppearance::ToColor(KitCatalog::OpponentShirt);
}

AthletePose AthletePresenter::Pose() const { return _drawing->Pose; }
AthleteSkeleton* AthletePresenter::Skeleton() const { return _drawing->Skeleton.get(); }

const ImportedAthleteAdapter* AthletePresenter::Body() const {
    // A modelled body that exists but is inactive counts as none, so `Bone` and `Shoulder` follow
    // the figure that is actually shown.
    return _drawing->ShowsModelled() ? &_drawing->Modelled->Body() : nullptr;
}

engine::Node* AthletePresenter::Bone(engine::HumanBone bone) const {
    return Body() ? Body()->Body().Bone(bone) : nullptr;
}

bool AthletePresenter::UnderThreat() const {
    if (!_match || _match->Phase() != MatchPhase::InPlay) return false;
    const auto& flight = _match->Ball().Plan();
    // A ball without a planned flight, or one that this team sent on its way itself, is no threat.
    if (!flight || flight->InitiatingTeam() == Team()) return false;
    const ContactKind kind = flight->ShotKind();
    // A set already counts, because the attack follows from it; other touches by the opponents do
    // not.
    return kind == ContactKind::Set || kind == ContactKind::EmergencySet || kind == ContactKind::Attack ||
           kind == ContactKind::Tip;
}

bool AthletePresenter::LabelVisible() const { return _drawing->Label.IsVisible(); }
std::string AthletePresenter::LabelText() const { return _drawing->Label.Text(); }
engine::Vec3 AthletePresenter::LabelPosition() const { return _drawing->Label.Position(); }
void AthletePresenter::SetRoleLabelVisibility(bool show) { _drawing->Label.SetVisible(show); }

} // namespace presentation
