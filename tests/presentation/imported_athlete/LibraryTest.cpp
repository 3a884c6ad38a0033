/*
 * Checks single motion records and the libraries made of them. The first tests change the marks of
 * a sound record, or read one from JSON, and ask about its validity and timing. The others use a
 * fixture that puts its own libraries in the place of the shared resources, loads them back
 * through the library's own functions and restores the real ones at the end. What a loader returns
 * therefore depends on what was put there before the call.
 */
#include <gmock/gmock.h>

#include <map>

#include "base/Errors.h"
#include "presentation/imported_athlete/ImportedAthleteLibrary.h"
#include "tools/harness/Headless.h"

namespace presentation {
namespace {

using enum ImportedMotion;
using engine::Clip;
using engine::Resources;
using Library = ImportedAthleteLibrary;

// A clip of one bone with a single key, whose time serves as the length of the clip.
std::shared_ptr<const Clip> Still(float seconds, std::string name = "Still") {
    return std::make_shared<Clip>(name, std::vector<Clip::BoneTrack>{{engine::HumanBone::Spine, {{seconds}, {{}}}}});
}

// A valid record on a clip of two seconds, with its marks in rising order: 0.2, 0.4, 0.5 and 2.0.
// The marks not set here keep their defaults, which count as valid too.
MotionRecord Sound(ImportedMotion kind) {
    MotionRecord motion;
    motion.Kind = kind;
    motion.Clip = Still(2.0f);
    motion.SegmentBegin = 0.2f;
    motion.ContactTime = 0.4f;
    motion.FollowThroughEnd = 0.5f;
    motion.SegmentEnd = 2.0f;
    return motion;
}

std::vector<MotionRecord> Sound(std::initializer_list<ImportedMotion> kinds) {
    std::vector<MotionRecord> motions;
    for (const ImportedMotion kind : kinds) motions.push_back(Sound(kind));
    return motions;
}

void Skip(MotionRecord& motion, float begin, float end) {
    motion.SkipBegin = begin;
    motion.SkipEnd = end;
}

TEST(MotionRecord, IsValidOnlyWithItsMarksInOrder) {
    using M = MotionRecord;
    // The end may pass the clip's two seconds by 0.0005 but not by 0.01. Takeoff and landing may
    // fall on the contact itself, whereas a toss must be released before it. A skip may start
    // right at the end of the follow-through, 0.5, but not at 0.45, and it goes neither with a
    // loop nor with a landing inside it.
    const std::pair<bool, void (*)(M&)> cases[] = {
        {true, [](M& m) { m.SegmentEnd = 2.0005f; }},
        {true, [](M& m) { m.TakeoffTime = m.LandingTime = m.ContactTime, m.TossReleaseTime = m.SegmentBegin; }},
        {true, [](M& m) { Skip(m, 0.5f, 0.9f); }},
        {false, [](M& m) { m.Clip = nullptr; }},
        {false, [](M& m) { m.SegmentEnd = 2.01f; }},
        {false, [](M& m) { m.SegmentBegin = -0.1f; }},
        {false, [](M& m) { m.ContactTime = 0.1f; }},
        {false, [](M& m) { m.FollowThroughEnd = 0.3f; }},
        {false, [](M& m) { m.TakeoffTime = 0.45f; }},
        {false, [](M& m) { m.LandingTime = 0.3f; }},
        {false, [](M& m) { m.LandingTime = -INFINITY; }},
        {false, [](M& m) { m.TossReleaseTime = m.ContactTime; }},
        {false, [](M& m) { m.BlendDuration = 0.0f; }},
        {false, [](M& m) { Skip(m, -1.0f, 2.0f); }},
        {false, [](M& m) { Skip(m, 0.45f, 0.9f); }},
        {false, [](M& m) { Skip(m, 0.5f, 1.95f); }},
        {false, [](M& m) { Skip(m, 0.5f, 0.9f), m.Loop = true; }},
        {false, [](M& m) { Skip(m, 0.5f, 0.9f), m.LandingTime = 0.6f; }},
    };
    for (const auto& row : cases) {
        M motion = Sound(Spike);
        row.second(motion);
        // The distance between the addresses is the row's index, which works because the loop
        // takes the rows by reference.
        EXPECT_EQ(motion.IsValid(), row.first) << "row " << &row - cases;
    }
}

TEST(MotionRecord, PlaysPastWhatIsLeftOutAndADiveByItsOwnTiming) {
    MotionRecord motion = Sound(Dive);
    motion.SegmentBegin = 0.4f;
    Skip(motion, 0.5f, 0.9f);
    // What is played is 0.4 to 0.5 and 0.9 to 2.0, so 0.1 + 1.1 = 1.2 seconds.
    EXPECT_FLOAT_EQ(motion.PlaybackDuration(), 1.2f);
    // Of 0.2 seconds elapsed, 0.1 lead up to the skip and the other 0.1 run on from 0.9, which
    // gives 1.0. Times before the start and after the end are held at 0.4 and 2.0.
    for (const auto& [elapsed, source] : {std::pair{-1.0f, 0.4f}, {0.05f, 0.45f}, {0.2f, 1.0f}, {5.0f, 2.0f}})
        EXPECT_FLOAT_EQ(motion.SourceTime(elapsed), source);

    motion.Clip = Still(10.3f, "Long dive_getup");
    // The clip alone is not enough: with the segment still starting at 0.4 the record keeps its
    // own marks. Starting at 1.6 it follows a timing of its own, and the skip from 0.5 to 0.9 no
    // longer counts.
    EXPECT_FALSE(motion.TrimmedDive());
    motion.SegmentBegin = 1.6f;
    EXPECT_FLOAT_EQ(motion.PlaybackDuration(), 2.745f);
    EXPECT_FLOAT_EQ(motion.EffectiveSkipBegin(), 3.0f);
    // At the clip's own pace 1.6 to 3.0 lasts 1.4 seconds, so 1.5 is already beyond the skip.
    EXPECT_GE(motion.SourceTime(1.5f), 6.6f);
}

TEST(MotionRecord, IsReadFromItsFile) {
    const MotionRecord motion = MotionRecord::FromJson(R"({"Kind": "WeightShiftIdle", "Loop": true, "SegmentEnd": 2,
        "StrongSupport": {"StrideMeters": 3, "TossReleaseHand": {"Y": 1.5}}, "FemaleSupport": {"HipHeight": [0, 1, 2, 0]}})");
    EXPECT_EQ(motion.Kind, WeightShiftIdle);
    // A mark that the file leaves out reads as -1.
    EXPECT_EQ(motion.LandingTime, -1.0f);
    EXPECT_EQ(motion.SupportFor(false, true).HipHeight.At(0.5f), 0.75f);
    EXPECT_EQ(motion.SupportFor(true, true).StrideMeters, 3.0f) << "she was not measured";
    EXPECT_EQ(motion.StrongSupport.TossReleaseHand.Y, 1.5f);
    // Broken syntax, an unknown kind, a number in place of a bool and a bad curve all have to end
    // in the same error type.
    for (const char* damaged :
         {"[", R"({"Kind": "Fly"})", R"({"Loop": 1})", R"({"RegularSupport": {"Run": [1, 0, 0, 0]}})"})
        EXPECT_THROW(MotionRecord::FromJson(damaged), base::FormatError) << damaged;
}

/// Libraries that a test ships in the place of the real ones, which come back after it.
struct Shipped : testing::Test {
    using Variants = std::shared_ptr<const ImportedAthleteVariants>;

