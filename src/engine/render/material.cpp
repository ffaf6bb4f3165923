#include "engine/render/material.h"

DESCRIBE(Material) {}

// Two names for the light that a surface gives off itself.
static std::string_view shaderName(std::string_view name)
{
    return name == "_Emission" ? "_EmissionColor" : name;
}

const Vector4* ShaderValues::find(std::string_view name) const
{
    for (const auto& [present, value] : m_values)
        if (present == name) return &value;
    return nullptr;
}

void ShaderValues::put(std::string_view name, const Vector4& value)
{
    name = shaderName(name);
    for (auto& [present, old] : m_values)
        if (present == name) {
            old = value;
            return;
        }
    m_values.emplace_back(name, value);
}

Color ShaderValues::color(std::string_view name) const
{
    const Vector4* value = find(shaderName(name));
    return value ? Color{value->x, value->y, value->z, value->w} : Color{0, 0, 0, 0};
}

float ShaderValues::number(std::string_view name) const
{
    const Vector4* value = find(shaderName(name));
    return value ? value->x : 0;
}

Material::Material(Ref<Shader> shader, const Color& color) : m_shader(std::move(shader))
{
    values.set("_Color", color);
}

Ref<Material> Material::copy() const
{
    Ref<Material> copy = makeAsset<Material>();
    copy->setName(name());
    copy->values = values;
    copy->m_shader = m_shader;
    copy->m_textures = m_textures;
    return copy;
}

const Material::TexturePlace& Material::texture(std::string_view name) const
{
    static const TexturePlace NONE;
    auto found = m_textures.find(name);
    return found == m_textures.end() ? NONE : found->second;
}

void Material::setTexture(std::string_view name, Ref<Texture> texture)
{
    m_textures[std::string(name)].texture = std::move(texture);
}

void Material::setTextureOffset(std::string_view name, const Vector2& offset)
{
    m_textures[std::string(name)].offset = offset;
}

void Material::setTextureScale(std::string_view name, const Vector2& scale)
{
    m_textures[std::string(name)].scale = scale;
}
