/*
 * Shows a page of red packets in three lists: those of the player's guild, those open to all, and
 * those the player has picked. Questions go to the server one by one, and each redraw reads the
 * lists and the day's count from state(), not from the command that asked. A tab press stores the
 * tab, redraws from what is held already and then asks for a newer list. A row keeps its own
 * packet and hands it up to the panel, which sends the pick and, once the prize popup is
 * confirmed, asks again for the lists that a pick changes.
 */
#include "engine/data/date.h"
#include "engine/data/stable_sort.h"
#include "engine/object/scene_object.h"
#include "engine/text/format.h"
#include "engine/ui/scroll_view.h"
#include "game/account/events/activity_records.h"
#include "game/account/follow.h"
#include "game/account/guild/guild_records.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/account/server_clock.h"
#include "game/core/config/game_config.h"
#include "game/events/center_entry.h"
#include "game/events/ui_event_center_panel.h"
#include "game/net/commands/event_commands.h"
#include "game/net/guild_manager.h"
#include "game/net/refusal_code.h"
#include "game/net/sending.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/scroll_rect_extensions.h"
#include "game/ui/widgets/tab_bar.h"
#include "game/ui/widgets/ui_player_face_icon.h"
#include "texts/PopupText.h"
#include "texts/UILabelText.h"
#include "texts/UIText.h"

// A red packet that may be picked, or a line about one that the player has picked.
class UIRedPocketEventSlot : public Component {
public:
    void SetupSlot(const RedPackRecordData& packet);
    void SetupRecord(const RedPackPickedRecordData& record);
    void OnGetBtnPressed();

private:
    // A copy of the packet on show, kept so that a press can hand it to Pick() without knowing the
    // row's place in the list. SetupRecord() leaves it as it was.
    RedPackRecordData m_RedPackData;

    Ref<SceneObject> m_GetRedPocketObj, m_GetBtn, m_LockedBtn;
    Ref<UIPlayerFaceIcon> m_PlayerIcon;
    Ref<UILabel> m_RecordText, m_GuildName, m_PlayerName;
    std::vector<Ref<SceneObject>> m_GuildList; // ranks in the guild, the highest first

    DESCRIBED(UIRedPocketEventSlot, Component)
};

// Red packets: coins that players give away. The first to come pick them, a limited number a day.
class UIRedPocketEventPanel : public Component {
public:
    void Pick(const RedPackRecordData& packet);
    void OnSendRedPocketBtnPress();
    void OnRefreshBtnPress();
    void OnInfoBtnPress();

protected:
    void created() override;
    void enabled() override;

private:
    // The values double as tab numbers and as places in m_CanUpdateTime, so their order must match
    // the names given to the tab bar in created(): 0 guild, 1 everyone, 2 own records.
    enum RedPocketPanelType { Guild, Server, Record };
    using Mode = RedPackData::CmdMode;
    struct Request {
        bool isForced = false;  // also within five seconds of the last answer
        bool needsCount = true; // also asks how many were picked today
        bool isAsked = false;   // tells the player when the list is fresh
    };

    void OpenTab(int tab);
    void SetupPanel(int tab);
    Task Begin();
    // The tab is passed in rather than read from m_PanelType, as Begin() asks for the records
    // while another tab is open.
    Task GetServerData(int tab, Request request);
    Task Send();
    Task PickTask(RedPackRecordData packet);
    Task AfterPick(bool isForGuild);
    void Fetch(Request request) { start(GetServerData(m_PanelType, request)); }
    void UpdateDisplay();
    std::vector<RedPackRecordData> Packets() const; // that the player may see on this tab

    int m_PanelType = Server;
    Date m_CanUpdateTime[3]; // when each tab may ask the server again

    Ref<UILabel> m_SendRedPocketCountText, m_EventTime, m_GetRedPocketCountText;
    Ref<TabBar> m_EventPanelTab;
    Ref<RowList> m_EventSlotList;
    Ref<UIScrollView> m_ListPos;
    Ref<UILabel> m_Nothing; // why the list is empty

