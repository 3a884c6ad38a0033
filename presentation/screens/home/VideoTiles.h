#pragma once

#include <string>
#include <utility>
#include <vector>

#include "app/profile/ProfileTypes.h"
#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// Beside the team on the home screen: a free video for gold and one for gems, or how long the next one takes.
class VideoTiles final : public MenuScreen {
public:
    using MenuScreen::MenuScreen;

    void Build(Element& band);
    void OnTick() override;
    void OnRebuild() override { _clocks.clear(); }

    /// Minutes and seconds.
    static std::string ClockFor(std::int64_t ticks);

private:
    using Kind = app::RewardClaimKind;
    struct Offer;

    void AddTile(Element& column, const Offer& offer, const std::string& day, std::int64_t now);
    void Watch(Kind kind);
    void TickVideoClocks();
    /// The trusted time, or the device's own without one.
    std::int64_t Now();

    std::vector<std::pair<Label*, Kind>> _clocks;
    float _nextTick = 0.0f;
};

} // namespace presentation
