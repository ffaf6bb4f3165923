/*
 * Builds a GL program from a shader's short source and the fixed GLSL texts around it. The kind of
 * geometry, the sun and the sight choose a set of #define lines, and these switch blocks of the
 * shared texts on or off. After linking, the constructor ties the uniform blocks and samplers to
 * fixed numbers and looks up the places of the other uniforms. Callers then call use() and pass
 * those places to set().
 */
#include "engine/render/program.h"

#include "engine/device/log.h"
#include "engine/render/gl.h"
#include "engine/render/graphics.h"
#include "engine/time/frame_times.h"

#include <glm/gtc/type_ptr.hpp>

// Must stay the first text of each shader, since GLSL allows nothing but blanks and comments
// before #version.
static const char VERSION[] = "#version 300 es\n";

// Both stages get this text. The View block must keep the order and types of ViewBlock in
// program.h, because its bytes are read by position. Light colors are squared before they are
// added, and whoever uses a sum takes its root. A normal that points up gets the whole ambient
// light and nothing from the ground; one that points down gets half the ambient light and the full
// ground light.
static const char COMMON[] = R"(
precision highp float;
precision highp int;
layout(std140) uniform View {
    mat4 toClip;
    mat4 toShadows;
    vec4 eye;
    vec4 forward;
    vec4 hazeColor;
    vec4 hazeRange;
    vec4 shadowRange;
    vec4 sight;
    vec4 sightWay;
};
uniform vec4 ambient;
uniform vec4 lightDirections[2];
uniform vec4 lightColors[2];

// Light is added up as the eye sees it, which squares bring close enough.
vec3 lightFrom(int i, vec3 normal)
{
    return lightColors[i].rgb * lightColors[i].rgb * max(dot(normal, -lightDirections[i].xyz), 0.0);
}
// From the sky above, from sunny ground below, and from the second light.
vec3 lightInShadow(vec3 normal)
{
    float up = 0.5 + 0.5 * normal.y;
    vec3 ground = lightColors[0].rgb * lightColors[0].rgb * (0.16 * max(-lightDirections[0].y, 0.0));
    return ambient.rgb * ambient.rgb * (0.5 + 0.5 * up) + ground * (1.0 - up) + lightFrom(1, normal);
}
)";

static const char VERTEX[] = R"(
layout(location = 0) in vec3 position;
layout(location = 1) in vec2 texturePlace;
layout(location = 2) in vec4 color;
uniform mat4 world;
out vec3 fromEye;
out vec2 place;
out vec4 tint;
out float far; // 0 where the haze begins, 1 where nothing else is left
#ifdef SUN
out vec4 behind; // where to look whether something stands in the sun, and how faint its shadow is there
#endif

#ifdef SKINNED
layout(location = 4) in uvec4 bones;
layout(location = 5) in vec4 weights;
layout(std140) uniform Bones { vec4 boneRows[768]; };
uniform uvec2 figures; // several that look the same are drawn at once

vec3 placedBy(uint bone, vec4 point)
{
    uint row = figures.x + uint(gl_InstanceID) * figures.y + bone * 3u;
    return vec3(dot(boneRows[row], point), dot(boneRows[row + 1u], point), dot(boneRows[row + 2u], point));
}
#endif

#ifdef OUTLINE
layout(location = 6) in vec3 outwards;
uniform vec4 _Outline;

// Out from the surface, and a little behind it: the figure itself covers all but the rim.
vec4 rim(vec3 point)
{
    const float BEHIND = 0.7;
    uint row = figures.x + uint(gl_InstanceID) * figures.y + bones.x * 3u;
    vec3 way = vec3(dot(boneRows[row].xyz, outwards), dot(boneRows[row + 1u].xyz, outwards), dot(boneRows[row + 2u].xyz, outwards));
    vec3 seen = point - eye.xyz + way * (_Outline.x * distance(point, eye.xyz) / max(length(way), 0.0001));
    vec4 behind = toClip * vec4(eye.xyz + seen * (1.0 + BEHIND / length(seen)), 1.0);
    vec4 place = toClip * vec4(eye.xyz + seen, 1.0);
    return vec4(place.xy, behind.z / behind.w * place.w, place.w);
}
#endif

#ifdef SHAPES
layout(location = 3) in uvec2 slots;
flat out uvec2 slot;
out vec2 plane;
#endif

#ifdef GROUND
layout(location = 7) in vec3 insideBox;
layout(location = 8) in vec4 markedArea;
layout(location = 9) in float spotKind;
out vec3 inside;
flat out vec4 area;
flat out float kind;
#endif

