#pragma once
#include "engine/object/component.h"

class RowList;
class UIFaceIcon;
class UILabel;
struct PvpBattleHistory;

// One of the player's last fights: against whom, how it went, and how his rank has changed.
class UIColiseumHistorySlot : public Component {
public:
    void SetSlot(const PvpBattleHistory& entry, bool isPvp);

private:
    Ref<UIFaceIcon> m_FaceIcon;
    Ref<SceneObject> m_Icon_Def_W, m_Icon_Def_L, m_Icon_Atk_W, m_Icon_Atk_L;
    Ref<SceneObject> m_Icon_ExpeditionAtk_W, m_Icon_ExpeditionAtk_L;
    Ref<UILabel> m_PlayerName, m_Time, m_RankText;
    Ref<SceneObject> m_RankTitleText, m_RankObj, m_RankNoneIcon, m_UpIcon, m_DownIcon;

    DESCRIBED(UIColiseumHistorySlot, Component)
};

// The last fights of the arena, or the last raids.
class UIColiseumHistoryPanel : public Component {
public:
    void SetupPanel(const std::vector<PvpBattleHistory>& list, bool isPvp);

private:
    Ref<SceneObject> m_PvpTitle, m_ExpeditionTitle, m_NoBattles;
    Ref<RowList> m_HistorySlotList;

    DESCRIBED(UIColiseumHistoryPanel, Component)
};
