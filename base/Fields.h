#pragma once

#include <type_traits>

/// Stored records name their fields once, in the order in which they are written:
///
///     struct RandomCheckpoint {
///         std::uint64_t Seed = 0;
///         std::int64_t DrawCount = 0;
///         BRIMVALE_FIELDS(RandomCheckpoint, Seed, DrawCount)
///     };
///
/// JSON (base/RecordJson.h), comparison and tests all walk that list. A record in which every field counts for
/// equality adds `bool operator==(const RandomCheckpoint&) const = default;`.
#define BRIMVALE_FIELDS(Type, ...)                                    \
    template <typename Visit>                                         \
    static constexpr void ForEachField(Visit&& visit) {               \
        using Self = Type;                                            \
        __VA_OPT__(BRIMVALE_EXPAND(BRIMVALE_EACH_FIELD(__VA_ARGS__))) \
    }

#define BRIMVALE_EACH_FIELD(name, ...) \
    visit(#name, &Self::name);         \
    __VA_OPT__(BRIMVALE_EACH_FIELD_AGAIN BRIMVALE_PARENS(__VA_ARGS__))
#define BRIMVALE_EACH_FIELD_AGAIN() BRIMVALE_EACH_FIELD
#define BRIMVALE_PARENS ()

// The preprocessor does not recurse; each level scans four times more, enough for 256 fields.
#define BRIMVALE_EXPAND(...) BRIMVALE_EXPAND4(BRIMVALE_EXPAND4(BRIMVALE_EXPAND4(BRIMVALE_EXPAND4(__VA_ARGS__))))
#define BRIMVALE_EXPAND4(...) BRIMVALE_EXPAND3(BRIMVALE_EXPAND3(BRIMVALE_EXPAND3(BRIMVALE_EXPAND3(__VA_ARGS__))))
#define BRIMVALE_EXPAND3(...) BRIMVALE_EXPAND2(BRIMVALE_EXPAND2(BRIMVALE_EXPAND2(BRIMVALE_EXPAND2(__VA_ARGS__))))
#define BRIMVALE_EXPAND2(...) BRIMVALE_EXPAND1(BRIMVALE_EXPAND1(BRIMVALE_EXPAND1(BRIMVALE_EXPAND1(__VA_ARGS__))))
#define BRIMVALE_EXPAND1(...) __VA_ARGS__

namespace base {

template <typename T>
concept Record = std::is_class_v<T> && requires {
    T::ForEachField([](const char*, auto) {});
};

} // namespace base
