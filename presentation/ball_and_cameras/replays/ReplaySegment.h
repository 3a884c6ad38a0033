#pragma once

#include <cstdint>
#include <optional>

#include "engine/core/Math.h"
#include "engine/scene/Node.h"
#include "gameplay/core/Identifiers.h"
#include "gameplay/core/TeamSide.h"

namespace presentation {

class Take;

/// Two attackers of one side who jump for the same set. Match times.
struct CombinationPlay {
    gameplay::AthleteId Hitter;
    std::optional<gameplay::AthleteId> Decoy;
    gameplay::TeamSide Side{};
    float SetAt = 0.0f;
    float StrikeAt = 0.0f;
};

/// What a replay shows in one piece: a save, or how the point ended. Everybody who draws it reads this. Match times.
struct ReplaySegment {
    enum class Content : std::int32_t { Finish, Save };
    struct Fall {
        engine::Ref<engine::Node> Who;
        float At;
    };

    Content Shows = Content::Finish;
    /// The frames that are played.
    const Take* Source = nullptr;
    float First = 0.0f;
    float End = 0.0f;
    /// The stroke or the save.
    engine::Vec3 Contact;
    float ContactAt = 0.0f;
    /// Seconds before the contact from which on the camera closes in.
    float Lead = 1.0f;
    /// Where the ball goes; `LandingAt` only when it is seen to come down there.
    engine::Vec3 Landing;
    std::optional<float> LandingAt;
    std::optional<CombinationPlay> Combination;
    /// Who played the ball; null after a serve.
    engine::Ref<engine::Node> Hitter;
    /// Who jumped with him in a combination.
    engine::Ref<engine::Node> Decoy;
    /// Somebody whom the ball knocks down.
    std::optional<Fall> KnockedDown;
};

} // namespace presentation
