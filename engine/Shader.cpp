/*
 * Turns shader text files into linked OpenGL programs and keeps both for reuse. A .shader file
 * gives render state, default values and the name of a .glsl program; the "//@ " lines in that
 * program tell which values, textures and variants it has. Loading reads only these declarations
 * and fixes where each value lives in a uniform block. Compiling waits until a variant is first
 * used, and the result counts for the current device serial only. Warming up takes the same path
 * ahead of time, from a list of shader names and switches.
 */
#include "engine/Shader.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <sstream>

#include "engine/Device.h"
#include "engine/Log.h"
#include "engine/Resources.h"
#include "engine/ShaderProgram.h"
#include "engine/Texture.h"

namespace engine {

namespace {

// The first units hold what every program can look at.
constexpr std::uint16_t FirstTextureUnit = 2;

// An unknown or missing picture name falls through to white.
std::shared_ptr<Texture> BuiltIn(const std::string& name) {
    if (name == "black") return Texture::Black();
    if (name == "gray") return Texture::Gray();
    if (name == "flat") return Texture::Flat();
    return Texture::White();
}

// Gives each declared value its place in the block while reading, so the order of the "//@ " lines
// decides the layout. Names() later writes the same places into the program text.
void ReadDeclarations(ShaderProgram& program) {
    // Vectors counts the block's vec4s handed out so far, floats is the next free lane counted in
    // single numbers, and units is the next texture unit.
    std::uint16_t vectors = 0, floats = 0, units = FirstTextureUnit;
    const auto place = [&](ShaderProgram::Property& property, bool isWhole) {
        if (isWhole) {
            property.Slot = vectors++;
            return;
        }
        // Single numbers share a vector, four by four.
        static_assert(sizeof(Vec4) == 4 * sizeof(float));
        // A full or not yet opened vector makes the next number open a new one. For a float, a
        // color and a float: the first gets slot 0 lane 0, the color slot 1, the last slot 0 lane
        // 1. A fifth float would find floats at 4 and move on to the next free vector.
        if (floats % 4 == 0) floats = static_cast<std::uint16_t>(4 * vectors++);
        property.Slot = floats / 4;
        property.Lane = floats % 4;
        ++floats;
    };
    std::istringstream lines(program.Text);
    for (std::string line; std::getline(lines, line);) {
        // GLSL sees these lines as plain comments, so they can stay in the text that gets
        // compiled.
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
        if (what == "variant") {
            program.Variants.push_back(name);
            continue;
        }
        using Kind = ShaderProgram::Kind;
        ShaderProgram::Property property{PropertyId(name), Kind::Float, 0, 0, {}, nullptr};
        if (what == "texture" || what == "cube") {
            std::string picture;
            words >> picture;
            property.What = what == "cube" ? Kind::Cube : Kind::Texture;
            property.Slot = units++;
            // A cube has no built-in picture to fall back on, so its pointer stays null.
            property.Picture = what == "cube" ? nullptr : BuiltIn(picture);
        } else {
            // Numbers left off the end of the line keep the defaults that the property was made
            // with.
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
    // GLSL has no arrays of length zero, so a program without values still gets a block of one
    // vector.
    program.BlockSize = std::max<int>(vectors, 1);
}

/// "#define _Color _v[0]" and so on, so that a program reads its values by name.
std::string Names(const ShaderProgram& program, const std::string& block) {
    using Kind = ShaderProgram::Kind;
    // Textures become real uniforms, since samplers can't live in a uniform block; the rest become
    // macros. The second float of a program, at slot 0 lane 1, reads as "_v[0].y", and a switch
    // there as "(_v[0].y > 0.5)".
    std::string text;
    for (const auto& property : program.Properties) {
        const std::string& name = property.Name.Name();
        const std::string slot = block + "[" + std::to_string(property.Slot) + "]";
        const std::string lane = slot + "." + "xyzw"[property.Lane];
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

// Returns 0 after logging the driver's message if the stage does not compile.
std::uint32_t Compile(GLenum stage, const std::string& text, const std::string& name) {
    const GLuint shader = glCreateShader(stage);
    const char* source = text.c_str();
    glShaderSource(shader, 1, &source, nullptr);
    glCompileShader(shader);
    GLint fine = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &fine);
    if (fine) return shader;
    std::string problem(4000, '\0');
    GLsizei length = 0;
    glGetShaderInfoLog(shader, static_cast<GLsizei>(problem.size()), &length, problem.data());
    // The driver reports how much it wrote without the closing zero, so this cuts off the unused
    // rest of the buffer.
    problem.resize(static_cast<std::size_t>(length));
    Log::Error("Program " + name + " does not compile: " + problem);
    glDeleteShader(shader);
    return 0;
}

// Builds one variant from head, common text and own text, and returns 0 if a stage or the link
// fails. The head must come first, because "#version" has to open the text and the macros must be
// known before the code that uses them.
std::uint32_t Link(const ShaderProgram& program, std::uint32_t variant) {
    const ShaderProgram& common = ShaderProgram::Common();
    std::string head = "#version 300 es\nprecision highp float;\nprecision highp int;\n"
                       "precision highp sampler2DArrayShadow;\n";
    if (variant & ShaderProgram::Skinned) head += "#define SKINNED\n";
    if (variant & ShaderProgram::DepthOnly) head += "#define DEPTH_ONLY\n";
    // Own variants are defined either way, as true or false, so the program can test them in an
    // ordinary if. SKINNED and DEPTH_ONLY exist only when asked for. Variant number i has the bit
    // FirstOwn << i, so reordering the "variant" lines changes the bits.
    for (std::size_t i = 0; i < program.Variants.size(); ++i)
        head += "#define " + program.Variants[i] + (variant & ShaderProgram::FirstOwn << i ? " true\n" : " false\n");
    head += "layout(std140) uniform Globals { vec4 _g[" + std::to_string(common.BlockSize) + "]; };\n";
    head += "layout(std140) uniform Values { vec4 _v[" + std::to_string(program.BlockSize) + "]; };\n";
    head += Names(common, "_g") + Names(program, "_v");

    const std::string body = (program.IsAlone ? "" : common.Text + "\n") + program.Text;
    // Both stages come from the same text and differ only in the VERTEX or FRAGMENT macro. Both
    // are compiled before the check, so one run logs the errors of both.
    const GLuint vertex = Compile(GL_VERTEX_SHADER, head + "#define VERTEX\n" + body, program.Name);
    const GLuint fragment = Compile(GL_FRAGMENT_SHADER, head + "#define FRAGMENT\n" + body, program.Name);
    if (!vertex || !fragment) {
        // OpenGL ignores a delete of 0, so the stage that failed needs no check of its own.
        glDeleteShader(vertex);
        glDeleteShader(fragment);
        return 0;
    }
    const GLuint handle = glCreateProgram();
    glAttachShader(handle, vertex);
    glAttachShader(handle, fragment);
    glLinkProgram(handle);
    // Attached shaders are only marked here and go away together with the program.
    glDeleteShader(vertex);
    glDeleteShader(fragment);
    GLint fine = 0;
    glGetProgramiv(handle, GL_LINK_STATUS, &fine);
    if (!fine) {
        std::string problem(4000, '\0');
        GLsizei length = 0;
        glGetProgramInfoLog(handle, static_cast<GLsizei>(problem.size()), &length, problem.data());
        problem.resize(static_cast<std::size_t>(length));
        Log::Error("Program " + program.Name + " does not link: " + problem);
        glDeleteProgram(handle);
        return 0;
    }
    // The place in this list is the binding point: View is 0, Globals 1, up to Bones at 4. Code
    // that binds the buffers depends on this order. A block that the program does not use has no
    // index and is skipped.
    const char* const blocks[] = {"View", "Globals", "Values", "Instances", "Bones"};
    for (GLuint i = 0; i < std::size(blocks); ++i) {
        const GLuint index = glGetUniformBlockIndex(handle, blocks[i]);
        if (index != GL_INVALID_INDEX) glUniformBlockBinding(handle, index, i);
    }
    // glUniform1i writes to the current program, so this has to come first; the new program is
    // still current on return. A sampler that was optimized away has location -1, which OpenGL
    // ignores.
    glUseProgram(handle);
    const auto unit = [&](const std::string& name, int at) {
        glUniform1i(glGetUniformLocation(handle, name.c_str()), at);
    };
    // These two units are the ones FirstTextureUnit leaves free, so it must grow if another is
    // added here.
    unit("_ShadowMap", 0);
    unit("_OpaqueTexture", 1);
    for (const auto& property : program.Properties)
        if (property.What == ShaderProgram::Kind::Texture || property.What == ShaderProgram::Kind::Cube)
            unit(property.Name.Name(), property.Slot);
    Device::Count(&Graphics::Counts::Programs, 1);
    return handle;
}

} // namespace

const ShaderProgram::Property* ShaderProgram::Find(PropertyId name) const {
    for (const Property& property : Properties)
        if (property.Name == name) return &property;
    return nullptr;
}

// Links the variant on first use and again after the device serial changes. A failed link is kept
// as 0, so its error is logged once per serial and not at each use.
std::uint32_t ShaderProgram::Use(std::uint32_t variant) {
    Compiled& compiled = Ready[variant];
    if (compiled.Device != Device::Serial()) compiled = {Link(*this, variant), Device::Serial()};
    return compiled.Handle;
}

// The entry is made before the file is read, so a missing file stays null and is reported only
// once. The map is not destroyed at exit, which keeps the returned pointers valid.
ShaderProgram* ShaderProgram::Load(const std::string& name) {
    static auto& programs = *new std::map<std::string, std::unique_ptr<ShaderProgram>>;
    const auto [entry, isNew] = programs.try_emplace(name);
    if (isNew) {
        if (auto text = Resources::ReadFile("Shaders/" + name + ".glsl")) {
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

// Link() needs this for every program, even one that stands alone, because the head declares the
// Globals block from it.
const ShaderProgram& ShaderProgram::Common() {
    static const ShaderProgram* common = Load("common");
    if (!common) throw base::InvalidOperationError("The shaders are missing");
    return *common;
}

Shader::Shader(std::unique_ptr<State> state) : _state(std::move(state)) {}
Shader::~Shader() = default;

// Shaders are kept under the file name asked for, even if a "name" line gives them another. Null
// is kept as well, for a missing file or one without a loadable program, so the file is not read
// again.
std::shared_ptr<const Shader> Shader::Find(std::string_view name) {
    static auto& found = *new std::map<std::string, std::shared_ptr<const Shader>, std::less<>>;
    if (const auto known = found.find(name); known != found.end()) return known->second;
    auto& entry = found[std::string(name)];
    const auto text = Resources::ReadFile("Shaders/" + std::string(name) + ".shader");
    if (!text) return nullptr;

    auto state = std::make_unique<State>();
    state->Name = name;
    std::istringstream lines(*text);
    for (std::string line; std::getline(lines, line);) {
        // Everything after '#' is a remark. Lines with fewer than two words left are skipped.
        std::istringstream words(line.substr(0, line.find('#')));
        std::string what, value;
        if (!(words >> what >> value)) continue;
        if (what == "program") {
            state->Program = ShaderProgram::Load(value);
        } else if (what == "name") {
            state->Name = value;
        } else if (what == "queue") {
            state->Queue = std::stoi(value);
        } else if (what == "blend") {
            state->Blend = value == "alpha"    ? Blending::Alpha
                           : value == "add"    ? Blending::Add
                           : value == "darken" ? Blending::Darken
                                               : Blending::None;
        } else if (what == "depth") {
            // "write" tests and writes, "off" does neither, and any other word tests without
            // writing.
            state->WritesDepth = value == "write";
            state->TestsDepth = value != "off";
        } else if (what == "cull") {
            state->CullsBack = value != "off";
        } else if (what == "set") {
            Vec4 numbers;
            words >> numbers.X >> numbers.Y >> numbers.Z >> numbers.W;
            // The kind of the value comes from the program, so the "program" line must stand above
            // the "set" lines.
            const auto* property = state->Program ? state->Program->Find(value) : nullptr;
            if (!property)
                Log::Warning("Shader " + state->Name + " sets a value that its program lacks: " + value);
            else if (property->What == ShaderProgram::Kind::Color)
                state->Defaults.Set(value, Color{numbers.X, numbers.Y, numbers.Z, numbers.W});
            else if (property->What == ShaderProgram::Kind::Vector)
                state->Defaults.Set(value, numbers);
            else
                state->Defaults.Set(value, numbers.X);
        } else {
            Log::Warning("Shader " + state->Name + " says something unknown: " + what);
        }
    }
    // Only a shader with a program gets out of here, which is why the methods below use Program
    // without a check.
    if (state->Program) entry = std::shared_ptr<const Shader>(new Shader(std::move(state)));
    return entry;
}

const std::shared_ptr<const Shader>& Shader::Sprite() {
    static const std::shared_ptr<const Shader> sprite = Find("Sprite");
    return sprite;
}

const std::string& Shader::Name() const { return _state->Name; }
int Shader::Queue() const { return _state->Queue; }
// Without a device nothing can be compiled, so the answer is yes. Otherwise this may compile the
// plain variant on the spot.
bool Shader::IsSupported() const { return !Device::Serial() || _state->Program->Use(0) != 0; }
bool Shader::Has(PropertyId value) const { return _state->Program->Find(value) != nullptr; }

// A switch can be a value in the block or a variant compiled on its own; callers need not know
// which.
bool Shader::HasSwitch(std::string_view name) const {
    const auto* property = _state->Program->Find(name);
    const auto& variants = _state->Program->Variants;
    return (property && property->What == ShaderProgram::Kind::Switch) ||
           std::find(variants.begin(), variants.end(), name) != variants.end();
}

Values& Shader::Global() {
    static auto& values = *new Values;
    return values;
}

// Each line holds a shader name and then the switches to turn on; blank lines are skipped.
std::shared_ptr<GraphicsStates> GraphicsStates::Load(std::string_view name) {
    const auto text = Resources::ReadFile("GraphicsStates/" + std::string(name) + ".txt");
    if (!text) return nullptr;
    auto states = std::make_shared<GraphicsStates>();
    states->_name = name;
    std::istringstream lines(*text);
    for (std::string line; std::getline(lines, line);) {
        std::istringstream words(line);
        State state;
        if (!(words >> state.Shader)) continue;
        for (std::string word; words >> word;) state.Switches.push_back(word);
        states->_states.push_back(std::move(state));
    }
    return states;
}

int GraphicsStates::Variants() const {
    std::vector<std::string> names;
    for (const State& state : _states) names.push_back(state.Shader);
    // std::unique drops only equal neighbours, so the names must be sorted first. Lines for A, B
    // and A give 2.
    std::sort(names.begin(), names.end());
    return static_cast<int>(std::unique(names.begin(), names.end()) - names.begin());
}

// Handles at most count states and goes on from there at the next call, so the work can be spread
// out.
void GraphicsStates::WarmUp(int count) {
    for (; count > 0 && !IsWarm(); --count, ++_completed) {
        const State& state = _states[static_cast<std::size_t>(_completed)];
        const auto shader = Shader::Find(state.Shader);
        // The loop head still counts this state as completed, so a missing shader does not hold up
        // those after it.
        if (!shader || !Device::Serial()) continue;
        ShaderProgram& program = *shader->_state->Program;
        std::uint32_t variant = 0;
        for (const std::string& name : state.Switches) {
            if (name == "SKINNED") variant |= ShaderProgram::Skinned;
            // Finds the same bits that Link() tests: the third own variant gives FirstOwn << 2.
            // Names that match nothing are ignored.
            for (std::size_t i = 0; i < program.Variants.size(); ++i)
                if (program.Variants[i] == name) variant |= ShaderProgram::FirstOwn << i;
        }
        program.Use(variant);
    }
}

} // namespace engine
