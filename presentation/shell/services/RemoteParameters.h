#pragma once

#include "presentation/services/ads/InterstitialSettings.h"
#include "presentation/services/platform/Inbox.h"

namespace presentation {

class RemoteConfig;

/// A few values that can be changed for all players without a new build: how often advertisements come, and whether
/// slow phones may lower the frame rate of matches.
class RemoteParameters {
public:
    /// Once the outside services have started; later calls do nothing.
    void Start();

    const InterstitialSettings& Interstitials() const { return _interstitials; }
    /// Fresh values were fetched, or could not be. Until then better ones may come.
    bool Known() const { return _isKnown; }

private:
    void Fetch();
    void Fetched(bool succeeded);
    /// What cannot be read stays as it was.
    void Read(RemoteConfig& config);

    bool _hasStarted = false;
    bool _isKnown = false;
    InterstitialSettings _interstitials;
    Inbox<RemoteParameters> _inbox{*this};
};

} // namespace presentation
