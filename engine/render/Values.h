#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/core/Color.h"
#include "engine/core/Math.h"

namespace engine {

class Texture;

/// The name of a shader value, looked up once. Where it is used every frame, keep it in a `static const`.
class PropertyId {
public:
    PropertyId(std::string_view name);
    PropertyId(const char* name) : PropertyId(std::string_view(name)) {}
    PropertyId(const std::string& name) : PropertyId(std::string_view(name)) {}

    const std::string& Name() const;
    std::int32_t Number() const { return _number; }
    friend bool operator==(PropertyId, PropertyId) = default;

private:
    std::int32_t _number;
};

/// Named values for shaders. A `Color` becomes linear on its way to the shader, a `Vec4` is taken as it is.
class Values {
public:
    using Value = std::variant<float, Vec4, Color, Matrix4, std::shared_ptr<Texture>>;

    void Set(PropertyId name, float value) { Put(name, value); }
    void Set(PropertyId name, const Vec4& value) { Put(name, value); }
    void Set(PropertyId name, const Color& value) { Put(name, value); }
    void Set(PropertyId name, const Matrix4& value) { Put(name, value); }
    void Set(PropertyId name, std::shared_ptr<Texture> value) { Put(name, std::move(value)); }
    void Remove(PropertyId name);
    void Clear();

    /// Null when the name was never set.
    const Value* Find(PropertyId name) const;
    bool IsEmpty() const { return _entries.empty(); }

    struct Entry {
        PropertyId Name;
        Value Content;
    };
    /// In order of the names' numbers.
    const std::vector<Entry>& Entries() const { return _entries; }
    /// Grows with every change.
    std::uint32_t Version() const { return _version; }

private:
    void Put(PropertyId name, Value value);

    std::vector<Entry> _entries;
    std::uint32_t _version = 0;
};

} // namespace engine
