#pragma once
#include "engine/object/component.h"

class SceneObject;

// Names the root bone of a model directly.
class BoneNameDefine : public Component {
public:
    Ref<SceneObject> rootBoneTransform;

    DESCRIBED(BoneNameDefine, Component)
};