    DESCRIBED(UIRedPocketEventPanel, Component)
};

DESCRIBE(UIRedPocketEventSlot)
{
    FIELDS(m_GetRedPocketObj, m_GetBtn, m_LockedBtn, m_PlayerIcon, m_RecordText, m_GuildName, m_PlayerName,
           m_GuildList);
    OPERATIONS(OnGetBtnPressed);
}
DESCRIBE(UIRedPocketEventPanel)
{
    FIELDS(m_SendRedPocketCountText, m_EventTime, m_GetRedPocketCountText, m_EventPanelTab, m_EventSlotList, m_ListPos,
           m_Nothing);
    OPERATIONS(OnSendRedPocketBtnPress, OnRefreshBtnPress, OnInfoBtnPress);
}

static bool mayPick() { return player().Level >= GameConfig::GET_RED_POCKET_LEVEL_LIMIT; }

// ---- a row

void UIRedPocketEventSlot::SetupSlot(const RedPackRecordData& packet)
{
    m_RedPackData = packet;
    show(m_RecordText, false);
    // One list is filled with packets on two tabs and with records on the third, so both setups
    // switch both parts of the row, each the opposite way.
    m_GetRedPocketObj->setOn(true);
    m_PlayerIcon->SetupBtn(packet.FaceIconId, false, packet.VipLevel);
    // The player's own packet gets neither button. For another's packet exactly one of the two
    // shows, depending on the level.
    const bool isOther = packet.PlayerId != player().Id;
    m_GetBtn->setOn(isOther && mayPick());
    m_LockedBtn->setOn(isOther && !mayPick());
    write(m_LockedBtn->getFirstBelow<UILabel>(), say(UIText::OPENS_AT_LEVEL, GameConfig::GET_RED_POCKET_LEVEL_LIMIT));
    write(m_PlayerName, packet.PlayerName);
    const bool isForGuild = packet.GuildMode == 1;
    show(m_GuildName, !isForGuild);
    write(m_GuildName, packet.GuildName);
    // Badges run from the highest rank down, so rank 3 lights badge 0 and rank 1 lights badge 2. A
    // packet for everyone lights none, which also clears a badge left from an earlier setup.
    for (int badge = 0; badge < int(m_GuildList.size()); ++badge)
        m_GuildList[size_t(badge)]->setOn(isForGuild && badge == 3 - packet.GuildRank);
}

// The eight hours are added to the Unix time before it is split into year, month and so on. A
// PickOn that can't be read as a number counts as 0 and so appears as 08:00 on the first day of
// Unix time.
void UIRedPocketEventSlot::SetupRecord(const RedPackPickedRecordData& record)
{
    m_GetRedPocketObj->setOn(false);
    show(m_RecordText, true);
    // All server times are shown in UTC+8.
    const Date when = Date::fromUnix(readNumber<double>(record.PickOn).value_or(0) + 8 * 3600);
    write(m_RecordText, say(UIText::PACKETS_PICKED, when.year(), when.month(), when.day(), when.hour(), when.minute(),
                            when.second(), record.PlayerName, record.Pibocoin));
}

void UIRedPocketEventSlot::OnGetBtnPressed() { object().getAbove<UIRedPocketEventPanel>()->Pick(m_RedPackData); }

// ---- reasons for a refusal

