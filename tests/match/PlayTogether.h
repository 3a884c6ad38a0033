#pragma once

#include <algorithm>
#include <thread>
#include <vector>

namespace match {

/// Plays so many matches on all processors. `play` gets the number of each, and adds what came of it to a sum.
template <typename Sum, typename Play>
Sum PlayTogether(std::size_t matches, const Play& play) {
    std::vector<Sum> parts(std::max(1u, std::thread::hardware_concurrency()));
    std::vector<std::thread> threads;
    for (std::size_t part = 0; part < parts.size(); ++part)
        threads.emplace_back([&, part] {
            for (std::size_t i = part; i < matches; i += parts.size()) play(i, parts[part]);
        });
    Sum all;
    for (std::size_t part = 0; part < parts.size(); ++part) {
        threads[part].join();
        all += parts[part];
    }
    return all;
}

} // namespace match
