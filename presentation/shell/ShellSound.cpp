/*
 * Plays button clicks, the menu theme and the sounds after a match through five audio sources on
 * the shell's owner. Tick derives everything from the clock and the session's state. The finish
 * sounds go first, because the theme then reads the crowd level they leave behind. The end of a
 * match only files a request for a sting through a static callback, and Tick plays it when it
 * falls due.
 */
#include "presentation/shell/ShellSound.h"

#include <algorithm>
#include <utility>

#include "base/Numbers.h"
#include "engine/core/Time.h"
#include "engine/platform/Application.h"
#include "presentation/hud/MatchFinishDirector.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/sound/AudioMix.h"
#include "presentation/sound/CourtAudio.h"
#include "presentation/sound/MusicLibrary.h"

namespace presentation {
namespace {

constexpr float MusicVolume = 0.22f;
constexpr float ClickVolume = 0.12f;

float Now() { return engine::Time::Now(); }

} // namespace

ShellSound::ShellSound(ApplicationShell& shell)
    : _shell(shell),
      _menu(AddSource(false, 128)),
      _music(AddSource(true, 200)),
      _sting(AddSource(false, 90)),
      _ovation(AddSource(false, 150)),
      _hall(AddSource(true, 160)),
      _click(engine::AudioClip::Find("DownloadedArt/Audio/menu-click")),
      _ovationWon(engine::AudioClip::Find("Audio/crowd-ovation-won")),
      _ovationLost(engine::AudioClip::Find("Audio/crowd-ovation-lost")),
      _hallWon(engine::AudioClip::Find("Audio/crowd-after-won")),
      _hallLost(engine::AudioClip::Find("Audio/crowd-after")) {
    // The callback is static and holds this object, so Release must clear it before the object
    // goes.
    MatchFinishDirector::StingRequested() = [this](bool won) {
        _finish.RequestSting(won, Now(), CourtAudio::HushSeconds);
    };
}

void ShellSound::Release() { MatchFinishDirector::StingRequested() = nullptr; }

engine::AudioSource& ShellSound::AddSource(bool loops, int priority) {
    auto& source = _shell.Owner().Add<engine::AudioSource>();
    source.Loops = loops;
    source.Priority = priority;
    return source;
}

bool ShellSound::IsAudible() const { return CourtAudio::Enabled() && engine::Application::Current().IsFocused(); }

void ShellSound::PlayClick() {
    if (IsAudible()) _menu.PlayOnce(_click, AudioMix::Level(AudioGroup::Interface) * ClickVolume);
}

void ShellSound::PlaySound(std::string_view name, float volume) {
    if (!IsAudible()) return;
    auto known = _clips.find(name);
    // Whatever the lookup gives is kept, even nothing, so a name is searched for only once.
    if (known == _clips.end())
        known = _clips.emplace(name, engine::AudioClip::Find("Audio/" + std::string(name))).first;
    _menu.PlayOnce(known->second, volume);
}

void ShellSound::Tick() {
    SyncFinishSound();
    SyncMusic();
}

bool ShellSound::OnResultScreen() const {
    if (!_shell.IsInitialized() || !_shell.Session().IsReady() || MatchRunner::Live() > 0) return false;
    return _shell.Session().Destination() == app::AppDestination::Results;
}

void ShellSound::SyncMusic() {
    if (const std::string style = MusicLibrary::StyleId(); style != _style) {
        _style = style;
        _music.Stop();
        _music.Clip = MusicLibrary::Load(style, MusicLibrary::Menu);
    }
    if (!_music.Clip) return;
    const bool isHeld = !_finish.ThemeAllowed(Now(), OnResultScreen(), _crowdLevel);
    // While there is a runner the theme plays only as long as the match is being prepared; without
    // one, only when no match is live.
    const bool isMenu = _shell.IsInitialized() && _shell.Session().IsReady() &&
                        (_shell.Session().Runner() ? _shell.Session().Preparing() : MatchRunner::Live() == 0);
    const bool isWanted = isMenu && IsAudible() && !isHeld;
    if (isHeld) {
        // The flag outlasts the hold: if the app is in the background when the hold ends, the
        // restart and the fade wait until the theme is wanted again.
        _themeHeld = true;
    } else if (isWanted && std::exchange(_themeHeld, false)) {
        _music.Stop();
        _themeFadeFrom = Now();
    }
    // Set before Play, so that a theme that begins anew starts near silence and not with a moment
    // at full volume.
    _music.Volume = AudioMix::Level(AudioGroup::Music) * MusicVolume * ThemeFade();
    if (isWanted && !_music.IsPlaying())
        _music.Play();
    else if (!isWanted && _music.IsPlaying())
        _music.Pause();
}

float ShellSound::ThemeFade() {
    if (_themeFadeFrom < 0.0f) return 1.0f;
    // A quarter of the way through ThemeFadeIn gives 0.25. From 1 on the start time is cleared,
    // and later calls return 1 at once.
    const float faded = (Now() - _themeFadeFrom) / FinishSound::ThemeFadeIn;
    if (faded >= 1.0f) _themeFadeFrom = -1.0f;
    return base::Clamp01(faded);
}

void ShellSound::SyncFinishSound() {
    const bool isAudible = IsAudible();
    // Comes before the audible check, so that a sting that falls due in the background is still
    // reported to _finish.
    PlayStingWhenDue(isAudible);
    if (!isAudible) {
        // The exchange makes Pause run once per interruption. The return below also leaves the
        // crowd's level as it was until the app is heard again.
        if (!std::exchange(_finishPaused, true))
            for (engine::AudioSource* source : {&_sting, &_ovation, &_hall}) source->Pause();
        return;
    }
    if (std::exchange(_finishPaused, false))
        for (engine::AudioSource* source : {&_sting, &_ovation, &_hall}) source->Resume();

    const bool onResults = OnResultScreen();
    const bool hasCrowd = onResults && GreetResult();
    _crowdLevel = FinishSound::CrowdLevel(_crowdLevel, hasCrowd, engine::Time::Delta());
    SetCrowdVolume();
    // Away from the results the crowd plays on until its level has reached 0; an earlier stop
    // would cut it off in the fade.
    if (onResults || _crowdLevel > 0.0f) return;
    if (_ovation.IsPlaying() || _hall.IsPlaying()) _ovation.Stop(), _hall.Stop();
    _hallStartAt = _hallStarted = -1.0f;
}

void ShellSound::PlayStingWhenDue(bool isAudible) {
    if (!_finish.StingDue(Now())) return;
    const bool won = _finish.StingWon();
    const Clip clip = isAudible ? MusicLibrary::Load(won ? MusicLibrary::Win : MusicLibrary::Loss) : nullptr;
    // Reported even when nothing can be played, then with a length of 0.
    _finish.StingStarted(Now(), clip ? clip->Length() : 0.0f);
    if (!clip) return;
    _sting.Clip = clip;
    _sting.Volume = AudioMix::Level(AudioGroup::Music) * (won ? FinishSound::WinSting : FinishSound::LossSting);
    _sting.Play();
}

bool ShellSound::GreetResult() {
    const auto profile = _shell.Profile();
    const app::MatchResultData& result = profile->PendingResult;
    // This runs every frame on the results screen; the remembered id keeps one result from being
    // greeted again and again.
    if (profile->HasPendingResult && result.SessionId != _crowdFor && _finish.CrowdMayStart(Now(), true)) {
        _crowdFor = result.SessionId;
        _crowdWon = result.Won();
        _hall.Stop();
        _hallStarted = -1.0f;
        _hallStartAt = Now();
        _ovation.Clip = _crowdWon ? _ovationWon : _ovationLost;
        if (_ovation.Clip) {
            _ovation.Play();
            // The hall comes in before the ovation ends. If HallLead were 2 seconds, a 6 second
            // ovation would bring it in after 4, and a 1 second one at once.
            _hallStartAt += std::max(_ovation.Clip->Length() - FinishSound::HallLead, 0.0f);
        }
    }
    // Without an ovation clip the start time is already reached, so the hall begins in this same
    // call. Clearing the time afterwards keeps it from being started anew every frame.
    if (const Clip& clip = _crowdWon ? _hallWon : _hallLost; clip && _hallStartAt >= 0.0f && Now() >= _hallStartAt) {
        _hall.Clip = clip;
        _hall.Play();
        _hallStarted = Now();
        _hallStartAt = -1.0f;
    }
    return _ovation.IsPlaying() || _hall.IsPlaying() || _hallStartAt >= 0.0f;
}

void ShellSound::SetCrowdVolume() {
    const float level = _crowdLevel * AudioMix::Level(AudioGroup::Effects);
    _ovation.Volume = level * (_crowdWon ? FinishSound::OvationWon : FinishSound::OvationLost);
    _hall.Volume = level * FinishSound::HallLevel(Now(), _hallStarted) *
                   (_crowdWon ? FinishSound::HallWon : FinishSound::HallLost);
}

void ShellSound::StopFinishSound() {
    _finish.Cancel();
    for (engine::AudioSource* source : {&_sting, &_ovation, &_hall}) source->Stop();
    // Silent at once, with no fade. _crowdFor stays, so the same result is not greeted a second
    // time.
    _crowdLevel = 0.0f;
    _hallStartAt = _hallStarted = -1.0f;
}

} // namespace presentation
