#pragma once

#include <string>
#include <vector>

#include "engine/render/Picture.h"
#include "tools/harness/Headless.h"

/// Pictures of one person of a match, one after the other on a sheet, from an eye that goes with him.
class Film {
public:
    static constexpr int Width = 220, Height = 300, Columns = 8;

    /// From `from` on, a picture every `every` seconds. The eye looks from `turn` degrees beside his front.
    struct Scene {
        float From = 0.0f;
        float Every = 0.05f;
        int Pictures = 24;
        float Turn = 60.0f;
    };

    Film(Headless& studio, const Scene& scene);
    /// `front` in degrees about the vertical. Answers whether a picture was taken.
    bool Frame(float time, engine::Vec3 middle, float front);
    bool IsOver() const { return static_cast<int>(_pictures.size()) >= _scene.Pictures; }
    void Save(const std::string& file) const;

private:
    Headless& _studio;
    Scene _scene;
    std::vector<engine::Picture> _pictures;
};
