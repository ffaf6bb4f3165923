/*
 * Draws the invite panel from the account and the runtime state, and sends the player's claims and
 * the code he enters to the server. SetupDisplay loads the details first if the player has no code
 * yet, and Setup then draws the whole panel. UpdateSlotList sorts the goals and fills a
 * UIInviteCodeSlot for each, which claims its prize by itself. A change in the account's records
 * runs UpdateSlotList again, and a newly bound code runs the whole of Setup.
 */
#include "engine/text/number.h"
#include "engine/ui/input_field.h"
#include "engine/ui/scroll_view.h"
#include "game/account/events/activity_records.h"
#include "game/account/follow.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/account/social/invitations.h"
#include "game/net/commands/player_commands.h"
#include "game/net/stores/plugin_manager.h"
#include "game/prizes/claim_row.h"
#include "game/tables/gift_info.h"
#include "game/tables/static_res_manager.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/scroll_rect_extensions.h"
#include "game/ui/widgets/ui_inv_item_slot.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

// The server counts money in hundredths.
static int unitOf(const InviteCodeInfo& goal) { return goal.Type == InviteCodeInfo::InviteCodeType::Rmb ? 100 : 1; }

// A goal for inviting others, with its progress.
class UIInviteCodeSlot : public ClaimRow {
public:
    void SetupSlot(const InviteCodeRecordData& record);
    // The popups run the task, and Claim is static with the id as a copy, so the claim does not
    // depend on this row while it waits.
    void OnBtnReward() { popups().start(Claim(m_Id)); }

private:
    static Task Claim(int id)
    {
        Sending<CmdRewardInviteCode> take{{.InviteCodeInfoId = id}};
        co_await take.send();
        if (!take.refused()) popups().ConfirmGotResources(take.result().Resources);
    }

    int m_Id = 0;
    Ref<UILabel> m_MissionName, m_MissionDesc, m_MissionCount;

    DESCRIBED(UIInviteCodeSlot, ClaimRow)
};
DESCRIBE(UIInviteCodeSlot)
{
    FIELDS(m_MissionName, m_MissionDesc, m_MissionCount);
    OPERATIONS(OnBtnReward);
}

void UIInviteCodeSlot::SetupSlot(const InviteCodeRecordData& record)
{
    const auto* goal = StaticResManager::GetInfoByID<InviteCodeInfo>(record.Id);
    if (!goal) return;
    m_Id = record.Id;
    std::vector<ResourceData> prizes;
    for (const ResourceDataSlim& prize : goal->rewardItemArray) prizes.push_back(ResourceData::ConvertToRD(prize));
    ShowPrizes(prizes);

    // Both amounts are brought to whole units and rounded down, and progress stops at the goal. A
    // money goal of 3000 needs 30: a value of 2999 gives 29 and is not reached, while 4550 gives
    // 45, shown as 30.
    const int needed = goal->ReqValue1 / unitOf(*goal), reached = std::min(needed, record.CurValue / unitOf(*goal));
    const bool isTaken = account().IsInviteCodeRewarded(record.Id);
    ShowState(reached >= needed, isTaken);
    const char* const color = reached >= needed ? "lime" : "red";
    m_MissionDesc->setText(::format("(<color={0}>{1}</color>/{2})", color, reached, needed));
    // Only money goals have a unit above 1, so this chooses the text about recharging.
    m_MissionName->setText(unitOf(*goal) > 1 ? say(UIText::INVITED_RECHARGE, needed)
                                             : say(UIText::INVITED_REACH_LEVEL, needed, goal->ReqValue2));
    m_MissionCount->object().setOn(reached < needed || isTaken); // else the claim button is in its place
    m_MissionCount->setText(isTaken ? say(UIText::CLAIMED)
                                    : ::format("<color={0}>{1}</color>/{2}", color, reached, needed));
}

// The player's own invite code, the code of whoever invited him, and prizes for those he has invited.
class UIInviteCodePanel : public Component {
public:
    void SetupDisplay()
    {
        // A code of 0 means that the details have yet to be loaded. Without the online mode there
        // is nobody to ask, so the panel shows what it has.
        if (player().InviteCode != 0 || !GameConfig::EnableOnlineMode)
            Setup();
        else
            start(Load());
    }
    void OnBtnBindInviteCode();
    void OnBtnWeiXinChat() { PluginManager::Instance()->Share(0); }
    void OnBtnWeiXinFriend() { PluginManager::Instance()->Share(1); }

protected:
    void created() override
    {
        const bool isBound = player().BindedInviteCode > 0;
        m_Mode1->setOn(!isBound);
        m_Mode2->setOn(isBound);
        // Only the list is renewed here, without the jump to the top that Setup makes.
        follow(this, &UIInviteCodePanel::UpdateSlotList, account().recordSimpleGroup);
    }
    void enabled() override { SetupDisplay(); }

private:
    void Setup();
    void UpdateSlotList();
    Task Load();
    Task Bind(int64_t code);

