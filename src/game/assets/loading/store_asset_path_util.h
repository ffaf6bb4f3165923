#pragma once
#include "engine/object/component.h"

class IStoreAssetPath;

// Loads an asset for an element of a screen, such as a row of a list, which may have to show something else before the
// asset has arrived:
//
//     StoreAssetPathUtil::AsyncLoad(*m_Image, "image.texture", &unit->cardGraphicRef, show, {}, clear);
//
// A new load with the same key replaces the old one; assets that both need stay loaded. Everything is freed when the
// element is destroyed.
class StoreAssetPathUtil {
public:
    using Action = std::function<void()>;

    // With null it only unloads. `finishAction` is also called after a failure, so ask isLoadResSuccess().
    static void AsyncLoad(Component& targetComponent, const std::string& referenceKeyString,
                          IStoreAssetPath* dynloadRes, Action finishAction, Action cancelAction = {},
                          Action unloadAction = {}, Action delayedUnloadAction = {});
    static void Unload(Component& targetComponent, const std::string& referenceKeyString,
                       bool delayUnloadAction = true);
};
