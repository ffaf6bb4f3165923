/*
 * Turns a mesh into editable lists of vertices, submeshes and blend shapes, and turns such lists
 * back into a mesh. Loading goes from the mesh filter's shared mesh to loadMeshData, which
 * replaces the lists and sets a flag for each attribute that covers all vertices. Saving checks
 * the indices and bones first and then rebuilds the mesh from the lists. The flags and
 * vertexUVSize, not the values in the vertices, decide what is written, so an attribute filled in
 * by hand is left out unless it is switched on there as well.
 */
#include "game/workbench/mesh/mesh_editor_data.h"
#include "engine/device/log.h"
#include "engine/object/scene_object.h"
#include "game/workbench/mesh/mesh_filter.h"

using Primitive = MeshDetail::Primitive;

DESCRIBE(MeshEditorData)
{
    OPTIONAL_FIELDS(subMeshes, vertexNormal, vertexUVSize, vertexTangent, vertexColor, vertexBoneWeights, vertices,
                    bindPoses, blendShapes);
    OPERATIONS(loadMeshFilterData, saveMeshFilterData);
}
DESCRIBE_AS(MeshEditorData::SubMesh, "SubMesh", __COUNTER__) { FIELDS(topology, indices); }
DESCRIBE_AS(MeshEditorData::BoneWeightSe, "BoneWeightSe", __COUNTER__)
{
    FIELDS(boneIndex0, boneIndex1, boneIndex2, boneIndex3, weight0, weight1, weight2, weight3);
}
DESCRIBE_AS(MeshEditorData::Vertex, "MeshEditorVertex", __COUNTER__)
{
    FIELDS(position, normal, uv, uv2, uv3, uv4, tangent, color, boneWeights);
}
DESCRIBE_AS(MeshEditorData::BlendShapeVertex, "BlendShapeVertex", __COUNTER__) { FIELDS(position, normal, tangent); }
DESCRIBE_AS(MeshEditorData::BlendShapeFrame, "BlendShapeFrame", __COUNTER__) { FIELDS(frameWeight, vertices); }
DESCRIBE_AS(MeshEditorData::BlendShape, "BlendShape", __COUNTER__) { FIELDS(name, frames); }

// ---- the lists

int MeshEditorData::SubMesh::GetTopologySize(Primitive topology)
{
    switch (topology) {
    case Primitive::TRIANGLES: return 3;
    case Primitive::QUADS: return 4;
    case Primitive::LINES:
    case Primitive::LINE_STRIP: return 2;
    case Primitive::POINTS: return 1;
    }
    // A value outside the cases has no corners: addTriangles skips such a part, and
    // removePrimitive erases nothing, as its pitch is 0 too.
    return 0;
}

int MeshEditorData::SubMesh::GetTopologyPitch(Primitive topology)
{
    return topology == Primitive::LINE_STRIP ? 1 : GetTopologySize(topology);
}

// Bones and weights are given in turn, so this is bone 0 with weight 1 and three slots with weight
// 0.
const MeshEditorData::BoneWeightSe MeshEditorData::BoneWeightSe::Single{0, 1, 0, 0, 0, 0, 0, 0};

MeshEditorData::BoneWeightSe::BoneWeightSe(int b0, float w0, int b1, float w1, int b2, float w2, int b3, float w3)
    : boneIndex0(b0), boneIndex1(b1), boneIndex2(b2), boneIndex3(b3), weight0(w0), weight1(w1), weight2(w2), weight3(w3)
{
}

// A stored weight of 255 becomes 1.0 and one of 51 becomes 0.2. Converting back rounds, so
// unchanged weights return to the same number.
MeshEditorData::BoneWeightSe::BoneWeightSe(const Mesh::BoneWeights& from)
    : BoneWeightSe(from.bones[0], from.weights[0] / 255.0f, from.bones[1], from.weights[1] / 255.0f, from.bones[2],
                   from.weights[2] / 255.0f, from.bones[3], from.weights[3] / 255.0f)
{
}

