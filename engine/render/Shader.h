#pragma once

#include <cstdint>
#include <memory>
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
    bool HasSwitch(std::string_view name) const;
    int Queue() const;

    /// What its file says; for the engine's own sources.
    struct State;

    /// Values that all shaders see. A name never set reads as zero, which means off.
    static Values& Global();

private:
    friend class GraphicsStates;
    friend class Material;

    explicit Shader(std::unique_ptr<State> state);
    std::unique_ptr<State> _state;
};

/// A list of shader variants to make ready in idle moments: the resource `GraphicsStates/NAME`.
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

private:
    struct State {
        std::string Shader;
        std::vector<std::string> Switches;
    };

    std::string _name;
    std::vector<State> _states;
    int _completed = 0;
};

} // namespace engine
