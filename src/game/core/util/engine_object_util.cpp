/*
 * Helpers without state that tell assets, components and scene objects apart by dynamic casts, and
 * walk the tree or resolve names and paths in it.
 */
#include "game/core/util/engine_object_util.h"

#include "engine/object/asset.h"
#include "engine/text/unicode.h"

void EngineObjectUtil::TraverseObjectsRecur(Referable* uObj, const std::function<void(Referable&)>& actionFunc)
{
    if (!uObj) return;
    actionFunc(*uObj);
    auto* object = dynamic_cast<SceneObject*>(uObj);
    if (!object) return;
    for (Component* component : object->components()) actionFunc(*component);
    for (SceneObject* child : object->children()) TraverseObjectsRecur(child, actionFunc);
}

std::string EngineObjectUtil::getObjectPathName(const Referable& refObj, bool isSceneObject, bool showComponentType)
{
    if (auto* asset = dynamic_cast<const Asset*>(&refObj)) return asset->name();
    auto* component = dynamic_cast<const Component*>(&refObj);
    // A component is named by the object that carries it. The cast is to a reference, so anything
    // that is neither asset, component nor scene object throws std::bad_cast.
    const SceneObject& object = component ? component->object() : dynamic_cast<const SceneObject&>(refObj);
    std::string path = (isSceneObject ? "/" : "") + object.path();
    if (component && showComponentType) path.append("/component:").append(component->concreteType().name());
    return path;
}

SceneObject* EngineObjectUtil::getChildGameObjectByPath(SceneObject& gameObj, std::string_view path)
{
    const std::vector<std::string> names = split(path, "/");
    SceneObject* found = &gameObj;
    // Starts at 1 because the first name stands for gameObj itself, so a path of one name answers
    // gameObj. The first name that isn't found ends the loop with null.
    for (size_t i = 1; found && i < names.size(); ++i) found = found->findChild(names[i]);
    return found;
}

const Type* EngineObjectUtil::GetType(std::string_view typeName)
{
    const Type* type = Type::find(typeName);
    // "Game.Shop" is tried again as "Shop". Without a dot, npos + 1 wraps to 0 and the whole name
    // is looked up once more.
    return type ? type : Type::find(typeName.substr(typeName.rfind('.') + 1));
}