MeshEditorData::BoneWeightSe::operator Record() const
{
    // Adding 0.5 rounds to the nearest step where the cast alone would cut off. Clamping comes
    // first because casting a float beyond the range of the byte is undefined. Each weight is
    // rounded by itself, so the sum can miss 255: two weights of 0.5 become 128 each, 256
    // together.
    const auto toByte = [](float weight) { return uint8_t(std::clamp(weight, 0.0f, 1.0f) * 255 + 0.5f); };
    // The casts keep the low eight bits, which would turn bone 256 into bone 0. canBeSaved rules
    // out such bones before a save gets here.
    return {{uint8_t(boneIndex0), uint8_t(boneIndex1), uint8_t(boneIndex2), uint8_t(boneIndex3)},
            {toByte(weight0), toByte(weight1), toByte(weight2), toByte(weight3)}};
}

bool MeshEditorData::BoneWeightSe::hasBonesBelow(int count) const
{
    // Slots with weight 0 are checked as well, since their bone numbers are stored too.
    const auto [lowest, highest] = std::minmax({boneIndex0, boneIndex1, boneIndex2, boneIndex3});
    return lowest >= 0 && highest < count;
}

// Lets a channel number pick one of the four named fields. Entry i belongs to channel i, the same
// order as in vertexUVSize.
static constexpr Vector4 MeshEditorData::Vertex::*UV_CHANNELS[MeshEditorData::MAX_UV_CHANNEL] = {
    &MeshEditorData::Vertex::uv, &MeshEditorData::Vertex::uv2, &MeshEditorData::Vertex::uv3,
    &MeshEditorData::Vertex::uv4};

Vector4 MeshEditorData::Vertex::GetUv(int channel) const
{
    // An unknown channel reads as zeros, and SetUv ignores it, so neither reaches past the table.
    return channel >= 0 && channel < MAX_UV_CHANNEL ? this->*UV_CHANNELS[channel] : Vector4(0);
}

void MeshEditorData::Vertex::SetUv(int channel, const Vector4& value)
{
    if (channel >= 0 && channel < MAX_UV_CHANNEL) this->*UV_CHANNELS[channel] = value;
}

// w is tested first, so (0.5, 0.5, 0, 1) needs 4 values although its z is 0. A third value that
// happens to be 0 looks like a missing one, which is why loadMeshData takes the largest answer of
// all vertices.
int MeshEditorData::GuessUvSize(const Vector4& v) { return v.w != 0 ? 4 : v.z != 0 ? 3 : 2; }

void MeshEditorData::removeVertex(int v)
{
    // Entry i of a frame belongs to vertex i, so the same entry has to go from every frame to keep
    // the later ones matched. The range is tested for each list because a frame may have fewer
    // entries than there are vertices.
    const auto removeFrom = [v](auto& list) {
        if (v >= 0 && size_t(v) < list.size()) list.erase(list.begin() + v);
    };
    removeFrom(vertices);
    for (BlendShape& shape : blendShapes)
        for (BlendShapeFrame& frame : shape.frames) removeFrom(frame.vertices);
}

// In a strip neighbouring lines share their corners, so only one is removed.
void MeshEditorData::removePrimitive(SubMesh& subMesh, int startIndex) const
{
    std::vector<int>& indices = subMesh.indices;
    // startIndex is a position in the index list, not the number of a primitive: the second
    // triangle starts at 3.
    if (startIndex < 0 || size_t(startIndex) >= indices.size()) return;
    const auto first = indices.begin() + startIndex;
    // The number of erased indices is limited to what is left, so an incomplete primitive at the
    // end can be removed too. With triangles, start 3 erases the entries 3, 4 and 5; the strip 5,
    // 6, 7 with start 0 becomes 6, 7.
    indices.erase(first, first + std::min<ptrdiff_t>(subMesh.topologyPitch(), indices.end() - first));
}

// ---- from and to the filter

Mesh* MeshEditorData::filteredMesh() const
{
    // Both ways to fail are logged here, so the callers just stop on null.
    const MeshFilter* filter = get<MeshFilter>();
    if (!filter)
        Log::error("missing Mesh filter", pathText());
    else if (!filter->sharedMesh)
        Log::error("MeshFilter.mesh is empty", pathText());
    return filter ? filter->sharedMesh.get() : nullptr;
}

void MeshEditorData::loadMeshFilterData()
{
    // Without a mesh the lists keep what they held before.
    if (const Mesh* mesh = filteredMesh()) loadMeshData(*mesh);
}

void MeshEditorData::saveMeshFilterData()
{
    Mesh* mesh = filteredMesh();
    if (!mesh) return;
    // A mesh without detail has no such mark and counts as writable. Only this way of saving looks
    // at the mark; saveMeshData does not.
    if (mesh->detail() && !mesh->detail()->readable)
        return Log::error("MeshFilter.mesh is not readable/writable", pathText());
    saveMeshData(*mesh);
}

