#pragma once
#include "engine/math/vector.h"
#include "engine/object/asset.h"
#include "engine/reflect/has_form.h"
#include <span>
#include <string>
#include <string_view>

// Combines light, textures and colours. The program has a fixed set of shaders, found by name:
//
//     Solid           lit, for everything that stands in the world
//     Painted         the same, and vertices shine by themselves: from alpha 1, not at all, down to 0.5
//     Water           lit, with waves that run and the air in its mirror
//     Glass           lit, and as see-through as its colour's alpha
//     Outline         a rim round a closed figure that bones move, drawn by a second renderer with the same mesh
//     Effect          unlit and see-through: smoke, trails, marks
//     Glow            unlit and added to what lies behind: sparks, beams, flames
//     Interface       the plain look of pictures and text on canvases
//     InterfaceGrey   the same without colours: what the player does not own yet
//     InterfaceGlow   added to what lies behind
//
// Properties: "_Color" (tint), "_EmissionColor", also called "_Emission" (light of its own), "_MainTex". Outlines have
// "_Outline" (how far they reach beyond the figure, as a share of their distance) and "_OutlineColor".
class Shader : public Asset {
public:
    enum class Blending { Opaque, Blended, Added };

    struct Property {
        std::string_view name;
        Vector4 standard; // used if the material has no value
    };

    // None for an unknown name.
    static Ref<Shader> find(std::string_view name);

    const std::string& name() const { return m_Name; }
    Blending blending() const { return m_Blending; }
    bool seeThrough() const { return m_Blending != Blending::Opaque; }
    std::span<const Property> properties() const { return m_Properties; }
    // For drawing code.
    static Ref<Shader> shadowSpot();
    static Ref<Shader> groundMark();
    static Ref<Shader> shadowThrower();
    const char* source() const { return m_Source; }

    Shader(std::string name, Blending blending, const char* source, std::span<const Property> properties);

private:
    std::string m_Name;
    Blending m_Blending;
    const char* m_Source;
    std::span<const Property> m_Properties;

    DESCRIBED_ASSET(Shader, Asset)
};

// Written as its name.
HAS_FORM(Ref<Shader>)