#ifdef STILL
layout(location = 6) in vec3 normal;
flat out vec3 shade;
flat out vec3 shine;
#endif

void main()
{
    vec4 point = vec4(position, 1.0);
#ifdef RIGID
    point.xyz = placedBy(bones.x, point);
#elif defined(SKINNED)
    point.xyz = placedBy(bones.x, point) * weights.x + placedBy(bones.y, point) * weights.y +
                placedBy(bones.z, point) * weights.z + placedBy(bones.w, point) * weights.w;
#endif
#ifdef SHAPES
    slot = slots;
    plane = position.xy;
#endif
#ifdef GROUND
    inside = insideBox;
    area = markedArea;
    kind = spotKind;
#endif
    point = world * point;
    fromEye = point.xyz - eye.xyz;
    place = texturePlace;
    tint = color;
    float depth = dot(fromEye, forward.xyz);
    far = (depth - hazeRange.x) * hazeRange.y;
#ifdef SUN
    behind = vec4((toShadows * point).xyz, (depth - shadowRange.x) * shadowRange.y);
#endif
#ifdef STILL
    // Stays upright on what is stretched.
    vec3 upright = normalize(normal.x * cross(world[1].xyz, world[2].xyz) + normal.y * cross(world[2].xyz, world[0].xyz) +
                             normal.z * cross(world[0].xyz, world[1].xyz));
    upright = dot(upright, fromEye) > 0.0 ? -upright : upright;
    shade = sqrt(lightInShadow(upright));
    shine = sqrt(lightInShadow(upright) + lightFrom(0, upright));
#endif
#ifdef OUTLINE
    gl_Position = rim(point.xyz);
#else
    gl_Position = toClip * point;
#endif
}
)";

// Ends inside the open body of surface(), which the shader's own source fills. Colors are already
// multiplied by alpha here, so hazed() does the same to the haze and the grain. In isLeftOut() a
// surface at 0.9 of the way to the one in sight gives 8 * 0.07 = 0.56, so at most the pixels with
// noise below 0.56 vanish; from 0.97 on nothing does. In texel() a slot without a texture, such as
// 255, falls through to white. sun() takes the mean of four lookups if SOFT is set, otherwise one.
static const char FRAGMENT[] = R"(
in vec3 fromEye;
in vec2 place;
in vec4 tint;
in float far;
out vec4 picture;
uniform vec4 _Color;
uniform vec4 _EmissionColor;
uniform vec4 _OutlineColor;

float haze() { return clamp(far, 0.0, 1.0) * hazeRange.z; }
// Another number from 0 to 1 for each pixel.
float noise() { return fract(52.98 * fract(dot(gl_FragCoord.xy, vec2(0.0671, 0.00584)))); }
// The grain, too fine to see, keeps wide soft slopes from falling into bands.
float grain() { return noise() / 255.0 - 0.002; }
vec3 hazed(vec3 color, float alpha) { return mix(color, hazeColor.rgb * alpha, haze()) + grain() * alpha; }

// Each triangle is one plane with one shade: the look of this world.
vec3 surfaceNormal()
{
    vec3 normal = normalize(cross(dFdx(fromEye), dFdy(fromEye)));
    return dot(normal, fromEye) > 0.0 ? -normal : normal;
}

#ifdef SUN
in vec4 behind;
uniform highp sampler2DShadow shadows;

// How much of it is seen. Beyond the shadows' reach nothing stands before it.
float sun()
{
#ifdef SOFT
    float seen = texture(shadows, behind.xyz + vec3(-0.0009, -0.0003, 0.0)) + texture(shadows, behind.xyz + vec3(0.0003, -0.0009, 0.0)) +
                 texture(shadows, behind.xyz + vec3(0.0009, 0.0003, 0.0)) + texture(shadows, behind.xyz + vec3(-0.0003, 0.0009, 0.0));
    return max(seen * 0.25, min(behind.w, 1.0));
#else
    return max(texture(shadows, behind.xyz), min(behind.w, 1.0));
#endif
}
#else
float sun() { return 1.0; }
#endif

