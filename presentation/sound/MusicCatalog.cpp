/*
 * Holds a fixed table of music styles and looks them up by id. An id that is not in the table
 * yields the first entry, so the default style has to stay first.
 */
#include "presentation/sound/MusicCatalog.h"

#include <algorithm>
#include <array>

#include "presentation/text/Loc.h"

namespace presentation {

namespace {

constexpr std::array Music{
    MusicStyle{MusicCatalog::DefaultId, "Big Swagger"},
    MusicStyle{"stadium", "Stadium Rush"},
    MusicStyle{"night-drive", "Night Drive"},
    MusicStyle{"sand-sun", "Sand & Sun"},
    MusicStyle{"original", "Original"},
};

} // namespace

// The style "stadium" reads its line from the key "music.stadium.note".
std::string MusicStyle::Note() const { return Loc::T("music." + std::string(_id) + ".note"); }

std::span<const MusicStyle> MusicCatalog::All() { return Music; }

const MusicStyle& MusicCatalog::Resolve(std::string_view id) {
    const auto found = std::find_if(Music.begin(), Music.end(), [&](const auto& style) { return style.Id() == id; });
    return found != Music.end() ? *found : Music.front();
}

} // namespace presentation
