#pragma once
#include "engine/object/component.h"
#include "game/battle/modes/displays.h"

class RecordPicture;
class UIFaceIcon;
class UILabel;
class UIResourceItemSlot;
struct PvpTeamUnitSlot;
struct ResourceData;

// The end of a fight in the arena: the rank, the team, and the coins for each of its members.
class UIPVPResultPanel : public Component, public IVersusEnd {
public:
    void ShowEnd(const VersusEnd& end) override;
    void SetupPanel(bool isWin, int curRank, int rankDiff);
    void SetRewardList(const std::vector<PvpTeamUnitSlot>& unitList);

    void OnBackBtnPressed();
    void OnTarvexLvUpBtnPressed();
    void OnPilotLvUpBtnPressed();

private:
    Ref<SceneObject> m_WinTitle, m_LoseTitle;
    Ref<SceneObject> m_TarvexLevelUpBtn, m_PilotLevelUpBtn; // shown after a defeat
    Ref<RecordPicture> m_PvpBattlePointIcon;
    Ref<UILabel> m_PvpBattlePointText;
    Ref<UILabel> m_RankText, m_UpRankText;
    Ref<SceneObject> m_UpRankIcon;
    Ref<UILabel> m_DownRankText; // always hidden
    Ref<SceneObject> m_DownRankIcon;
    Ref<UIFaceIcon> m_FaceIconPrefab;
    Ref<SceneObject> m_ListPos;
    std::vector<Ref<UIFaceIcon>> m_FaceIconList;

    DESCRIBED(UIPVPResultPanel, Component)
};

// The end of an attack on another player's expedition, or of a revenge for one.
class UIExpeditionResultPanel : public Component, public IVersusEnd {
public:
    void ShowEnd(const VersusEnd& end) override;
    void SetupPanel(bool isWin, int curRank, int rankDiff, bool isRevenge);
    void SetupItemList_Revenge(const std::vector<ResourceData>& dataList);    // rewards of the fight
    void SetupItemList_Expedition(const std::vector<ResourceData>& dataList); // what the saved expedition had earned

    void OnBackBtnPressed();
    void OnBackToMainBtnPressed();
    void OnTarvexLvUpBtnPressed();
    void OnPilotLvUpBtnPressed();

private:
    using Cells = std::vector<Ref<UIResourceItemSlot>>;
    void fill(Cells& cells, SceneObject& grid, const std::vector<ResourceData>& dataList);

    Ref<SceneObject> m_WinPanel, m_LosePanel;
    Ref<SceneObject> m_AttackWinTitle, m_RevengeWinTitle, m_AttackLoseTitle, m_RevengeLoseTitle;
    Ref<SceneObject> m_RevengeItemObj, m_AttackItemTitle, m_RevengeItemTitle;
    Ref<SceneObject> m_ExpeditionItemObj;
    Ref<SceneObject> m_ItemGrid_Revenge, m_ItemGrid_Expedition;
    Ref<UIResourceItemSlot> m_ItemPrefab;
    Cells m_ItemList_Revenge, m_ItemList_Expedition;
    Ref<UILabel> m_RankText, m_UpRankText, m_DownRankText;
    Ref<SceneObject> m_UpRankIcon, m_DownRankIcon;

    DESCRIBED(UIExpeditionResultPanel, Component)
};
