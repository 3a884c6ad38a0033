#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "presentation/imported_athlete/KitAppearance.h"
#include "presentation/imported_athlete/dressing/VolleyKit.h"

namespace presentation {

/// What marks a computer club's kit.
struct OpponentIdentity {
    /// Chooses the artwork; 0 for none.
    std::int32_t Motif = 0;
    std::shared_ptr<engine::Texture> Crest{};
    engine::Color Accent = engine::Color::Clear;
    engine::Color ShortsAccent = engine::Color::Clear;
};

/// Skin, eyes, hair and clothes of one body. Athletes wear modelled clothes where the device allows them, all others
/// clothes that are sewn onto their skin.
class BodyDressing {
public:
    /// The body has its face and hair, and its true shape.
    BodyDressing(ImportedBody& body, engine::Color shirt);
    BodyDressing(const BodyDressing&) = delete;
    BodyDressing& operator=(const BodyDressing&) = delete;

    /// Takes off whatever marked another club. Without shoes they are plain ones.
    void SetKit(const KitPaint& paint, const std::optional<KitAppearance::ShoeColors>& shoes = {});
    void SetShoes(const KitAppearance::ShoeColors& shoes);
    /// After `SetKit`.
    void SetOpponentIdentity(const OpponentIdentity& identity);
    /// On the back; nothing for an empty one.
    void SetJerseyName(std::string name);
    /// Sleeveless, or with short sleeves.
    void SetUniformCut(bool sleeveless);

private:
    void PaintBody();
    void WearKit();
    void ShowArmSleeves(bool shown);
    /// Cuts the clothes that are sewn on, and leaves out the skin under all others.
    void Sew();

    void PaintShell(const KitPaint& paint, engine::Color ink, const KitAppearance::ShoeColors& shoes);
    void PaintModelledKit(const KitPaint& paint, engine::Color ink);
    void Mark(const OpponentIdentity& identity);
    void SetJerseyNumber();
    /// Those that are not part of the volleyball uniform.
    template <typename Change>
    void ForShirts(const Change& change);

    ImportedBody& _body;
    std::optional<ModelledKit::Worn> _kit;
    std::optional<VolleyKit> _volley;
    /// The body's own material, with the shirt and shorts that are painted on it.
    std::shared_ptr<engine::Material> _shell;
    engine::Ref<engine::SkinnedMeshRenderer> _skin;
    /// As it was before clothes were cut for it.
    std::shared_ptr<engine::Mesh> _bareSkin;
    AthleteClothing::Order _order;
    /// Replaced with each cut, so that an earlier one that comes late finds nobody.
    std::shared_ptr<int> _awaited;
    std::string _name;
    std::int32_t _nameDesign = 0;
};

} // namespace presentation
