#pragma once
#include "engine/math/color.h"
#include "engine/render/sprite.h"

#include <array>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

class UIBrush;
class UIImage;
class UILabel;
enum class UILook;

// The look of the whole game, written once in content/theme. Whatever has no styling of its own takes it from here:
// buttons, toggles, bars and fields by what they are, panels and texts by the style that they name.
class Theme {
public:
    static Theme& current();

    // "accent" or "#ffb454"; white for a name that it does not have.
    Color color(std::string_view name) const;

    // ---- for images and texts
    // False when the image is to show its plain colour.
    bool drawFrame(const UIImage& image, UIBrush& brush) const;
    float textSize(std::string_view style) const;
    Color textColor(const UILabel& label) const;

    // ---- for code that draws without them
    void drawFrame(std::string_view style, UILook look, UIBrush& brush) const;
    Color textColor(std::string_view style, UILook look) const; // on such a frame

    // For the packer: what is wrong with the name of a style, or an empty text.
    std::string wrongFrame(std::string_view style) const;
    std::string wrongText(std::string_view style) const;
    // The style of an image that shows nothing but its colour.
    static constexpr std::string_view PLAIN = "plain";

private:
    // One above the other, each a shape in a colour.
    struct Layer {
        Ref<Sprite> shape;
        Color color;
    };
    struct Frame {
        std::array<std::vector<Layer>, 4> looks; // of a control: normal, pressed, selected, disabled
        std::array<Color, 4> text;
    };
    struct TextStyle {
        float size = 20;
        std::optional<Color> color;
    };
    Theme();
    Ref<Sprite> shape(const std::string& name);
    const Frame* frameOf(const UIImage& image) const;

    std::map<std::string, Color, std::less<>> m_Colors;
    std::map<std::string, Ref<Sprite>, std::less<>> m_Shapes;
    std::map<std::string, Frame, std::less<>> m_Frames;
    std::map<std::string, TextStyle, std::less<>> m_Texts;
};
