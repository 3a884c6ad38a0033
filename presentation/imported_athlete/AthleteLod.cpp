#include "presentation/imported_athlete/AthleteLod.h"

namespace presentation::AthleteLod {
namespace {

Piece Coarser(const Piece& full, const char* ending) {
    const Piece coarse = full ? engine::Model::Load("AthleteLod/" + full->Name() + ending) : nullptr;
    return coarse ? coarse : full;
}

} // namespace

Piece Hair(const Piece& full) { return Coarser(full, ""); }
Piece Body(const Piece& full) { return Coarser(full, "Body"); }
Piece Kit(const std::string& path) { return engine::Model::Load(path + "Lod"); }

} // namespace presentation::AthleteLod
