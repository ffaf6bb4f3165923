/*
 * Runs the page of a timed egg event: it shows the promoted machine with the pilots who suit it,
 * sells draws of one or ten eggs and ranks the players. Each time the page is enabled it picks the
 * running activity into m_RunningData, on which the buttons depend, and switches itself off if
 * there is none. What is already known is shown first, and opening the page asks for the ranking
 * only while the cached list is empty. A draw that goes through asks for it again, and
 * ReloadDisplay then writes list, points and place together.
 */
#include "engine/math/random.h"
#include "game/account/claims.h"
#include "game/account/events/activity_records.h"
#include "game/account/events/eggs.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/account/social/social_records.h"
#include "game/events/ui_event_center_panel.h"
#include "game/net/commands/activity_shop_commands.h"
#include "game/net/commands/event_commands.h"
#include "game/net/commands/ranking_commands.h"
#include "game/net/sending.h"
#include "game/people/ui_world_boss_rank_slot.h"
#include "game/prizes/claim_prizes.h"
#include "game/prizes/event_time.h"
#include "game/prizes/ui_ranking_reward_panel.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"
#include "game/team/member_records.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_card_graphic_image.h"
#include "game/ui/widgets/ui_char_element_type.h"
#include "game/ui/widgets/ui_char_rare_image.h"
#include "game/ui/widgets/ui_tarvex_icon.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

static void goToMember(const Component& from, CharacterPanelType kind, int id)
{
    // The command is a screen name, then ".Select " and the id, so for id 12 it ends in ".Select
    // 12". The component must sit below a UIEventCenterPanel, since the result of the search is
    // used unchecked.
    from.object().getAbove<UIEventCenterPanel>()->GoTo(screenOf(kind, id) + ".Select " + std::to_string(id));
}

// A pilot who has a bonus with the promoted machine.
class TimedEggPilot : public Component {
public:
    void Show(PilotInfo* pilot)
    {
        // Kept for OnPress, which gets no argument that tells it whose icon was pressed.
        m_PilotId = pilot->pilotInfoId;
        m_Icon->SetupBtn(pilot, isOwned(recordOf(*pilot)), -1, -1);
    }
    void OnPress() { goToMember(*this, CharacterPanelType::Pilot, m_PilotId); }

private:
    int m_PilotId = 0;
    Ref<UITarvexIcon> m_Icon;

    DESCRIBED(TimedEggPilot, Component)
};
DESCRIBE(TimedEggPilot)
{
    FIELDS(m_Icon);
    OPERATIONS(OnPress);
}

// Eggs with better chances for one machine, and a ranking of the players who open the most. There is no show: the
// prizes come in a notice.
class UITimedDrawEggEventPanel : public Component {
public:
    void OnDrawOneBtnPress() { Draw(1); }
    void OnDrawTenBtnPress() { Draw(10); }
    void OnDetailBtnPress()
    {
        if (m_RunningData) goToMember(*this, CharacterPanelType::Tarvex, m_RunningData->PromoteCharInfoId);
    }
    void OnSkillBtnPress()
    {
        if (m_RunningData)
            object().getAbove<UIEventCenterPanel>()->GoTo("TarvexSkillPanel.SetSelectedCharInfo " +
                                                          std::to_string(m_RunningData->PromoteCharInfoId));
    }
    void OpenResultPanel(int index) { start(OpenPrizes(index)); }

protected:
    void enabled() override
    {
        // The labels, the red points and the check in Draw all take the price from the same call,
        // so they agree with each other.
        write(m_DrawOnePrice, Eggs::priceOf(true, 1));
        write(m_DrawTenPrice, Eggs::priceOf(true, 10));
        const auto& all = state().TimedDrawEggDataList;
        // Entries may be null, and the first running one is taken if several run at once.
        const auto running = std::ranges::find_if(all, [](const auto& one) { return one && one->IsRunning(); });
        m_RunningData = running == all.end() ? nullptr : *running;
        if (!m_RunningData) return object().setOn(false);
        write(m_EventTime, eventTimeText(m_RunningData->StartTime, m_RunningData->EndTime));
        SetupTarvex(m_RunningData->PromoteCharInfoId);
        // std::exchange stores the new start time and hands back the old one, so the test is true
        // once for each season. Without the reset, a panel kept from the season before would still
        // show its list and place, and the filled list would keep the request below from going
        // out.
        if (std::exchange(m_RankedSince, m_RunningData->StartTime) != m_RunningData->StartTime) { // a new race
            m_CacheList.clear();
            m_MyRank = -1;
            m_HasAnswer = false;
        }
        ReloadDisplay();
        // A ranking that came back empty is asked for again at the next opening.
        if (m_CacheList.empty()) start(FetchServerData());
    }

private:
    // ---- the machine, and who flies it best

