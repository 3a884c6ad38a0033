#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Node.h"

namespace presentation {

/// How much of the picture this device can afford. Read the settings through the functions: the first one asked finds
/// out what device it is. Integers of -1 leave the engine's own quality as it is.
class GraphicsTier {
public:
    enum class Decor : std::int32_t { Full, Simple, Removed };

    static constexpr int FullFps = 60;
    static constexpr int MidRangeFps = 45;
    static constexpr int LowEndFps = 30;
    static constexpr int LowEndPictureShortSide = 720;
    static constexpr int MidRangePictureShortSide = 630;

    /// Finds everything out anew.
    static void Reload();
    /// The same with the text of a developer's file: "key = value" lines, "#" before comments.
    static void Reload(const std::optional<std::string>& file);
    /// Settings for this machine, in the keys of a developer's file, which comes after them. From the next load on.
    static void Prescribe(std::string settings);
    static void EnsureLoaded();
    /// All settings in one line.
    static std::string Describe();

    // ---- Settings, to be changed at will. `Reload` gives them the values that stand in `Rows()`.
    static inline int PixelLights;
    static inline int Msaa;
    static inline bool Rim;
    static inline bool MatteCourt;
    static inline bool PlainLight;
    static inline bool FloorOrder;
    static inline float PlainSheen;
    static inline bool HallShadows;
    static inline bool Shadows;
    static inline int ShadowCascades;
    static inline int ShadowResolutionLevel;
    /// Metres.
    static inline float ShadowDistance;
    /// Short sides are pixels.
    static inline int AndroidShortSide;
    static inline int IosShortSide;
    static inline int IosShortSideSerious;
    static inline int IosShortSideLow;
    static inline int IosReplayShortSide;
    static inline int LowPowerFps;
    static inline int TargetFrameRate;
    static inline int VSyncCount;
    /// Hertz.
    static inline int Refresh;
    static inline bool Athletes;
    static inline bool Hair;
    static inline bool Eyes;
    static inline bool KitShader;
    static inline int SkinWeights;
    static inline bool Crowd;
    static inline bool FittedKit;
    static inline bool Vignette;
    static inline bool SoftHall;
    static inline bool LowEnd;
    static inline bool MidRange;
    static inline bool MenuSharp;
    /// Frames between two pictures of the hall behind the menus.
    static inline int MenuEvery;
    static inline int MenuEvery30;
    static inline int MenuMsaa;
    static inline std::string MenuAa;
    static inline float MenuScale;
    static inline bool PlayerLod;
    static inline bool PictureSteps;
    static inline bool FillInAmbient;
    static inline bool FillDiffuseOnly;
    static inline bool FixedBounds;
    static inline bool SidelineHalfRate;
    static inline bool FpsStep;
    static inline bool FlagDetail;
    static inline bool WallClothDetail;
    static inline bool KeepCoaches;
    static inline int AndroidPictureShortSide;
    static inline int AndroidReplayPictureShortSide;
    static inline Decor HallDecor;
    static inline int TextureLimit;
    static inline bool HardShadows;

    // ---- What the rest of the program asks
    static bool PhonePlayer();
    static bool PlainSurfaceOn() { return Asked(_plainSurface); }
    static bool FusedRimOn() { return Asked(_fusedRim); }
    static bool CompactSkinOn() { return Asked(_compactSkin); }
    static bool FloorNoDetailOn() { return Asked(_floorNoDetail); }
    static bool EdgeCoverageOn() { return Asked(_edgeCoverage); }
    static bool MatteCourtOn() { return Asked(MatteCourt); }
    static bool ShadowsOn() { return Asked(Shadows); }
    static bool SidelineHalfRateOn() { return Asked(SidelineHalfRate); }
    static int MenuEveryAt30() { return Asked(MenuEvery30); }
    static bool RimOn() { return Asked(Rim); }
    static bool ModelledKitOn() { return Asked(FittedKit); }
    static bool VignetteOn() { return Asked(Vignette); }
    static bool SoftHallOn() { return Asked(SoftHall); }
    static int ShortSide() { return Asked(AndroidShortSide); }
    static int IosShortSideCap() { return Asked(IosShortSide); }
    static bool LowEndOn() { return Asked(LowEnd); }
    static bool MidRangeOn() { return Asked(MidRange); }
    static bool MenuSharpOn() { return Asked(MenuSharp); }
    static int MenuEveryFrames() { return Asked(MenuEvery); }
    static int MenuMsaaSamples() { return Asked(MenuMsaa); }
    static std::string MenuAntialiasing() { return Asked(MenuAa); }
    static float MenuPictureScale() { return Asked(MenuScale); }
    static bool PlayerLodOn() { return Asked(PlayerLod); }
    static int AndroidPictureShortSideCap() { return Asked(AndroidPictureShortSide); }
    static int AndroidReplayPictureShortSideCap() { return Asked(AndroidReplayPictureShortSide); }
    static bool LowCrowdOn() { return Asked(HallDecor) != Decor::Full; }
    static bool FpsStepOn();
    static bool PictureGovernorOn();
    static bool Sponsors() { return Asked(_sponsors); }
    /// Invented ones too.
    static bool AllSponsors() { return Sponsors() && _allSponsors; }

