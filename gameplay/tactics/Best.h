#pragma once

#include <optional>

namespace gameplay {

/// The best of the candidates offered so far. A later one takes the place only when its score is higher by more than
/// the margin, so the order of the offers decides ties. Where the lowest cost wins, offer the cost negated.
template <typename T>
class Best {
public:
    explicit Best(float margin = 0.0f) : _margin(margin) {}

    void Offer(float score, const T& candidate) {
        if (_any && !(score > _score + _margin)) return;
        _any = true;
        _candidate = candidate;
        _score = score;
    }

    /// True once anything was offered.
    explicit operator bool() const { return _any; }
    /// A default value while nothing was offered: null for a pointer.
    const T& operator*() const { return _candidate; }
    const T* operator->() const { return &_candidate; }
    std::optional<T> Candidate() const { return _any ? std::optional<T>(_candidate) : std::nullopt; }
    float Score() const { return _score; }

private:
    T _candidate{};
    bool _any = false;
    float _score = 0.0f;
    float _margin;
};

} // namespace gameplay
