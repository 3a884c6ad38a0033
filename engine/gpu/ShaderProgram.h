#pragma once

#include <algorithm>
#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/gpu/DrawState.h"
#include "engine/render/Shader.h"

/// For the engine's own sources: what a shader file and its program say, and the compiled variants.
namespace engine {

enum class Blending : std::uint8_t { None, Alpha, Add, Darken, Keep };

/// A file `assets/Shaders/NAME.glsl`: GLSL for both stages after lines that declare what it reads.
///
///     //@ color _Color 1 1 1 1          a value of every material, with its default; also float, vector
///     //@ texture _MainTex white        white, black, gray or flat; `cube` has no default
///     //@ switch WOOD_TEX               true or false in the program, set by a material
///     //@ variant EDGE_COVERAGE         the same, compiled apart: for what would cost every pixel
///     //@ variant WOOD _WoodGrain       on by itself where one of these values is not zero, or a texture is given
///     //@ mixed EDGE_COVERAGE           a variant that is mixed over what lies behind, and hides nothing
///     //@ global _BrimvaleFill          only in common.glsl: what all programs see of `Shader::Global`
///     //@ uncoloured 0 0 0 1            the vertex colour of meshes without any; else white
///     //@ alone                         without the text of common.glsl
///     //@ include prints                the text of `prints.glsl`, declarations too
struct ShaderProgram {
    enum class Kind : std::uint8_t { Float, Vector, Color, Texture, Cube, Switch };

    struct Property {
        PropertyId Name;
        Kind What = Kind::Float;
        /// In the block of values: the vector and its first component. For textures: the unit.
        std::uint16_t Slot = 0;
        std::uint8_t Lane = 0;
        Vec4 Default;
        std::shared_ptr<engine::Texture> Picture;

        bool IsTexture() const { return What == Kind::Texture || What == Kind::Cube; }
    };

    struct Compiled {
        /// 0 when it does not compile.
        std::uint32_t Handle = 0;
        std::uint32_t Device = 0;
        /// What it reads of each vertex: bits by `Attribute`.
        std::uint16_t Vertices = 0;
        /// The textures that it looks at: bits by their units.
        std::uint32_t Textures = 0;
        std::vector<DrawState> Drawn;

        bool HasDrawn(const DrawState& state) const {
            return std::find(Drawn.begin(), Drawn.end(), state) != Drawn.end();
        }
    };

    enum Variant : std::uint32_t {
        Skinned = 1,
        DepthOnly = 2,
        /// Shadows and reflections are looked up once for each pixel.
        HardShadows = 4,
        FirstOwn = 8
    };

    /// What is compiled apart: on when a material switches it on, or gives one of the values.
    struct Choice {
        std::string Name;
        std::vector<PropertyId> Needs;
        bool IsMixed = false;
    };

    std::string Name;
    std::string Text;
    std::vector<Property> Properties;
    std::vector<Choice> Choices;
    Vec4 Uncoloured{1.0f, 1.0f, 1.0f, 1.0f};
    int BlockSize = 1;
    bool IsAlone = false;
    /// Its text asks for the key light's shadow.
    bool ReceivesShadows = false;
    std::map<std::uint32_t, Compiled> Ready;

    const Property* Find(PropertyId name) const;
    /// The block of values that the program reads: its defaults, then what others say.
    void WriteDefaults(std::vector<Vec4>& block) const;
    void Write(const Values& values, std::vector<Vec4>& block) const;
    /// The choices that a block of values turns on, and the textures among `given`.
    std::uint32_t VariantOf(const std::vector<Vec4>& block, const Values& given) const;
    bool IsCompiled(std::uint32_t variant) const;
    /// Compiled when it was not; a problem is logged once.
    Compiled& Use(std::uint32_t variant);

    /// Null when there is no such file.
    static ShaderProgram* Load(const std::string& name);
    /// `common.glsl`, whose declarations and text precede those of all others.
    static const ShaderProgram& Common();
};

/// A file `assets/Shaders/NAME.shader`: lines of a word and what it says.
///
///     program lit
///     name Brimvale/Graybox
///     queue 2000
///     blend none                        alpha, add, darken; keep: depth alone is drawn
///     depth write                       test: seen but not written; off
///     cull back                         off: both sides
///     set _Smoothness 0.3               another default than the program's
struct Shader::State {
    std::string Name;
    ShaderProgram* Program = nullptr;
    int Queue = 2000;
    Blending Blend = Blending::None;
    bool WritesDepth = true;
    bool TestsDepth = true;
    bool CullsBack = true;
    Values Defaults;
};

} // namespace engine
