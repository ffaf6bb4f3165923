#include "engine/scene/text_asset.h"

#include "engine/scene/asset_kind.h"

DESCRIBE(TextAsset) {}

static const AssetKind s_Texts{
    .name = "text",
    .endings = {"txt", "csv", "bytes"},
    .read = [](std::string_view bytes) -> AssetKind::Finish {
        return [bytes] { return AssetKind::Assets{makeAsset<TextAsset>(std::string(bytes))}; };
    }};
static const AssetKind::Registration s_Registration(s_Texts);
