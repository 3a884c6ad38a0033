/*
 * Holds a shader with a material's own values and switches, and turns them into the block, variant
 * and texture list that a program reads. Setters only store and count up a version; `Prepare` does
 * the work when the version has moved, and otherwise returns its last result. Single values are
 * looked up in the material first, then in the shader's defaults, then in the program's.
 */
#include "engine/render/Material.h"

#include <algorithm>

#include "base/Errors.h"
#include "engine/core/Log.h"
#include "engine/gpu/ShaderProgram.h"
#include "engine/render/Texture.h"

namespace engine {

namespace {

std::uint32_t NextMaterialSerial() {
    static std::uint32_t last = 0;
    return ++last;
}

} // namespace

Material::Material(std::shared_ptr<const engine::Shader> shader, std::string name)
    : Name(std::move(name)), _shader(std::move(shader)), _serial(NextMaterialSerial()) {}

// The prepared state is left out on purpose: the copy has its own serial, starts with
// `_preparedVersion` 0 and so prepares itself on first use.
Material::Material(const Material& other)
    : Name(other.Name),
      Instanced(other.Instanced),
      _shader(other._shader),
      _values(other._values),
      _switches(other._switches),
      _queue(other._queue),
      _serial(NextMaterialSerial()),
      _depthPass(other._depthPass),
      _shadowPass(other._shadowPass) {}

Material::~Material() = default;

std::shared_ptr<Material> Material::Copy() const { return std::shared_ptr<Material>(new Material(*this)); }

void Material::SetShader(std::shared_ptr<const engine::Shader> shader) {
    // Values and switches set under the old shader stay; the new version makes `Prepare` read them
    // against the new program.
    _shader = std::move(shader);
    ++_version;
}

// Without a shader each value is accepted, as there is nothing to check it against.
bool Material::Has(PropertyId value) const { return !_shader || _shader->Has(value); }

namespace {

Vec4 Numbers(const Values::Value& value) {
    if (const float* number = std::get_if<float>(&value)) return {*number, 0.0f, 0.0f, 0.0f};
    if (const Vec4* numbers = std::get_if<Vec4>(&value)) return *numbers;
    if (const Color* color = std::get_if<Color>(&value)) return color->Numbers();
    return {};
}

} // namespace

Vec4 Material::Vector(PropertyId value) const {
    if (const auto* own = _values.Find(value)) return Numbers(*own);
    if (!_shader) return {};
    if (const auto* usual = _shader->_state->Defaults.Find(value)) return Numbers(*usual);
    const auto* property = _shader->_state->Program->Find(value);
    return property ? property->Default : Vec4{};
}

float Material::Float(PropertyId value) const { return Vector(value).X; }

Color Material::ColorOf(PropertyId value) const {
    const Vec4 v = Vector(value);
    return {v.X, v.Y, v.Z, v.W};
}

std::shared_ptr<Texture> Material::TextureOf(PropertyId value) const {
    // Looks at the material's own values alone; a program's default picture is filled in by
    // `Prepare`, not here.
    const auto* own = _values.Find(value);
    const auto* texture = own ? std::get_if<std::shared_ptr<engine::Texture>>(own) : nullptr;
    return texture ? *texture : nullptr;
}

bool Material::IsOn(std::string_view name) const {
    return std::find(_switches.begin(), _switches.end(), name) != _switches.end();
}

void Material::Switch(std::string_view name, bool on) {
    // Leaving early keeps `_switches` free of duplicates and spares a needless new version.
    if (on == IsOn(name)) return;
    if (on)
        _switches.emplace_back(name);
    else
        std::erase(_switches, name);
    ++_version;
}

// A negative `_queue` means that none was set, so the shader's counts, or 2000 without a shader.
int Material::Queue() const { return _queue >= 0 ? _queue : _shader ? _shader->Queue() : 2000; }

bool Material::HasPass(std::string_view pass) const {
    return pass == "DepthOnly" ? _depthPass : pass == "ShadowCaster" ? _shadowPass : true;
}

void Material::SetPass(std::string_view pass, bool drawn) {
    if (pass == "DepthOnly") _depthPass = drawn;
    if (pass == "ShadowCaster") _shadowPass = drawn;
}

Material::Prepared& Material::Prepare() const {
    // Both counters in one key: `_version` 1 and a values version of 5 give 4294967301. As
    // `_version` starts at 1, the first key differs from the initial 0.
    const std::uint64_t version = std::uint64_t{_version} << 32 | _values.Version();
    if (version == _preparedVersion) return _prepared;
    _preparedVersion = version;

    const engine::Shader* shader = _shader.get();
    if (!shader) {
        static const std::shared_ptr<const engine::Shader> plain = engine::Shader::Find("Plain");
        static bool warned = false;
        // The flag is shared by all materials, so only the first one without a shader is named.
        if (!std::exchange(warned, true)) Log::Warning("Material without a shader: " + Name);
        if (!plain) throw base::InvalidOperationError("The shaders are missing");
        shader = plain.get();
    }
    const engine::Shader::State& rules = *shader->_state;
    const ShaderProgram& program = *rules.Program;
    // The lists keep their memory: some materials change in every frame.
    _prepared.Rules = &rules;
    _prepared.Textures.clear();
    _prepared.Picture = 0;
    // From the general to the particular, the same precedence as in `Vector`; switches come last,
    // each as the number 1 under its own name.
    program.WriteDefaults(_prepared.Block);
    program.Write(rules.Defaults, _prepared.Block);
    program.Write(_values, _prepared.Block);
    Values switches;
    for (const std::string& name : _switches) switches.Set(name, 1.0f);
    program.Write(switches, _prepared.Block);
    _prepared.Variant = program.VariantOf(_prepared.Block, _values);
    _prepared.IsMixed = false;
    for (std::size_t i = 0; i < program.Choices.size(); ++i) {
        if (!IsOn(program.Choices[i].Name)) continue;
        // A choice's position decides its bit: the choices at 0 and 2 add `FirstOwn` and `FirstOwn
        // << 2`.
        _prepared.Variant |= ShaderProgram::FirstOwn << i;
        _prepared.IsMixed |= program.Choices[i].IsMixed;
    }
    for (const auto& property : program.Properties) {
        if (!property.IsTexture()) continue;
        // The list keeps bare pointers. An own texture stays alive through `_values`, not through
        // this local.
        const auto own = TextureOf(property.Name);
        _prepared.Textures.push_back(own ? own.get() : property.Picture.get());
    }
    return _prepared;
}

} // namespace engine