#ifdef STILL
flat in vec3 shade;
flat in vec3 shine;
vec3 lit(vec3 color) { return color * mix(shade, shine, sun()); }
#else
vec3 lit(vec3 color)
{
    vec3 normal = surfaceNormal();
    vec3 light = lightInShadow(normal) + lightFrom(0, normal) * sun();
#ifdef SKINNED
    // The air behind a figure shines round its edges and lifts it off the ground.
    float edge = 1.0 + dot(normal, normalize(fromEye));
    light += hazeColor.rgb * (edge * edge * edge * max(0.3 + normal.y, 0.0));
#endif
    return color * sqrt(light);
}
#endif

#ifdef GROUND
in vec3 inside;
flat in vec4 area;
flat in float kind;
#endif

#ifdef GIVES_WAY
// Fine grains of what hides the one in sight are left out, all of them in the middle of the oval; see sight.h.
bool isLeftOut()
{
    float way = dot(fromEye, sightWay.xyz); // 1 beside him
    vec3 aside = (fromEye - sight.xyz * way) * vec3(1.0, 1.6, 1.0);
    float inside = 2.0 * (way * way - dot(aside, aside) * sight.w);
    float before = min(8.0 * (0.97 - way), 2.5 * (fromEye.y - sightWay.w));
#ifdef PLAIN
    before -= 1000.0 * place.x;
#endif
    return min(inside - way * way * noise(), before - noise()) > 0.0;
}
#endif

#ifdef SHAPES
flat in uvec2 slot;
in vec2 plane;
uniform sampler2D textures[8];
uniform vec4 clips[16];

// All corners of a triangle have the same slot, so the branches do no harm to the choice of detail.
vec4 texel()
{
#if SHAPES == 1
    if (slot.x != 255u) return texture(textures[0], place, -0.5);
#elif SHAPES > 1
    if (slot.x == 0u) return texture(textures[0], place, -0.5);
    if (slot.x == 1u) return texture(textures[1], place, -0.5);
#endif
#if SHAPES > 2
    if (slot.x == 2u) return texture(textures[2], place, -0.5);
    if (slot.x == 3u) return texture(textures[3], place, -0.5);
#endif
#if SHAPES > 4
    if (slot.x == 4u) return texture(textures[4], place, -0.5);
    if (slot.x == 5u) return texture(textures[5], place, -0.5);
    if (slot.x == 6u) return texture(textures[6], place, -0.5);
    if (slot.x == 7u) return texture(textures[7], place, -0.5);
#endif
    return vec4(1.0);
}

float shown()
{
    vec4 clip = clips[slot.y];
    vec2 inside = step(clip.xy, plane) * step(plane, clip.zw);
    return inside.x * inside.y;
}
#elif defined(PLAIN)
vec4 texel() { return vec4(1.0); }
float shown() { return 1.0; }
#else
uniform sampler2D _MainTex;
uniform vec4 mainTexturePlace;

vec4 texel() { return texture(_MainTex, place * mainTexturePlace.xy + mainTexturePlace.zw); }
float shown() { return 1.0; }
#endif

vec4 surface(vec4 color)
{
)";

// The first brace closes surface(). Its argument is multiplied by alpha beforehand: a color of (1,
// 0, 0, 0.5) goes in as (0.5, 0, 0, 0.5). Multiplying the result by shown() makes everything
// outside of the clip rectangle fully transparent.
static const char FRAGMENT_END[] = R"(
}

void main()
{
#ifdef GIVES_WAY
    if (isLeftOut()) discard;
#endif
    vec4 color = tint * _Color;
    picture = surface(texel() * vec4(color.rgb * color.a, color.a)) * shown();
}
)";

// A failure is only logged; the caller gets the name in any case and has to delete it.
static GLuint compile(GLenum kind, const Shader& shader, std::initializer_list<const char*> parts)
{
    GLuint name = glCreateShader(kind);
    // Without lengths, GL reads each part up to its terminating zero.
    glShaderSource(name, static_cast<GLsizei>(parts.size()), parts.begin(), nullptr);
    glCompileShader(name);
    GLint good = 0;
    glGetShaderiv(name, GL_COMPILE_STATUS, &good);
    if (!good) {
        char message[2000];
        glGetShaderInfoLog(name, sizeof message, nullptr, message);
        Log::error("The shader " + shader.name() + " does not compile: " + message);
    }
    return name;
}

