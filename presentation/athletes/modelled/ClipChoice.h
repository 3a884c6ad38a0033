#pragma once

#include "presentation/athletes/PerAction.h"
#include "presentation/athletes/SyncFrame.h"
#include "presentation/athletes/motion/AthleteFacing.h"
#include "presentation/athletes/motion/BlockStepPhrase.h"
#include "presentation/body/CourtIdleDirector.h"
#include "presentation/imported_athlete/ImportedAthleteAdapter.h"
#include "presentation/imported_athlete/motion/TravelStartStop.h"

namespace presentation {

/// What a modelled body plays in one frame.
struct ClipChoice {
    ImportedMotion Motion = ImportedMotion::Ready;
    /// How far it is, 0 to 1; without it as far as the athlete's action.
    std::optional<float> Progress{};
    /// Nothing is touched, whatever was touched last.
    bool HandsFree = false;
    /// Seconds until a block begins for which the body gets ready.
    std::optional<float> BlockPreLead{};
    /// How the body stands about, when nothing else moves it.
    CourtIdleFrame Idle{};
};

/// Chooses the clips of one athlete. Later rules replace what earlier ones chose; a clip that the library lacks is
/// never chosen.
class ClipChooser {
public:
    ClipChooser(const ImportedAthleteLibrary& library, const CourtIdleKey& idleKey);

    /// The frame's figure has been posed and `rig` turned.
    ClipChoice Choose(const SyncFrame& frame, const ClipPlayback& playing, const engine::Node& rig, bool chasing);
    /// The body was put elsewhere.
    void ForgetSteps() { _steps.Clear(); }

    /// The clip that was chosen for the dig of this flight.
    ImportedMotion DigMotion() const { return _dig; }
    /// The clip that was chosen for this very block, or null.
    const std::optional<ImportedMotion>* BlockClip(const gameplay::AthleteAction& action) const {
        return _block.Find(action);
    }

    /// Across the floor, as the legs have to follow it.
    static Vec3 TravelVelocity(const SyncFrame& frame);

private:
    bool Has(ImportedMotion motion) const { return _library.FindExact(motion) != nullptr; }
    ImportedMotion Or(ImportedMotion motion, ImportedMotion other) const { return Has(motion) ? motion : other; }

    // The rules, in this order.
    ImportedMotion ForPose(const SyncFrame& frame, const engine::Node& rig);
    ImportedMotion ForDig(const SyncFrame& frame, const engine::Node& rig, ImportedMotion motion);
    ImportedMotion ForAttack(const SyncFrame& frame, ImportedMotion motion) const;
    ImportedMotion ForFall(const SyncFrame& frame, ImportedMotion motion) const;
    ImportedMotion StartAndStop(const SyncFrame& frame, ImportedMotion motion);
    void AtTheNet(const SyncFrame& frame, const engine::Node& rig, ClipChoice& choice);
    void StandAbout(const SyncFrame& frame, ClipChoice& choice) const;
    void CheerFromBench(const SyncFrame& frame, ClipChoice& choice) const;
    void WithTheTeam(const SyncFrame& frame, const ClipPlayback& playing, const engine::Node& rig,
                     ClipChoice& choice) const;
    ImportedMotion ForBlock(const SyncFrame& frame);

    ImportedMotion DigClip(const gameplay::ContactStance& stance, const engine::Node& rig) const;

    const ImportedAthleteLibrary& _library;
    CourtIdleKey _idleKey;
    TravelStartStop _startStop;
    BlockStepPhrase _steps;
    BlockStepPhrase::Chooser _stepFor;
    /// The last pass was a dig.
    bool _passedLow = false;
    /// The flight for which the dig's clip was chosen.
    std::optional<std::int32_t> _digSegment;
    ImportedMotion _dig = ImportedMotion::Dig;
    PerAction<std::optional<ImportedMotion>> _block;
};

} // namespace presentation
