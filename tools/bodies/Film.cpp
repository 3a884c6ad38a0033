/*
 * Sets up a lit court, photographs one subject at even steps of match time and lays the pictures
 * out on a single PNG sheet. The pictures are the only state that changes. Their count tells when
 * the next one is due, when the film is over and how many rows the sheet needs.
 */
#include "tools/bodies/Film.h"

#include "base/Files.h"
#include "gameplay/core/CourtGeometry.h"
#include "tools/harness/PlainStudio.h"

using namespace engine;

namespace {

/// Squares of half a metre, and the tape and foot of a net that hides nobody.
void BuildCourt() {
    const auto tones = PlainStudio::FloorTones();
    // The mask below picks tone 0 or 1 for negative sums as well, where a remainder could give -1.
    for (int x = -12; x < 12; ++x)
        for (int z = -22; z < 22; ++z)
            Headless::Place(Mesh::Cube(),
                            Vec3{static_cast<float>(x) + 0.5f, -0.02f, static_cast<float>(z) + 0.5f} * 0.5f,
                            tones[static_cast<std::size_t>((x + z) & 1)], {0.5f, 0.02f, 0.5f});
    const float net = gameplay::CourtGeometry().NetHeight();
    for (const float height : {net, net - 1.0f})
        Headless::Place(Mesh::Cube(), {0.0f, height, 0.0f}, PlainStudio::Lit(Color::White), {9.0f, 0.05f, 0.01f});
}

} // namespace

Film::Film(Headless& studio, const Scene& scene) : _studio(studio), _scene(scene) {
    BuildCourt();
    PlainStudio::Illuminate(_studio);
    _studio.Eye->FieldOfView = 30.0f;
}

bool Film::Frame(float time, Vec3 middle, float front) {
    // The due time comes from the count, not from the last picture, so lateness does not add up:
    // from 8.2 in steps of 0.05 the third is due at 8.3. The thousandth forgives rounding.
    if (IsOver() || time + 0.001f < _scene.From + _scene.Every * static_cast<float>(_pictures.size())) return false;
    _studio.Eye->Owner().SetPosition(middle + Quaternion::Yaw(front + _scene.Turn) * Vec3{0.0f, 0.4f, 6.8f});
    _studio.Eye->Owner().LookAt(middle);
    _pictures.push_back(_studio.Frame());
    return true;
}

void Film::Save(const std::string& file) const {
    const int rows = (static_cast<int>(_pictures.size()) + Columns - 1) / Columns;
    Picture sheet(Width * Columns, Height * rows, {0, 0, 0, 255});
    for (std::size_t i = 0; i < _pictures.size(); ++i) {
        // The first row gets the highest y: of 24 pictures, the one at index 9 goes to left 220
        // and bottom 300.
        const int left = static_cast<int>(i) % Columns * Width,
                  bottom = (rows - 1 - static_cast<int>(i) / Columns) * Height;
        // One pixel less than the width is copied, which leaves a black line between neighbours.
        for (int y = 0; y < Height; ++y) std::copy_n(&_pictures[i].At(0, y), Width - 1, &sheet.At(left, bottom + y));
    }
    base::Files::Current().Write(file, sheet.EncodePng());
}
