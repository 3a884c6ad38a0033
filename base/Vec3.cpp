/*
 * Scales a vector to unit length and writes it as text.
 */
#include "base/Vec3.h"

#include <cstdio>

namespace base {

Vec3 Vec3::Normalized() const {
    const float length = Length();
    return length > 1e-6f ? *this / length : Zero;
}

std::string Vec3::ToString() const {
    // Three of the largest floats, 43 characters each, still fit.
    char text[160];
    std::snprintf(text, sizeof text, "(%.2f, %.2f, %.2f)", static_cast<double>(X), static_cast<double>(Y),
                  static_cast<double>(Z));
    return text;
}

} // namespace base