    void SetupTarvex(int unitId)
    {
        // An unknown id gives null: the three pictures are hidden, the name is cleared and the
        // pilot list is filled with nobody.
        CharInfo* unit = StaticResManager::GetInfoByID<CharInfo>(unitId);
        show(m_TarvexImage, unit);
        show(m_TarvexElementType, unit);
        show(m_TarvexRareImage, unit);
        write(m_TarvexName, unit ? unit->DisplayName() : "");
        std::vector<std::pair<int, PilotInfo*>> pilots;
        if (unit) {
            m_TarvexImage->SetCardGraphic(unit);
            m_TarvexElementType->SetByElementType(unit->defaultDamageElementType);
            m_TarvexRareImage->SetByRare(unit->rare + 1);
            // Collects every skill entry that names this machine, so a pilot with two such entries
            // gets two icons.
            for (const Ref<PilotInfo>& pilot : StaticResManager::GetInfoList<PilotInfo>())
                for (const PilotSkilledInfo& skill : pilot->skilledInfo)
                    if (skill.targetChar && skill.targetChar->InfoId() == unitId)
                        pilots.emplace_back(skill.displayPercent, pilot.get());
            // The highest percentage comes first, and equal ones keep the order of the table: 10,
            // 25, 10 becomes the second, the first, the third.
            std::ranges::stable_sort(pilots, std::greater(), &std::pair<int, PilotInfo*>::first);
        }
        m_PilotIconList->Fill<TimedEggPilot>(pilots,
                                             [](TimedEggPilot& icon, const auto& pilot) { icon.Show(pilot.second); });
    }

    // ---- the ranking

    Task FetchServerData()
    {
        Sending<CmdGetRankInfo> ranking;
        ranking->Type = RankingType::TimedDrawEggRank;
        co_await ranking.send();
        // After a failure the old list, place and m_HasAnswer stay as they were, and the display
        // is refreshed all the same.
        if (!ranking.failed()) {
            m_CacheList.clear();
            for (const auto& place : ranking.result().RankNetGroup.GetNetObjectList()) m_CacheList.push_back(*place);
            std::ranges::sort(m_CacheList, {}, &NetRankInfo::Rank);
            m_MyRank = ranking.result().MyRank.Rank;
            m_HasAnswer = true;
        }
        // Sent whatever became of the ranking. Its result is not read here, because ReloadDisplay
        // takes the points from the record groups of the account.
        Sending<CmdGetServerRecordSimple> total;
        co_await total.send();
        ReloadDisplay();
    }
    static int PointsIn(const NetObjectGroup<NetRecordSimpleInfo>& records)
    {
        const auto record = records.GetNetObject(int(Feature::TIMED_DRAW_EGG));
        // Without a record the score reads 0.
        return record ? record->RecordCounter : 0;
    }
    void ReloadDisplay()
    {
        m_RankingSlotList->Fill<UIWorldBossRankSlot>(
            m_CacheList, [](UIWorldBossRankSlot& row, const NetRankInfo& place) { row.SetupSlot(place); });
        // An empty list may only mean that the answer is still on its way, so the text waits for
        // an answer. Without online mode it appears at once.
        show(m_NoRanking, m_CacheList.empty() && (m_HasAnswer || !GameConfig::EnableOnlineMode));
        m_DrawOneRedPoint->setOn(player().Pibocoin >= Eggs::priceOf(true, 1));
        m_DrawTenRedPoint->setOn(player().Pibocoin >= Eggs::priceOf(true, 10));
        write(m_ServerScore, say(UIText::SERVER_POINTS, PointsIn(account().serverRecordSimpleGroup)));
        write(m_CurScore, say(UIText::MY_POINTS, PointsIn(account().recordSimpleGroup)));
        // Places count from 0: 0 is shown as 1 and 999 as 1000, while -1 and anything from 1000 up
        // read as not listed.
        const bool isListed = m_MyRank >= 0 && m_MyRank < 1000;
        write(m_CurRank, say(UIText::MY_PLACE, isListed ? std::to_string(m_MyRank + 1) : say(UIText::NOT_LISTED)));
    }
    Task OpenPrizes(int index)
    {
        Sending<CmdGetRankPrizeInfo> prizes;
        prizes->Type = RankingType::TimedDrawEggRank;
        co_await prizes.send(); // when it fails, two of the three lists are still there
        m_RankingRewardPanel->SetupPanel(RankingType::TimedDrawEggRank, index);
    }

