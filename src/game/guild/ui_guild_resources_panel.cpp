/*
 * Draws the chart of supply routes and keeps its ships moving. SetupPanel gives each route an
 * entry of the supply table; the route then looks up its own run in the account and shows either
 * the offer or the countdown. A loop in the panel calls UpdateTime on the routes once a second.
 * Routes reach the panel through getAbove, to open the crew choice and to renew the merits after a
 * collection, so they have to sit below a UIGuildResourcesPanel in the scene.
 */
#include "engine/object/component.h"
#include "engine/text/format.h"
#include "game/account/inventory_net.h"
#include "game/account/server_clock.h"
#include "game/core/config/game_config.h"
#include "game/guild/guild_ranking.h"
#include "game/guild/supply_line.h"
#include "game/guild/ui_select_res_tarvex_panel.h"
#include "game/net/guild_manager.h"
#include "game/tables/guild_info.h"
#include "game/tables/static_res_manager.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/framework/ui_fade_panel.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "game/ui/widgets/parts.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

class UILabel;
struct NetGuildSupplyInfo;

// One route on the chart of supply runs. It shows its offer, or the ship that is on its way.
class UIGuildSupplyPath : public Component {
public:
    void SetupPath(Ref<GuildSupplyInfo> info);
    void UpdateTime();

    void OnGetResBtn();          // opens the choice of a crew
    void OnGetResCountDownBtn(); // collects the supplies

private:
    void ShowOffer();
    void Collected(const std::shared_ptr<NetGuildSupplyInfo>& run);

    Ref<GuildSupplyInfo> m_Info;
    std::shared_ptr<NetGuildSupplyInfo> m_Run; // none when the route is free

    // ---- authored
    Ref<SupplyLine> m_Path;
    Ref<SceneObject> m_PathInfoObj, m_RunObj;
    Ref<UILabel> m_PathInfo, m_GetResCost, m_CountDownText, m_GetResResult;
    Ref<SceneObject> m_GetResCostIcon_Cash, m_GetResCostIcon_Pibo;
    Ref<SceneObject> m_GetResCountDownBtn;
    Ref<SceneObject> m_EndPointAnim; // harbour lamp, lit when the ship has arrived

    DESCRIBED(UIGuildSupplyPath, Component)
};

// The chart of all supply routes, and how much each member has contributed.
class UIGuildResourcesPanel : public Component {
public:
    void OpenPick(const Ref<GuildSupplyInfo>& info);
    void RefreshMerits();

protected:
    void enabled() override;

private:
    void SetupPanel();
    void ShowMerits();
    Task UpdateTimeLoop();

    // Matched with the supply table by position, so their order here decides which route each one
    // shows.
    std::vector<Ref<UIGuildSupplyPath>> m_Paths;
    Ref<GuildMerits> m_RankSlotList;
    Ref<UISelectResTarvexPanel> m_SelectResTarvexPanel;

    DESCRIBED(UIGuildResourcesPanel, Component)
};

DESCRIBE(UIGuildSupplyPath)
{
    FIELDS(m_Path, m_PathInfoObj, m_RunObj, m_PathInfo, m_GetResCost, m_CountDownText, m_GetResResult,
           m_GetResCostIcon_Cash, m_GetResCostIcon_Pibo, m_GetResCountDownBtn, m_EndPointAnim);
    OPERATIONS(OnGetResBtn, OnGetResCountDownBtn);
}
DESCRIBE(UIGuildResourcesPanel) { FIELDS(m_Paths, m_RankSlotList, m_SelectResTarvexPanel); }

// ---- a way

void UIGuildSupplyPath::SetupPath(Ref<GuildSupplyInfo> info)
{
    m_Info = std::move(info);
    const auto run = account().guildSupplyInfoGroup.GetNetObject(m_Info->supplyTypeId);
    // A run counts only while Received is 0. A missing run and a collected one both leave m_Run
    // null, and the route shows its offer again.
    m_Run = run && run->Received == 0 ? run : nullptr;
    show(m_PathInfoObj, !m_Run);
    show(m_RunObj, m_Run != nullptr);
    if (m_Run)
        UpdateTime();
    else
        ShowOffer();
}

void UIGuildSupplyPath::ShowOffer()
{
    // A pibo price of 1 or more is shown in place of the cash price, and the two icons follow the
    // same choice.
    const bool isPibo = m_Info->reqPiboCoinCost >= 1;
    // Dividing by 60.0 keeps the fraction: 90 minutes become 1.5 hours.
    write(m_PathInfo, say(UIText::SUPPLY_OFFER, m_Info->basicDurationInMinutes / 60.0, m_Info->basicResourceEarn,
                          m_Info->basicResourceEarn));
    write(m_GetResCost, isPibo ? m_Info->reqPiboCoinCost : m_Info->reqCashCost);
    show(m_GetResCostIcon_Pibo, isPibo);
    show(m_GetResCostIcon_Cash, !isPibo);
    show(m_EndPointAnim, false);
    // UpdateTime passes 0 to 1 for a ship with a run; -1 is for a route without one.
    m_Path->SetShip(-1);
}

