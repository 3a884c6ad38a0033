#pragma once

#include <array>
#include <optional>

#include "gameplay/core/MatchEvent.h"
#include "gameplay/physics/Athlete.h"
#include "presentation/athletes/AthletePresenter.h"
#include "presentation/imported_athlete/ImportedAthleteAdapter.h"
#include "tools/bodies/Gauge.h"

/// Measures one drawn athlete frame by frame. Metres.
class BodyWatch {
public:
    BodyWatch(const presentation::AthletePresenter& drawn, const gameplay::Athlete& athlete, Gauge& gauge)
        : _drawn(drawn), _athlete(athlete), _gauge(gauge) {}

    /// Prints each fault.
    static inline bool Tells = false;
    /// Prints each motion that begins.
    static inline bool TellsMotions = false;

    /// A touch of the ball that is still to be drawn.
    void Expect(const gameplay::ContactRecord& touch, float at) { _touch = {touch, at}; }
    void Frame(float time, bool skin);

    const presentation::AthletePresenter& Drawn() const { return _drawn; }
    const gameplay::Athlete& Athlete() const { return _athlete; }

private:
    struct Touch {
        gameplay::ContactRecord Record;
        float At;
        /// Between skin and ball in the last frame before it, and how long before that was.
        float Gap = 0.0f;
        float Early = 1.0f;
    };
    /// Its last places, while it stands.
    struct FootTrack {
        std::array<engine::Vec3, 4> Ankle;
        int Frames = 0;
    };
    using Joints = std::vector<engine::Vec3>;

    bool IsWild() const;
    void Tell(const char* fault, float size, std::string_view detail = {}) const;
    void MeetBall(float time);
    void Feet();
    void Skin();
    void Pops();
    void Net();
    void Place();

    const presentation::AthletePresenter& _drawn;
    const gameplay::Athlete& _athlete;
    Gauge& _gauge;
    std::optional<Touch> _touch;
    float _time = 0.0f;
    std::optional<presentation::ImportedMotion> _motion;
    std::optional<presentation::ImportedMotion> _motionBefore;
    float _changedAt = 0.0f;
    std::array<FootTrack, 2> _feet;
    /// As the hips see them: of the last frame, and how they moved in it.
    Joints _joints;
    Joints _steps;
};
