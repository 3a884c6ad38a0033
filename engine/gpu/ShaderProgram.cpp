/*
 * Turns shader files with `//@` lines into GL programs, one for each set of variant bits. Loading
 * splices in the included files and gives every declared value a place in a block of vectors, or a
 * texture unit; the generated GLSL head and the functions that write values both rely on those
 * places. A block is filled with defaults, then with given values, and from it come the bits that
 * decide which variant to compile. Loaded programs stay in one map, and compiled ones count only
 * while the device serial is unchanged.
 */
#include "engine/gpu/ShaderProgram.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <optional>
#include <sstream>

#include "engine/core/Log.h"
#include "engine/gpu/Device.h"
#include "engine/platform/Resources.h"
#include "engine/render/Shader.h"
#include "engine/render/Texture.h"

namespace engine {

namespace {

// The first units hold what every program can look at.
constexpr std::uint16_t FirstTextureUnit = 2;

// Any other word, and also none, gives white.
std::shared_ptr<Texture> BuiltIn(const std::string& name) {
    if (name == "black") return Texture::Black();
    if (name == "gray") return Texture::Gray();
    if (name == "flat") return Texture::Flat();
    return Texture::White();
}

// Hands out places in the order of the lines, so moving a declaration moves its value in the
// block. With float a, color b, float c: a gets vector 0 lane 0, b the whole of vector 1, and c
// vector 0 lane 1.
void ReadDeclarations(ShaderProgram& program) {
    std::uint16_t vectors = 0, floats = 0, units = FirstTextureUnit;
    const auto place = [&](ShaderProgram::Property& property, bool isWhole) {
        if (isWhole) {
            property.Slot = vectors++;
            return;
        }
        // Single numbers share a vector, four by four.
        static_assert(sizeof(Vec4) == 4 * sizeof(float));
        // A fifth number opens the next free vector, which need not follow the last shared one. If
        // vectors 0 and 1 are taken, `floats` jumps from 4 to 8, which is slot 2, lane 0.
        if (floats % 4 == 0) floats = static_cast<std::uint16_t>(4 * vectors++);
        property.Slot = floats / 4;
        property.Lane = floats % 4;
        ++floats;
    };
    std::istringstream lines(program.Text);
    for (std::string line; std::getline(lines, line);) {
        if (!line.starts_with("//@ ")) continue;
        std::istringstream words(line.substr(4));
        std::string what, name;
        words >> what;
        if (what == "uncoloured") {
            words >> program.Uncoloured.X >> program.Uncoloured.Y >> program.Uncoloured.Z >> program.Uncoloured.W;
            continue;
        }
        if (what == "alone") {
            program.IsAlone = true;
            continue;
        }
        words >> name;
        if (what == "variant" || what == "mixed") {
            ShaderProgram::Choice choice{name, {}, what == "mixed"};
            // The words after the name are values that turn the choice on. Without any, VariantOf
            // never sets its bit, so the bit has to come from the caller.
            for (std::string value; words >> value;) choice.Needs.emplace_back(value);
            program.Choices.push_back(std::move(choice));
            continue;
        }
        using Kind = ShaderProgram::Kind;
        ShaderProgram::Property property{PropertyId(name), Kind::Float, 0, 0, {}, nullptr};
        if (what == "texture" || what == "cube") {
            std::string picture;
            words >> picture;
            property.What = what == "cube" ? Kind::Cube : Kind::Texture;
            // Units count up from FirstTextureUnit over textures and cubes alike: the first gets
            // 2, the next 3.
            property.Slot = units++;
            property.Picture = what == "cube" ? nullptr : BuiltIn(picture);
        } else {
            // Numbers missing at the end of a line keep their initial value, so a float needs only
            // the first.
            words >> property.Default.X >> property.Default.Y >> property.Default.Z >> property.Default.W;
            const bool isWhole = what == "color" || what == "vector" || what == "global";
            property.What = what == "color"    ? Kind::Color
                            : isWhole          ? Kind::Vector
                            : what == "switch" ? Kind::Switch
                                               : Kind::Float;
            place(property, isWhole);
        }
        program.Properties.push_back(std::move(property));
    }
    // At least one, since GLSL has no arrays of length zero and Head declares an array of this
    // size even for a program without values.
    program.BlockSize = std::max<int>(vectors, 1);
    // Looks at the program's own text with its includes, not at that of common.glsl.
    program.ReceivesShadows = program.Text.find("KeyShadow(") != std::string::npos;
}

/// "#define _Color _v[0]" and so on, so that a program reads its values by name.
std::string Names(const ShaderProgram& program, const std::string& block) {
    using Kind = ShaderProgram::Kind;
    std::string text;
    for (const auto& property : program.Properties) {
        const std::string& name = property.Name.Name();
        const std::string slot = block + "[" + std::to_string(property.Slot) + "]";
        // For slot 2 and lane 1 in block `_v` this is "_v[2].y".
        const std::string lane = slot + "." + "xyzw"[property.Lane];
        // Samplers cannot stand in a uniform block, so they become uniforms of their own.
        if (property.What == Kind::Texture)
            text += "uniform sampler2D " + name + ";\n";
        else if (property.What == Kind::Cube)
            text += "uniform samplerCube " + name + ";\n";
        else if (property.What == Kind::Switch)
            text += "#define " + name + " (" + lane + " > 0.5)\n";
        else
            text += "#define " + name + " " + (property.What == Kind::Float ? lane : slot) + "\n";
    }
    return text;
}

/// What the driver says of a shader or a program.
template <typename Ask>
std::string Problem(GLuint handle, const Ask& ask) {
    // A longer message is cut at this size. GL reports the length without the closing zero, and
    // the string shrinks to it.
    std::string problem(4000, '\0');
    GLsizei length = 0;
    ask(handle, static_cast<GLsizei>(problem.size()), &length, problem.data());
    problem.resize(static_cast<std::size_t>(length));
    return problem;
}

// Gives a shader that the caller has to delete, or 0 after logging the driver's message. `name`
// serves the message alone.
std::uint32_t Compile(GLenum stage, const std::string& text, const std::string& name) {
    const GLuint shader = glCreateShader(stage);
    const char* source = text.c_str();
    glShaderSource(shader, 1, &source, nullptr);
    glCompileShader(shader);
    GLint fine = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &fine);
    if (fine) return shader;
    Log::Error("Program " + name + " does not compile: " + Problem(shader, glGetShaderInfoLog));
    glDeleteShader(shader);
    return 0;
}

/// What the linked program reads.
void NoteInputs(const ShaderProgram& program, ShaderProgram::Compiled& compiled) {
    GLint count = 0;
    glGetProgramiv(compiled.Handle, GL_ACTIVE_ATTRIBUTES, &count);
    for (GLint i = 0; i < count; ++i) {
        char name[64];
        GLint size = 0;
        GLenum type = 0;
        glGetActiveAttrib(compiled.Handle, static_cast<GLuint>(i), sizeof name, nullptr, &size, &type, name);
        const GLint at = glGetAttribLocation(compiled.Handle, name);
        // Built-in inputs such as gl_VertexID are listed too, but have location -1. An attribute
        // at location 3 sets bit value 8.
        if (at >= 0) compiled.Vertices |= static_cast<std::uint16_t>(1u << at);
    }
    // A texture that the linker dropped because nothing reads it has no location, so its bit stays
    // clear.
    for (const auto& property : program.Properties)
        if (property.IsTexture() && glGetUniformLocation(compiled.Handle, property.Name.Name().c_str()) >= 0)
            compiled.Textures |= 1u << property.Slot;
}

/// What stands before the text of a program: its switches, and the names of its values.
std::string Head(const ShaderProgram& program, std::uint32_t variant) {
    const ShaderProgram& common = ShaderProgram::Common();
    // The version has to be the first line of a GLSL ES 3.00 source, so this head precedes
    // everything else. Shadow samplers have no default precision there, hence the last statement.
    std::string head =
        "#version 300 es\nprecision highp float;\nprecision highp int;\n"
        "precision highp sampler2DArrayShadow;\n";
    if (variant & ShaderProgram::Skinned) head += "#define SKINNED\n";
    if (variant & ShaderProgram::DepthOnly) head += "#define DEPTH_ONLY\n";
    if (variant & ShaderProgram::HardShadows) head += "#define HARD_SHADOWS\n";
    // The shift binds before the `&`: choice 0 has bit value 8, choice 2 has 32. These names are
    // defined either way, as true or false, while the three above are defined only when on, so
    // #ifdef tells nothing about a choice. The 32 bits leave room for 29 choices.
    for (std::size_t i = 0; i < program.Choices.size(); ++i)
        head +=
            "#define " + program.Choices[i].Name + (variant & ShaderProgram::FirstOwn << i ? " true\n" : " false\n");
    // std140 lays vec4 elements without gaps, just as a vector of Vec4 holds them. The sizes have
    // to match what WriteDefaults fills.
    head += "layout(std140) uniform Globals { vec4 _g[" + std::to_string(common.BlockSize) + "]; };\n";
    head += "layout(std140) uniform Values { vec4 _v[" + std::to_string(program.BlockSize) + "]; };\n";
    return head + Names(common, "_g") + Names(program, "_v");
}

/// Tells the program where its blocks and textures are bound.
void Connect(const ShaderProgram& program, GLuint handle) {
    // The position in this list is the binding point, so the order has to stay that of
    // BlockBinding.
    const char* const blocks[] = {"View", "Globals", "Values", "Instances", "Bones"};
    for (GLuint i = 0; i < std::size(blocks); ++i) {
        const GLuint index = glGetUniformBlockIndex(handle, blocks[i]);
        // A block that this variant does not use has no index and is passed over.
        if (index != GL_INVALID_INDEX) glUniformBlockBinding(handle, index, i);
    }
    // glUniform1i writes to the program in use, so this comes before the units are set. The
    // program stays in use afterwards.
    glUseProgram(handle);
    const auto unit = [&](const std::string& name, int at) {
        // GL ignores location -1, so a texture that the program does not read needs no check.
        glUniform1i(glGetUniformLocation(handle, name.c_str()), at);
    };
    unit("_ShadowMap", 0);
    unit("_OpaqueTexture", 1);
    for (const auto& property : program.Properties)
        if (property.IsTexture()) unit(property.Name.Name(), property.Slot);
}

// Both stages are compiled from the same text and differ only in whether VERTEX or FRAGMENT is
// defined. Gives 0 when a stage or the linking fails.
std::uint32_t Link(const ShaderProgram& program, std::uint32_t variant) {
    const std::string head = Head(program, variant);
    const std::string body = (program.IsAlone ? "" : ShaderProgram::Common().Text + "\n") + program.Text;
    const GLuint vertex = Compile(GL_VERTEX_SHADER, head + "#define VERTEX\n" + body, program.Name);
    const GLuint fragment = Compile(GL_FRAGMENT_SHADER, head + "#define FRAGMENT\n" + body, program.Name);
    if (!vertex || !fragment) {
        // One of the two may be 0, which glDeleteShader ignores.
        glDeleteShader(vertex);
        glDeleteShader(fragment);
        return 0;
    }
    const GLuint handle = glCreateProgram();
    glAttachShader(handle, vertex);
    glAttachShader(handle, fragment);
    glLinkProgram(handle);
    // While attached they are only marked, and they go when the program is deleted.
    glDeleteShader(vertex);
    glDeleteShader(fragment);
    GLint fine = 0;
    glGetProgramiv(handle, GL_LINK_STATUS, &fine);
    if (!fine) {
        Log::Error("Program " + program.Name + " does not link: " + Problem(handle, glGetProgramInfoLog));
        glDeleteProgram(handle);
        return 0;
    }
    // Uniform locations and block indices exist only after linking.
    Connect(program, handle);
    Device::Count(&Graphics::Counts::Programs, 1);
    return handle;
}

/// A program's text, with that of other files in place of its `//@ include` lines.
std::optional<std::string> Source(const std::string& name) {
    const auto text = Resources::ReadFile("Shaders/" + name + ".glsl");
    if (!text) return text;
    constexpr std::string_view Include = "//@ include ";
    std::string whole;
    std::istringstream lines(*text);
    for (std::string line; std::getline(lines, line);) {
        if (line.starts_with(Include)) {
            const std::string part = line.substr(Include.size());
            // Included files may include others. A missing one is logged and leaves an empty line,
            // while the rest still loads; only a missing outermost file makes the result empty.
            const auto included = Source(part);
            if (!included) Log::Error("Program " + name + " includes a file that is missing: " + part);
            line = included.value_or("");
        }
        whole += line + '\n';
    }
    return whole;
}

} // namespace

