/*
 * Compares two vectors by the distance between them and prints both when they differ too much.
 */
#pragma once

#include <gtest/gtest.h>

#include "base/Vec3.h"

inline void ExpectNear(base::Vec3 actual, base::Vec3 expected, float tolerance = 1e-4f) {
    /* The bound is strict, so a tolerance of zero fails even for equal vectors. */
    EXPECT_LT(base::Vec3::Distance(actual, expected), tolerance)
        << actual.ToString() << " is not " << expected.ToString();
}
