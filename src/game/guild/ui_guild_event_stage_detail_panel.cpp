/*
 * Draws one boss from the record the caller passes in and leads on to the panel where the fight is
 * prepared. SetupPanel is the entry: it stores its arguments, renews the title and fills the page,
 * while its helpers add the stage's data and the time limits from GuildManager's records.
 * OnStartBtnPress hands the stored stage, index and record on, so SetupPanel has to run before
 * that button is used.
 */
#include "game/guild/ui_guild_event_stage_detail_panel.h"

#include "engine/ui/button.h"
#include "engine/ui/slider.h"
#include "game/account/server_clock.h"
#include "game/core/text/text_res_lang.h"
#include "game/guild/guild_ranking.h"
#include "game/guild/ui_select_event_stage_tarvex_panel.h"
#include "game/net/guild_manager.h"
#include "game/tables/guild_info.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/unit_info.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/framework/ui_fade_panel.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_card_graphic_image.h"
#include "game/ui/widgets/ui_char_element_type.h"
#include "game/ui/widgets/ui_char_rare_image.h"
#include "game/ui/widgets/ui_inv_item_slot.h"
#include "texts/PanelTitleText.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

DESCRIBE(UIGuildEventStageDetailPanel)
{
    FIELDS(m_BossImage, m_BossElement, m_TarvexSeriesIcon, m_BossName, m_BossInfoText, m_AttackLimitText, m_BossHpText,
           m_PlayCountText, m_CurTimeLimitText, m_NextTimeLimitText, m_BossHpBar, m_KilledIcon, m_StartBtn, m_ItemList,
           m_RankSlotList, m_GrayMat, m_SelectTarvexPanel);
    OPERATIONS(OnStartBtnPress);
}

void UIGuildEventStageDetailPanel::enabled()
{
    // Indexed by the value of GuildEventStageType, so the order here must follow that enum.
    constexpr TextName<> TITLES[] = {PanelTitleText::EASY, PanelTitleText::NORMAL, PanelTitleText::HARD};
    UIMiddlePanel::ShowPanelTitle(true, say(TITLES[size_t(m_PanelType)]));
}

void UIGuildEventStageDetailPanel::SetupPanel(Ref<StageInfo> stage, const GuildBattleFrontSingleBossRecord& record,
                                              int bossIndex, GuildEventStageType type)
{
    m_SelectStageInfo = std::move(stage);
    m_BossRecord = record;
    m_Index = bossIndex;
    m_PanelType = type;
    // Called by hand because the panel may already have been enabled with the title of the path
    // shown before; m_PanelType has to be set first.
    enabled();
    if (m_SelectStageInfo) ShowStage();

    const bool stands = record.BossHPDisplay > 0;
    // BossHPDisplay is a percentage and the bar takes a fraction: 37 gives 0.37. Dividing by a
    // plain 100 would cut that to 0.
    m_BossHpBar->setValueQuietly(record.BossHPDisplay / 100.0);
    write(m_BossHpText, std::to_string(record.BossHPDisplay) + "%");
    write(m_PlayCountText, int(record.m_BossDamageRecord.size()));
    std::vector<GuildMerit> merits;
    for (const GuildBattleFrontMemberRecord& member : record.m_BossDamageRecord)
        merits.push_back({member.MemberFriendCode, member.DamageDeal});
    m_RankSlotList->Show(merits);
    // At 0 health the button is disabled, the mark shown and the picture given m_GrayMat. The null
    // material takes the grey away again, since the same panel serves one boss after another.
    m_StartBtn->setInteractable(stands);
    show(m_KilledIcon, !stands);
    m_BossImage->setMaterial(stands ? nullptr : m_GrayMat);
    ShowTimeLimit();
}

void UIGuildEventStageDetailPanel::ShowStage()
{
    const StageInfo& stage = *m_SelectStageInfo;
    m_BossElement->SetByElementType(stage.bossElement);
    if (stage.bossModelInfo) {
        write(m_BossName, stage.bossModelInfo->DisplayName());
        m_BossImage->SetCardGraphic(stage.bossModelInfo.get());
    }
    m_ItemList->Fill<UIInvItemSlot>(
        stage.rewardRandomItems, [](UIInvItemSlot& slot, const RewardItemRec& reward) { slot.SetItemInfo(&reward); });
    const auto setting = GuildManager::I()->BattleFrontSetting;
    const GuildBattleFrontInfo* front = setting ? setting->battleFrontInfo() : nullptr;
    // The lists hold one text number for each boss; an index past the end gives an empty text
    // instead of reading outside the list.
    const auto wordsOf = [this](const std::vector<int>& numbers) {
        constexpr auto GROUP = TextResGroupEnum::GuildBattleFrontDesc;
        return size_t(m_Index) < numbers.size() ? TextResLang::get(GROUP, numbers[size_t(m_Index)]) : "";
    };
    // What comes from the stage is drawn by now; only the icon and texts of the front need its
    // setting.
    if (!front) return;
    m_TarvexSeriesIcon->SetByRare(front->TitleSpriteId);
    write(m_BossInfoText, wordsOf(front->DescNameId));
    write(m_AttackLimitText, wordsOf(front->TipsNameId));
}

// A higher guild level gives its members more time in the fight.
void UIGuildEventStageDetailPanel::ShowTimeLimit()
{
    const auto guild = GuildManager::I()->MyGuild();
    if (!guild || !guild->m_GuildOverview) return;
    const auto limitAt = [](int level) {
        const auto* rights = StaticResManager::GetInfoByID<GuildLevelInfo>(level);
        // Reached for the level above the highest in the table, which is how the second text says
        // that there is no more time to gain.
        if (!rights) return say(UIText::GUILD_AT_TOP);
        const Span limit = Span::ofSeconds(rights->GBFStageTimeLimit);
        return say(UIText::GUILD_FRONT_TIME, limit.minutes(), limit.seconds(), level);
    };
    write(m_CurTimeLimitText, limitAt(guild->m_GuildOverview->Level));
    write(m_NextTimeLimitText, limitAt(guild->m_GuildOverview->Level + 1));
}

void UIGuildEventStageDetailPanel::OnStartBtnPress()
{
    const auto setting = GuildManager::I()->BattleFrontSetting;
    const WindowState window = setting ? setting->IsEventOpen(serverTime()) : WINDOW_OVER;
    if (window != WINDOW_OPEN) {
        popups().Confirm(say(window == WINDOW_AHEAD ? PopupText::EVENT_NOT_STARTED : PopupText::EVENT_OVER));
        return;
    }
    UIMiddlePanel::Instance()->ShowPanel(m_SelectTarvexPanel->object().getAbove<UIFadePanel>());
    m_SelectTarvexPanel->UpdateDetailBoxes(m_SelectStageInfo, m_Index, m_BossRecord);
}