// Gives the first match, so a second declaration of a name is never reached. The pointer holds as
// long as `Properties` is not changed.
const ShaderProgram::Property* ShaderProgram::Find(PropertyId name) const {
    for (const Property& property : Properties)
        if (property.Name == name) return &property;
    return nullptr;
}

// Expects a block already filled by WriteDefaults and Write, so a default other than zero turns a
// choice on as well. If choice 1 needs _Grain and its lane holds 0.5, the result has bit value 16.
// The engine's own bits, such as Skinned, are not set here.
std::uint32_t ShaderProgram::VariantOf(const std::vector<Vec4>& block, const Values& given) const {
    const auto isGiven = [&](PropertyId name) {
        const Property* property = Find(name);
        if (!property) return false;
        // The default picture does not count, only a texture among the given values.
        if (property->IsTexture()) return given.Find(name) != nullptr;
        const Vec4& value = block[property->Slot];
        const bool isWhole = property->What == Kind::Vector || property->What == Kind::Color;
        return isWhole ? value != Vec4{} : (&value.X)[property->Lane] != 0.0f;
    };
    std::uint32_t variant = 0;
    for (std::size_t i = 0; i < Choices.size(); ++i)
        if (std::any_of(Choices[i].Needs.begin(), Choices[i].Needs.end(), isGiven)) variant |= FirstOwn << i;
    return variant;
}

