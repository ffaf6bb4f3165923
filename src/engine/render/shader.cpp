#include "engine/render/shader.h"

struct ShaderForm {
    static bool read(Ref<Shader>& shader, const Value& value)
    {
        const std::string* name = value.as<std::string>();
        shader = name ? Shader::find(*name) : nullptr;
        return shader || (name && *name == "none");
    }
    static Value write(const Ref<Shader>& shader) { return {shader ? shader->name() : "none"}; }
};
const Kind KindOf<Ref<Shader>>::kind = SpecialKind<Ref<Shader>, ShaderForm>::make();

DESCRIBE(Shader) {}

// Each source is the body of `vec4 surface(vec4 color)`. `color` is the texture times the tint, multiplied by alpha,
// and so is the result. program.cpp offers `lit`, `hazed` and the properties.
static const char SOLID[] = R"(
    vec3 light = lit(color.rgb) + _EmissionColor.rgb;
    return vec4(hazed(light, 1.0), 1.0);
)";

// Parts that shine stay visible in the haze. Emission is brighter at the rim, so that a flashing figure keeps its form.
static const char PAINTED[] = R"(
    vec3 paint = color.rgb / max(color.a, 0.001);
    float shade = tint.a * 2.0 - 1.0;
    float rim = 1.0 - abs(dot(surfaceNormal(), normalize(fromEye)));
    vec3 light = mix(paint, lit(paint), shade) + _EmissionColor.rgb * (0.22 + 0.9 * rim * rim);
    return vec4(mix(light, hazed(light, 1.0), mix(0.6, 1.0, shade)), 1.0);
)";

static const char GLASS[] = R"(
    vec3 light = lit(color.rgb / max(color.a, 0.001)) + _EmissionColor.rgb;
    return vec4(hazed(light * color.a, color.a), color.a);
)";

// The flatter one looks at the water, the more it reflects the colour of the haze. MOVING tells which speeds are
// possible.
static const char WATER[] = R"(
    vec2 at = (fromEye + eye.xyz).xz;
    float time = hazeRange.w;
    float wave = sin(at.x * 0.7 + 1.6 * sin(at.y * 0.9 + time * 0.5) + time * 0.4) + sin(at.y * 1.5 - at.x * 0.4 + time * 0.7);
    float low = 1.0 + normalize(fromEye).y;
    vec3 light = mix(lit(color.rgb), hazeColor.rgb, 0.75 * low * low * low) + lit(vec3(0.16)) * smoothstep(1.5, 1.75, wave);
    return vec4(hazed(light, 1.0), 1.0);
)";

static const char EFFECT[] = R"(
    return vec4(hazed(color.rgb, color.a), color.a);
)";

static const char GLOW[] = R"(
    return vec4(color.rgb * (1.0 - haze()), 0.0);
)";

static const char OUTLINE[] = R"(
    return vec4(_OutlineColor.rgb, 1.0);
)";

static const char INTERFACE[] = R"(
    return color;
)";

static const char INTERFACE_GREY[] = R"(
    return vec4(vec3(dot(color.rgb, vec3(0.3, 0.59, 0.11))) * 0.8, color.a);
)";

static const char INTERFACE_GLOW[] = R"(
    return vec4(color.rgb, 0.0);
)";

// `inside` goes from -1 to 1 in the box into which the shadow falls.
static const char SHADOW_SPOT[] = R"(
    float dark = smoothstep(1.0, 0.3, length(inside.xy)) * smoothstep(1.0, -0.2, inside.z) * (1.0 - haze());
    return vec4(0.0, 0.0, 0.0, dark * color.a);
)";

