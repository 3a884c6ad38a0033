/*
 * Builds one body below its own Root: chooses the model, puts face, hair and beard on its bones,
 * shapes it and scales it to the ordered reach. The steps of the constructor depend on each other.
 * The table of bones must be filled before anything is worn, since Wear looks bones up there by
 * name, and measuring comes last, so that scale and offsets belong to the finished shape. The
 * later queries about feet and limbs build on those measurements.
 */
#include "presentation/imported_athlete/ImportedBody.h"

#include <algorithm>
#include <cmath>

#include "base/Errors.h"
#include "presentation/imported_athlete/AthleteLod.h"
#include "presentation/imported_athlete/BodyShape.h"

namespace presentation {

using enum engine::HumanBone;
using engine::Node;
using engine::Vec3;
using Piece = ImportedAthleteLibrary::Piece;

namespace {

/// The standing reach of the figure on which clips were measured.
constexpr float MeasuredReach = 2.4f;

/// The kits of players are cut for the plain builds.
bool IsStrong(const BodyOrder& order) {
    // Only the last two digits choose the build: 203 gives 3, which is strong for a coach but not
    // for a player.
    const int build = std::abs(order.Appearance) % 100;
    return !order.Player && (build == 2 || build == 3 || build == 5);
}

// An order for a woman gets the male body if the library has no female one; faces and hair then
// follow the male body too.
bool IsFemale(const BodyOrder& order, const ImportedAthleteLibrary& library) {
    return order.Female && library.HasFemaleBodies();
}

Piece TemplateFor(const BodyOrder& order, const ImportedAthleteLibrary& library) {
    const bool female = IsFemale(order, library);
    const Piece& strong = female ? library.FemaleStrongModel : library.StrongModel;
    // A missing strong model is replaced by the plain one of the same sex, so a valid library
    // always yields a model.
    return IsStrong(order) && strong ? strong : female ? library.FemaleModel : library.Model;
}

std::vector<std::shared_ptr<const engine::Clip>> ClipsOf(const ImportedAthleteLibrary& library) {
    std::vector<std::shared_ptr<const engine::Clip>> clips;
    // No motion is skipped, even one whose clip is shared, because the mixer's slots are counted
    // in the library's order.
    for (const MotionRecord& motion : library.Motions) clips.push_back(motion.Clip);
    return clips;
}

/// The hairstyles that athletes are given; null without any.
Piece HairstyleFor(int appearance, const std::vector<Piece>& all) {
    std::vector<Piece> full;
    std::ranges::copy_if(all, std::back_inserter(full), [](const Piece& style) {
        return style && style->Name().find("Buzzed") == std::string::npos &&
               style->Name().find("Balding") == std::string::npos;
    });
    // If the filter leaves nothing, the whole list is used, in which an entry may be null.
    const std::vector<Piece>& styles = full.empty() ? all : full;
    return styles.empty() ? nullptr : styles[static_cast<std::size_t>(std::abs(appearance)) % styles.size()];
}

/// The teams number their athletes from 100 and 200, and each must not find its own twins in the other.
Piece FaceFor(int appearance, const std::vector<Piece>& all) {
    if (all.empty()) return nullptr;
    // With 10 faces, 105 gives 105 + 0 and so face 5, while 205 gives 205 + 1 and so face 6.
    // Without the added quotient both would have face 5.
    return all[static_cast<std::size_t>(std::abs(appearance + appearance / 200)) % all.size()];
}

} // namespace

// Members are initialised in the order of their declaration: the model needs Library and Root, and
// Hips needs the mixer's rig. The parameter `library` is empty once moved from, so the member is
// used from there on.
ImportedBody::ImportedBody(Node& parent, ImportedAthleteLibrary::Ptr library, const BodyOrder& order)
    : Order(order),
      Library(std::move(library)),
      Root(Node::Create("Imported athlete", &parent)),
      Model(TemplateFor(order, *Library)->Place(&Root)),
      Mixer(engine::Rig(Model), ClipsOf(*Library)),
      Strong(IsStrong(order)),
      Female(IsFemale(order, *Library)),
      ReachScale(order.StandingReach / MeasuredReach),
      Hips(*Bone(engine::HumanBone::Hips)),
      NeutralHips(Hips.LocalRotation()),
      _life(Root) {
    Model.Visit(engine::Inactive::Include, [&](const Node& node) {
        // The first node of a name is kept. Parts worn later are not in the table, so they cannot
        // be mistaken for bones.
        for (Node* bone : node.Children()) _bones.emplace(bone->Name, bone);
        return false;
    });
    // The rotations are taken before any clip has posed the body, which makes them the rest pose.
    for (const auto bone : {engine::HumanBone::Spine, Chest, UpperChest})
        if (Node* vertebra = Bone(bone)) Spine.push_back({*vertebra, vertebra->LocalRotation()});
    if (!order.Reduced) AthleteLod::Attach(*TemplateFor(order, *Library), false);
    // The destructor does not run when a constructor throws, so Root would be left hanging below
    // the parent.
    try {
        PutOnHead();
    } catch (...) {
        Root.Destroy();
        throw;
    }
    ShapeBody(Mixer.Rig());
    Measure();
}

ImportedBody::~ImportedBody() { engine::Destroy(_life); }

void ImportedBody::PutOnHead() {
    const ImportedAthleteLibrary& library = *Library;
    const auto inDetail = [&](const Piece& piece) { return Order.Reduced ? AthleteLod::Hair(piece) : piece; };
    if (const Piece face = inDetail(FaceFor(Order.Appearance, Female ? library.FemaleFaces : library.Faces)))
        for (const engine::Model::Part& part : face->Parts)
            if (part.Mesh) Wear(*face, part, part.Name, "Face");

    // A woman takes from the general styles if the library has none for women.
    const bool ownStyles = Female && !library.FemaleHairstyles.empty();
    const Piece style = HairstyleFor(Order.Appearance, ownStyles ? library.FemaleHairstyles : library.Hairstyles);
    // Appearance 101 leaves 2 and gets a beard on a male body, 102 leaves 0 and does not. A
    // negative number has no positive remainder and so never gets one.
    const Piece beard = Order.Appearance % 3 == 2 && !Female ? library.Beard : nullptr;
    // The name is taken from the full piece, so that the coarser one is worn under the same name.
    for (const Piece& full : {style, beard})
        if (const Piece piece = inDetail(full))
            for (const engine::Model::Part& part : piece->Parts)
                if (part.Mesh) Wear(*piece, part, "Roster hair " + full->Name(), "Hair");

    if (!Order.Reduced) return;
    // The coarse skin goes on under its part's own name, by which Wear removes the detailed one.
    const Piece skin = AthleteLod::Body(TemplateFor(Order, library));
    if (const engine::Model::Part* part = skin->Find("Body")) Wear(*skin, *part, part->Name, "Skin");
}

engine::SkinnedMeshRenderer& ImportedBody::Wear(const engine::Model& model, const engine::Model::Part& part,
                                                std::string name, std::string_view kind) {
    // An index counts the parts of the other model; only the name found there leads to a node of
    // this body.
    const auto bone = [&](std::size_t index) {
        const auto found = _bones.find(model.Parts[index].Name);
        if (found == _bones.end())
            throw base::InvalidOperationError(std::string(kind) + " bone missing: " + model.Parts[index].Name);
        return found->second;
    };
    // Before anything is made, since one may be missing.
    std::vector<engine::Ref<Node>> bones;
    // The order must stay that of part.Bones, because the mesh refers to its bones by their
    // position in this list.
    for (const std::size_t index : part.Bones) bones.emplace_back(bone(index));
    Node* const root = bone(part.RootBone);
    // Reached only when all bones were found, so a part that does not fit leaves the former one
    // on.
    if (Node* former = Model.Child(name)) former->Destroy();
    AthleteLod::Attach(model, Order.Reduced);
    auto& worn = Node::Create(std::move(name), &Model).Add<engine::SkinnedMeshRenderer>();
    worn.Mesh = part.Mesh;
    worn.Materials = part.Materials;
    worn.Bones = std::move(bones);
    worn.RootBone = root;
    worn.LocalBounds = part.Room;
    return worn;
}

void ImportedBody::Measure() {
    const auto [upper, lower, hand] = Arm(false);
    // Height of the right shoulder plus the lengths of upper arm and forearm, so the pose of the
    // arm does not matter. With 1.4 + 0.3 + 0.25 = 1.95 m and an order of 2.28 m, the scale
    // becomes about 1.17. The lower bound of 0.1 keeps the division away from zero.
    const float reach = upper->Position().Y - Ground().Y + Vec3::Distance(upper->Position(), lower->Position()) +
                        Vec3::Distance(lower->Position(), hand->Position());
    Root.SetLocalScale(Order.StandingReach / std::max(reach, 0.1f));
    // Taken after scaling, so that the offsets are in the body's final size.
    FootOffset = std::min(Foot(true).Position().Y, Foot(false).Position().Y) - Ground().Y;
    if (const Node* toes = Bone(LeftToes)) ToeOffset = toes->Position().Y - Ground().Y;
}

// The lower of heel and toes counts, each against its height when standing. With the heel raised
// by 0.15 m and the toes by 0.02 m the answer is 0.02; below zero the foot is under the floor.
// ToeOffset comes from the left toes and serves both feet.
float ImportedBody::SoleHeight(bool left) const {
    const float heel = Foot(left).Position().Y - FootOffset;
    const Node* toes = Bone(left ? LeftToes : RightToes);
    return (toes ? std::min(heel, toes->Position().Y - ToeOffset) : heel) - Ground().Y;
}

std::array<Node*, 3> ImportedBody::Arm(bool left) const {
    return left ? std::array{Bone(LeftUpperArm), Bone(LeftLowerArm), Bone(LeftHand)}
                : std::array{Bone(RightUpperArm), Bone(RightLowerArm), Bone(RightHand)};
}

std::array<Node*, 3> ImportedBody::Leg(bool left) const {
    return left ? std::array{Bone(LeftUpperLeg), Bone(LeftLowerLeg), Bone(LeftFoot)}
                : std::array{Bone(RightUpperLeg), Bone(RightLowerLeg), Bone(RightFoot)};
}

const BodySupport* ImportedBody::SupportOf(ImportedMotion kind) const {
    // Looks for exactly this kind: Find would return the support of the ready stance instead of
    // null.
    const MotionRecord* motion = Library->FindExact(kind);
    return motion ? &Support(*motion) : nullptr;
}

} // namespace presentation
