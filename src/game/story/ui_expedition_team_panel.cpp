/*
 * Puts together the team for one expedition and sends it. UpdateDetailBoxes must come first, as it
 * sets the expedition that the other steps work from. The page holds the chosen machines and
 * pilots and calls ShowChances when they change; the friend is kept apart as a code and comes back
 * from the friend screen through a handler. Starting checks the elements, then the team, then the
 * pilots, and only after that sends the request. Without a server the trip is written straight
 * into the account.
 */
#include "game/story/ui_expedition_team_panel.h"

#include "game/account/inventory_net.h"
#include "game/account/server_clock.h"
#include "game/core/config/game_config.h"
#include "game/net/commands/expedition_commands.h"
#include "game/net/sending.h"
#include "game/story/ui_expedition_mission_slot.h"
#include "game/story/ui_expedition_select_friend_panel.h"
#include "game/tables/expedition_info.h"
#include "game/tables/units/unit_info.h"
#include "game/team/team_list.h"
#include "game/team/team_page.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_face_icon.h"
#include "texts/PopupText.h"

DESCRIBE(UIExpeditionTeamPanel)
{
    FIELDS(m_Page, m_MissionSlot, m_SelectFriendPanel, m_FriendUnitSlot, m_FriendName, m_FriendObj, m_SelectFriendBtn);
    OPERATIONS(OnFriendSelectBtnPress, OnAutoSelectBtnSelect, onStartExpeditionBtnPress);
}

void UIExpeditionTeamPanel::created() { m_Page->changed = {this, &UIExpeditionTeamPanel::ShowChances}; }

void UIExpeditionTeamPanel::UpdateDetailBoxes(const ExpeditionInfo& info)
{
    // Set before the page opens, because ShowChances does nothing without it. Only the address is
    // kept, so the table row has to outlive its use here. Each opening starts without a friend.
    m_Info = &info;
    m_FriendCode = 0;
    m_MissionSlot->SetupSlot(&info);
    ShowFriend();
    m_Page->Open({.kind = SelectGridPanelType::Expedition});
}

// ---- chances, by the machines and pilots of the player alone

void UIExpeditionTeamPanel::ShowChances()
{
    if (!m_Info) return;
    m_MissionSlot->SetNormalCount(
        GameConfig::GetExpeditionBattleBonusChance(TeamList(m_Page->team).BattlePoint(), m_Info->referenceBattlePoint));
}

// ---- a friend

static std::shared_ptr<NetFriendInfo> friendWith(int code)
{
    // A code of 0 means no friend is chosen, and gives null.
    return code > 0 ? account().friendInfoGroup.GetNetObject(code) : nullptr;
}

void UIExpeditionTeamPanel::ShowFriend()
{
    const auto helper = friendWith(m_FriendCode);
    show(m_FriendObj, helper != nullptr);
    show(m_SelectFriendBtn, !helper);
    if (!helper) return;
    m_FriendUnitSlot->SetUnitInfo(helper->LeaderUnit.get());
    write(m_FriendName, helper->Nickname);
}

void UIExpeditionTeamPanel::OnFriendSelectBtnPress()
{
    // The current code goes along so that the friend is marked in the list. The handler may run
    // more than once, as the friend screen calls it whenever it is switched off.
    m_SelectFriendPanel->Open(m_FriendCode, {this, [this](int code) {
                                                 m_FriendCode = code;
                                                 ShowFriend();
                                             }});
}

// ---- elements

UIExpeditionTeamPanel::Wanted UIExpeditionTeamPanel::wanted() const
{
    // Counts how often each element is asked for. Two of A, one of B gives A 2 and B 1; NONE adds
    // no entry, so an expedition without demands gives an empty map.
    Wanted wanted;
    for (const DamageElementType element : {m_Info->reqElement1, m_Info->reqElement2, m_Info->reqElement3})
        if (element != DamageElementType::NONE) ++wanted[element];
    return wanted;
}

