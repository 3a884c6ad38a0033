/*
 * Checks when a clip's feet are really off the floor, and the arc that lifts a body during a
 * simulated jump. The first test measures clips from the loaded library, the second uses plain
 * numbers.
 */
#include "presentation/athletes/modelled/JumpFlight.h"

#include <gtest/gtest.h>

#include "presentation/imported_athlete/ImportedAthleteLibrary.h"
#include "tools/harness/Headless.h"

namespace presentation {
namespace {

TEST(JumpFlight, AClipFliesWhileItsFeetAreOffTheFloor) {
    const Headless program;
    const auto library = ImportedAthleteLibrary::LoadWithVariants();
    for (const auto& [kind, clearance] : {std::pair{ImportedMotion::SpikeForward, ClipFlight::Running},
                                          {ImportedMotion::FakeJump, ClipFlight::Running},
                                          {ImportedMotion::Block, ClipFlight::Standing},
                                          {ImportedMotion::BlockReaction, ClipFlight::Standing}}) {
        const MotionRecord& motion = *library->FindExact(kind);
        const ClipFlight flight = ClipFlight::Of(motion, motion.RegularSupport, clearance);
        SCOPED_TRACE(NameOf(kind));
        // The measured flight must lie within the marked take-off and landing and enclose the
        // contact.
        EXPECT_GE(flight.Leave, motion.TakeoffTime);
        EXPECT_LT(flight.Leave, motion.ContactTime);
        EXPECT_GT(flight.Land, motion.ContactTime);
        EXPECT_LE(flight.Land, motion.LandingTime);
    }
}

TEST(JumpFlight, AnArcPassesThroughBothEndsAndTheContact) {
    // Times are relative to the contact: off the floor 0.4 before it, back 0.25 after.
    const SimulatedFlight flight{-0.4f, 0.25f};
    EXPECT_TRUE(flight.IsJump());
    EXPECT_EQ(flight.Arc(0.6f, -0.4f), 0.0f);
    EXPECT_FLOAT_EQ(flight.Arc(0.6f, 0.0f), 0.6f);
    EXPECT_EQ(flight.Arc(0.6f, 0.25f), 0.0f);
    // The given height belongs to the contact, not the top. Midway, at (-0.4 + 0.25) / 2 = -0.075,
    // the body is higher still.
    EXPECT_GT(flight.Arc(0.6f, -0.075f), 0.6f) << "the top lies in the middle";
}

} // namespace
} // namespace presentation
