#pragma once
#include "engine/object/component.h"

class SceneObject;

// Tells the root bone of a model, where it is not found by its name.
class BoneNameDefine : public Component {
public:
    Ref<SceneObject> rootBoneTransform;

    DESCRIBED(BoneNameDefine, Component)
};
