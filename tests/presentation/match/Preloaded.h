#pragma once

#include <thread>

#include "engine/platform/Application.h"
#include "presentation/preparation/MatchAssetPreload.h"

/// Finishes the loads that a staged match waits for, so that a test can count its frames.
inline void FinishPreload(engine::Application& app) {
    using presentation::MatchAssetPreload;
    while (!MatchAssetPreload::Done()) {
        MatchAssetPreload::Pump(MatchAssetPreload::Count());
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        app.Frame();
    }
}
