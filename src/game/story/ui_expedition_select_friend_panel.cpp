/*
 * Lists the friends who could lend their leader, and starts a raid when the screen was opened for
 * one. Open() decides which: with a handler, the chosen code is handed over whenever the screen is
 * switched off; without one, the start button shows. A press on a row goes up to the panel, which
 * changes m_selectFriendCode and rebuilds the list. A raid takes its team, target and revenge from
 * the shared state, gets a result from the server or from decideAlone, stores it there, and lets
 * Deploy show the departure before the battle begins.
 */
#include "game/story/ui_expedition_select_friend_panel.h"

#include "engine/scene/scenes.h"
#include "game/account/battles/pvp_battle_result.h"
#include "game/account/follow.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/core/config/game_config.h"
#include "game/net/commands/expedition_commands.h"
#include "game/net/sending.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/unit_info.h"
#include "game/team/busy.h"
#include "game/team/sortie.h"
#include "game/team/team_list.h"
#include "game/team/ui_start_battle_scene_controller.h"
#include "game/ui/framework/input_block.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/framework/tutor_mode.h"
#include "game/ui/framework/ui_fade_panel.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "game/ui/framework/ui_transition_manager.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_face_icon.h"
#include "texts/PopupText.h"

DESCRIBE(ExpeditionHelperRow)
{
    FIELDS(m_Leader, m_Name, m_Level, m_Power, m_Chosen);
    OPERATIONS(OnPress);
}
DESCRIBE(UIExpeditionSelectFriendPanel)
{
    FIELDS(m_FriendSlotList, m_Nobody, m_StartBtn);
    OPERATIONS(OnStartBtnPress);
}

// ---- a friend

void ExpeditionHelperRow::Show(const std::shared_ptr<NetFriendInfo>& player, bool canCome, bool isChosen)
{
    m_FriendCode = player->FriendCode;
    m_CanSelect = canCome;
    m_Leader->SetUnitInfo(player->LeaderUnit.get());
    m_Leader->m_CantSeletType = SelectGridPanelType::Expedition;
    m_Leader->setCanSelect(canCome);
    write(m_Name, player->Nickname);
    write(m_Level, "Lv " + std::to_string(player->Level));
    write(m_Power, player->GetLeaderBattlePoint());
    show(m_Chosen, isChosen);
}

void ExpeditionHelperRow::OnPress()
{
    // Rows of friends who cannot come ignore the press; they stay visible in the list.
    if (m_CanSelect) object().getAbove<UIExpeditionSelectFriendPanel>()->OnFriendSlotSelect(m_FriendCode);
}

// ---- the list

void UIExpeditionSelectFriendPanel::created()
{
    // A change in the friends or in the trips rebuilds the list while keeping the chosen code.
    follow(this, &UIExpeditionSelectFriendPanel::SetupList, account().friendInfoGroup,
           account().expeditionHistoryGroup);
}

void UIExpeditionSelectFriendPanel::Open(int selectFriendCode, Callback<int> endCallBack)
{
    // The choice and the handler are set before the screen is shown, because SetupList, which
    // enabled() also calls, draws the mark and the start button from them.
    m_selectFriendCode = selectFriendCode;
    m_EndCallBack = std::move(endCallBack);
    UIMiddlePanel::Instance()->ShowPanel(object().getAbove<UIFadePanel>());
    SetupList();
}

void UIExpeditionSelectFriendPanel::enabled() { SetupList(); }

// Hands over the choice each time the screen is switched off, not just when the player confirms
// something; 0 means no friend. Nothing is handed over once InventoryNet is gone.
void UIExpeditionSelectFriendPanel::disabled()
{
    // The handler stays: the player may look at another screen and come back.
    if (!InventoryNet::IsDestroy()) m_EndCallBack(m_selectFriendCode);
}

// A made-up friend for the lesson.
static std::shared_ptr<NetFriendInfo> lessonFriend()
{
    auto helper = std::make_shared<NetFriendInfo>();
    helper->FriendCode = 3;
    helper->Nickname = "Korrin";
    helper->FaceIconId = 1032;
    helper->Level = 10;
    helper->VipLevel = 1;
    helper->LeaderUnit = std::make_shared<NetUnitInfo>();
    helper->LeaderUnit->CharInfoId = 1032;
    return helper;
}

