#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeindex>
#include <vector>

namespace engine {

/// A load in the background; finished on the main thread.
class ResourceRequest {
public:
    ResourceRequest() = default;

    bool IsDone() const { return _done; }
    template <typename T>
    std::shared_ptr<T> As() const {
        return _kind == std::type_index(typeid(T)) ? std::static_pointer_cast<T>(_asset) : nullptr;
    }
    bool HasAsset() const { return _asset != nullptr; }

private:
    friend class Resources;

    bool _done = false;
    std::shared_ptr<void> _asset;
    std::type_index _kind = typeid(void);
};

/// What the game is made of, by path and kind: a file below `assets/`, named without its ending, or a function that
/// makes the thing. Two loads give one object. A path that has nothing is remembered and costs one look-up.
///
///     auto wood = Resources::Load<Texture>("BrimvaleFloorWood");     // assets/BrimvaleFloorWood.png
class Resources {
public:
    /// Kinds: `Texture`, `Font`, `AudioClip`, `const Shader`, `Picture`, `const Model`, `const Clip`,
    /// `const std::string` (a text), and whatever has been added with `AddKind` or `Add`. Null when there is none.
    template <typename T>
    static std::shared_ptr<T> Load(std::string_view path) {
        return std::static_pointer_cast<T>(LoadKind(path, typeid(T)));
    }
    template <typename T>
    static std::shared_ptr<ResourceRequest> LoadInBackground(std::string_view path) {
        return Request(path, typeid(T));
    }
    /// Whatever lies there, of the first kind that fits.
    static std::shared_ptr<ResourceRequest> LoadInBackground(std::string_view path) {
        return Request(path, std::nullopt);
    }
    /// Loads that begin now go before all other work in the background.
    static inline bool BackgroundFirst = false;

    /// From now on this function makes what lies at the path; it runs once.
    template <typename T>
    static void Add(std::string path, std::function<std::shared_ptr<T>()> make) {
        AddMaker(std::move(path), typeid(T), [make = std::move(make)]() -> std::shared_ptr<void> {
            return std::const_pointer_cast<std::remove_const_t<T>>(make());
        });
    }

    /// How files of these endings become things of a kind. `read` may run on a worker; what it returns runs on the main
    /// thread.
    using Finish = std::function<std::shared_ptr<void>()>;
    using Reader = std::function<Finish(const std::string& path, std::string bytes)>;
    static void AddKind(std::type_index kind, std::vector<std::string> endings, Reader read);

    /// Where files are looked for, before those that the build fetched from elsewhere; forgets what was missing.
    static void SetFolder(std::string folder);
    /// The folder "assets" beside the program or above it; raises `InvalidOperationError` when there is none.
    static std::string FindFolder();
    /// Raises `InvalidOperationError` when a shader is missing that was there as the program was built. Without it,
    /// pictures would stay black.
    static void RequireShaders();
    /// The bytes of a file below the folder, with its ending; nothing when missing.
    static std::optional<std::string> ReadFile(std::string_view path);
    /// The paths of the files in a folder, without their endings, sorted.
    static std::vector<std::string> List(const std::string& folder);
    /// Forgets everything that nobody holds.
    static void Trim();

private:
    friend class Application;

    static std::shared_ptr<void> LoadKind(std::string_view path, std::type_index kind);
    static std::shared_ptr<ResourceRequest> Request(std::string_view path, std::optional<std::type_index> kind);
    static void AddMaker(std::string path, std::type_index kind, std::function<std::shared_ptr<void>()> make);
};

} // namespace engine
