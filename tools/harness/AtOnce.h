#pragma once

#include <functional>

#include "engine/core/Tasks.h"

/// While it lives, what is to be done beside the frames is done at once. A test's frames pass faster than any worker.
class AtOnce final : public engine::Tasks {
public:
    void Start(std::function<void()> work) override { work(); }

private:
    const StandIn _working{*this};
};
