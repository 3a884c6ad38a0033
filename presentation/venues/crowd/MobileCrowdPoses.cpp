/*
 * Turns supporter and seat models into plain lists of vertices and stamps them into crowd meshes.
 * Get looks a name up in a cache that loads and reads a model on first use; Read places the
 * vertices, gives each a colour zone and, for sitting poses, finds the arms and cuts them from the
 * body. Append then copies a finished pose with its place, clothes and swing data, so many people
 * can share one pose and one mesh.
 */
#include "presentation/venues/crowd/MobileCrowdPoses.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <optional>
#include <utility>

#include "engine/models/Model.h"
#include "presentation/device/GraphicsTier.h"
#include "presentation/venues/MobileArenaArt.h"

namespace presentation {

using engine::Vec3;
using Pose = MobileCrowdPoses::Pose;
using Zone = MobileCrowdPoses::Zone;

namespace {

/// From the top of the head down to the shoulders, and from the middle out to them.
constexpr float HeadHeight = 0.3f, ShoulderWidth = 0.19f;
// At or below this height nothing counts as an arm, however far to the side it is.
constexpr float LapHeight = 0.45f;

constexpr Zone ZoneNames(std::string_view name) {
    // A chair's seat uses the shirt's colour and its steel the fixed shoe colour, so Append needs
    // no case for chairs. An unknown name becomes Other, which is drawn like a shirt but is never
    // taken for an arm.
    constexpr std::pair<std::string_view, Zone> Names[] = {
        {"Fan shirt", Zone::Shirt},       {"Fan skin", Zone::Skin},   {"Fan hair", Zone::Hair},
        {"Fan trousers", Zone::Trousers}, {"Fan shoes", Zone::Shoes}, {"Stadium seat", Zone::Shirt},
        {"Painted steel", Zone::Shoes},
    };
    for (const auto& [known, zone] : Names)
        if (known == name) return zone;
    return Zone::Other;
}

/// Triangles that belong to an arm and to the body would be torn when the arm swings: each goes to one of them, with
/// copies of the vertices that the other side needs too.
void SplitArms(Pose& pose) {
    // From a vertex and the side that needs it to its copy, so triangles that share a vertex also
    // share the copy and stay joined.
    std::map<std::pair<std::uint32_t, bool>, std::uint32_t> copies;
    for (std::size_t t = 0; t + 2 < pose.Triangles.size(); t += 3) {
        const auto corners = std::span(pose.Triangles).subspan(t, 3);
        const auto isArm = [&](std::uint32_t vertex) { return bool{pose.Arm[vertex]}; };
        const auto arms = std::count_if(corners.begin(), corners.end(), isArm);
        if (arms == 0 || arms == 3) continue;
        // The majority decides. With corners 4, 7 and 9, of which 4 and 7 are arm, the triangle
        // goes to the arm, and 9 is replaced by a copy at the end of the lists.
        const bool arm = arms == 2;
        // A body vertex has no shoulder of its own, so a copy that joins the arm takes the one of
        // an arm corner in the same triangle.
        const Vec3 shoulder = pose.Shoulder[*std::find_if(corners.begin(), corners.end(), isArm)];
        for (std::uint32_t& corner : corners) {
            if (pose.Arm[corner] == arm) continue;
            const auto [copy, isNew] =
                copies.try_emplace({corner, arm}, static_cast<std::uint32_t>(pose.Vertices.size()));
            if (isNew) {
                // All the lists with an entry per vertex must grow together, or later indices
                // would point at the wrong data.
                pose.Vertices.push_back(Vec3(pose.Vertices[corner]));
                pose.Normals.push_back(Vec3(pose.Normals[corner]));
                pose.Zones.push_back(Zone(pose.Zones[corner]));
                pose.Arm.push_back(arm);
                pose.Shoulder.push_back(arm ? shoulder : Vec3{});
            }
            corner = copy->second;
        }
    }
}

// Needs at least one vertex. A pose faces +X, so its arms lie towards both ends of Z. With the top
// at 1.3 the shoulders are at 1.0, and only vertices between 0.45 and 1.02 can be arm.
void FindArms(Pose& pose) {
    float top = pose.Vertices.front().Y;
    for (const Vec3 at : pose.Vertices) top = std::max(top, at.Y);
    const float height = top - HeadHeight;
    float sum = 0.0f;
    int count = 0;
    for (std::size_t i = 0; i < pose.Vertices.size(); ++i) {
        // Averages the X of shirt vertices close to shoulder height, to find how far forward the
        // shoulders are. If there are none, 0 is used.
        if (pose.Zones[i] != Zone::Shirt || std::fabs(pose.Vertices[i].Y - height) >= 0.08f) continue;
        sum += pose.Vertices[i].X;
        ++count;
    }
    const float x = count ? sum / static_cast<float>(count) : 0.0f;
    for (std::size_t i = 0; i < pose.Vertices.size(); ++i) {
        const Vec3 at = pose.Vertices[i];
        const float out = std::fabs(at.Z);
        const bool isOutside =
            (pose.Zones[i] == Zone::Shirt && out > 0.2f) || (pose.Zones[i] == Zone::Skin && out > 0.12f);
        if (!isOutside || at.Y <= LapHeight || at.Y >= height + 0.02f) continue;
        pose.Arm[i] = true;
        pose.Shoulder[i] = {x, height, at.Z >= 0.0f ? ShoulderWidth : -ShoulderWidth};
    }
    // Only once all arm vertices are marked can it be seen which triangles cross the border.
    SplitArms(pose);
}

const Pose* FindPose(const std::string& name) {
    // Never freed, and a map doesn't move its entries, so a returned pointer stays valid while
    // more poses are loaded.
    static auto& known = *new std::map<std::string, std::optional<Pose>>;
    const auto [entry, isNew] = known.try_emplace(name);
    // A model that is missing or has no vertices keeps an empty entry, so it is not loaded again.
    if (isNew) {
        const auto model = engine::Model::Load("BrimvaleArt/Crowd/" + name);
        // Cuts off a folder such as "Lod/", so the reduced versions of sitting poses swing too.
        // Without a slash, npos + 1 wraps to 0 and the whole name remains.
        const auto plain = std::string_view(name).substr(name.find('/') + 1);
        const auto& sitting = MobileCrowdPoses::Sitting;
        if (model) {
            Pose pose =
                MobileCrowdPoses::Read(*model, std::find(sitting.begin(), sitting.end(), plain) != sitting.end());
            if (!pose.Vertices.empty()) entry->second = std::move(pose);
        }
    }
    return entry->second ? &*entry->second : nullptr;
}

} // namespace

// Seating relies on this before it follows the pointers from Get, so each pose must be there in
// both versions; the chair is only used in full. The first call loads the models.
bool MobileCrowdPoses::Available() {
    const auto has = [](const auto& names) {
        return std::all_of(names.begin(), names.end(),
                           [](std::string_view name) { return Get(name, false) && Get(name, true); });
    };
    return has(Sitting) && has(Cheering) && has(Standing) && Get(StadiumSeat, false);
}

const Pose* MobileCrowdPoses::Get(std::string_view name, bool reduced) {
    const std::string plain(name);
    // The low version replaces both others, whatever `reduced` says. If it is missing, the usual
    // choice below still applies.
    if (GraphicsTier::LowCrowdOn() && name != StadiumSeat)
        if (const Pose* low = FindPose("Low/" + plain)) return low;
    return FindPose(reduced ? "Lod/" + plain : plain);
}

Zone MobileCrowdPoses::ZoneOf(std::string_view material) { return ZoneNames(MobileArenaArt::SurfaceName(material)); }

Pose MobileCrowdPoses::Read(const engine::Model& model, bool swings) {
    Pose pose;
    // Only the first part with a mesh is read. If it is also the model's first part, its position
    // is ignored, but rotation and scale still count.
    const auto part = std::find_if(model.Parts.begin(), model.Parts.end(),
                                   [](const auto& candidate) { return candidate.Mesh != nullptr; });
    if (part == model.Parts.end()) return pose;
    const engine::MeshData& data = part->Mesh->Data();
    const auto place =
        engine::Matrix4::Place(part == model.Parts.begin() ? Vec3{} : part->Position, part->Rotation, part->Scale);
    const std::size_t count = data.Positions.size();
    for (std::size_t i = 0; i < count; ++i) {
        pose.Vertices.push_back(place.Point(data.Positions[i]));
        const Vec3 normal = i < data.Normals.size() ? place.Direction(data.Normals[i]) : Vec3{};
        // Scaling can change a normal's length, so it is made 1 again. One that is missing or
        // almost zero stays zero instead of being divided by it.
        pose.Normals.push_back(normal.Length() > 0.00001f ? normal / normal.Length() : Vec3{});
    }
    pose.Zones.assign(count, Zone::Shirt);
    pose.Arm.assign(count, false);
    pose.Shoulder.assign(count, {});
    // The submeshes index the same vertices, so their triangles can be joined without an offset. A
    // vertex used by several takes the zone of the last.
    for (std::size_t k = 0; k < data.SubMeshes.size(); ++k) {
        const Zone zone = ZoneOf(k < part->Materials.size() && part->Materials[k] ? part->Materials[k]->Name : "");
        for (const std::uint32_t vertex : data.SubMeshes[k]) pose.Zones[vertex] = zone;
        pose.Triangles.insert(pose.Triangles.end(), data.SubMeshes[k].begin(), data.SubMeshes[k].end());
    }
    if (swings && count > 0) FindArms(pose);
    return pose;
}

void MobileCrowdPoses::Append(const Pose& pose, CrowdMesh& mesh, const Place& place, const Clothes& clothes,
                              float phase) {
    static constexpr engine::Color Shoes{0.05f, 0.05f, 0.06f};
    const auto colorOf = [&](Zone zone) {
        switch (zone) {
            case Zone::Skin:
                return clothes.Skin;
            case Zone::Hair:
                return clothes.Hair;
            case Zone::Trousers:
                return clothes.Trousers;
            case Zone::Shoes:
                return Shoes;
            default:
                return clothes.Shirt;
        }
    };
    // The 90 degrees turn a pose from +X to -Z, the side of a stand's node where the court is.
    const auto turn = engine::Quaternion::AngleAxis(place.Yaw + 90.0f, engine::Up);
    // Taken before any vertex is added, since the pose's indices count from 0: with 500 vertices
    // in the mesh, index 3 becomes 503.
    const auto first = static_cast<std::uint32_t>(mesh.VertexCount());
    // Vertex and shoulder go through the same scale, turn and shift, so an arm keeps swinging
    // about its own shoulder.
    for (std::size_t i = 0; i < pose.Vertices.size(); ++i)
        mesh.Vertex(place.At + turn * (pose.Vertices[i] * place.Scale), turn * pose.Normals[i], colorOf(pose.Zones[i]),
                    {phase, pose.Arm[i], false, place.At + turn * (pose.Shoulder[i] * place.Scale)});
    for (const std::uint32_t vertex : pose.Triangles) mesh.Triangles().push_back(first + vertex);
}

} // namespace presentation
