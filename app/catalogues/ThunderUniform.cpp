/*
 * Builds one opponent's kit and shoe as function-local statics, created on the first call and then
 * returned by reference; both are given the same ShoeId, which is what ties the kit to its shoe.
 */
#include "app/catalogues/OpponentKitCatalog.h"
#include "app/catalogues/ThemedCollections.h"

namespace app {

const OpponentKitDefinition& ThunderUniform::Kit() {
    static const OpponentKitDefinition kit{
        "thunder", 2, Hex(0x3D2080), OpponentKitCatalog::Chalk, Hex(0xFFDF29), Hex(0x151827), std::string(ShoeId)};
    return kit;
}

const ShoeDefinition& ThunderUniform::Shoe() {
    static const ShoeDefinition shoe{ShoeDeclaration{std::string(ShoeId), "Thunderstrike", ShoeCut::Low,
                                                     KitSource::Start, "", KitSet::Club, Hex(0x211539), Hex(0xEFECE6),
                                                     Hex(0xFFDF29), Hex(0x6A35C2), ShoeDesign}};
    return shoe;
}

} // namespace app
