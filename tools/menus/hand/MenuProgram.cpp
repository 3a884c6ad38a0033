#include "tools/menus/hand/MenuProgram.h"

#include <fstream>

#include "app/profile/FirstRun.h"
#include "app/profile/save/JsonProfileCodec.h"
#include "app/profile/save/SaveFile.h"
#include "engine/scene/Scene.h"

using presentation::ApplicationShell;

namespace {

constexpr const char* SaveName = "Profile/profile.save";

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

MenuProgram::MenuProgram(const Change& change, const MenuOptions& options)
    : Program(options.Device.Width * options.PixelsPerPoint, options.Device.Height * options.PixelsPerPoint),
      Shell(&Begin(change, options)),
      Hand(Shell->Frame().Panel()) {
    Frames(2);
}

MenuProgram::~MenuProgram() { engine::Scene::Clear(); }

ApplicationShell& MenuProgram::Begin(const Change& change, const MenuOptions& options) {
    Program.Eye->Owner().Destroy();
    const auto pixels = static_cast<float>(options.PixelsPerPoint);
    engine::Screen::SetInsets(0.0f, options.Device.BottomInset * pixels, 0.0f, options.Device.TopInset * pixels);
    const auto open = [this] {
        return std::make_unique<app::ProfileRepository>("Profile", std::make_unique<app::JsonProfileCodec>(),
                                                        std::make_unique<app::AtomicProfileWriter>(Disk), Disk);
    };
    const auto first = open();
    first->Load();
    std::string error;
    const auto prepare = [&](app::ProfileData& club) {
        Establish(club);
        if (change) change(club);
    };
    if (!first->TryUpdate(prepare, error)) throw std::runtime_error("No such club can be: " + error);

    auto& shell = engine::Node::Create("Brimvale").Add<ApplicationShell>(options.Backdrop);
    shell.Initialize(open());
    return shell;
}

app::ProfileData MenuProgram::Saved() {
    return *app::JsonProfileCodec().Deserialize(app::SaveFile::Decode(Disk.Contents.at(SaveName)));
}

void MenuProgram::Alter(const Change& change) {
    if (!Shell->Save(change)) throw std::runtime_error("No such club can be: " + Session().Error());
    Frames(2);
}

void MenuProgram::Frames(int count) {
    for (int i = 0; i < count; ++i) Program.App.Frame();
}

void MenuProgram::BreakDisk() {
    Disk.Operations = 0;
    Disk.FailsAt = 0;
    Disk.ForGood = true;
}

void MenuProgram::Shoot(const std::string& path) {
    std::ofstream file(path, std::ios::binary);
    file << Program.Frame().EncodePng();
    if (!file) throw std::runtime_error("cannot write " + path);
}