// Strongest leader first, then higher level, then higher VIP level. The code is negated so that
// among equals the lower one comes first: of 7 and 12, -7 is greater than -12. The lesson's friend
// is added after sorting, so it stands last, and goes into this copy, not into the account.
static std::vector<std::shared_ptr<NetFriendInfo>> helpers()
{
    auto friends = account().friendInfoGroup.GetNetObjectList();
    std::ranges::sort(friends, std::greater{}, [](const auto& one) {
        return std::array{one->GetLeaderBattlePoint(), one->Level, one->VipLevel, -one->FriendCode};
    });
    if (UITutorSystem::InTutorMode) friends.push_back(lessonFriend());
    return friends;
}

void UIExpeditionSelectFriendPanel::SetupList()
{
    const auto friends = helpers();
    const auto busy = busyHelpers();
    m_FriendSlotList->Fill<ExpeditionHelperRow>(friends, [&](ExpeditionHelperRow& row, const auto& player) {
        row.Show(player, std::ranges::find(busy, player->FriendCode) == busy.end(),
                 player->FriendCode == m_selectFriendCode);
    });
    show(m_Nobody, friends.empty());
    // Without a handler the screen was opened for a raid, which is the one case that starts from
    // here.
    show(m_StartBtn, !m_EndCallBack);
}

void UIExpeditionSelectFriendPanel::OnFriendSlotSelect(int friendCode)
{
    // Pressing the chosen friend again takes the choice back. With 7 chosen, a press on 7 gives 0
    // and a press on 12 gives 12.
    m_selectFriendCode = m_selectFriendCode == friendCode ? 0 : friendCode;
    SetupList();
}

// ---- a raid

void UIExpeditionSelectFriendPanel::OnStartBtnPress()
{
    // Places without a machine do not count. This check also guarantees StartRaid a first member
    // for its leader.
    const auto& team = state().ExpeditionStrikeUnitList;
    if (std::ranges::none_of(team, [](const UnitPilotObj& member) { return member.tarvexId > 0; }))
        popups().Confirm(say(PopupText::NO_PARTY));
    else
        start(StartRaid());
}

// Without a server, and in lessons, the others are as strong as the player, and lose.
static PvpBattleResult decideAlone(std::vector<UnitPilotObj> crew, const NetFriendInfo* helper)
{
    PvpBattleResult battle;
    std::vector<PvpTeamUnitSlot>& attackers = battle.m_AttackTeam.m_TeamList;
    // What is chosen through team lands in attackers, which is itself the list inside battle.
    TeamList team(attackers);
    for (const auto& [unit, pilot] : crew) {
        team.Choose(unit, -1);
        // The seat is looked up after the machine is chosen, since a machine has none before. A
        // pilot of 0 means none.
        if (pilot) team.GivePilot(team.SeatOf(unit), pilot);
    }
    for (PvpTeamUnitSlot& member : attackers) // unions count in duels only
        member.BattlePoint =
            account().GetUnitInfo(member.CharInfoId)->GetBattlePoint(account().GetPilotInfo(member.PilotInfoId).get());
    battle.m_AttackTeam.PlayerName = player().Nickname;
    battle.m_DefendTeam.PlayerName = "Odda";
    // Copied after the strengths are filled in and before the friend joins. A team of three with a
    // helper is four against three.
    battle.m_DefendTeam.m_TeamList = attackers;
    if (helper && helper->LeaderUnit) {
        PvpTeamUnitSlot guest;
        guest.CharInfoId = helper->LeaderUnit->CharInfoId;
        guest.Level = helper->LeaderUnit->Level;
        guest.Star = helper->LeaderUnit->Star;
        guest.Quality = helper->LeaderUnit->Quality;
        guest.Element = guest.charInfo() ? int(guest.charInfo()->defaultDamageElementType) : 0;
        guest.BattlePoint = helper->GetLeaderBattlePoint();
        if (helper->LeaderPilot) guest.PilotInfoId = helper->LeaderPilot->PilotInfoId;
        if (helper->LeaderPilot) guest.PilotStar = helper->LeaderPilot->Star;
        attackers.push_back(guest);
    }
    battle.m_WinSide = PvpBattleResult::SideFlag::ATTACK_TEAM;
    battle.NewRank = 1;
    // One turn for each defender, so three defenders make three turns.
    battle.m_BattleTurnList.assign(battle.m_DefendTeam.m_TeamList.size(), {.WinSide = 0, .DamageReceive = 1000});
    return battle;
}

