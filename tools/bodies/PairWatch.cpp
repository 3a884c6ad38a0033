/*
 * Compares every two team-mates once per frame and hands what it finds to the gauge. Trunks of two
 * blockers give a value in each frame. Raised hands are followed over several frames in _greetings
 * and give a single value, their nearest approach, once they have parted.
 */
#include "tools/bodies/PairWatch.h"

#include "presentation/imported_athlete/limbs/BodyMeasure.h"

using namespace presentation;
using engine::HumanBone;
using engine::Vec3;

void PairWatch::Frame(float time, std::span<const BodyWatch> athletes) {
    for (std::size_t i = 0; i < athletes.size(); ++i)
        for (std::size_t j = i + 1; j < athletes.size(); ++j) {
            const BodyWatch &a = athletes[i], &b = athletes[j];
            // Both bodies must exist from here on, as Trunks and Hands use them without asking
            // again.
            if (a.Drawn().Team() != b.Drawn().Team() || !a.Drawn().Body() || !b.Drawn().Body()) continue;
            Trunks(a, b);
            Hands(time, a, b);
        }
    // A greeting ends when nothing has renewed it for 0.2 seconds, so a shorter gap does not split
    // it into two values.
    std::erase_if(_greetings, [&](const auto& entry) {
        const bool over = time - entry.second.Seen > 0.2f;
        if (over) _gauge.Add("raised hands apart", entry.second.Nearest);
        return over;
    });
}

void PairWatch::Trunks(const BodyWatch& a, const BodyWatch& b) {
    const auto blocks = [](const BodyWatch& one) {
        return one.Athlete().Action().IsProtected() &&
               one.Athlete().Action().Kind() == gameplay::AthleteActionKind::Block;
    };
    if (!blocks(a) || !blocks(b)) return;
    const ImportedBody &first = a.Drawn().Body()->Body(), &second = b.Drawn().Body()->Body();
    // The inner function gives the overlap of two balls: radii of 0.15 and 0.15 with centres 0.25
    // apart give 0.05. A gap comes out negative and is recorded as 0.
    const float deep = BodyMeasure::Trunk(first, [&](Vec3 centre, float radius) {
        return BodyMeasure::Trunk(
            second, [&](Vec3 other, float room) { return radius + room - Vec3::Distance(centre, other); });
    });
    _gauge.Add("blockers' trunks in each other", std::max(0.0f, deep));
}

void PairWatch::Hands(float time, const BodyWatch& a, const BodyWatch& b) {
    constexpr float Raised = 1.6f, Near = 0.35f;
    const auto hand = [](const BodyWatch& one, bool left) {
        return one.Drawn().Body()->Body().Arm(left)[2]->Position();
    };
    if (a.Drawn().Body()->Motion() != ImportedMotion::SocialIdle ||
        b.Drawn().Body()->Motion() != ImportedMotion::SocialIdle || hand(a, false).Y < Raised ||
        hand(b, false).Y < Raised)
        return;
    // In a circle they lie on shoulders.
    const auto onShoulder = [&](const BodyWatch& one, const BodyWatch& mate) {
        const auto& body = mate.Drawn().Body()->Body();
        return std::min(Vec3::Distance(hand(one, false), body.Arm(true)[0]->Position()),
                        Vec3::Distance(hand(one, false), body.Arm(false)[0]->Position())) < 0.25f;
    };
    if (onShoulder(a, b) || onShoulder(b, a)) return;
    float nearest = Vec3::Distance(hand(a, false), hand(b, false));
    nearest = std::min(nearest, Vec3::Distance(hand(a, false), hand(b, true)));
    if (nearest > Near) return;
    // The key is the addresses of both watches, so these must stay in place between frames; Frame
    // passes each pair in the same order. A new entry starts at 1.0, beyond Near, so the first
    // distance replaces it.
    Greeting& greeting = _greetings[{&a, &b}];
    greeting.Seen = time;
    greeting.Nearest = std::min(greeting.Nearest, nearest);
}
