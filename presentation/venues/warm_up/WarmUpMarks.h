#pragma once

#include <memory>
#include <optional>
#include <utility>
#include <vector>

#include "engine/render/Renderer.h"
#include "engine/scene/Node.h"
#include "engine/text/TextMesh.h"
#include "presentation/training/rules/WarmUpTarget.h"
#include "presentation/venues/warm_up/WarmUpKit.h"

namespace presentation {

/// The drill's targets in the hall, the lit one in gold, and a ring where the last ball came down.
class WarmUpMarks {
public:
    WarmUpMarks(engine::Node& parent, WarmUpKit& kit, float netHeight);

    /// `lit` is one of the targets, or null.
    void Show(const std::vector<WarmUpTarget>& targets, const WarmUpTarget* lit);
    void ShowLanding(const std::optional<engine::Vec3>& landing, bool good);

private:
    /// Null where a mark has no such part.
    struct Mark {
        engine::MeshRenderer* Fill = nullptr;
        engine::MeshRenderer* Edges = nullptr;
        engine::MeshRenderer* Rim = nullptr;
        engine::Node* Flag = nullptr;
        engine::TextMesh* Letter = nullptr;
        engine::Node* Place = nullptr;
    };
    struct Ring {
        float Radius;
        float Width;
        engine::Color Color;
        float Fill;
        float Height;
    };

    Mark Build(const WarmUpTarget& target);
    Mark BuildNetColumn(const WarmUpTarget& target, engine::Node& place);
    Mark BuildCart(const WarmUpTarget& target, engine::Node& place);
    Mark BuildGround(float halfWidth, float halfDepth, engine::Node& place) const;
    void Light(const Mark& mark, const WarmUpTarget& target, bool lit) const;
    void ShowBullseye(const WarmUpTarget* target);
    engine::MeshRenderer* AddRing(const char* name);
    static void Put(engine::MeshRenderer& quad, engine::Vec3 center, const Ring& ring);

    engine::Node& _parent;
    WarmUpKit& _kit;
    float _netHeight;
    std::vector<WarmUpTarget> _shown;
    std::vector<Mark> _marks;
    std::optional<WarmUpTarget> _lit;
    /// Null without its shader: there are no rings then.
    std::shared_ptr<engine::Material> _ringMaterial;
    std::shared_ptr<engine::Mesh> _ringQuad;
    std::vector<engine::MeshRenderer*> _bullseye;
    engine::MeshRenderer* _landing = nullptr;
};

} // namespace presentation
