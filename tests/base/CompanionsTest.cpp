/*
 * Checks that companions belong to one owner's lifetime and are told apart by type.
 */
#include "base/Companions.h"

#include <optional>

#include <gtest/gtest.h>

namespace base {
namespace {

struct Diary {
    int Pages = 0;
};

TEST(Companions, NextOwnerAtTheSamePlaceFindsNone) {
    std::optional<Companions> owner(std::in_place);
    owner->Get<Diary>().Pages = 3;
    EXPECT_EQ(owner->Get<Diary>().Pages, 3);
    EXPECT_EQ(owner->Find<int>(), nullptr) << "of another type";

    // Builds the new owner in the same storage, so a lookup by address alone would still find the
    // old pages.
    owner.emplace();
    EXPECT_EQ(owner->Find<Diary>(), nullptr);
}

} // namespace
} // namespace base
