#pragma once

#include <memory>
#include <string>

#include "engine/core/Color.h"
#include "engine/render/Texture.h"

namespace presentation {

/// A club's crest: an emblem on a shield. Either picture may be missing and is then left out.
struct CrestArt {
    std::shared_ptr<engine::Texture> Back;
    engine::Color BackTint;
    std::shared_ptr<engine::Texture> Front;
    engine::Color FrontTint = engine::Color::White;
};

/// What a league hangs up in the hall.
struct LeagueArt {
    engine::Color Cloth;
    engine::Color Trim;
    engine::Color Seam;
    engine::Color FlagCloth;
    CrestArt Crest;
    std::string Name;
};

} // namespace presentation
