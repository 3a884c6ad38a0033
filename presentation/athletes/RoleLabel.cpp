/*
 * Floats one localized word above an athlete, tinted by his task. Each `Sync` decides whether he
 * is worth a label and, only if so, refreshes word, colour, height and orientation. The node is
 * active only while that answer and the `SetVisible` switch agree, so either can change without
 * undoing the other.
 */
#include "presentation/athletes/RoleLabel.h"

#include "base/EnumNames.h"
#include "engine/platform/Resources.h"
#include "engine/render/Camera.h"
#include "engine/text/Font.h"
#include "presentation/text/Loc.h"

using gameplay::AthleteTask;

namespace presentation {
namespace {

constexpr float HeightOverFeet = 2.3f;

// The pose is asked before the task, so a free ball or a save is named whatever the task says.
std::string WordFor(const SyncFrame& frame) {
    if (frame.Pose == AthletePose::FreeBall) return Loc::T("hud.task.free-ball");
    if (frame.Pose == AthletePose::Save) return Loc::T("hud.task.save");
    switch (frame.Athlete.Task()) {
        case AthleteTask::Receive:
            return Loc::T("hud.task.receive");
        case AthleteTask::Set:
            return Loc::T("hud.task.set");
        case AthleteTask::Approach:
            return Loc::T("hud.task.hit");
        case AthleteTask::Block:
            return Loc::T("hud.task.block");
        default:
            return Loc::T("role.short." + std::string(base::NameOf(frame.Athlete.Info().Role)));
    }
}

engine::Color ColorFor(AthleteTask task) {
    switch (task) {
        case AthleteTask::Receive:
            return {0.0f, 1.0f, 0.0f};
        case AthleteTask::Set:
            return {0.0f, 1.0f, 1.0f};
        case AthleteTask::Approach:
            return {1.0f, 0.75f, 0.15f};
        default:
            return engine::Color::White;
    }
}

} // namespace

RoleLabel::RoleLabel(engine::Node& athlete) : _text(engine::Node::Create("Label", &athlete).Add<engine::TextMesh>()) {
    _text.Face = engine::Resources::Load<engine::Font>("Fonts/BarlowCondensed-Bold");
    _text.CharacterSize = 0.08f;
    _text.Anchor = engine::TextAnchor::MiddleCenter;
}

void RoleLabel::SetVisible(bool visible) {
    _shown = visible;
    _text.Owner().SetActive(_shown && _wanted);
}

void RoleLabel::Sync(const SyncFrame& frame) {
    const bool recovering = frame.Athlete.Activity() == gameplay::AthleteActivity::Recovering;
    _wanted = frame.Active && (frame.Athlete.Highlighted || recovering);
    _text.Owner().SetActive(_shown && _wanted);
    // An unwanted label keeps its last word, tint and place, so `Text()` can still answer the old
    // word.
    if (!_wanted) return;

    _text.Text = recovering ? Loc::T("hud.task.recover") : WordFor(frame);
    _text.Tint = recovering ? engine::Color{0.5f, 0.5f, 0.5f} : ColorFor(frame.Athlete.Task());
    // Relative to the athlete's node: with 0.5 m of `Air` the word hangs at 2.8 m.
    _text.Owner().SetLocalPosition({0.0f, frame.Air + HeightOverFeet, 0.0f});
    // Taking over the camera's rotation keeps the text parallel to the picture.
    if (const engine::Camera* eye = engine::Camera::Main()) _text.Owner().SetRotation(eye->Owner().Rotation());
}

} // namespace presentation
