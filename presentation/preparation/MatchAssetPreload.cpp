/*
 * Asks for a fixed list of resource paths one after another in the background and holds on to each
 * request. All state sits in one Loads object, and the number of its requests is also the index of
 * the next path: first through the Match table, then through Gym. Pump and Trickle both move that
 * index on, so calls to them can be mixed freely. Done turns true once each path has been asked
 * for and no request is still running, and it logs a summary the first time it sees that.
 */
#include "presentation/preparation/MatchAssetPreload.h"

#include <algorithm>
#include <array>
#include <cstdio>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/platform/Resources.h"
#include "presentation/imported_athlete/ImportedAthleteLibrary.h"

namespace presentation {

namespace {

using engine::ResourceRequest;

// In the order of loading. A path with nothing at it costs a look-up.
// clang-format off
constexpr auto Match = std::to_array<const char*>({
    "BrimvaleGraybox", "BrimvaleProp", "BrimvaleSignText", "BrimvaleContactShadow", "BrimvaleHair", "BrimvaleEye",
    "BrimvaleAthleteRim", "BrimvaleFabKit", "BrimvaleImportedKit", "BrimvaleVolleyKit", "BrimvaleFan", "BrimvaleBall",
    "BrimvaleBallPanel", "BrimvaleGlow", "BrimvaleMarker", "BrimvaleTrail", "BrimvaleSoftHall", "BrimvaleEdgeDepth",
    "BrimvaleJerseyNumber", "BrimvalePuff", "DownloadedProp", "BrimvaleArt/Sponsors/SponsorAtlas", "BrimvaleFloorWood",
    "ArenaDetail", "BrimvaleOpponentAtlas", "BrimvaleRivalKitArt", "BrimvaleRivalShortArt", "BrimvaleRivalShoeArt",
    "BrimvaleShoeAtlas", "UiArt/JerseyDigits", "CourtNetCoverage", "FarSlatsCoverage", "NearSlatsCoverage",
    "ImportedAthlete", "ImportedAthleteVariants", "ImportedAthleteGestures", "AthleteFemale/FemaleSportsAthlete",
    "AthleteFemale/Hair_Bob", "AthleteFemale/Hair_Buns", "AthleteFemale/Hair_Long", "AthleteFemale/Hair_LongDreads",
    "AthleteFemale/Hair_Ponytail_2", "Fonts/BarlowCondensed-Bold", "AthleteKit/AthleteKitMobile",
    "AthleteKit/AthleteKitMobileFemale", "Athlete/T_AthleteSkin_Detail", "Athlete/T_AthleteSkin_Normal",
    "Athlete/T_AthleteSkin_Roughness", "Athlete/T_AthleteSkinStrong_Detail", "Athlete/T_AthleteSkinStrong_Normal",
    "Athlete/T_AthleteSkinStrong_Roughness", "Athlete/T_AthleteHair_Detail", "Athlete/T_AthleteHair_Normal",
    "Athlete/T_AthleteHair2_Detail", "Athlete/T_AthleteHair2_Normal", "BrimvaleArt/Courtside/BallCart",
    "BrimvaleArt/Courtside/OfficialsChair", "BrimvaleArt/Ball/BallCartBall", "BrimvaleArt/Ball/BrimvaleBall",
    "BrimvaleArt/Ball/BrimvaleBallPrint", "DownloadedArt/Volleyball", "DownloadedArt/CourtNet",
    "BrimvaleArt/Crowd/StadiumSeat", "BrimvaleArt/Crowd/Fan_Female_Sitting", "BrimvaleArt/Crowd/Fan_Male_Sitting",
    "BrimvaleArt/Crowd/Fan_Female_Sitting_Cheering", "BrimvaleArt/Crowd/Fan_Male_Sitting_Cheering",
    "BrimvaleArt/Crowd/Fan_Male_Standing", "BrimvaleArt/Crowd/Fan_Male_Standing_Waving",
    "BrimvaleArt/Crowd/Fan_Female_LookingUp", "BrimvaleArt/Crowd/Fan_Female_Standing_CoveringEyes",
});
// Goes in front of each name in Gym; the names in Match are whole paths already.
constexpr const char* GymFolder = "BrimvaleArt/Local/";
// Its turn comes after the last entry of Match, so what is needed soonest belongs in the other
// table.
constexpr auto Gym = std::to_array<const char*>({
    "Shell", "Windows", "Doors", "Acoustics", "Banners", "scorer-table", "ball-rack", "equipment-cases",
    "storage-alcove", "bleacher-seats", "bleacher-rails", "left-bleachers", "near-stand-back", "ceiling",
    "trophy-cabinet", "notice-board", "chair", "plant", "waste-bin", "near-wall", "slat-panel", "wall-light",
    "right-gallery", "pennant-rod", "club-flag", "league-banner", "league-emblem", "ball-cart", "bench-towel",
    "flip-score", "wall-clock", "water-bottle", "ceiling-light", "scoreboard", "net-referee", "folded-backboard",
    "Surface", "Fabric", "ClothInk", "WindowGlass", "WindowView", "Backdrop", "LightShaft", "SunPatch",
    "WindowViewAfternoon", "WindowViewEvening", "Fabric030_NormalGL", "Fabric030_Roughness",
    "Fabric030_AmbientOcclusion", "Textures/Leather030_Color", "Textures/Leather030_NormalGL",
    "Textures/Leather030_Roughness", "Textures/PaintedPlaster001_Color", "Textures/PaintedPlaster001_NormalGL",
    "Textures/PaintedPlaster001_Roughness", "Textures/Wood049_Color", "Textures/Wood049_NormalGL",
    "Textures/Wood049_Roughness",
});
// clang-format on

struct Loads {
    /// One for each path that has been asked for; they hold on to what they have loaded.
    std::vector<std::shared_ptr<ResourceRequest>> Requests;
    // Set with the first request, so the logged time also holds the pauses between one load and
    // the next.
    double StartedAt = 0.0;
    // Keeps the summary to a single line, however often Done is asked.
    bool Reported = false;

