#include <cmath>
#include <cstdio>
#include <map>
#include <stdexcept>

#include "app/profile/matches/PhonePlay.h"
#include "base/EnumNames.h"
#include "base/Format.h"
#include "engine/core/Log.h"
#include "engine/platform/Platform.h"
#include "engine/scene/Scene.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/athletes/courtside/CourtsidePresenter.h"
#include "presentation/hud/rules/CelebrationDirector.h"
#include "tools/bodies/BallWatch.h"
#include "tools/bodies/Film.h"
#include "tools/bodies/PairWatch.h"
#include "tools/harness/Headless.h"

/// Plays whole matches with modelled athletes and tells how well their bodies keep to the match: whether skin meets the
/// ball, feet stand, nobody is in floor or net, and nothing pops.
///
///     brimvale_bodies [--matches 1] [--first 5] [--women 0] [--reduced 0] [--shells 0] [--rate 60] [--seconds 0]
///                     [--tell 0] [--quick 0]
///
/// With `--shells 1` they wear clothes that are sewn onto their skin.
/// `--tell 1` prints each fault, 2 also how each rally ends and each motion that begins.
/// `--quick 1` leaves out what skin and ball are measured for between the touches: a match then takes seconds.
/// With `--film 104 --at 8.2 --every 0.05 --turn 60` it draws that athlete from that moment on, into film.png; the
/// referee is number 1, and the coaches are 2 and 3.
namespace {

using namespace presentation;

struct Options {
    std::map<std::string, float> Values{
        {"--matches", 1.0f}, {"--first", 5.0f},   {"--women", 0.0f}, {"--reduced", 0.0f}, {"--shells", 0.0f},
        {"--rate", 60.0f},   {"--seconds", 0.0f}, {"--tell", 0.0f},  {"--film", 0.0f},    {"--at", 0.0f},
        {"--every", 0.05f},  {"--turn", 60.0f},   {"--quick", 0.0f}};

    Options(int argc, char** argv) {
        if (argc % 2 == 0) throw std::invalid_argument("every option has a value");
        for (int i = 1; i + 1 < argc; i += 2) Values.at(argv[i]) = std::stof(argv[i + 1]);
    }
    float operator[](const char* name) const { return Values.at(name); }
};

/// One match, as the match runner would draw it in an empty hall.
class Bout : gameplay::IMatchEventSink {
public:
    Bout(std::uint64_t seed, const Options& options, Gauge& gauge)
        : _match(Config(seed)), _quick(options["--quick"] > 0.0f), _gauge(gauge), _pairs(gauge) {
        _match.RequireCourtPresentation(true);
        CelebrationDirector::Attach(_match);
        engine::Node& court = engine::Node::Create("Court");
        for (const auto side : gameplay::BothSides)
            for (const gameplay::Athlete& athlete : _match.Team(side).Athletes()) {
                _athletes.push_back(&AthletePresenter::Create(court, _match.Team(side), athlete, &_match,
                                                              {.Library = ImportedAthleteLibrary::LoadWithGestures(),
                                                               .Female = options["--women"] > 0.0f,
                                                               .Reduced = options["--reduced"] > 0.0f}));
                _athletes.back()->ApplyCosmeticKit("harbor");
                _watches.emplace_back(*_athletes.back(), athlete, gauge);
            }
        _ball.emplace(_match, court, _athletes, gauge);
        _listening = _match.Events().AddListener(*this);
    }
    ~Bout() {
        _listening.End();
        CelebrationDirector::For(_match)->Detach();
        engine::Scene::Clear();
    }

    /// Takes pictures of the athlete of that number, or of the staff.
    void Show(int number, Film& film, engine::Application& app) {
        _film = &film;
        const auto star = std::ranges::find(_athletes, number, [](const auto* a) { return a->Id().Value; });
        if (star != _athletes.end()) {
            _star = *star;
            return;
        }
        _staff = &presentation::CourtsidePresenter::Create(engine::Node::Create("Hall"), _match, {}, {});
        _member = number == 1 ? &_staff->Referee() : number == 2 ? &_staff->NearCoach() : &_staff->FarCoach();
        // They get their bodies one by one, and their clips from workers.
        for (int i = 0; i < 60; ++i) app.Frame();
    }