// True also for a variant that failed: it says that Use has nothing left to do, not that the
// handle can be drawn with.
bool ShaderProgram::IsCompiled(std::uint32_t variant) const {
    const auto known = Ready.find(variant);
    return known != Ready.end() && known->second.Device == Device::Serial();
}

// The reference stays valid when other variants are added, since a map does not move its entries.
ShaderProgram::Compiled& ShaderProgram::Use(std::uint32_t variant) {
    Compiled& compiled = Ready[variant];
    if (compiled.Device == Device::Serial()) return compiled;
    // After a change of serial the old handle means nothing, so it is dropped without a GL call,
    // along with the input bits and the drawn states.
    compiled = {};
    compiled.Device = Device::Serial();
    // On failure the entry keeps handle 0 with the current serial, so the same error is not
    // compiled and logged again at each call.
    compiled.Handle = Link(*this, variant);
    if (compiled.Handle) NoteInputs(*this, compiled);
    return compiled;
}

ShaderProgram* ShaderProgram::Load(const std::string& name) {
    // The map is never destroyed, so the pointers handed out hold until the process ends.
    static auto& programs = *new std::map<std::string, std::unique_ptr<ShaderProgram>>;
    // A new entry starts as null and stays so when the file is missing. Later calls then give null
    // without reading or logging again.
    const auto [entry, isNew] = programs.try_emplace(name);
    if (isNew) {
        if (auto text = Source(name)) {
            entry->second = std::make_unique<ShaderProgram>();
            entry->second->Name = name;
            entry->second->Text = std::move(*text);
            ReadDeclarations(*entry->second);
        } else {
            Log::Error("Program missing: " + name);
        }
    }
    return entry->second.get();
}

