#pragma once
#include "engine/event/event.h"
#include "game/team/ui_char_detail_box.h"

class PilotInfo;
class RecordPicture;
class UIFaceIcon;
class UILabel;
struct PvpTeamUnitSlot;

// A numbered place in a team of duels: who stands there and who flies. Machines of a pick grid can be dropped on it.
// The places of the player's own side open with his level, unless the layout says otherwise.
class UIColiseumUnitSlot : public Component, public ITeamSeat {
public:
    void SetupSlot(bool isRedTeam, const PvpTeamUnitSlot* unitInfo, int index, bool showRemoveBtn);
    // One of the player's own, as he is now.
    void SetupSlot(const NetUnitInfo* unitInfo, int index, bool showRemoveBtn);
    void SetupPilot(const PilotInfo* pilot);

    // For the owner; they get the place. Nobody presses the other side.
    Callback<int> m_SlotFunc, m_RemoveFunc;
    void OnPilotBtnPress();
    void OnRemoveBtnPress();

    int seatIndex() const override { return m_Index; }

private:
    void Begin(bool isRedTeam, int index, bool isLocked, bool showRemoveBtn);

    bool m_IsRedTeam = false;
    int m_Index = 0;

    // ---- authored
    Ref<UIFaceIcon> m_UnitIcon;
    Ref<RecordPicture> m_PilotIcon;
    Ref<SceneObject> m_PilotBtn, m_NoUnit;
    Ref<SceneObject> m_redTeamBg, m_blueTeamBg, m_BlueTeamRemoveBtn;
    Ref<SceneObject> m_LockObj, m_NormalObj;
    Ref<UILabel> m_LevelLockText, m_SlotIndex;
    bool m_OpensWithLevel = true;

    DESCRIBED(UIColiseumUnitSlot, Component)
};
