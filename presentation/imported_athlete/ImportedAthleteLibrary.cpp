/*
 * Checks once, at construction, whether a set of bodies and motions can be used, and then answers
 * which motion to play for an action, a dig or a block step. The constructor takes over the
 * content and keeps the result of Check, so later calls only read. Lookups by kind scan Motions
 * from the front. The functions that sort motions into groups rely on the order in which the
 * ImportedMotion values are declared.
 */
#include "presentation/imported_athlete/ImportedAthleteLibrary.h"

#include <algorithm>
#include <array>

#include "engine/models/Rig.h"

namespace presentation {

namespace {

using enum ImportedMotion;

// Check refuses a library that lacks one of these. Ready must stay among them, since Find falls
// back on it.
constexpr std::array Required{Ready, Forward, Receive, Set, Spike, Serve, Recovery};

// Both ends count. A value inserted between them in the enumeration joins the group without any
// change here.
bool IsBetween(ImportedMotion motion, ImportedMotion first, ImportedMotion last) {
    return first <= motion && motion <= last;
}

bool IsHumanBody(const engine::Model& model) {
    return engine::Rig::Fits(model) &&
           std::ranges::any_of(model.Parts, [](const auto& part) { return part.Mesh && !part.Bones.empty(); });
}

} // namespace

// The base is built before _valid, so Check already sees the content that was moved in.
ImportedAthleteLibrary::ImportedAthleteLibrary(ImportedAthleteContent content)
    : ImportedAthleteContent(std::move(content)), _valid(Check()) {}

// Model is tested first because IsHumanBody dereferences it. The other bodies, hair and faces are
// not looked at, while a single invalid motion fails the whole library.
bool ImportedAthleteLibrary::Check() const {
    return Model && IsHumanBody(*Model) && std::ranges::all_of(Motions, &Motion::IsValid) &&
           std::ranges::all_of(Required, [&](ImportedMotion kind) { return FindExact(kind) != nullptr; });
}

// The first record of a kind wins. The pointer leads into Motions and must not outlive the
// library.
const MotionRecord* ImportedAthleteLibrary::FindExact(ImportedMotion kind) const {
    const auto found = std::ranges::find(Motions, kind, &Motion::Kind);
    return found != Motions.end() ? &*found : nullptr;
}

// Null only if Ready is missing too, which cannot be in a valid library.
const MotionRecord* ImportedAthleteLibrary::Find(ImportedMotion kind) const {
    const Motion* motion = FindExact(kind);
    return motion ? motion : FindExact(Ready);
}

// At -0.6 this gives DigLeft if the library has it; at exactly 0.45 it gives Dig. Dig itself is
// not looked up, so the caller may get a kind that the library lacks.
ImportedMotion ImportedAthleteLibrary::DigFor(float lateral) const {
    constexpr float Aside = 0.45f;
    if (lateral < -Aside && FindExact(DigLeft)) return DigLeft;
    if (lateral > Aside && FindExact(DigRight)) return DigRight;
    return Dig;
}

std::optional<ImportedMotion> ImportedAthleteLibrary::BlockStepFor(float metres, bool right) const {
    // The limits belong to the shorter step: 1.2 m takes two steps, 2.0 m three, 2.6 m the swing.
    // A missing step is not replaced by another one.
    const ImportedMotion step = metres <= BlockStepTwoUpTo     ? (right ? BlockStepTwoRight : BlockStepTwoLeft)
                                : metres <= BlockStepThreeUpTo ? (right ? BlockStepThreeRight : BlockStepThreeLeft)
                                                               : (right ? BlockSwingRight : BlockSwingLeft);
    return FindExact(step) ? std::optional(step) : std::nullopt;
}

ImportedMotion ImportedAthleteLibrary::ActionMotion(gameplay::AthleteActionKind kind) {
    using Action = gameplay::AthleteActionKind;
    switch (kind) {
        case Action::Serve:
            return Serve;
        case Action::JumpServe:
            return JumpServe;
        case Action::Receive:
        case Action::FreeBall:
            return Receive;
        case Action::Dig:
            return Dig;
        case Action::Set:
        case Action::EmergencySet:
            return Set;
        case Action::Spike:
            return Spike;
        case Action::Tip:
            return Tip;
        case Action::Block:
            return Block;
        case Action::Dive:
            return Dive;
        case Action::Landing:
            return Landing;
        case Action::KnockedDown:
            return FallBack;
        default:
            return Ready;
    }
}

bool ImportedAthleteLibrary::NotOnWomen(ImportedMotion motion) { return motion == Excited || motion == DanceTwist; }

bool ImportedAthleteLibrary::IsMood(ImportedMotion motion) {
    return IsBetween(motion, HappyIdle, BreathingIdle) || IsBetween(motion, Excited, WeightShiftIdle);
}

bool ImportedAthleteLibrary::IsBlockStep(ImportedMotion motion) {
    return IsBetween(motion, BlockStepTwoLeft, BlockSwingRight);
}

// The order of the arguments matters: DigLeft is a variant of Dig, but with DigLeft as `own` the
// default answers false.
bool ImportedAthleteLibrary::IsVariantOf(ImportedMotion motion, ImportedMotion own) {
    switch (own) {
        case Spike:
            return motion == FakeJump || motion == SpikeForward;
        case Block:
            return motion == BlockReaction;
        case Dive:
            return motion == Pancake;
        case Dig:
            return IsBetween(motion, DigLeft, DigPlatform) || IsBetween(motion, DigStepLeft, DigAbsorb);
        case FallBack:
            return motion == HitByBall || motion == FallDown || motion == FallDownOther;
        default:
            return false;
    }
}

} // namespace presentation
