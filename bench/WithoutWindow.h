#pragma once

#include "engine/platform/Application.h"

/// For a program that is measured.
inline engine::LaunchOptions WithoutWindow() {
    engine::LaunchOptions options;
    options.Headless = true;
    options.Data = "build/test-data/bench";
    return options;
}
