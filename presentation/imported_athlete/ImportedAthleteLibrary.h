#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/models/Model.h"
#include "gameplay/physics/AthleteActionProfile.h"
#include "presentation/imported_athlete/MotionRecord.h"

namespace presentation {

/// All that modelled athletes are made from. Whatever is missing is null.
struct ImportedAthleteContent {
    using Piece = std::shared_ptr<const engine::Model>;

    std::string Name;
    /// The male body; the only one that is required.
    Piece Model;
    Piece StrongModel;
    std::vector<Piece> Hairstyles;
    Piece Beard;
    Piece FemaleModel;
    Piece FemaleStrongModel;
    std::vector<Piece> FemaleHairstyles;
    /// Each takes the place of a body's own head, eyes and brows.
    std::vector<Piece> Faces;
    std::vector<Piece> FemaleFaces;
    /// When there are any, they take the place of the bodies' own.
    std::vector<std::shared_ptr<engine::Material>> Materials;
    std::vector<MotionRecord> Motions;
};

/// Further motions that may be shipped beside the library.
struct ImportedAthleteVariants {
    std::vector<MotionRecord> Motions;

    /// Null when there is none.
    static std::shared_ptr<const ImportedAthleteVariants> Load(std::string_view path);
};

/// The bodies and motions, checked once when they are put together and only read from then on.
class ImportedAthleteLibrary : public ImportedAthleteContent {
public:
    using Motion = MotionRecord;
    using BodySupport = presentation::BodySupport;
    using Ptr = std::shared_ptr<const ImportedAthleteLibrary>;

    static constexpr const char* Asset = "ImportedAthlete";
    static constexpr const char* GesturesAsset = "ImportedAthleteGestures";
    /// Metres.
    static constexpr float BlockStepTwoUpTo = 1.2f;
    static constexpr float BlockStepThreeUpTo = 2.5f;

    explicit ImportedAthleteLibrary(ImportedAthleteContent content);

    // Each is null without the resource "ImportedAthlete". An extension that is missing or spoils the library is left
    // out. While their files stay the same, so does the answer.
    /// As it is shipped.
    static Ptr Load();
    /// The library itself, or an extension; workers read the motions.
    static std::shared_ptr<engine::ResourceRequest> LoadInBackground(std::string_view path);
    /// With other takes of its motions, and with a female body that is shipped apart.
    static Ptr LoadWithVariants();
    /// Those of `LoadWithVariants`, and all moods of the menus.
    static Ptr LoadWithMoods();
    /// Those of `LoadWithVariants`, and what a scorer celebrates with.
    static Ptr LoadWithGestures();

    /// Whether athletes can be built from it.
    bool IsValid() const { return _valid; }
    bool HasFemaleBodies() const { return FemaleModel != nullptr; }

    /// Null when there is none.
    const Motion* FindExact(ImportedMotion kind) const;
    /// The ready stance where that motion is missing.
    const Motion* Find(ImportedMotion kind) const;
    /// For a ball so many metres to the right.
    ImportedMotion DigFor(float lateral) const;
    std::optional<ImportedMotion> BlockStepFor(float metres, bool right) const;

    static ImportedMotion ActionMotion(gameplay::AthleteActionKind kind);
    static bool NotOnWomen(ImportedMotion motion);
    static bool IsMood(ImportedMotion motion);
    static bool IsBlockStep(ImportedMotion motion);
    /// Whether `motion` is another take of `own`.
    static bool IsVariantOf(ImportedMotion motion, ImportedMotion own);

private:
    bool Check() const;

    bool _valid;
};

} // namespace presentation
