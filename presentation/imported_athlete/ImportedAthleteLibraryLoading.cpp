/*
 * Turns JSON listings into libraries and sets of extra motions, and builds larger libraries from
 * them. The public loads first make both kinds of listing known to Resources. The reader
 * registered there parses a listing and reads its motions, then returns a function that loads the
 * models and makes the object. The extending loads are stacked: moods and gestures build on
 * LoadWithVariants, which builds on Load. Each keeps its last result, so unchanged sources give
 * the same pointer, by which the next layer knows its own base as unchanged.
 */
#include <algorithm>
#include <map>

#include "base/RecordJson.h"
#include "engine/core/Log.h"
#include "engine/render/Material.h"
#include "presentation/body/KillGesture.h"
#include "presentation/imported_athlete/ImportedAthleteLibrary.h"

namespace presentation {

namespace {

using engine::Resources;
using Library = ImportedAthleteLibrary;
using Piece = Library::Piece;
using Variants = std::shared_ptr<const ImportedAthleteVariants>;

constexpr const char* MoodsAsset = "ImportedAthleteMoods";

// --- files ------------------------------------------------------------------------------------------------------

/// Everything by its resource path. An extension has only motions.
struct Listing {
    // These names are also the keys in the JSON text, by way of the field list below.
    std::string Model, StrongModel, Beard, FemaleModel, FemaleStrongModel;
    std::vector<std::string> Hairstyles, FemaleHairstyles, Faces, FemaleFaces, Materials, Motions;
    BRIMVALE_FIELDS(Listing, Model, StrongModel, Beard, FemaleModel, FemaleStrongModel, Hairstyles, FemaleHairstyles,
                    Faces, FemaleFaces, Materials, Motions)
};

// The result has one entry for each path, in the same order. An empty list is fine, since
// paths.front() stands only inside decltype and is not evaluated.
template <typename Load>
auto Each(const std::vector<std::string>& paths, Load load) {
    std::vector<decltype(load(paths.front()))> loaded;
    for (const std::string& path : paths) loaded.push_back(load(path));
    return loaded;
}

using Motions = std::vector<MotionRecord>;

/// A motion that is missing or damaged has no clip. The whole of it is read here, so that a worker can do so; motions
/// that share a clip still do.
Motions ReadMotions(const std::vector<std::string>& paths) {
    // Lives for one call, so clips are shared within a listing but not between two listings.
    std::map<std::string, std::shared_ptr<const engine::Clip>> clips;
    const auto read = [&](const std::string& path) {
        // A path seen for the first time gets a null entry. If its file cannot be read the entry
        // stays null, and the next motion that names it tries again.
        auto& clip = clips[path];
        if (const auto bytes = clip ? std::nullopt : Resources::ReadFile(path + ".glb"))
            clip = std::static_pointer_cast<const engine::Clip>(engine::Clip::Read(path + ".glb", *bytes)());
        return clip;
    };
    // The record is assigned only once it has been parsed completely, so a failure leaves a
    // default one, which still takes its place in the list.
    return Each(paths, [&](const std::string& path) {
        MotionRecord motion;
        engine::Guarded("Motion " + path, [&] {
            if (const auto text = Resources::ReadFile(path + ".json")) motion = MotionRecord::FromJson(*text, read);
        });
        return motion;
    });
}

// Has the same signature as MakeVariants, so that either can be the `Make` of KnowListings.
std::shared_ptr<void> MakeLibrary(std::string name, const Listing& list, const Motions& motions) {
    const auto load = engine::Model::Load;
    return std::make_shared<Library>(
        ImportedAthleteContent{.Name = std::move(name),
                               .Model = load(list.Model),
                               .StrongModel = load(list.StrongModel),
                               .Hairstyles = Each(list.Hairstyles, load),
                               .Beard = load(list.Beard),
                               .FemaleModel = load(list.FemaleModel),
                               .FemaleStrongModel = load(list.FemaleStrongModel),
                               .FemaleHairstyles = Each(list.FemaleHairstyles, load),
                               .Faces = Each(list.Faces, load),
                               .FemaleFaces = Each(list.FemaleFaces, load),
                               .Materials = Each(list.Materials, Resources::Load<engine::Material>),
                               .Motions = motions});
}

// Only the motions count here; models named in such a listing are not loaded.
std::shared_ptr<void> MakeVariants(std::string, const Listing&, const Motions& motions) {
    return std::make_shared<ImportedAthleteVariants>(ImportedAthleteVariants{motions});
}

/// Makes files of that kind known before any is asked for.
template <typename T, auto Make>
void KnowListings() {
    // A static local of a template exists once for each pair of arguments, so each kind is added a
    // single time however often the loads are called.
    [[maybe_unused]] static const bool known = [] {
        Resources::AddKind(typeid(T), {".json"}, [](const std::string& file, const std::string& text) {
            const auto list = base::FromJson<Listing>(text);
            // "ImportedAthlete.json" gives the name "ImportedAthlete". The function holds its own
            // copies of everything it needs, because `file` and `text` may be gone when it is
            // called.
            return [name = file.substr(0, file.rfind('.')), list, motions = ReadMotions(list.Motions)] {
                return Make(name, list, motions);
            };
        });
        return true;
    }();
}

void KnowAllListings() {
    KnowListings<Library, MakeLibrary>();
    KnowListings<ImportedAthleteVariants, MakeVariants>();
}

/// Clothes come with the bodies, or the first athlete to be dressed would wait for them.
void LoadClothesInBackground() {
    // Holds the requests until the program ends. Later calls find the list filled and start
    // nothing; if no clothes were listed, the next call looks again.
    static auto& clothes = *new std::vector<std::shared_ptr<engine::ResourceRequest>>;
    if (clothes.empty())
        for (const std::string& path : Resources::List("AthleteKit"))
            clothes.push_back(Resources::LoadInBackground(path));
}

// --- extensions -------------------------------------------------------------------------------------------------

/// What may be added to a library.
struct Sources {
    Library::Ptr Base;
    Variants Extension;
    /// Only for a library that has none.
    Piece FemaleModel{};

