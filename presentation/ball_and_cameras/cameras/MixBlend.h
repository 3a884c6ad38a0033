#pragma once

namespace presentation {

/// A share between 0 and 1 that goes to its target without a jolt, also when it is sent back halfway.
class MixBlend {
public:
    float Share() const { return _share; }
    void Start(float to, float seconds);
    void Step(float dt);

private:
    float Speed() const;

    float _from = 0.0f;
    /// Per second, at the start.
    float _speed = 0.0f;
    float _to = 0.0f;
    float _time = 0.0f;
    float _seconds = 0.0f;
    float _share = 0.0f;
};

} // namespace presentation
