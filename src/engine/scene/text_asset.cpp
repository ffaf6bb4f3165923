#include "engine/scene/text_asset.h"

#include "engine/scene/asset_kind.h"

DESCRIBE(TextAsset) {}

static const AssetKind s_Texts{
    .name = "text",
    .endings = {"txt", "csv", "json", "bytes"},
    .read = [](std::string_view bytes) -> AssetKind::Finish {
        return [content = std::string(bytes)] { return AssetKind::Assets{makeAsset<TextAsset>(content)}; };
    }};
static const AssetKind::Registration s_Registration(s_Texts);
