#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/render/Mesh.h"

namespace presentation {

/// Sews clothes onto the skin of modelled athletes. A dressed mesh is the body without the skin that cloth covers, with
/// garments cut from the body's own surface, on the same bones. What was sewn once is kept, so that all who wear the
/// same share one mesh. Main thread only; the sewing itself runs on workers.
///
/// Texture channel 1 of a dressed mesh is the place on the standing body: sideways, up, and backward. Channel 2 holds
/// the code of the garment and its lift: by how much a vertex sinks against its normal when the garment is not worn.
class AthleteClothing {
public:
    using MeshPtr = std::shared_ptr<engine::Mesh>;

    // Codes of garments.
    static constexpr float Skin = 0.0f;
    static constexpr float Shirt = 1.0f;
    static constexpr float Shorts = 2.0f;
    static constexpr float Shoe = 3.0f;
    static constexpr float KneePad = 8.0f;
    /// Added on the rim that leads from an edge of cloth back to the skin.
    static constexpr float Inside = 4.0f;

    /// Where a body wears its clothes, in metres on the standing body: three heights, and half a width.
    struct Lines {
        float Hip = 0.0f;
        float Neck = 0.0f;
        float Knee = 0.0f;
        float Shoulder = 0.0f;
        /// The hem of the shorts lies so far from the knee (0) to the hip (1); below 0 they are trousers.
        float ShortsLength = 0.25f;
    };

    /// What a modelled uniform covers, in the same metres. Without one, all is zero.
    struct VolleyCover {
        /// Two stretches of arm under sleeves; the sides have their signs. An empty one ends where it begins.
        struct Span {
            float From = 0.0f;
            float To = 0.0f;

            friend bool operator==(const Span&, const Span&) = default;
        };
        struct Collar {
            float Front = 0.0f;
            float Back = 0.0f;
            float Side = 0.0f;
            /// From the middle to the side of the neck.
            float HalfWidth = 0.0f;
        };

        float ShortsHem = 0.0f;
        float ShortsTop = 0.0f;
        float SleeveEnd = 0.0f;
        float Armpit = 0.0f;
        Collar Neckline{};
        std::array<Span, 2> Arms{};

        bool IsWorn() const { return SleeveEnd > 0.0f; }
        bool HasNeckline() const { return Neckline.Side > 0.0f; }
        /// `front` is 1 before the body and 0 behind it.
        float NecklineAt(float aside, float front) const;
        /// How far inside a sleeve the skin at `x` lies; far below zero without any.
        float ArmCover(float x) const;

        /// Necklines and sleeves are measured on meshes, and need not agree to the last bit.
        friend bool operator==(const VolleyCover& a, const VolleyCover& b);
    };

    /// Bones from which a loose shirt hangs, as the body's renderer numbers them.
    struct Hanger {
        /// Negative for none.
        int Pelvis = -1;
        /// The two thighs.
        std::vector<int> Legs;
    };

    struct Order {
        AthleteClothing::Lines Lines;
        AthleteClothing::Hanger Hanger;
        /// A modelled kit is worn over the body: only knee pads are sewn, and the skin under the kit is left out.
        bool Modelled = false;
        /// Shorts are sewn all the same.
        bool ShellShorts = false;
        VolleyCover Volley;
    };

    /// Asks those who dress athletes to call `DressLater`.
    static inline bool SewInBackground = false;

    /// Sews at once, after all that is being sewn before it. A body that cannot be dressed comes back as it is.
    static MeshPtr Dress(const MeshPtr& body, const Order& order);
    /// Null when a worker has yet to sew: `then` gets the mesh later. Otherwise the answer, and `then` is not called.
    static MeshPtr DressLater(const MeshPtr& body, const Order& order, std::function<void(const MeshPtr&)> then);

    static bool IsSewing();
    /// Hands out what the oldest order has become, if it is done; `wait` waits for it. Whether any orders remain.
    static bool FinishSewing(bool wait);
    static bool IsDressed(const engine::Mesh* mesh);

private:
    struct Key;
    struct Sewn;
    struct Sewing;
    struct Workshop;
};

} // namespace presentation