static std::string whyNot(int code, bool isPick)
{
    // The same code can need two answers: a level refusal names the level to someone who picks,
    // but says "not open yet" to someone who sends or only loads a list. Codes without a case of
    // their own get a general text, which also depends on isPick.
    switch (code) {
    case RefusalCode::PACKET_LEVEL:
        return isPick ? say(PopupText::OPENS_AT_LEVEL, GameConfig::GET_RED_POCKET_LEVEL_LIMIT)
                      : say(PopupText::NOT_OPEN_YET);
    case RefusalCode::PACKET_TAKEN: return say(PopupText::PACKET_PICKED_ALREADY);
    case RefusalCode::PACKETS_SPENT: return say(PopupText::PACKETS_ENOUGH_TODAY);
    case RefusalCode::PACKET_EMPTY: return say(PopupText::PACKET_EMPTY);
    case RefusalCode::PACKETS_CLOSED: return say(PopupText::NOT_OPEN_YET);
    case RefusalCode::PACKETS_NOT_YET: return say(PopupText::EVENT_NOT_STARTED);
    case RefusalCode::PACKETS_OVER: return say(PopupText::EVENT_OVER);
    default: return isPick ? say(PopupText::CLOSED_NOW) : say(PopupText::NOT_OPEN_YET);
    }
}

// Code 0: the player has been told already.
static void tell(int code, bool isPick, Callback<> okHandler)
{
    // With code 0 okHandler is dropped along with the popup, so nothing that hangs on the OK
    // button will run.
    if (code) popups().Confirm(whyNot(code, isPick), std::move(okHandler));
}

// ---- the page

void UIRedPocketEventPanel::created()
{
    m_EventPanelTab->Name({say(UILabelText::GUILD), say(UILabelText::PACKETS_FOR_ALL), say(UILabelText::PACKETS_MINE)},
                          {this, &UIRedPocketEventPanel::OpenTab});
    // The number of packets left to send is an item count, so a change in the items redraws the
    // page without a request.
    follow(this, &UIRedPocketEventPanel::UpdateDisplay, account().itemGroup);
}

void UIRedPocketEventPanel::enabled()
{
    // Chosen anew each time the page is enabled, since the player may have joined or left a guild
    // in between. The page draws at once from held data, and Begin() brings it up to date.
    SetupPanel(GuildManager::I()->MyGuild() ? Guild : Server);
    start(Begin());
}

void UIRedPocketEventPanel::SetupPanel(int tab)
{
    m_PanelType = tab;
    m_EventPanelTab->Open(tab);
    UpdateDisplay();
}

// Asks for picked packets first: Packets() leaves them out of the other lists.
Task UIRedPocketEventPanel::Begin()
{
    // The day's count is left to the second call, so it is asked once. A failure here ends only
    // this call, and the next one still runs.
    co_await GetServerData(Record, {.needsCount = false});
    // m_PanelType is read after the first answer, so a tab opened during the wait is the one that
    // gets loaded.
    co_await GetServerData(m_PanelType, {});
}

void UIRedPocketEventPanel::OpenTab(int tab)
{
    // Returns before SetupPanel(), so m_PanelType and the list stay those of the tab that was
    // open.
    if (tab == Guild && !GuildManager::I()->MyGuild()) {
        popups().Confirm(say(PopupText::NO_GUILD));
        return;
    }
    SetupPanel(tab);
    Fetch({.needsCount = false});
}

Task UIRedPocketEventPanel::GetServerData(int tab, Request request)
{
    std::vector<Mode> questions;
    // Without force, a tab that was asked about less than five seconds ago is not asked again. The
    // call then puts at most the count question and redraws from the held list.
    if (request.isForced || serverTime() >= m_CanUpdateTime[tab]) {
        // Moved before the send, not after the answer: a second call during the wait finds the tab
        // closed, and a failed question holds it for the five seconds too. Asked at second 100,
        // the tab may ask again from second 105.
        m_CanUpdateTime[tab] = serverTime() + Span::ofSeconds(5);
        questions.push_back(tab == Guild    ? Mode::GetGuildRecordList
                            : tab == Server ? Mode::GetServerRecordList
                                            : Mode::GetPickedRecordList);
    }
    if (request.needsCount) questions.push_back(Mode::GetDayPickedCount);
    // Without online mode nothing is sent, and the loop below falls through to the redraw.
    if (!GameConfig::EnableOnlineMode) questions.clear();
    show(m_Nothing, false); // not known before the answer
    // The questions go in turn, and the first failure ends the call: the later ones aren't sent,
    // and the redraw waits for the OK button of the popup.
    for (const Mode question : questions) {
        Sending<CmdRedPack> ask;
        ask->Mode = question;
        co_await ask.send();
        if (!ask.failed()) continue;
        tell(ask.code(), false, {this, &UIRedPocketEventPanel::UpdateDisplay});
        co_return;
    }
    // Draws the tab open now, which may no longer be the one asked about if the player changed
    // tabs during the wait.
    UpdateDisplay();
    if (request.isAsked) popups().Confirm(say(PopupText::PACKETS_JUST_REFRESHED));
}

