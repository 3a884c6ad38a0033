#pragma once

#include "engine/core/Color.h"
#include "presentation/imported_athlete/ImportedAthleteLibrary.h"

/// Face, hair and kit for a placed body that is to be looked at. The body must be the plain man or woman.
struct Outfit {
    bool Female = false;
    /// Chooses face, hair, beard, tones and gear.
    int Appearance = 0;
    bool Sleeveless = false;
    bool Reduced = false;
    engine::Color Shirt{0.1f, 0.32f, 0.78f};
    engine::Color Trim{0.97f, 0.97f, 0.95f};
    engine::Color Shorts{0.07f, 0.1f, 0.22f};

    void Dress(engine::Node& body, const presentation::ImportedAthleteContent& library) const;
};
