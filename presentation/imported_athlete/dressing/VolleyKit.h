#pragma once

#include <optional>
#include <utility>

#include "presentation/imported_athlete/clothing/AthleteClothing.h"
#include "presentation/imported_athlete/dressing/ModelledKit.h"

namespace presentation {

/// How a kit is coloured and printed. What is absent follows from the rest.
struct KitPaint {
    engine::Color Shirt;
    std::optional<engine::Color> Trim{};
    std::optional<engine::Color> Shorts{};
    /// An `app::KitPattern`.
    std::int32_t Pattern = 0;
    /// The shirt numbers.
    std::optional<engine::Color> Number{};
    /// The shoulders of a shirt that fades; alpha 0 for none.
    std::optional<engine::Color> Gradient{};
    /// Chooses printed artwork; 0 for none.
    std::int32_t Design = 0;
    std::optional<engine::Color> Accent{};
    /// Trim and accent of the shorts.
    std::optional<std::pair<engine::Color, engine::Color>> ShortsTrim{};
};

/// The volleyball uniform of one body: a jersey in three cuts, of which one shows, and shorts.
class VolleyKit {
public:
    static constexpr std::string_view Jersey = "Kit_Jersey";
    static constexpr std::string_view JerseyCap = "Kit_JerseyCap";
    static constexpr std::string_view JerseyTank = "Kit_JerseyTank";
    static constexpr std::string_view Shorts = "Kit_VShorts";

    /// Whether this device dresses such bodies in it.
    static bool Available(bool female);
    /// Raises `base::InvalidOperationError` for a bone that the body lacks.
    explicit VolleyKit(ImportedBody& body);

    const ModelledKit::Worn& Garments() const { return _garments; }
    /// Which skin lies under it.
    const AthleteClothing::VolleyCover& Cover() const { return _cover; }
    /// The jersey that shows.
    std::string_view ActiveJersey() const { return _isSleeveless ? JerseyTank : Jersey; }

    /// Sleeveless, where there is such a jersey, or with short sleeves.
    void Cut(bool sleeveless);
    /// Tells the cover which arm sleeves are worn with it.
    void WearArmSleeves(const ModelledKit::Worn& kit);
    void Paint(const KitPaint& paint, engine::Color ink);
    /// Nothing to print clears the name.
    void Name(const std::shared_ptr<engine::Texture>& letters, float aspect);
    void Number(const std::shared_ptr<engine::Texture>& digits, std::int32_t number);

private:
    template <typename Change>
    void ForJerseys(const Change& change);

    ModelledKit::Worn _garments;
    AthleteClothing::VolleyCover _shortSleeveCover;
    AthleteClothing::VolleyCover _tankCover;
    AthleteClothing::VolleyCover _cover;
    bool _isSleeveless = false;
};

} // namespace presentation
