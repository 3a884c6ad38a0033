/*
 * Reads a list of keys and clip names, starts loading each clip in the background, and lets
 * callers look a clip up by key, so a lookup that gives null while a file is still being read can
 * succeed later.
 */
#include "presentation/athletes/courtside/CourtsideClips.h"

#include "base/RecordJson.h"
#include "engine/core/Log.h"

namespace presentation {

namespace {

struct ListedSignal {
    std::string Key, Clip;
    BRIMVALE_FIELDS(ListedSignal, Key, Clip)
};

struct SignalList {
    std::vector<ListedSignal> Entries;
    BRIMVALE_FIELDS(SignalList, Entries)
};

} // namespace

std::shared_ptr<const CourtsideClips> CourtsideClips::Load() {
    const auto text = engine::Resources::ReadFile(std::string(Asset) + ".json");
    if (!text) return nullptr;
    auto clips = std::make_shared<CourtsideClips>();
    engine::Guarded(Asset, [&] {
        for (const ListedSignal& signal : base::FromJson<SignalList>(*text).Entries)
            clips->Entries.push_back(
                {signal.Key, engine::Resources::LoadInBackground<const engine::Clip>(signal.Clip)});
    });
    return clips;
}

std::shared_ptr<const engine::Clip> CourtsideClips::Find(std::string_view key) const {
    // An entry whose clip is not there does not end the search, so a later one with the same key
    // can still answer.
    for (const Entry& entry : Entries)
        if (entry.Key == key)
            if (auto clip = entry.Clip->As<const engine::Clip>()) return clip;
    return nullptr;
}

std::shared_ptr<const engine::Clip> CourtsideClips::Find(std::string_view key, bool left) const {
    const std::string name(key);
    // For "Point", the left tries Point_L, then Point; the right tries Point_R, Point_t02, then
    // Point.
    auto clip = Find(name + (left ? "_L" : "_R"));
    if (!clip && !left) clip = Find(name + "_t02");
    return clip ? clip : Find(name);
}

} // namespace presentation
