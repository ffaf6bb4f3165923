#pragma once
#include "game/battle/hud/ui_unit_hp_mp_header_base.h"

// The small header of another machine of the team, or of another player in a room, who can send short messages.
class UIUnitSubHeader : public UIUnitHpMpHeaderBase {
public:
    static constexpr double EMOTION_SECONDS = 5;

    void AssignTargetUnit(Unit* targetUnit);
    void OnreceiveEmotion(int emotionId);

    Ref<SceneObject> m_SelectedArrow; // set by the panel that holds the headers
    Ref<UIImage> m_IconBg;

protected:
    void enabled() override;

private:
    Task ShowEmotion();

    Ref<SceneObject> m_EmotionPanel;
    Ref<UILabel> m_EmotionText;
    TaskHandle m_ShowEmotionCoroutine;

    DESCRIBED(UIUnitSubHeader, UIUnitHpMpHeaderBase)
};
