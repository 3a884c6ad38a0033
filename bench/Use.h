#pragma once

#include <cstdint>
#include <vector>

/// What this thread has used up so far; other threads and other work on the machine do not count.
struct Use {
    double Microseconds = 0.0; ///< of processor time
    std::int64_t Allocations = 0;

    static Use Now();
    Use operator-(const Use& earlier) const {
        return {Microseconds - earlier.Microseconds, Allocations - earlier.Allocations};
    }
};

/// The value below which `share` (0..1) of them lie; 0 for none. Changes their order.
double Quantile(std::vector<double>& values, double share);
