/*
 * Turns a match into sound. Match events arrive through Publish and either play at once or set a
 * due time, which OnTick watches. OnTick also moves the ambience and looks at the athletes for
 * knockdowns, dives and shoes. Sounds go through Play, which checks whether anything may be heard,
 * takes a voice from a small pool and sets its level, pan and pitch. OnCreated registers for
 * events last, so that clips and voices exist when the first one comes.
 */
#include "presentation/sound/CourtAudio.h"

#include <algorithm>
#include <cmath>

#include "base/Numbers.h"
#include "engine/core/Log.h"
#include "engine/core/Math.h"
#include "engine/core/Time.h"
#include "engine/platform/Application.h"
#include "engine/scene/Node.h"
#include "gameplay/simulation/Labels.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/hud/rules/CelebrationDirector.h"
#include "presentation/services/GameSettings.h"
#include "presentation/sound/AudioMix.h"
#include "presentation/sound/MusicLibrary.h"
#include "presentation/venues/bounce/BallSurface.h"

namespace presentation {

namespace {

using gameplay::ContactKind;
using gameplay::MatchPhase;
using gameplay::RallyEndReason;
using gameplay::TeamSide;

constexpr std::array<std::string_view, 4> ShoeNames{"shoe", "shoe2", "shoe3", "shoe4"};
constexpr std::array<std::string_view, CourtAudio::WonTakes> WonNames{"crowd-won-1", "crowd-won-2", "crowd-won-3"};
constexpr std::array<std::string_view, 22> ClipNames{
    "serve",       "spike",       "pass",        "set",         "tip",         "block",       "floor", "net",
    "shoe",        "shoe2",       "shoe3",       "shoe4",       "whistle",     "point",       "dive",  "cue",
    "crowd-cheer", "crowd-groan", "crowd-swell", "crowd-won-1", "crowd-won-2", "crowd-won-3",
};

/// Seconds from the end of a rally to the whistle, and to what the crowd makes of it.
constexpr float WhistleDelay = 0.12f;
constexpr float ReactionDelay = 0.48f;

/// The crowd's take after the last match that the user won.
std::int32_t lastWonTake = -1;

std::string PathOf(std::string_view clip) {
    return (clip == "dive" ? "DownloadedArt/Audio/" : "CourtAudio/") + std::string(clip);
}

/// No two athletes of a match have the same.
std::int32_t KeyOf(TeamSide side, gameplay::AthleteId athlete) { return gameplay::Index(side) * 1000 + athlete.Value; }

} // namespace

// ---- The stage

CourtAudio& CourtAudio::Create(engine::Node& parent, gameplay::MatchSimulation& match) {
    return engine::Node::Create("Court audio", &parent).Add<CourtAudio>(match);
}

void CourtAudio::OnCreated() {
    LoadClips();
    AddVoices();
    _listening = _match.Events().AddListener(*this);
}

void CourtAudio::LoadClips() {
    for (const std::string_view name : ClipNames) {
        // A missing clip is only logged here; Play later finds no entry for its name and stays
        // silent.
        if (auto clip = engine::AudioClip::Find(PathOf(name)))
            _clips.emplace(name, std::move(clip));
        else
            engine::Log::Error("Missing Brimvale sound: " + std::string(name));
    }
    auto victory = MusicLibrary::Load(MusicLibrary::Win);
    // The court's own recording stands in when the music library has none, and PlayVictory can
    // still replace it later.
    if (!victory) victory = engine::AudioClip::Find("CourtAudio/victory");
    if (victory) _clips.emplace("victory", std::move(victory));
}

void CourtAudio::AddVoices() {
    for (std::size_t i = 0; i < _voices.size(); ++i) {
        _voices[i].Source = &Owner().Add<engine::AudioSource>();
        // The first four voices carry ordinary sounds and get the lower number; the others are for
        // accents and shoes, as TakeVoice deals them out.
        _voices[i].Source->Priority = i < 4 ? 80 : 160;
    }
    _ambience = &Owner().Add<engine::AudioSource>();
    _ambience->Loops = true;
    _ambience->Priority = 220;
    _ambience->Clip = engine::AudioClip::Find("Audio/crowd-bed");
    // Only the first recording changes the level; the one it falls back on keeps the level that
    // was set before.
    if (_ambience->Clip)
        _ambienceLevel = 0.08f;
    else
        _ambience->Clip = engine::AudioClip::Find("DownloadedArt/Audio/gym-ambience");
    _ambience->Volume = _ambienceLevel;
}

// ---- Whether anything is to be heard

bool CourtAudio::Enabled() { return GameSettings::Current().Sound; }

void CourtAudio::SetEnabled(bool enabled) {
    GameSettings::Change([enabled](app::PlayerPreferences& preferences) { preferences.Sound = enabled; });
}

bool CourtAudio::Audible() const {
    return Enabled() && !_match.Clock().IsPaused() && engine::Application::Current().IsFocused() && !_backgrounded &&
           !_focusLost;
}

void CourtAudio::OnDisabled() { Silence(); }

// Coming back only clears the flag. The ambience starts again from the next audible tick, and
// sounds that were due are gone rather than played late.
void CourtAudio::OnPaused(bool paused) {
    _backgrounded = paused;
    if (!paused) return;
    Silence();
    CancelDue();
}

void CourtAudio::OnFocus(bool focused) {
    _focusLost = !focused;
    if (focused) return;
    Silence();
    CancelDue();
}

// The null checks let this run before AddVoices has made the sources.
void CourtAudio::Silence() {
    if (_ambience) _ambience->Stop();
    for (const Voice& voice : _voices)
        if (voice.Source) voice.Source->Stop();
}

// A negative time means that nothing is due, which is how PlayDue reads it.
void CourtAudio::CancelDue() { _whistle.At = _reaction.At = _groan.At = -1.0f; }

bool CourtAudio::MatchPoint() const {
    return _match.Rules().IsMatchPoint(TeamSide::Near) || _match.Rules().IsMatchPoint(TeamSide::Far);
}

std::int32_t CourtAudio::RallyContacts() const {
    const CelebrationDirector* director = CelebrationDirector::For(_match);
    // Without a director the count stays 0, so rallies then pass as long by their duration alone,
    // and the crowd's reaction afterwards is that of a short one.
    return director ? director->RallyContacts() : 0;
}

// ---- One sound

void CourtAudio::Play(std::string_view name, float volume, float x, Use use, float pitch) {
    // After Hush new crowd sounds are refused, but others, such as the victory music, still play.
    if (!Audible() || (Hushed() && name.starts_with("crowd"))) return;
    const auto clip = _clips.find(name);
    if (clip == _clips.end()) return;

    Voice& voice = TakeVoice(use);
    // The voice keeps its level before any fading, so that FadeCrowd can scale from it on every
    // tick without the reductions adding up.
    voice.Volume = AudioMix::Level(AudioMix::GroupOf(name)) * volume;
    voice.IsCrowd = name.starts_with("crowd");
    engine::AudioSource& source = *voice.Source;
    // Voices are reused in turn, so this one may still be playing an older sound, which is cut off
    // here.
    source.Stop();
    source.Clip = clip->second;
    source.Volume = voice.Volume;
    // The pan reaches its limit at about 4 units from the middle (4.05 / 9 = 0.45), so no sound
    // sits wholly in one ear.
    source.Pan = base::Clamp(x / 9.0f, -0.45f, 0.45f);
    source.Pitch = pitch > 0.0f ? pitch : VariedPitch(name);
    source.Play();
    _lastClip = name;
    ++_playedCount;
}

// Shoes alternate between voices 6 and 7 with a counter of their own, so that frequent steps
// cannot cut off a hit or the whistle. Ordinary sounds and accents share the other counter: when
// it stands at 5, an ordinary sound gets voice 5 % 4 = 1, an accent voice 4 + 5 % 2 = 5.
CourtAudio::Voice& CourtAudio::TakeVoice(Use use) {
    if (use == Use::Shoe) return _voices[6 + _shoeVoice++ % 2];
    const std::uint32_t taken = _voice++;
    return _voices[use == Use::Accent ? 4 + taken % 2 : taken % 4];
}

// Steps through 0.96, 0.98, 1.00, 1.02 and 1.04, so that a clip repeated at once does not sound
// identical. The whistle, the point and the winning sounds keep their recorded pitch and do not
// advance the cycle.
float CourtAudio::VariedPitch(std::string_view name) {
    if (name == "whistle" || name == "point" || name == "victory" || name.starts_with("crowd-won")) return 1.0f;
    return 0.96f + 0.02f * static_cast<float>(_variation++ % 5);
}

void CourtAudio::PlayCue() { Play("cue", 0.12f); }

void CourtAudio::PlayBounce(BallSurface surface, float into, float x) {
    // A speed of 1 or less is silent and 14 or more is full strength. At 8 the strength is 7 / 13,
    // about 0.54, which on the default surface gives a volume near 0.16 and a pitch near 1.07.
    const float strength = base::Clamp01((into - 1.0f) / 13.0f);
    const float now = _match.Clock().SimTime();
    if (!(strength > 0.0f) || now < _nextBounce) return;
    // Further bounces within 0.06 seconds of match time are dropped, whatever their surface or
    // strength, so that a ball that rattles does not fill the voices.
    _nextBounce = now + 0.06f;
    switch (surface) {
        case BallSurface::Board:
            return Play("floor", 0.06f + 0.18f * strength, x, Use::Ordinary, 0.84f - 0.10f * strength);
        case BallSurface::Net:
            return Play("net", 0.05f + 0.13f * strength, x);
        case BallSurface::Body:
            return Play("pass", 0.03f + 0.09f * strength, x, Use::Ordinary, 0.86f);
        default:
            return Play("floor", 0.04f + 0.22f * strength, x, Use::Ordinary, 1.18f - 0.20f * strength);
    }
}

void CourtAudio::PlayVictory() {
    // Asks the library again at the moment of winning; if it has nothing, the clip from LoadClips
    // stays in place.
    if (auto win = MusicLibrary::Load(MusicLibrary::Win)) _clips["victory"] = std::move(win);
    Play("victory", 0.34f, 0.0f, Use::Accent);
}

// A second call changes nothing, because a new start time would bring the crowd back to full
// level. The crowd's pending reactions are dropped, while a whistle that is due still sounds.
void CourtAudio::Hush() {
    if (Hushed()) return;
    _hushAt = engine::Time::Now();
    _reaction.At = _groan.At = -1.0f;
}

// Falls in a straight line from 1 at the call of Hush to 0 after HushSeconds, and is 1 as long as
// there was no hush.
float CourtAudio::HushLevel() const {
    return Hushed() ? base::Clamp01(1.0f - (engine::Time::Now() - _hushAt) / HushSeconds) : 1.0f;
}

// ---- What events sound like

void CourtAudio::Publish(const gameplay::MatchEventPtr& event) {
    if (const auto* contact = gameplay::As<gameplay::ContactResolvedEvent>(event)) {
        HearContact(contact->Record);
    } else if (const auto* cue = gameplay::As<gameplay::LiveCueEvent>(event)) {
        if (cue->Cue == gameplay::labels::Net || cue->Cue == gameplay::labels::Tape) Play("net", 0.22f);
    } else if (const auto* moment = gameplay::As<gameplay::SkillMomentEvent>(event)) {
        const int tier = gameplay::SkillRules::Tier(moment->Level);
        // Tier 2 gets the softer swell and higher tiers the louder one; tier 1 and setter tips get
        // none.
        if (moment->Line != gameplay::SkillLine::SetterTip && tier > 1)
            Play("crowd-swell", tier == 2 ? 0.12f : 0.2f, 0.0f, Use::Accent);
    } else if (const auto* ended = gameplay::As<gameplay::RallyEndedEvent>(event)) {
        // The rally's number is remembered, so that a repeated end of the same rally is not heard
        // twice.
        if (ended->Result.RallyId != _lastRally) HearRallyEnd(ended->Result, engine::Time::Now());
    } else if (const auto* rep = gameplay::As<gameplay::RepEndedEvent>(event)) {
        if (rep->Landing) Play("floor", 0.3f);
    } else if (const auto* phase = gameplay::As<gameplay::PhaseChangedEvent>(event)) {
        if (phase->Phase == MatchPhase::PreServe) BeginPoint();
    } else if (gameplay::As<gameplay::ServePromptEvent>(event)) {
        if (!_match.IsWarmUp()) _whistle.At = engine::Time::Now() + 0.05f;
    }
}

// Wipes what was left from the last rally, including a reaction that is still due. The start time
// of -1 means that no serve was hit yet, and HearRally waits for one.
void CourtAudio::BeginPoint() {
    CancelDue();
    _rallyStartSim = -1.0f;
    _activities.clear();
    _shoes.Clear();
}

void CourtAudio::HearContact(const gameplay::ContactRecord& contact) {
    const float speed = contact.OutgoingVelocity.Length();
    // Sets and tips have fixed volumes; other contacts grow with the ball's outgoing speed, from
    // 0.28 at 3 or less to 0.65 at 24 or more. At 13.5 that is 0.28 + 0.37 * 0.5 = 0.465. An
    // emergency set sounds like a set but takes its volume from the speed.
    const float volume = contact.Kind == ContactKind::Set   ? 0.23f
                         : contact.Kind == ContactKind::Tip ? 0.22f
                                                            : 0.28f + 0.37f * base::Clamp01((speed - 3.0f) / 21.0f);
    Play(ContactSound(contact.Kind), volume, contact.Position.X);
    if (contact.Kind != ContactKind::Serve) return;
    _rallyStartSim = _match.Clock().SimTime();
    if (!_match.IsWarmUp() && MatchPoint()) Play("crowd-swell", 0.14f, 0.0f, Use::Accent);
}

std::string_view CourtAudio::ContactSound(ContactKind kind) {
    switch (kind) {
        case ContactKind::Serve:
            return "serve";
        case ContactKind::Set:
        case ContactKind::EmergencySet:
            return "set";
        case ContactKind::Attack:
            return "spike";
        case ContactKind::Tip:
            return "tip";
        case ContactKind::Block:
            return "block";
        default:
            return "pass";
    }
}

// Nothing of the crowd plays here: the whistle is due after 0.12 seconds and the reaction after
// 0.48, so the crowd answers the whistle. OnTick plays both, unless a pause, lost focus or the
// next point cancels them first.
void CourtAudio::HearRallyEnd(const gameplay::RallyResult& result, float now) {
    _lastRally = result.RallyId;
    if (result.Reason != RallyEndReason::ServeAntenna && result.Reason != RallyEndReason::AttackAntenna)
        Play("floor", 0.3f);
    _whistle.At = now + WhistleDelay;

    const bool userScored = result.Scorer == _match.Config().UserTeam;
    Reaction reaction;
    if (result.MatchEnded) {
        // The last take outlives this object, so two wins in a row differ even across matches.
        // Defeats leave it alone.
        if (userScored) lastWonTake = NextWonTake(_match.Config().Seed, lastWonTake);
        reaction = CrowdAtMatchEnd(userScored, userScored ? lastWonTake : 0);
    } else {
        reaction = CrowdAfter(userScored, _match.CurrentPointCelebrated(), RallyContacts());
    }
    // Both slots are emptied before one is filled, so a rally leaves a single reaction.
    _reaction.At = _groan.At = -1.0f;
    Due& due = reaction.Clip == "crowd-groan" ? _groan : _reaction;
    due = {now + ReactionDelay, reaction.Clip, reaction.Volume};
}

// Ten contacts make a rally long, and the crowd then cheers even when the user lost it, only more
// softly. A celebrated point gets the loudest cheer whatever its length; a short, plain one gets
// only the point sound.
CourtAudio::Reaction CourtAudio::CrowdAfter(bool userScored, bool celebrated, std::int32_t rallyContacts) {
    const bool isLong = rallyContacts >= 10;
    if (!userScored) return isLong ? Reaction{"crowd-cheer", 0.16f} : Reaction{"crowd-groan", 0.12f};
    if (celebrated) return {"crowd-cheer", 0.3f};
    return isLong ? Reaction{"crowd-cheer", 0.24f} : Reaction{"point", 0.18f};
}

CourtAudio::Reaction CourtAudio::CrowdAtMatchEnd(bool userWon, std::int32_t take) {
    if (!userWon) return {"crowd-groan", 0.16f};
    return {WonNames[static_cast<std::size_t>(std::abs(take) % WonTakes)], 0.42f};
}

// The seed picks the take, and a repeat moves on by one, wrapping at the end. With three takes,
// seed 8 gives 2; if 2 was also the last one, the result is (2 + 1) % 3 = 0. A last take of -1
// matches none.
std::int32_t CourtAudio::NextWonTake(std::uint64_t seed, std::int32_t lastTake) {
    const auto take = static_cast<std::int32_t>(seed % WonTakes);
    return take == lastTake ? (take + 1) % WonTakes : take;
}

// The ambience drops only while a match point waits for its serve; once the ball is in play the
// target is 1 again.
float CourtAudio::PointHushTarget(bool matchPoint, MatchPhase phase, bool warmUp) {
    const bool before = phase == MatchPhase::PreServe || phase == MatchPhase::ServeAim;
    return matchPoint && before && !warmUp ? MatchPointHush : 1.0f;
}

// ---- What is heard by looking

void CourtAudio::OnTick() {
    // Runs on every tick that is not audible, so whatever fell due meanwhile is lost. Forgetting
    // the activities and shoes keeps the first audible tick from comparing athletes with what they
    // did before the silence.
    if (!Audible()) {
        Silence();
        CancelDue();
        _activities.clear();
        _shoes.Clear();
        return;
    }
    const float now = engine::Time::Now();
    if (_ambience->Clip && !_match.IsWarmUp()) SetAmbience(engine::Time::Delta());
    PlayDue(_whistle, now);
    PlayDue(_reaction, now);
    PlayDue(_groan, now);
    if (Hushed()) FadeCrowd();
    // Stands before the check of the phase, because a knocked-down athlete may reach the floor
    // after the rally has ended.
    HearKnockdowns();
    if (_match.Phase() != MatchPhase::InPlay) return;
    HearRally();
    HearDives();
    HearShoes();
}

void CourtAudio::PlayDue(Due& due, float now) {
    if (due.At < 0.0f || now < due.At) return;
    // Cleared before playing, so the sound gets one chance even if Play refuses it.
    due.At = -1.0f;
    Play(due.Clip, due.Volume, 0.0f, Use::Accent);
}

void CourtAudio::SetAmbience(float dt) {
    const MatchPhase phase = _match.Phase();
    const std::int32_t contacts = phase == MatchPhase::InPlay ? RallyContacts() : 0;
    // The lift moves by at most 0.5 per second, so the crowd swells with the contacts instead of
    // jumping. The match-point hush below moves faster, and would need 0.6 seconds for a whole
    // step of 1.
    _crowdLift = engine::MoveTowards(_crowdLift, CelebrationDirector::CrowdLift(contacts), 0.5f * dt);
    const float hush = PointHushTarget(MatchPoint(), phase, _match.IsWarmUp());
    _pointHush = engine::MoveTowards(_pointHush, hush, dt / 0.6f);
    _ambience->Volume =
        HushLevel() * AudioMix::Level(AudioGroup::Crowd) * _ambienceLevel * (1.0f + _crowdLift) * _pointHush;
    // Restarts the ambience after a silence, but not once hushed, or it would undo the stop in
    // FadeCrowd.
    if (!Hushed() && !_ambience->IsPlaying()) _ambience->Play();
}

void CourtAudio::FadeCrowd() {
    const float level = HushLevel();
    for (Voice& voice : _voices) {
        if (!voice.IsCrowd) continue;
        voice.Source->Volume = level * voice.Volume;
        if (level > 0.0f) continue;
        voice.Source->Stop();
        // A voice that has faded out leaves the crowd, so later ticks do not touch it.
        voice.IsCrowd = false;
    }
    if (!(level > 0.0f)) _ambience->Stop();
}

// A knockdown has two sounds, the hit at once and the floor when KnockdownFloorAt is reached. The
// action's identity is stored separately for each, so both play once per knockdown although this
// looks on every tick, and a new knockdown of the same athlete is heard again.
void CourtAudio::HearKnockdowns() {
    for (const TeamSide side : gameplay::BothSides) {
        for (const gameplay::Athlete& athlete : _match.Team(side).ActiveAthletes()) {
            const gameplay::AthleteAction& action = athlete.Action();
            if (action.Kind() != gameplay::AthleteActionKind::KnockedDown || !action.IsProtected()) continue;
            Knockdown& heard = _knockdowns[KeyOf(side, athlete.Id())];
            const float x = athlete.Position().X;
            if (heard.Fall != action.Identity) {
                heard.Fall = action.Identity;
                Play("pass", 0.34f, x, Use::Ordinary, 0.62f);
            }
            if (heard.Floor != action.Identity && action.Elapsed >= KnockdownFloorAt) {
                heard.Floor = action.Identity;
                Play("dive", 0.16f, x, Use::Accent, 0.9f);
            }
        }
    }
}

// A rally can bring two swells, each once: a soft one when it has lasted SwellRallySeconds or
// reached ten contacts, and a louder one at GreatRallyContacts. Each remembers the rally's number,
// so it does not repeat while its condition stays true.
void CourtAudio::HearRally() {
    const std::int32_t rally = _match.Rules().RallyId();
    const std::int32_t contacts = RallyContacts();
    const bool isLong = _match.Clock().SimTime() - _rallyStartSim >= SwellRallySeconds || contacts > 9;
    if (_rallyStartSim >= 0.0f && _swellRally != rally && isLong) {
        _swellRally = rally;
        Play("crowd-swell", 0.1f, 0.0f, Use::Accent);
    }
    if (_greatRally != rally && contacts >= CelebrationDirector::GreatRallyContacts) {
        _greatRally = rally;
        Play("crowd-swell", 0.18f, 0.0f, Use::Accent);
    }
}

void CourtAudio::HearDives() {
    for (const gameplay::Athlete& athlete : _match.UserTeam().ActiveAthletes()) {
        // The first look at an athlete only records the activity, so one who is already diving
        // then makes no sound; after that, only the change into a dive does. Only the user's team
        // is watched.
        const auto [last, isFirst] = _activities.try_emplace(athlete.Id(), athlete.Activity());
        const bool dives = athlete.Activity() == gameplay::AthleteActivity::Diving;
        if (!isFirst && dives && last->second != gameplay::AthleteActivity::Diving)
            Play("dive", 0.09f, athlete.Position().X, Use::Accent);
        last->second = athlete.Activity();
    }
}

void CourtAudio::HearShoes() {
    const TeamSide user = _match.Config().UserTeam;
    const float simTime = _match.Clock().SimTime();
    // Both teams are heard, the opponents more softly at 0.06 against 0.09. The key includes the
    // side, so equal athlete numbers in the two teams do not share their steps.
    for (const TeamSide side : {user, gameplay::Opponent(user)}) {
        for (const gameplay::Athlete& athlete : _match.Team(side).ActiveAthletes()) {
            if (!_shoes.Observe(KeyOf(side, athlete.Id()), athlete.Velocity().HorizontalLength(), athlete.IsAirborne(),
                                simTime, engine::Time::Now()))
                continue;
            Play(ShoeNames[_shoeVariation++ % ShoeNames.size()], side == user ? 0.09f : 0.06f, athlete.Position().X,
                 Use::Shoe);
        }
    }
}

} // namespace presentation
