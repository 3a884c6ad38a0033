#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>

#include "engine/scene/Component.h"
#include "engine/sound/Sound.h"
#include "gameplay/core/MatchEventLog.h"
#include "gameplay/core/MatchTerms.h"
#include "gameplay/physics/Athlete.h"
#include "presentation/sound/ShoeSqueaks.h"

namespace gameplay {
class MatchSimulation;
} // namespace gameplay

namespace presentation {

enum class BallSurface : std::int32_t;

/// All that is heard of a match: the ball, the shoes, the whistle and the crowd.
class CourtAudio final : public engine::Component, public gameplay::IMatchEventSink {
public:
    static constexpr float KnockdownFloorAt = 0.9f;
    static constexpr float MatchPointHush = 0.45f;
    static constexpr float SwellRallySeconds = 8.0f;
    static constexpr std::int32_t WonTakes = 3;
    static constexpr float HushSeconds = 0.35f;

    /// The match must outlive the node.
    static CourtAudio& Create(engine::Node& parent, gameplay::MatchSimulation& match);

    explicit CourtAudio(gameplay::MatchSimulation& match) : _match(match) {}

    /// The player's switch for all sound.
    static bool Enabled();
    static void SetEnabled(bool enabled);

    void Publish(const gameplay::MatchEventPtr& event) override;
    /// A timing window opens.
    void PlayCue();
    /// The loose ball meets something at `into` m/s, at `x` across the court.
    void PlayBounce(BallSurface surface, float into, float x);
    void PlayVictory();
    /// The crowd falls silent for good.
    void Hush();
    bool Hushed() const { return _hushAt >= 0.0f; }

    /// Neither switched off nor paused nor in the background.
    bool Audible() const;
    /// Either side can win the match with this point.
    bool MatchPoint() const;
    std::int32_t RallyContacts() const;
    bool AmbiencePlaying() const { return _ambience && _ambience->IsPlaying(); }
    /// How far a long rally has lifted the crowd.
    float CrowdLift() const { return _crowdLift; }
    int LoadedClipCount() const { return static_cast<int>(_clips.size()); }
    std::int32_t PlayedCount() const { return _playedCount; }
    const std::string& LastClip() const { return _lastClip; }

    struct Reaction {
        std::string_view Clip;
        float Volume;
    };
    static std::string_view ContactSound(gameplay::ContactKind kind);
    /// What the crowd does after a point.
    static Reaction CrowdAfter(bool userScored, bool celebrated, std::int32_t rallyContacts);
    static Reaction CrowdAtMatchEnd(bool userWon, std::int32_t take);
    /// Never the same take twice in a row.
    static std::int32_t NextWonTake(std::uint64_t seed, std::int32_t lastTake);
    static float PointHushTarget(bool matchPoint, gameplay::MatchPhase phase, bool warmUp);
    /// 1 before the hush, 0 after it.
    float HushLevel() const;

protected:
    void OnCreated() override;
    void OnTick() override;
    void OnDisabled() override;
    void OnPaused(bool paused) override;
    void OnFocus(bool focused) override;

private:
    /// Each kind of sound has voices of its own, so that none cuts off another kind.
    enum class Use { Ordinary, Accent, Shoe };

    struct Voice {
        engine::AudioSource* Source = nullptr;
        /// As it was started, with the player's level.
        float Volume = 0.0f;
        bool IsCrowd = false;
    };
    /// A sound that is due at a real time; below 0, none is.
    struct Due {
        float At = -1.0f;
        std::string_view Clip;
        float Volume = 0.0f;
    };

    /// Without a pitch, it varies a little from sound to sound.
    void Play(std::string_view name, float volume, float x = 0.0f, Use use = Use::Ordinary, float pitch = 0.0f);
    float VariedPitch(std::string_view name);
    Voice& TakeVoice(Use use);
    void LoadClips();
    void AddVoices();

    void HearContact(const gameplay::ContactRecord& contact);
    void HearRallyEnd(const gameplay::RallyResult& result, float now);
    void BeginPoint();

    void PlayDue(Due& due, float now);
    void SetAmbience(float dt);
    void FadeCrowd();
    void HearKnockdowns();
    void HearRally();
    void HearDives();
    void HearShoes();
    void CancelDue();
    void Silence();

    gameplay::MatchSimulation& _match;
    std::map<std::string, std::shared_ptr<engine::AudioClip>, std::less<>> _clips;
    std::array<Voice, 8> _voices;
    engine::AudioSource* _ambience = nullptr;
    float _ambienceLevel = 0.045f;
    std::uint32_t _voice = 0;
    std::uint32_t _shoeVoice = 0;
    std::uint32_t _variation = 0;
    std::uint32_t _shoeVariation = 0;

    ShoeSqueaks _shoes;
    /// Of the user's athletes, as last seen.
    std::unordered_map<gameplay::AthleteId, gameplay::AthleteActivity> _activities;
    struct Knockdown {
        std::int64_t Fall = 0;
        std::int64_t Floor = 0;
    };
    /// The last ones heard, by side and athlete.
    std::unordered_map<std::int32_t, Knockdown> _knockdowns;

    // Rallies for which these were heard.
    std::int32_t _lastRally = -1;
    std::int32_t _swellRally = -1;
    std::int32_t _greatRally = -1;
    float _rallyStartSim = -1.0f;
    float _nextBounce = 0.0f;

    float _crowdLift = 0.0f;
    float _pointHush = 1.0f;
    float _hushAt = -1.0f;
    Due _whistle{-1.0f, "whistle", 0.2f};
    Due _reaction;
    Due _groan;

    bool _backgrounded = false;
    bool _focusLost = false;
    std::int32_t _playedCount = 0;
    std::string _lastClip;
    base::Subscription _listening;
};

} // namespace presentation