    // ---- eggs

    void Draw(int count)
    {
        // A press while the last draw is unfinished does nothing, so quick taps don't send a
        // second one. The test of m_RunningData also lets Ask use it unchecked.
        if (!m_RunningData || !m_Drawing.done()) return;
        if (player().Pibocoin < Eggs::priceOf(true, count))
            popups().ConfirmNotEnoughPibo(say(PopupText::PIBO_SHORT));
        else
            m_Drawing = start(Ask(count));
    }
    Task Ask(int count)
    {
        Sending<CmdTimedDrawEgg> draw{{.TimedDrawEggId = m_RunningData->TimedDrawEggId, .DrawCount = count}};
        // The callback fills in a result by itself: one amount is rolled and then repeated, so a
        // roll of 7 with ten eggs gives ten entries of 7 shards, which are also added to the
        // account.
        co_await draw.send([&] {
            const ResourceData shards = ResourceData::of(ResourceDataEnum::CHAR_SHARD, 1003, chance().whole(2, 20));
            draw.result().Resources.assign(size_t(count), shards);
            addToAccount(draw.result().Resources);
        });
        // A refused draw shows no prizes and leaves the ranking unasked.
        if (draw.refused()) co_return;
        popups().ConfirmBuyResources(draw.result().Resources, {}, true, true, false);
        start(FetchServerData());
    }

    // Shared ownership keeps the chosen activity alive while the panel holds it, even if the list
    // in state() is replaced meanwhile.
    std::shared_ptr<TimedDrawEggData> m_RunningData;
    std::vector<NetRankInfo> m_CacheList; // asked once in each season, and after each draw
    std::string m_RankedSince;            // when that season began
    // Is -1 until an answer has come, and again when a new season begins.
    int m_MyRank = -1;
    // Tells a ranking that is really empty from one that has not arrived yet.
    bool m_HasAnswer = false;
    TaskHandle m_Drawing;

    // ---- authored
    Ref<UICardGraphicImage> m_TarvexImage;
    Ref<UICharElementType> m_TarvexElementType;
    Ref<UICharRareImage> m_TarvexRareImage;
    Ref<UILabel> m_EventTime, m_TarvexName, m_CurRank, m_CurScore, m_ServerScore, m_DrawOnePrice, m_DrawTenPrice;
    Ref<RowList> m_RankingSlotList, m_PilotIconList;
    Ref<SceneObject> m_DrawOneRedPoint, m_DrawTenRedPoint, m_NoRanking;
    Ref<UIRankingRewardPanel> m_RankingRewardPanel;

    DESCRIBED(UITimedDrawEggEventPanel, Component)
};
DESCRIBE(UITimedDrawEggEventPanel)
{
    FIELDS(m_TarvexImage, m_TarvexElementType, m_TarvexRareImage, m_EventTime, m_TarvexName, m_CurRank, m_CurScore,
           m_ServerScore, m_DrawOnePrice, m_DrawTenPrice, m_RankingSlotList, m_PilotIconList, m_DrawOneRedPoint,
           m_DrawTenRedPoint, m_NoRanking, m_RankingRewardPanel);
    OPERATIONS(OnDrawOneBtnPress, OnDrawTenBtnPress, OnDetailBtnPress, OnSkillBtnPress, OpenResultPanel);
}