// `area` is half its width and length, its opening to each side and how much of it is filled; see ground_mark.h. Its
// rim is a light line beside a dark one. Cracks are seven and bend to and fro; a ring is sharp outside.
static const char GROUND_MARK[] = R"(
    const float CRACKS = 2.0, RING = 3.0; // kinds in ground_paint.h
    if (kind == RING) {
        float away = length(inside.xy);
        return color * smoothstep(0.97, 0.93, away) * pow(smoothstep(0.62, 0.95, away), 3.0) * (1.0 - 0.7 * haze());
    }
    if (kind == CRACKS) {
        float away = length(inside.xy), open = smoothstep(0.13, 0.1, away);
        for (float arm = 0.0; arm < 7.0; ++arm) {
            float bend = 0.22 * (abs(mod(away * 4.0 + arm * 0.37, 2.0) - 1.0) - 0.5);
            bend += 0.14 * (abs(mod(away * 11.0 + arm * 0.73, 2.0) - 1.0) - 0.5);
            float turn = atan(inside.y, inside.x) - arm * 0.8976 - 0.3 * mod(arm, 3.0) - bend;
            float aside = abs(mod(turn + 3.14159, 6.28318) - 3.14159) * away;
            float width = 0.085 * (1.0 - away / (mod(arm, 2.0) > 0.5 ? 0.72 : 0.95));
            if (width > 0.0) open = max(open, smoothstep(width, width * 0.75, aside) * min(width * 40.0, 1.0));
        }
        return color * open * (1.0 - 0.7 * haze());
    }
    vec2 at = inside.xy * area.xy;
    float edge = min(area.x - abs(at.x), area.y - abs(at.y)), way = 0.5 + 0.5 * inside.y;
    if (area.z > 0.0) {
        edge = area.y - length(at);
        way = length(at) / area.y;
    }
    if (area.z > 0.0 && area.z < 3.1) edge = min(edge, at.y * sin(area.z) - abs(at.x) * cos(area.z));
    float light = smoothstep(0.06, 0.09, edge) * smoothstep(0.2, 0.15, edge);
    float fill = 0.25 + 0.3 * step(way, area.w);
    vec3 paint = mix(color.rgb / max(color.a, 0.001), vec3(1.0), 0.6 * light) * step(0.08, edge);
    float seen = smoothstep(0.0, 0.03, edge) * (1.0 - 0.7 * haze());
    seen *= mix(fill, 0.95, max(light, 1.0 - step(0.08, edge))) * color.a;
    return vec4(paint * seen, seen);
)";

static const Shader::Property PROPERTIES[] = {
    {"_Color", {1, 1, 1, 1}},
    {"_EmissionColor", {0, 0, 0, 0}},
};

static const Shader::Property OUTLINE_PROPERTIES[] = {
    {"_Outline", {0.002f, 0, 0, 0}},
    {"_OutlineColor", {1, 1, 1, 1}},
};

Shader::Shader(std::string name, Blending blending, const char* source, std::span<const Property> properties)
    : m_Name(std::move(name)), m_Blending(blending), m_Source(source), m_Properties(properties)
{
}

Ref<Shader> Shader::find(std::string_view name)
{
    using enum Blending;
    std::span<const Property> tint(PROPERTIES, 1);
    static const Ref<Shader> SHADERS[] = {
        makeAsset<Shader>("Solid", Opaque, SOLID, PROPERTIES),
        makeAsset<Shader>("Painted", Opaque, PAINTED, PROPERTIES),
        makeAsset<Shader>("Water", Opaque, WATER, PROPERTIES),
        makeAsset<Shader>("Glass", Blended, GLASS, PROPERTIES),
        makeAsset<Shader>("Outline", Opaque, OUTLINE, OUTLINE_PROPERTIES),
        makeAsset<Shader>("Effect", Blended, EFFECT, tint),
        makeAsset<Shader>("Glow", Added, GLOW, tint),
        makeAsset<Shader>("Interface", Blended, INTERFACE, tint),
        makeAsset<Shader>("InterfaceGrey", Blended, INTERFACE_GREY, tint),
        makeAsset<Shader>("InterfaceGlow", Added, INTERFACE_GLOW, tint),
    };
    for (const Ref<Shader>& shader : SHADERS)
        if (shader->name() == name) return shader;
    return {};
}

Ref<Shader> Shader::shadowThrower()
{
    return makeAsset<Shader>("ShadowThrower", Blending::Opaque, "return vec4(1.0);", std::span<const Property>());
}

Ref<Shader> Shader::shadowSpot()
{
    return makeAsset<Shader>("ShadowSpot", Blending::Blended, SHADOW_SPOT, std::span(PROPERTIES, 1));
}

Ref<Shader> Shader::groundMark()
{
    return makeAsset<Shader>("GroundMark", Blending::Blended, GROUND_MARK, std::span(PROPERTIES, 1));
}