    bool AllAsked() const { return std::ssize(Requests) == MatchAssetPreload::Count(); }
    // Counted anew from the requests at each call, so there is no tally that could go stale.
    std::ptrdiff_t UnderWay() const { return std::ranges::count(Requests, false, &ResourceRequest::IsDone); }

    // Must not be called once AllAsked is true, or the index would run past the end of Gym; both
    // callers check that first. When as many requests exist as Match has entries, the next path is
    // the first of Gym, "BrimvaleArt/Local/Shell".
    void Request() {
        const std::size_t next = Requests.size();
        if (next == 0) StartedAt = engine::Time::Real();
        const std::string path = next < Match.size() ? Match[next] : std::string(GymFolder) + Gym[next - Match.size()];
        // Paths that begin with the library's asset name are loaded through the library, the
        // others straight from the resources. The kind of request is the same, so the rest of the
        // code need not tell them apart.
        Requests.push_back(path.starts_with(ImportedAthleteLibrary::Asset)
                               ? ImportedAthleteLibrary::LoadInBackground(path)
                               : engine::Resources::LoadInBackground(path));
    }
};

Loads& TheLoads() {
    // Never deleted, so the requests are not torn down among the static objects when the program
    // ends.
    static auto& loads = *new Loads;
    return loads;
}

} // namespace

int MatchAssetPreload::Count() { return static_cast<int>(Match.size() + Gym.size()); }

void MatchAssetPreload::Pump(int inFlight) {
    Loads& loads = TheLoads();
    // The count goes up by one for each new request and is not taken again, so a load that
    // finishes at once cannot make this loop run through the whole list. With three under way,
    // Pump(4) starts one; with four or more it starts none.
    for (auto count = loads.UnderWay(); count < inFlight && !loads.AllAsked(); ++count) loads.Request();
}

void MatchAssetPreload::Trickle() {
    Loads& loads = TheLoads();
    // Looks at the newest request alone; older ones that Pump started may still be running. The
    // check for an empty list has to come before back().
    if (!loads.AllAsked() && (loads.Requests.empty() || loads.Requests.back()->IsDone())) loads.Request();
}

bool MatchAssetPreload::Done() {
    Loads& loads = TheLoads();
    if (!loads.AllAsked() || loads.UnderWay() > 0) return false;
    // Sets the flag and yields its old value, so only the first call to get here writes the line.
    if (!std::exchange(loads.Reported, true)) {
        // A finished request may have found nothing, so this number can be lower than Count
        // without anything being left to do.
        const auto found = static_cast<int>(std::ranges::count(loads.Requests, true, &ResourceRequest::HasAsset));
        char line[64];
        std::snprintf(line, sizeof line, "MATCH PRELOAD done %d/%d in %.2f s", found, Count(),
                      engine::Time::Real() - loads.StartedAt);
        engine::Log::Info(line);
    }
    return true;
}

} // namespace presentation
