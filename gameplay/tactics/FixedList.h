#pragma once

#include <algorithm>
#include <array>
#include <cstddef>
#include <functional>

#include "base/Errors.h"
#include "gameplay/core/Identifiers.h"

namespace gameplay {

/// A list of at most `N` items, held in place: it never allocates, and assigning `{}` empties it.
template <typename T, std::size_t N>
class FixedList {
public:
    using value_type = T;

    void push_back(const T& item) {
        if (_size == N) throw base::InvalidOperationError("The list is full");
        _items[_size++] = item;
    }
    void clear() { _size = 0; }

    /// Does nothing when the item is listed already.
    void AddOnce(const T& item) {
        if (!Contains(item)) push_back(item);
    }
    bool Contains(const T& item) const { return std::find(begin(), end(), item) != end(); }

    /// Equals keep their order.
    template <typename Less = std::less<>>
    void Sort(Less less = {}) {
        for (T* item = begin(); item != end(); ++item)
            std::rotate(std::upper_bound(begin(), item, *item, less), item, item + 1);
    }

    std::size_t size() const { return _size; }
    bool empty() const { return _size == 0; }

    T& operator[](std::size_t index) { return _items[index]; }
    const T& operator[](std::size_t index) const { return _items[index]; }
    const T& front() const { return _items[0]; }
    T& back() { return _items[_size - 1]; }
    const T& back() const { return _items[_size - 1]; }

    T* begin() { return _items.data(); }
    T* end() { return _items.data() + _size; }
    const T* begin() const { return _items.data(); }
    const T* end() const { return _items.data() + _size; }

private:
    std::array<T, N> _items{};
    std::size_t _size = 0;
};

/// A value for some of the seven athletes of a team, in the order in which they were given theirs.
template <typename T>
class AthleteMap {
public:
    struct Entry {
        AthleteId Athlete;
        T Value{};
    };

    /// Null when the athlete has no value.
    const T* Find(AthleteId athlete) const {
        const auto found = std::find_if(begin(), end(), [&](const Entry& entry) { return entry.Athlete == athlete; });
        return found == end() ? nullptr : &found->Value;
    }
    bool Contains(AthleteId athlete) const { return Find(athlete) != nullptr; }
    T ValueOr(AthleteId athlete, const T& otherwise) const {
        const T* value = Find(athlete);
        return value ? *value : otherwise;
    }

    void Set(AthleteId athlete, const T& value) {
        for (Entry& entry : _entries) {
            if (entry.Athlete != athlete) continue;
            entry.Value = value;
            return;
        }
        _entries.push_back({athlete, value});
    }
    void Remove(AthleteId athlete) {
        FixedList<Entry, 7> rest;
        for (const Entry& entry : _entries)
            if (entry.Athlete != athlete) rest.push_back(entry);
        _entries = rest;
    }
    void clear() { _entries.clear(); }

    std::size_t size() const { return _entries.size(); }
    bool empty() const { return _entries.empty(); }
    const Entry* begin() const { return _entries.begin(); }
    const Entry* end() const { return _entries.end(); }

private:
    FixedList<Entry, 7> _entries;
};

} // namespace gameplay
