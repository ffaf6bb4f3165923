#pragma once
#include "game/assets/loading/asset_wish.h"

class Bundle;
class SceneObject;

// What a reference means among the objects of a file. None when it is not there. A template without the component that
// the reference takes counts as found, and nothing comes of it.
using FoundAsset = std::optional<Ref<Referable>>;

FoundAsset findInBundle(const AssetWish& wish, const Bundle& bundle);
FoundAsset findInResources(const AssetWish& wish);

// What references of this class take of an object that bears the right name.
FoundAsset takeOf(const Type& reference, Referable& object);
// The one nearest to the root, itself included; or none.
SceneObject* findNamed(SceneObject& root, std::string_view name);