    // Compares the pointers, not what they point to: a library loaded anew counts as another
    // source even with equal content.
    bool operator==(const Sources&) const = default;
};

// A style that does not load is left out, where Each would keep its place in the list.
std::vector<Piece> FemaleHairShippedApart() {
    std::vector<Piece> styles;
    for (const std::string& path : Resources::List("AthleteFemale"))
        if (path.starts_with("AthleteFemale/Hair_"))
            if (Piece style = engine::Model::Load(path)) styles.push_back(std::move(style));
    return styles;
}

/// A library with more in it, kept for as long as it is asked for from the same sources.
class ExtendedCopy {
public:
    using Filter = bool (*)(ImportedMotion);

    // Without a filter, every kind of motion is accepted.
    explicit ExtendedCopy(const char* suffix, Filter takes = nullptr) : _suffix(suffix), _takes(takes) {}

    // Remembers a single result. Holding the sources keeps their objects alive, so a new object
    // cannot turn up at an old address and pass for the same one.
    Library::Ptr Of(const Sources& sources) {
        if (sources != _sources) {
            // A base that is null or not valid is handed on as it is. The sources are noted only
            // afterwards, so that an exception while extending leads to another try at the next
            // call.
            _library = sources.Base && sources.Base->IsValid() ? Extend(sources) : sources.Base;
            _sources = sources;
        }
        return _library;
    }

private:
    // What the base has goes first: an extension adds only kinds that the base lacks. The copy
    // shares the models and clips with the base through their pointers.
    Library::Ptr Extend(const Sources& sources) const {
        const Library& base = *sources.Base;
        ImportedAthleteContent content = base;
        content.Name += _suffix;
        if (sources.Extension)
            for (const MotionRecord& motion : sources.Extension->Motions)
                if (motion.Clip && !base.FindExact(motion.Kind) && (!_takes || _takes(motion.Kind)))
                    content.Motions.push_back(motion);
        // The hairstyles are replaced together with the body, even if none are found.
        if (sources.FemaleModel) {
            content.FemaleModel = sources.FemaleModel;
            content.FemaleHairstyles = FemaleHairShippedApart();
        } else if (content.Motions.size() == base.Motions.size()) {
            // Nothing was added, so the base itself serves. With 40 motions before and after, no
            // copy under another name is made.
            return sources.Base;
        }
        // The constructor checks the whole content again; one invalid motion from the extension is
        // enough to fall back to the base.
        const auto copy = std::make_shared<const Library>(std::move(content));
        return copy->IsValid() ? copy : sources.Base;
    }

    const char* _suffix;
    Filter _takes;
    Sources _sources;
    Library::Ptr _library;
};

} // namespace

Variants ImportedAthleteVariants::Load(std::string_view path) {
    KnowAllListings();
    return Resources::Load<const ImportedAthleteVariants>(path);
}

Library::Ptr Library::Load() {
    KnowAllListings();
    return Resources::Load<const Library>(Asset);
}

// Every path other than Asset is loaded as an extension. The request returned for the library does
// not cover the clothes, which are requested separately.
std::shared_ptr<engine::ResourceRequest> Library::LoadInBackground(std::string_view path) {
    KnowAllListings();
    if (path != Asset) return Resources::LoadInBackground<const ImportedAthleteVariants>(path);
    LoadClothesInBackground();
    return Resources::LoadInBackground<const Library>(path);
}

Library::Ptr Library::LoadWithVariants() {
    static auto& copy = *new ExtendedCopy(" + variants");
    const Ptr shipped = Load();
    if (!shipped) return nullptr;
    // The female body shipped apart is loaded only if the library has none of its own.
    return copy.Of({shipped, ImportedAthleteVariants::Load("ImportedAthleteVariants"),
                    shipped->HasFemaleBodies() ? nullptr : engine::Model::Load("AthleteFemale/FemaleSportsAthlete")});
}

// Where the variants and the moods both have a kind, the variants win, because they are already in
// the base.
Library::Ptr Library::LoadWithMoods() {
    static auto& copy = *new ExtendedCopy(" + moods");
    return copy.Of({LoadWithVariants(), ImportedAthleteVariants::Load(MoodsAsset)});
}

Library::Ptr Library::LoadWithGestures() {
    static auto& copy = *new ExtendedCopy(" + gestures", KillGesture::IsTake);
    // Without a listing of gestures, the moods serve as the source, and the filter takes only the
    // scorer's motions from them.
    const Variants gestures = ImportedAthleteVariants::Load(GesturesAsset);
    return copy.Of({LoadWithVariants(), gestures ? gestures : ImportedAthleteVariants::Load(MoodsAsset)});
}

} // namespace presentation