// ---- from a mesh

static std::vector<Vector4> texturePlacesOf(const Mesh& mesh, int channel)
{
    // The detail has four values for each vertex and goes before the mesh's own list, which has
    // two and serves channel 0 alone. An empty result tells loadMeshData that the channel is
    // missing.
    if (mesh.detail() && !mesh.detail()->texturePlaces[size_t(channel)].empty())
        return mesh.detail()->texturePlaces[size_t(channel)];
    std::vector<Vector4> places;
    if (channel > 0) return places;
    places.reserve(mesh.texturePlaces().size());
    for (const Vector2& place : mesh.texturePlaces()) places.emplace_back(place, 0, 0);
    return places;
}

MeshEditorData::SubMesh MeshEditorData::SubMesh::of(const Mesh& mesh, size_t number)
{
    // The detail's parts keep quads, lines and points as they are. detail() fills them only if
    // some submesh is not made of triangles; otherwise the indices come from the mesh's own
    // triangle list below.
    if (mesh.detail() && number < mesh.detail()->parts.size())
        return {mesh.detail()->parts[number].primitive, mesh.detail()->parts[number].corners};
    const Mesh::Part& part = mesh.parts()[number];
    // Both ends are kept inside the triangle list. With 12 indices in it, a part with first 9 and
    // count 6 gives just the three from 9 to 11.
    const size_t first = std::min<size_t>(part.first, mesh.triangles().size());
    const size_t end = std::min<size_t>(first + part.count, mesh.triangles().size());
    return {Primitive::TRIANGLES,
            {mesh.triangles().begin() + ptrdiff_t(first), mesh.triangles().begin() + ptrdiff_t(end)}};
}

static MeshEditorData::BlendShapeFrame frameOf(const MeshDetail::Frame& frame, size_t count, bool normals,
                                               bool tangents)
{
    // The frame gets exactly one entry for each vertex, which removeVertex relies on. Where the
    // source list is shorter the offset is 0, and so are normals and tangents that the mesh itself
    // lacks.
    MeshEditorData::BlendShapeFrame taken{frame.weight, std::vector<MeshEditorData::BlendShapeVertex>(count)};
    const auto at = [](const std::vector<Vector3>& list, size_t i) { return i < list.size() ? list[i] : Vector3(0); };
    for (size_t i = 0; i < count; ++i) {
        taken.vertices[i].position = at(frame.positions, i);
        if (normals) taken.vertices[i].normal = at(frame.normals, i);
        if (tangents) taken.vertices[i].tangent = at(frame.tangents, i);
    }
    return taken;
}

void MeshEditorData::loadMeshData(const Mesh& mesh)
{
    // A mesh without detail reads from this empty one, so the code below needs no null tests.
    static const MeshDetail NOTHING;
    const MeshDetail& detail = mesh.detail() ? *mesh.detail() : NOTHING;
    const std::vector<Vector3>& positions = mesh.builtPositions();
    const size_t count = positions.size();
    // An attribute counts only if it has a value for every vertex. A shorter list is treated as
    // missing, so the loops below can index up to count without a test.
    const auto covers = [count](const auto& list) { return !list.empty() && list.size() >= count; };

    subMeshes.clear();
    subMeshes.reserve(mesh.parts().size());
    for (size_t i = 0; i < mesh.parts().size(); ++i) subMeshes.push_back(SubMesh::of(mesh, i));

    // The flags have to be set before the vertices and blend shapes are filled, because the loop
    // below and the calls of frameOf use them.
    vertexNormal = covers(detail.normals);
    vertexTangent = covers(detail.tangents);
    vertexColor = covers(mesh.colors());
    vertexBoneWeights = covers(mesh.boneWeights());
    vertices.assign(count, {});
    for (size_t i = 0; i < count; ++i) {
        Vertex& vertex = vertices[i];
        vertex.position = positions[i];
        if (vertexNormal) vertex.normal = detail.normals[i];
        if (vertexTangent) vertex.tangent = detail.tangents[i];
        if (vertexColor) vertex.color = mesh.colors()[i];
        // Without weights in the mesh each vertex follows bone 0 in full, so the weights already
        // add up to 1 if vertexBoneWeights is switched on later.
        vertex.boneWeights = vertexBoneWeights ? BoneWeightSe(mesh.boneWeights()[i]) : BoneWeightSe::Single;
    }

    // Channels after a missing one are ignored.
    vertexUVSize.clear();
    for (int channel = 0; channel < MAX_UV_CHANNEL; ++channel) {
        const std::vector<Vector4> places = texturePlacesOf(mesh, channel);
        // With channels 0 and 2 present, only channel 0 is taken and vertexUVSize gets one entry.
        // Saving then leaves out channel 2, since places finds no size for it.
        if (!covers(places)) break;
        // One size holds for the whole channel and starts at the least, 2. The places (0.1, 0.2,
        // 0, 0) and (0.3, 0.4, 0.5, 0) raise it to 3.
        int& size = vertexUVSize.emplace_back(2);
        for (size_t i = 0; i < count; ++i) {
            vertices[i].SetUv(channel, places[i]);
            size = std::max(size, GuessUvSize(places[i]));
        }
    }
    bindPoses = mesh.bindPoses();

    blendShapes.clear();
    blendShapes.reserve(detail.shapes.size());
    for (const MeshDetail::Shape& shape : detail.shapes) {
        BlendShape& taken = blendShapes.emplace_back(BlendShape{shape.name, {}});
        taken.frames.reserve(shape.frames.size());
        for (const MeshDetail::Frame& frame : shape.frames)
            taken.frames.push_back(frameOf(frame, count, vertexNormal, vertexTangent));
    }
}

