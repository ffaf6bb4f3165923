/*
 * Reads the theme's colours, text styles and frames when it is first needed, then draws frames and
 * answers with colours and sizes. A frame holds layers of coloured shapes and a text colour for
 * each of four looks. An image finds its frame by its style or by the control on its object, and a
 * label without a colour of its own or from its style takes that of the image on its parent.
 * Colours must be read first, because texts and frames look them up by name.
 */
#include "engine/ui/theme.h"

#include "engine/device/files.h"
#include "engine/device/log.h"
#include "engine/device/reset.h"
#include "engine/scene/authored.h"
#include "engine/scene/resources.h"
#include "engine/scene/suggest.h"
#include "engine/scene/text_asset.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/input_field.h"
#include "engine/ui/label.h"
#include "engine/ui/rect.h"
#include "engine/ui/slider.h"
#include "engine/ui/toggle.h"
#include "engine/ui/vector_shape.h"

#include <sstream>

// Made at the first call and dropped at a reset, so a reference must not be kept beyond one.
Theme& Theme::current()
{
    static std::unique_ptr<Theme> theme;
    static const OnReset forget([] { theme = nullptr; }); // the shapes belong to the engine that has ended
    if (!theme) theme.reset(new Theme);
    return *theme;
}

// ---- reading

static Color readColor(std::string_view code) { return toFloats(readColorCode(code).value_or(Color32())); }

// An unknown name gives the default colour without a message; while the theme is read, colorOf
// reports it.
Color Theme::color(std::string_view name) const
{
    if (name.starts_with('#')) return readColor(name);
    auto found = m_Colors.find(name);
    return found == m_Colors.end() ? Color() : found->second;
}

// The game reads the theme from its pack, tools and tests from files.
static const AssetKind s_Kind{
    .name = "theme", .endings = {"theme"}, .read = [](const AssetBytes& bytes) -> AssetKind::Finish {
        // The bytes are captured by value, since the returned function runs after this one has
        // ended.
        return [bytes] { return AssetKind::Assets{makeAsset<TextAsset>(bytes)}; };
    }};
static const AssetKind::Registration s_Registration(s_Kind);

Ref<Sprite> Theme::shape(const std::string& name)
{
    // The entry exists before anything is loaded, so a name that fails stays empty and is neither
    // tried nor logged again.
    auto [place, isNew] = m_Shapes.try_emplace(name);
    if (!isNew) return place->second;
    // A packed sprite comes before a shape file.
    if ((place->second = Resources::load<Sprite>("theme/" + name))) return place->second;
    const std::string path = "content/theme/" + name + ".shape";
    try {
        if (const std::optional<std::string> text = readFile(path)) place->second = VectorShape(*text).makeSprite();
    } catch (const std::exception& error) {
        Log::error(path + ": " + error.what());
    }
    return place->second;
}

Theme::Theme()
{
    const std::string path = "content/theme/look.theme";
    const Ref<TextAsset> packed = Resources::load<TextAsset>("theme/look");
    // The path also names the source in messages when the text comes from the pack.
    const std::optional<std::string> text = packed ? std::string(packed->text()) : readFile(path);
    if (!text) {
        Log::error("There is no theme", path);
        // The theme stays empty but usable: text sizes are 20 and no frame is found.
        return;
    }
    const auto file = AuthoredFile::read(path, *text);
    for (const Problem& problem : file->problems) Log::error(problem.full());
    auto membersOf = [&](std::string_view name) {
        const Authored* member = file->root.member(name);
        return member ? member->members : std::vector<Authored::Member>();
    };
    auto colorOf = [&](const std::string& name, const Authored& place) {
        // The same two cases as in color(). A missing colour is logged with its line, and reading
        // goes on with the default.
        const bool isThere = name.starts_with('#') ? readColorCode(name).has_value() : m_Colors.contains(name);
        if (!isThere) Log::error(path + ":" + std::to_string(place.line) + ": there is no colour " + name);
        return color(name);
    };
    // A colour may name another one, if that has been read before it.
    for (const auto& [name, color] : membersOf("colors")) m_Colors[name] = colorOf(color.word, color);
    for (const auto& [name, style] : membersOf("texts")) {
        const Authored *size = style.member("size"), *color = style.member("color");
        // A style without a colour leaves it unset, so that its labels can follow the image behind
        // them.
        m_Texts[name].size = size ? float(size->value().number(20)) : 20;
        if (color) m_Texts[name].color = colorOf(color->word, *color);
    }

    // "cutLine accent 0.5": a shape, its colour and how much of it is seen.
    auto readLayers = [&](const Authored& list) {
        std::vector<Layer> layers;
        for (const Authored& item : list.items) {
            std::istringstream words(item.word);
            std::string shape, colorName;
            float alpha = 1;
            words >> shape >> colorName >> alpha;
            // A missing alpha also fails the stream, so failure alone proves nothing; only an item
            // without a colour word is skipped.
            if (!words && colorName.empty()) continue;
            Layer layer{this->shape(shape), colorOf(colorName, item)};
            // The layer is kept without its shape, and drawing passes over it.
            if (!layer.shape) Log::error(path + ":" + std::to_string(item.line) + ": there is no shape " + shape);
            // An alpha that can't be read arrives as 0 and counts as 1, like any that isn't above
            // 0.
            layer.color.a *= alpha > 0 ? alpha : 1;
            layers.push_back(layer);
        }
        return layers;
    };
    // The order must match the values of UILook, which are used as indices into looks and text.
    static constexpr const char* LOOKS[] = {"normal", "pressed", "selected", "disabled"};
    for (const auto& [name, authored] : membersOf("frames")) {
        Frame& frame = m_Frames[name];
        // Defaults for all four looks; index 3 is the disabled one.
        frame.text.fill(color("text"));
        frame.text[3] = color("disabled");
        // A plain list serves all four looks, and the text colours keep their defaults.
        if (authored.form == Authored::Form::List) {
            frame.looks.fill(readLayers(authored));
            continue;
        }
        for (size_t i = 0; i < 4; ++i) {
            const Authored* layers = authored.member(LOOKS[i]);
            // A look that isn't given repeats the normal one, which is read first for that reason.
            frame.looks[i] = layers ? readLayers(*layers) : frame.looks[0];
        }
        // A shorter list replaces only the first looks: two colours set normal and pressed.
        if (const Authored* colors = authored.member("text"))
            for (size_t i = 0; i < 4; ++i)
                if (i < colors->items.size()) frame.text[i] = colorOf(colors->items[i].word, colors->items[i]);
    }
}

