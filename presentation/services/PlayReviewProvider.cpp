/*
 * Passes requests for a review card on to the bridge and asks it for news. A PhoneError ends here,
 * as a warning or an empty answer; other exceptions go on to the caller.
 */
#include "presentation/services/PlayReviewProvider.h"

#include "engine/core/Log.h"
#include "engine/platform/Platform.h"
#include "presentation/services/platform/ReviewBridge.h"

namespace presentation {

// Tells only that the device runs Android, without asking the bridge.
bool PlayReviewProvider::Available() { return engine::Platform::Current().Device == engine::Platform::Kind::Android; }

void PlayReviewProvider::Request() {
    try {
        ReviewBridge::Current().Request();
    } catch (const PhoneError&) {
        engine::Log::Warning("Brimvale: Google Play's review card is unavailable.");
    }
}

std::string PlayReviewProvider::Poll() {
    try {
        return ReviewBridge::Current().Poll();
    } catch (const PhoneError&) {
        return {};
    }
}

} // namespace presentation