// ---- to a mesh

bool MeshEditorData::canBeSaved() const
{
    // This runs before saveMeshData touches the mesh, because that clears the mesh and could not
    // go back. An index equal to the number of vertices is already one too high.
    const auto isNoVertex = [this](int index) { return index < 0 || size_t(index) >= vertices.size(); };
    for (size_t i = 0; i < subMeshes.size(); ++i)
        if (std::ranges::any_of(subMeshes[i].indices, isNoVertex)) {
            Log::error("submesh " + std::to_string(i) + " names a vertex that is gone; nothing was saved", pathText());
            return false;
        }
    // A bone number is stored in one byte, so 0 to 255 can be kept. With vertexBoneWeights off no
    // weights are written, and the bones don't matter.
    const auto isBound = [](const Vertex& vertex) { return vertex.boneWeights.hasBonesBelow(256); };
    if (!vertexBoneWeights || std::ranges::all_of(vertices, isBound)) return true;
    Log::error("a mesh has at most 256 bones, and a vertex follows another one; nothing was saved", pathText());
    return false;
}

// Takes one field from each vertex, in vertex order, since the mesh wants a separate list for each
// attribute.
template<class T>
std::vector<T> MeshEditorData::listOf(T Vertex::*member) const
{
    std::vector<T> list;
    list.reserve(vertices.size());
    for (const Vertex& vertex : vertices) list.push_back(vertex.*member);
    return list;
}

// Sets the values beyond the given size to 0.
std::vector<Vector4> MeshEditorData::places(int channel) const
{
    // A channel without an entry has size 0 and gives an empty list, as does any size outside 1 to
    // 4.
    const int size = size_t(channel) < vertexUVSize.size() ? vertexUVSize[size_t(channel)] : 0;
    if (size < 1 || size > 4) return {};
    std::vector<Vector4> places = listOf(UV_CHANNELS[channel]);
    // Size 3 clears w alone and size 2 clears z and w. Size 1 does the same as 2, because x and y
    // are kept in any case.
    for (Vector4& place : places)
        for (int left = std::max(size, 2); left < 4; ++left) place[left] = 0;
    return places;
}

static MeshDetail::Frame toFrame(const MeshEditorData::BlendShapeFrame& from, size_t count, bool normals, bool tangents)
{
    // Vertices that the frame doesn't know stay where they are.
    MeshDetail::Frame frame{from.frameWeight, std::vector<Vector3>(count, Vector3(0)), {}, {}};
    // The positions are still all 0 here, so this is a list of zeros of the right length. After
    // the loop it would copy real offsets.
    if (normals) frame.normals = frame.positions;
    if (tangents) frame.tangents = frame.positions;
    // The shorter list sets the end: of 10 entries for 8 vertices the last two are dropped, and
    // with 6 entries two vertices keep 0.
    for (size_t i = 0; i < std::min(count, from.vertices.size()); ++i) {
        frame.positions[i] = from.vertices[i].position;
        if (normals) frame.normals[i] = from.vertices[i].normal;
        if (tangents) frame.tangents[i] = from.vertices[i].tangent;
    }
    return frame;
}