template<class Style>
static std::string wrongStyle(std::string_view style, const std::map<std::string, Style, std::less<>>& styles)
{
    // An empty result means that the style is fine, and so is an empty style.
    if (style.empty() || styles.contains(style)) return {};
    std::vector<std::string_view> known;
    for (const auto& [name, one] : styles) known.push_back(name);
    return "the theme has no style \"" + std::string(style) + "\"" + suggest(std::string(style), known);
}

std::string Theme::wrongFrame(std::string_view style) const
{
    // PLAIN is accepted without an entry in the theme.
    return style == PLAIN ? "" : wrongStyle(style, m_Frames);
}
std::string Theme::wrongText(std::string_view style) const { return wrongStyle(style, m_Texts); }

// ---- images

const Theme::Frame* Theme::frameOf(const UIImage& image) const
{
    std::string style = image.style();
    const SceneObject& object = image.object();
    if (style.empty()) {
        if (image.color() != Color()) return nullptr; // images with a colour of their own keep it
        const UIControl* control = object.get<UIControl>();
        if (!control) return nullptr;
        if (dynamic_cast<const UIButton*>(control))
            style = "button";
        else if (dynamic_cast<const UIToggle*>(control))
            style = "toggle";
        else if (dynamic_cast<const UISlider*>(control))
            style = "track";
        else if (dynamic_cast<const UIInputField*>(control))
            style = "field";
        else
            return nullptr;
    }
    // A lit image prefers the frame with "On" added, such as "toggleOn" for "toggle", and falls
    // back on the usual one.
    if (image.isLit())
        if (auto lit = m_Frames.find(style + "On"); lit != m_Frames.end()) return &lit->second;
    auto found = m_Frames.find(style);
    return found == m_Frames.end() ? nullptr : &found->second;
}

bool Theme::drawFrame(const UIImage& image, UIBrush& brush) const
{
    const Frame* frame = frameOf(image);
    // False means that no frame applies to the image.
    if (!frame) return false;
    const Rectangle area = image.filledPart(brush.area);
    // An image filled to nothing still has a frame, so this counts as drawn.
    if (area.width <= 0 || area.height <= 0) return true;
    for (const Layer& layer : frame->looks[size_t(image.look())]) {
        if (!layer.shape) continue;
        brush.nineParts(*layer.shape, area, image.color() * layer.color);
    }
    return true;
}

// For callers without an image: the whole area of the brush is used, and the layers keep their own
// colours. An unknown style draws nothing.
void Theme::drawFrame(std::string_view style, UILook look, UIBrush& brush) const
{
    const auto frame = m_Frames.find(style);
    if (frame == m_Frames.end()) return;
    for (const Layer& layer : frame->second.looks[size_t(look)])
        if (layer.shape) brush.nineParts(*layer.shape, brush.area, layer.color);
}

// ---- texts

Color Theme::textColor(std::string_view style, UILook look) const
{
    const auto frame = m_Frames.find(style);
    return frame == m_Frames.end() ? color("text") : frame->second.text[size_t(look)];
}

float Theme::textSize(std::string_view style) const
{
    // An empty style means "body"; the size is 20 if the theme lacks the style.
    auto found = m_Texts.find(style.empty() ? "body" : style);
    return found == m_Texts.end() ? 20 : found->second.size;
}

Color Theme::textColor(const UILabel& label) const
{
    if (label.color() != Color()) return label.color();
    // Unlike in textSize(), an empty style isn't replaced by "body" here, so an unstyled label can
    // go on to the image behind it.
    if (auto found = m_Texts.find(label.style()); found != m_Texts.end() && found->second.color)
        return *found->second.color;
    // A text on a button follows the button's look.
    const SceneObject* parent = label.object().parent();
    // Only the direct parent is asked.
    const UIImage* ground = parent ? parent->get<UIImage>() : nullptr;
    // The same choice as for drawing, including the lit frame, so text and ground fit together.
    const Frame* frame = ground ? frameOf(*ground) : nullptr;
    return frame ? frame->text[size_t(ground->look())] : color("text");
}