void UIRedPocketEventPanel::UpdateDisplay()
{
    write(m_SendRedPocketCountText, account().GetItemQty(GameConfig::RED_POCKET_ITEM_ID));
    show(m_GetRedPocketCountText, mayPick());
    // The daily limit depends on the VIP level. The floor of 0 keeps a count above the limit from
    // showing as a negative rest: limit 5 with 6 picked gives 0, not -1.
    write(m_GetRedPocketCountText,
          say(UIText::PACKETS_LEFT,
              std::max(0, GameConfig::GetRedPocketEventCount(player().VipLevel) - state().RedPackDayPickedCount)));
    const EventCenterData* event = centerEntry(EventCenterData::Type::EventRedPack);
    const Date start = event ? dateOrPast(event->StartTime) : Date();
    const Date end = event ? dateOrPast(event->EndTime) : Date();
    write(m_EventTime, format("{0}/{1} {2:D2}:{3:D2} -\n{4}/{5} {6:D2}:{7:D2}", start.month(), start.day(),
                              start.hour(), start.minute(), end.month(), end.day(), end.hour(), end.minute()));
    std::vector<RedPackPickedRecordData> picked = state().RedPackPickedRecordList;
    const std::vector<RedPackRecordData> packets = Packets();
    // The records are sorted in a local copy, so the order in state() is left alone. The greatest
    // PickOn comes first.
    stableSort(picked, [](const auto& a, const auto& b) { return a.PickOn > b.PickOn; });
    if (m_PanelType == Record)
        m_EventSlotList->Fill(picked, &UIRedPocketEventSlot::SetupRecord);
    else
        m_EventSlotList->Fill(packets, &UIRedPocketEventSlot::SetupSlot);
    show(m_Nothing, m_PanelType == Record ? picked.empty() : packets.empty());
    write(m_Nothing, say(m_PanelType == Record  ? UILabelText::NO_PACKETS_PICKED
                         : m_PanelType == Guild ? UILabelText::NO_PACKETS_IN_GUILD
                                                : UILabelText::NO_PACKETS_LEFT));
    // Each redraw returns the list to the top, also one set off by a change in the items.
    ScrollRectExtensions::ScrollToTop(*m_ListPos);
}

std::vector<RedPackRecordData> UIRedPocketEventPanel::Packets() const
{
    std::vector<RedPackRecordData> packets =
        m_PanelType == Guild ? state().RedPackGuildRecordList : state().RedPackServerRecordList;
    const auto& guild = GuildManager::I()->MyGuild();
    // 0 stands for no guild as well as for a guild whose overview isn't there yet. In both cases
    // the filter below leaves the guild tab empty.
    const int ownGuild = guild && guild->m_GuildOverview ? guild->m_GuildOverview->Id : 0;
    // A packet goes when its id is among the picked records, whichever tab is open. The guild tab
    // also drops packets whose GuildId isn't the player's present guild, as the held list isn't
    // tied to it.
    std::erase_if(packets, [&](const RedPackRecordData& packet) {
        return std::ranges::count(state().RedPackPickedRecordList, packet.RedPackId,
                                  &RedPackPickedRecordData::RedPackId) > 0 ||
               (m_PanelType == Guild && (ownGuild == 0 || packet.GuildId != ownGuild));
    });
    stableSort(packets, [](const auto& a, const auto& b) { return a.RedPackId > b.RedPackId; });
    return packets;
}

