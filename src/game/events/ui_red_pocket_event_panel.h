#pragma once
#include "engine/data/date.h"
#include "engine/object/scene_object.h"
#include "game/account/events/activity_records.h"
#include "game/net/commands/event_commands.h"

class RowList;
class TabBar;
class UILabel;
class UIPlayerFaceIcon;
class UIScrollView;

// A red packet that may be picked, or a line about one that the player has picked.
class UIRedPocketEventSlot : public Component {
public:
    void SetupSlot(const RedPackRecordData& packet);
    void SetupRecord(const RedPackPickedRecordData& record);
    void OnGetBtnPressed();

private:
    RedPackRecordData m_RedPackData;

    Ref<SceneObject> m_GetRedPocketObj, m_GetBtn;
    Ref<UIPlayerFaceIcon> m_PlayerIcon;
    Ref<UILabel> m_RecordText, m_GuildName, m_PlayerName;
    std::vector<Ref<SceneObject>> m_GuildList; // ranks in the guild, the highest first

    DESCRIBED(UIRedPocketEventSlot, Component)
};

// Red packets: coins that players give away. Whoever is quick picks them, so many a day.
class UIRedPocketEventPanel : public Component {
public:
    static constexpr int PICK_LEVEL = 20;

    void Pick(const RedPackRecordData& packet);
    void OnSendRedPocketBtnPress();
    void OnRefreshBtnPress();
    void OnInfoBtnPress();

protected:
    void created() override;
    void enabled() override;

private:
    enum RedPocketPanelType { Guild, Server, Record };
    using Mode = RedPackData::CmdMode;
    struct Request {
        bool isForced = false;  // also when the list has only just come
        bool needsCount = true; // of what was picked today
        bool isAsked = false;   // the player hears that it is done
    };

    void OpenTab(int tab);
    void SetupPanel(int tab);
    Task Begin();
    Task GetServerData(int tab, Request request);
    Task Send();
    Task PickTask(RedPackRecordData packet);
    Task AfterPick(bool isForGuild);
    void Fetch(Request request) { start(GetServerData(m_PanelType, request)); }
    void UpdateDisplay();
    std::vector<RedPackRecordData> Packets() const; // that the player may see on this tab

    int m_PanelType = Server;
    Date m_CanUpdateTime[3]; // from when each tab asks the server again

    Ref<UILabel> m_SendRedPocketCountText, m_EventTime, m_GetRedPocketCountText;
    Ref<TabBar> m_EventPanelTab;
    Ref<RowList> m_EventSlotList;
    Ref<UIScrollView> m_ListPos;
    Ref<UILabel> m_Nothing; // why the list is empty

    DESCRIBED(UIRedPocketEventPanel, Component)
};