// Chooses machines of the missing elements first. Those that were skipped for that are not looked at again.
void UIExpeditionTeamPanel::OnAutoSelectBtnSelect()
{
    // While something is missing, a machine of another element is passed over; once nothing is,
    // the rest are taken in order. With A and B wanted and choices A, A, B, C, the first A is
    // taken, the second passed over, then B and C are taken.
    Wanted missing = wanted();
    std::vector<int> units;
    for (const UIFaceIcon* icon : m_Page->Choices()) {
        const auto element = missing.find(icon->m_DamageElementType);
        if (!missing.empty() && element == missing.end()) continue;
        if (element != missing.end() && --element->second == 0) missing.erase(element);
        units.push_back(icon->GetCharInfoId());
    }
    m_Page->ChooseBest(units);
}

// ---- going

void UIExpeditionTeamPanel::onStartExpeditionBtnPress()
{
    if (!m_Info) return;
    Wanted missing = wanted();
    // An element that nobody asked for starts at 0 and goes negative, so the check below looks for
    // counts above 0. With two of A wanted, a team of A and B and a friend with A leave A at 0 and
    // B at -1, and the team may go.
    const auto count = [&](const NetUnitInfo* unit) {
        if (unit && unit->charInfo()) --missing[unit->charInfo()->defaultDamageElementType];
    };
    for (int unit : TeamList(m_Page->team).Units()) count(account().GetUnitInfo(unit).get());
    if (const auto helper = friendWith(m_FriendCode)) count(helper->LeaderUnit.get());
    // Elements are checked first, so an empty team hears of missing elements if the expedition
    // needs some. The friend's leader counts towards them, but cannot go without a team.
    if (std::ranges::any_of(missing, [](const auto& element) { return element.second > 0; }))
        popups().Confirm(say(PopupText::EXPEDITION_ELEMENT_MISSING));
    else if (m_Page->team.empty())
        popups().Confirm(say(PopupText::NO_PARTY));
    else
        m_Page->CheckPilots({this, [this] { start(StartExpedition()); }});
}

// Without a server every trip is short, and is robbed.
static void sendAlone(const StartExpeditionData& request, int strength)
{
    const auto trip = std::make_shared<NetExpeditionInfo>();
    trip->ExpeditionId = request.ExpeditionId;
    trip->CharInfoIdA = request.CharInfoIdA, trip->PilotInfoIdA = request.PilotInfoIdA;
    trip->CharInfoIdB = request.CharInfoIdB, trip->PilotInfoIdB = request.PilotInfoIdB;
    trip->CharInfoIdC = request.CharInfoIdC, trip->PilotInfoIdC = request.PilotInfoIdC;
    trip->HelperFriendCode = request.HelperFriendCode;
    trip->ArriveTime = (serverTime() + Span::ofSeconds(UIExpeditionMissionSlot::SECONDS_ALONE)).text();
    trip->Progress = NetExpeditionInfo::OUT;
    trip->Robbed = 1;
    trip->BattlePoint = strength;
    // Entering the trip in the group is what makes it known to those who follow the group, such as
    // the expedition panel.
    account().expeditionHistoryGroup.UpdateNetObject(trip);
}

Task UIExpeditionTeamPanel::StartExpedition()
{
    // A copy brought to exactly three places, so that a smaller team can be read by index too.
    std::vector<UnitPilotObj> team = m_Page->team;
    team.resize(3);
    Sending<CmdStartExpedition> go{{.ExpeditionId = m_Info->expeditionId,
                                    .CharInfoIdA = team[0].tarvexId,
                                    .CharInfoIdB = team[1].tarvexId,
                                    .CharInfoIdC = team[2].tarvexId,
                                    .PilotInfoIdA = team[0].pilotId,
                                    .PilotInfoIdB = team[1].pilotId,
                                    .PilotInfoIdC = team[2].pilotId,
                                    .HelperFriendCode = m_FriendCode}};
    // Only the trip made without a server uses this sum. It counts the machines without their
    // pilots and passes over empty places.
    int strength = 0;
    for (const UnitPilotObj& member : team)
        if (const auto unit = account().GetUnitInfo(member.tarvexId)) strength += unit->GetBattlePoint();
    co_await go.send([&] { sendAlone(*go, strength); });
    // After a refusal the page stays open with the team as it was.
    if (!go.refused()) UIMiddlePanel::Instance()->BackToLastPanel();
}
