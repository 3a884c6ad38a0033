#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "gameplay/core/PlayOption.h"
#include "presentation/ball_and_cameras/cameras/ActionFraming.h"
#include "presentation/ball_and_cameras/cameras/CameraGlide.h"
#include "presentation/ball_and_cameras/cameras/FollowLean.h"
#include "presentation/ball_and_cameras/cameras/RallyView.h"

namespace presentation {

/// Films a match from a moving camera: whenever the situation changes, it decides from where to see what comes next,
/// and glides there in time. It comes close for the user's own attacks.
class ActionCameraDirector {
public:
    enum class Home : std::int32_t { Net = 0, Deep = 1, Serve = 2 };

    /// The user's serves are seen from over the server's shoulder.
    bool ServeView = true;

    /// The shot of this frame, in the world. `dt` is 0 in a pause; `hold`: the player needs a picture that stands
    /// still, so no new move begins.
    CameraShot Update(const gameplay::MatchSimulation& match, gameplay::TeamSide user, float dt, bool hold,
                      const SafePicture& picture);
    /// The next update stands at once where it should. For another match, or after the camera was not shown.
    void Reset();
    /// Stands at once where it is heading.
    CameraShot Arrive(const gameplay::MatchSimulation& match, gameplay::TeamSide user);

    /// It shows an attack of the user's, or waits for one that he has called.
    bool OnOurAttack() const { return _onOurAttack; }
    /// Seconds until it stands.
    float GlideLeft() const { return _glide.Left(); }
    /// Degrees by which the picture will be turned to the right of the court's length.
    float DestinationYaw() const;

    Home At() const { return _place.At; }
    const ActionPose& Pose() const { return _place.Pose; }
    /// Moves begun, and the last one in words, such as "Net>Deep:theirAttack+swing".
    int Moves() const { return _moves; }
    const std::string& LastMove() const { return _lastMove; }

private:
    static constexpr int NoBeat = -1;

    /// What a situation asks of the camera.
    struct Plan {
        /// A situation has one number for as long as it lasts.
        int Beat = NoBeat;
        ActionPose Pose{};
        /// Seconds until something happens.
        float Lead = 1.0f;
        float Deepest = 1.0f;
        /// There is somebody who must stay in the picture.
        bool HasSubject = false;
        /// The camera stays as it stands and only steps back or aside.
        bool Keeps = false;
        bool IsServe = false;
        bool IsOurAttack = false;
        bool ShowsOptions = false;
        /// The situation has not changed, but somebody left the picture.
        bool IsSame = false;
    };
    using Decision = std::optional<Plan>;

    /// A stand, and where it really is.
    struct Place {
        Home At = Home::Net;
        ActionPose Pose{};
        CameraShot Shot{};
        /// It had to be widened beyond its pose.
        bool Opened = false;
    };

    // What comes next? No plan: the camera stays. (ActionSituations.cpp)
    void Remember(const RallyView& rally);
    Decision Decide(const RallyView& rally, const SafePicture& picture, bool snap);
    bool IsSettled(const RallyView& rally) const;
    Decision BeforeServe(const RallyView& rally);
    Decision BallWithoutContact(const RallyView& rally, bool snap);
    Decision OurContact(const RallyView& rally, const gameplay::PlannedContact& contact, const SafePicture& picture,
                        bool snap);
    Decision OurSet(const RallyView& rally, Plan plan, const SafePicture& picture, bool snap);
    bool IsCalled(const std::optional<gameplay::PlayOption>& play, int beat, float now);
    Decision TheirContact(const RallyView& rally, const gameplay::PlannedContact& contact, bool snap);
    void ExpectAttack(float side, Plan& plan);
    Decision NothingToFrame(bool snap);
    Decision Stay(int beat);
    Plan Start(int beat) const;
    void Frame(Plan& plan, engine::Vec3 spot, const RallyView& rally, float untilSet, float untilHit,
               const SafePicture& picture);
    void AddSetOptions(const RallyView& rally);

    // Moving the camera there.
    void Direct(const RallyView& rally, const SafePicture& picture, bool snap);
    void Reframe(const RallyView& rally, const Plan& plan, const SafePicture& picture, bool snap);
    void GoToServer(const RallyView& rally, const Plan& plan, bool snap);
    bool IsSmallChange(const ActionPose& pose) const;
    void Go(const RallyView& rally, const Plan& plan, const Place& place, bool snap);
    std::string NameOf(const RallyView& rally, const Plan& plan, const Place& place) const;
    bool Holds(const ActionFraming::Points& points, float margin, const SafePicture& picture) const {
        return ShotPicture(_place.Shot, picture).Holds(points, margin);
    }
    ActionFraming::Stand Stand() const { return {_place.Pose, _glide.Shot()}; }

    CameraGlide _glide;
    FollowLean _follow;
    ActionFraming _framing;
    /// A complete framing was found with the plan.
    bool _fits = false;

    Place _place;
    int _moves = 0;
    std::string _lastMove;

    int _beat = NoBeat;
    bool _started = false;
    bool _held = false;
    bool _onOurAttack = false;
    float _dt = 0.0f;
    float _sinceMove = 0.0f;
    /// Seconds that the ball has flown with nobody meant to play it.
    float _unplanned = 0.0f;
    /// When the rally ended; negative during one.
    float _deadFrom = -1.0f;

    /// Whose attack the camera has gone to before the set.
    std::optional<gameplay::AthleteId> _spikeHitter;
    /// The set that is being chosen, the choice seen for it, and since when.
    int _setBeat = NoBeat;
    std::optional<gameplay::PlayOption> _choice;
    float _choiceSince = 0.0f;
};

} // namespace presentation
