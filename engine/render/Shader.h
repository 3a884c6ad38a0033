#pragma once

#include <cstdint>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/render/Values.h"

namespace engine {

/// How surfaces turn values into colours: a file `assets/Shaders/NAME.shader`, which names a program, the values it
/// reads with their defaults, its switches and its place in the drawing order. Immutable and shared.
class Shader {
public:
    ~Shader();
    Shader(const Shader&) = delete;
    Shader& operator=(const Shader&) = delete;

    /// By resource name; null when there is none.
    static std::shared_ptr<const Shader> Find(std::string_view name);
    /// The plain see-through one that shows vertex colours times the material's colour and picture.
    static const std::shared_ptr<const Shader>& Sprite();

    /// As its file says, which can differ from the resource name.
    const std::string& Name() const;
    /// False when its program does not compile here.
    bool IsSupported() const;
    bool Has(PropertyId value) const;
    int Queue() const;

    /// What its file says; for the engine's own sources.
    struct State;

    /// Values that all shaders see. A name never set reads as zero, which means off.
    static Values& Global();

private:
    friend class Material;

    explicit Shader(std::unique_ptr<State> state);
    std::unique_ptr<State> _state;
};

struct DrawState;
struct ShaderProgram;

/// A list of what programs are drawn with, to make it ready in idle moments: the text `GraphicsStates/NAME`. A line has
/// the program, how it is mixed and hidden, what its vertices and textures are like, and the switches that are on.
class GraphicsStates {
public:
    static std::shared_ptr<GraphicsStates> Load(std::string_view name);

    const std::string& Name() const { return _name; }
    int Total() const { return static_cast<int>(_states.size()); }
    int Completed() const { return _completed; }
    int Variants() const;
    bool IsWarm() const { return _completed == Total(); }
    /// Compiles up to `count` further ones.
    void WarmUp(int count);

    /// Drops those with a switch that will not be on.
    void LeaveOut(std::string_view name);
    /// The main light's shadows will have hard edges.
    bool HardShadows = false;

    /// Lines for all that this program has drawn so far.
    static const std::set<std::string>& Drawn();
    /// For the engine's own sources.
    static void Note(const ShaderProgram& program, std::uint32_t variant, const DrawState& state);

private:
    struct State {
        std::string Program, Mix, Depth, Vertices, Textures;
        std::vector<std::string> Switches;
    };

    std::string _name;
    std::vector<State> _states;
    int _completed = 0;
};

} // namespace engine
