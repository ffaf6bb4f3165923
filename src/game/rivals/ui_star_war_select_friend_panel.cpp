/*
 * Lists the player's friends with the strongest leaders first, lets two be chosen, and starts a
 * random open star war stage with them. Enabling the panel runs SetupPanel, which drops stale
 * choices, sorts the friends and fills the rows; a click on a row comes back to OnFriendSlotSelect
 * with that friend's code. The choice lives in m_SelectFriendCodeList, and the rows' marks and the
 * counter are redrawn from it. The start button checks the plays left, the number of friends and
 * the open stages in this order, writes stage and allies to the shared state, and then sends the
 * request.
 */
#include "game/rivals/ui_star_war_select_friend_panel.h"

#include "engine/math/random.h"
#include "engine/render/text.h"
#include "engine/scene/scenes.h"
#include "engine/text/format.h"
#include "engine/ui/button.h"
#include "game/account/battles/event_stage_data.h"
#include "game/account/runtime_data_manager.h"
#include "game/account/server_clock.h"
#include "game/account/social/social_records.h"
#include "game/core/config/game_config.h"
#include "game/core/config/game_config_manager.h"
#include "game/net/commands/stage_commands.h"
#include "game/net/sending.h"
#include "game/rivals/refill.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_face_icon.h"

// A friend whose leader may come along.
class UIStarWarFriendSelectBox : public Component {
public:
    // One who cannot come is away on an expedition, or on a supply run.
    void SetupSlot(const NetFriendInfo& friendInfo, bool isCanSelect, bool isOnExpedition);
    void SetSelectSlot(bool isSelect);
    int FriendCode() const { return m_FriendCode; }
    bool CanSelect() const { return m_CanSelect; }

    Ref<UIButton> m_SlotBtn; // for the handlers of screens

private:
    int m_FriendCode = 0;
    bool m_CanSelect = true;

    // ---- authored
    Ref<UIFaceIcon> m_UnitFace;
    Ref<UILabel> m_FriendName, m_FriendVip, m_FriendPower;
    Ref<SceneObject> m_VipTag, m_Chosen;

    DESCRIBED(UIStarWarFriendSelectBox, Component)
};

DESCRIBE(UIStarWarFriendSelectBox)
{
    FIELDS(m_SlotBtn, m_UnitFace, m_FriendName, m_FriendVip, m_FriendPower, m_VipTag, m_Chosen);
}

void UIStarWarFriendSelectBox::SetupSlot(const NetFriendInfo& friendInfo, bool isCanSelect, bool isOnExpedition)
{
    m_CanSelect = isCanSelect;
    m_FriendCode = friendInfo.FriendCode;
    write(m_FriendName, literalText(friendInfo.Nickname));
    write(m_FriendVip, friendInfo.VipLevel);
    show(m_VipTag, friendInfo.VipLevel >= 1);
    write(m_FriendPower, friendInfo.GetLeaderBattlePoint());
    m_UnitFace->SetUnitInfo(friendInfo.LeaderUnit.get());
    // This only picks which reason the icon holds for a friend who cannot come; whether the friend
    // can be selected is decided by isCanSelect alone.
    m_UnitFace->m_CantSeletType = isOnExpedition ? SelectGridPanelType::Expedition : SelectGridPanelType::Resources;
    m_UnitFace->setCanSelect(isCanSelect);
}

void UIStarWarFriendSelectBox::SetSelectSlot(bool isSelect)
{
    m_UnitFace->setSelected(isSelect);
    show(m_Chosen, isSelect);
}

DESCRIBE(UIStarWarSelectFriendPanel)
{
    FIELDS(m_SelectFriendCount, m_FriendSlotList, m_NoFriends);
    OPERATIONS(OnStartStarWarBtnPress, IsSetupListFinished);
}

// ---- who may come along

// Unselects players who are no longer friends.
void UIStarWarSelectFriendPanel::SetupPanel()
{
    const auto& group = account().friendInfoGroup;
    // Has to run before the rows are filled: the code of a former friend has no row to click, so
    // it would hold one of the two places for good.
    std::erase_if(m_SelectFriendCodeList, [&](int code) { return !group.GetNetObject(code); });
    Friends friends(group.GetNetObjectList().begin(), group.GetNetObjectList().end());
    // Compares the four values one after the other, higher first. The code is negated so that full
    // ties go to the lower one: of codes 12 and 40, -12 is greater than -40 and 12 comes first.
    std::ranges::sort(friends, std::greater(), [](const auto& one) {
        return std::array{one->GetLeaderBattlePoint(), one->Level, one->VipLevel, -one->FriendCode};
    });
    SetupList(friends);
}

