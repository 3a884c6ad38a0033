#pragma once

#include <optional>
#include <vector>

#include "engine/render/Renderer.h"

namespace engine {

/// A number drawn anew between two bounds.
struct Range {
    float From = 0.0f;
    float To = 0.0f;

    constexpr Range() = default;
    constexpr Range(float both) : From(both), To(both) {}
    constexpr Range(float from, float to) : From(from), To(to) {}
};

struct RangeVec3 {
    Vec3 From;
    Vec3 To;
};

/// Small pictures that fly, fall and fade. Its random numbers are its own, so that equal runs draw equal pictures.
class ParticleSystem : public Renderer {
public:
    enum class Emitter { Point, Sphere, Box };

    struct AlphaKey {
        float At = 0.0f;
        float Alpha = 1.0f;
    };

    struct Settings {
        int MaxParticles = 1000;
        bool InWorldSpace = true;
        bool Loops = true;
        /// Seconds of one round; emission stops after it unless it loops.
        float Duration = 5.0f;

        Range Lifetime = 5.0f;
        Range Speed = 0.0f;
        Range Size = 1.0f;
        /// Width and height for `Size` 1, drawn apart when they differ.
        std::optional<RangeVec3> SizeAxes;
        /// Degrees about each axis; a particle with a turn of its own no longer faces the camera.
        std::optional<RangeVec3> Turn;
        std::optional<RangeVec3> TurnSpeed;
        Color StartColor = Color::White;
        /// With it, each particle takes a colour between the two.
        std::optional<Color> OtherColor;

        float PerSecond = 0.0f;
        /// For each metre that the node moves.
        float PerMetre = 0.0f;
        Emitter Shape = Emitter::Point;
        float Radius = 1.0f;
        Vec3 Box = One;

        /// Times 9.81 m/s² downwards.
        float Gravity = 0.0f;
        /// Metres a second added throughout life, in the world.
        RangeVec3 Drift;
        /// Speed above which `Dampening` takes its share away sixty times a second; 0 sets no limit.
        float SpeedLimit = 0.0f;
        float Dampening = 0.0f;

        /// Alpha over the particle's life, 0 to 1, in order.
        std::vector<AlphaKey> Fade{{0.0f, 1.0f}};
        /// Size over life, easing in and out between the two.
        Range Growth{1.0f, 1.0f};

        /// Drawn out along the flight: by this many sizes, and by this many seconds of speed.
        bool Stretched = false;
        float LengthScale = 1.0f;
        float SpeedScale = 0.0f;
    };

    struct Throw {
        Vec3 Position;
        Vec3 Velocity;
        std::optional<float> Size;
        std::optional<float> Lifetime;
        std::optional<Color> Tint;
    };

    Settings Set;

    void Play();
    /// No new ones; those in the air live on.
    void Stop();
    void Clear();
    bool IsPlaying() const { return _playing; }
    /// Particles beyond `MaxParticles` are left out.
    void Emit(int count);
    void Emit(const Throw& particle);
    int Count() const { return static_cast<int>(_particles.size()); }

    engine::Bounds Bounds() const override;
    void Collect(DrawList& list) override;

protected:
    void OnLateTick() override;

private:
    struct Particle {
        Vec3 At, Velocity, Drift, Turn, TurnSpeed;
        Vec3 Size;
        Color Tint;
        float Age = 0.0f;
        float Life = 1.0f;
    };

    float Draw(Range range);
    Vec3 DrawWithin(const RangeVec3& range);
    Particle Born();

    std::vector<Particle> _particles;
    std::uint32_t _random = 1;
    Vec3 _was;
    float _round = 0.0f;
    float _owed = 0.0f;
    bool _playing = false;
    bool _moved = false;
};

} // namespace engine
