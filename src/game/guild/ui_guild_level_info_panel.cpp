/*
 * Lists the guild's current level and those above it, and lets the master buy the next one. The
 * panel looks up the player's rank, picks the levels and fills the rows; each row copies the guild
 * level and the rank, and draws its text from them. A successful purchase goes back to the panel's
 * SetupPanel, which refills all rows so that none keeps the old level.
 */
#include "engine/math/color.h"
#include "engine/object/component.h"
#include "engine/text/format.h"
#include "engine/ui/label.h"
#include "game/core/config/game_config.h"
#include "game/guild/own_guild.h"
#include "game/net/guild_manager.h"
#include "game/tables/guild_info.h"
#include "game/tables/static_res_manager.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/widgets/parts.h"
#include "texts/GuildDescText.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

// A guild level with its benefits and its cost.
class UIGuildLevelInfoSlot : public Component {
public:
    void SetupSlot(Ref<GuildLevelInfo> levelInfo, int curGuildRank);
    void OnMoreInfoBtnPress() { SetupInfo(true); }
    void OnCloseInfoBtnPress() { SetupInfo(false); }
    void OnLevelUpBtnPress();

private:
    void SetupInfo(bool isOpen);

    Ref<GuildLevelInfo> m_Info;
    // Copied in SetupSlot, so opening and closing the details compares with the level at the last
    // fill.
    int CurLevel = 0; // of the guild
    int m_CurGuildRank = 0;

    // ---- authored
    Ref<UILabel> m_LevelText, m_LevelInfoText;
    Ref<SceneObject> m_Current; // frame around the current level
    Ref<SceneObject> m_MoreInfoBtn, m_CloseInfoBtn, m_LevelUpBtn, m_CantLevelUpBtn;

    DESCRIBED(UIGuildLevelInfoSlot, Component)
};

// The guild's current level and all higher ones. Only the master can raise it; it costs guild stores.
class UIGuildLevelInfoPanel : public Component {
public:
    void SetupPanel(bool isLevelUp); // true plays the effect for a new level

protected:
    void enabled() override { SetupPanel(false); }

private:
    Ref<RowList> m_GuildList;
    Ref<SceneObject> m_LevelUpEffect;
    int curGuildRank = 0;

    DESCRIBED(UIGuildLevelInfoPanel, Component)
};

DESCRIBE(UIGuildLevelInfoSlot)
{
    FIELDS(m_LevelText, m_LevelInfoText, m_Current, m_MoreInfoBtn, m_CloseInfoBtn, m_LevelUpBtn, m_CantLevelUpBtn);
    OPERATIONS(OnMoreInfoBtnPress, OnCloseInfoBtnPress, OnLevelUpBtnPress);
}
DESCRIBE(UIGuildLevelInfoPanel) { FIELDS(m_GuildList, m_LevelUpEffect); }

// Null without a guild or while its overview is absent. The pointer borrows from the guild's
// record, so callers ask again instead of storing it.
static const GuildOverview* overview()
{
    const auto guild = GuildManager::I()->MyGuild();
    return guild && guild->m_GuildOverview ? &*guild->m_GuildOverview : nullptr;
}

// ---- a level

void UIGuildLevelInfoSlot::SetupSlot(Ref<GuildLevelInfo> levelInfo, int curGuildRank)
{
    m_Info = std::move(levelInfo);
    m_CurGuildRank = curGuildRank;
    CurLevel = overview() ? overview()->Level : 0;
    write(m_LevelText, format("{0}{1}", say(UIText::LEVEL), m_Info->guildLevel));
    show(m_Current, m_Info->guildLevel == CurLevel);
    const bool isMaster = curGuildRank >= GameConfig::GUILD_MASTER_RANK;
    // Levels can't be skipped: for the master of a level 3 guild, row 4 gets the working button,
    // row 5 and above the blocked one, and row 3 none. Other members see neither.
    show(m_LevelUpBtn, isMaster && m_Info->guildLevel == CurLevel + 1);
    show(m_CantLevelUpBtn, isMaster && m_Info->guildLevel > CurLevel + 1);
    // Comes last, since the text depends on m_Info and CurLevel. It also folds a row that was left
    // open before a refill.
    SetupInfo(false);
}

