/*
 * Gives each shader value name a small number and keeps values in a list sorted by it.
 * `PropertyId` takes the number from one table for the whole program, under a lock; `Values` then
 * finds entries by binary search without touching strings. The version number lets a reader notice
 * changes.
 */
#include "engine/render/Values.h"

#include <algorithm>
#include <deque>
#include <map>
#include <mutex>

namespace engine {

namespace {

struct NameTable {
    std::mutex Lock;
    // A deque, since `Name` returns a reference that outlives the lock, and appending does not
    // move the strings.
    std::deque<std::string> Names;
    std::map<std::string, std::int32_t, std::less<>> Numbers;
};

NameTable& Table() {
    static auto& table = *new NameTable;
    return table;
}

} // namespace

PropertyId::PropertyId(std::string_view name) {
    NameTable& table = Table();
    const std::lock_guard guard(table.Lock);
    auto found = table.Numbers.find(name);
    if (found == table.Numbers.end()) {
        // The number is the name's index in `Names`, so it must be taken before the name is
        // appended.
        found = table.Numbers.emplace(name, static_cast<std::int32_t>(table.Names.size())).first;
        table.Names.emplace_back(name);
    }
    _number = found->second;
}

const std::string& PropertyId::Name() const {
    NameTable& table = Table();
    const std::lock_guard guard(table.Lock);
    return table.Names[static_cast<std::size_t>(_number)];
}

namespace {

template <typename Entries>
auto Place(Entries& entries, PropertyId name) {
    return std::lower_bound(entries.begin(), entries.end(), name, [](const Values::Entry& entry, PropertyId wanted) {
        return entry.Name.Number() < wanted.Number();
    });
}

} // namespace

void Values::Put(PropertyId name, Value value) {
    const auto place = Place(_entries, name);
    if (place != _entries.end() && place->Name == name) {
        // An equal value leaves the version alone. Textures compare by pointer, so new pixels in
        // the same one do not count as a change.
        if (place->Content == value) return;
        place->Content = std::move(value);
    } else {
        _entries.insert(place, {name, std::move(value)});
    }
    ++_version;
}

void Values::Remove(PropertyId name) {
    const auto place = Place(_entries, name);
    if (place == _entries.end() || place->Name != name) return;
    _entries.erase(place);
    ++_version;
}

void Values::Clear() {
    _entries.clear();
    ++_version;
}

const Values::Value* Values::Find(PropertyId name) const {
    const auto place = Place(_entries, name);
    // The pointer holds only until the next change to the list.
    return place != _entries.end() && place->Name == name ? &place->Content : nullptr;
}

} // namespace engine