// Loaded once, on first use. If that fails the pointer stays null and every call throws.
const ShaderProgram& ShaderProgram::Common() {
    static const ShaderProgram* common = Load("common");
    if (!common) throw base::InvalidOperationError("The shaders are missing");
    return *common;
}

namespace {

// A single number spreads to all four components: 0.5 for a vector becomes 0.5 0.5 0.5 0.5. The
// other way round, a float or a switch takes only X and writes only its lane, because other values
// share the vector.
void WriteValue(const ShaderProgram::Property& property, const Values::Value& value, std::vector<Vec4>& block) {
    using Kind = ShaderProgram::Kind;
    if (property.What == Kind::Texture || property.What == Kind::Cube) return;
    Vec4 numbers;
    if (const float* number = std::get_if<float>(&value))
        numbers = {*number, *number, *number, *number};
    else if (const Vec4* given = std::get_if<Vec4>(&value))
        numbers = *given;
    else if (const Color* color = std::get_if<Color>(&value))
        numbers = color->Linear().Numbers();
    Vec4& to = block[property.Slot];
    if (property.What == Kind::Vector || property.What == Kind::Color)
        to = numbers;
    else
        (&to.X)[property.Lane] = numbers.X;
}

} // namespace

// Sizes and clears the block, so it has to run before Write, which relies on the size.
void ShaderProgram::WriteDefaults(std::vector<Vec4>& block) const {
    block.assign(static_cast<std::size_t>(BlockSize), {});
    for (const Property& property : Properties) {
        const Vec4& d = property.Default;
        // As a Color the default goes through the same conversion to linear as a colour that is
        // given; as a Vec4 it would be written unchanged.
        if (property.What == Kind::Color)
            WriteValue(property, Color{d.X, d.Y, d.Z, d.W}, block);
        else
            WriteValue(property, d, block);
    }
}

// Names that the program does not declare are passed over, and of several entries for one property
// the last wins.
void ShaderProgram::Write(const Values& values, std::vector<Vec4>& block) const {
    for (const auto& entry : values.Entries())
        if (const Property* property = Find(entry.Name)) WriteValue(*property, entry.Content, block);
}

} // namespace engine
