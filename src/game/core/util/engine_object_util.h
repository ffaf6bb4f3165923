#pragma once
#include "engine/object/scene_object.h"

// Looks over trees of scene objects for tools and logs. Finding and calling by name is done by the objects themselves:
// findChild, findBelow, send.
class EngineObjectUtil {
public:
    // The object, then each of its components, then the same for everything below it. Other things than scene objects
    // stand alone.
    static void TraverseObjectsRecur(Referable* uObj, const std::function<void(Referable&)>& actionFunc);

    // "Canvas/Shop/component:UIShopPanel", with a "/" before it for objects of a scene; the plain name of anything
    // else.
    static std::string getObjectPathName(const Referable& refObj, bool isSceneObject, bool showComponentType);

    // "Shop/Row/Icon" is Icon below Row below this object, whatever its own name is; or none.
    static SceneObject* getChildGameObjectByPath(SceneObject& gameObj, std::string_view path);

    // By its name, with or without what old data writes before the last dot; or none.
    static const Type* GetType(std::string_view typeName);
};
