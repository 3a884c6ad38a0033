#include <gtest/gtest.h>

#include <filesystem>
#include <thread>

#include "base/Files.h"
#include "engine/platform/Resources.h"
#include "engine/render/Shader.h"
#include "engine/render/Texture.h"
#include "tools/harness/Headless.h"

using namespace engine;

namespace {

/// Counts how often the program looks for a file.
class CountingFiles : public base::Files {
public:
    int Looks = 0;

    // The comma counts first and then returns the real answer. Other calls are passed on
    // uncounted.
    bool Exists(const std::string& path) override { return ++Looks, _real.Exists(path); }
    std::uint64_t Size(const std::string& path) override { return _real.Size(path); }
    std::string Read(const std::string& path) override { return _real.Read(path); }
    void Write(const std::string& path, std::string_view bytes) override { _real.Write(path, bytes); }
    void Move(const std::string& from, const std::string& to) override { _real.Move(from, to); }
    void Delete(const std::string& path) override { _real.Delete(path); }
    void CreateDirectory(const std::string& path) override { _real.CreateDirectory(path); }
    std::vector<std::string> List(const std::string& directory) override { return _real.List(directory); }

private:
    base::Files& _real = base::Files::Machine();
};

} // namespace

TEST(Resources, AtOnceAndInTheBackgroundGiveOneObject) {
    Headless program;
    const std::string folder = "build/test-data/resources";
    base::Files::Current().CreateDirectory(folder);
    base::Files::Current().Write(folder + "/Flag_Normal.png", Picture(4, 2, {1, 2, 3, 255}).EncodePng());
    base::Files::Current().Write(folder + "/broken.png", "not a picture");
    Resources::SetFolder(folder);

    const auto request = Resources::LoadInBackground<Texture>("Flag_Normal");
    const auto broken = Resources::LoadInBackground("broken"), missing = Resources::LoadInBackground("missing");
    EXPECT_FALSE(request->IsDone());
    // Frames must run for the requests to finish. The limit of 500 rounds, at least a second of
    // waiting, keeps a stuck request from hanging the test.
    for (int i = 0; i < 500 && !(request->IsDone() && broken->IsDone() && missing->IsDone()); ++i) {
        program.App.Frame();
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
    const auto flag = Resources::Load<Texture>("Flag_Normal");
    ASSERT_NE(flag, nullptr);
    EXPECT_EQ(flag->Width(), 4);
    // The ending _Normal marks the picture as data, not as colours, without any option being
    // given.
    EXPECT_EQ(flag->Options().Content, TextureContent::Data);
    EXPECT_EQ(request->As<Texture>(), flag);
    // A failed request still finishes, so whoever waits for it goes on and finds no asset.
    EXPECT_TRUE(broken->IsDone() && !broken->HasAsset());
    EXPECT_TRUE(missing->IsDone() && !missing->HasAsset());
    Resources::SetFolder("assets");
    EXPECT_EQ(Resources::Load<const Shader>("Lit"), Shader::Find("Lit"));
}

TEST(Resources, LieWhereTheProgramIsNotTheUser) {
    const auto before = std::filesystem::current_path();
    // Away from the project, a path relative to the working directory would find nothing.
    std::filesystem::current_path("/");
    EXPECT_TRUE(std::filesystem::exists(Resources::FindFolder() + "/Shaders/lit.glsl"));
    std::filesystem::current_path(before);
}

TEST(Resources, AMissIsRememberedAndAMakerRunsOnce) {
    CountingFiles files;
    // Declared after the files it puts in place, so it is taken away before they are destroyed.
    const base::Files::StandIn standIn(files);
    EXPECT_EQ(Resources::Load<Texture>("nowhere/nothing"), nullptr);
    // How many places a first search tries is left open; what counts is that the second adds none.
    const int looks = files.Looks;
    EXPECT_EQ(Resources::Load<Texture>("nowhere/nothing"), nullptr);
    EXPECT_EQ(files.Looks, looks);

    int made = 0;
    // Adding only stores the maker. The first load runs it, and later loads share its result.
    Resources::Add<const std::string>("made", [&] { return ++made, std::make_shared<const std::string>("here"); });
    EXPECT_EQ(*Resources::Load<const std::string>("made"), "here");
    EXPECT_EQ(Resources::Load<const std::string>("made"), Resources::Load<const std::string>("made"));
    EXPECT_EQ(made, 1);
}
