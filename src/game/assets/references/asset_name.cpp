/*
 * Derives short names from objects and from project paths. The views returned by fileNameOf point
 * into its argument and live no longer than that text.
 */
#include "game/assets/references/asset_name.h"

#include "engine/object/asset.h"
#include "engine/object/scene_object.h"
#include "engine/text/unicode.h"

const std::string& nameOfAsset(const Referable& asset)
{
    if (const auto* object = dynamic_cast<const SceneObject*>(&asset)) return object->name();
    if (const auto* component = dynamic_cast<const Component*>(&asset)) return component->object().name();
    return static_cast<const Asset&>(asset).name();
}

std::string_view fileNameOf(std::string_view assetPath)
{
    // Without a slash rfind gives npos, and npos + 1 is 0, so nothing is removed.
    assetPath.remove_prefix(assetPath.rfind('/') + 1);
    // Only the last ending goes: "a.b.png" becomes "a.b".
    return assetPath.substr(0, assetPath.rfind('.'));
}

std::string resourcesPathOf(std::string_view assetPath)
{
    if (equalIgnoringCase(assetPath.substr(0, RESOURCES_FOLDER.size()), RESOURCES_FOLDER))
        assetPath.remove_prefix(RESOURCES_FOLDER.size());
    const std::string_view folder = assetPath.substr(0, assetPath.rfind('/') + 1);
    return std::string(folder).append(fileNameOf(assetPath));
}
