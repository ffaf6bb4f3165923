/*
 * Writes the list of past fights: SetupPanel picks the title and the empty notice and has the row
 * list call SetSlot for its entries. SetSlot sets each part of a row anew, so a row may be filled
 * again with another entry. isPvp tells the arena from raids in both, so one list must hold fights
 * of one kind.
 */
#include "game/team/ui_coliseum_history_panel.h"

#include "engine/render/text.h"
#include "engine/text/format.h"
#include "game/account/battles/pvp_battle_result.h"
#include "game/account/server_clock.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_face_icon.h"
#include "texts/UIText.h"

DESCRIBE(UIColiseumHistorySlot)
{
    FIELDS(m_FaceIcon, m_Icon_Def_W, m_Icon_Def_L, m_Icon_Atk_W, m_Icon_Atk_L, m_Icon_ExpeditionAtk_W,
           m_Icon_ExpeditionAtk_L, m_PlayerName, m_Time, m_RankText, m_RankTitleText, m_RankObj, m_RankNoneIcon,
           m_UpIcon, m_DownIcon);
}
DESCRIBE(UIColiseumHistoryPanel) { FIELDS(m_PvpTitle, m_ExpeditionTitle, m_NoBattles, m_HistorySlotList); }

// In the largest unit of which more than one has passed.
static std::string howLongAgo(Span ago)
{
    // After 49 hours the days are taken, with a 2 before their text. At one second or less no
    // branch is taken, and the piece stays empty.
    std::string piece;
    if (ago.totalDays() > 1)
        piece = std::to_string(int(ago.totalDays())) + say(UIText::DAYS_AFTER);
    else if (ago.totalHours() > 1)
        piece = std::to_string(int(ago.totalHours())) + say(UIText::HOURS_AFTER);
    else if (ago.totalMinutes() > 1)
        piece = std::to_string(int(ago.totalMinutes())) + say(UIText::MINUTES_AFTER);
    else if (ago.totalSeconds() > 1)
        piece = std::to_string(int(ago.totalSeconds())) + say(UIText::SECONDS_AFTER);
    return say(UIText::AGO, piece);
}

void UIColiseumHistorySlot::SetSlot(const PvpBattleHistory& entry, bool isPvp)
{
    m_FaceIcon->SetPvpUnitInfo(&entry.HeadIconUnit);
    write(m_PlayerName, literalText(entry.TargetName));
    write(m_Time, howLongAgo(serverTime() - entry.HistoryDateTime));

    // Together with isPvp these light exactly one of the six icons: a raid that the player began
    // and lost shows m_Icon_ExpeditionAtk_L. Defences share one pair for both kinds.
    const bool hasAttacked = entry.IsAttacker == 1, hasWon = entry.hasPlayerWon();
    show(m_Icon_Atk_W, hasAttacked && hasWon && isPvp);
    show(m_Icon_Atk_L, hasAttacked && !hasWon && isPvp);
    show(m_Icon_ExpeditionAtk_W, hasAttacked && hasWon && !isPvp);
    show(m_Icon_ExpeditionAtk_L, hasAttacked && !hasWon && !isPvp);
    show(m_Icon_Def_W, !hasAttacked && hasWon);
    show(m_Icon_Def_L, !hasAttacked && !hasWon);

    show(m_RankTitleText, isPvp);
    show(m_RankObj, isPvp && entry.RankDiff);
    show(m_RankNoneIcon, isPvp && !entry.RankDiff);
    show(m_UpIcon, isPvp && entry.RankDiff > 0);
    show(m_DownIcon, isPvp && entry.RankDiff < 0);
    // The sign comes with the number: 3 is written in green, -2 in red.
    write(m_RankText, format("<color={0}>{1}</color>", entry.RankDiff > 0 ? "#5AD19A" : "#E5604D", entry.RankDiff));
}

void UIColiseumHistoryPanel::SetupPanel(const std::vector<PvpBattleHistory>& list, bool isPvp)
{
    show(m_PvpTitle, isPvp);
    show(m_ExpeditionTitle, !isPvp);
    show(m_NoBattles, list.empty());
    m_HistorySlotList->Fill<UIColiseumHistorySlot>(
        list, [isPvp](UIColiseumHistorySlot& row, const PvpBattleHistory& entry) { row.SetSlot(entry, isPvp); });
}
