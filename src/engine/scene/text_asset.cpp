/*
 * Registers the endings txt, csv and bytes, whose content becomes a TextAsset without being
 * decoded or checked.
 */
#include "engine/scene/text_asset.h"

DESCRIBE(TextAsset) {}

static const AssetKind s_Texts{
    .name = "text", .endings = {"txt", "csv", "bytes"}, .read = [](const AssetBytes& bytes) -> AssetKind::Finish {
        return [bytes] { return AssetKind::Assets{makeAsset<TextAsset>(bytes)}; };
    }};
static const AssetKind::Registration s_Registration(s_Texts);
