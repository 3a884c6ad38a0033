#pragma once

#include "gameplay/simulation/MatchSimulation.h"

/// Serves into the court when the match waits for the user to do it.
inline void ServeForUser(gameplay::MatchSimulation& match) {
    for (const auto& prompt : match.OpenPrompts())
        if (prompt.Kind == gameplay::PromptKind::Serve && prompt.Team == match.Config().UserTeam)
            match.Commands().Enqueue(std::make_shared<const gameplay::ServeAtCommand>(
                prompt.Team, prompt.Opportunity, 1.0f, 7.0f, match.Clock().RealTimeElapsed(), 0.75f));
}
