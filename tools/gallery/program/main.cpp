// Draws the gallery's pages into PNG files.
//
//     brimvale_gallery --out FOLDER [PAGE...] [DEVICE...] [LOCALE...] [--at ELEMENT]
//
// Without a page or a device it takes all, without a locale English. `--at` scrolls to the element of that name.

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <string>
#include <vector>

#include "engine/menu/ScrollView.h"
#include "tools/gallery/pages/Gallery.h"
#include "tools/gallery/pages/Samples.h"

using namespace gallery;

namespace {

// The words are views into argv, which lasts as long as main.
struct Request {
    std::vector<std::string_view> Words;

    std::string After(std::string_view option, std::string_view otherwise) const {
        // The distance to the end is 0 for a missing option and 1 for one that is the last word;
        // both give the fallback.
        const auto found = std::ranges::find(Words, option);
        return std::string(Words.end() - found > 1 ? found[1] : otherwise);
    }

    /// Those that it names, else the first `otherwise` of them.
    template <typename T, std::size_t N, typename Name = std::identity>
    std::vector<T> Among(const std::array<T, N>& all, std::size_t otherwise, Name name = {}) const {
        std::vector<T> named;
        // Walking the full list keeps its order, whatever the order of the words, and a word given
        // twice still picks its entry once.
        for (const T& one : all)
            if (std::ranges::count(Words, std::invoke(name, one)) > 0) named.push_back(one);
        // The fallback count must not exceed N.
        return named.empty() ? std::vector<T>(all.begin(), all.begin() + otherwise) : named;
    }
};

// Does nothing for a null element or one without a ScrollView above it, so an unknown name still
// gives a picture.
void ScrollTo(engine::menu::Element* element) {
    auto* view = element ? element->FindAbove<engine::menu::ScrollView>() : nullptr;
    if (view) view->SetOffset(element->WorldBox().Y - view->WorldBox().Y);
}

void Draw(const Request& request, const Device& device) {
    const std::filesystem::path folder = request.After("--out", "build/gallery");
    const std::string place = request.After("--at", "");
    // The file stream creates no folders, so this has to come first.
    std::filesystem::create_directories(folder);
    // One gallery serves all locales and pages of a device.
    Gallery gallery(device);
    for (const std::string_view locale : request.Among(Samples::Locales, 1)) {
        gallery.Speak(locale);
        for (const std::string_view page : request.Among(PageNames, PageNames.size())) {
            gallery.Show(page);
            // Settling comes before scrolling, because ScrollTo reads the boxes of the laid out
            // page.
            gallery.Settle();
            if (!place.empty()) ScrollTo(gallery.Panel().Root().FindNamed(place));
            const std::string name = std::string(device.Name).append("-").append(page).append("-").append(locale);
            std::ofstream(folder / (name + ".png"), std::ios::binary) << gallery.Shoot().EncodePng();
        }
    }
}

} // namespace

int main(int argc, char** argv) {
    try {
        const Request request{{argv + 1, argv + argc}};
        for (const Device& device : request.Among(Devices, Devices.size(), &Device::Name)) Draw(request, device);
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
