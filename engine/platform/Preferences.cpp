/*
 * Holds texts by key in memory and writes them to one JSON file. Numbers are printed to text and
 * parsed back, so they share the same store. A change only marks the store, and `Save` does the
 * writing; until `Open` has named a folder, saving does nothing.
 */
#include "engine/platform/Preferences.h"

#include <charconv>
#include <map>
#include <nlohmann/json.hpp>
#include <utility>

#include "base/Files.h"
#include "engine/core/Log.h"

namespace engine {

namespace {

/// A file of texts by key.
class PreferenceFile : public Preferences {
public:
    void Open(std::string folder) {
        _folder = std::move(folder);
        // Whatever was held before is dropped, unsaved changes included; without a file the store
        // starts empty.
        _values.clear();
        _changed = false;
        Guarded("Preferences", [&] {
            auto& files = base::Files::Current();
            if (files.Exists(Path())) nlohmann::json::parse(files.Read(Path())).get_to(_values);
        });
    }

    std::optional<std::string> Text(std::string_view key) override {
        const auto found = _values.find(key);
        return found != _values.end() ? std::optional(found->second) : std::nullopt;
    }

    void SetText(std::string_view key, std::string_view value) override {
        _values.insert_or_assign(std::string(key), std::string(value));
        _changed = true;
    }

    void Delete(std::string_view key) override {
        if (const auto found = _values.find(key); found != _values.end()) {
            _values.erase(found);
            _changed = true;
        }
    }

    void Save() override {
        if (_folder.empty() || !_changed) return;
        Guarded("Preferences", [&] {
            auto& files = base::Files::Current();
            // Written beside the old file and then moved over it, so a write that breaks off
            // midway leaves the old one whole.
            const std::string next = Path() + ".new";
            files.CreateDirectory(_folder);
            // Bytes that are not valid UTF-8 are replaced; by default the library would raise on
            // them, and a single bad text would keep all the others from being written.
            const auto handler = nlohmann::json::error_handler_t::replace;
            files.Write(next, nlohmann::json(_values).dump(1, ' ', false, handler));
            files.Move(next, Path());
            // Comes last, so that changes stay marked for the next `Save` when writing or moving
            // raises.
            _changed = false;
        });
    }

private:
    std::string Path() const { return _folder + "/preferences.json"; }

    std::string _folder;
    std::map<std::string, std::string, std::less<>> _values;
    bool _changed = false;
};

PreferenceFile& File() {
    // Never destroyed, so it can still be used while other static objects are torn down.
    static auto& file = *new PreferenceFile;
    return file;
}

template <typename T>
T Parse(const std::optional<std::string>& text, T otherwise) {
    if (!text) return otherwise;
    T value{};
    const char* const end = text->data() + text->size();
    const auto [rest, error] = std::from_chars(text->data(), end, value);
    // The number must fill the whole text and fit the type: "12" gives 12, while "12px", an empty
    // text or one out of range gives `otherwise`.
    return error == std::errc() && rest == end ? value : otherwise;
}

template <typename T>
std::string Print(T value) {
    // Room for the longest 32-bit integer, 11 characters, and for a float in its shortest exact
    // form. No zero is written at the end; the returned pointer marks it.
    char text[32];
    return {text, std::to_chars(std::begin(text), std::end(text), value).ptr};
}

} // namespace

Preferences& Preferences::Machine() { return File(); }
void Preferences::Open(std::string folder) { File().Open(std::move(folder)); }

void Preferences::Forget(std::span<const std::string> keys) {
    bool found = false;
    for (const std::string& key : keys) {
        if (!Has(key)) continue;
        Delete(key);
        found = true;
    }
    if (found) Save();
}

std::int32_t Preferences::Int(std::string_view key, std::int32_t otherwise) { return Parse(Text(key), otherwise); }
float Preferences::Float(std::string_view key, float otherwise) { return Parse(Text(key), otherwise); }
void Preferences::SetInt(std::string_view key, std::int32_t value) { SetText(key, Print(value)); }
void Preferences::SetFloat(std::string_view key, float value) { SetText(key, Print(value)); }

} // namespace engine
