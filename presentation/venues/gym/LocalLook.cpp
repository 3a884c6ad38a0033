/*
 * Holds the light of each mood and puts it into the scene. Now() picks the values, Light() hands
 * them to the ambient light, the lamps and the shaders and remembers the key light at rest, and
 * Update() then moves two amounts, match point and show, which Moments() turns into dimming and
 * swelling. All of it shares one state for the whole program, TheLook(). Set the mood before
 * Light(), because Set() alone changes no lamp; Clear() ends the look.
 */
#include "presentation/venues/gym/LocalLook.h"

#include <algorithm>
#include <array>

#include "base/Text.h"
#include "engine/render/Light.h"
#include "engine/render/Material.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/device/GraphicsTier.h"
#include "presentation/imported_athlete/dressing/AthleteRim.h"
#include "presentation/services/DevOptions.h"
#include "presentation/venues/arena/ArenaDressing.h"
#include "presentation/venues/arena/ArenaLighting.h"

namespace presentation {

using engine::Color;
using engine::PropertyId;
using engine::Quaternion;
using engine::Shader;
using engine::Vec3;
using engine::Vec4;
using Mood = LocalLook::Mood;

namespace {

constexpr Vec3 EveningLamps{60.0f, 15.0f, 0.0f}, OvercastLight{72.0f, 20.0f, 0.0f}, FillAngles{38.0f, 150.0f, 0.0f};
constexpr Color EveningSky{0.42f, 0.48f, 0.64f};

/// The afternoon's light is shared out anew where there are no shadows.
constexpr float DayKey = 1.0f, NoShadowDayKey = 0.95f, DayAmbient = 0.36f, NoShadowDayAmbient = 0.4f;

// Not the final amounts: Now() still scales the ambient colours and the key light of this mood.
// The key shares its direction with the evening's lamps.
constexpr LocalLook::Values AfternoonValues{
    .Sky = ArenaDressing::LocalSky,
    .Equator = ArenaDressing::LocalEquator,
    .Ground = ArenaDressing::LocalGround,
    .Key = {ArenaDressing::LocalKey, {1.0f, 0.93f, 0.8f}, EveningLamps},
    .Fill = {ArenaDressing::LocalFill, {1.0f, 0.96f, 0.9f}, FillAngles},
    .Shadow = ArenaDressing::LocalShadow,
    .ShowShadow = 0.9f,
    .ShowKey = 1.3f,
    .Shade = {0.35f, 3.6f, 9.0f},
    .ShowShade = 0.0f,
    .ShaftStrength = 0.025f,
    .ShowShaftStrength = 0.05f,
    .PoolStrength = 0.55f,
    .PoolColor = {0.02f, 0.05f, 0.1f},
    .AthleteLight = {0.15f, 0.115f, 0.07f},
    .RimColor = {1.0f, 0.74f, 0.42f},
    .BallRim = 0.3f,
};

constexpr LocalLook::Values EveningValues{
    .Sky = EveningSky,
    .Equator = EveningSky,
    .Ground = {0.26f, 0.27f, 0.32f},
    .Key = {1.33f, {1.0f, 0.86f, 0.64f}, EveningLamps},
    .Fill = {0.45f, {1.0f, 0.88f, 0.7f}, FillAngles},
    .Shadow = 0.6f,
    .ShowShadow = 0.8f,
    .ShowKey = 1.15f,
    .Shade = {0.5f, 3.0f, 8.5f},
    .ShowShade = 0.25f,
    .ShaftStrength = 0.025f,
    .ShowShaftStrength = 0.05f,
    .PoolStrength = 0.62f,
    .PoolColor = {0.01f, 0.03f, 0.08f},
    .AthleteLight = {0.12f, 0.092f, 0.055f},
    .RimColor = {1.0f, 0.8f, 0.5f},
    .BallRim = 0.5f,
};

// Starts from the afternoon's unscaled table, and Now() leaves it unscaled, so its ambient colours
// are full amounts. With equal shadows and a ShowKey of 1, the key light does not change during a
// show.
constexpr LocalLook::Values OvercastValues = [] {
    LocalLook::Values day = AfternoonValues;
    day.Sky = {1.12f, 1.17f, 1.26f};
    day.Equator = {0.98f, 1.01f, 1.07f};
    day.Ground = {0.56f, 0.56f, 0.58f};
    day.Key = {0.75f, {0.93f, 0.96f, 1.0f}, OvercastLight};
    day.Fill = {0.34f, {0.92f, 0.95f, 1.0f}, FillAngles};
    day.Shadow = day.ShowShadow = 0.35f;
    day.ShowKey = 1.0f;
    return day;
}();

constexpr LocalLook::Values GoldenValues = [] {
    LocalLook::Values dusk = EveningValues;
    dusk.Ground = {0.46f, 0.33f, 0.24f};
    dusk.Key = {1.0f, LocalLook::GoldenKeyColor, LocalLook::GoldenSun};
    dusk.Fill = {0.9f, {1.0f, 0.93f, 0.82f}, LocalLook::GoldenLamps};
    dusk.ShowShadow = 0.75f;
    dusk.Shade.X = 0.25f;
    dusk.ShaftStrength = 0.07f;
    dusk.ShowShaftStrength = 0.11f;
    return dusk;
}();

// Refers to the tables above, which last as long as the program, rather than copying them.
struct MoodRow {
    std::string_view Word;
    const LocalLook::Values& Values;
};
/// In the order of `Mood`.
constexpr std::array<MoodRow, 4> Moods{{{"afternoon", AfternoonValues},
                                        {"evening", EveningValues},
                                        {"overcast", OvercastValues},
                                        {"golden", GoldenValues}}};

constexpr Color Haze{0.4f, 0.48f, 0.6f};
constexpr float HazeAmount = 0.07f, HazeFrom = 14.0f, HazeTo = 34.0f;
constexpr Vec3 AthleteLightFrom{35.0f, -20.0f, 0.0f};
constexpr float AthleteWrap = 0.4f, AthleteShoulder = 0.25f, RimStrength = 0.5f, RimPower = 2.4f;
constexpr Color BallRimColor{1.0f, 0.96f, 0.86f};
constexpr float BallRimPower = 2.5f;
// The seconds are for a whole change from 0 to 1. PointDim is the dimming reached at a full match
// point.
constexpr float PointDim = 0.15f, PointDimSeconds = 0.6f, ShowSeconds = 0.5f;

struct LookNames {
    PropertyId Shade{"_BrimvaleHallShade"}, Dim{"_BrimvaleHallDim"};
    PropertyId Haze{"_BrimvaleHallHaze"}, HazeRange{"_BrimvaleHallHazeRange"};
    PropertyId AthleteLight{"_BrimvaleAthleteLight"}, AthleteDir{"_BrimvaleAthleteDir"};
    PropertyId BallRim{"_BrimvaleBallRim"};
    PropertyId ShaftStrength{"_Strength"};
};

const LookNames& Name() {
    static const LookNames names;
    return names;
}

// KeyIntensity and KeyShadow are the key light at rest, as Light() left it. Moments() reckons from
// them and not from the light's present values, so a swell does not pile up from frame to frame.
// The weak pointer does not keep the shafts' material alive.
struct LookState {
    Mood Chosen = Mood::Afternoon;
    engine::Ref<engine::Light> Key;
    float KeyIntensity = 0.0f, KeyShadow = 0.0f;
    float Point = 0.0f, Show = 0.0f;
    std::weak_ptr<engine::Material> Shafts;
};

LookState& TheLook() {
    static LookState state;
    return state;
}

// Looked up once, at the first call, and then kept: a later change of the option or the file has
// no effect. The file is read only if the option gives nothing, and an unknown word counts as
// none.
std::optional<Mood> Asked() {
    static const std::optional<Mood> asked = [] {
        auto word = DevOptions::Value("-brimvale-mood", "BRIMVALE_MOOD");
        if (!word) word = DevOptions::PreviewFile("mood.txt");
        return LocalLook::Named(word.value_or(""));
    }();
    return asked;
}

// Packs a colour and one more number into a single shader value, with the number in place of
// alpha.
Vec4 WithLast(const Color& color, float last) { return color.WithAlpha(last).Numbers(); }

void Shine(engine::Light& light, const LocalLook::Beam& beam, float exposure) {
    light.Intensity = beam.Intensity * exposure;
    light.Tint = beam.Tint;
    light.Owner().SetRotation(Quaternion::Euler(beam.Angles));
}

void TellShaders(const LocalLook::Values& look) {
    engine::Values& global = Shader::Global();
    global.Set(Name().Haze, WithLast(Haze, HazeAmount));
    // Holds squares, so that a squared distance can be used without a root: 14 * 14 = 196 is where
    // the haze begins, and 1 / (1156 - 196) = 1 / 960 brings the range to 0 to 1.
    global.Set(Name().HazeRange, Vec4{HazeFrom * HazeFrom, 1.0f / (HazeTo * HazeTo - HazeFrom * HazeFrom)});
    global.Set(Name().BallRim, WithLast(BallRimColor.Scaled(look.BallRim), BallRimPower));
    global.Set(Name().AthleteLight, WithLast(look.AthleteLight, AthleteShoulder));
    global.Set(Name().AthleteDir, Vec4{Quaternion::Euler(AthleteLightFrom) * engine::Forward, AthleteWrap});
}

bool AtMatchPoint(const gameplay::MatchRules& rules) {
    return rules.IsMatchPoint(gameplay::TeamSide::Near) || rules.IsMatchPoint(gameplay::TeamSide::Far);
}

} // namespace

// While a developer's word holds, Set() still stores its mood, but it does not show here.
Mood LocalLook::Current() { return Asked().value_or(TheLook().Chosen); }

// Works on a copy, so the table stays as it is. Without shadows the afternoon's key light drops
// from 1 to 0.95 and its ambient rises from 0.36 to 0.4. A change of the tier reaches the lamps
// only with the next Light().
LocalLook::Values LocalLook::Now() {
    Values look = Moods[static_cast<std::size_t>(Current())].Values;
    if (Current() != Mood::Afternoon) return look;
    const bool shadows = GraphicsTier::ShadowsOn();
    look.Key.Intensity *= shadows ? DayKey : NoShadowDayKey;
    for (Color* amount : {&look.Sky, &look.Equator, &look.Ground})
        *amount = amount->Scaled(shadows ? DayAmbient : NoShadowDayAmbient);
    return look;
}

std::optional<Mood> LocalLook::Named(std::string_view word) {
    // Setting bit 0x20 makes a capital small, 'G' (0x47) becoming 'g' (0x67); the words in the
    // table must therefore be in small letters. Lengths must agree too, so "even" is not
    // "evening".
    const auto isSameLetter = [](char said, char lower) { return (said | 0x20) == lower; };
    for (std::size_t i = 0; i < Moods.size(); ++i)
        if (std::ranges::equal(base::Trim(word), Moods[i].Word, isSameLetter)) return static_cast<Mood>(i);
    return std::nullopt;
}

void LocalLook::Set(Mood mood) { TheLook().Chosen = mood; }

void LocalLook::Clear() {
    const LookNames& name = Name();
    for (const PropertyId value : {name.Shade, name.Haze, name.HazeRange, name.BallRim, name.AthleteLight})
        Shader::Global().Set(value, Vec4{});
    Shader::Global().Set(name.Dim, 0.0f);
    AthleteRim::Look(std::nullopt, 0.0f, 0.0f);
    // Forgets the key light, the shafts and the chosen mood together. A developer's word outlives
    // this, as Asked() keeps it apart.
    TheLook() = {};
}

void LocalLook::Light(engine::Node* keyLight) {
    constexpr float Exposure = ArenaLighting::Exposure;
    const Values look = Now();
    LookState& state = TheLook();
    engine::Ambient::Current() = {look.Sky.Scaled(Exposure), look.Equator.Scaled(Exposure),
                                  look.Ground.Scaled(Exposure)};
    // Must come before Moments(), which would otherwise write the old remembered brightness into
    // the former key light.
    state.Key = nullptr;
    Moments(0.0f, 0.0f);
    TellShaders(look);
    AthleteRim::Look(look.RimColor, RimStrength, RimPower);

    engine::Light* key = keyLight ? keyLight->Get<engine::Light>() : nullptr;
    // Without a key light, the ambient, the shaders and the rim are already set; only the lamps
    // and their swelling are left out.
    if (!key) return;
    // The key is turned before its fills, because turning it later would carry along the lights
    // below it.
    Shine(*key, look.Key, ArenaLighting::KeyIntensity * Exposure);
    key->ShadowStrength = look.Shadow;
    state.Key = key;
    // Read back after Shine(), so exposure is already in it and Moments() need not apply it again.
    state.KeyIntensity = key->Intensity;
    state.KeyShadow = key->ShadowStrength;
    for (engine::Light* fill : keyLight->GetAllBelow<engine::Light>())
        if (fill != key) Shine(*fill, look.Fill, Exposure);
}

void LocalLook::SetShafts(const std::shared_ptr<engine::Material>& shafts) { TheLook().Shafts = shafts; }

// During the warm-up both goals are 0, so an effect under way fades out instead of stopping short.
// At 60 frames a second a full dimming takes 36 frames and a full swell 30.
void LocalLook::Update(const gameplay::MatchSimulation& match, bool showing, float seconds) {
    const bool counts = !match.IsWarmUp();
    const float point = counts && AtMatchPoint(match.Rules()) ? 1.0f : 0.0f, show = counts && showing ? 1.0f : 0.0f;
    Moments(engine::MoveTowards(TheLook().Point, point, seconds / PointDimSeconds),
            engine::MoveTowards(TheLook().Show, show, seconds / ShowSeconds));
}

void LocalLook::Moments(float point, float show) {
    LookState& state = TheLook();
    state.Point = base::Clamp01(point);
    state.Show = base::Clamp01(show);
    const float swell = engine::Smoothstep(state.Show);
    const Values look = Now();
    const Vec3 shade = look.Shade;
    // The third number is one over the height of the change, so Shade.Z must lie above Shade.Y. In
    // the evening it is 1 / (8.5 - 3) = 0.18, and a full show raises the darkening from 0.5 to
    // 0.75.
    Shader::Global().Set(Name().Shade, Vec4{shade.X + swell * look.ShowShade, shade.Y, 1.0f / (shade.Z - shade.Y)});
    Shader::Global().Set(Name().Dim, engine::Smoothstep(state.Point) * PointDim);
    if (engine::Light* key = state.Key) {
        // Halfway through a show the swell is 0.5, so the evening's key light stands at 1.075
        // times its rest and its shadow at 0.7.
        key->Intensity = state.KeyIntensity * base::Lerp(1.0f, look.ShowKey, swell);
        key->ShadowStrength = base::Lerp(state.KeyShadow, look.ShowShadow, swell);
    }
    if (const auto shafts = state.Shafts.lock())
        shafts->Set(Name().ShaftStrength, base::Lerp(look.ShaftStrength, look.ShowShaftStrength, swell));
}

Color LocalLook::Muted(const Color& color) {
    const float gray = Luminance(color);
    // The gray has the colour's own alpha, so the mix leaves that alone. Pure red has a gray of
    // 0.299 and comes out at about 0.68 red with 0.09 green and blue.
    return Color::Lerp(color, {gray, gray, gray, color.A}, 0.35f).Scaled(0.9f);
}

} // namespace presentation
