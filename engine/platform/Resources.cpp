/*
 * Turns a path and a type into one shared object and remembers the outcome, even when it is null.
 * Files are read in two steps: a reader decodes the bytes, and the function it returns completes
 * the object. A direct load runs both in a row. A background request runs the first on a worker
 * and posts the second, then goes through the direct load, which finds the outcome already
 * remembered. The table of known things has no lock, so background work touches it only from what
 * it posts back.
 */
#include "engine/platform/Resources.h"

#include <SDL_filesystem.h>
#include <SDL_stdinc.h>

#include <algorithm>
#include <array>
#include <filesystem>
#include <map>
#include <sstream>

#include "base/Errors.h"
#include "base/Files.h"
#include "engine/core/Log.h"
#include "engine/core/Tasks.h"
#include "engine/models/Clip.h"
#include "engine/models/Model.h"
#include "engine/render/Quality.h"
#include "engine/render/Shader.h"
#include "engine/render/Texture.h"
#include "engine/sound/SoundDevice.h"
#include "engine/text/Font.h"

namespace engine {

namespace {

using Asset = std::shared_ptr<void>;

// The order of these in the list matters when a load names no type, since the first that has a
// file wins.
struct ResourceKind {
    std::type_index Type;
    std::vector<std::string> Endings;
    Resources::Reader Read;
};

// --- pictures ---------------------------------------------------------------------------------------------------

Picture Halved(const Picture& from) {
    // Odd sizes round down but stay at least 1, so 5 by 3 becomes 2 by 1.
    Picture half(std::max(from.Width / 2, 1), std::max(from.Height / 2, 1));
    for (int y = 0; y < half.Height; ++y)
        for (int x = 0; x < half.Width; ++x) {
            // Starting at 2 rounds the division by 4 to the nearest: values that add up to 7 give
            // 2, not 1.
            std::array<int, 4> sum{2, 2, 2, 2};
            for (int corner = 0; corner < 4; ++corner) {
                // The low bit of `corner` steps right and the high bit steps down. The clamp
                // matters for a side of one pixel, which is then counted twice.
                const Color32& c = from.At(std::min(x * 2 + corner % 2, from.Width - 1),
                                           std::min(y * 2 + corner / 2, from.Height - 1));
                sum = {sum[0] + c.R, sum[1] + c.G, sum[2] + c.B, sum[3] + c.A};
            }
            const auto mean = [&](std::size_t i) { return static_cast<std::uint8_t>(sum[i] / 4); };
            half.At(x, y) = {mean(0), mean(1), mean(2), mean(3)};
        }
    return half;
}

Picture DecodeLimited(const std::string& bytes, int limit) {
    Picture picture = Picture::Decode(bytes);
    // The limit counts halvings, not pixels, and they stop once the longer side is at most 64.
    // With a limit of 2, 1024 by 512 becomes 256 by 128, but 100 by 40 is halved just once, to 50
    // by 20.
    for (; limit > 0 && std::max(picture.Width, picture.Height) > 64; --limit) picture = Halved(picture);
    return picture;
}

/// Maps of directions and amounts say so in their names.
TextureContent ContentOf(const std::string& path) {
    for (const char* word : {"_Normal", "_Roughness", "_AmbientOcclusion", "_Mask"})
        if (path.find(word) != std::string::npos) return TextureContent::Data;
    return TextureContent::Colors;
}

// Decoding happens here, possibly on a worker; the texture itself is made in the returned
// function. That function moves the pixels out of the shared picture, so it can be run only once.
Resources::Finish ReadTexture(const std::string& path, const std::string& bytes) {
    const int limit = Quality::Current().TextureLimit;
    auto picture = std::make_shared<Picture>(DecodeLimited(bytes, limit));
    return [path, picture, limit]() -> Asset {
        TextureOptions options;
        options.Content = ContentOf(path);
        auto texture = std::make_shared<Texture>(std::move(*picture), options);
        texture->Name = path.substr(path.rfind('/') + 1);
        // Decodes the file anew with the limit of the first load, so the size stays the same even
        // if the quality has changed since. It holds just the path and the limit and keeps no
        // pixels alive.
        texture->Source = [path, limit] { return DecodeLimited(Resources::ReadFile(path).value_or(""), limit); };
        texture->ForgetPixels();
        return texture;
    };
}

// The clip is named after the file without folder and ending: "Rain/Soft.ogg" gives "Soft".
Resources::Finish ReadSound(const std::string& path, std::string bytes) {
    const std::string name = path.substr(path.rfind('/') + 1);
    auto clip = std::make_shared<AudioClip>(name.substr(0, name.rfind('.')), std::move(bytes));
    return [clip]() -> Asset {
        SoundDevice::Prepare(clip);
        return clip;
    };
}

// `Texture` stands before `Picture` and `Model` before `Clip`, though they share endings, so a
// load without a type takes a .png for a texture and a .glb for a model.
std::vector<ResourceKind> BuiltInKinds() {
    const std::vector<std::string> pictures{".png", ".jpg"};
    return {{typeid(Texture), pictures, ReadTexture},
            {typeid(Picture), pictures,
             [](const std::string&, const std::string& bytes) -> Resources::Finish {
                 auto picture = std::make_shared<Picture>(Picture::Decode(bytes));
                 return [picture]() -> Asset { return picture; };
             }},
            {typeid(AudioClip), {".ogg"}, ReadSound},
            {typeid(Model), {".glb"}, Model::Read},
            {typeid(Clip), {".glb"}, Clip::Read},
            {typeid(std::string), {".txt", ".json"}, [](const std::string&, std::string bytes) -> Resources::Finish {
                 auto text = std::make_shared<std::string>(std::move(bytes));
                 return [text]() -> Asset { return text; };
             }}};
}

// --- what is known ----------------------------------------------------------------------------------------------

using AssetKey = std::pair<std::string, std::type_index>;

struct ResourceState {
    std::string Folder = "assets";
    std::vector<ResourceKind> Kinds = BuiltInKinds();
    // The type is part of the key, so one path can lead to several things of different kinds.
    std::map<AssetKey, std::function<Asset()>> Makers;
    /// Null for what is missing.
    std::map<AssetKey, Asset> Known;
};

ResourceState& TheResources() {
    static auto& state = *new ResourceState;
    return state;
}

/// The whole path of a file.
std::optional<std::string> Locate(const std::string& file) {
    // A file in the first folder hides one of the same name in the second.
    for (const std::string& folder : {TheResources().Folder, std::string(BRIMVALE_FETCHED)})
        if (std::string path = folder + "/" + file; base::Files::Current().Exists(path)) return path;
    return std::nullopt;
}

// Gives the path with its ending but without the folder, as `ReadFile` looks for the folder
// itself.
std::optional<std::string> FileOf(const std::string& path, const ResourceKind& kind) {
    for (const std::string& ending : kind.Endings)
        if (Locate(path + ending)) return path + ending;
    return std::nullopt;
}

/// Fonts are large and seldom read whole, so they stay in their files.
std::optional<std::string> FontFileOf(const std::string& path) { return Locate(path + ".ttf"); }

// Points into the list of kinds, so it must not be kept across a call of `AddKind`, which can move
// the elements.
const ResourceKind* FindKind(std::type_index type) {
    const auto& kinds = TheResources().Kinds;
    const auto kind =
        std::find_if(kinds.begin(), kinds.end(), [&](const ResourceKind& known) { return known.Type == type; });
    return kind != kinds.end() ? &*kind : nullptr;
}

/// The first kind that has something at the path.
std::type_index KindAt(const std::string& path) {
    // Makers go before files here, as they do in `LoadKind`.
    for (const auto& [key, make] : TheResources().Makers)
        if (key.first == path) return key.second;
    for (const ResourceKind& kind : TheResources().Kinds)
        if (FileOf(path, kind)) return kind.Type;
    // With no maker, file or font at the path, it is taken for the name of a shader.
    return FontFileOf(path) ? typeid(Font) : typeid(Shader);
}

} // namespace

void Resources::SetFolder(std::string folder) {
    ResourceState& state = TheResources();
    state.Folder = std::move(folder);
    // Things already loaded stay as they are; only the misses go, since the new folder may have
    // them.
    std::erase_if(state.Known, [](const auto& entry) { return !entry.second; });
}

std::string Resources::FindFolder() {
    const std::unique_ptr<char, void (*)(void*)> place(SDL_GetBasePath(), SDL_free);
    const std::filesystem::path program = place ? place.get() : "";
    // From "/opt/game/bin/" it tries that folder, then "/opt/game" and "/opt", and stops at the
    // root. When SDL gives no path, nothing is tried and the error follows.
    for (auto folder = program; folder.has_relative_path(); folder = folder.parent_path())
        if (base::Files::Current().Exists(folder / "assets/Shaders")) return folder / "assets";
    throw base::InvalidOperationError("The game's files are missing: there is no folder \"assets\" beside " +
                                      program.string());
}

void Resources::RequireShaders() {
    // The names come as one text with commas between them, fixed when the program was built; the
    // first that is missing raises.
    std::istringstream names(BRIMVALE_SHADERS);
    for (std::string name; std::getline(names, name, ',');)
        if (!Locate(name))
            throw base::InvalidOperationError("The game's files are incomplete: " + name + " is missing.");
}

std::optional<std::string> Resources::ReadFile(std::string_view path) {
    const auto file = Locate(std::string(path));
    return file ? std::optional(base::Files::Current().Read(*file)) : std::nullopt;
}

std::vector<std::string> Resources::List(const std::string& folder) {
    std::vector<std::string> paths;
    if (const auto found = Locate(folder))
        for (const std::string& name : base::Files::Current().List(*found))
            paths.push_back(folder + "/" + name.substr(0, name.rfind('.')));
    // "Oak.glb" and "Oak.png" both become "Oak" and are listed once. Only neighbours are compared,
    // so this counts on a sorted listing.
    return {paths.begin(), std::unique(paths.begin(), paths.end())};
}

void Resources::Trim() {
    // A count of 1 means that just this table holds it. Misses have a count of 0 and so stay
    // remembered.
    std::erase_if(TheResources().Known, [](const auto& entry) { return entry.second.use_count() == 1; });
}

void Resources::AddKind(std::type_index kind, std::vector<std::string> endings, Reader read) {
    auto& kinds = TheResources().Kinds;
    // A kind that is added again replaces the earlier one and moves to the end of the order.
    std::erase_if(kinds, [&](const ResourceKind& known) { return known.Type == kind; });
    kinds.push_back({kind, std::move(endings), std::move(read)});
}

void Resources::AddMaker(std::string path, std::type_index kind, std::function<Asset()> make) {
    const AssetKey key(std::move(path), kind);
    // Without this, an earlier result, even a miss, would keep the new function from ever being
    // called. Those who hold the old object keep it.
    TheResources().Known.erase(key);
    TheResources().Makers[key] = std::move(make);
}

// A maker goes before everything else, then shaders and fonts, which have their own ways to load,
// and then files by ending. The type has no const in it, as `typeid` ignores that: `Load<const
// Model>` and `Load<Model>` share one entry.
Asset Resources::LoadKind(std::string_view path, std::type_index type) {
    ResourceState& state = TheResources();
    const AssetKey key(path, type);
    if (const auto known = state.Known.find(key); known != state.Known.end()) return known->second;
    Asset asset;
    Guarded("Resource " + key.first, [&] {
        const ResourceKind* kind = FindKind(type);
        if (const auto maker = state.Makers.find(key); maker != state.Makers.end())
            asset = maker->second();
        else if (type == typeid(Shader))
            asset = std::const_pointer_cast<Shader>(Shader::Find(path));
        else if (const auto font = type == typeid(Font) ? FontFileOf(key.first) : std::nullopt)
            asset = Font::Open(key.first, *font);
        else if (const auto file = kind ? FileOf(key.first, *kind) : std::nullopt)
            asset = kind->Read(*file, ReadFile(*file).value_or(""))();
    });
    // A null is stored as well, so a miss is not searched for again until `SetFolder` or
    // `AddMaker` clears it.
    return state.Known[key] = asset;
}

std::shared_ptr<ResourceRequest> Resources::Request(std::string_view path, std::optional<std::type_index> type) {
    auto request = std::make_shared<ResourceRequest>();
    const std::string name(path);
    request->_kind = type ? *type : KindAt(name);
    const AssetKey key(name, request->_kind);
    // Runs on the main thread and fills the request through the ordinary load, so it gets the very
    // object that a direct `Load` gives.
    const auto finish = [request, key] {
        request->_asset = LoadKind(key.first, key.second);
        request->_done = true;
    };
    const ResourceKind* kind = FindKind(request->_kind);
    // Only a file that still has to be read is work for a worker. Makers, known things, fonts and
    // shaders leave this empty.
    const auto file = kind && !TheResources().Makers.contains(key) && !TheResources().Known.contains(key)
                          ? FileOf(name, *kind)
                          : std::nullopt;
    if (!file) {
        // Nothing for a worker to do; it is finished in the next frame all the same.
        Tasks::Post(finish);
        return request;
    }
    const auto start = BackgroundFirst ? &Tasks::StartFirst : &Tasks::Start;
    (Tasks::Current().*start)([key, finish, read = kind->Read, file = *file] {
        Finish last;
        Guarded("Resource " + key.first, [&] { last = read(file, ReadFile(file).value_or("")); });
        Tasks::Post([key, finish, last = std::move(last)] {
            // Somebody may have loaded it at once in the meantime.
            if (!TheResources().Known.contains(key)) {
                // The entry is made before the last step, so a failed read leaves a null behind
                // and `finish` does not read the file again on the main thread. When two requests
                // decode the same file, the second result is dropped and both get the first
                // object.
                Asset& asset = TheResources().Known[key];
                if (last) Guarded("Resource " + key.first, [&] { asset = last(); });
            }
            finish();
        });
    });
    return request;
}

} // namespace engine
