/*
 * Checks the JSON form of declared records by writing and reading back one nested sample, then by
 * giving the reader texts it must complete from defaults or refuse. Both records compare member by
 * member, so one equality covers each field.
 */
#include "base/RecordJson.h"

#include <gtest/gtest.h>

namespace {

enum class Colour { Red = 1, Blue = 2 };

struct Inner {
    float Weight = 0.5f;
    BRIMVALE_FIELDS(Inner, Weight)
    bool operator==(const Inner&) const = default;
};

struct Outer {
    std::uint64_t Seed = 0;
    std::int32_t Count = 7;
    Colour Paint = Colour::Red;
    std::string Name;
    std::vector<Inner> Parts;
    std::array<bool, 2> Flags{};
    BRIMVALE_FIELDS(Outer, Seed, Count, Paint, Name, Parts, Flags)
    bool operator==(const Outer&) const = default;
};

TEST(RecordJson, KeepsEveryBitAndTheDeclaredOrder) {
    // Values that a detour through double or rounded decimals would lose: the seed is 2^64 - 15,
    // far above the 2^53 up to which a double holds every integer, and 1e-42f is subnormal.
    const Outer record{0xFFFFFFFFFFFFFFF1u, -3, Colour::Blue, "a \"b\"", {{0.1f}, {1.0f / 3.0f}, {1e-42f}},
                       {true, false}};
    const std::string text = base::ToJson(record);
    EXPECT_TRUE(text.starts_with(R"({"Seed":18446744073709551601,"Count":-3,"Paint":2,)")) << text;
    EXPECT_NE(text.find(R"({"Weight":0.1})"), std::string::npos) << text;
    EXPECT_EQ(base::FromJson<Outer>(text), record);
}

TEST(RecordJson, MissingKeysKeepDefaults) { EXPECT_EQ(base::FromJson<Outer>(R"({"Unknown":1})"), Outer{}); }

TEST(RecordJson, RefusesWhatDoesNotFit) {
    for (const char* text : {R"({"Count":5000000000})", R"({"Count":1.5})", R"({"Count":null})", R"({"Flags":[true]})",
                             R"({"Seed":-1})", R"({"Parts":{}})", R"({"Name":1})", "{", "[]"})
        EXPECT_THROW(base::FromJson<Outer>(text), base::FormatError) << text;
    // What follows the nested value has the library copy it.
    const std::string deep = std::string(100'000, '[') + std::string(100'000, ']');
    EXPECT_THROW(base::FromJson<Outer>("{\"X\":" + deep + R"(,"Count":1,"Seed":2,"Name":"a"})"), base::FormatError);
    // Brackets inside a string are no nesting. The escaped quote counts as one character and the
    // brackets as the other 36.
    EXPECT_EQ(base::FromJson<Outer>(R"({"Name":"\"[[[[[[[[[[[[[[[[[[[[[[[[[[[[[[[[[[[["})").Name.size(), 37u);
}

} // namespace
