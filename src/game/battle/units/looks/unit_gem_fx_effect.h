#pragma once
#include "engine/object/scene_object.h"

class Unit;

// The glow of a unit's gems, stronger with their level.
class UnitGemFXEffect : public Component {
public:
    void AttachFX(int level);

protected:
    void created() override;

private:
    std::string m_BoneName;
    std::vector<Ref<SceneObject>> m_FXArray; // from level 5, 20, 40 and 60 on
    Ref<Unit> m_UnitComponent;
    Ref<SceneObject> m_CurrentEffect;

    DESCRIBED(UnitGemFXEffect, Component)
};
