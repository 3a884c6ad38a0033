#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/render/Renderer.h"
#include "presentation/imported_athlete/ImportedBody.h"

namespace presentation {

/// Clothes that were modelled apart from the body and hang on its bones.
class ModelledKit {
public:
    static constexpr std::string_view Top = "Kit_Top";
    static constexpr std::string_view Shorts = "Kit_Shorts";
    static constexpr std::string_view Socks = "Kit_Socks";
    static constexpr std::string_view Shoes = "Kit_Shoes";
    static constexpr std::string_view SleeveLeft = "Kit_SleeveL";
    static constexpr std::string_view SleeveRight = "Kit_SleeveR";
    /// Where clothes and their pictures are kept.
    static constexpr const char* Folder = "AthleteKit/";

    struct Garment {
        std::string Name;
        engine::Ref<engine::SkinnedMeshRenderer> Renderer;
        /// The first of the renderer's; a rim may be drawn over it.
        std::shared_ptr<engine::Material> Fabric;
    };
    /// What one body wears. The clothes themselves lie below the body's model, and go with it.
    struct Worn {
        std::vector<Garment> Garments;
        /// The shoes as they were modelled, before they take the shape of a design.
        std::shared_ptr<engine::Mesh> ShoeBaseMesh;

        /// Null without it.
        const Garment* Find(std::string_view garment) const;
        engine::Material* MaterialOf(std::string_view garment) const;

        // Each does nothing for a garment that is not worn.
        void Show(std::string_view garment, bool shown) const;
        void Paint(std::string_view garment, engine::Color main, engine::Color panels, engine::Color piping) const;
    };

    /// Whether this device dresses such bodies in modelled clothes.
    static bool Available(bool female);
    /// Socks, shoes, sleeves, top and shorts. Raises `base::InvalidOperationError` for a bone that the body lacks.
    static Worn Dress(ImportedBody& body);
    /// Whatever clothes a file holds.
    static Worn DressIn(ImportedBody& body, const engine::Model& clothes);
    /// The file of clothes for a body: coarser for a reduced one, where there is such a file.
    static std::shared_ptr<const engine::Model> ClothesFor(const ImportedBody& body, const std::string& name);
};

} // namespace presentation
