/*
 * Holds the names of the athletes for women's and men's teams and puts them onto rosters. A team
 * id picks a row of seven names, and each name goes to the athlete at the same position, while the
 * rest of the roster is kept. The player's club follows the profile's choice of women's or men's
 * teams, and the names on player cards are read from that same roster, so both agree.
 */
#include "app/catalogues/ClubSquad.h"

#include <algorithm>
#include <span>

#include "app/economy/CardCatalog.h"
#include "app/profile/ProfileData.h"
#include "gameplay/core/DefaultRosters.h"

namespace app {

namespace {

// The views refer to string literals, so names can be handed out without copying them.
struct Squad {
    std::string_view TeamId;
    // The position of a name is its meaning: index 0 is the setter and index 6 the libero.
    // Reordering a row would give names to the wrong athletes.
    ClubSquad::Names Athletes;
};

// This table has a row for the player's own club, which the men's table lacks; the other team ids
// occur in both.
constexpr Squad Women[] = {
    {"player",
     {"Dava Veroruz", "Talia Moreau", "Dalia Quinn", "Aino Laine", "Lena Hartmann", "Yuki Tanaka", "Rod Udozeduz"}},
    {"local_club",
     {"Petra Lindholm", "Oona Virtanen", "Tiina Koski", "Nelli Heino", "Eva Sandberg", "Johanna Kallio",
      "Milla Nieminen"}},
    {"river_hawks",
     {"Sara Visser", "Thea Aakre", "Nora Dijkstra", "Cecilie Holm", "Vilda Eklund", "Mila de Wit", "Fenna Bakker"}},
    {"heavy_hitters",
     {"Britt Sjoberg", "Katri Lahti", "Iva Horvat", "Marta Novak", "Tuva Haugen", "Anja Kranjc", "Sanna Mattila"}},
    {"floor_defense",
     {"Rafaela Nunes", "Irene Carvalho", "Nuria Soler", "Clara Batista", "Helena Moura", "Alba Ferrer",
      "Vanda Correia"}},
    {"thunder",
     {"Nkem Okafor", "Tola Adeyemi", "Kafui Asante", "Adaeze Eze", "Zuri Boateng", "Folake Adebayo", "Chioma Obi"}},
    {"foxes", {"Elin Aas", "Astrid Moen", "Signe Bakke", "Ragnhild Eide", "Maja Holmgren", "Emma Nyberg", "Ida Hauge"}},
    {"net_wall",
     {"Veera Salonen", "Ilona Keller", "Lotta Hahn", "Adriana Weiss", "Nea Lehto", "Ottilia Brenner", "Ellen Kraus"}},
    {"vipers",
     {"Nayara Souza", "Camila Ribeiro", "Lucia Barros", "Rafaela Moraes", "Bia Teixeira", "Joana Freitas",
      "Thais Cardoso"}},
    {"guardians",
     {"Anna Sokolova", "Daria Volkova", "Vera Lebedeva", "Polina Morozova", "Lidia Pavlova", "Svetlana Egorova",
      "Nika Belova"}},
    {"falcons",
     {"Yara Khoury", "Karima Nassar", "Layla Saab", "Rania Aoun", "Nadia Kassab", "Tala Frem", "Hana Daher"}},
    {"storm",
     {"Cori Bennett", "Bree Sullivan", "Tessa Morgan", "Jules Carter", "Dana Brooks", "Remi Hayes", "Sloane Parker"}},
    {"shadows",
     {"Sena Hayashi", "Yui Kondo", "Mei Fujita", "Tomoko Ueda", "Rin Matsuda", "Chiaki Ogawa", "Nao Hirano"}},
    {"titans",
     {"Malin Bergstrom", "Tora Lie", "Greta Aasen", "Ulla Engstrom", "Brenna Dahle", "Hedda Rustad", "Sigrid Vik"}},
    {"phoenix",
     {"Amara Traore", "Aissata Kone", "Fanta Coulibaly", "Naima Sow", "Mariama Diop", "Khadija Ba", "Kadiatou Sylla"}},
    {"quick_tempo",
     {"Haruka Aoki", "Kana Nishida", "Rika Imai", "Aoi Takeda", "Yuna Kaneko", "Saki Hara", "Rena Kubo"}},
    {"wolves",
     {"Jasna Jovanovic", "Vesna Nikolic", "Jelena Markovic", "Bojana Ilic", "Mira Stankovic", "Olivera Pavlovic",
      "Tara Djordjevic"}},
    {"dragons", {"Wen Li", "Jing Chen", "Xiulan Wang", "Bao Liu", "Meilin Huang", "Hui Zhou", "Lian Wu"}},
    {"monarchs",
     {"Isabel Morales", "Nicole Rojas", "Paloma Herrera", "Andrea Castro", "Mariela Soto", "Tamara Aguilar",
      "Carla Fuentes"}},
    {"balanced_finalist",
     {"Andrea Kovacova", "Milena Dubois", "Stefania Rossi", "Dora Szabo", "Ivana Babic", "Pavla Dvorakova",
      "Lucie Svobodova"}},
};

/// The player's own club keeps the names of its roster.
constexpr Squad Men[] = {
    {"local_club", {"Per Lund", "Oskar Benn", "Tomi Halla", "Nils Rauta", "Emil Sorel", "Jonas Kip", "Mikko Reko"}},
    {"river_hawks",
     {"Sam Ingall", "Theo Brandt-Vik", "Noah Selk", "Casper Roe", "Viggo Hertz", "Milo Grant", "Floris Oorst"}},
    {"heavy_hitters", {"Bram Vast", "Kalle Holt", "Ivo Brandt", "Marek Stone", "Tor Krag", "Anton Vek", "Sander Larr"}},
    {"floor_defense",
     {"Rafa Nieve", "Iker Sola", "Nuno Pires", "Carlos Duarte", "Hugo Melo", "Afonso Reis", "Vasco Lima"}},
    {"thunder",
     {"Emeka Abara", "Tobi Danso", "Kofi Mensah", "Ade Balogun", "Obi Achebe", "Femi Oyelaran", "Chidi Nwosu"}},
    {"foxes",
     {"Erik Vinter", "Aksel Bjorn", "Sindre Dahl", "Rune Thoresen", "Mattias Lindqvist", "Emil Nygaard",
      "Ivar Solberg"}},
    {"net_wall", {"Viktor Aalto", "Ilkka Sten", "Lukas Mohr", "Adrian Falk", "Niko Berg", "Otto Strand", "Elias Voss"}},
    {"vipers",
     {"Nando Pinto", "Caio Ferraz", "Lucas Mendes", "Rafael Tavares", "Bruno Castilho", "Joao Peixoto",
      "Thiago Rocha"}},
    {"guardians",
     {"Anton Kuzmin", "Danil Orlov", "Vadim Zhirov", "Pyotr Malkin", "Leonid Barkov", "Sergei Tulin",
      "Nikita Voronov"}},
    {"falcons",
     {"Yusuf Haddad", "Karim Zayat", "Laith Bassam", "Omar Rifai", "Nabil Sabbagh", "Tarek Mansour", "Hani Jaber"}},
    {"storm",
     {"Cody Vance", "Brett Halloran", "Trent Mackey", "Jules Ryder", "Dane Whitlock", "Remy Falco", "Shane Pike"}},
    {"shadows",
     {"Shota Kuroda", "Jin Watabe", "Makoto Sagara", "Toru Kashima", "Ryo Oyama", "Daichi Fuse", "Naoki Tsuji"}},
    {"titans",
     {"Magnus Ek", "Torvald Rask", "Gunnar Holmberg", "Ulf Steinar", "Bjorn Kolstad", "Hakon Vidar", "Sigurd Tornes"}},
    {"phoenix",
     {"Amadou Diallo", "Idris Camara", "Seydou Bamba", "Ibrahim Toure", "Lamine Sissoko", "Karim Barry",
      "Moussa Keita"}},
    {"quick_tempo", {"Haru Endo", "Kenji Mori", "Riku Sano", "Akira Ishii", "Yuma Kita", "Sota Namba", "Ren Oshiro"}},
    {"wolves", {"Jovan Milic", "Vuk Radic", "Luka Peric", "Bojan Tadic", "Milos Vukas", "Ognjen Zoric", "Toma Simic"}},
    {"dragons", {"Wei Lam", "Jun Tso", "Xiang Fong", "Bohai Qiu", "Ming Zhao", "Hao Xun", "Liang Cheu"}},
    {"monarchs",
     {"Ignacio Arroyo", "Nico Cifuentes", "Pablo Vega", "Andres Quiroz", "Mario Ocampo", "Tomas Ibarra",
      "Carlos Bustos"}},
    {"balanced_finalist",
     {"Andre Kovac", "Milan Petit", "Stefan Ruiz", "Daniel Nagy", "Ivan Serra", "Pavel Horak", "Luka Benes"}},
};

// Taking a span lets one search serve both tables, whose lengths differ. The result points into a
// constant table and stays valid for the whole program.
const ClubSquad::Names* Find(std::span<const Squad> squads, std::string_view teamId) {
    const auto found = std::find_if(squads.begin(), squads.end(), [&](const Squad& s) { return s.TeamId == teamId; });
    return found == squads.end() ? nullptr : &found->Athletes;
}

} // namespace

std::vector<std::string_view> ClubSquad::TeamIds() {
    std::vector<std::string_view> ids;
    // The women's table is used because it covers every id of the men's table and "player"
    // besides, which therefore comes first.
    for (const Squad& squad : Women) ids.push_back(squad.TeamId);
    return ids;
}

const ClubSquad::Names* ClubSquad::WomensNames(std::string_view teamId) { return Find(Women, teamId); }
// Gives null for "player", so recasting the player's club with men's names would leave it
// unchanged.
const ClubSquad::Names* ClubSquad::MensNames(std::string_view teamId) { return Find(Men, teamId); }

gameplay::TeamRoster ClubSquad::Recast(const gameplay::TeamRoster& roster, std::string_view teamId, bool womens) {
    // `womens` defaults to true in the declaration, so a call without it reads the women's table.
    const Names* names = womens ? WomensNames(teamId) : MensNames(teamId);
    if (!names) return roster;
    // A copy, since the given roster is constant; everything about an athlete but the name carries
    // over.
    std::vector<gameplay::RosterAthlete> athletes = roster.Athletes();
    // `at` checks the index, so a roster of eight athletes raises `std::out_of_range` at index 7
    // rather than reading past the names. A shorter roster simply leaves the last names unused.
    for (std::size_t i = 0; i < athletes.size(); ++i) athletes[i].Name = names->at(i);
    // The team keeps its own name; only the athletes are renamed.
    return {roster.TeamName(), std::move(athletes)};
}

gameplay::TeamRoster ClubSquad::PlayerClub(bool womens) {
    const gameplay::TeamRoster roster = gameplay::DefaultRosters::PlayerClub();
    // The men's club is the default roster as it stands. For the women's club the names come from
    // the "player" row, so both versions have the same athletes under different names.
    return womens ? Recast(roster, PlayerClubId) : roster;
}

// The profile's setting is read at each call, so a change of it shows the next time a roster is
// asked for.
gameplay::TeamRoster ClubSquad::PlayerClub(const ProfileData& profile) { return PlayerClub(profile.WomensTeams); }

std::string ClubSquad::AthleteName(const ProfileData& profile, std::int32_t index) {
    // The roster is a local value, so the name has to be returned as a copy and not as a view into
    // it.
    const gameplay::TeamRoster roster = PlayerClub(profile);
    const auto& athletes = roster.Athletes();
    // The test for a negative index comes before the cast, which would turn -1 into a huge
    // position. With seven athletes, 0 to 6 give a name, while -1 and 7 give an empty string.
    return index >= 0 && index < std::ssize(athletes) ? athletes[static_cast<std::size_t>(index)].Name : std::string{};
}

std::string ClubSquad::CardName(const ProfileData& profile, const CardDefinition& card) {
    // A negative `AthleteIndex` marks a player card tied to no athlete of the roster; like cards
    // of other kinds, it shows its own display name. For the rest, the name changes with the
    // profile's choice of teams.
    const bool isAthlete = card.Kind == CardKind::Player && card.AthleteIndex >= 0;
    return isAthlete ? AthleteName(profile, card.AthleteIndex) : card.DisplayName();
}

} // namespace app
