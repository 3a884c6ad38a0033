#include "app/profile/save/SaveHistory.h"

#include <algorithm>
#include <iterator>

#include "app/economy/CardCatalog.h"
#include "app/profile/ProfileData.h"
#include "app/profile/save/SaveFile.h"
#include "base/Digest.h"
#include "base/Lists.h"
#include "base/RecordJson.h"

namespace app {

SaveHistory SaveHistory::Of(std::string_view file) {
    auto history = base::FromJson<SaveHistory>(SaveFile::Decode(file));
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
    return json.insert(1, "\"Runs\":" + base::record_json::Write(Runs).dump() + ",");
}

const SaveHistory::Run* SaveHistory::WriterOf(std::int32_t revision) const {
    const auto next = std::ranges::upper_bound(Runs, revision, {}, &Run::First);
    return next == Runs.begin() ? nullptr : &*std::prev(next);
}

std::optional<bool> SaveHistory::Continues(const SaveHistory& earlier) const {
    if (Revision <= earlier.Revision) return false;
    const Run* const writer = WriterOf(earlier.Revision);
    if (!writer) return {};
    return writer->Id == earlier.Runs.back().Id;
}

bool HasAllOf(const ProfileData& later, const ProfileData& earlier) {
    const auto has = [](const auto& all, const auto& some) {
        return std::ranges::all_of(some, [&](const auto& one) { return base::Contains(all, one); });
    };
    // These only grow, and may forget their beginning.
    const auto hasLast = [](const auto& all, const auto& some) {
        return some.empty() || base::Contains(all, some.back());
    };
    return hasLast(later.ProcessedSessionIds, earlier.ProcessedSessionIds) &&
           hasLast(later.GemLedger, earlier.GemLedger) && has(later.OwnedKitIds, earlier.OwnedKitIds) &&
           has(later.OwnedShoeIds, earlier.OwnedShoeIds) && has(later.OwnedLookIds, earlier.OwnedLookIds) &&
           std::ranges::all_of(earlier.Cards, [&](const CardStackData& card) {
               return CardCatalog::Level(later, card.CardId) >= card.Level;
           });
}

} // namespace app
