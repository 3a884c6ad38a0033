/*
 * Translates the pages' English texts from a table with one column a language. The file is read
 * once, at the first need. Choosing a language turns its column into a table for `Loc`, and each
 * later lookup goes from the English text to a key and from there to `Loc`.
 */
#include "tools/gallery/pages/Samples.h"

#include <algorithm>
#include <fstream>
#include <map>
#include <sstream>
#include <vector>

#include "base/Errors.h"
#include "base/Files.h"
#include "base/Text.h"
#include "presentation/text/Loc.h"

using presentation::Loc;

namespace gallery::Samples {
namespace {

struct Sample {
    std::string Key;
    std::vector<std::string> Texts;
};
using ByEnglish = std::map<std::string, Sample, std::less<>>;

ByEnglish Read() {
    ByEnglish samples;
    std::ifstream file("tools/gallery/samples.txt");
    for (std::string line; std::getline(file, line);) {
        // The number is the count of samples so far. A repeated English text is not stored again,
        // so its key passes to the next line and keys stay unique.
        Sample sample{"sample." + std::to_string(samples.size()), {}};
        std::istringstream columns(line);
        for (std::string text; std::getline(columns, text, '|');) sample.Texts.emplace_back(base::Trim(text));
        // A blank line has no columns and fails here too.
        if (sample.Texts.size() != Locales.size()) throw base::FormatError("Not one text a language: " + line);
        samples.emplace(sample.Texts.front(), sample);
    }
    // A file that cannot be opened gives no lines and no error of its own, so it is noticed here.
    if (samples.empty()) throw base::FileError("No samples: the gallery runs in the project's top folder");
    return samples;
}

const ByEnglish& All() {
    static const ByEnglish samples = Read();
    return samples;
}

} // namespace

void Use(std::string_view locale) {
    // An unknown locale gives a column past the end, and `at` throws before `Loc` is changed.
    const auto column = static_cast<std::size_t>(std::ranges::find(Locales, locale) - Locales.begin());
    std::string table;
    for (const auto& [english, sample] : All()) table += sample.Key + " = " + sample.Texts.at(column) + "\n";
    if (locale != Loc::English) Loc::Load(locale, table);
    Loc::Use(locale);
}

std::string Of(std::string_view english) {
    const auto found = All().find(english);
    return found == All().end() || Loc::Locale() == Loc::English ? std::string(english) : Loc::T(found->second.Key);
}

} // namespace gallery::Samples
