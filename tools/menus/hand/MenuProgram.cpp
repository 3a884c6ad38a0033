/*
 * Runs the real menus on a disk in memory. The constructor first writes a prepared club to that
 * disk, then starts the shell, which reads it back like any other save. Restart repeats only the
 * second half on the contents kept from before. Whatever changes the club or the program runs some
 * frames afterwards, so that the screen has caught up.
 */
#include "tools/menus/hand/MenuProgram.h"

#include <fstream>

#include "app/profile/FirstRun.h"
#include "app/profile/save/JsonProfileCodec.h"
#include "app/profile/save/SaveFile.h"
#include "engine/scene/Scene.h"
#include "presentation/menus/RenderPass.h"

using presentation::ApplicationShell;
using presentation::RenderPass;

namespace {

/// Past the first steps, and asked about nothing any more.
void Establish(app::ProfileData& club) {
    club.ClubName = "Bayside VC";
    club.CrestShield = "shield-1";
    club.CrestEmblem = "emblem-wave";
    club.CrestPalette = "blue-gold";
    club.TutorialSkipped = club.TeachingMatchComplete = true;
    club.ClubIdentityOffered = true;
    app::FirstRun::AcceptPrivacy(club);
    app::FirstRun::Complete(club, app::FirstRun::RecommendedLevel, app::FirstRun::RecommendedControls);
}

} // namespace

// Everything returns to its default except the revision, which carries on from the club that was
// there.
void MenuProgram::Newcomer(app::ProfileData& club) {
    const std::int32_t revision = club.Revision;
    club = app::ProfileData();
    club.Revision = revision;
}

MenuProgram::MenuProgram(const Change& change, const MenuOptions& options)
    : Options(options),
      Program(options.Device.Width * options.PixelsPerPoint, options.Device.Height * options.PixelsPerPoint) {
    Program.Eye->Owner().Destroy();
    // There is no shell yet at this point, which is why MoveTo checks for one before it applies
    // the text scale.
    MoveTo(options.Device);
    Found(change);
    Begin();
}

// Clears the scene while the disk, clock and services still exist; as members they go only after
// this body.
MenuProgram::~MenuProgram() { engine::Scene::Clear(); }

std::unique_ptr<app::ProfileRepository> MenuProgram::OpenProfile() {
    return std::make_unique<app::ProfileRepository>(Files.Folder(), std::make_unique<app::JsonProfileCodec>(),
                                                    std::make_unique<app::AtomicProfileWriter>(Disk), Disk);
}

void MenuProgram::Found(const Change& change) {
    const auto profile = OpenProfile();
    profile->Load();
    std::string error;
    const auto prepare = [&](app::ProfileData& club) {
        // The change comes second, so it can override the established club or undo it altogether,
        // as Newcomer does.
        Establish(club);
        if (change) change(club);
    };
    if (!profile->TryUpdate(prepare, error)) throw std::runtime_error("No such club can be: " + error);
}

void MenuProgram::Begin() {
    Shell = &engine::Node::Create("Brimvale").Add<ApplicationShell>(RenderPass::Make, Options.Backdrop);
    // Without boot frames the shell gets its profile at once and two frames to show it. A value of
    // 0 still counts as given: the shell is left to start by itself, and no frame is run.
    if (!Options.BootFrames) Shell->Initialize(OpenProfile());
    Hand = MenuHand(Shell->Frame().Panel());
    Frames(Options.BootFrames.value_or(2));
}

void MenuProgram::Restart() {
    // Copied before the scene is cleared and put back after it, so anything saved on the way out
    // is lost, as in a sudden end.
    const auto contents = Disk.Contents;
    engine::Scene::Clear();
    Frames(1);
    Disk.Contents = contents;
    RepairDisk();
    Begin();
}

app::ProfileData MenuProgram::Saved() {
    return *app::JsonProfileCodec().Deserialize(app::SaveFile::Decode(Disk.Contents.at(SaveName)));
}

void MenuProgram::Alter(const Change& change) {
    if (!Shell->Save(change)) throw std::runtime_error("No such club can be: " + Session().Error());
    Frames(2);
}

void MenuProgram::MoveTo(const MenuDevice& device) {
    const auto pixels = static_cast<float>(Options.PixelsPerPoint);
    engine::Screen::Resize(device.Width * Options.PixelsPerPoint, device.Height * Options.PixelsPerPoint);
    // Insets are given in points: at 2 pixels for a point, the phone's 44 and 20 become 88 and 40.
    engine::Screen::SetInsets(0.0f, device.BottomInset * pixels, 0.0f, device.TopInset * pixels);
    Services.Scale = device.TextScale;
    if (Shell) Shell->Frame().ApplyTextScale();
}

void MenuProgram::Frames(int count) {
    for (int i = 0; i < count; ++i) Program.App.Frame();
}

void MenuProgram::BreakDisk(int afterOperations) {
    // Counting starts afresh here. With 2, operations 0 and 1 still succeed and those from 2 on
    // fail.
    Disk.Operations = 0;
    Disk.FailsAt = afterOperations;
    Disk.ForGood = true;
}

void MenuProgram::Shoot(const std::string& path) {
    std::ofstream file(path, std::ios::binary);
    file << Program.Frame().EncodePng();
    if (!file) throw std::runtime_error("cannot write " + path);
}
