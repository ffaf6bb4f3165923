/*
 * Draws one friend as a box that can be picked. SetupSlot fills it and keeps the friend code and
 * whether he can be chosen, while SetSelectSlot changes only the marks of the choice.
 */
#include "game/team/ui_star_war_friend_select_box.h"

#include "engine/render/text.h"
#include "engine/ui/button.h"
#include "game/account/social/social_records.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_face_icon.h"

DESCRIBE(UIStarWarFriendSelectBox)
{
    FIELDS(m_SlotBtn, m_UnitFace, m_FriendName, m_FriendVip, m_FriendPower, m_VipTag, m_Chosen);
}

void UIStarWarFriendSelectBox::SetupSlot(const NetFriendInfo& friendInfo, bool isCanSelect, bool isOnExpedition)
{
    m_CanSelect = isCanSelect;
    m_FriendCode = friendInfo.FriendCode;
    // A nickname is free text, so it is written literally and not read as markup like the color
    // tags used in other labels.
    write(m_FriendName, literalText(friendInfo.Nickname));
    write(m_FriendVip, friendInfo.VipLevel);
    show(m_VipTag, friendInfo.VipLevel >= 1);
    write(m_FriendPower, friendInfo.GetLeaderBattlePoint());
    m_UnitFace->SetUnitInfo(friendInfo.LeaderUnit.get());
    // Names the kind of block that the icon stands for, and is set before setCanSelect.
    m_UnitFace->m_CantSeletType = isOnExpedition ? SelectGridPanelType::Expedition : SelectGridPanelType::Resources;
    m_UnitFace->setCanSelect(isCanSelect);
}

void UIStarWarFriendSelectBox::SetSelectSlot(bool isSelect)
{
    m_UnitFace->setSelected(isSelect);
    show(m_Chosen, isSelect);
}
