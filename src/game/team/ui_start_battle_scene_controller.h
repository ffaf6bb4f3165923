#pragma once
#include "engine/object/component.h"

class ClipPlayer;
class UICharModelRTLoader;

// A machine leaves its hangar for a raid. The scene "deployedmap" comes over the hub, with this on its only root, which
// is off until it is needed:
//
//     Scenes::current().roots("deployedmap").front()->setOn(true);
//     controller->StartAnimation(leader);
class UIStartBattleSceneController : public Component {
public:
    void StartAnimation(int charInfoId); // from the beginning, whatever runs
    void TestAnimation() { StartAnimation(1); }

private:
    Ref<ClipPlayer> m_AnimatorDeployed;
    Ref<SceneObject> m_AnimatorFX;
    Ref<UICharModelRTLoader> m_ModelParent;

    DESCRIBED(UIStartBattleSceneController, Component)
};
