#pragma once

namespace presentation::LeanPicture {

/// Nothing is drawn more finely than a match's athletes: neither staff nor the team and the hall behind the menus. A
/// setting of `GraphicsTier`.
bool IsOn();

} // namespace presentation::LeanPicture
