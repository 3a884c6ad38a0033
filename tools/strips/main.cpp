/*
 * Turns the command line into sheets of motion strips, written as PNG files. Request sorts the
 * words into motion names and options, Choose looks the names up in the library, and Run dresses
 * one body, draws each motion with one Strip and stacks the results. Errors travel as exceptions
 * up to main, which prints them and returns 1.
 */
#include <cstdio>
#include <map>
#include <stdexcept>

#include "base/Files.h"
#include "tools/strips/Outfit.h"
#include "tools/strips/Strip.h"

/// Draws motions as strips of eight pictures, several strips to a sheet; a star marks the contact.
///
///     brimvale_strips Spike Dive --body Female --turn 90 --height 300 --rows 4 --out shots
///
/// Without names it draws all. Bodies: Male, MaleStrong, Female, FemaleStrong.
/// With `--from 0.8 --until 1.1` a strip shows only those seconds of its clip.
namespace {

using presentation::ImportedAthleteLibrary;
using presentation::MotionRecord;

struct Request {
    std::vector<std::string> Motions;
    // The keys given here are the complete set: the parser refuses others, so Run can use at()
    // without a check.
    std::map<std::string, std::string> Options{{"--body", "Male"}, {"--turn", "55"}, {"--height", "240"},
                                               {"--rows", "6"},    {"--out", "."},   {"--from", "0"},
                                               {"--until", ""}};

    Request(int argc, char** argv) {
        for (int i = 1; i < argc; ++i) {
            const std::string word = argv[i];
            if (!word.starts_with("--"))
                Motions.push_back(word);
            else if (Options.contains(word) && i + 1 < argc)
                Options[word] = argv[++i];
            else
                throw std::invalid_argument(
                    "there are --body --turn --height --rows --out --from --until, each with a value");
        }
    }
};

std::vector<const MotionRecord*> Choose(const ImportedAthleteLibrary& library, const std::vector<std::string>& names) {
    std::vector<const MotionRecord*> chosen;
    for (const std::string& name : names) {
        const auto found = std::ranges::find(library.Motions, name, [](const auto& m) { return NameOf(m.Kind); });
        if (found == library.Motions.end()) throw std::invalid_argument("the library has no motion " + name);
        chosen.push_back(&*found);
    }
    // No names means the whole library, in its own order. Named motions keep the order of the
    // command line, and a name given twice is drawn twice.
    if (names.empty())
        for (const MotionRecord& motion : library.Motions) chosen.push_back(&motion);
    return chosen;
}

// The new rows go in front of the older ones, which puts them below in a picture whose rows count
// from the bottom up. All strips on a sheet must be equally wide.
void PutBelow(engine::Picture& sheet, const engine::Picture& strip) {
    sheet.Width = strip.Width;
    sheet.Height += strip.Height;
    sheet.Pixels.insert(sheet.Pixels.begin(), strip.Pixels.begin(), strip.Pixels.end());
}

void Run(const Request& request) {
    const auto option = [&](const char* name) { return request.Options.at(name); };
    Strip strip(std::stoi(option("--height")), std::stof(option("--turn")));
    // The value of --from counts only together with --until; without an end the strip picks its
    // own times.
    if (!option("--until").empty()) strip.Span = {std::stof(option("--from")), std::stof(option("--until"))};
    const auto library = ImportedAthleteLibrary::LoadWithMoods();
    if (!library || !library->IsValid()) throw std::runtime_error("the library of athletes is missing or not valid");

    const bool female = option("--body").starts_with("Female"), strong = option("--body").ends_with("Strong");
    const auto model = female ? (strong ? library->FemaleStrongModel : library->FemaleModel)
                              : (strong ? library->StrongModel : library->Model);
    if (!model) throw std::invalid_argument("the library has no body " + option("--body"));
    Mannequin body(*model);
    // An Outfit fits only the plain bodies, so the strong ones stay as the model has them.
    if (!strong) Outfit{.Female = female}.Dress(body.Root(), *library);

    base::Files::Current().CreateDirectory(option("--out"));
    const auto motions = Choose(*library, request.Motions);
    // At least one row, because the loop below advances by this number and would never end with 0.
    const auto rows = std::max(std::stoul(option("--rows")), 1ul);
    for (std::size_t first = 0; first < motions.size(); first += rows) {
        engine::Picture sheet;
        // The last sheet may be shorter: 8 motions at 6 rows give sheets of 6 and 2.
        for (const MotionRecord* motion : std::span(motions).subspan(first, std::min(rows, motions.size() - first)))
            PutBelow(sheet, strip.Draw(*motion, body, motion->SupportFor(strong, female)));
        // A sheet is named after its first motion only, so a run with other rows or names can
        // overwrite it.
        const std::string file =
            option("--out") + "/" + option("--body") + "-" + std::string(NameOf(motions[first]->Kind)) + ".png";
        base::Files::Current().Write(file, sheet.EncodePng());
        std::puts(file.c_str());
    }
}

} // namespace

int main(int argc, char** argv) {
    try {
        Run(Request(argc, argv));
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