void UIGuildLevelInfoSlot::SetupInfo(bool isOpen)
{
    show(m_MoreInfoBtn, !isOpen);
    show(m_CloseInfoBtn, isOpen);
    const auto coloured = [](const char* color, const std::string& words) {
        return format("<color={0}>{1}</color>", color, words);
    };
    const bool isCurrent = m_Info->guildLevel == CurLevel;
    // Holds for every higher level whose cost the stores cover, not just the next. With 500 in
    // store at level 3, a level 4 for 400 turns lime and a level 5 for 900 stays plain.
    const bool isPayable =
        overview() && overview()->GuildResource >= m_Info->reqResource && CurLevel < m_Info->guildLevel;
    std::string members = say(GuildDescText::MEMBERS, m_Info->memberMaxCount);
    std::string stores = say(GuildDescText::STORES_NEEDED, m_Info->reqResource);
    if (isCurrent) members = coloured("lightblue", members);
    if (isCurrent || isPayable) stores = coloured("lime", stores);
    // The text is built anew on each toggle, so closing drops the extra lines without having to
    // cut them out.
    std::string words = members + stores;
    if (isOpen) {
        // A benefit of zero gets no line.
        if (m_Info->guildQuestPointBonus > 0) words += say(GuildDescText::QUEST_POINTS, m_Info->guildQuestPointBonus);
        if (m_Info->GBFStageTimeLimit > 0) words += say(GuildDescText::FRONT_TIME, m_Info->GBFStageTimeLimit);
        if (m_Info->guildShopCount > 0) words += say(GuildDescText::SHOP_GOODS, m_Info->guildShopCount);
    }
    write(m_LevelInfoText, words);
}

void UIGuildLevelInfoSlot::OnLevelUpBtnPress()
{
    const auto guild = GuildManager::I()->MyGuild();
    if (!guild || !guild->m_GuildOverview) return;
    // The stores are read afresh here, as they may have changed since the row was filled; the rank
    // is the one from the last fill. Short stores are reported before a lacking rank.
    if (guild->m_GuildOverview->GuildResource < m_Info->reqResource) {
        popups().Confirm(say(PopupText::GUILD_STORES_SHORT));
        return;
    }
    if (m_CurGuildRank < GameConfig::GUILD_MASTER_RANK) {
        popups().Confirm(say(PopupText::GUILD_MASTER_ONLY));
        return;
    }
    // The reply is tied to the panel and not to this row, because success refills the list that
    // the row belongs to.
    auto* table = object().getAbove<UIGuildLevelInfoPanel>();
    if (GameConfig::EnableOnlineMode)
        return GuildManager::I()->LevelUp({table, [table](bool isDone) {
                                               if (isDone)
                                                   table->SetupPanel(true);
                                               else
                                                   popups().Confirm(say(PopupText::GUILD_FAILED));
                                           }});
    // Offline there is no reply to wait for: the level rises in the local record, and the refill
    // then starts from it.
    ++guild->m_GuildOverview->Level;
    table->SetupPanel(true);
}

// ---- all of them

void UIGuildLevelInfoPanel::SetupPanel(bool isLevelUp)
{
    // Must precede the fill, which passes curGuildRank to each row.
    updateOwnRank(curGuildRank);
    show(m_LevelUpEffect, false); // restarts the effect
    show(m_LevelUpEffect, isLevelUp);
    std::vector<Ref<GuildLevelInfo>> levels;
    for (const Ref<GuildLevelInfo>& level : StaticResManager::GetInfoList<GuildLevelInfo>())
        if (overview() && level->guildLevel >= overview()->Level) levels.push_back(level);
    m_GuildList->Fill<UIGuildLevelInfoSlot>(
        levels,
        [this](UIGuildLevelInfoSlot& row, const Ref<GuildLevelInfo>& level) { row.SetupSlot(level, curGuildRank); });
}
