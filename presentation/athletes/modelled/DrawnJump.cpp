/*
 * Finds the height at which a jump is drawn, so that the body leaves the floor when its clip does
 * and is at the simulated height at contact. Attacks follow an arc through the contact height;
 * blocks translate the clip's time into the simulated flight. Other actions, and jumps without
 * usable data, keep the simulated height.
 */
#include "presentation/athletes/modelled/DrawnJump.h"

using Action = gameplay::AthleteActionKind;

namespace presentation {
float DrawnJump::Height(const SyncFrame& frame, const ImportedAthleteAdapter& body, const Clip& clip, float simulated) {
    const Action action = frame.Acting();
    if (action == Action::Block)
        return OfBlock(frame, body, clip.Block ? clip.Block->value_or(ImportedMotion::Block) : ImportedMotion::Block,
                       simulated);
    return action == Action::Spike || action == Action::Tip ? OfAttack(frame, body.Body(), clip.RunIn, simulated)
                                                            : simulated;
}

float DrawnJump::OfAttack(const SyncFrame& frame, const ImportedBody& body, bool runIn, float simulated) {
    // The height at the contact itself serves as the peak of the arc; without any there is nothing
    // to shape.
    const float peak = frame.Athlete.AirHeightAtRelativeContactTime(0.0f);
    if (peak <= 0.0f) return simulated;
    const float contact = frame.Action().Profile->Contact;
    SimulatedFlight flight = SimulatedFlight::Of(frame.Athlete);
    const MotionRecord* fake =
        frame.Athlete.DecoyJump && !runIn ? body.Library->FindExact(ImportedMotion::FakeJump) : nullptr;
    if (fake && fake->TakeoffTime >= 0.0f) {
        const ClipFlight own = _flight.Of(*fake, body.Support(*fake), ClipFlight::Running);
        // Turned into seconds from the contact. With the segment at 0.4, leaving at 0.7, landing
        // at 1.3 and contact at 0.6, the flight runs from -0.3 to 0.3.
        flight = {own.Leave - fake->SegmentBegin - contact, own.Land - fake->SegmentBegin - contact};
    }
    return flight.IsJump() ? flight.Arc(peak, frame.ActionTime - contact) : 0.0f;
}

/// The clip's own flight is stretched over the simulated one, on both sides of the contact.
float DrawnJump::OfBlock(const SyncFrame& frame, const ImportedAthleteAdapter& body, ImportedMotion clip,
                         float simulated) {
    const ImportedAthleteLibrary& library = *body.Body().Library;
    const auto jumps = [](const MotionRecord* take) { return take && take->TakeoffTime >= 0.0f; };
    const MotionRecord* take = library.FindExact(clip);
    const std::optional<float> drawn =
        jumps(take) ? body.Clips().BlockTiming().SourceAt(*take, frame.Action(), frame.ActionTime) : std::nullopt;
    // Until it has been drawn once, any block will do.
    if (!drawn) take = library.FindExact(ImportedMotion::Block);
    if (!jumps(take)) return simulated;
    // Without a drawn time the two contacts are laid on each other: a clip contact at 1.2 and an
    // action at 0.5 of 0.6 give 1.1.
    const float source = drawn.value_or(take->ContactTime + frame.ActionTime - frame.Action().Profile->Contact);
    const ClipFlight own =
        _flight.Of(*take, body.Body().Support(*take), drawn ? ClipFlight::Standing : ClipFlight::Running);
    const SimulatedFlight flight = SimulatedFlight::Of(frame.Athlete);
    const float contact = take->ContactTime;
    // The contact has to lie strictly inside the clip's flight, or one of the two spans below
    // would be empty or reversed.
    if (own.Leave >= contact || own.Land <= contact || !flight.IsJump()) return simulated;
    // While the clip has its feet on the floor the body stays down, even if the simulation is
    // already in the air.
    if (source <= own.Leave || source >= own.Land) return 0.0f;
    // Both halves meet at 0, the contact. With a clip flight from 1.0 to 1.6, contact at 1.2 and a
    // simulated flight from -0.3 to 0.4, clip time 1.1 asks for -0.15 and 1.5 for 0.3.
    return frame.Athlete.AirHeightAtRelativeContactTime(
        source < contact ? flight.TakeOff * (1.0f - base::Share(source, own.Leave, contact))
                         : flight.Landing * base::Share(source, contact, own.Land));
}

} // namespace presentation
