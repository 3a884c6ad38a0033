/*
 * Smooths the edges of a finished picture by drawing it from one texture into another. The caller
 * first fills the picture that Given returns, then calls Smooth with a target of the same size.
 * Blur and FXAA take one pass, SMAA three that feed each other. The pictures in between are kept
 * from frame to frame until Rest lets them go.
 */
#include "engine/gpu/EdgeSmoother.h"

#include <utility>

#include "engine/core/Time.h"
#include "engine/render/Graphics.h"
#include "engine/render/Material.h"

namespace engine {

namespace {

/// Makes the picture anew unless it is as large as the other one.
RenderTexture& Fit(std::shared_ptr<RenderTexture>& picture, const RenderTexture& other) {
    if (!picture || picture->Width() != other.Width() || picture->Height() != other.Height())
        picture = std::make_shared<RenderTexture>(
            RenderTexture::Layout{.Width = other.Width(), .Height = other.Height(), .Depth = false});
    return *picture;
}

/// A program that writes each pixel of a picture anew.
class PixelPass {
public:
    explicit PixelPass(const char* shader, const char* part = nullptr)
        : _look(std::make_shared<Material>(Shader::Find(shader), shader)) {
        if (part) _look->Switch(part, true);
    }

    void Draw(const std::shared_ptr<RenderTexture>& from, RenderTexture& to,
              const std::shared_ptr<RenderTexture>& shares = nullptr) {
        _look->SetTexture(from);
        if (shares) _look->Set("_Shares", std::shared_ptr<Texture>(shares));
        // The area runs from -0.5 to 0.5 both ways, which DrawFlat stretches over the whole
        // target.
        Graphics::DrawFlat(to, Color::Black, {-0.5f, -0.5f, 1.0f, 1.0f}, {{Mesh::Quad(), _look, {}}});
        // The material outlives the pictures.
        _look->SetTexture(nullptr);
        if (shares) _look->Set("_Shares", std::shared_ptr<Texture>());
    }

private:
    std::shared_ptr<Material> _look;
};

} // namespace

RenderTexture& EdgeSmoother::Given(const RenderTexture& target) { return Fit(_given, target); }

void EdgeSmoother::Smooth(RenderTexture& target, Camera::Antialiasing way) {
    _used = Time::Frame();
    if (way == Camera::Antialiasing::Rough) {
        // Made at first use and kept until the program ends; being behind a reference, it is not
        // destroyed at exit.
        static auto& blur = *new PixelPass("EdgeBlur");
        return blur.Draw(_given, target);
    }
    if (way == Camera::Antialiasing::Fxaa) {
        static auto& smooth = *new PixelPass("Fxaa");
        return smooth.Draw(_given, target);
    }
    static auto& find = *new PixelPass("Smaa", "FIND");
    static auto& weigh = *new PixelPass("Smaa", "WEIGH");
    static auto& mix = *new PixelPass("Smaa");
    // The given picture is read twice, by the first pass and by the last, so no pass may write
    // into it.
    find.Draw(_given, Fit(_lines, target));
    weigh.Draw(_lines, Fit(_shares, target));
    mix.Draw(_given, target, _shares);
}

void EdgeSmoother::Rest() {
    constexpr std::int64_t Patience = 60;
    // Used last in frame 100, the pictures go in frame 161. Given makes them again when needed.
    if (_given && Time::Frame() - _used > Patience) _given = _lines = _shares = nullptr;
}

} // namespace engine
