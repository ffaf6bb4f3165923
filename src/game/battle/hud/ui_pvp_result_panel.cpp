/*
 * Fills and shows the screen at the end of a versus battle. ShowEnd() switches the panel on, then
 * passes the result to SetupPanel() and the team to SetRewardList(). The buttons each leave the
 * battle for a named panel.
 */
#include "game/battle/hud/ui_pvp_result_panel.h"

#include "game/account/roster/party_records.h"
#include "game/battle/hud/battle_return.h"
#include "game/core/config/game_config.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/record_heads.h"
#include "game/ui/widgets/ui_face_icon.h"

DESCRIBE(UIPVPResultPanel)
{
    FIELDS(m_WinTitle, m_LoseTitle, m_TarvexLevelUpBtn, m_PilotLevelUpBtn, m_PvpBattlePointIcon, m_PvpBattlePointText,
           m_RankText, m_UpRankText, m_UpRankIcon, m_FaceIconPrefab, m_ListPos);
    OPTIONAL_FIELDS(m_DownRankText, m_DownRankIcon);
    OPERATIONS(OnBackBtnPressed, OnTarvexLvUpBtnPressed, OnPilotLvUpBtnPressed);
}

void UIPVPResultPanel::ShowEnd(const VersusEnd& end)
{
    object().setOn(true);
    SetupPanel(end.isWin, end.rank, end.rankDifference);
    SetRewardList(end.team);
}

void UIPVPResultPanel::SetupPanel(bool isWin, int curRank, int rankDiff)
{
    show(m_WinTitle, isWin);
    for (const Ref<SceneObject>& part : {m_LoseTitle, m_TarvexLevelUpBtn, m_PilotLevelUpBtn}) show(part, !isWin);
    // Only a gain in rank is displayed: with a difference of 3 the arrow and "3" appear, with 0 or
    // -2 both stay hidden, although the number is still written.
    show(m_UpRankText, rankDiff > 0);
    show(m_UpRankIcon, rankDiff > 0);
    show(m_DownRankText, false);
    show(m_DownRankIcon, false);
    write(m_RankText, curRank);
    write(m_UpRankText, rankDiff);
}

void UIPVPResultPanel::SetRewardList(const std::vector<PvpTeamUnitSlot>& unitList)
{
    for (size_t i = 0; i < unitList.size(); ++i) {
        // Icons are copied from the prefab only when the list has run out of them, so a second
        // call reuses those made before.
        if (i == m_FaceIconList.size()) m_FaceIconList.push_back(&SceneObject::copy(*m_FaceIconPrefab, *m_ListPos));
        m_FaceIconList[i]->SetPvpUnitInfo(&unitList[i]);
        m_FaceIconList[i]->SetPvpCoin(COINS_EACH);
    }
    // Without a picture for the coin the icon is hidden, but the amount is still written.
    const DynLoadedInlineTexture2D* coin = headOf(ResourceDataEnum::ITEM, GameConfig::PVP_POINT_ITEMID);
    show(m_PvpBattlePointIcon, coin);
    if (coin) showPicture(*m_PvpBattlePointIcon, coin);
    // A team of three gets 3 * 5 = 15.
    write(m_PvpBattlePointText, COINS_EACH * int(unitList.size()));
}

void UIPVPResultPanel::OnBackBtnPressed() { leaveBattleFor("ColiseumPanel"); }
void UIPVPResultPanel::OnTarvexLvUpBtnPressed() { leaveBattleFor("TarvexListPanel"); }
void UIPVPResultPanel::OnPilotLvUpBtnPressed() { leaveBattleFor("PilotListPanel"); }
