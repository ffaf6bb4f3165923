// Pictures and typefaces as files of content/.
#include "engine/render/font.h"
#include "engine/render/texture.h"
#include "engine/scene/asset_kind.h"

#include <stdexcept>

// A file beside the picture may say `tiled: true`: then it goes on beyond its edges. The packer puts that before the bytes.
static constexpr std::string_view TILED = "tiled";

static std::string packPicture(const SourceFile& file)
{
    std::string error;
    if (readPicture(file.bytes, &error).empty()) throw std::runtime_error(error);
    const Value* tiled = file.options.member("tiled");
    return (tiled && tiled->as<bool>() && *tiled->as<bool>() ? std::string(TILED) : "") + file.bytes;
}

static AssetKind::Finish readPictureFile(std::string_view bytes)
{
    bool tiled = bytes.starts_with(TILED);
    if (tiled) bytes.remove_prefix(TILED.size());
    auto image = std::make_shared<Image>(readPicture(bytes));
    if (image->empty()) return {};
    return [image, tiled] { return AssetKind::Assets{makeAsset<Texture>(std::move(*image), tiled)}; };
}

static AssetKind::Finish readFont(std::string_view bytes)
{
    return [file = std::string(bytes)] { return AssetKind::Assets{Font::fromFile(file)}; };
}

static const AssetKind s_Pictures{
    .name = "picture", .endings = {"png", "jpg", "jpeg"}, .pack = packPicture, .read = readPictureFile};
static const AssetKind s_Fonts{.name = "font", .endings = {"ttf", "ttc", "otf"}, .read = readFont};
static const AssetKind::Registration s_RegisterPictures(s_Pictures), s_RegisterFonts(s_Fonts);
