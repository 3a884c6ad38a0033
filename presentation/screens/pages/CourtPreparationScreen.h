#pragma once

#include <memory>
#include <optional>

#include "engine/menu/Element.h"

namespace presentation {

class CourtWarmUp;

/// Covers the screen while a match is being built: a court that lays itself out. It may be taken out of the screen and
/// put back.
class CourtPreparationScreen final : public engine::menu::Element {
public:
    /// Seconds in which the court is built and the ball has begun to fly.
    static constexpr double IntroDuration = 4.25;

    explicit CourtPreparationScreen(bool reducedMotion);

    /// Real seconds; none until the intro has been seen.
    std::optional<double> SinceIntroEnd() const;

protected:
    void Handle(engine::menu::Event& event) override;

private:
    const bool _reducedMotion;
    std::shared_ptr<CourtWarmUp> _court;
};

} // namespace presentation
