/*
 * Works out the graphics settings for the device at hand and answers the program's questions about
 * them. A load stores the default or phone value of each row, then the column for slow or middling
 * phones, then the pairs from the prescribed text and the developer's file, so that the later
 * source wins. Values that depend on others are settled last. The settings are static and shared;
 * the first question asked through a getter starts the load, and `Prescribe` makes the next one
 * load again.
 */
#include "presentation/device/GraphicsTier.h"
#include "presentation/device/LeanPicture.h"

#include <algorithm>
#include <charconv>
#include <utility>
#include <variant>
#include <vector>

#include "base/Errors.h"
#include "base/Format.h"
#include "base/Numbers.h"
#include "base/Text.h"
#include "engine/core/Log.h"
#include "engine/platform/Platform.h"
#include "engine/platform/Screen.h"
#include "engine/render/Quality.h"
#include "engine/render/Shader.h"
#include "presentation/device/AndroidPictureGovernor.h"
#include "presentation/device/FrameRateStep.h"
#include "presentation/services/DevOptions.h"

namespace presentation {

using engine::Platform;

/// A setting, its key in the developer's file, and its value by default, on phones, on slow phones and on middling
/// ones.
struct GraphicsTier::Row {
    // Empty where `Set` must not find the row by key; such a setting comes from the columns or
    // from a branch of its own in `Set`.
    std::string_view Key;
    std::variant<bool*, int*, float*, Decor*> Setting;
    // A float carries every kind of setting: `Store` casts 1 to true, -1 to a whole number and a
    // `Decor` back from its number.
    float Default = 0.0f;
    // Without a value here a phone takes `Default`, whereas an empty `LowEnd` or `MidRange` leaves
    // standing what was stored before.
    std::optional<float> Phone = std::nullopt;
    std::optional<float> LowEnd = std::nullopt;
    std::optional<float> MidRange = std::nullopt;

