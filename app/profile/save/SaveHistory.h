#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/Fields.h"

namespace app {

struct ProfileData;

/// Which runs of the game have written a club, on whatever device. It lies in the save beside the club, and tells of
/// two saves whether one goes on where the other ended.
struct SaveHistory {
    /// From one start of the game until it ends.
    struct Run {
        std::string Id;
        /// The first revision that it wrote.
        std::int32_t First = 0;

        BRIMVALE_FIELDS(Run, Id, First)
    };
    static constexpr std::size_t MostRuns = 64;

    std::int32_t Revision = 0;
    /// The latest ones, by revision.
    std::vector<Run> Runs;

    BRIMVALE_FIELDS(SaveHistory, Revision, Runs)

    /// Raises `base::FormatError` for a damaged save. One whose runs alone are damaged has none.
    static SaveHistory Of(std::string_view file);

    /// That run writes that revision.
    void Add(const std::string& run, std::int32_t revision);
    /// The club's JSON text with the runs in it.
    std::string With(std::string json) const;
    static std::string Without(std::string_view json);

    /// Whether this save came of that one. Nothing when that is too long ago to tell.
    std::optional<bool> Continues(const SaveHistory& earlier) const;

private:
    bool IsSound() const;
};

/// Whether the one has every match, purchase, card, look and piece of clothing that the other has.
bool HasAllOf(const ProfileData& later, const ProfileData& earlier);

} // namespace app
