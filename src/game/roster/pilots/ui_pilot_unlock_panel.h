#pragma once
#include "engine/event/event.h"
#include "engine/object/scene_object.h"

class DropSourceList;
class PilotInfo;
class SoundSource;
class UIPilotCardPanel;
class UIPilotCombinePanel;
class UIShardBar;

// The way to a pilot whom the player does not have: where his shards can be found, or, once there are enough, the button that
// calls him.
class UIPilotUnlockPanel : public Component {
public:
    void SetSelectedCharInfo(PilotInfo& pilot, UIPilotCardPanel& card);
    void UnlockCharacter();

private:
    Task Unlock();
    void FinishUnlock(int pilotId);

    Ref<PilotInfo> m_SelectPilotInfo;
    Ref<UIPilotCardPanel> m_CardSlot;

    Ref<UIShardBar> m_ShardBar;
    Ref<SceneObject> m_ShardUnlockGroup;
    Ref<DropSourceList> m_StageDropGroup;
    Ref<UIPilotCombinePanel> m_PilotCombinePanel;
    Ref<SoundSource> m_CombineSound;
    Event<> m_OnUnlockSuccess;

    DESCRIBED(UIPilotUnlockPanel, Component)
};