    void Store(float value) const {
        std::visit([&]<typename T>(T* setting) { *setting = static_cast<T>(value); }, Setting);
    }
};

// Both views point into the text given to `PairsOf`, which must outlive them.
struct GraphicsTier::Pair {
    std::string_view Key;
    std::string_view Value;
};

namespace {

bool isLean;

} // namespace

bool LeanPicture::IsOn() {
    GraphicsTier::EnsureLoaded();
    // The flag is filled through its row in `Rows()`, so the load has to come first.
    return isLean;
}

std::span<const GraphicsTier::Row> GraphicsTier::Rows() {
    constexpr std::nullopt_t Same = std::nullopt;
    constexpr auto Simple = static_cast<float>(Decor::Simple);
    // Holds addresses, not values, so one table serves every load. The columns build on each
    // other: "flagDetail" is false by default, becomes true on a phone, and goes back to false on
    // a slow one.
    static const std::vector<Row> rows{
        {"pixelLights", &PixelLights, -1},
        {"msaa", &Msaa, -1, Same, 1, -1},
        {"rim", &Rim, true},
        {"plainSurface", &_plainSurface, false, true},
        {"fusedRim", &_fusedRim, false, true},
        {"compactSkin", &_compactSkin, false, true},
        {"floorNoDetail", &_floorNoDetail, false, true},
        {"edgeCoverage", &_edgeCoverage, false},
        {"", &_plainEdges, false, Same, true, false},
        {"matteCourt", &MatteCourt, false, Same, true, false},
        {"plainLight", &PlainLight, false, Same, true, false},
        {"floorOrder", &FloorOrder, false, true},
        {"plainSheen", &PlainSheen, 0.6f},
        {"hallShadows", &HallShadows, true, Same, false, false},
        {"shadows", &Shadows, true, Same, false, true},
        {"cascades", &ShadowCascades, -1, Same, 1, 1},
        {"shadowRes", &ShadowResolutionLevel, -1, Same, 1, 1},
        {"shadowDistance", &ShadowDistance, -1, Same, 30, 30},
        {"shortSide", &AndroidShortSide, 720},
        {"iosShortSide", &IosShortSide, 960},
        {"iosShortSideSerious", &IosShortSideSerious, 840},
        {"iosShortSideLow", &IosShortSideLow, 720},
        {"iosReplayShortSide", &IosReplayShortSide, 1290},
        {"lowPowerFps", &LowPowerFps, 30},
        {"fps", &TargetFrameRate, -1, Same, LowEndFps, MidRangeFps},
        {"vsync", &VSyncCount, -1},
        {"refresh", &Refresh, -1},
        {"athletes", &Athletes, true},
        {"hair", &Hair, true},
        {"eyes", &Eyes, true},
        {"kitShader", &KitShader, true},
        {"skinWeights", &SkinWeights, -1, Same, 2, 2},
        {"crowd", &Crowd, true},
        {"modelledKit", &FittedKit, true},
        {"vignette", &Vignette, true, Same, false, false},
        {"softHall", &SoftHall, true, Same, false, true},
        {"", &LowEnd, false, Same, true, false},
        {"", &MidRange, false, Same, false, true},
        {"menuSharp", &MenuSharp, false, true},
        {"menuEvery", &MenuEvery, 2},
        {"menuEvery30", &MenuEvery30, 1, Same, 2, 1},
        {"menuMsaa", &MenuMsaa, 4},
        {"menuScale", &MenuScale, 1, Same, 1, 1},
        {"playerLod", &PlayerLod, false, Same, true, false},
        {"lean", &isLean, false},
        {"pictureGovernor", &PictureSteps, false, Same, true, false},
        {"fillAmbient", &FillInAmbient, false, true, true, true},
        {"fillDiffuse", &FillDiffuseOnly, false},
        {"fixedBounds", &FixedBounds, false, true, true, true},
        {"sidelineHalfRate", &SidelineHalfRate, false, true, true, true},
        {"fpsStep", &FpsStep, true},
        {"flagDetail", &FlagDetail, false, true, false, true},
        {"wallClothDetail", &WallClothDetail, false, true, false, true},
        {"keepCoaches", &KeepCoaches, false, true, false, false},
        {"", &_sponsors, true},
        {"", &_allSponsors, false},
        {"pictureShortSide", &AndroidPictureShortSide, 0, Same, LowEndPictureShortSide, MidRangePictureShortSide},
        {"replayPictureShortSide", &AndroidReplayPictureShortSide, 0},
        {"hallDecor", &HallDecor, static_cast<float>(Decor::Full), Simple, Simple, Simple},
        {"textureLimit", &TextureLimit, -1, Same, 1, -1},
        {"hardShadows", &HardShadows, false, Same, true, false},
    };
    return rows;
}

namespace {

constexpr const char* RimDisabled = "_BrimvaleRimDisabled";

template <typename T>
T Number(std::string_view text) {
    // `std::from_chars` takes no leading plus, so "+30" is read as "30".
    if (text.starts_with('+')) text.remove_prefix(1);
    T value{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    // The whole text must be used up: "30fps" raises an error instead of passing for 30.
    if (error != std::errc() || end != text.data() + text.size())
        throw base::FormatError("\"" + std::string(text) + "\" is not a number");
    return value;
}

std::string Word(bool value) { return value ? "True" : "False"; }
std::string Word(int value) { return base::ToText(value); }
std::string Word(float value) { return base::ToText(value); }
// Words must arrive as string views: a bare character pointer would pick the overload for bool and
// print "True".
std::string Word(std::string_view value) { return std::string(value); }

template <typename... T>
std::string Slashed(const T&... values) {
    // The slash goes in only once something stands in the line, so 720 and 0 give "720/0".
    std::string line;
    ((line += (line.empty() ? "" : "/") + Word(values)), ...);
    return line;
}

} // namespace

void GraphicsTier::EnsureLoaded() {
    if (!_loaded) Reload();
}

void GraphicsTier::Prescribe(std::string settings) {
    _prescribed = std::move(settings);
    // Nothing changes yet; the settings keep their old values until the next load.
    _loaded = false;
}

// The developer's file comes second so that it wins where both name a key. The line break keeps
// its first line apart from the last prescribed one.
void GraphicsTier::Reload() { Reload(_prescribed + '\n' + DevOptions::PreviewFile("graphics.txt").value_or("")); }

void GraphicsTier::Reload(const std::optional<std::string>& file) {
    _loaded = true;
    // Each row is stored afresh, so nothing survives from an earlier load or from a change made by
    // hand.
    for (const Row& row : Rows()) row.Store(PhonePlayer() ? row.Phone.value_or(row.Default) : row.Default);
    // Must follow the rows, which store 1, and precede `Classify`, which puts 1 back for slow and
    // middling phones. Other Android devices keep 1.5 unless the file says otherwise.
    if (Platform::Current().Device == Platform::Kind::Android) MenuScale = 1.5f;
    MenuAa = "none";
    _askedEdgeCoverage.reset();
    // `Set` touches this shader value only when a file names "rim"; without the reset, an earlier
    // "rim = 0" would stay in force.
    engine::Shader::Global().Set(RimDisabled, 0.0f);

    try {
        const std::vector<Pair> pairs = PairsOf(file ? *file : std::string_view());
        // The class goes first so that single keys can overrule its column: with "lowEnd = 1" and
        // "msaa = 4" the slow column stores 1, then `Set` makes it 4.
        Classify(pairs);
        for (const Pair& pair : pairs) Set(pair.Key, pair.Value);
    } catch (const std::exception& error) {
        // A bad number ends the loop: the pairs before it stay in effect, those after it are not
        // applied, and the load goes on with the steps below.
        engine::Log::Warning(std::string("GRAPHICS TIER file unreadable: ") + error.what());
    }

    // `PlainLight` holds only together with `FillInAmbient`, whatever the columns or the file
    // gave.
    if (!FillInAmbient) PlainLight = false;
    const bool android = Platform::Current().Device == Platform::Kind::Android;
    // Below 0 the engine's own quality decides, so its sample count is the one to judge by.
    const int samples = Msaa < 0 ? engine::Quality::Current().SampleCount : Msaa;
    // An explicit wish wins. Otherwise this is on for Android devices that draw one sample per
    // pixel, except where `_plainEdges` is set, as the slow column does.
    _edgeCoverage = _askedEdgeCoverage.value_or(android && !_plainEdges && SingleSampled(samples));
    engine::Log::Info("GRAPHICS TIER " + Describe());
}

std::vector<GraphicsTier::Pair> GraphicsTier::PairsOf(std::string_view file) {
    std::vector<Pair> pairs;
    while (!file.empty()) {
        // The last line may lack a line break; its end is then the end of the text, and the bound
        // below keeps the removal within it.
        const std::size_t end = std::min(file.find('\n'), file.size());
        const std::string_view line = base::Trim(file.substr(0, end));
        file.remove_prefix(std::min(end + 1, file.size()));
        const std::size_t equals = line.find('=');
        // Comments, lines without a key and lines without an equals sign, blank ones among them,
        // are passed over.
        if (line.starts_with('#') || equals == 0 || equals == std::string_view::npos) continue;
        // Only the first equals sign divides: "a = b = c" gives the key "a" and the value "b = c".
        pairs.push_back({base::Trim(line.substr(0, equals)), base::Trim(line.substr(equals + 1))});
    }
    return pairs;
}

/// Slow, middling or neither: as the file says, else as an Android phone's name and memory tell.
void GraphicsTier::Classify(std::span<const Pair> pairs) {
    const Platform& platform = Platform::Current();
    const auto decide = [&](std::string_view key, bool (*rule)(std::string_view, int)) {
        // Searched from the back, so the last mention of a key counts, just as it does when the
        // pairs are set in order.
        const auto asked =
            std::find_if(pairs.rbegin(), pairs.rend(), [&](const Pair& pair) { return pair.Key == key; });
        // The file's word settles it on any platform. With "lowEnd = 0" a slow phone is not made
        // middling either, because the rule for middling ones turns slow ones away.
        if (asked != pairs.rend()) return IsOn(asked->Value);
        return platform.Device == Platform::Kind::Android && rule(platform.GraphicsDevice, platform.MemoryMb);
    };
    // Slow is asked first, so if a file switches both on, only the slow column is stored.
    if (decide("lowEnd", IsLowEndDevice)) {
        for (const Row& row : Rows())
            if (row.LowEnd) row.Store(*row.LowEnd);
    } else if (decide("midRange", IsMidRangeDevice)) {
        for (const Row& row : Rows())
            if (row.MidRange) row.Store(*row.MidRange);
        // Replaces the 45 just stored with a rate fitted to the screen's refresh. An "fps" line
        // still wins, since the pairs are set afterwards.
        TargetFrameRate = PacedFps(engine::Screen::RefreshRate(), MidRangeFps);
    }
}

// Changes one setting without loading first, so a later load overwrites it. A key that no branch
// or row knows is ignored.
void GraphicsTier::Set(std::string_view key, std::string_view value) {
    if (key == "menuAa") {
        MenuAa = base::Lower(base::Trim(value));
    } else if (key == "sponsors") {
        // "all" switches both flags on; any other word clears `_allSponsors` and is read as a
        // plain switch.
        _allSponsors = base::Lower(value) == "all";
        _sponsors = _allSponsors || IsOn(value);
    } else if (key == "hallDecor") {
        const std::string word = base::Lower(value);
        // Any word but "removed" and "simple" means `Full`.
        HallDecor = word == "removed" ? Decor::Removed : word == "simple" ? Decor::Simple : Decor::Full;
    } else {
        for (const Row& row : Rows()) {
            if (row.Key.empty() || row.Key != key) continue;
            // One of these three fits the row's type; the `Decor` row does not get here, as its
            // key has a branch above.
            if (const auto* toggle = std::get_if<bool*>(&row.Setting)) **toggle = IsOn(value);
            if (const auto* whole = std::get_if<int*>(&row.Setting)) **whole = Number<int>(value);
            if (const auto* real = std::get_if<float*>(&row.Setting)) **real = Number<float>(value);
        }
    }
    // The shader value is the reverse of the setting: 1 when the rim is off.
    if (key == "rim") engine::Shader::Global().Set(RimDisabled, Rim ? 0.0f : 1.0f);
    // Kept apart from the value itself, so that the end of `Reload` can tell a wish from a
    // default.
    if (key == "edgeCoverage") _askedEdgeCoverage = _edgeCoverage;
    // The limits apply to what was just stored: a "menuScale" of 3 becomes 2, and a "menuEvery" of
    // 0 becomes 1.
    if (key == "menuScale") MenuScale = base::Clamp(MenuScale, 0.5f, 2.0f);
    if (key == "menuEvery") MenuEvery = std::max(1, MenuEvery);
    if (key == "menuEvery30") MenuEvery30 = std::max(1, MenuEvery30);
}

bool GraphicsTier::IsOn(std::string_view value) {
    const std::string word = base::Lower(value);
    // Anything else counts as off, "yes" included.
    return word == "1" || word == "true" || word == "on";
}

// Reads the fields as they stand and starts no load, which lets `Reload` call it for its log line.
std::string GraphicsTier::Describe() {
    const Platform& platform = Platform::Current();
    // Indexed by the number of the `Decor` value, so the order must match the enum.
    static constexpr std::string_view decor[] = {"Full", "Simple", "Removed"};
    const std::string_view sponsors = !_sponsors ? "off" : _allSponsors ? "all" : "release";
    const std::pair<std::string_view, std::string> parts[] = {
        {"pixelLights", Word(PixelLights)},
        {"msaa", Word(Msaa)},
        {"rim", Word(Rim)},
        {"plainSurface", Word(_plainSurface)},
        {"fusedRim", Word(_fusedRim)},
        {"compactSkin", Word(_compactSkin)},
        {"floorNoDetail", Word(_floorNoDetail)},
        {"edgeCoverage", Word(_edgeCoverage)},
        {"hallShadows", Word(HallShadows)},
        {"shadows", Word(Shadows)},
        {"cascades", Word(ShadowCascades)},
        {"shadowRes", Word(ShadowResolutionLevel)},
        {"shadowDistance", Word(ShadowDistance)},
        {"lowEnd", Word(LowEnd)},
        {"midRange", Word(MidRange)},
        {"playerLod", Word(PlayerLod)},
        {"pictureGovernor", Word(PictureSteps)},
        {"fpsStep", Word(FpsStep)},
        {"fillAmbient", Word(FillInAmbient)},
        {"fixedBounds", Word(FixedBounds)},
        {"sidelineHalfRate", Word(SidelineHalfRate)},
        {"menuEvery30", Word(MenuEvery30)},
        {"matteCourt", Word(MatteCourt)},
        {"plainEdges", Word(_plainEdges)},
        {"plainLight", Slashed(PlainLight, PlainSheen)},
        {"floorOrder", Word(FloorOrder)},
        {"flagDetail", Word(FlagDetail)},
        {"wallClothDetail", Word(WallClothDetail)},
        {"keepCoaches", Word(KeepCoaches)},
        {"sponsors", Word(sponsors)},
        {"gpu", platform.GraphicsDevice},
        {"ram", Word(platform.MemoryMb)},
        {"shortSide", Word(AndroidShortSide)},
        {"picture", Slashed(AndroidPictureShortSide, AndroidReplayPictureShortSide)},
        {"iosShortSide",
         Word(IosShortSide) + "/replay " + Slashed(IosReplayShortSide, IosShortSideSerious, IosShortSideLow)},
        {"lowPowerFps", Word(LowPowerFps)},
        {"fps", Word(TargetFrameRate)},
        {"vsync", Word(VSyncCount)},
        {"crowd", Word(Crowd)},
        {"refresh", Word(Refresh)},
        {"athletes", Word(Athletes)},
        {"skinWeights", Word(SkinWeights)},
        {"hair", Word(Hair)},
        {"eyes", Word(Eyes)},
        {"kitShader", Word(KitShader)},
        {"modelledKit", Word(FittedKit)},
        {"vignette", Word(Vignette)},
        {"softHall", Word(SoftHall)},
        {"hallDecor", Word(decor[static_cast<int>(HallDecor)])},
        {"textureLimit", Word(TextureLimit)},
        {"hardShadows", Word(HardShadows)},
        {"menuSharp", Slashed(MenuSharp, MenuEvery, MenuMsaa, std::string_view(MenuAa), MenuScale)},
    };
    std::string line;
    for (const auto& [name, value] : parts) {
        if (!line.empty()) line += ' ';
        line += name;
        line += '=';
        line += value;
    }
    return line;
}

bool GraphicsTier::PhonePlayer() { return Platform::Current().IsPhone(); }

// The setting may be on elsewhere too; only Android acts on it.
bool GraphicsTier::FpsStepOn() { return Asked(FpsStep) && Platform::Current().Device == Platform::Kind::Android; }

bool GraphicsTier::PictureGovernorOn() {
    return Asked(PictureSteps) && Platform::Current().Device == Platform::Kind::Android;
}

int GraphicsTier::FrameRateFor(bool lowPower) {
    EnsureLoaded();
    return FrameRateFor(TargetFrameRate, LowPowerFps, lowPower);
}

int GraphicsTier::FrameRateFor(int asked, int lowPowerFps, bool lowPower) {
    // A rate asked for wins even at low power. With -1 asked and 30 for low power, the answer is
    // 30 at low power and 60 otherwise.
    if (asked >= 1) return asked;
    return lowPower && lowPowerFps > 0 ? lowPowerFps : FullFps;
}

int GraphicsTier::PacedFps(double refresh, int cap) { return FrameRateStep::Paced(refresh, cap); }

// Steps down from `cool` and never up, since a smaller side is taken only if it does not exceed
// the one before. With 960, 840 and 720, heat 2 gives 840, while heat 3 or low power gives 720. A
// `serious` or `low` below 1 is skipped.
int GraphicsTier::ShortSideFor(int cool, int serious, int low, int thermal, bool lowPower) {
    if (cool < 1) return 0;
    int side = cool;
    if (thermal >= 2 && serious >= 1 && serious <= cool) side = serious;
    if ((thermal > 2 || lowPower) && low >= 1 && low <= side) side = low;
    return side;
}

int GraphicsTier::IosShortSideFor(int thermal, bool lowPower, bool closeUp) {
    // `Asked` loads everything, so the other fields can then be read directly.
    const int side = Asked(IosShortSide);
    // A close-up only raises a side that is set: 960 becomes 1290, but 0 stays 0. Heat and low
    // power still bring the raised side down to the same steps.
    const bool sharper = closeUp && side >= 1 && IosReplayShortSide > side;
    return ShortSideFor(sharper ? IosReplayShortSide : side, IosShortSideSerious, IosShortSideLow, thermal, lowPower);
}

int GraphicsTier::AndroidPictureShortSideFor(bool closeUp) {
    const int replay = Asked(AndroidReplayPictureShortSide);
    // A replay side of 0 falls back to the usual one; the governor's cap then limits whichever was
    // chosen.
    return GovernedSide(closeUp && replay > 0 ? replay : AndroidPictureShortSide, AndroidPictureGovernor::Cap());
}

// A side of 720 under a cap of 630 gives 630, and without a cap stays 720; a side of 0 counts as
// unlimited, so the cap alone decides.
int GraphicsTier::GovernedSide(int side, int cap) { return cap < 1 || (side >= 1 && cap >= side) ? side : cap; }

} // namespace presentation
