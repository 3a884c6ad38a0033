#pragma once

#include <cmath>
#include <vector>

#include "engine/Math.h"
#include "gameplay/tactics/Formations.h"

namespace presentation {

/// What every camera of a court has in common. Metres.
struct CourtCamera {
    static constexpr float NearClip = 0.3f;
    static constexpr float FarClip = 300.0f;

    /// Points around all that belongs to a match: the court with some room, the net, the servers.
    static std::vector<engine::Vec3> FitPoints(float netHeight) {
        constexpr float ServiceDepth = gameplay::Formations::ServiceSpot.V;
        std::vector<engine::Vec3> points;
        for (const float x : {-4.95f, 4.95f})
            for (const float z : {-10.5f, 10.5f}) points.push_back({x, 0.0f, z});
        for (const float x : {-4.5f, 4.5f}) points.push_back({x, netHeight, 0.0f});
        for (const float x : {-2.6f, 2.6f})
            for (const float z : {-ServiceDepth, ServiceDepth}) points.push_back({x, 3.2f, z});
        return points;
    }
};

} // namespace presentation
