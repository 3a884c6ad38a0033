/*
 * Harms encoded club saves held in memory and checks what a repository makes of them on loading.
 * The tests damage the bytes of a sample club, swap values inside intact JSON or put broken side
 * data next to it. A refused file must stay as it was, and an accepted club must survive another
 * save and load. The random tests start their generators at 1, so a traced iteration fails again
 * in the same way.
 */
#include <limits>
#include <random>

#include "app/profile/save/JsonProfileCodec.h"
#include "app/profile/save/ProfileRepository.h"
#include "app/profile/save/SaveFile.h"
#include "tests/app/profile/PlayedMatches.h"
#include "tools/harness/MemoryFiles.h"

namespace {

using app::ProfileData;
using app::ProfileLoadStatus;
using app::ProfileRepository;

const std::string Primary = "/club/profile.save";
const std::string Backup = "/club/profile.backup";

ProfileRepository Open(MemoryFiles& files) {
    return ProfileRepository("/club", std::make_unique<app::JsonProfileCodec>(), nullptr, files);
}

/// With something of most kinds: records, bags, cards, a match being played.
ProfileData Club() {
    ProfileData club = played::BeforeTheFinal(1);
    played::Career(club, "local-01");
    played::Quick(club);
    played::Hold(club, app::BagType::Big, 1);
    club.Cards = {{"tactics", 2, 1}, {"player-3", 5, 9}};
    club.ActiveSession = played::QuickSession(club);
    club.HasCheckpoint = true;
    club.CheckpointJson = R"({"RallyId":3})";
    // The tests compare this club by == with what a load gives back, so it is put into the
    // repository's own form before it is encoded.
    ProfileRepository::Normalise(club);
    return club;
}

std::string Json(const ProfileData& club) { return app::JsonProfileCodec().Serialize(club); }

/// Cut short, overwritten in places, or something else altogether.
std::string Damaged(std::string bytes, std::mt19937& random) {
    // An index from 0 to size - 1, so cutting there drops at least one byte and may leave none.
    // `bytes` must not be empty, or the remainder divides by zero.
    const auto anywhere = [&] { return random() % bytes.size(); };
    switch (random() % 3) {
        case 0:
            bytes.resize(anywhere());
            break;
        case 1:
            // XOR with 1 to 255 flips at least one bit; a random byte written straight over the
            // old one could equal it.
            bytes[anywhere()] ^= static_cast<char>(1 + random() % 255);
            break;
        default:
            for (char& byte : bytes) byte = static_cast<char>(random());
    }
    return bytes;
}

TEST(DamagedSave, TheOtherFileIsFoundWhateverHappenedToOne) {
    const ProfileData club = Club();
    const std::string good = app::SaveFile::Encode(Json(club));
    std::mt19937 random(1);
    for (int i = 0; i < 300; ++i) {
        SCOPED_TRACE(i);
        MemoryFiles files;
        files.Contents = {{Primary, Damaged(good, random)}, {Backup, good}};
        const auto disk = files.Contents;
        ProfileRepository recovered = Open(files);
        ASSERT_EQ(recovered.Load(), ProfileLoadStatus::RecoveredBackup);
        EXPECT_TRUE(*recovered.Snapshot() == club);

        // Loading from the backup has left the damaged primary where it was, so now both files are
        // bad and no club can be found.
        files.Contents[Backup] = Damaged(good, random);
        ProfileRepository lost = Open(files);
        EXPECT_EQ(lost.Load(), ProfileLoadStatus::RecoveryRequired);
        EXPECT_EQ(files.Contents[Primary], disk.at(Primary));
    }
}

/// Replaces some value of a JSON text, mostly by one of its own kind.
std::string WithAnotherValue(const std::string& json, std::mt19937& random) {
    static const std::vector<std::string> numbers = {"-1", "0",          "1",           "2",          "3",
                                                     "7",  "2147483647", "-2147483648", "5000000000", "0.5"};
    static const std::vector<std::string> texts = {
        R"("")", R"("x")", R"("2025-03-01")", R"("local-02")", R"("local_club")", R"("tactics")", R"("\u0000")"};
    static const std::vector<std::string> others = {"true", "false", "null", "[]", "{}"};
    // In {"Count":7,"Name":"a"} a start at 3 finds the colon at 8, the digit at 9 picks `numbers`,
    // and only the text before the comma at 10 is replaced. Landing on that comma instead puts one
    // value in place of a whole key and value, which breaks the JSON.
    std::size_t from = std::string::npos;
    while (from == std::string::npos) from = json.find_first_of(":,[", random() % json.size());
    const char first = json[++from];
    // One time in twenty the kind is ignored. Digits and the minus sign sort no higher than '9',
    // while letters, brackets and braces lie above it. The quote sorts below as well, so it is
    // tested first.
    const auto& values = random() % 20 == 0 ? others : first == '"' ? texts : first <= '9' ? numbers : others;
    return json.substr(0, from) + values[random() % values.size()] + json.substr(json.find_first_of(",]}", from));
}

/// A file that is whole but holds what no club of today can be. Older content goes through the migrations first.
TEST(DamagedSave, OddValuesAreRefusedOrCanBeSavedAgain) {
    const std::string good = Json(Club());
    std::mt19937 random(1);
    int loaded = 0, refused = 0;
    for (int i = 0; i < 6000; ++i) {
        std::string json = good;
        for (std::size_t changes = random() % 3 + 1; changes > 0; --changes) json = WithAnotherValue(json, random);
        const std::string schema = "\"SchemaVersion\":3", content = "\"ContentVersion\":5";
        // The last character of the searched text is the version digit, which is overwritten in
        // place. The content version is drawn anew in each round where it is found, the schema
        // version in about a quarter of them.
        if (const std::size_t at = json.find(content); at != std::string::npos)
            json[at + content.size() - 1] = static_cast<char>('1' + random() % 5);
        if (const std::size_t at = json.find(schema); at != std::string::npos && random() % 4 == 0)
            json[at + schema.size() - 1] = static_cast<char>('1' + random() % 2);

        MemoryFiles files;
        files.Contents[Primary] = app::SaveFile::Encode(json);
        const auto disk = files.Contents;
        ProfileRepository repository = Open(files);
        const ProfileLoadStatus status = repository.Load();
        if (!repository.HasProfile()) {
            ++refused;
            ASSERT_FALSE(repository.LastError().empty()) << json;
            EXPECT_EQ(files.Contents[Primary], disk.at(Primary));
            continue;
        }
        ++loaded;
        ASSERT_TRUE(status == ProfileLoadStatus::Loaded || status == ProfileLoadStatus::Migrated) << json;
        // 2147483647 is among the swapped-in numbers. A club loaded with that revision has no
        // higher one to move to, so it is not asked to save.
        if (repository.Snapshot()->Revision == std::numeric_limits<std::int32_t>::max()) continue;
        std::string error;
        ASSERT_TRUE(repository.TryUpdate([](ProfileData&) {}, error)) << error << "\n" << json;
        ProfileRepository next = Open(files);
        ASSERT_EQ(next.Load(), ProfileLoadStatus::Loaded) << next.LastError() << "\n" << json;
        ASSERT_TRUE(*next.Snapshot() == *repository.Snapshot()) << json;
    }
    // Both outcomes must be frequent; a codec that refused or accepted nearly everything would
    // otherwise pass.
    EXPECT_GT(loaded, 500);
    EXPECT_GT(refused, 500);
}

TEST(DamagedSave, NestingWithoutEndIsNoClub) {
    constexpr std::size_t depth = 1'000'000;
    MemoryFiles files;
    files.Contents[Primary] =
        app::SaveFile::Encode("{\"Extra\":" + std::string(depth, '[') + std::string(depth, ']') + ",\"Revision\":1}");
    EXPECT_EQ(Open(files).Load(), ProfileLoadStatus::RecoveryRequired);
}

/// It has no known history then, as one from an older game.
TEST(DamagedSave, WhatIsDamagedBesideTheClubCostsNothing) {
    const ProfileData club = Club();
    for (const std::string runs : {"null", "7", "{}", "[null]", "[[]]", R"([{"Id":5}])", R"([{"Id":"","First":0}])",
                                   R"([{"Id":"a","First":99}])", R"([{"Id":"a","First":0},{"Id":"b","First":0}])"}) {
        SCOPED_TRACE(runs);
        MemoryFiles files;
        // substr(1) drops the club's opening brace, so Runs becomes the first key of the same
        // object.
        files.Contents[Primary] = app::SaveFile::Encode("{\"Runs\":" + runs + "," + Json(club).substr(1));
        // This differs from `club`, so falling back on it would show in the status and in the
        // comparison.
        files.Contents[Backup] = app::SaveFile::Encode(Json({}));
        ProfileRepository repository = Open(files);
        ASSERT_EQ(repository.Load(), ProfileLoadStatus::Loaded) << repository.LastError();
        EXPECT_TRUE(*repository.Snapshot() == club);

        const auto before = app::SaveHistory::Of(files.Contents[Primary]);
        std::string error;
        EXPECT_TRUE(repository.TryUpdate([](ProfileData&) {}, error)) << error;
        EXPECT_EQ(app::SaveHistory::Of(files.Contents[Primary]).Continues(before), true);
    }
}

/// A club of today whose save says an older version.
TEST(DamagedSave, AnOlderVersionLosesNothingThatIsStillOpen) {
    ProfileData club = Club();
    MemoryFiles files;
    club.ContentVersion = 4;
    files.Contents[Primary] = app::SaveFile::Encode(Json(club));
    ProfileRepository repository = Open(files);
    ASSERT_EQ(repository.Load(), ProfileLoadStatus::Loaded) << repository.LastError();
    club.ContentVersion = 5;
    EXPECT_TRUE(*repository.Snapshot() == club) << Json(*repository.Snapshot()) << "\n" << Json(club);
}

} // namespace