// The server may decide a raid without a battle to watch. Then the player reads what it has brought.
static void tellSpoils(const std::vector<ResourceData>& spoils)
{
    // An empty list is how a failed raid is told apart here. Otherwise the player sees the spoils,
    // and the handler leads back to the expeditions.
    if (spoils.empty())
        popups().Confirm(say(PopupText::RAID_FAILED));
    else
        popups().ConfirmBuyResources(spoils, [] {
            UITransitionManager::Instance()->ShowPanel(std::make_shared<TransitionParamString>("ExpeditionPanel"));
        });
}

Task UIExpeditionSelectFriendPanel::StartRaid()
{
    // A copy, so that empty places can be dropped without changing the team in the state, and so
    // that the crew stays the same across the waits below.
    std::vector<UnitPilotObj> crew = state().ExpeditionStrikeUnitList;
    std::erase_if(crew, [](const UnitPilotObj& member) { return member.tarvexId < 1; });
    std::shared_ptr<PvpBattleResult> battle;
    if (GameConfig::EnableOnlineMode && !UITutorSystem::InTutorMode) {
        Sending<CmdStartExpeditionStrike> go;
        go->ExpeditionUID = state().SelectExpeditonStrikeTarget;
        go->RevengeExpeditionId = state().RevengeExpeditonID;
        go->HelperFriendCode = m_selectFriendCode;
        go->CharInfoIds = TeamList(crew).Units();
        go->PilotInfoIds = TeamList(crew).Pilots();
        co_await go.send();
        // A failure without a code ends quietly here. In both cases the screen and the chosen team
        // stay, so the player can try again.
        if (go.failed()) {
            if (go.code()) popups().Confirm(say(PopupText::RAID_FAILED));
            co_return;
        }
        battle = go.result().m_BattleResult;
        // A successful answer without a battle means there is nothing to watch, so the raid ends
        // with its spoils.
        if (!battle) co_return tellSpoils(go.result().RewardItemArray);
    } else {
        const auto friends = helpers();
        // The choice may be 0 or a friend no longer in the list. Then the team fights without a
        // guest.
        const auto helper =
            std::ranges::find(friends, m_selectFriendCode, [](const auto& one) { return one->FriendCode; });
        battle =
            std::make_shared<PvpBattleResult>(decideAlone(crew, helper == friends.end() ? nullptr : helper->get()));
    }
    // Left empty during the departure; Deploy fills it just before the sortie begins.
    state().battleStageInfo = nullptr;
    state().ExpeditionAttackResult = battle;
    const int leader = crew[0].tarvexId;
    co_await Deploy(leader);
}

// The leader is seen leaving before the battle comes, if there is anything to see.
Task UIExpeditionSelectFriendPanel::Deploy(int unitId)
{
    constexpr char SCENE[] = "deployedmap";
    constexpr float LENGTH = 3.1f;
    {
        // Input is blocked until the end of this inner block, so it is free again before the
        // sortie begins.
        const InputBlock blocked;
        Scenes& scenes = Scenes::current();
        // The scene is loaded over the current one, and reused if it is already open.
        if (!scenes.isOpen(SCENE)) {
            const SceneRequest request = scenes.open(SCENE, Scenes::Mode::ADD, Scenes::Timing::BACKGROUND);
            while (!request.done()) co_await nextFrame();
        }
        const auto roots = scenes.roots(SCENE);
        // The departure plays only if the scene has exactly one root carrying the controller.
        // Otherwise the battle follows at once.
        auto* show = roots.size() == 1 ? roots[0]->get<UIStartBattleSceneController>() : nullptr;
        if (show) {
            show->object().setOn(true);
            show->StartAnimation(unitId);
            // Waits a fixed time and does not ask the animation whether it is over, so LENGTH has
            // to fit the animation.
            co_await seconds(LENGTH);
        }
    }
    state().battleStageInfo = StaticResManager::GetInfoByID<StageInfo>(GameConfig::EXPEDITION_PVP_STAGE_ID);
    Sortie::begin();
}
