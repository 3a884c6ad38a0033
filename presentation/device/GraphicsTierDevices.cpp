/*
 * Sorts devices into slow and middling by memory and by the name of the graphics chip. Both rules
 * put the name in lower case before the helpers search it for chip families, model numbers and
 * core counts. The middling rule first asks the slow one, so no device is both.
 */
#include <algorithm>
#include <charconv>
#include <string>

#include "base/Text.h"
#include "engine/platform/Platform.h"
#include "presentation/device/GraphicsTier.h"

/// Which phones are slow: the rules know them by the names of their graphics chips.
namespace presentation {
namespace {

bool IsDigit(char c) { return c >= '0' && c <= '9'; }

bool HasAny(std::string_view name, std::initializer_list<std::string_view> parts) {
    return std::any_of(parts.begin(), parts.end(),
                       [&](std::string_view part) { return name.find(part) != std::string_view::npos; });
}

int AdrenoModel(std::string_view name) {
    const std::size_t at = name.find("adreno");
    // Searches from the family name onwards, so digits in front of it do not count: "adreno (tm)
    // 610" gives 610.
    return at == std::string_view::npos ? 0 : GraphicsTier::FirstNumber(name.substr(at));
}

bool IsSlowMali(std::string_view name) {
    if (HasAny(name, {"mali-4", "mali 4", "mali-t", "mali t", "g31", "g51", "g52"})) return true;
    if (GraphicsTier::Model(name, "g71") || GraphicsTier::Model(name, "g72")) {
        const int cores = GraphicsTier::Cores(name);
        // A count of 0 means the name does not tell, and does not make the chip slow.
        return cores >= 1 && cores <= 3;
    }
    // A "g57" without a core count passes for slow; "mali-g57 mc2" does not, and so ends up
    // middling.
    return HasAny(name, {"g57"}) && (HasAny(name, {"mc1", "mp1"}) || !HasAny(name, {"mc", "mp"}));
}

} // namespace

bool GraphicsTier::IsLowEndDevice(std::string_view gpu, int memoryMb) {
    constexpr int LittleMemory = 3000, LastSlowAdreno = 614;
    // A memory size below 1 decides nothing and leaves it to the name.
    if (memoryMb >= 1 && memoryMb < LittleMemory) return true;
    const std::string name = base::Lower(gpu);
    if (HasAny(name, {"adreno"})) return AdrenoModel(name) >= 1 && AdrenoModel(name) <= LastSlowAdreno;
    if (HasAny(name, {"mali"})) return IsSlowMali(name);
    return HasAny(name, {"powervr"}) && HasAny(name, {"ge8", "ge7", "rogue g6", "sgx"});
}

bool GraphicsTier::IsMidRangeDevice(std::string_view gpu, int memoryMb) {
    if (IsLowEndDevice(gpu, memoryMb)) return false;
    const std::string name = base::Lower(gpu);
    if (HasAny(name, {"adreno"})) return AdrenoModel(name) >= 615 && AdrenoModel(name) <= 620;
    return HasAny(name, {"mali"}) && HasAny(name, {"g57"});
}

int GraphicsTier::FirstNumber(std::string_view text) {
    const auto* digits = std::find_if(text.begin(), text.end(), IsDigit);
    int number = 0;
    // Without digits the range is empty and the number stays 0, as it does when the digits
    // overflow an int.
    std::from_chars(digits, text.end(), number);
    return number;
}

bool GraphicsTier::Model(std::string_view name, std::string_view model) {
    const std::size_t at = name.find(model);
    if (at == std::string_view::npos) return false;
    const std::size_t end = at + model.size();
    // The next character must not be a digit, or "g720" would pass for "g72".
    return end == name.size() || !IsDigit(name[end]);
}

int GraphicsTier::Cores(std::string_view name) {
    for (const std::string_view word : {"mp", "mc"})
        for (std::size_t at = name.find(word); at != std::string_view::npos; at = name.find(word, at + 1))
            if (at + 2 < name.size() && IsDigit(name[at + 2])) return FirstNumber(name.substr(at + 2));
    return 0;
}

// The smaller number counts: 4 asked of a device that manages 1 is single, and so is an `asked` of
// -1.
bool GraphicsTier::SingleSampled(int asked) { return std::min(asked, engine::Platform::Current().MostSamples) < 2; }

} // namespace presentation
