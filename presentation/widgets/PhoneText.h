#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "presentation/text/PhoneLanguages.h"

namespace presentation {

/// Lets `Loc` speak the language of the player's choice, or of the phone, from the tables among the resources.
class PhoneText {
public:
    static constexpr std::span<const std::string_view> Offered = PhoneLanguages::Released;

    /// Only the first call does anything. Keys that no table had are reported when the application quits.
    static void Initialise();
    /// An empty choice follows the phone; "-brimvale-locale" or BRIMVALE_LOCALE rules over both. Returns the language
    /// now in use, which is English when the wanted one has no table.
    static std::string Apply(std::string_view chosen);

    /// The phone's language tags, best loved first.
    static std::vector<std::string> PhonePreferred();
    /// The released language that suits the phone best.
    static std::string PhoneLocale();
};

} // namespace presentation
