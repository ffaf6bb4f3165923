#pragma once
#include "engine/data/date.h"
#include "engine/object/component.h"

class ExpeditionInfo;
class UICardGraphicImage;
class UICharElementType;
class UIFaceIcon;
class UIImage;
class UIInvItemSlot;
class UILabel;
struct NetExpeditionInfo;

// An expedition, shown as a letter that asks for help. While a team is out, lamps show how far it is. When it is back,
// the player collects the reward, which is smaller if the team was robbed. The team page shows the head of this letter.
class UIExpeditionMissionSlot : public Component {
public:
    enum class ExpeditionMissionPanelType { Normal, Started, Result, Clear };
    static constexpr int SECONDS_ALONE = 16; // the length of every trip without a server

    void SetupSlot(const ExpeditionInfo* info);
    void SetNormalCount(int chance); // for a team that is being put together

    void OnStartExpeditionBtnPress();
    void OnStopExpeditionBtnPress();
    void OnGetExpeditionBtnPress();
    void OnRevengeBtnPress();

    Callback<const ExpeditionInfo*> m_OpenSelectTeamUI;
    Callback<int> m_OpenRevengePanelFunc; // the expedition that was robbed

protected:
    void created() override;
    void enabled() override { start(UpdateEndTime()); }

private:
    using Face = ExpeditionMissionPanelType;

    void Redraw() { SetupSlot(m_Info); }
    void ShowCrew(const NetExpeditionInfo& trip);
    void ShowPay(const NetExpeditionInfo* trip);
    void ShowWay();
    Task UpdateEndTime();
    Task CallBack();
    Task Collect();

    const ExpeditionInfo* m_Info = nullptr;
    Face m_PanelType = Face::Normal;
    Date endTime;

    // ---- authored; the head of a letter has few of them
    Ref<UILabel> m_MissionName;
    Ref<SceneObject> m_NormalObj, m_StartedObj, m_ResultObj, m_StartBtn, m_DoneObj, m_BossObj;
    Ref<UICardGraphicImage> m_BossImage;
    Ref<UILabel> m_MissionStoryText, m_MissionTime, m_MissionBattlePointCount, m_EndTime;
    std::vector<Ref<UICharElementType>> m_CharElementType;
    std::vector<Ref<UIFaceIcon>> m_TeamIconList;
    Ref<UIFaceIcon> m_FriendIcon;
    Ref<SceneObject> m_WayObj;
    std::vector<Ref<UIImage>> m_Lamps; // on the way, the goal last
    Ref<SceneObject> m_RewardObj;
    Ref<UILabel> m_MissionExp, m_MissionCash, m_MissionItemChance;
    Ref<UIInvItemSlot> m_ItemIcon;
    Ref<SceneObject> m_DefenseResult, m_TornObj; // shown when it was robbed; the first holds the button for a revenge
    Ref<UILabel> m_DefenseExpResult, m_DefenseCashResult;

    DESCRIBED(UIExpeditionMissionSlot, Component)
};
