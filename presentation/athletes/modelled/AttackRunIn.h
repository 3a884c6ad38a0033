#pragma once

#include <vector>

#include "presentation/athletes/PerAction.h"
#include "presentation/athletes/modelled/JumpFlight.h"
#include "presentation/imported_athlete/ImportedBody.h"
#include "presentation/imported_athlete/SampleRequest.h"

namespace presentation {

/// Draws the run-up of an attacker with the clip of the attack itself: first by the ground that he covers, so that his
/// steps fit, then by the action's time, so that he takes off, strikes and lands when the match has him do so.
class AttackRunIn {
public:
    /// Sets the motion, and where on its clip the body is, while an attack is run in or under way.
    void Step(const SyncFrame& frame, const ImportedBody& body, SampleRequest& request);
    /// Whether this very action is drawn by a run-in.
    bool Draws(const gameplay::AthleteAction& action) const { return _start.IsFor(action); }

private:
    /// The metres that a clip has run by each sixtieth of a second, up to its take-off.
    class Way {
    public:
        /// False when the clip has none.
        bool Measure(const ImportedBody& body, ImportedMotion clip);
        float Whole() const { return _metres.back(); }
        float At(int frame) const { return _metres[static_cast<std::size_t>(frame)]; }
        /// The last frame with that much still ahead; `from` when there is none after it.
        int FrameBefore(float remaining, int from) const;
        /// The frame at which the clip runs as fast as the athlete; nothing while he is still too far away.
        std::optional<int> Entry(float speed, float remaining) const;
        /// Seconds on the clip at which so many metres are run, from a frame on.
        float SourceAt(float run, int from) const;

    private:
        int Last() const { return static_cast<int>(_metres.size()) - 1; }

        std::vector<float> _metres;
    };
    /// Where the action took the run-in over.
    struct Start {
        float Elapsed = 0.0f;
        float Source = 0.0f;
    };

    void BeginAt(const SyncFrame& frame, int entry);
    bool Begin(const SyncFrame& frame, const ImportedBody& body, ImportedMotion clip);
    bool TakeOver(const SyncFrame& frame, const ImportedBody& body);
    /// The clip's time for the ground covered; nothing when the way no longer fits the clip.
    std::optional<float> Follow(const SyncFrame& frame);
    void FollowAction(const SyncFrame& frame, const ImportedBody& body);
    void Show(SampleRequest& request) const;

    bool _running = false;
    ImportedMotion _clip = ImportedMotion::SpikeForward;
    Way _way;
    /// Metres of the clip's way that are run.
    float _run = 0.0f;
    int _entry = 0;
    float _source = 0.0f;
    Vec3 _last;
    PerAction<Start> _start;
    ClipFlightMemory _flight;
};

/// Lays the arms of a tip over a spiker's clip when the attack ends as one.
class TippingArms {
public:
    /// `sinceContact` may lie before it. `playing` is the clip of the body.
    std::optional<SampleRequest::ArmTake> Step(const SyncFrame& frame, const ImportedAthleteLibrary& library,
                                               ImportedMotion playing, float sinceContact);

private:
    PerAction<float> _weight;
};

} // namespace presentation
