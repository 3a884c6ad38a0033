#pragma once

#include <cstdint>

#include "presentation/ball_and_cameras/cameras/CameraFraming.h"
#include "presentation/ball_and_cameras/cameras/CameraHandOff.h"
#include "presentation/ball_and_cameras/cameras/CameraShot.h"
#include "presentation/ball_and_cameras/cameras/RallyView.h"
#include "presentation/ball_and_cameras/cameras/Spring.h"

namespace presentation {

/// How much the live camera moves with the rally.
enum class LiveCameraMotion : std::int32_t { Static = 0, Gentle = 1, Follow = 2 };

/// Films a match from behind the user's court: from one still view, or from over the server's shoulder, turned and
/// widened just as far as the ball and those who play it demand. The moving styles follow the rally instead; they also
/// have an entrance before the match and a look at its hero.
class LiveCameraDirector {
public:
    /// The last two are the `ActionCameraDirector`'s: always, or for the user's attacks.
    enum class StillView : std::int32_t { Wide = 0, Standard = 1, Close = 2, Action = 3, Mixed = 4 };

    /// The player's choice.
    static inline StillView View = StillView::Standard;
    /// Where the camera stands in that view, if it has nothing to look at; seen from the user's side.
    static CameraShot StillFor(StillView view);
    static CameraShot Serve(const RallyView& rally);

    /// 0 to 1: how close the following style comes.
    float Closeness = 0.0f;
    /// How far a rally moves the camera of the following style while it is not close.
    float Reaction = 0.6f;
    /// Serves are seen from the server's side.
    bool ServeView = true;
    /// The player draws on the screen.
    bool Finger = false;

    /// The shot of this frame, in the world. `dt` is 0 in a pause; `hold`: the player needs a picture that stands
    /// still.
    CameraShot Update(const gameplay::MatchSimulation& match, gameplay::TeamSide user, LiveCameraMotion motion,
                      float dt, bool hold, const SafePicture& picture);
    /// Moments of a match mean nothing in the next one.
    void ForgetTimes();

    // Times of the match, in seconds. Only the moving styles do either.

    void BeginIntro(float now, float seconds);
    void CancelIntro();
    bool IntroPlaying() const { return _introPlaying; }
    /// Looks at a place in the world during the pause after a point.
    void BeginHeroBeat(gameplay::TeamSide user, gameplay::TeamSide scorer, engine::Vec3 hero, float now, float seconds);
    void CancelHeroBeat();
    bool HeroBeatPlaying() const { return _heroBeatPlaying; }

    /// Seen from the user's side: where the camera is heading, and where it is before it turns to the ball.
    const CameraShot& Target() const { return _target; }
    const CameraShot& Shot() const { return _shot; }
    /// On its way between the serve's view and the rally's.
    bool HandingOff() const { return _handOff.IsRunning(); }

private:
    static constexpr float LongAgo = -100.0f;

    struct Moment {
        float From = LongAgo;
        float Until = LongAgo;

        bool Holds(float now) const { return From <= now && now < Until; }
        /// 0 to 1, softly.
        float Share(float now) const;
    };

    struct Hero {
        gameplay::TeamSide Scorer{};
        engine::Vec3 Place;
        bool AtNet = false;
        Moment Time;
    };

    struct ShotSprings {
        Spring<engine::Vec3> Position;
        Spring<engine::Vec3> LookAt;
        Spring<float> Lens;

        void Place(const CameraShot& shot) { *this = {{shot.Position}, {shot.LookAt}, {shot.Lens}}; }
        CameraShot Shot() const { return {Position.Value, LookAt.Value, Lens.Value}; }
    };

    /// What the framing looks at in this frame.
    struct Subject {
        /// The ball is worth following; otherwise the framing returns to the plain shot.
        bool Live = false;
        /// The framing stays as it is for a while.
        bool Linger = false;
        /// The camera turns, and nothing else.
        bool TurnOnly = false;
    };

    // Where to (LiveCameraViews.cpp)
    CameraShot Choose(const RallyView& rally, LiveCameraMotion motion) const;
    CameraShot RallyShot(const RallyView& rally) const;
    static CameraShot Close(const RallyView& rally);
    CameraShot HeroShot(float now) const;
    CameraShot Tension(const CameraShot& shot, const RallyView& rally, LiveCameraMotion motion);

    void Hold(const RallyView& rally, LiveCameraMotion motion, float dt, const SafePicture& picture);
    void Aim(const RallyView& rally, LiveCameraMotion motion);
    void Move(LiveCameraMotion motion, float dt);
    void Follow(LiveCameraMotion motion, float dt);
    void Place(const CameraShot& shot);
    Subject Watch(const RallyView& rally);
    CameraShot Frame(const RallyView& rally, Subject subject, const SafePicture& picture, float dt);
    CameraFraming::Fit Fit() const { return {_lean.Now.Value, _open.Now.Value, _dolly.Now.Value}; }

    CameraShot _target;
    CameraShot _shot;
    CameraShot _framed;
    /// The two stages of the moving styles.
    ShotSprings _goal;
    ShotSprings _eased;
    CameraHandOff _handOff;
    bool _started = false;
    /// The target is the serve's view.
    bool _serveShot = false;

    Moment _intro;
    Hero _hero;
    bool _introPlaying = false;
    bool _heroBeatPlaying = false;
    float _serveSince = LongAgo;
    bool _serving = false;

    // The framing.
    EasedSpring<engine::Vec2> _lean;
    EasedSpring<float> _open;
    EasedSpring<float> _dolly;
    bool _isFramed = false;
    /// The style does not move, so the framing may not step back either.
    bool _guardHoldsPosition = false;
    float _looseUntil = LongAgo;
    RallyView::Points _needed;
    RallyView::Points _wanted;
};

} // namespace presentation