    Headless Program;
    ImportedAthleteContent Content;
    // Loaded before the constructor's body replaces anything, so this is the real library that the
    // destructor puts back.
    const Library::Ptr Real = Library::Load();
    // The keys are compared by address, not by text. That is enough here, as the map is filled
    // once and then only walked through.
    std::map<const char*, Variants> RealVariants;

    Shipped() {
        Content.Name = "Test";
        Content.Model = engine::Model::Load("Athlete/Male");
        // Just enough for a valid library; without the last of them it is no longer one.
        Content.Motions = Sound({Ready, Forward, Receive, Set, Spike, Serve, Recovery});
        for (const char* name : {"ImportedAthleteVariants", "ImportedAthleteMoods", Library::GesturesAsset}) {
            RealVariants[name] = ImportedAthleteVariants::Load(name);
            // Takes the extension away, so that each test starts with none and ships those it
            // needs.
            Put(name, nullptr);
        }
    }
    ~Shipped() override {
        Put(Real);
        for (const auto& [name, variants] : RealVariants) Put(name, variants);
    }
    static void Put(Library::Ptr library) {
        // The lambda owns the library and keeps it alive for as long as it is registered.
        Resources::Add<const Library>("ImportedAthlete", [library = std::move(library)] { return library; });
    }
    static void Put(const char* name, Variants variants) {
        Resources::Add<const ImportedAthleteVariants>(name, [variants = std::move(variants)] { return variants; });
    }
    Library::Ptr Ship() const {
        Put(std::make_shared<Library>(Content));
        return Library::Load();
    }
    static void Ship(const char* name, std::vector<MotionRecord> motions) {
        Put(name, std::make_shared<ImportedAthleteVariants>(ImportedAthleteVariants{std::move(motions)}));
    }
    // The kinds that an extension has put behind the motions of Content. The library must hold at
    // least as many motions as Content does, or the subspan is out of range.
    std::vector<ImportedMotion> Added(const Library::Ptr& library) const {
        std::vector<ImportedMotion> kinds;
        for (const MotionRecord& motion : std::span(library->Motions).subspan(Content.Motions.size()))
            kinds.push_back(motion.Kind);
        return kinds;
    }
};

TEST_F(Shipped, ALibraryNeedsAHumanBodyAndTheMotionsOfAMatch) {
    EXPECT_TRUE(Library(Content).IsValid());
    // A copy, since the loaded model is shared. Hanging the left foot on part 0 takes it off its
    // leg.
    auto lame = std::make_shared<engine::Model>(*Content.Model);
    std::ranges::find(lame->Parts, "foot_L", &engine::Model::Part::Name)->Parent = 0;
    for (const Library::Piece& body : {Library::Piece(), Library::Piece(lame)}) {
        ImportedAthleteContent other = Content;
        other.Model = body;
        EXPECT_FALSE(Library(other).IsValid());
    }
    // Recovery is now missing from the base and offered by the variants. An extension must not
    // complete a library that is invalid by itself, so the very same object comes back.
    Content.Motions.pop_back();
    Ship("ImportedAthleteVariants", Sound({Recovery}));
    const auto incomplete = Ship();
    EXPECT_FALSE(incomplete->IsValid());
    EXPECT_EQ(Library::LoadWithMoods(), incomplete);
}

TEST_F(Shipped, ExtensionsAddOnlyWhatIsMissingAndSound) {
    // With a female model already there no other one is added, and the plain library can come back
    // untouched.
    Content.FemaleModel = Content.Model;
    const auto plain = Ship();
    EXPECT_EQ(Library::LoadWithGestures(), plain);

    auto variants = Sound({Spike, Pancake, DigLeft});
    // Of the three, Spike is in the base already and Pancake now has no clip, which leaves
    // DigLeft.
    variants[1].Clip = nullptr;
    Ship("ImportedAthleteVariants", variants);
    Ship("ImportedAthleteMoods", Sound({Salute, Victory}));
    EXPECT_THAT(Added(Library::LoadWithMoods()), testing::ElementsAre(DigLeft, Salute, Victory));
    // Without gestures of its own this library still takes Victory from the moods, but not Salute.
    EXPECT_THAT(Added(Library::LoadWithGestures()), testing::ElementsAre(DigLeft, Victory));
    EXPECT_EQ(Library::LoadWithMoods()->Name, "Test + variants + moods");
    EXPECT_EQ(Library::LoadWithMoods(), Library::LoadWithMoods());

    auto gestures = Sound({Excited, FlexCheer});
    // An end at 9 seconds is far outside the two-second clip. One unsound gesture is enough to
    // leave the library with its variants alone, without even the sound Excited.
    gestures[1].SegmentEnd = 9.0f;
    Ship(Library::GesturesAsset, gestures);
    EXPECT_EQ(Library::LoadWithGestures(), Library::LoadWithVariants());

    Put(nullptr);
    EXPECT_FALSE(Library::LoadWithMoods());
}

TEST_F(Shipped, AFemaleBodyThatIsShippedApartIsAddedWithHerHair) {
    EXPECT_FALSE(Ship()->HasFemaleBodies());
    const auto library = Library::LoadWithVariants();
    ASSERT_TRUE(library->HasFemaleBodies());
    ASSERT_FALSE(library->FemaleHairstyles.empty());
    for (const auto& style : library->FemaleHairstyles) EXPECT_THAT(style->Name(), testing::StartsWith("Hair_"));
}

TEST_F(Shipped, LookUpsFallBackOnWhatThereIs) {
    for (const MotionRecord& motion : Sound({DigLeft, BlockStepTwoRight, BlockStepThreeLeft}))
        Content.Motions.push_back(motion);
    const Library library(Content);
    // Content has no Tip, so Find answers with Ready.
    EXPECT_EQ(library.Find(Tip)->Kind, Ready);
    EXPECT_EQ(library.DigFor(-0.45f), Dig);
    EXPECT_EQ(library.DigFor(-0.46f), DigLeft);
    // There is no DigRight in this library, so a ball far to the right gets the plain Dig.
    EXPECT_EQ(library.DigFor(1.0f), Dig);
    EXPECT_EQ(library.BlockStepFor(1.2f, true), BlockStepTwoRight);
    EXPECT_EQ(library.BlockStepFor(2.5f, false), BlockStepThreeLeft);
    EXPECT_EQ(library.BlockStepFor(2.6f, false), std::nullopt);
}

} // namespace
} // namespace presentation