// ---- giving

void UIRedPocketEventPanel::OnSendRedPocketBtnPress()
{
    const EventCenterData* event = centerEntry(EventCenterData::Type::EventRedPack);
    // Only an event that is known and not running stops the player here. With no entry for it the
    // send goes ahead, and the server's refusal gives the reason.
    if (event && !event->IsRunning())
        popups().Confirm(say(PopupText::EVENT_OVER));
    else if (account().GetItemQty(GameConfig::RED_POCKET_ITEM_ID) < 1)
        popups().ConfirmShop(
            say(PopupText::NO_PACKETS),
            {this, [this] { object().getAbove<UIEventCenterPanel>()->GoTo("ShopPanel.OpenNormalShop"); }});
    else
        start(Send());
}

Task UIRedPocketEventPanel::Send()
{
    Sending<CmdRedPack> send;
    send->Mode = Mode::SendRedPack;
    co_await send.send();
    // After a success the list is forced, since it may have been loaded less than five seconds ago
    // and would then lack the new packet. After a failure the ordinary wait applies. Both run on
    // the OK button and load the tab open at that moment.
    if (send.failed())
        tell(send.code(), false, {this, [this] { Fetch({}); }});
    else
        popups().Confirm(say(PopupText::PACKET_SENT), {this, [this] { Fetch({.isForced = true}); }});
}

// ---- taking

void UIRedPocketEventPanel::Pick(const RedPackRecordData& packet)
{
    // The level is tested again although the row hides its button below it. The daily limit is
    // tested only here, so a row can show the button when no picks are left.
    if (!mayPick())
        popups().Confirm(say(PopupText::OPENS_AT_LEVEL, GameConfig::GET_RED_POCKET_LEVEL_LIMIT));
    else if (state().RedPackDayPickedCount >= GameConfig::GetRedPocketEventCount(player().VipLevel))
        popups().Confirm(say(PopupText::PACKETS_ENOUGH_TODAY));
    else
        start(PickTask(packet));
}

// Takes the packet by value: the caller's reference points into a row, which may be refilled with
// another packet while this waits for the server.
Task UIRedPocketEventPanel::PickTask(RedPackRecordData packet)
{
    Sending<CmdRedPackPick> pick{{.GuildMode = packet.GuildMode, .RedPackId = packet.RedPackId}};
    co_await pick.send();
    if (pick.failed())
        tell(pick.code(), true, {this, &UIRedPocketEventPanel::UpdateDisplay});
    else
        popups().ConfirmBuyResources(pick.result().Rewards, {this, [this, isForGuild = packet.GuildMode == 1] {
                                                                 // Runs on the OK button, when the task may have
                                                                 // ended and its packet is gone, so the lambda holds
                                                                 // just the one flag it needs.
                                                                 start(AfterPick(isForGuild));
                                                             }});
}

Task UIRedPocketEventPanel::AfterPick(bool isForGuild)
{
    // Asks directly instead of through GetServerData(), so the five-second wait neither blocks
    // these questions nor starts anew. The picked records are needed as well, because Packets()
    // hides the packet just taken by finding its id there.
    for (const Mode question :
         {isForGuild ? Mode::GetGuildRecordList : Mode::GetServerRecordList, Mode::GetPickedRecordList}) {
        Sending<CmdRedPack> ask;
        ask->Mode = question;
        co_await ask.send();
        if (!ask.failed()) continue;
        tell(ask.code(), true, {this, &UIRedPocketEventPanel::UpdateDisplay});
        co_return;
    }
    UpdateDisplay();
}

// ---- the other buttons

void UIRedPocketEventPanel::OnRefreshBtnPress() { Fetch({.isAsked = true}); }
void UIRedPocketEventPanel::OnInfoBtnPress()
{
    // The rules are aligned left.
    popups().Confirm(say(UIText::PACKET_RULES), {}, false, 24, TextAlignment::Left);
}
