#pragma once

#include <map>
#include <memory>
#include <typeindex>
#include <utility>

namespace base {

/// What others keep about an object, one thing of each type. It ends with the object, so that nobody who comes later at
/// the same address finds it.
class Companions {
public:
    template <typename T>
    T* Find() const {
        const auto found = _all.find(typeid(T));
        return found != _all.end() ? static_cast<T*>(found->second.get()) : nullptr;
    }

    /// Made on first use.
    template <typename T>
    T& Get() {
        T* known = Find<T>();
        return known ? *known : Keep(std::make_unique<T>());
    }

    /// In place of the one that was there.
    template <typename T>
    T& Keep(std::unique_ptr<T> companion) {
        T& kept = *companion;
        _all[typeid(T)] = std::move(companion);
        return kept;
    }

    template <typename T>
    void End() {
        _all.erase(typeid(T));
    }

private:
    std::map<std::type_index, std::shared_ptr<void>> _all;
};

} // namespace base
