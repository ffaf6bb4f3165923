// Pictures and typefaces as files of content/.
#include "engine/reflect/fill.h"
#include "engine/render/font.h"
#include "engine/render/sprite.h"
#include "engine/scene/asset_kind.h"

#include <stdexcept>

// Settings of a picture from the file beside it, such as frame.png.yaml. The packer writes them before the picture's
// bytes.
struct PictureOptions {
    // packPicture() writes this struct as raw bytes and readPictureFile() copies them back, so the
    // order, types and sizes of the fields are the packed format.
    char mark[4] = {'P', 'I', 'C', '1'};
    int32_t tiled = 0;           // repeats beyond its edges
    Vector4 borders{0, 0, 0, 0}; // left, bottom, right, top; these parts are not stretched
    Vector2 pivot{0.5f, 0.5f};
    float density = 1; // pixels for each unit of a canvas
};

static void readOptions(PictureOptions& options, const Value& value)
{
    // Without a map of options the defaults above stay in force.
    const Value::Map* given = value.as<Value::Map>();
    if (!given) return;
    for (const auto& [name, part] : *given) {
        // A bool takes the authored value first, because the packed field is an int32_t.
        bool tiled = false, fits = false;
        if (name == "tiled")
            fits = fill(&tiled, kindOf<bool>(), part), options.tiled = tiled;
        else if (name == "borders")
            fits = fill(&options.borders, kindOf<Vector4>(), part);
        else if (name == "pivot")
            fits = fill(&options.pivot, kindOf<Vector2>(), part);
        else if (name == "density")
            fits = fill(&options.density, kindOf<float>(), part) && options.density > 0;
        else
            throw std::runtime_error("a picture has no \"" + name + "\", only tiled, borders, pivot and density");
        // Reached also by a density of zero or less, which has the right type but is refused.
        if (!fits) throw std::runtime_error("the value of \"" + name + "\" does not fit");
    }
}

static std::string packPicture(const SourceFile& file)
{
    std::string error;
    // Reads the picture once while packing, so a broken file stops here with the reader's message.
    if (readPicture(file.bytes, &error).empty()) throw std::runtime_error(error);
    PictureOptions options;
    readOptions(options, file.options);
    return std::string(reinterpret_cast<const char*>(&options), sizeof options) + file.bytes;
}

static AssetKind::Finish readPictureFile(const AssetBytes& file)
{
    std::string_view bytes = file;
    PictureOptions options;
    // The default mark in options is what the bytes are compared with. Bytes without it count as a
    // bare picture with default settings.
    if (bytes.size() > sizeof options && std::memcmp(bytes.data(), options.mark, sizeof options.mark) == 0) {
        std::memcpy(&options, bytes.data(), sizeof options);
        // From here on the view holds the picture alone.
        bytes.remove_prefix(sizeof options);
    }
    const Image size = readPictureSize(bytes);
    if (size.width == 0) return {};
    // A view keeps nothing alive, so the owner is captured beside it, here and again in decode.
    return [bytes, owner = file.owner, size, options] {
        const Rectangle whole{0, 0, float(size.width), float(size.height)};
        const auto decode = [bytes, owner] { return readPicture(bytes); };
        auto texture = makeAsset<Texture>(size.width, size.height, decode, options.tiled != 0);
        return AssetKind::Assets{texture,
                                 makeAsset<Sprite>(texture, whole, options.pivot, options.borders, options.density)};
    };
}

static AssetKind::Finish readFont(std::string_view bytes)
{
    // The font's bytes are copied, since the returned function can run after the view has ended.
    return [file = std::string(bytes)] { return AssetKind::Assets{Font::fromFile(file)}; };
}

static const AssetKind s_Pictures{
    .name = "picture", .endings = {"png", "jpg", "jpeg"}, .pack = packPicture, .read = readPictureFile};
static const AssetKind s_Fonts{.name = "font", .endings = {"ttf", "ttc", "otf"}, .read = readFont};
// Must stay below the two kinds: statics of one source file are built from top to bottom.
static const AssetKind::Registration s_RegisterPictures(s_Pictures), s_RegisterFonts(s_Fonts);
