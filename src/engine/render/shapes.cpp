/*
 * Collects triangles in one vertex list and one index list and divides them into steps that the
 * device can draw at once. triangles() and add() continue the last step or begin another, and a
 * vertex stores the numbers of its texture and clip area within its step. onDevice() uploads both
 * lists after a change, and byTexture() divides the steps further. The order of the triangles is
 * kept throughout, because later ones are drawn over earlier ones.
 */
#include "engine/render/shapes.h"

#include "engine/render/gl.h"
#include "engine/render/program.h"

#include <numeric>

// Resets the material and the clip area too, so set them after this call. The device buffers stay
// and are filled anew by the next onDevice().
void Shapes::clear()
{
    m_Vertices.clear();
    m_Indices.clear();
    m_Steps.clear();
    m_Material = {};
    setNoClip();
    m_Changed = true;
}

void Shapes::setMaterial(Ref<Material> material) { m_Material = std::move(material); }

void Shapes::setClip(const Rectangle& area) { m_Clip = {area.x, area.y, area.x + area.width, area.y + area.height}; }

static const Vector4 NO_CLIP{-1e30f, -1e30f, 1e30f, 1e30f};
void Shapes::setNoClip() { m_Clip = NO_CLIP; }

// The index of a value in a short list. Adds it if there is room, else returns -1.
template<class T>
static int placeIn(std::vector<T>& list, const T& value, int room)
{
    for (size_t i = 0; i < list.size(); ++i)
        if (list[i] == value) return static_cast<int>(i);
    if (static_cast<int>(list.size()) == room) return -1;
    list.push_back(value);
    return static_cast<int>(list.size()) - 1;
}

// Continues the last step if it has the very same material object and both lists have room. In a
// new step the present clip area gets number 0, and so does the texture if there is one.
std::pair<uint8_t, uint8_t> Shapes::slots(const Ref<Texture>& texture)
{
    if (!m_Steps.empty() && m_Steps.back().material == m_Material) {
        Step& step = m_Steps.back();
        int textureSlot = texture.instance() ? placeIn(step.textures, texture, TEXTURE_SLOTS) : NO_TEXTURE;
        int clipSlot = placeIn(step.clips, m_Clip, CLIP_SLOTS);
        if (textureSlot >= 0 && clipSlot >= 0) return {textureSlot, clipSlot};
    }
    m_Steps.push_back({static_cast<uint32_t>(m_Indices.size()),
                       0,
                       static_cast<uint32_t>(m_Vertices.size()),
                       m_Material,
                       {},
                       {m_Clip}});
    if (!texture.instance()) return {NO_TEXTURE, 0};
    m_Steps.back().textures.push_back(texture);
    return {0, 0};
}

void Shapes::triangles(const Ref<Texture>& texture, std::span<const Corner> corners, std::span<const uint32_t> indices)
{
    // Must run before the vertices are added, since a new step begins at the present ends of both
    // lists.
    auto [textureSlot, clipSlot] = slots(texture);
    uint32_t first = static_cast<uint32_t>(m_Vertices.size());
    for (const Corner& corner : corners)
        m_Vertices.push_back({corner.position, corner.place, corner.color, textureSlot, clipSlot});
    // Indices arrive relative to these corners: with 8 vertices already there, 0, 1, 2 become 8,
    // 9, 10.
    for (uint32_t index : indices) m_Indices.push_back(first + index);
    m_Steps.back().count += static_cast<uint32_t>(indices.size());
    m_Changed = true;
}

// Different material objects with the same shader and equal values count as one here, so that
// copies don't split a step.
static bool looksLike(const Ref<Material>& one, const Ref<Material>& other)
{
    return one == other ||
           (one && other && one->shader() == other->shader() && one->values.all() == other->values.all());
}

// Adds `more` to the list and writes the new index of each into `places`. False, without a change, if there is no room
// for all.
template<class T>
static bool join(std::vector<T>& list, const std::vector<T>& more, int room, std::array<uint8_t, 256>& places)
{
    // Works on a copy, so that running out of room halfway leaves the list as it was.
    std::vector<T> joined = list;
    for (size_t i = 0; i < more.size(); ++i) {
        const int place = placeIn(joined, more[i], room);
        if (place < 0) return false;
        places[i] = static_cast<uint8_t>(place);
    }
    list = std::move(joined);
    return true;
}

// Shapes with a clip area can't be moved to another plane.
bool Shapes::isSmall() const
{
    constexpr size_t CORNERS = 1000;
    return m_Vertices.size() <= CORNERS && std::all_of(m_Steps.begin(), m_Steps.end(), [](const Step& step) {
               return step.clips.size() == 1 && step.clips[0] == NO_CLIP;
           });
}

