#pragma once
#include "game/roster/pilots/ui_pilot_panel.h"

class RecordPicture;
class RowList;
class UILabel;
class UIScrollView;

// The skills of a pilot, with all that the player has to improve them.
class UIPilotSkillPanel : public Component, public IPilotTab {
public:
    void ShowPilot(const NetPilot& pilot, UIPilotCardPanel& card) override;
    void OnInfoBtnPress();

private:
    Ref<RowList> m_PilotSkillSlotList;
    Ref<UILabel> m_SkillPointCount, m_ItemCount;
    Ref<RecordPicture> m_ItemIcon;

    DESCRIBED(UIPilotSkillPanel, Component)
};
