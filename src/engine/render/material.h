#pragma once
#include "engine/math/color.h"
#include "engine/render/shader.h"
#include "engine/render/texture.h"
#include <map>
#include <string>
#include <vector>

// Values of a shader by name. Unknown names are ignored.
class ShaderValues {
public:
    void set(std::string_view name, const Color& color) { put(name, {color.r, color.g, color.b, color.a}); }
    void set(std::string_view name, float number) { put(name, {number, 0, 0, 0}); }
    // 0 if the name was never set.
    Color color(std::string_view name) const;
    float number(std::string_view name) const;
    void clear() { m_Values.clear(); }
    bool empty() const { return m_Values.empty(); }

    const Vector4* find(std::string_view name) const;
    const std::vector<std::pair<std::string, Vector4>>& all() const { return m_Values; }

private:
    void put(std::string_view name, const Vector4& value);

    std::vector<std::pair<std::string, Vector4>> m_Values; // so few that a search is faster than a map
};

// Authored as {_Color: '#ffb454', _Strength: 0.5}.
HAS_FORM(ShaderValues)

// A shader with its colours and textures. Renderers share materials; use overrides for a temporary look.
class Material : public Asset {
public:
    static constexpr char MAIN_TEXTURE[] = "_MainTex";

    struct TexturePlace {
        Ref<Texture> texture;
        Vector2 offset{0, 0};
        Vector2 scale{1, 1};
    };

    Material() = default;
    explicit Material(Ref<Shader> shader, const Color& color = {});

    // The default for pictures and texts of the interface.
    static const Ref<Material>& standardInterface();
    Ref<Material> copy() const;

    // Without a shader nothing is drawn.
    const Ref<Shader>& shader() const { return m_Shader; }
    void setShader(Ref<Shader> shader) { m_Shader = std::move(shader); }

    Ref<Texture> mainTexture() const { return texture(MAIN_TEXTURE).texture; }
    void setMainTexture(Ref<Texture> texture) { m_Main.texture = std::move(texture); }
    const TexturePlace& texture(std::string_view name) const;
    void setTexture(std::string_view name, Ref<Texture> texture);
    void setTextureOffset(std::string_view name, const Vector2& offset);
    void setTextureScale(std::string_view name, const Vector2& scale);

    ShaderValues values;

private:
    TexturePlace& place(std::string_view name);

    Ref<Shader> m_Shader;
    TexturePlace m_Main;
    std::map<std::string, TexturePlace, std::less<>> m_Textures; // textures besides the main one

    DESCRIBED_ASSET(Material, Asset)
};
