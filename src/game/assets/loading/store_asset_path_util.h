#pragma once
#include "engine/object/component.h"

class IStoreAssetPath;

// Shows what must be loaded first in an element of a screen that is often used for something else before it arrives:
//
//     StoreAssetPathUtil::AsyncLoad(*m_Image, "image.texture", &unit->cardGraphicRef, [...] { show it }, {}, [...] {
//     clear });
//
// A new load under the same key replaces the old one, whatever they show in common stays loaded, and the end of the
// element gives everything back.
class StoreAssetPathUtil {
public:
    using Action = std::function<void()>;

    // Without anything to load it only unloads. `finishAction` comes after a failure, too: ask isLoadResSuccess().
    static void AsyncLoad(Component& targetComponent, const std::string& referenceKeyString,
                          IStoreAssetPath* dynloadRes, Action finishAction, Action cancelAction = {},
                          Action unloadAction = {}, Action delayedUnloadAction = {});
    static void Unload(Component& targetComponent, const std::string& referenceKeyString,
                       bool delayUnloadAction = true);
};
