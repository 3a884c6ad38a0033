#include <algorithm>

#include "base/RecordJson.h"
#include "engine/core/Log.h"
#include "engine/render/Material.h"
#include "presentation/ball_and_cameras/replays/KillGesture.h"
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
    std::string Model, StrongModel, Beard, FemaleModel, FemaleStrongModel;
    std::vector<std::string> Hairstyles, FemaleHairstyles, Faces, FemaleFaces, Materials, Motions;
    BRIMVALE_FIELDS(Listing, Model, StrongModel, Beard, FemaleModel, FemaleStrongModel, Hairstyles, FemaleHairstyles,
                    Faces, FemaleFaces, Materials, Motions)
};

template <typename Load>
auto Each(const std::vector<std::string>& paths, Load load) {
    std::vector<decltype(load(paths.front()))> loaded;
    for (const std::string& path : paths) loaded.push_back(load(path));
    return loaded;
}

/// One that is missing or damaged has no clip.
MotionRecord LoadMotion(const std::string& path) {
    MotionRecord motion;
    engine::Guarded("Motion " + path, [&] {
        if (const auto text = Resources::ReadFile(path + ".json")) motion = MotionRecord::FromJson(*text);
    });
    return motion;
}

std::shared_ptr<void> MakeLibrary(std::string name, const Listing& list) {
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
                               .Motions = Each(list.Motions, LoadMotion)});
}

std::shared_ptr<void> MakeVariants(std::string, const Listing& list) {
    return std::make_shared<ImportedAthleteVariants>(ImportedAthleteVariants{Each(list.Motions, LoadMotion)});
}

template <typename T, auto Make>
std::shared_ptr<const T> LoadListed(std::string_view path) {
    [[maybe_unused]] static const bool known = [] {
        Resources::AddKind(typeid(T), {".json"}, [](const std::string& file, const std::string& text) {
            return [name = file.substr(0, file.rfind('.')), list = base::FromJson<Listing>(text)] {
                return Make(name, list);
            };
        });
        return true;
    }();
    return Resources::Load<const T>(path);
}

// --- extensions -------------------------------------------------------------------------------------------------

/// What may be added to a library.
struct Sources {
    Library::Ptr Base;
    Variants Extension;
    /// Only for a library that has none.
    Piece FemaleModel{};

    bool operator==(const Sources&) const = default;
};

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

    explicit ExtendedCopy(const char* suffix, Filter takes = nullptr) : _suffix(suffix), _takes(takes) {}

    Library::Ptr Of(const Sources& sources) {
        if (sources != _sources) {
            _library = sources.Base && sources.Base->IsValid() ? Extend(sources) : sources.Base;
            _sources = sources;
        }
        return _library;
    }

private:
    Library::Ptr Extend(const Sources& sources) const {
        const Library& base = *sources.Base;
        ImportedAthleteContent content = base;
        content.Name += _suffix;
        if (sources.Extension)
            for (const MotionRecord& motion : sources.Extension->Motions)
                if (motion.Clip && !base.FindExact(motion.Kind) && (!_takes || _takes(motion.Kind)))
                    content.Motions.push_back(motion);
        if (sources.FemaleModel) {
            content.FemaleModel = sources.FemaleModel;
            content.FemaleHairstyles = FemaleHairShippedApart();
        } else if (content.Motions.size() == base.Motions.size()) {
            return sources.Base;
        }
        const auto copy = std::make_shared<const Library>(std::move(content));
        return copy->IsValid() ? copy : sources.Base;
    }

    const char* _suffix;
    Filter _takes;
    Sources _sources;
    Library::Ptr _library;
};

bool IsCelebration(ImportedMotion kind) { return std::ranges::count(KillGesture::Takes, kind) > 0; }

} // namespace

Variants ImportedAthleteVariants::Load(std::string_view path) {
    return LoadListed<ImportedAthleteVariants, MakeVariants>(path);
}

Library::Ptr Library::Load() { return LoadListed<Library, MakeLibrary>("ImportedAthlete"); }

Library::Ptr Library::LoadWithVariants() {
    static auto& copy = *new ExtendedCopy(" + variants");
    const Ptr shipped = Load();
    if (!shipped) return nullptr;
    return copy.Of({shipped, ImportedAthleteVariants::Load("ImportedAthleteVariants"),
                    shipped->HasFemaleBodies() ? nullptr : engine::Model::Load("AthleteFemale/FemaleSportsAthlete")});
}

Library::Ptr Library::LoadWithMoods() {
    static auto& copy = *new ExtendedCopy(" + moods");
    return copy.Of({LoadWithVariants(), ImportedAthleteVariants::Load(MoodsAsset)});
}

Library::Ptr Library::LoadWithGestures() {
    static auto& copy = *new ExtendedCopy(" + gestures", IsCelebration);
    const Variants gestures = ImportedAthleteVariants::Load(GesturesAsset);
    return copy.Of({LoadWithVariants(), gestures ? gestures : ImportedAthleteVariants::Load(MoodsAsset)});
}

} // namespace presentation
