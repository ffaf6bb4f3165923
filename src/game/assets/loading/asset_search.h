#pragma once
#include "game/assets/loading/asset_wish.h"

class Bundle;
class SceneObject;

// The object of a file that a reference means; none when the file has no such object. For a template that lacks the
// component which the reference takes, the result is a null Ref.
using FoundAsset = std::optional<Ref<Referable>>;

FoundAsset findInBundle(const AssetWish& wish, const Bundle& bundle);
FoundAsset findInResources(const AssetWish& wish);

// What references of this class take from an object with the right name: the object itself or a component.
FoundAsset takeOf(const Type& reference, Referable& object);
// The object with this name that is nearest to the root, or the root itself; null when there is none.
SceneObject* findNamed(SceneObject& root, std::string_view name);
