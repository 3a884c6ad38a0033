#include <gtest/gtest.h>

#include <cstdlib>

#include "base/Files.h"
#include "presentation/imported_athlete/ImportedAthleteLibrary.h"

namespace presentation {
namespace {

using Library = ImportedAthleteLibrary;

/// The machine's files, but for those with this in their path.
struct FilesWithout final : base::Files {
    std::string Lost;

    bool Exists(const std::string& path) override { return path.find(Lost) == path.npos && Machine().Exists(path); }
    std::uint64_t Size(const std::string& path) override { return Machine().Size(path); }
    std::string Read(const std::string& path) override { return Machine().Read(path); }
    std::vector<std::string> List(const std::string& directory) override { return Machine().List(directory); }
    void Write(const std::string&, std::string_view) override {}
    void Move(const std::string&, const std::string&) override {}
    void Delete(const std::string&) override {}
    void CreateDirectory(const std::string&) override {}
};

/// Ends the process with the number of motions, or with 0 when a library is not valid.
[[noreturn]] void CountMotionsWithout(const std::string& lost) {
    FilesWithout files;
    files.Lost = lost;
    const base::Files::StandIn standIn(files);
    const bool valid = Library::LoadWithGestures()->IsValid() && Library::LoadWithMoods()->IsValid();
    std::_Exit(valid ? static_cast<int>(Library::LoadWithMoods()->Motions.size()) : 0);
}

TEST(AthleteFiles, TheLibraryIsValidWithoutAnyOptionalOne) {
    // What was loaded once stays, so each case gets a process of its own.
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    constexpr int All = ImportedMotionCount;
    const std::pair<const char*, int> cases[] = {
        {"nothing is lost", All},
        {"ImportedAthleteVariants.json", All - 16},
        {"ImportedAthleteMoods.json", All - 35},
        {"ImportedAthleteGestures.json", All},
        {"Strong.glb", All},
        {"FemaleSportsAthlete.glb", All},
        {"/Hair_", All},
        {"/Face_", All},
        {"Motions/Pancake.glb", All - 1},
        {"Motions/Victory.json", All - 1},
        {"Motions/Spike.glb", 0},
        {"Athlete/Male.glb", 0},
    };
    for (const auto& [lost, motions] : cases)
        EXPECT_EXIT(CountMotionsWithout(lost), testing::ExitedWithCode(motions), "") << lost;
}

} // namespace
} // namespace presentation
