#pragma once
#include "engine/object/component.h"
#include "game/battle/modes/displays.h"

class RecordPicture;
class UIFaceIcon;
class UILabel;
struct PvpTeamUnitSlot;

// The end of a fight in the coliseum: the rank, the team, and the coins for each of its members.
class UIPVPResultPanel : public Component, public IVersusEnd {
public:
    static constexpr int COINS_EACH = 5;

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
