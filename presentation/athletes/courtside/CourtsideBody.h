#pragma once

#include <memory>
#include <optional>

#include "presentation/imported_athlete/ImportedAthleteAdapter.h"

namespace presentation {

/// The modelled body of a coach or referee, on the node of its figure: a coach paces beside the court and answers
/// points, a referee plays the clips of his signals.
class CourtsideBody {
public:
    enum class Staff { Coach = 1, Referee = 2 };
    struct Looks {
        engine::Color Shirt;
        std::int32_t Appearance = 0;
        Staff Role = Staff::Coach;
        /// Hands on the hips in place of hanging arms.
        bool StandsRelaxed = false;
    };

    /// Metres per second.
    static constexpr float WalkSpeed = 0.85f;

    /// Null when the library does not give a body.
    static std::unique_ptr<CourtsideBody> TryCreate(engine::Node& figure, const ImportedAthleteLibrary::Ptr& library,
                                                    const Looks& looks);

    /// `signal` may be null, and is over after its length; then he watches, or stands when that clip is null as well.
    /// `age` counts from the signal's start.
    void PlayOfficial(const std::shared_ptr<const engine::Clip>& signal, float age,
                      std::shared_ptr<const engine::Clip> watching, float time, bool reducedMotion);

    /// Between rallies a coach goes some steps along the side line, elsewhere for each rally.
    void Pace(bool between, bool reacting, std::int32_t rally, float time, bool reducedMotion);
    void CoachPose(bool reacting, bool won, float time, bool reducedMotion);
    /// Turns a standing coach towards a point before him, given in the figure's axes.
    void Watch(engine::Vec3 ball);

    /// Metres to the right of where he began.
    float PaceOffset() const { return _pace; }
    ImportedMotion Motion() const { return _body->Motion(); }

private:
    CourtsideBody(engine::Node& figure, engine::Node& place, std::unique_ptr<ImportedAthleteAdapter> body,
                  bool standsRelaxed);

    ImportedMotion Standing() const;
    float WalkYaw() const { return static_cast<float>(_walkDirection) * 90.0f; }
    void Turn(float dt);

    engine::Node& _figure;
    /// Below the figure, with the axes of the hall.
    engine::Node& _place;
    std::unique_ptr<ImportedAthleteAdapter> _body;
    const bool _standsRelaxed;

    // ---- A coach; angles in degrees, against the figure
    const engine::Vec3 _home;
    float _pace = 0.0f;
    float _paceTarget = 0.0f;
    /// +1 to his right, -1 to his left, 0 to stay.
    int _walkDirection = 0;
    /// He has turned that way.
    bool _walks = false;
    /// Towards the ball.
    float _wantYaw = 0.0f;
    float _yaw = 0.0f;
    float _facing = 0.0f;
    /// Degrees per second.
    float _turning = 0.0f;
    float _lastTime = -1.0f;
    bool _wasReacting = false;
    float _moodAt = -100.0f;

    // ---- A referee
    std::shared_ptr<const engine::Clip> _clip;
    float _clipSince = 0.0f;
    /// How he stood when the clip changed.
    engine::PerBone<engine::Quaternion> _before{};
};

} // namespace presentation
