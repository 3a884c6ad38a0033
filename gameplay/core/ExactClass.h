#pragma once

#include <memory>
#include <typeinfo>

namespace gameplay {

/// The object as a `T`, or null when its class is another. Commands and events are told apart this way.
template <typename T, typename Base>
const T* As(const Base& object) {
    return typeid(object) == typeid(T) ? static_cast<const T*>(&object) : nullptr;
}

template <typename T, typename Base>
const T* As(const std::shared_ptr<const Base>& object) {
    return As<T>(*object);
}

} // namespace gameplay
