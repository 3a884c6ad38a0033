/*
 * Simulates particles on the CPU and turns them into camera-ready quads. `Born` rolls a new
 * particle from `Set`; both `Emit` overloads and `OnLateTick` append it to `_particles`, up to
 * `MaxParticles`. The tick ages, moves and removes the old ones before it adds new ones, and
 * `Collect` later builds four vertices in world space for each that is left. Positions are stored
 * in the world or in the node's frame as `InWorldSpace` says, so `Bounds` and `Collect` convert
 * them when needed.
 */
#include "engine/render/ParticleSystem.h"

#include "engine/core/Time.h"
#include "engine/gpu/DrawList.h"
#include "engine/scene/Node.h"

namespace engine {

namespace {

constexpr float Gravity = 9.81f;

// Finds the first key at or after `age` and blends from the one before it, so the keys must be
// sorted. With keys (0, 1), (0.5, 1), (1, 0), an age of 0.75 lies halfway through the last pair
// and gives 0.5. Ages outside the keys take the nearest end, and two keys at one time do not
// divide by zero.
float FadeAt(const std::vector<ParticleSystem::AlphaKey>& keys, float age) {
    if (keys.empty()) return 1.0f;
    for (std::size_t i = 1; i < keys.size(); ++i) {
        if (age > keys[i].At) continue;
        const float way = keys[i].At - keys[i - 1].At;
        const float share = way > 0.0f ? std::max(age - keys[i - 1].At, 0.0f) / way : 1.0f;
        return base::Lerp(keys[i - 1].Alpha, keys[i].Alpha, share);
    }
    return keys.back().Alpha;
}

} // namespace

void ParticleSystem::Play() {
    _playing = true;
    _round = 0.0f;
    _owed = 0.0f;
    // Forgets the last place, so that a node moved before the start does not owe particles for
    // that way.
    _moved = false;
}

void ParticleSystem::Stop() { _playing = false; }
void ParticleSystem::Clear() { _particles.clear(); }

float ParticleSystem::Draw(Range range) {
    // An xorshift step: a state of zero would stay zero for good, so `_random` must start as
    // anything else. The upper 24 bits fit a float exactly, which keeps `share` below 1.
    _random ^= _random << 13;
    _random ^= _random >> 17;
    _random ^= _random << 5;
    const float share = static_cast<float>(_random >> 8) * (1.0f / 16777216.0f);
    return range.From + (range.To - range.From) * share;
}

Vec3 ParticleSystem::DrawWithin(const RangeVec3& range) {
    const float x = Draw({range.From.X, range.To.X});
    const float y = Draw({range.From.Y, range.To.Y});
    const float z = Draw({range.From.Z, range.To.Z});
    return {x, y, z};
}

ParticleSystem::Particle ParticleSystem::Born() {
    Particle born;
    Vec3 out = Forward;
    if (Set.Shape == Emitter::Sphere) {
        // An even height and an even turn spread directions evenly over the sphere. The cube root
        // does the same for the volume: a draw of 0.125 lands at half the radius, within which an
        // eighth of the volume lies.
        const float height = Draw({-1.0f, 1.0f});
        const float turn = Draw({0.0f, 2.0f * base::Pi});
        const float ring = std::sqrt(std::max(0.0f, 1.0f - height * height));
        out = {ring * std::cos(turn), height, ring * std::sin(turn)};
        born.At = out * (Set.Radius * std::cbrt(Draw({0.0f, 1.0f})));
    } else if (Set.Shape == Emitter::Box) {
        born.At = DrawWithin({Set.Box * -0.5f, Set.Box * 0.5f});
    }
    born.Velocity = out * Draw(Set.Speed);
    born.Drift = DrawWithin(Set.Drift);
    // `Collect` divides by the life, so it may not be zero.
    born.Life = std::max(Draw(Set.Lifetime), 1e-3f);
    const float size = Draw(Set.Size);
    born.Size = Set.SizeAxes ? engine::Scale(DrawWithin(*Set.SizeAxes), {size, size, size}) : Vec3{size, size, size};
    if (Set.Turn) born.Turn = DrawWithin(*Set.Turn);
    if (Set.TurnSpeed) born.TurnSpeed = DrawWithin(*Set.TurnSpeed);
    born.Tint = Set.OtherColor ? Color::Lerp(Set.StartColor, *Set.OtherColor, Draw({0.0f, 1.0f})) : Set.StartColor;
    if (Set.InWorldSpace) {
        born.At = Owner().ToWorld(born.At);
        born.Velocity = Owner().DirectionToWorld(born.Velocity);
    }
    return born;
}

void ParticleSystem::Emit(int count) {
    for (; count > 0 && Count() < Set.MaxParticles; --count) _particles.push_back(Born());
}

// Position and velocity are taken as they are, without conversion, so they must be in the frame
// that `InWorldSpace` selects. What the throw leaves open keeps the values that `Born` drew.
void ParticleSystem::Emit(const Throw& particle) {
    if (Count() >= Set.MaxParticles) return;
    Particle born = Born();
    born.At = particle.Position;
    born.Velocity = particle.Velocity;
    if (particle.Size) born.Size = {*particle.Size, *particle.Size, *particle.Size};
    if (particle.Lifetime) born.Life = std::max(*particle.Lifetime, 1e-3f);
    if (particle.Tint) born.Tint = *particle.Tint;
    _particles.push_back(born);
}

void ParticleSystem::OnLateTick() {
    // A long hitch counts as a tenth of a second, which limits both the leap of the particles and
    // the number that fall due.
    const float dt = std::min(Time::Delta(), 0.1f);
    for (Particle& p : _particles) {
        p.Age += dt;
        p.Velocity.Y -= Gravity * Set.Gravity * dt;
        if (Set.SpeedLimit > 0.0f) {
            const float speed = p.Velocity.Length();
            const float over = speed - Set.SpeedLimit;
            if (over > 0.0f) {
                // Only the excess over the limit shrinks, at a rate independent of the frame rate.
                // With a limit of 10, a speed of 14, dampening 0.5 and 1/30 s, a quarter of the
                // excess is kept and the speed becomes 11.
                const float kept = std::pow(1.0f - std::min(Set.Dampening, 1.0f), dt * 60.0f);
                p.Velocity = p.Velocity * ((Set.SpeedLimit + over * kept) / speed);
            }
        }
        p.At += (p.Velocity + p.Drift) * dt;
        p.Turn += p.TurnSpeed * dt;
    }
    std::erase_if(_particles, [](const Particle& p) { return p.Age >= p.Life; });

    const Vec3 at = Owner().Position();
    const float way = _moved ? Vec3::Distance(at, _was) : 0.0f;
    const Vec3 from = _moved ? _was : at;
    _was = at;
    _moved = true;
    if (!_playing) return;
    _round += dt;
    if (!Set.Loops && _round > Set.Duration) {
        _playing = false;
        return;
    }
    // The fraction is carried over: 24 a second at 1/16 s owes 1.5, so one is born now and two in
    // the next frame.
    _owed += Set.PerSecond * dt + Set.PerMetre * way;
    const int due = static_cast<int>(_owed);
    _owed -= static_cast<float>(due);
    // Those that find no room are dropped, not owed, so no burst follows when room returns.
    for (int i = 0; i < due && Count() < Set.MaxParticles; ++i) {
        Particle born = Born();
        // Spread over the way of this frame instead of in a heap at its end.
        if (Set.InWorldSpace) born.At += (from - at) * (static_cast<float>(i + 1) / static_cast<float>(due + 1));
        _particles.push_back(born);
    }
}

Bounds ParticleSystem::Bounds() const {
    engine::Bounds all{Owner().Position(), {}};
    float reach = 0.0f;
    for (const Particle& p : _particles) {
        all = all.With({Set.InWorldSpace ? p.At : Owner().ToWorld(p.At), {}});
        reach = std::max({reach, p.Size.X, p.Size.Y});
    }
    // A quad reaches half its size from its centre, so the full size also covers the corners of a
    // turned one.
    reach *= std::max({Set.Growth.From, Set.Growth.To, 1.0f}) * (Set.Stretched ? 4.0f : 1.0f);
    all.Extents += {reach, reach, reach};
    return all;
}

void ParticleSystem::Collect(DrawList& list) {
    if (_particles.empty() || !Material()) return;
    // Shared by all systems to reuse the memory; the contents last only until the next `Collect`.
    static std::vector<FreshVertex> vertices;
    static std::vector<std::uint32_t> triangles;
    vertices.clear();
    triangles.clear();
    for (const Particle& p : _particles) {
        const float age = p.Age / p.Life;
        const float grown = base::Lerp(Set.Growth.From, Set.Growth.To, Smoothstep(age)) * 0.5f;
        const Vec3 at = Set.InWorldSpace ? p.At : Owner().ToWorld(p.At);
        Vec3 right = list.Right, up = list.Up;
        float length = p.Size.Y * grown;
        if (Set.Turn) {
            const Quaternion turn = Quaternion::Euler(p.Turn);
            right = turn * Right;
            up = turn * Up;
        } else if (Set.Stretched) {
            const Vec3 flight = p.Velocity + p.Drift;
            // Square to both flight and line of sight, so the quad turns about its flight to face
            // the eye. It vanishes when the particle flies straight at the eye; then the camera's
            // own axes stay in use.
            const Vec3 side = Vec3::Cross(list.Eye - at, flight);
            const float speed = flight.Length();
            if (speed > 1e-4f && side.Length() > 1e-6f) {
                up = flight / speed;
                right = side / side.Length();
                length = length * Set.LengthScale + speed * Set.SpeedScale * 0.5f;
            }
        }
        Color tint = p.Tint.Linear();
        tint.A *= FadeAt(Set.Fade, age);
        const Vec3 x = right * (p.Size.X * grown), y = up * length;
        const auto first = static_cast<std::uint32_t>(vertices.size());
        vertices.push_back({at - x - y, {0.0f, 0.0f}, tint});
        vertices.push_back({at - x + y, {0.0f, 1.0f}, tint});
        vertices.push_back({at + x + y, {1.0f, 1.0f}, tint});
        vertices.push_back({at + x - y, {1.0f, 0.0f}, tint});
        for (const std::uint32_t corner : {0u, 1u, 2u, 0u, 2u, 3u}) triangles.push_back(first + corner);
    }
    list.Add(*this, *Materials.front(), vertices, triangles, Bounds());
}

} // namespace engine
