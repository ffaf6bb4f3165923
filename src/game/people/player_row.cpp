/*
 * Fills a list row from whatever is known of a player. Both ways in end in Show(PlayerLook), which
 * writes the texts, the rank and the face; the one for a full record then adds the party and keeps
 * the record. That record decides what a press on the face does: it opens the card directly, or
 * else the player is looked up by friend code.
 */
#include "game/people/player_row.h"

#include "engine/render/text.h"
#include "engine/ui/button.h"
#include "game/account/roster/net_unit_info.h"
#include "game/account/runtime_data_manager.h"
#include "game/account/social/social_records.h"
#include "game/core/text/spans.h"
#include "game/core/text/text_res_lang.h"
#include "game/people/open_player.h"
#include "game/tables/units/unit_info.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/record_picture.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_char_rare_image.h"
#include "game/ui/widgets/ui_player_face_icon.h"

DESCRIBE(PlayerRow)
{
    FIELDS(m_Name);
    OPTIONAL_FIELDS(m_Face, m_Level, m_Power, m_Guild, m_LastSeen, m_RankText, m_RankIcon, m_Party);
}

void PlayerRow::Show(const PlayerLook& look)
{
    m_FriendCode = look.FriendCode;
    // A row can be filled again, and a record left from before would open the wrong player's card.
    m_Player = nullptr;
    m_Name->setText(literalText(look.Name));
    write(m_Guild, literalText(look.GuildName));
    write(m_Level, look.Level ? std::to_string(*look.Level) : "");
    write(m_Power, look.Power ? std::to_string(*look.Power) : "");
    // Without a date the player counts as online.
    const Span ago = look.LastSeen.value_or(Date()) == Date() ? Span() : state().ServerDateTime - *look.LastSeen;
    write(m_LastSeen, look.LastSeen ? agoText(ago) : "");
    // Compares the wording, not the time: a span that reads the same as no time at all counts as
    // online.
    if (m_LastSeen) m_LastSeen->setStyle(agoText(ago) == agoText({}) ? "good" : "quiet");
    // Titles start at 0 and the pictures at 1, so title 0 shows picture 1.
    if (look.RankTitle && m_RankIcon) m_RankIcon->SetByRare(*look.RankTitle + 1);
    write(m_RankText, look.RankTitle ? TextResLang::get(TextResGroupEnum::PlayerRank, *look.RankTitle) : "");
    if (!m_Face) return;
    // The face gets the level only when the layout has no label for it; -1 means none.
    m_Face->SetupBtn(look.FaceIconId, false, look.VipLevel, {}, {}, {}, m_Level ? -1 : look.Level.value_or(-1));
    // Without this, each refill would add one more handler and a press would run them all.
    m_Face->m_IconBtn->onClick->removeAll();
    m_Face->m_IconBtn->onClick->add(this, [this] { OnFaceBtnPress(); });
}

void PlayerRow::Show(const std::shared_ptr<NetFriendInfo>& player)
{
    Show({.FriendCode = player->FriendCode,
          .Name = player->Nickname,
          .GuildName = player->GuildName,
          .FaceIconId = player->FaceIconId,
          .VipLevel = player->VipLevel,
          .Level = player->Level,
          .Power =
              player->GetLeaderBattlePoint() + player->GetMemberOneBattlePoint() + player->GetMemberTwoBattlePoint(),
          .RankTitle = player->RankTitle(),
          .LastSeen = player->LastUpdateTime});
    // Must come after the call above, which resets it.
    m_Player = player;
    const NetUnitInfo* const party[] = {player->LeaderUnit.get(), player->MemberOneUnit.get(),
                                        player->MemberTwoUnit.get()};
    // A layout may have fewer pictures than three or none at all, and then the rest of the party
    // is left out.
    for (size_t seat = 0; seat < std::min(m_Party.size(), std::size(party)); ++seat) {
        // An empty seat, or a unit without character data, hides its picture.
        const CharInfo* unit = party[seat] ? party[seat]->charInfo() : nullptr;
        show(m_Party[seat], unit);
        if (unit) m_Party[seat]->Show(unit->headIconRef);
    }
}

void PlayerRow::OnFaceBtnPress()
{
    if (m_Player)
        popups().PopupFriendInfo(m_Player);
    else
        openPlayer(m_FriendCode);
}
