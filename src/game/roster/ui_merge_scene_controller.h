#pragma once
#include "engine/object/component.h"

class ClipPlayer;
class UICardPanel;
class UICharModelRTLoader;

// Shards become a machine: a short show in a scene of its own, "Merge", which comes over the hub and stays loaded.
//
//     co_await UIMergeSceneController::Show(id);
//     ...                                          // the machine stands there, behind popups
//     UIMergeSceneController::Close();
class UIMergeSceneController : public Component {
public:
    // Input is blocked meanwhile. A show that is interrupted removes its picture; without its scene it ends at once.
    static Task Show(int charInfoId);
    static void Close();

private:
    void StartAnimation(int charInfoId);

    Ref<ClipPlayer> m_AnimatorMerge;
    Ref<SceneObject> m_AnimatorFX;
    Ref<UICharModelRTLoader> m_ModelParent;
    Ref<UICardPanel> m_Caption; // its name, once it stands there

    DESCRIBED(UIMergeSceneController, Component)
};
