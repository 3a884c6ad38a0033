#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "engine/sound/Sound.h"
#include "presentation/sound/FinishSound.h"

namespace presentation {

class ApplicationShell;

/// What is heard outside the rally: clicks, the menu's theme, and after a match the sting, the ovation and the hall.
class ShellSound {
public:
    explicit ShellSound(ApplicationShell& shell);

    void Tick();
    /// Nothing of the last match is heard in the next one.
    void StopFinishSound();
    /// Hears of no more matches.
    void Release();

    void PlayClick();
    /// "Audio/" + `name`, once.
    void PlaySound(std::string_view name, float volume);

private:
    using Clip = std::shared_ptr<engine::AudioClip>;

    engine::AudioSource& AddSource(bool loops, int priority);
    /// Sound is on, and the app in front.
    bool IsAudible() const;
    bool OnResultScreen() const;

    void SyncMusic();
    float ThemeFade();
    void SyncFinishSound();
    void PlayStingWhenDue(bool isAudible);
    /// True as long as there is a crowd to be heard.
    bool GreetResult();
    void SetCrowdVolume();

    ApplicationShell& _shell;
    engine::AudioSource& _menu;
    engine::AudioSource& _music;
    engine::AudioSource& _sting;
    engine::AudioSource& _ovation;
    engine::AudioSource& _hall;
    Clip _click, _ovationWon, _ovationLost, _hallWon, _hallLost;
    std::map<std::string, Clip, std::less<>> _clips;

    std::string _style;
    /// The theme waits for the end of the finish, and begins anew then.
    bool _themeHeld = false;
    // Real times in seconds; below 0 for none.
    float _themeFadeFrom = -1.0f;
    float _hallStartAt = -1.0f;
    float _hallStarted = -1.0f;

    FinishSound _finish;
    /// The match whose result the crowd has greeted.
    std::string _crowdFor;
    bool _crowdWon = false;
    float _crowdLevel = 0.0f;
    bool _finishPaused = false;
};

} // namespace presentation
