// Opens the game's real screens, writes what they look like into PNG files, and prints what breaks the rules.
//
//     brimvale_menus --out FOLDER [SAVE.json] [PLACE...] [DEVICE...] [LOCALE...] [--gym] [--tap NAME]...
//
// A place is a destination, or a page or sheet over one: Home, Career, Club, Store, Settings, Home/DailyGift,
// Club/Card:tactics, Home/Language. Without a place it opens Home. Devices: phone, small, tablet, desk; all when none
// is named. Locales: en, pseudo, de and so on. SAVE.json changes fields of the club: {"Gems": 40, "CareerWins": 3}.
// `--tap` presses a control by its name afterwards, and `--gym` has the team stand behind the menus.

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <sstream>
#include <string>
#include <thread>
#include <vector>

#include "app/profile/save/JsonProfileCodec.h"
#include "presentation/menus/ScreenTable.h"
#include "presentation/text/Loc.h"
#include "presentation/widgets/PhoneFonts.h"
#include "tools/menus/hand/ScreenFaults.h"

using app::AppDestination;
using presentation::ApplicationShell;

namespace {

constexpr std::array Devices{MenuDevice::Phone, MenuDevice::Small, MenuDevice::Tablet, MenuDevice::Desk};
constexpr std::array<std::pair<std::string_view, AppDestination>, 9> Destinations{{
    {"Home", AppDestination::Home},
    {"Career", AppDestination::Career},
    {"Club", AppDestination::Club},
    {"Store", AppDestination::Store},
    {"Settings", AppDestination::Settings},
    {"Tutorial", AppDestination::Tutorial},
    {"Results", AppDestination::Results},
    {"CareerComplete", AppDestination::CareerComplete},
    {"Preview", AppDestination::Preview},
}};

struct Request {
    std::string Out = "build/menus";
    std::string Save;
    std::vector<std::string> Places, Taps, Locales;
    std::vector<MenuDevice> Wanted;
    bool HasGym = false;
};

Request Read(int argc, char** argv) {
    Request request;
    for (int i = 1; i < argc; ++i) {
        const std::string word = argv[i];
        const auto device = std::ranges::find(Devices, word, &MenuDevice::Name);
        if (device != Devices.end())
            request.Wanted.push_back(*device);
        else if (word == "--gym")
            request.HasGym = true;
        else if (word == "--out" && i + 1 < argc)
            request.Out = argv[++i];
        else if (word == "--tap" && i + 1 < argc)
            request.Taps.emplace_back(argv[++i]);
        else if (word.ends_with(".json"))
            request.Save = word;
        else
            (std::islower(static_cast<unsigned char>(word[0])) ? request.Locales : request.Places).push_back(word);
    }
    if (request.Wanted.empty()) request.Wanted.assign(Devices.begin(), Devices.end());
    if (request.Places.empty()) request.Places = {"Home"};
    if (request.Locales.empty()) request.Locales = {"en"};
    return request;
}

/// The club with the fields that the file names in place of its own.
void Overlay(app::ProfileData& club, const std::string& path) {
    std::stringstream changes;
    changes << std::ifstream(path).rdbuf();
    app::JsonProfileCodec codec;
    std::string json = codec.Serialize(club);
    // Of a key that stands twice, the later one counts.
    const std::string fields = changes.str();
    json.replace(json.rfind('}'), 1, "," + fields.substr(fields.find('{') + 1));
    club = *codec.Deserialize(json);
}

void Open(ApplicationShell& shell, const std::string& place) {
    const std::size_t slash = place.find('/');
    const auto destination =
        std::ranges::find(Destinations, place.substr(0, slash), [](const auto& row) { return row.first; });
    if (destination == Destinations.end()) throw std::invalid_argument("no such destination: " + place);
    shell.GoTo(destination->second);
    if (slash == std::string::npos) return;
    const std::string over = place.substr(slash + 1);
    if (presentation::ScreenTable::FindPage(over)) return shell.OpenOverlay(over);
    const std::size_t colon = over.find(':');
    if (!presentation::ScreenTable::FindSheet(over.substr(0, colon)))
        throw std::invalid_argument("no such page or sheet: " + over);
    shell.OpenSheet(over.substr(0, colon), colon == std::string::npos ? "" : over.substr(colon + 1));
}

std::string FileName(std::string name) {
    for (char& sign : name)
        if (sign == '/' || sign == ':') sign = '-';
    return name + ".png";
}

void Photograph(const Request& request, const MenuDevice& device, const std::string& place, const std::string& locale) {
    using Backdrop = ApplicationShell::Backdrop;
    MenuProgram game(
        [&](app::ProfileData& club) {
            if (!request.Save.empty()) Overlay(club, request.Save);
        },
        {.Device = device, .PixelsPerPoint = 2, .Backdrop = request.HasGym ? Backdrop::Gym : Backdrop::None});
    presentation::Loc::Use(locale);
    presentation::PhoneFonts::Use(game.Shell->Frame().Panel(), locale);
    Open(*game.Shell, place);
    game.Settle();
    for (const std::string& control : request.Taps) {
        game.Hand.Tap(control);
        game.Settle();
    }
    // Pictures load meanwhile, and frames without a display pass too fast for them.
    for (int i = 0; i < 20; ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(30));
        game.Frames(2);
    }
    const std::string name = std::string(device.Name) + "-" + place + "-" + locale;
    game.Shoot(request.Out + "/" + FileName(name));
    for (const std::string& fault : ScreenFaults(game)) std::printf("%s: %s\n", name.c_str(), fault.c_str());
}

} // namespace

int main(int argc, char** argv) {
    try {
        const Request request = Read(argc, argv);
        std::filesystem::create_directories(request.Out);
        for (const MenuDevice& device : request.Wanted)
            for (const std::string& place : request.Places)
                for (const std::string& locale : request.Locales) Photograph(request, device, place, locale);
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
