/*
 * Fills a player's cell from plain values in one call. SetupBtn turns the face's id into a picture
 * by way of faceOf, keeps the id for FaceIconId(), and then sets the marks, the VIP parts, the
 * level and the names.
 */
#include "game/ui/widgets/ui_player_face_icon.h"

#include "engine/render/text.h"
#include "engine/text/format.h"
#include "engine/ui/button.h"
#include "game/tables/gift_info.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/record_heads.h"
#include "game/ui/widgets/ui_char_rare_image.h"

DESCRIBE(UIPlayerFaceIcon)
{
    FIELDS(m_FaceIcon);
    OPTIONAL_FIELDS(m_SelectIcon, m_IconBtn, m_VipFrame, m_VipTag, m_VipText, m_ServerName, m_PlayerName, m_GuildName,
                    m_LevelText, m_LevelObject);
}

// An icon id does not tell its kind, so the kinds are tried in this order and the first head found
// wins: an id that both a unit and an item have gives the unit. Null if none has a head.
static const DynLoadedInlineTexture2D* faceOf(int iconId)
{
    for (ResourceDataEnum kind :
         {ResourceDataEnum::CHAR, ResourceDataEnum::ITEM, ResourceDataEnum::PILOT, ResourceDataEnum::SHIP_CAPTAIN})
        if (const DynLoadedInlineTexture2D* head = headOf(kind, iconId)) return head;
    return nullptr;
}

void UIPlayerFaceIcon::SetupBtn(int iconId, bool isSelect, int vipLevel, const std::string& serverName,
                                const std::string& playerName, const std::string& guildName, int playerLevel)
{
    showPicture(*m_FaceIcon, faceOf(iconId));
    m_FaceIconId = iconId;
    show(m_SelectIcon, isSelect);
    // The frame decides for tag and text too: without it they stay untouched. Level 0 shows the
    // frame without the tag, -1 neither.
    if (m_VipFrame) {
        m_VipFrame->SetByRare(VIPInfo::GetDisplayframeIndex(vipLevel));
        show(m_VipFrame, vipLevel >= 0);
        show(m_VipTag, vipLevel >= 1);
        write(m_VipText, vipLevel < 1 ? "# !" : format(": {0}", vipLevel));
    }
    show(m_LevelObject, playerLevel >= 0);
    write(m_LevelText, playerLevel);
    write(m_ServerName, serverName);
    write(m_PlayerName, literalText(playerName));
    write(m_GuildName, literalText(guildName));
}
