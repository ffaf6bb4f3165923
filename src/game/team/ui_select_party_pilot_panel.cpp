#include "game/team/ui_select_party_pilot_panel.h"

#include "engine/text/format.h"
#include "engine/ui/button.h"
#include "game/account/follow.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/tables/stages/stage_info.h"
#include "game/team/party.h"
#include "game/team/unlocked_by.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "game/ui/widgets/parts.h"
#include "texts/UIText.h"

DESCRIBE(UISelectPartyPilotPanel)
{
    FIELDS(m_SelectBoxList);
    OPERATIONS(FadeInFinish);
}

void UISelectPartyPilotPanel::created()
{
    follow(this, &UISelectPartyPilotPanel::UpdateCharData, account().pilotGroup, account().partyGroup);
}

void UISelectPartyPilotPanel::enabled() { UpdateCharData(); }

void UISelectPartyPilotPanel::OnSelectPilotBtn(int index, std::shared_ptr<NetUnitInfo> Tarvex,
                                               SelectGridPanelType isGuild, std::vector<int> selectPilotList)
{
    m_SelectPilotCallBack = {};
    m_SelectSlotIndex = index;
    m_SelectTarvex = std::move(Tarvex);
    m_IsGuildSelectTeam = isGuild;
    if (isGuild == SelectGridPanelType::Normal) {
        m_InfoDummy = account().GetCurrentPartyInfo();
        if (m_InfoDummy) CheckUploadInfo();
    } else {
        selectPilotList.resize(PARTY_SEATS.size());
        m_InfoDummy = std::make_shared<NetPartyInfo>();
        for (size_t seat = 0; seat < PARTY_SEATS.size(); ++seat)
            (*m_InfoDummy).*PARTY_SEATS[seat].pilot = selectPilotList[seat];
    }
    UpdateCharData();
}

// The player's party has to be fit for a fight: somebody leads, and no pilot sits without a machine.
void UISelectPartyPilotPanel::CheckUploadInfo()
{
    NetPartyInfo& party = *m_InfoDummy;
    if (fillLeader(party)) m_SelectSlotIndex = 0;
    for (size_t seat = 1; seat < PARTY_SEATS.size(); ++seat) {
        const auto& [unit, pilot] = PARTY_SEATS[seat];
        if (party.*unit || !(party.*pilot)) continue;
        m_SelectSlotIndex = 0;
        if (!party.LeaderPilotInfoId) party.LeaderPilotInfoId = std::exchange(party.*pilot, 0);
    }
    if (m_SelectSlotIndex == 0) m_SelectTarvex = account().GetUnitInfo(party.LeaderCharInfoId);
}

// ---- the list

void UISelectPartyPilotPanel::UpdateCharData()
{
    if (!object().isActive()) return;
    std::vector<std::shared_ptr<NetPilotInfo>> pilots;
    if (m_InfoDummy)
        pilots = unlockedBy(account().pilotGroup, [this](const NetPilotInfo& pilot) { // by what they are worth here
            return std::pair(m_SelectTarvex ? m_SelectTarvex->GetBattlePoint(&pilot) : pilot.GetBattlePoint(),
                             -pilot.PilotInfoId);
        });
    const bool isChallenge = state().battleStageType() == StageType::ChallengeStage;
    m_SelectBoxList->Fill<UIFaceIcon>(pilots, [&](UIFaceIcon& icon, const auto& pilot) {
        const auto day = isChallenge ? account().challengePilotGroup.GetNetObject(pilot->PilotInfoId) : nullptr;
        ShowPilot(icon, *pilot, day && day->DayPlayCount > day->DayResetCount);
    });
}

void UISelectPartyPilotPanel::ShowPilot(UIFaceIcon& icon, const NetPilotInfo& pilot, bool isTired)
{
    const int id = pilot.PilotInfoId, seat = seatOfPilot(*m_InfoDummy, id);
    icon.SetPilotInfo(&pilot, true);
    icon.setSelected(seat >= 0);
    if (seat >= 0) icon.UpdateSelectedBtn(seat == m_SelectSlotIndex);
    if (m_IsGuildSelectTeam == SelectGridPanelType::Challenge) {
        icon.m_CantSeletType = SelectGridPanelType::Challenge;
        icon.setCanSelect(!isTired);
    }
    show(icon.m_RecommendIcon, m_SelectTarvex && isTrainedWith(pilot, m_SelectTarvex->CharInfoId));
    if (m_SelectTarvex) {
        const int gain = m_SelectTarvex->GetBattlePoint(&pilot) - m_SelectTarvex->GetBattlePoint();
        icon.SetPilotBuff(format("+{0} {1}", gain, say(UIText::POWER_GAIN)));
    }
    icon.m_IconBtn->onClick->removeAll();
    icon.m_IconBtn->onClick->add(this, [this, id] { OnCharSelectChanged(id); });
}

// ---- choosing

// Whoever flies here already steps out; whoever flies elsewhere changes over.
void UISelectPartyPilotPanel::OnCharSelectChanged(int pilotId)
{
    NetPartyInfo& party = *m_InfoDummy;
    const int before = seatOfPilot(party, pilotId);
    if (before >= 0) party.*PARTY_SEATS[size_t(before)].pilot = 0;
    if (m_SelectSlotIndex < 0 || size_t(m_SelectSlotIndex) >= PARTY_SEATS.size()) return;
    if (before != m_SelectSlotIndex) party.*PARTY_SEATS[size_t(m_SelectSlotIndex)].pilot = pilotId;

    const auto close = [] { UIMiddlePanel::Instance()->BackToLastPanel(); };
    if (m_IsGuildSelectTeam == SelectGridPanelType::Normal) return uploadParty(m_InfoDummy, {this, close});
    close();
    std::exchange(m_SelectPilotCallBack, {})(m_InfoDummy);
}
