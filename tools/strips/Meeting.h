/*
 * Tells which part of a body should meet the ball in a given motion and where, and measures where
 * that part is on a posed Mannequin. Of takes the expected point from the gameplay code's own
 * contact functions, while Locate averages bone positions for the same Part, so the two results
 * can be set against each other.
 */
#pragma once

#include <optional>

#include "gameplay/physics/AirContactFrame.h"
#include "gameplay/physics/ContactStance.h"
#include "presentation/body/ImportedMotion.h"
#include "tools/strips/Mannequin.h"

/// How the simulation has a motion meet the ball, for a standing reach of 2.4 m.
struct Meeting {
    enum class Part { Forearms, Hands, LeftPalm, RightPalm, RightFingers };

    Part With;
    /// Where that part must be, from the floor under the hips.
    engine::Vec3 Point;

    static std::optional<Meeting> Of(presentation::ImportedMotion motion) {
        using enum Part;
        using Action = gameplay::AthleteActionKind;
        using Motion = presentation::ImportedMotion;
        using Stance = gameplay::ContactStance;
        // The variant selects a stance within one action, which is how nine of the motions below
        // can all ask for Dig.
        const auto low = [](Part part, Action action, gameplay::StanceVariant variant = {}) {
            const auto point = Stance::Effector(action, 2.4f, variant);
            return Meeting{part, {point.X, point.Y, point.Z}};
        };
        const auto platform = [&](int stand) { return low(Forearms, Action::Dig, {.Platform = true, .Stand = stand}); };
        // Only the action is passed on here, so the 2.4 m reach plays no part in these points.
        const auto high = [](Part part, Action action) {
            const auto point = gameplay::AirContactFrame::LocalPatch(action);
            return Meeting{part, {point.X, point.Y, point.Z}};
        };
        // The first row with the motion wins, so a second row for the same motion would have no
        // effect.
        const std::pair<Motion, Meeting> meetings[] = {
            {Motion::Receive, low(Forearms, Action::Receive)},
            {Motion::Set, low(Hands, Action::Set)},
            {Motion::Dive, low(Forearms, Action::Dive)},
            {Motion::Pancake, low(RightPalm, Action::Dive, {.Pancake = true})},
            {Motion::Dig, low(LeftPalm, Action::Dig)},
            {Motion::DigLeft, low(LeftPalm, Action::Dig, {.Lunge = -1})},
            {Motion::DigRight, low(RightPalm, Action::Dig, {.Lunge = 1})},
            {Motion::DigPlatform, platform(Stance::StandKneel)},
            {Motion::DigAbsorb, platform(Stance::StandAbsorb)},
            {Motion::DigStepLeft, platform(Stance::StandLeft)},
            {Motion::DigStepRight, platform(Stance::StandRight)},
            {Motion::DigStepForwardLeft, platform(Stance::StandForwardLeft)},
            {Motion::DigStepForwardRight, platform(Stance::StandForwardRight)},
            {Motion::Serve, high(RightPalm, Action::Serve)},
            {Motion::JumpServe, high(RightPalm, Action::JumpServe)},
            {Motion::Spike, high(RightPalm, Action::Spike)},
            {Motion::SpikeForward, high(RightPalm, Action::Spike)},
            {Motion::Tip, high(RightFingers, Action::Tip)},
        };
        for (const auto& [own, meeting] : meetings)
            if (own == motion) return meeting;
        // A motion without a row gives no meeting, so callers must test the result before use.
        return std::nullopt;
    }

    /// Where a part of the posed body is.
    static engine::Vec3 Locate(Part part, const Mannequin& body) {
        using enum engine::HumanBone;
        const auto middle = [&](auto... bones) { return (body.Bone(bones).Position() + ...) / sizeof...(bones); };
        switch (part) {
            // The weights add up to 1, so this stays between the lower-arm and hand bones before
            // it is raised. With hands at height 0.8 and lower arms at 1.0 it lies at 0.56 + 0.3 +
            // 0.04 = 0.9.
            case Part::Forearms:
                return middle(LeftHand, RightHand) * 0.7f + middle(LeftLowerArm, RightLowerArm) * 0.3f +
                       engine::Up * 0.04f;
            case Part::Hands:
                return middle(LeftMiddle1, RightMiddle1);
            case Part::LeftPalm:
                return middle(LeftHand, LeftIndex1, LeftLittle1);
            case Part::RightPalm:
                return middle(RightHand, RightIndex1, RightLittle1);
            // RightFingers ends up here, as would any Part added without a case of its own.
            default:
                return middle(RightMiddle3);
        }
    }
};
