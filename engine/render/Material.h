#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/render/Shader.h"
#include "engine/render/Values.h"

namespace engine {

class Texture;

/// A shader with its values. Held by renderers, caches and whoever made it; a change shows on all that use it.
/// Without a shader it draws plainly coloured, with one warning.
class Material {
public:
    std::string Name;
    /// Equal meshes with this material are drawn in one call.
    bool Instanced = false;

    explicit Material(std::shared_ptr<const engine::Shader> shader, std::string name = {});
    ~Material();
    std::shared_ptr<Material> Copy() const;

    const std::shared_ptr<const engine::Shader>& Shader() const { return _shader; }
    void SetShader(std::shared_ptr<const engine::Shader> shader);

    /// Whether the shader reads the value. Writing one that it lacks does nothing; reading it gives zero.
    bool Has(PropertyId value) const;
    template <typename T>
    void Set(PropertyId value, const T& content) {
        if (Has(value)) _values.Set(value, content);
    }
    float Float(PropertyId value) const;
    /// Colours too, as they were given.
    Vec4 Vector(PropertyId value) const;
    engine::Color ColorOf(PropertyId value) const;
    std::shared_ptr<engine::Texture> TextureOf(PropertyId value) const;

    /// The main colour, "_Color", and the main texture, "_MainTex".
    engine::Color Color() const { return ColorOf("_Color"); }
    void SetColor(const engine::Color& color) { Set("_Color", color); }
    std::shared_ptr<engine::Texture> Texture() const { return TextureOf("_MainTex"); }
    void SetTexture(const std::shared_ptr<engine::Texture>& texture) { Set("_MainTex", texture); }

    /// Parts of the program that the material turns on; one that the shader lacks is remembered and does nothing.
    bool IsOn(std::string_view name) const;
    void Switch(std::string_view name, bool on);

    /// The place in the drawing order: solid 2000, see-through 3000; below 2500 counts as solid.
    int Queue() const;
    void SetQueue(int queue) { _queue = queue; }
    /// "DepthOnly" and "ShadowCaster" can be left out.
    bool HasPass(std::string_view pass) const;
    void SetPass(std::string_view pass, bool drawn);

    const Values& Own() const { return _values; }

    /// The material as a program reads it; for the engine's own sources.
    struct Prepared {
        const engine::Shader::State* Rules = nullptr;
        std::uint32_t Variant = 0;
        /// Mixed over what lies behind, whatever its shader says.
        bool IsMixed = false;
        std::vector<Vec4> Block;
        std::vector<const engine::Texture*> Textures;
        /// Where the block lies in the picture of that number.
        std::uint64_t Picture = 0;
        std::uint32_t BlockAt = 0;
    };
    Prepared& Prepare() const;
    /// Numbers materials in the order in which they were made.
    std::uint32_t Serial() const { return _serial; }

private:
    Material(const Material&);

    std::shared_ptr<const engine::Shader> _shader;
    Values _values;
    std::vector<std::string> _switches;
    int _queue = -1;
    std::uint32_t _serial = 0;
    std::uint32_t _version = 1;
    bool _depthPass = true;
    bool _shadowPass = true;

    mutable Prepared _prepared;
    mutable std::uint64_t _preparedVersion = 0;
};

} // namespace engine