// Appends the steps of the other shapes one by one and merges each into the last step here if the
// materials look alike and the textures and clip areas fit. Positions go through the matrix, but
// clip areas are taken over as they are.
void Shapes::add(const Shapes& others, const Matrix4& place)
{
    std::array<uint8_t, 256> textures, clips;
    for (size_t i = 0; i < others.m_Steps.size(); ++i) {
        const Step& step = others.m_Steps[i];
        const uint32_t first = static_cast<uint32_t>(m_Vertices.size());
        if (m_Steps.empty() || !looksLike(m_Steps.back().material, step.material) ||
            !join(m_Steps.back().textures, step.textures, TEXTURE_SLOTS, textures) ||
            !join(m_Steps.back().clips, step.clips, CLIP_SLOTS, clips)) {
            m_Steps.push_back(
                {static_cast<uint32_t>(m_Indices.size()), 0, first, step.material, step.textures, step.clips});
            // The new step has the same lists as its source, so each number maps to itself.
            std::iota(textures.begin(), textures.end(), uint8_t(0));
            clips = textures;
        }
        // This is a mark and not a place in the list, so it has to survive the renumbering.
        textures[NO_TEXTURE] = NO_TEXTURE;
        // The vertices of a step lie together and end where those of the next step begin.
        const size_t end = i + 1 < others.m_Steps.size() ? others.m_Steps[i + 1].firstVertex : others.m_Vertices.size();
        for (size_t vertex = step.firstVertex; vertex < end; ++vertex) {
            Vertex& added = m_Vertices.emplace_back(others.m_Vertices[vertex]);
            added.position = Vector3(place * Vector4(added.position, 1));
            added.texture = textures[added.texture];
            added.clip = clips[added.clip];
        }
        // For a step with firstVertex 4 whose copies begin at 10, index 6 becomes 12.
        for (uint32_t index = step.firstIndex; index < step.firstIndex + step.count; ++index)
            m_Indices.push_back(others.m_Indices[index] - step.firstVertex + first);
        m_Steps.back().count += step.count;
    }
    m_Changed = true;
}

void Shapes::quad(const Ref<Texture>& texture, const std::array<Corner, 4>& corners)
{
    static constexpr uint32_t INDICES[] = {0, 1, 2, 0, 2, 3};
    triangles(texture, corners, INDICES);
}

void Shapes::quad(const Ref<Texture>& texture, const Rectangle& area, Color32 color, const Rectangle& place)
{
    float right = area.x + area.width, top = area.y + area.height;
    float placeRight = place.x + place.width, placeTop = place.y + place.height;
    quad(texture, {{{{area.x, area.y, 0}, {place.x, place.y}, color},
                    {{area.x, top, 0}, {place.x, placeTop}, color},
                    {{right, top, 0}, {placeRight, placeTop}, color},
                    {{right, area.y, 0}, {placeRight, place.y}, color}}});
}

// Divides each step where the texture changes. Triangles without a texture join the present run,
// so a step with none, A, A, B gives two entries with counts 9 and 3. The result is kept until
// onDevice() uploads changed shapes, so after a change call that first.
const std::vector<Shapes::Step>& Shapes::byTexture()
{
    if (!m_ByTexture.empty()) return m_ByTexture;
    for (const Step& step : m_Steps) {
        uint8_t present = NO_TEXTURE;
        m_ByTexture.push_back({step.firstIndex, 0, step.firstVertex, step.material, {}, step.clips});
        for (uint32_t index = step.firstIndex; index < step.firstIndex + step.count; index += 3) {
            // One corner is enough, because triangles() gives all corners of a call the same
            // texture number.
            const uint8_t texture = m_Vertices[m_Indices[index]].texture;
            if (texture != NO_TEXTURE && texture != present) {
                if (present != NO_TEXTURE)
                    m_ByTexture.push_back({index, 0, step.firstVertex, step.material, {}, step.clips});
                m_ByTexture.back().textures = {step.textures[texture]};
                present = texture;
            }
            m_ByTexture.back().count += 3;
        }
    }
    return m_ByTexture;
}

void Shapes::onDevice()
{
    bool made = m_Layout.made();
    if (!made) m_Layout.make();
    // The layout records the index buffer and the vertex format, so it must be bound before they
    // are set. It stays bound for the drawing.
    glBindVertexArray(m_Layout.name());
    if (made && !m_Changed) return;
    m_Changed = false;
    m_ByTexture.clear();
    if (!m_VertexBuffer.made()) m_VertexBuffer.make();
    if (!m_IndexBuffer.made()) m_IndexBuffer.make();
    glBindBuffer(GL_ARRAY_BUFFER, m_VertexBuffer.name());
    glBufferData(GL_ARRAY_BUFFER, m_Vertices.size() * sizeof(Vertex), m_Vertices.data(), GL_STREAM_DRAW);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, m_IndexBuffer.name());
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, m_Indices.size() * sizeof(uint32_t), m_Indices.data(), GL_STREAM_DRAW);
    // The format refers to the vertex buffer itself, which is refilled but not replaced, so it is
    // set only once.
    if (made) return;
    for (GLuint part : {POSITION, TEXTURE_PLACE, COLOR, SLOTS}) glEnableVertexAttribArray(part);
    glVertexAttribPointer(POSITION, 3, GL_FLOAT, GL_FALSE, sizeof(Vertex), bufferOffset(offsetof(Vertex, position)));
    glVertexAttribPointer(TEXTURE_PLACE, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), bufferOffset(offsetof(Vertex, place)));
    glVertexAttribPointer(COLOR, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Vertex), bufferOffset(offsetof(Vertex, color)));
    // Reads texture and clip as a pair, so clip must directly follow texture in Vertex. They stay
    // whole numbers, while the bytes of the colour become 0 to 1.
    glVertexAttribIPointer(SLOTS, 2, GL_UNSIGNED_BYTE, sizeof(Vertex), bufferOffset(offsetof(Vertex, texture)));
}