    void Play(float rate, float seconds) {
        const gameplay::GameplayClock& clock = _match.Clock();
        for (int frame = 0; _match.Phase() != gameplay::MatchPhase::MatchOver; ++frame) {
            if (seconds > 0.0f && clock.SimTime() > seconds) break;
            // Time to celebrate, as the match runner grants it.
            if (_match.Phase() == gameplay::MatchPhase::InPlay)
                _match.PointPresentationDelay = _match.Tuning().MaxCelebrationSeconds;
            _match.Advance(1.0f / rate);
            for (AthletePresenter* athlete : _athletes)
                athlete->Sync(clock.PresentationTime(), false, clock.IsPaused(), clock.StepAlpha(),
                              clock.PresentationLag(), 0.0f);
            AthletePresenter::ResolveTeamInteractions(_athletes);
            const bool ready =
                std::ranges::all_of(_athletes, [](const auto* a) { return a->CourtPresentationReady(); });
            _match.ReportCourtPresentationReady(_match.CourtReadinessRevision(), ready);
            if (!_quick) _ball->Frame(clock.PresentationTime());
            if (_film) TakePicture(clock.PresentationTime());
            if (_film && _film->IsOver()) return;
            for (BodyWatch& watch : _watches) watch.Frame(clock.PresentationTime(), !_quick && frame % 12 == 0);
            _pairs.Frame(clock.PresentationTime(), _watches);
        }
        for (int i = 0; i < _match.CourtReadinessTimeouts(); ++i) _gauge.Count("readiness timeouts");
    }

private:
    void TakePicture(float time) {
        if (_star) {
            const float hips = _star->Bone(engine::HumanBone::Hips)->Position().Y;
            _film->Frame(time, _star->Owner().Position() + engine::Up * std::max(1.3f, hips + 0.35f),
                         _star->Owner().Position().Z > 0.0f ? 180.0f : 0.0f);
            return;
        }
        _staff->Sync(time, false);
        const engine::Vec3 front = _member->Forward();
        if (_film->Frame(time, _member->Position() + engine::Up * 1.2f,
                         engine::Degrees(std::atan2(front.X, front.Z))) &&
            _member == &_staff->Referee())
            std::printf("  %s\n", base::Format("{0}: {1}, {2}", time, _staff->OfficialClip(),
                                               _staff->CelebratingTeam() ? base::NameOf(*_staff->CelebratingTeam())
                                                                         : std::string_view("no point"))
                                      .c_str());
    }

    static gameplay::MatchConfig Config(std::uint64_t seed) {
        gameplay::MatchConfig config;
        config.Seed = seed;
        config.UserTeamAutopilot = true;
        app::PhonePlay::ApplyPhonePlay(config);
        return config;
    }

    void Publish(const gameplay::MatchEventPtr& event) override {
        if (const auto* ended = gameplay::As<gameplay::RallyEndedEvent>(event); ended && BodyWatch::TellsMotions)
            std::printf("  %s\n", base::Format("{0} wins a rally at {1}: {2}", ended->Result.Scorer, event->SimTime,
                                               ended->Result.Reason)
                                      .c_str());
        const auto* touch = gameplay::As<gameplay::ContactResolvedEvent>(event);
        if (!touch || touch->IsBodyContact || touch->Record.Participants.empty()) return;
        for (std::size_t i = 0; i < _athletes.size(); ++i)
            if (_athletes[i]->Team() == touch->Record.Team && _athletes[i]->Id() == touch->Record.Participants.front())
                _watches[i].Expect(touch->Record, event->SimTime);
    }

    gameplay::MatchSimulation _match;
    /// Neither skin nor ball is measured but where they touch.
    bool _quick;
    Gauge& _gauge;
    std::vector<AthletePresenter*> _athletes;
    std::vector<BodyWatch> _watches;
    std::optional<BallWatch> _ball;
    PairWatch _pairs;
    Film* _film = nullptr;
    const AthletePresenter* _star = nullptr;
    CourtsidePresenter* _staff = nullptr;
    const engine::Node* _member = nullptr;
    base::Subscription _listening;
};

/// A sheet of pictures of one athlete, as he is blended and corrected in a match.
void TakeFilm(const Options& options) {
    Headless studio(Film::Width, Film::Height);
    Film film(studio, {.From = options["--at"], .Every = options["--every"], .Turn = options["--turn"]});
    Gauge unread;
    Bout bout(static_cast<std::uint64_t>(options["--first"]), options, unread);
    bout.Show(static_cast<int>(options["--film"]), film, studio.App);
    bout.Play(options["--rate"], 0.0f);
    film.Save("film.png");
}

} // namespace

int main(int argc, char** argv) {
    try {
        const Options options(argc, argv);
        BodyWatch::Tells = options["--tell"] > 0.0f;
        BodyWatch::TellsMotions = options["--tell"] > 1.0f;
        if (options["--shells"] > 0.0f) engine::Platform::Current().Arguments.emplace_back("-brimvale-shell-kit");
        if (options["--film"] > 0.0f) {
            TakeFilm(options);
            return 0;
        }
        Headless program;
        // The ball would be drawn larger, to be seen in its small picture.
        program.Eye->IsMain = false;
        Gauge gauge;
        const auto warnings = engine::Log::Written().Add([&](const engine::LogLine& line) {
            if (line.Kind == engine::LogKind::Info) return;
            gauge.Count("warnings");
            std::printf("  %s\n", line.Text.c_str());
        });
        const int first = static_cast<int>(options["--first"]);
        for (int seed = first; seed < first + static_cast<int>(options["--matches"]); ++seed) {
            if (BodyWatch::Tells) std::printf("  --first %d\n", seed);
            Bout(static_cast<std::uint64_t>(seed), options, gauge).Play(options["--rate"], options["--seconds"]);
        }
        gauge.Print();
        if (BodyWatch::Tells) BallWatch::PrintWorst(10);
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
