#pragma once
#include "engine/object/scene_object.h"

// Walks over trees of scene objects, for tools and logs. To find or call something by name, use the object itself:
// findChild, findBelow, send.
class EngineObjectUtil {
public:
    // Calls it for the object, for each of its components, then for everything below. What is no scene object is
    // visited alone.
    static void TraverseObjectsRecur(Referable* uObj, const std::function<void(Referable&)>& actionFunc);

    // "Canvas/Shop/component:UIShopPanel", with a "/" before it for objects of a scene; the plain name of anything
    // else.
    static std::string getObjectPathName(const Referable& refObj, bool isSceneObject, bool showComponentType);

    // "Shop/Row/Icon" is Icon below Row below this object, whatever its own name is; or none.
    static SceneObject* getChildGameObjectByPath(SceneObject& gameObj, std::string_view path);

    // By its name, or none. Old data writes a namespace before it, which is ignored.
    static const Type* GetType(std::string_view typeName);
};
