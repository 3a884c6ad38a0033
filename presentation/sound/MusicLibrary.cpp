/*
 * Turns the player's saved style into a clip path and looks the clip up, with the default style as
 * second choice.
 */
#include "presentation/sound/MusicLibrary.h"

#include "engine/sound/Sound.h"
#include "presentation/services/GameSettings.h"
#include "presentation/sound/MusicCatalog.h"

namespace presentation {

std::string MusicLibrary::StyleId() {
    // Resolving first replaces a saved id that no style has, so the path is built from a listed
    // style.
    return std::string(MusicCatalog::Resolve(GameSettings::Current().MusicStyle).Id());
}

std::string MusicLibrary::PathOf(std::string_view styleId, std::string_view clip) {
    return "Music/" + std::string(styleId) + "/" + std::string(clip);
}

std::shared_ptr<engine::AudioClip> MusicLibrary::Load(std::string_view styleId, std::string_view clip) {
    if (auto found = engine::AudioClip::Find(PathOf(styleId, clip))) return found;
    return engine::AudioClip::Find(PathOf(MusicCatalog::DefaultId, clip));
}

std::shared_ptr<engine::AudioClip> MusicLibrary::Load(std::string_view clip) { return Load(StyleId(), clip); }

} // namespace presentation
