#pragma once
#include "engine/data/date.h"
#include "engine/math/vector.h"
#include "engine/object/component.h"

class Sprite;
class UICharElementType;
class UICharModelRTLoader;
class UICharRareImage;
class UIFadePanel;
class UIImage;
class UILabel;
class RecordPicture;
struct NetPilotInfo;
struct NetUnitInfo;

// The home screen: the player's team in its hangar, and the ways to everything else. It follows the account; see
// HubDots for what its dots mean.
class UIIndexPanel : public Component {
public:
    static constexpr int MAIL_CHECK_INTERVAL = 300; // seconds between two questions for new mail
    // What opens at a level of the player.
    struct Unlock {
        int level = 0;
        Ref<Sprite> sprite;
        DESCRIBED(Unlock)
    };

    void UpdateDisplay();
    void UpdateTeamSlot(size_t index, const NetUnitInfo* unit, const NetPilotInfo* pilot);
    void OnLvUnlockBtnPress(int level); // tells what opens there
    int NextUnlock(int level) const;    // the next level at which something opens; 0 when all is open

    // ---- bound to the buttons, with the screen that each leads to; see ui_index_panel_buttons.cpp
    void OnShowPanelPressed(Ref<UIFadePanel> panel);
    void OnChallengeStageBtnPressed(Ref<UIFadePanel> panel) { OnShowPanelPressed(panel); }
    void OnShowFriendPanelPressed(Ref<UIFadePanel> panel);
    void OnGuildBtnPressed(Ref<UIFadePanel> panel);
    void OnGuildWarBtnPressed(Ref<UIFadePanel> panel) { OnGuildBtnPressed(panel); }
    void OnTimedEventPanelBtnPress(Ref<UIFadePanel> panel);
    void OnWorldBossBtnPress(Ref<UIFadePanel> panel) { OnShowPanelPressed(panel); }
    void OnEventBattleFrontBtnPress(Ref<UIFadePanel> panel);
    void OnServerBossBtnPress(Ref<UIFadePanel> panel) { OnEventBattleFrontBtnPress(panel); }
    void OnTimedGiftBtnPress(Ref<SceneObject> timedGiftPanel);
    void OnRedPocketBtnPress(Ref<SceneObject> eventCenterPanel);
    void OnOldHandBtnPress(Ref<SceneObject> eventCenterPanel);
    void OnPickOnlinePresentPressed();
    void OnLvUnlockBtnPressed() { OnLvUnlockBtnPress(m_LvUnlock_DisplayingLevel); }
    // Choose the machine that the upgrade screen shows.
    void OpenTarvexLevelUp_One(Ref<SceneObject> upgradePanel) { SelectForUpgrade(0, upgradePanel); }
    void OpenTarvexLevelUp_Two(Ref<SceneObject> upgradePanel) { SelectForUpgrade(1, upgradePanel); }
    void OpenTarvexLevelUp_Three(Ref<SceneObject> upgradePanel) { SelectForUpgrade(2, upgradePanel); }
    void LvUnlockEvent();
    void DebugBtnPress();
    // One of the machines moves.
    void PlayModelAnimation(size_t index);
    void OnCenterTarvexBtnPress() { PlayModelAnimation(0); }
    void OnLeftTarvexBtnPress() { PlayModelAnimation(1); }
    void OnRightTarvexBtnPress() { PlayModelAnimation(2); }

protected:
    void created() override;
    void enabled() override;
    void started() override;
    void disabled() override;

private:
    static void SelectForUpgrade(size_t seat, const Ref<SceneObject>& upgradePanel);

    // Any number of changes in a frame are shown once, at its end.
    void OnAccountChanged();
    Task UpdateAtEndOfFrame();

    // ---- the steps of UpdateDisplay, in their order
    void ShowTeam();
    void HangPlates();
    void ShowRosters();
    void CheckNewMailUpdate();
    void CheckSevenDayEvent();
    void CheckSearchRedPoint();
    void ShowNextUnlock();
    void ShowDrawEgg();
    void CheckTimedGift();
    void ShowEventBattleFront();
    void ShowEventGift();
    void ShowWorldBoss();
    void ShowServerBoss();
    void ShowRedPackets();
    void CheckOldEventOpen();

    // ---- clocks; see ui_index_panel_clocks.cpp
    void SetupSeasonTime();
    void UpdateSeasonTime();
    void SetupTime_ServerBoss();
    void AskForNextServerBoss();
    Task TimedGiftCountDown();
    Task CheckDisplayOnlinePresentHints();
    Task CheckDisplayDrawEggHints();

    // The team: the leader, then the two who come along.
    std::vector<Ref<SceneObject>> m_TeamPlatformPos;
    std::vector<Vector3> m_TeamPlatformVector; // where they were put
    std::vector<Ref<UICharModelRTLoader>> m_TeamSlotModel;
    std::vector<Ref<SceneObject>> m_TeamSlotObjs;
    std::vector<Ref<UILabel>> m_TeamName, m_TeamLevels;
    std::vector<Ref<UICharElementType>> m_TeamElementTypes;
    std::vector<Ref<RecordPicture>> m_TeamPilots;
    std::vector<Ref<SceneObject>> m_TeamTarvexRedPoints;

    Ref<SceneObject> m_TarvexNewIcon, m_TarvexUnlockIcon, m_PilotNewIcon, m_PilotUnlockIcon, m_ShipNewIcon,
        m_ShipUnlockIcon;
    Ref<SceneObject> m_LoginBonusNewIcon, m_DrawEggNewIcon, m_MailNewIcon, m_MissionNewIcon, m_ActivityNewIcon,
        m_FriendNewIcon, m_GuildNewIcon, m_EventCenterRedPoint;
    Ref<SceneObject> m_SevenDayEventBtn, m_SevenDayEventNewIcon;
    Ref<SceneObject> m_OnlinePresentNewIcon;
    Ref<UILabel> m_OnlinePresentCountDown;
    Ref<SceneObject> m_VipGiftBtn;
    Ref<SceneObject> m_LvUnlockBtn;
    Ref<UIImage> m_LvUnlockImage;
    Ref<UILabel> m_LvUnlockLevelTxt;
    std::vector<Unlock> m_LvUnlockSripteList; // the lowest level first
    int m_LvUnlock_DisplayingLevel = 0;
    Ref<SceneObject> m_TimedGiftBtn;
    Ref<UILabel> m_TimedGiftText;
    TaskHandle m_TimedGiftClock;
    Ref<SceneObject> m_SearchRedPoint, m_SearchEffect;
    Ref<SceneObject> m_EventBattleFrontBtn;
    Ref<UICharRareImage> m_EventBFIcon;
    Ref<SceneObject> m_ShopEventGiftBtn;
    Ref<SceneObject> m_WorldBossBtn, m_ServerBossBtn;
    Ref<UILabel> m_WorldBossCountDown, m_ServerBossCountDown;
    Date m_NextSeasonStartTime, m_NextSeasonEndTime;
    Ref<SceneObject> m_RedPocketEventBtn, m_RedPocketRedPoint;
    Ref<SceneObject> m_OldHandEventBtn;
    Ref<UILabel> m_OldHandEventCountDown;
    Ref<UIFadePanel> m_StagePanel;
    Ref<SceneObject> m_StageGift;           // until stage 10406 is won
    Ref<SceneObject> m_MainSceneTutorPanel; // who gives the lessons
    Date m_LastCheckMailTime, m_LastAskedForBoss;
    bool m_WillUpdate = false;

    DESCRIBED(UIIndexPanel, Component)
};