std::shared_ptr<MeshDetail> MeshEditorData::detail() const
{
    auto detail = std::make_shared<MeshDetail>();
    if (vertexNormal) detail->normals = listOf(&Vertex::normal);
    if (vertexTangent) detail->tangents = listOf(&Vertex::tangent);
    // Channel 0 goes into the detail only if it has more than two values. Otherwise the mesh's own
    // list holds all of it, and texturePlacesOf finds it there.
    for (int channel = 0; channel < MAX_UV_CHANNEL; ++channel)
        if (channel > 0 || (!vertexUVSize.empty() && vertexUVSize[0] > 2))
            detail->texturePlaces[size_t(channel)] = places(channel);
    const auto isOfTriangles = [](const SubMesh& part) { return part.topology == Primitive::TRIANGLES; };
    // One part of another kind is enough to store all of them, so that their numbers still match
    // the submeshes.
    if (!std::ranges::all_of(subMeshes, isOfTriangles))
        for (const SubMesh& part : subMeshes) detail->parts.push_back({part.topology, part.indices});
    for (const BlendShape& shape : blendShapes) {
        MeshDetail::Shape& made = detail->shapes.emplace_back(MeshDetail::Shape{shape.name, {}});
        for (const BlendShapeFrame& frame : shape.frames)
            made.frames.push_back(toFrame(frame, vertices.size(), vertexNormal, vertexTangent));
    }
    return detail;
}

// Quads are two triangles each; lines and points cannot be drawn.
static void addTriangles(std::vector<uint32_t>& triangles, const MeshEditorData::SubMesh& part)
{
    const size_t size = size_t(part.topologySize());
    if (size < 3) return;
    // An incomplete primitive at the end is left out: 7 indices make two triangles.
    for (size_t first = 0; first + size <= part.indices.size(); first += size) {
        const int* corners = &part.indices[first];
        for (int corner : {0, 1, 2}) triangles.push_back(uint32_t(corners[corner]));
        if (size == 3) continue;
        // The quad 4, 5, 6, 7 becomes 4, 5, 6 and 4, 6, 7. Both halves run the same way round and
        // so face the same side.
        for (int corner : {0, 2, 3}) triangles.push_back(uint32_t(corners[corner]));
    }
}

void MeshEditorData::saveMeshData(Mesh& mesh) const
{
    if (!canBeSaved()) return;
    std::vector<float> bent; // keeps the blend weights of renderers that show the mesh
    // The weights belong to the shapes of the old detail, which setDetail replaces below, so they
    // have to be read now.
    if (mesh.detail())
        for (const MeshDetail::Shape& shape : mesh.detail()->shapes) bent.push_back(shape.weight);

    std::vector<Vector2> flatPlaces;
    // z and w are dropped here; detail() keeps them for a channel of size 3 or 4.
    for (const Vector4& place : places(0)) flatPlaces.emplace_back(place.x, place.y);
    std::vector<uint32_t> triangles;
    std::vector<Mesh::Part> parts;
    for (const SubMesh& part : subMeshes) {
        const auto first = uint32_t(triangles.size());
        addTriangles(triangles, part);
        // A part without triangles is added too, with count 0, so the part numbers stay those of
        // the submeshes. Two triangles followed by a quad give {0, 6} and {6, 6}.
        parts.push_back({first, uint32_t(triangles.size()) - first});
    }
    std::vector<Mesh::BoneWeights> weights;
    if (vertexBoneWeights)
        for (const Vertex& vertex : vertices) weights.push_back(Mesh::BoneWeights(vertex.boneWeights));

    // Colours are set again only if their flag is on, so without clearing first the old ones could
    // stay.
    mesh.clear();
    mesh.setPositions(listOf(&Vertex::position));
    mesh.setTexturePlaces(std::move(flatPlaces));
    if (vertexColor) mesh.setColors(listOf(&Vertex::color));
    mesh.setTriangles(std::move(triangles), std::move(parts));
    mesh.setBones(std::move(weights), bindPoses);
    mesh.setDetail(detail());
    // This comes after setDetail because the shapes are part of the detail. Weights go by number:
    // shape i gets what shape i had before.
    for (size_t i = 0; i < bent.size(); ++i) mesh.setShapeWeight(i, bent[i]);
}
