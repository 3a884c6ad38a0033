/*
 * Replaces the global new and delete to count allocations for each thread. Use::Now reads that
 * count with the thread's processor time, so two readings subtracted give the cost of what ran
 * between them.
 */
#include "bench/Use.h"

#include <algorithm>
#include <cstddef>
#include <cstdlib>
#include <ctime>
#include <new>

namespace {

thread_local std::int64_t allocations = 0;

} // namespace

void* operator new(std::size_t size) {
    ++allocations;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }

Use Use::Now() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return {static_cast<double>(time.tv_sec) * 1e6 + static_cast<double>(time.tv_nsec) * 1e-3, allocations};
}

double Quantile(std::vector<double>& values, double share) {
    if (values.empty()) return 0.0;
    // Rounds down: of four values, share 0.5 gives place 1, the second smallest.
    const auto place = values.begin() + static_cast<std::ptrdiff_t>(share * static_cast<double>(values.size() - 1));
    std::nth_element(values.begin(), place, values.end());
    return *place;
}