    // ---- authored
    Ref<RowList> m_ScrollGrid, m_BindRewardRoot;
    Ref<UIScrollView> m_List;
    Ref<SceneObject> m_Mode1, m_Mode2; // before and after the player has entered a code
    Ref<SceneObject> m_Share, m_CanGetBtn, m_CantGetBtn;
    Ref<UILabel> m_InviterText, m_InviterCode;
    Ref<UIInputField> m_InputText;

    DESCRIBED(UIInviteCodePanel, Component)
};
DESCRIBE(UIInviteCodePanel)
{
    FIELDS(m_ScrollGrid, m_BindRewardRoot, m_List, m_Mode1, m_Mode2, m_Share, m_CanGetBtn, m_CantGetBtn, m_InviterText,
           m_InviterCode, m_InputText);
    OPERATIONS(SetupDisplay, OnBtnBindInviteCode, OnBtnWeiXinChat, OnBtnWeiXinFriend);
}

Task UIInviteCodePanel::Load()
{
    Sending<CmdLoadInviteCodeDetail> ask;
    co_await ask.send();
    if (!ask.refused()) Setup();
}

void UIInviteCodePanel::Setup()
{
    using enum GameConfig::BuildTarget;
    const bool isBound = player().BindedInviteCode > 0;
    m_Share->setOn(GameConfig::GameBuildTarget == VESKAL_DEFAULT || GameConfig::GameBuildTarget == IOS);
    m_InviterCode->setText(std::to_string(player().InviteCode));
    m_InviterText->setText(isBound ? std::to_string(player().BindedInviteCode) : "");
    // Once a code is bound, m_CantGetBtn takes the place of m_CanGetBtn and the field goes away,
    // so a second code cannot be typed here.
    m_CantGetBtn->setOn(isBound);
    m_CanGetBtn->setOn(!isBound);
    m_InputText->object().setOn(!isBound);
    m_BindRewardRoot->Fill<UIInvItemSlot>(
        giftsForInvited(), [](UIInvItemSlot& slot, const ResourceData& one) { slot.SetItemInfo(&one, true); });
    UpdateSlotList();
    ScrollRectExtensions::ScrollToTop(*m_List);
}

// Prizes that can be claimed come first, claimed ones last.
void UIInviteCodePanel::UpdateSlotList()
{
    // A copy, so that the runtime state keeps its own order.
    std::vector<InviteCodeRecordData> goals = state().InviteCodeRecordList;
    std::ranges::stable_sort(goals, {}, [](const InviteCodeRecordData& goal) {
        // False sorts before true. If goal 1 is claimed, goal 2 unfinished and goal 3 ready, the
        // order is 3, 2, 1; equals go by their id.
        return std::tuple(account().IsInviteCodeRewarded(goal.Id), !goal.CanReward(), goal.Id);
    });
    m_ScrollGrid->Fill(goals, &UIInviteCodeSlot::SetupSlot);
}

void UIInviteCodePanel::OnBtnBindInviteCode()
{
    // A player at exactly the last level may still enter a code.
    if (player().Level > LAST_INVITED_LEVEL) {
        popups().Confirm(say(PopupText::INVITE_CODE_LEVEL, LAST_INVITED_LEVEL));
        return;
    }
    // Text that is no number is ignored without a message.
    const std::optional<int64_t> code = readNumber<int64_t>(m_InputText->value());
    if (code) start(Bind(*code));
}

Task UIInviteCodePanel::Bind(int64_t code)
{
    Sending<CmdBindingInviteCode> bind{{.BindInviteCode = code}};
    co_await bind.send();
    if (bind.failed()) {
        if (bind.code()) popups().Confirm(say(PopupText::INVITE_CODE_FAILED));
        co_return;
    }
    popups().ConfirmGotResources(bind.result().Resources);
    // Draws the panel again, reading the bound code from the player.
    Setup();
}
