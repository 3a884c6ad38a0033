#pragma once

#include <cstdint>

namespace gameplay {

/// How a team stands to receive a serve; `Legacy` is the plain formation.
enum class ReceivePattern : std::int32_t { Legacy = 0, Option1 = 1, Option2 = 2 };

} // namespace gameplay
