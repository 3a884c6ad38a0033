/*
 * Reads shader descriptions from text files, and records which graphics states were drawn so that
 * a later run can prepare them early. `Shader::Find` parses a file line by line through `Read` and
 * caches the result by name. For the second task, `GraphicsStates::Note` writes each drawn state
 * as a line of text; `Load` reads such lines back, and `WarmUp` turns them into a variant and a
 * `DrawState` to compile and rehearse. The word tables are shared by writing and reading, so both
 * sides agree on the format.
 */
#include "engine/render/Shader.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <iomanip>
#include <span>
#include <sstream>

#include "engine/core/Log.h"
#include "engine/gpu/Device.h"
#include "engine/gpu/Painter.h"
#include "engine/gpu/ShaderProgram.h"
#include "engine/platform/Resources.h"

namespace engine {

namespace {

/// Takes a line of a shader's file: `what` it sets, the first value, and in `words` the others.
void Read(Shader::State& state, const std::string& what, const std::string& value, std::istream& words) {
    // The order of lines matters: "set" looks up its property in the program, so "program" must
    // come before it.
    if (what == "program") {
        state.Program = ShaderProgram::Load(value);
    } else if (what == "name") {
        std::string rest;
        // The rest still has its leading blank, so "name Soft Glow" becomes "Soft Glow" again.
        std::getline(words, rest);
        state.Name = value + rest;
    } else if (what == "queue") {
        state.Queue = std::stoi(value);
    } else if (what == "blend") {
        state.Blend = value == "alpha"    ? Blending::Alpha
                      : value == "add"    ? Blending::Add
                      : value == "darken" ? Blending::Darken
                      : value == "keep"   ? Blending::Keep
                                          : Blending::None;
    } else if (what == "depth") {
        // "write" tests and writes, "off" does neither, and any other word tests without writing.
        state.WritesDepth = value == "write";
        state.TestsDepth = value != "off";
    } else if (what == "cull") {
        state.CullsBack = value != "off";
    } else if (what == "set") {
        Vec4 numbers;
        words >> numbers.X >> numbers.Y >> numbers.Z >> numbers.W;
        // The program's declaration decides how the numbers are stored; a property that is neither
        // colour nor vector takes just the first.
        const auto* property = state.Program ? state.Program->Find(value) : nullptr;
        if (!property)
            Log::Warning("Shader " + state.Name + " sets a value that its program lacks: " + value);
        else if (property->What == ShaderProgram::Kind::Color)
            state.Defaults.Set(value, Color{numbers.X, numbers.Y, numbers.Z, numbers.W});
        else if (property->What == ShaderProgram::Kind::Vector)
            state.Defaults.Set(value, numbers);
        else
            state.Defaults.Set(value, numbers.X);
    } else {
        Log::Warning("Shader " + state.Name + " says something unknown: " + what);
    }
}

} // namespace

Shader::Shader(std::unique_ptr<State> state) : _state(std::move(state)) {}
Shader::~Shader() = default;

std::shared_ptr<const Shader> Shader::Find(std::string_view name) {
    static auto& found = *new std::map<std::string, std::shared_ptr<const Shader>, std::less<>>;
    if (const auto known = found.find(name); known != found.end()) return known->second;
    // The empty entry goes in before the file is read, so a shader that is missing or has no
    // program is looked for once and stays null from then on.
    auto& entry = found[std::string(name)];
    const auto text = Resources::ReadFile("Shaders/" + std::string(name) + ".shader");
    if (!text) return nullptr;

    auto state = std::make_unique<State>();
    state->Name = name;
    std::istringstream lines(*text);
    for (std::string line; std::getline(lines, line);) {
        // Everything from a '#' on is a remark. Lines left with fewer than two words are skipped.
        std::istringstream words(line.substr(0, line.find('#')));
        std::string what, value;
        if (!(words >> what >> value)) continue;
        Read(*state, what, value, words);
    }
    // No shader exists without a program, which `IsSupported` and `Has` count on when they
    // dereference it.
    if (state->Program) entry = std::shared_ptr<const Shader>(new Shader(std::move(state)));
    return entry;
}

const std::shared_ptr<const Shader>& Shader::Sprite() {
    static const std::shared_ptr<const Shader> sprite = Find("Sprite");
    return sprite;
}

const std::string& Shader::Name() const { return _state->Name; }
int Shader::Queue() const { return _state->Queue; }
bool Shader::IsSupported() const {
    // Without a device nothing can be compiled to find out, so the answer is yes.
    if (!Device::Serial()) return true;
    // One that draws already need not be compiled plainly as well.
    const auto draws = [](const auto& known) { return known.second.Handle && known.second.Device == Device::Serial(); };
    ShaderProgram& program = *_state->Program;
    // Handles made by an earlier device do not count. Only when no variant is ready is the plain
    // one, 0, compiled.
    return std::ranges::any_of(program.Ready, draws) || program.Use(0).Handle != 0;
}
bool Shader::Has(PropertyId value) const { return _state->Program->Find(value) != nullptr; }

Values& Shader::Global() {
    static auto& values = *new Values;
    return values;
}

// --- what programs are drawn with --------------------------------------------------------------------------------

namespace {

// The place of a word in its table is the number that `DrawState` carries, so reordering a table
// changes what the numbers mean.
constexpr std::array<std::string_view, 5> Mixes{"none", "alpha", "add", "darken", "keep"};
constexpr std::array<std::string_view, 6> CanvasMixes{"over", "set-share", "take-share", "add-share", "dim", "under"};
constexpr std::array<std::string_view, 4> Depths{"write", "test", "ignore", "flat"};
constexpr std::string_view SkinnedWord = "SKINNED", DepthWord = "DEPTH_ONLY";

std::span<const std::string_view> MixesOf(const ShaderProgram& program) {
    // The same `Mix` number stands for different words in the two tables, so writing and reading
    // must both ask the program which one applies.
    if (program.IsAlone) return CanvasMixes;
    return Mixes;
}

/// The first one when it is unknown.
std::uint8_t IndexOf(std::span<const std::string_view> words, std::string_view word) {
    const auto found = std::ranges::find(words, word);
    return found == words.end() ? 0 : static_cast<std::uint8_t>(found - words.begin());
}

// Text that is no hexadecimal number gives 0.
int Hexadecimal(std::string_view text) {
    int value = 0;
    std::from_chars(text.data(), text.data() + text.size(), value, 16);
    return value;
}

DrawState StateOf(const ShaderProgram& program, std::string_view mix, std::string_view depth, std::string_view vertices,
                  std::string_view textures) {
    // Undoes what `Note` writes. Textures are two digits each: "0a1c" gives 10 and 28, while the
    // lone "-" is too short for a pair and gives none. Pairs beyond the array's size are ignored.
    DrawState state;
    state.Mix = IndexOf(MixesOf(program), mix);
    state.Depth = static_cast<DrawState::DepthUse>(IndexOf(Depths, depth));
    state.Vertices = static_cast<std::uint16_t>(Hexadecimal(vertices));
    for (std::size_t i = 0; i + 1 < textures.size() && i / 2 < state.Textures.size(); i += 2)
        state.Textures[state.TextureCount++] = static_cast<std::uint8_t>(Hexadecimal(textures.substr(i, 2)));
    return state;
}

std::uint32_t VariantOf(const ShaderProgram& program, const std::vector<std::string>& switches, bool hardShadows) {
    // Hard shadows come from the caller and not from the words, since `Note` does not write that
    // bit; one recorded line thus serves either setting. Words that the program does not know are
    // ignored.
    std::uint32_t variant = hardShadows && program.ReceivesShadows ? ShaderProgram::HardShadows : 0u;
    for (const std::string& name : switches) {
        if (name == SkinnedWord) variant |= ShaderProgram::Skinned;
        if (name == DepthWord) variant |= ShaderProgram::DepthOnly;
        for (std::size_t i = 0; i < program.Choices.size(); ++i)
            if (program.Choices[i].Name == name) variant |= ShaderProgram::FirstOwn << i;
    }
    return variant;
}

/// A new device has drawn nothing yet.
std::set<std::string>& DrawnStates() {
    static auto& lines = *new std::set<std::string>;
    static std::uint32_t device = 0;
    // The exchange remembers the present device and reports the one before, so the set is emptied
    // once for each change. While there is no device, the lines stay readable.
    if (Device::Serial() && std::exchange(device, Device::Serial()) != Device::Serial()) lines.clear();
    return lines;
}

} // namespace

const std::set<std::string>& GraphicsStates::Drawn() { return DrawnStates(); }

void GraphicsStates::Note(const ShaderProgram& program, std::uint32_t variant, const DrawState& state) {
    std::ostringstream text;
    // The fields are split at blanks when read back, so a program's name may not contain one.
    // Vertices 0x1f with textures 3 and 0x12 are written as "1f 0312".
    text << program.Name << ' ' << MixesOf(program)[state.Mix] << ' ' << Depths[static_cast<std::size_t>(state.Depth)]
         << std::hex << ' ' << state.Vertices << ' ' << std::setfill('0');
    // Without the conversion to int, a byte would be printed as a character.
    for (std::size_t i = 0; i < state.TextureCount; ++i) text << std::setw(2) << int{state.Textures[i]};
    // Holds the place of the textures, or the first switch would be read as them.
    if (!state.TextureCount) text << '-';
    std::string line = text.str();
    const auto add = [&](std::uint32_t bit, std::string_view word) {
        if (variant & bit) line.append(" ").append(word);
    };
    add(ShaderProgram::Skinned, SkinnedWord);
    add(ShaderProgram::DepthOnly, DepthWord);
    for (std::size_t i = 0; i < program.Choices.size(); ++i) add(ShaderProgram::FirstOwn << i, program.Choices[i].Name);
    // A set, so a state drawn again adds nothing.
    DrawnStates().insert(std::move(line));
}

std::shared_ptr<GraphicsStates> GraphicsStates::Load(std::string_view name) {
    const auto text = Resources::ReadFile("GraphicsStates/" + std::string(name) + ".txt");
    if (!text) return nullptr;
    auto states = std::make_shared<GraphicsStates>();
    states->_name = name;
    std::istringstream lines(*text);
    for (std::string line; std::getline(lines, line);) {
        std::istringstream words(line);
        State state;
        words >> state.Program >> state.Mix >> state.Depth >> state.Vertices >> state.Textures;
        // Fewer than five words make the stream fail, so blank and incomplete lines are dropped.
        // Here '#' marks a remark only at the start of a line.
        if (!words || state.Program.starts_with('#')) continue;
        for (std::string word; words >> word;) state.Switches.push_back(word);
        states->_states.push_back(std::move(state));
    }
    return states;
}

int GraphicsStates::Variants() const {
    // Counts distinct program names, so several states of one program count once.
    std::set<std::string> names;
    for (const State& state : _states) names.insert(state.Program);
    return static_cast<int>(names.size());
}

void GraphicsStates::LeaveOut(std::string_view name) {
    // `_completed` is an index into this list and is not adjusted here, so leave states out before
    // warming up.
    std::erase_if(_states, [&](const State& state) {
        return std::find(state.Switches.begin(), state.Switches.end(), name) != state.Switches.end();
    });
}

void GraphicsStates::WarmUp(int count) {
    // Each step does one piece of work, so `count` limits the cost of a call. A state whose
    // variant is not compiled takes two steps: the first compiles it and leaves `_completed`
    // alone, the second comes back to it and rehearses.
    for (; count > 0 && !IsWarm(); --count) {
        const State& state = _states[static_cast<std::size_t>(_completed)];
        ShaderProgram* program = ShaderProgram::Load(state.Program);
        Painter* painter = Painter::Current();
        if (!program || !painter) {
            // Counted as done and not tried again, so a program that cannot be loaded does not
            // hold up the rest.
            ++_completed;
            continue;
        }
        const std::uint32_t variant = VariantOf(*program, state.Switches, HardShadows);
        // A driver can take long over both, so they come one after the other.
        if (program->IsCompiled(variant)) {
            painter->Rehearse(*program, variant,
                              StateOf(*program, state.Mix, state.Depth, state.Vertices, state.Textures));
            ++_completed;
        } else {
            program->Use(variant);
        }
    }
}

} // namespace engine