Program::Program(const Shader& shader, Geometry geometry, bool inSun, bool givesWay)
{
    // Indexed by Geometry, so both lists must keep the same order, and a new kind needs its head
    // at the same position.
    static const char* const HEADS[] = {
        "#define PLAIN\n#define STILL\n",
        "#define PLAIN\n#define SKINNED\n",
        "#define PLAIN\n#define SKINNED\n#define RIGID\n",
        "#define STILL\n",
        "#define SKINNED\n",
        "#define SKINNED\n#define RIGID\n",
        "#define SHAPES 0\n",
        "#define SHAPES 1\n",
        "#define SHAPES 2\n",
        "#define SHAPES 4\n",
        "#define SHAPES 8\n",
        "#define PLAIN\n#define GROUND\n",
    };
    const FrameTimes::Work work("program", shader.name());
    std::string head = HEADS[int(geometry)];
    // Having a property of this name is what makes a shader an outline.
    const bool isOutline = std::ranges::any_of(
        shader.properties(), [](const Shader::Property& property) { return property.name == "_Outline"; });
    if (givesWay) head += "#define GIVES_WAY\n";
    // The rim reads bone rows, which only skinned heads declare. It also uses attribute 6, the one
    // that STILL takes for its normal; no head has both SKINNED and STILL.
    if (isOutline && head.find("SKINNED") != std::string::npos) head += "#define OUTLINE\n";
    // A slow device looks up the shadow once for each pixel instead of four times.
    const char* sun = !inSun ? "" : Graphics::current()->isSlow() ? "#define SUN\n" : "#define SUN\n#define SOFT\n";
    // Both stages get the same defines, so what the vertex shader hands out matches what the
    // fragment shader takes in.
    GLuint vertex = compile(GL_VERTEX_SHADER, shader, {VERSION, head.c_str(), sun, COMMON, VERTEX});
    GLuint fragment = compile(GL_FRAGMENT_SHADER, shader,
                              {VERSION, head.c_str(), sun, COMMON, FRAGMENT, shader.source(), FRAGMENT_END});
    m_Name = glCreateProgram();
    glAttachShader(m_Name, vertex);
    glAttachShader(m_Name, fragment);
    glLinkProgram(m_Name);
    // GL keeps attached shaders until their program is gone, so they can be given up here.
    glDeleteShader(vertex);
    glDeleteShader(fragment);

    auto bind = [&](const char* block, GLuint place) {
        GLuint index = glGetUniformBlockIndex(m_Name, block);
        if (index != GL_INVALID_INDEX) glUniformBlockBinding(m_Name, index, place);
    };
    // GLSL ES 3.00 can't state block numbers in the source, so each program is told after linking.
    // Variants without bones have no such block and are passed over.
    bind("View", VIEW_BLOCK);
    bind("Bones", BONE_BLOCK);
    // A uniform that this variant lacks gives -1, and GL ignores values set at -1. Callers may
    // therefore set it without asking.
    world = glGetUniformLocation(m_Name, "world");
    mainTexturePlace = glGetUniformLocation(m_Name, "mainTexturePlace");
    figures = glGetUniformLocation(m_Name, "figures");
    clips = glGetUniformLocation(m_Name, "clips");
    ambient = glGetUniformLocation(m_Name, "ambient");
    lightDirections = glGetUniformLocation(m_Name, "lightDirections");
    lightColors = glGetUniformLocation(m_Name, "lightColors");
    // Missing ones are added as -1, too, so that the index still matches the shader's list.
    for (const Shader::Property& property : shader.properties())
        properties.push_back(glGetUniformLocation(m_Name, std::string(property.name).c_str()));

    // glUniform calls reach only the program in use. The new program stays in use afterwards.
    use();
    const GLint slots[TEXTURE_SLOTS] = {0, 1, 2, 3, 4, 5, 6, 7};
    glUniform1iv(glGetUniformLocation(m_Name, "textures"), TEXTURE_SLOTS, slots);
    // Needs a unit of its own, 8, after the pictures in 0 to 7: GL refuses to draw if samplers of
    // different types share one. _MainTex isn't set here and keeps the default, unit 0.
    glUniform1i(glGetUniformLocation(m_Name, "shadows"), SHADOW_SLOT);
}

Program::~Program() { glDeleteProgram(m_Name); }

void Program::use() const { glUseProgram(m_Name); }
// Like the other two, this writes to whichever program is in use, so use() must come first.
void Program::set(int place, const Vector4& value) const { glUniform4fv(place, 1, glm::value_ptr(value)); }
void Program::set(int place, uint32_t one, uint32_t other) const { glUniform2ui(place, one, other); }
void Program::set(int place, const Matrix4& value) const
{
    // Not transposed, because glm stores matrices by columns just as GLSL does.
    glUniformMatrix4fv(place, 1, GL_FALSE, glm::value_ptr(value));
}
