#include "engine/scene/Object.h"

#include <deque>
#include <vector>

namespace engine {

namespace {

// Where each object notes its serial number while it lives. References look there, so the cells are never freed, only
// used again.
struct Lives {
    std::deque<std::uint64_t> Cells;
    std::vector<std::uint64_t*> Free;
    std::uint64_t Last = 0;
};

Lives& AllLives() {
    static auto& lives = *new Lives;
    return lives;
}

} // namespace

Object::Object() {
    Lives& lives = AllLives();
    if (lives.Free.empty()) lives.Free.push_back(&lives.Cells.emplace_back());
    _life = lives.Free.back();
    lives.Free.pop_back();
    _serial = ++lives.Last;
    *_life = _serial;
}

Object::~Object() {
    MarkDestroyed();
    AllLives().Free.push_back(_life);
}

void Object::MarkDestroyed() { *_life = 0; }

} // namespace engine