// Skilled crews shorten the run, so their ships start nearer to the harbour.
void UIGuildSupplyPath::UpdateTime()
{
    // Has to come before m_Info is used, because the panel's loop also calls this on routes that
    // never got an entry.
    if (!m_Run) return;
    const Span left = dateOrPast(m_Run->ArriveTime) - serverTime();
    const bool isHome = left.totalSeconds() <= 0;
    // The share of the basic duration that is still left places the ship: 30 of 120 minutes give
    // 0.25, and a ship that has arrived gives 0. The lower bound of 1 avoids a division by zero,
    // and the clamp holds the ship at the start if more time is left than the basic duration.
    const double whole = std::max(m_Info->basicDurationInMinutes, 1);
    m_Path->SetShip(float(std::clamp(left.totalMinutes() / whole, 0.0, 1.0)));
    write(m_CountDownText, isHome ? say(UIText::SUPPLY_HOME)
                                  : format("{0:D2}:{1:D2}:{2:D2}", left.hours(), left.minutes(), left.seconds()));
    write(m_GetResResult, format("<color={0}>{1}</color>", isHome ? "lime" : "white",
                                 say(UIText::SUPPLY_GAIN, m_Run->SupplyResource, m_Run->SupplyResource)));
    show(m_GetResCountDownBtn, isHome);
    show(m_EndPointAnim, isHome);
}

void UIGuildSupplyPath::OnGetResBtn()
{
    // Both prices are checked, cash first. A price of 0 stops nobody whose balance isn't negative.
    if (player().Cash < m_Info->reqCashCost)
        popups().ConfirmNotEnoughCash(say(PopupText::CASH_SHORT));
    else if (player().Pibocoin < m_Info->reqPiboCoinCost)
        popups().ConfirmNotEnoughPibo(say(PopupText::PIBO_SHORT));
    else
        object().getAbove<UIGuildResourcesPanel>()->OpenPick(m_Info);
}

void UIGuildSupplyPath::OnGetResCountDownBtn()
{
    // Keeps its own pointer to the run, so the reply still marks the right one if SetupPath has
    // replaced m_Run by then. A press before the arrival does nothing.
    const auto run = m_Run;
    if (!run || dateOrPast(run->ArriveTime) > serverTime()) return;
    if (GameConfig::EnableOnlineMode)
        return GuildManager::I()->SupplyReceive(run->SupplyTypeId,
                                                {this, [this, run](bool isDone) {
                                                     if (isDone)
                                                         Collected(run);
                                                     else
                                                         popups().Confirm(say(PopupText::GUILD_FAILED));
                                                 }});
    // Without a server the run is marked as collected here, which is what makes SetupPath treat
    // the route as free.
    run->Received = 1;
    account().guildSupplyInfoGroup.UpdateNetObject(run);
    Collected(run);
}

void UIGuildSupplyPath::Collected(const std::shared_ptr<NetGuildSupplyInfo>& run)
{
    // The route is set up again and the merits are renewed in the popup's callback, not before.
    // SetupPath needs no new entry for this, since m_Info stays the same from run to run.
    popups().ConfirmBuyResources(
        {ResourceData::of(ResourceDataEnum::ITEM, GameConfig::GUILD_COIN_ITEM_ID, run->SupplyResource)},
        {this, [this] {
             SetupPath(m_Info);
             object().getAbove<UIGuildResourcesPanel>()->RefreshMerits();
         }});
}

// ---- the chart

void UIGuildResourcesPanel::enabled()
{
    SetupPanel();
    start(UpdateTimeLoop());
}

void UIGuildResourcesPanel::SetupPanel()
{
    const auto& ways = StaticResManager::GetInfoList<GuildSupplyInfo>();
    // The shorter of the two lists decides: with 5 paths and 3 entries, the last 2 paths are
    // hidden; entries beyond the last path aren't shown.
    for (size_t i = 0; i < m_Paths.size(); ++i) {
        show(m_Paths[i], i < ways.size());
        if (i < ways.size()) m_Paths[i]->SetupPath(ways[i]);
    }
    ShowMerits();
}

void UIGuildResourcesPanel::ShowMerits()
{
    // Without a guild or a member list the ranking is filled with an empty list. Members who have
    // no points yet are left out.
    const auto guild = GuildManager::I()->MyGuild();
    std::vector<GuildMerit> merits;
    if (guild && guild->m_GuildMemberList)
        for (const GuildMemberSlot& member : *guild->m_GuildMemberList)
            if (member.GuildPoint > 0) merits.push_back({member.FriendCode, member.GuildPoint});
    m_RankSlotList->Show(merits);
}

// The reply to a collection has no members in it.
void UIGuildResourcesPanel::RefreshMerits()
{
    // The outcome of the request is ignored: ShowMerits reads MyGuild() again, and after a failure
    // that is simply what was known before.
    GuildManager::I()->GetMyGuildDetail({this, [this](bool) { ShowMerits(); }});
}

Task UIGuildResourcesPanel::UpdateTimeLoop()
{
    while (true) {
        for (const Ref<UIGuildSupplyPath>& path : m_Paths) path->UpdateTime();
        co_await realSeconds(1);
    }
}

void UIGuildResourcesPanel::OpenPick(const Ref<GuildSupplyInfo>& info)
{
    // The middle panel shows whole fade panels, so it gets the one that contains the crew choice,
    // which is then filled for this route.
    UIMiddlePanel::Instance()->ShowPanel(m_SelectResTarvexPanel->object().getAbove<UIFadePanel>());
    m_SelectResTarvexPanel->UpdateDetailBoxes(info);
}