void UIStarWarSelectFriendPanel::SetupList(const Friends& friends)
{
    SetUpListFinished = false;
    m_Shown.clear();
    m_FriendSlotList->Fill<UIStarWarFriendSelectBox>(friends, [this](UIStarWarFriendSelectBox& row, const auto& one) {
        row.SetupSlot(*one, true, true);
        // Clears old handlers before adding one. A row that kept its handler from an earlier
        // filling would toggle a friend twice on one click.
        row.m_SlotBtn->onClick->removeAll();
        // Captures the code by value, because the list of friends is gone by the time of the
        // click.
        row.m_SlotBtn->onClick->add(this, [this, code = one->FriendCode] { OnFriendSlotSelect(code); });
        m_Shown.push_back(&row);
    });
    show(m_NoFriends, friends.empty());
    // Marks the friends remembered from an earlier visit; it needs m_Shown complete, so it follows
    // the filling.
    UpdateList();
    SetUpListFinished = true;
}

void UIStarWarSelectFriendPanel::UpdateList()
{
    for (UIStarWarFriendSelectBox* row : m_Shown)
        row->SetSelectSlot(std::ranges::count(m_SelectFriendCodeList, row->FriendCode()) > 0);
    write(m_SelectFriendCount, format("{0}/{1}", m_SelectFriendCodeList.size(), MAX_SELECT_FRIEND));
}

void UIStarWarSelectFriendPanel::OnFriendSlotSelect(int friendCode)
{
    // A click on a chosen friend removes the code and stops there, as erase returns 1. Otherwise
    // the friend is added if there is room: from {7, 9}, a click on 9 leaves {7}, a click on 5
    // makes {7, 5}, and a click on 3 then changes nothing.
    if (!std::erase(m_SelectFriendCodeList, friendCode) && m_SelectFriendCodeList.size() < MAX_SELECT_FRIEND)
        m_SelectFriendCodeList.push_back(friendCode);
    UpdateList();
}

// ---- going

// The star war stages that are open now, start and end of their times included.
static std::vector<Ref<StageInfo>> openStages()
{
    std::vector<Ref<StageInfo>> stages;
    const Date now = serverTime();
    for (const EventStageData& event : state().EventStageDataList) {
        const auto start = readServerDate(event.StartTime), end = readServerDate(event.EndTime);
        // An event whose times cannot be read counts as closed.
        if (!start || !end || now < *start || *end < now) continue;
        StageInfo* stage = StaticResManager::GetInfoByID<StageInfo>(event.EventStageId);
        if (stage && stage->stageType == StageType::StarWarStage) stages.push_back(stage);
    }
    return stages;
}

void UIStarWarSelectFriendPanel::OnStartStarWarBtnPress()
{
    if (today().StageStarWarPlayRemainCount < 1)
        return offerRefill<CmdStarWarRechargeCount>(*this, GameConfig::RESET_STARWAR_COUNT_COST,
                                                    &NetDailyStatusInfo::StageStarWarPlayRemainCount, SORTIES_REFILLED);
    if (m_SelectFriendCodeList.size() < MAX_SELECT_FRIEND) {
        popups().Confirm(say(PopupText::SORTIE_NEEDS_FRIENDS));
        return;
    }
    const std::vector<Ref<StageInfo>> stages = openStages();
    if (stages.empty()) {
        popups().Confirm(say(PopupText::CLOSED_NOW));
        return;
    }
    // The stage goes into the shared state because SendMsgToServer reads its id from there. The
    // check for an empty list must come first, or there would be no valid index to draw.
    state().battleStageInfo = stages[size_t(chance().whole(0, int(stages.size())))];
    Friends allies;
    // The panel keeps codes, not records, so the friends are looked up again here; a code without
    // a record is skipped.
    for (int code : m_SelectFriendCodeList)
        if (const auto ally = account().friendInfoGroup.GetNetObject(code)) allies.push_back(ally);
    // The battle is prepared before anything is sent, so the server hears of no start when this
    // fails.
    if (state().SetStarWarBattleInfo(allies))
        start(SendMsgToServer());
    else
        popups().Confirm(say(PopupText::BATTLE_WITHOUT_UNITS),
                         {this, [] { Scenes::current().open("Tarvex_CleanUpScene"); }});
}

Task UIStarWarSelectFriendPanel::SendMsgToServer()
{
    const auto party = account().GetCurrentPartyInfo();
    Sending<CmdStartEventStage> go;
    go->StageId = state().battleStageInfo->stageId;
    // Only the leader of the current party goes; the other two places are sent as 0.
    go->CharInfoIds = {party->LeaderCharInfoId, 0, 0};
    go->PilotInfoIds = {party->LeaderPilotInfoId, 0, 0};
    go->ShipInfoId = GameConfigManager::I()->TeamShipId;
    co_await go.send([] {});
    // A failure with code 0 shows no message here. With another code, confirming the popup repeats
    // the whole start, so the checks run afresh and a new stage is drawn.
    if (!go.failed())
        Scenes::current().open("Tarvex_LoadingScene");
    else if (go.code())
        popups().ConfirmOk(say(PopupText::REQUEST_FAILED), {this, &UIStarWarSelectFriendPanel::OnStartStarWarBtnPress});
}
