/*
 * Reads and extends the list of runs that travels inside a save's JSON, and uses it to tell
 * whether one save continues another. A history from Of has at least one run, and Continues relies
 * on that when it takes the earlier side's last one. HasAllOf compares the contents of two
 * profiles instead.
 */
#include "app/profile/save/SaveHistory.h"

#include <algorithm>
#include <iterator>

#include "app/economy/CardCatalog.h"
#include "app/economy/StoreService.h"
#include "app/profile/ProfileData.h"
#include "app/profile/save/SaveFile.h"
#include "base/Digest.h"
#include "base/Lists.h"
#include "base/RecordJson.h"

namespace app {

SaveHistory SaveHistory::Of(std::string_view file) {
    const std::string json = SaveFile::Decode(file);
    SaveHistory history;
    try {
        history = base::FromJson<SaveHistory>(json);
    } catch (const base::FormatError&) {
        // Damaged runs must not cost the whole save, so a second try leaves them out; its own
        // error goes to the caller.
        history = base::FromJson<SaveHistory>(Without(json));
    }
    if (!history.IsSound()) history.Runs.clear();
    // An older game has written it. Only this very save can have been continued.
    if (history.Runs.empty()) history.Runs.push_back({base::Sha256(file), history.Revision});
    return history;
}

void SaveHistory::Add(const std::string& run, std::int32_t revision) {
    Revision = revision;
    if (!Runs.empty() && Runs.back().Id == run) return;
    if (Runs.size() == MostRuns) Runs.erase(Runs.begin());
    Runs.push_back({run, revision});
}

std::string SaveHistory::With(std::string json) const {
    // Position 1 is just behind the opening brace, and the comma needs a member to follow, so the
    // text must be an object that is not empty.
    return json.insert(1, "\"Runs\":" + base::record_json::Write(Runs).dump() + ",");
}

std::string SaveHistory::Without(std::string_view json) {
    auto all = base::record_json::Parse(json);
    if (all.is_object()) all.erase("Runs");
    return all.dump();
}

bool SaveHistory::IsSound() const {
    const auto isOutOfOrder = [](const Run& one, const Run& next) { return one.First >= next.First; };
    return std::ranges::none_of(Runs, &std::string::empty, &Run::Id) &&
           std::ranges::adjacent_find(Runs, isOutOfOrder) == Runs.end() &&
           (Runs.empty() || Runs.back().First <= Revision);
}

std::optional<bool> SaveHistory::Continues(const SaveHistory& earlier) const {
    if (Revision <= earlier.Revision) return false;
    // Finds the run that was writing at the earlier revision. With runs from 1, 5 and 9, revision
    // 6 gives the one from 5, which must be the earlier save's last run.
    const auto next = std::ranges::upper_bound(Runs, earlier.Revision, {}, &Run::First);
    // Each run still listed began after that revision, so the answer is unknown.
    if (next == Runs.begin()) return {};
    return std::prev(next)->Id == earlier.Runs.back().Id;
}

bool HasAllOf(const ProfileData& later, const ProfileData& earlier) {
    const auto has = [](const auto& all, const auto& some) {
        return std::ranges::all_of(some, [&](const auto& one) { return base::Contains(all, one); });
    };
    // These only grow, and may forget their beginning.
    const std::vector<std::string>& matches = earlier.ProcessedSessionIds;
    return (matches.empty() || base::Contains(later.ProcessedSessionIds, matches.back())) &&
           StoreService::PurchasesOnlyIn(earlier, later).empty() && has(later.OwnedKitIds, earlier.OwnedKitIds) &&
           has(later.OwnedShoeIds, earlier.OwnedShoeIds) && has(later.OwnedLookIds, earlier.OwnedLookIds) &&
           std::ranges::all_of(earlier.Cards, [&](const CardStackData& card) {
               return CardCatalog::Level(later, card.CardId) >= card.Level;
           });
}

} // namespace app