    static int FrameRateFor(bool lowPower);
    static int FrameRateFor(int asked, int lowPowerFps, bool lowPower);
    static int PacedFps(double refresh, int cap);
    /// Under heat and with a low battery; 0 leaves the picture as it is.
    static int ShortSideFor(int cool, int serious, int low, int thermal, bool lowPower);
    static int IosShortSideFor(int thermal, bool lowPower, bool closeUp);
    static int AndroidPictureShortSideFor(bool closeUp);
    /// The smaller one, where below 1 means no limit.
    static int GovernedSide(int side, int cap);

    // ---- Putting it into effect
    static void ApplyQuality();
    static void ApplyTextureLimit();
    /// Draws the fill light within the shaders, where a second lamp would cost too much.
    static void FoldFillIntoAmbient();
    static void ClearFill();
    static void ApplyCourtFinish();
    static void ClearCourtFinish();
    /// Draws the flat layers of the floor from the highest down.
    static void OrderFloor(const engine::Node& root);
    /// Gives the athlete's skins bounds that need no update; around the hips, where there are some.
    static void LightenAthlete(const engine::Node& athlete, const engine::Node* hips = nullptr);
    /// `root`'s first `hallParts` children are the hall; `stands` may be null.
    static void ApplyToHall(const engine::Node& root, int hallParts, const engine::Node* stands);
    static void ApplyToCrowd(const engine::Node* stands);
    static void Simplify(const engine::Node& root, int hallParts, Decor decor);
    /// Hides or flattens what is switched off.
    static void ApplyToAthletes(const engine::Node& root);

    // ---- Rules
    static bool IsLowEndDevice(std::string_view gpu, int memoryMb);
    static bool IsMidRangeDevice(std::string_view gpu, int memoryMb);
    /// The device cannot draw `asked` samples for each pixel, or is not asked to.
    static bool SingleSampled(int asked);
    /// One setting, as a developer's file gives it. Raises `base::FormatError` for a bad number.
    static void Set(std::string_view key, std::string_view value);
    static bool IsOn(std::string_view value);
    /// 0 when there is none.
    static int FirstNumber(std::string_view text);
    /// Whether `name` holds `model`, not followed by a further digit.
    static bool Model(std::string_view name, std::string_view model);
    /// From "mp3" or "mc3"; 0 when the name does not tell.
    static int Cores(std::string_view name);
    /// Draws the finest level of the mesh that has no more triangles.
    static void Coarsen(engine::MeshRenderer& renderer, int triangles);
    /// -1 when the mesh has one level only.
    static int CoarseLod(const engine::Mesh* mesh, int triangles);
    static bool StartsWithAny(std::string_view name, std::span<const std::string_view> prefixes);
    /// In upper or lower case.
    static bool ContainsAny(std::string_view name, std::span<const std::string_view> parts);

private:
    struct Row;
    struct Pair;
    static std::span<const Row> Rows();

    template <typename T>
    static const T& Asked(const T& setting) {
        EnsureLoaded();
        return setting;
    }
    static std::vector<Pair> PairsOf(std::string_view file);
    static void Classify(std::span<const Pair> pairs);
    static void AskRefreshRate();

    static inline bool _loaded = false;
    static inline std::string _prescribed;
    static inline bool _plainSurface;
    static inline bool _fusedRim;
    static inline bool _compactSkin;
    static inline bool _floorNoDetail;
    static inline bool _edgeCoverage;
    /// What the developer's file asks for.
    static inline std::optional<bool> _askedEdgeCoverage;
    static inline bool _plainEdges;
    static inline bool _sponsors;
    static inline bool _allSponsors;
};

} // namespace presentation
