#include "presentation/imported_athlete/KitAppearance.h"

#include <gtest/gtest.h>

#include "app/catalogues/KitCatalog.h"
#include "app/catalogues/ShoeCatalog.h"

using engine::Color;

namespace presentation {
namespace {

TEST(KitAppearance, TrimIsDarkOnLightShirtsOnly) {
    constexpr Color Dark{0.06f, 0.1f, 0.17f};
    constexpr Color Light{0.98f, 0.98f, 0.91f};
    EXPECT_EQ(KitAppearance::Trim(Color::White), Dark);
    // Alpha plays no part: a bright shirt with an alpha of 0 still gets the dark trim.
    EXPECT_EQ(KitAppearance::Trim(Color{0.0f, 1.0f, 0.6f, 0.0f}), Dark);
    EXPECT_EQ(KitAppearance::Trim(Color::Black), Light);
    EXPECT_EQ(KitAppearance::Trim({1.0f, 0.0f, 0.0f}), Light);
}

TEST(KitAppearance, OptionalColoursOfAKitAreFilledIn) {
    app::KitDefinition kit = app::KitCatalog::Resolve("no such kit");
    // An unknown id still resolves to a kit, and both ways of asking must arrive at the same one.
    EXPECT_EQ(KitAppearance::Regular("no such kit"), KitAppearance::ToColor(kit.Shirt));
    kit.Number.reset();
    kit.Gradient.reset();
    EXPECT_EQ(KitAppearance::Number(kit), KitAppearance::Trim(KitAppearance::ToColor(kit.Shirt)));
    // No gradient is expressed as an alpha of 0, not as a missing value.
    EXPECT_EQ(KitAppearance::Gradient(kit).A, 0.0f);
    EXPECT_EQ(KitAppearance::LiberoGradient(kit).A, 0.0f);
    // Its own number colour holds, however badly it reads.
    kit.Number = kit.Shirt;
    kit.Gradient = kit.Trim;
    EXPECT_EQ(KitAppearance::Number(kit), KitAppearance::ToColor(kit.Shirt));
    EXPECT_EQ(KitAppearance::Gradient(kit), KitAppearance::ToColor(kit.Trim));
    // The libero's gradient takes the shirt colour, where the regular one takes the kit's
    // gradient.
    EXPECT_EQ(KitAppearance::LiberoGradient(kit), KitAppearance::ToColor(kit.Shirt));
}

TEST(KitAppearance, ShoesTakeTheirStripeFromTheKit) {
    for (const auto* shoe : app::ShoeCatalog::All()) {
        const auto& kit = app::KitCatalog::Resolve(app::KitCatalog::DefaultId);
        const auto colors = KitAppearance::Footwear(*shoe, kit);
        EXPECT_EQ(colors.Band, KitAppearance::ToColor(app::ShoeCatalog::Stripe(*shoe, kit)));
        EXPECT_EQ(colors.Cut, shoe->Cut == app::ShoeCut::High ? 1.0f : 0.0f);
    }
}

} // namespace
} // namespace presentation
