/*
 * Prints each named list of values as a row of quantiles, then the plain counts below.
 */
#include "tools/bodies/Gauge.h"

#include <algorithm>
#include <cstdio>

void Gauge::Print() const {
    std::printf("%-34s %8s %8s %8s %8s %8s\n", "", "count", "median", "95 %", "99 %", "most");
    for (const auto& [name, values] : _values) {
        std::vector<float> sorted = values;
        std::ranges::sort(sorted);
        // Takes the value at the rounded-down rank without interpolating: of 10 values, 95 % reads
        // index 8. No list is empty, since Add creates it together with its first value.
        const auto at = [&](double share) {
            return static_cast<double>(
                sorted[static_cast<std::size_t>(share * static_cast<double>(sorted.size() - 1))]);
        };
        std::printf("%-34s %8zu %8.3f %8.3f %8.3f %8.3f\n", name.c_str(), sorted.size(), at(0.5), at(0.95), at(0.99),
                    at(1.0));
    }
    for (const auto& [name, count] : _counts) std::printf("%-34s %8d\n", name.c_str(), count);
}
