#pragma once

#include <map>
#include <span>

#include "tools/bodies/BodyWatch.h"

/// Measures team-mates against each other: trunks of blockers side by side, and hands that meet between rallies.
class PairWatch {
public:
    explicit PairWatch(Gauge& gauge) : _gauge(gauge) {}
    void Frame(float time, std::span<const BodyWatch> athletes);

private:
    using Pair = std::pair<const BodyWatch*, const BodyWatch*>;
    /// Two who raise their hands to each other, and how near these have come.
    struct Greeting {
        float Seen = 0.0f;
        float Nearest = 1.0f;
    };

    void Trunks(const BodyWatch& a, const BodyWatch& b);
    void Hands(float time, const BodyWatch& a, const BodyWatch& b);

    Gauge& _gauge;
    std::map<Pair, Greeting> _greetings;
};
