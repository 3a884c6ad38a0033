#pragma once

#include <cstdint>

#include "base/Errors.h"

namespace engine {

/// What lives in the scene and can be destroyed: nodes and components. Main thread only.
class Object {
public:
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;
    virtual ~Object();

    /// Gone for everybody from this moment: every `Ref` is empty, searches skip it, it is neither called nor drawn.
    /// Its `OnDisabled` and `OnDestroyed` run at the end of the frame. Destroying twice is harmless.
    virtual void Destroy() = 0;
    bool IsDestroyed() const { return *_life != _serial; }

protected:
    Object();
    /// Empties every `Ref`.
    void MarkDestroyed();

private:
    template <typename T>
    friend class Ref;

    std::uint64_t* _life;
    std::uint64_t _serial;
};

/// Looks on at a node or component of the scene, and reads as null once that is destroyed.
template <typename T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) {
        if (!object) return;
        const Object& base = *object;
        if (base.IsDestroyed()) return;
        _object = object;
        _life = base._life;
        _serial = base._serial;
    }
    Ref(T& object) : Ref(&object) {}

    T* Get() const { return _life && *_life == _serial ? _object : nullptr; }
    operator T*() const { return Get(); }
    /// Raises when the object is gone.
    T* operator->() const { return &**this; }
    T& operator*() const {
        if (T* object = Get()) return *object;
        throw base::InvalidOperationError("The object has been destroyed.");
    }

private:
    T* _object = nullptr;
    const std::uint64_t* _life = nullptr;
    std::uint64_t _serial = 0;
};

/// Null, or already destroyed, is fine.
template <typename T>
void Destroy(T* object) {
    if (object) object->Destroy();
}
template <typename T>
void Destroy(const Ref<T>& object) {
    Destroy(object.Get());
}

} // namespace engine
