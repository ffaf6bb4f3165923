/*
 * Keeps a shader together with its named values and textures, and defines how these are read and
 * written as data. A value is stored as four floats, whether it was set as a colour or as a
 * number. The main texture has a place of its own and the others are in a map; texture() looks
 * there without adding anything, while the setters go through place(), which adds what is absent.
 */
#include "engine/render/material.h"

DESCRIBE(Material)
{
    FIELD_NAMED(shader, m_Shader);
    // Reached by their offsets inside m_Main, so they appear as fields of the material itself.
    describer.field("texture", kindOf<Ref<Texture>>(), offsetof(Material, m_Main.texture), Field::OPTIONAL);
    describer.field("textureOffset", kindOf<Vector2>(), offsetof(Material, m_Main.offset), 0);
    describer.field("textureScale", kindOf<Vector2>(), offsetof(Material, m_Main.scale), 0);
    FIELDS(values);
}

struct ShaderValuesForm {
    static bool read(ShaderValues& values, const Value& value)
    {
        // Anything but a map is refused before the old values are cleared. A wrong part inside the
        // map also gives false, but by then the values before it are set.
        const Value::Map* map = value.as<Value::Map>();
        if (!map) return false;
        values.clear();
        for (const auto& [name, part] : *map) {
            Color color;
            if (part.isNumber())
                values.set(name, float(part.number()));
            else if (kindOf<Color>().special->read(&color, part))
                values.set(name, color);
            else
                return false;
        }
        return true;
    }
    // Hands a Vector4 to the form of Color, so both must consist of the same four floats in the
    // same order.
    static Value write(const ShaderValues& values)
    {
        Value::Map map;
        for (const auto& [name, value] : values.all()) map.emplace_back(name, kindOf<Color>().special->write(&value));
        return {std::move(map)};
    }
};
const Kind KindOf<ShaderValues>::kind = SpecialKind<ShaderValues, ShaderValuesForm>::make();

// Both names mean emission.
static std::string_view shaderName(std::string_view name) { return name == "_Emission" ? "_EmissionColor" : name; }

// Compares the name as it stands, so callers translate it first. The pointer holds until a value
// is added or the values are cleared.
const Vector4* ShaderValues::find(std::string_view name) const
{
    for (const auto& [present, value] : m_Values)
        if (present == name) return &value;
    return nullptr;
}

void ShaderValues::put(std::string_view name, const Vector4& value)
{
    // Translated before the search, so both names share one entry.
    name = shaderName(name);
    for (auto& [present, old] : m_Values)
        if (present == name) {
            old = value;
            return;
        }
    m_Values.emplace_back(name, value);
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

Material::Material(Ref<Shader> shader, const Color& color) : m_Shader(std::move(shader))
{
    values.set("_Color", color);
}

const Ref<Material>& Material::standardInterface()
{
    // Made at the first call and then shared, so a change to it reaches all who use it.
    static const Ref<Material> material = makeAsset<Material>(Shader::find("Interface"));
    return material;
}

// Members are copied one by one, so a new one must be added here too. The shader and the textures
// themselves are shared with the copy.
Ref<Material> Material::copy() const
{
    Ref<Material> copy = makeAsset<Material>();
    copy->setName(name());
    copy->values = values;
    copy->m_Shader = m_Shader;
    copy->m_Main = m_Main;
    copy->m_Textures = m_Textures;
    return copy;
}

const Material::TexturePlace& Material::texture(std::string_view name) const
{
    // The answer for names that were never set: no texture, offset 0, scale 1.
    static const TexturePlace NONE;
    if (name == MAIN_TEXTURE) return m_Main;
    auto found = m_Textures.find(name);
    return found == m_Textures.end() ? NONE : found->second;
}

// An absent name gets a default place, so an offset may be set before its texture.
Material::TexturePlace& Material::place(std::string_view name)
{
    return name == MAIN_TEXTURE ? m_Main : m_Textures[std::string(name)];
}

void Material::setTexture(std::string_view name, Ref<Texture> texture) { place(name).texture = std::move(texture); }
void Material::setTextureOffset(std::string_view name, const Vector2& offset) { place(name).offset = offset; }
void Material::setTextureScale(std::string_view name, const Vector2& scale) { place(name).scale = scale; }
