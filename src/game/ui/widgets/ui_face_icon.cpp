/*
 * Draws a portrait with its frame, rarity, stars, level and marks. The setters that show a table
 * record go through Begin, which clears the icon with Reset and then shows the head, so marks must
 * be set after the record. The setters for owned records and collection entries first call the
 * table setter and then overwrite what differs for the player, such as stars and quality. Team
 * icons also take pointer events, which allow dragging after a hold.
 */
#include "game/ui/widgets/ui_face_icon.h"

#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "game/account/inventory_net.h"
#include "game/core/config/game_config.h"
#include "game/tables/item_info.h"
#include "game/tables/ships/ship_captain_info.h"
#include "game/tables/ships/ship_info.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/record_heads.h"
#include "game/ui/widgets/ui_char_element_type.h"
#include "game/ui/widgets/ui_char_rare_image.h"
#include "game/ui/widgets/ui_char_rare_star_bar.h"
#include "game/ui/widgets/wiggle.h"
#include "texts/UIText.h"

DESCRIBE(UIFaceIcon)
{
    FIELDS(m_FaceIcon, m_RareMask, m_RareIcon, m_GrayMat);
    OPTIONAL_FIELDS(m_ElementType, m_PilotRareMask, m_RareStarBar, m_UnitLvBG, m_UnitLv, m_SelectLight,
                    m_SelectLightText, m_InPartyObj, m_PilotBuffText, m_IconBtn, m_Mask, m_PvpCointObj, m_PvpCoinIcon,
                    m_PvpCointText, m_RecommendIcon, m_CantSelectIcon, m_CantSelectText, m_ResetBtn, m_DeadIcon,
                    m_Wiggle);
}

static void showRare(const Ref<UICharRareImage>& image, int rare)
{
    if (image) image->SetByRare(rare);
}

// Clears what is drawn, yet leaves m_IsSelected, m_IsInParty, m_isPilotItem and the ownership
// flags alone: after it the selection light is off while IsSelected() can still be true.
void UIFaceIcon::Reset()
{
    showPicture(*m_FaceIcon, nullptr);
    show(m_ElementType, true); // a pilot has none, so that one hides it
    if (m_ElementType) m_ElementType->SetByElementType(DamageElementType::NONE);
    showRare(m_RareMask, 0);
    if (m_PilotRareMask) m_PilotRareMask->SetInactive();
    ShowStars(0, 0);
    show(m_SelectLight, false);
    show(m_UnitLvBG, false);
    write(m_UnitLv, 0);
    show(m_InPartyObj, false);
    show(m_PilotBuffText, false);
    show(m_PvpCointObj, false);
    show(m_RecommendIcon, false);
    show(m_ResetBtn, false);
    showRare(m_RareIcon, 0);
    m_CharInfoId = 0;
    ShowMask(false, false);
    // The kind goes back to Normal with each reset, so whoever wants another reason shown sets
    // m_CantSeletType afterwards and before setCanSelect(false).
    m_CantSeletType = SelectGridPanelType::Normal;
    setCanSelect(true);
    setDead(false);
    m_DamageElementType = DamageElementType::NONE;
}

bool UIFaceIcon::Begin(CharacterPanelType kind, int id, const DynLoadedInlineTexture2D* head)
{
    Reset();
    // The kind is stored even when the face stays empty; the id is then the 0 that Reset left.
    m_isPilotItem = kind;
    // The table setters pass the address of a member of their record, so head is null just when
    // the record is; after a true they read the record without another check.
    if (!head) return false;
    m_CharInfoId = id;
    showPicture(*m_FaceIcon, head);
    return true;
}

void UIFaceIcon::ShowStars(int value, int maximum)
{
    if (m_RareStarBar) m_RareStarBar->Show(value, maximum);
}

// An owned one shows exactly the stars that it has.
void UIFaceIcon::ShowOwnedStars(int star, int maxStar)
{
    // A count outside 1 to maxStar is shown as maxStar: with a maximum of 6, 3 gives three full
    // stars and no empty ones, while 0 and 9 both give six.
    const int shown = star >= 1 && star <= maxStar ? star : maxStar;
    ShowStars(shown, shown);
}

// ---- from the tables

void UIFaceIcon::SetCharInfo(const CharInfo* info, bool showStar)
{
    if (!Begin(CharacterPanelType::Tarvex, info ? info->charInfoId : 0, info ? &info->headIconRef : nullptr)) return;
    showRare(m_RareMask, CharInfo::GetDisplayQualityIndex(info->initQuality));
    // SetByRare counts from 1, so a rare of 0 has to pass 1 for the first entry, and 3 passes 4
    // for the fourth.
    showRare(m_RareIcon, info->rare + 1);
    ShowStars(info->initStar, info->initStar);
    // Set either way, because Reset empties the bar but doesn't switch it on again.
    show(m_RareStarBar, showStar);
    m_DamageElementType = info->defaultDamageElementType;
    if (m_ElementType) m_ElementType->SetByElementType(m_DamageElementType);
}

void UIFaceIcon::SetPilotInfo(const PilotInfo* info, bool showStar)
{
    if (!Begin(CharacterPanelType::Pilot, info ? info->pilotInfoId : 0, info ? &info->headIconRef : nullptr)) return;
    // The pilot frame takes rare as it is, without the + 1 that the icon gets for rareForDrawEgg.
    showRare(m_PilotRareMask, info->rare);
    showRare(m_RareIcon, info->rareForDrawEgg + 1);
    ShowStars(info->initStar, info->initStar);
    show(m_RareStarBar, showStar);
    show(m_ElementType, false);
}

void UIFaceIcon::SetShipInfo(const ShipInfo* info, bool)
{
    if (!Begin(CharacterPanelType::Ship, info ? info->shipInfoId : 0, info ? &info->headIconRef : nullptr)) return;
    showRare(m_RareMask, info->initQuality + 1);
    showRare(m_RareIcon, info->rare + 1);
}

void UIFaceIcon::SetShipCaptainInfo(const ShipCaptainInfo* info, bool showStar)
{
    if (!Begin(CharacterPanelType::ShipCaptain, info ? info->shipCaptainInfoId : 0,
               info ? &info->headIconRef : nullptr))
        return;
    // A captain shows no rarity icon; the SetByRare in the next Reset switches it on again.
    if (m_RareIcon) m_RareIcon->SetInactive();
    ShowStars(info->initStar, info->initStar);
    show(m_RareStarBar, showStar);
}

void UIFaceIcon::SetStageInfo(const StageInfo*) { Reset(); }

// ---- from the account

void UIFaceIcon::ShowUnit(const CharInfo* info, int id, int level, int quality, int star)
{
    // This must come first: it resets the icon and writes the starting quality and stars, which
    // the lines below replace. Without a table record the face is empty, but the id and level are
    // still set.
    SetCharInfo(info, true);
    m_CharInfoId = id;
    show(m_UnitLvBG, true);
    write(m_UnitLv, level);
    showRare(m_RareMask, CharInfo::GetDisplayQualityIndex(quality));
    ShowOwnedStars(star, info ? info->maxStar : star);
}

void UIFaceIcon::SetUnitInfo(const NetUnitInfo* unit)
{
    if (unit) return ShowUnit(unit->charInfo(), unit->CharInfoId, unit->Level, unit->Quality, unit->Star);
    Begin(CharacterPanelType::Tarvex, 0, nullptr);
}

void UIFaceIcon::SetPvpUnitInfo(const PvpTeamUnitSlot* unit)
{
    if (unit) return ShowUnit(unit->charInfo(), unit->CharInfoId, unit->Level, unit->Quality, unit->Star);
    Begin(CharacterPanelType::Tarvex, 0, nullptr);
}

void UIFaceIcon::SetPilotInfo(const NetPilotInfo* pilot, bool isTeamList)
{
    const PilotInfo* info = pilot ? pilot->pilotInfo() : nullptr;
    SetPilotInfo(info, true);
    if (!pilot) return;
    m_CharInfoId = pilot->PilotInfoId;
    ShowOwnedStars(pilot->Star, info ? info->maxStar : pilot->Star);
    show(m_PilotBuffText, isTeamList);
}

void UIFaceIcon::SetShipInfo(const NetShipInfo* ship)
{
    SetShipInfo(ship ? ship->shipInfo() : nullptr, false);
    if (!ship) return;
    m_CharInfoId = ship->ShipInfoId;
    show(m_UnitLvBG, true);
    write(m_UnitLv, ship->Level);
    showRare(m_RareMask, ship->Quality + 1);
}

void UIFaceIcon::SetShipCaptainInfo(const NetShipCaptainInfo* captain)
{
    const ShipCaptainInfo* info = captain ? captain->shipCaptainInfo() : nullptr;
    SetShipCaptainInfo(info, true);
    if (!captain) return;
    m_CharInfoId = captain->ShipCaptainInfoId;
    write(m_UnitLv, "");
    showRare(m_RareMask, 0);
    ShowOwnedStars(captain->Star, info ? info->maxStar : captain->Star);
}

// ---- the collection

void UIFaceIcon::ShowOwned(CharacterPanelType kind, bool isOwned)
{
    // At most one of the three becomes true, so an entry whose kind changes can't keep the flag of
    // its former kind.
    m_OwnedTarvex = isOwned && kind == CharacterPanelType::Tarvex;
    m_OwnedPilot = isOwned && kind == CharacterPanelType::Pilot;
    m_OwnedShip = isOwned && kind == CharacterPanelType::Ship;
    ShowMask(!isOwned, false);
}

static int orWhenBeyond(int stars, int least, const Ref<UICharRareStarBar>& bar)
{
    // A count outside the bar's range becomes least: on a bar of 7, a count of 9 with a least of 0
    // becomes 0. Without a bar the result is also least.
    return bar && stars >= least && stars <= bar->capacity() ? stars : least;
}

void UIFaceIcon::SetupBtn(const CharInfo* charInfo, bool OwnedTarvex, int starCount, int maxStarCount)
{
    SetCharInfo(charInfo, true);
    ShowOwned(CharacterPanelType::Tarvex, OwnedTarvex);
    // An owned unit's frame follows its present quality instead of the table's starting one.
    if (const auto unit = OwnedTarvex && charInfo ? account().GetUnitInfo(charInfo->charInfoId) : nullptr)
        showRare(m_RareMask, CharInfo::GetDisplayQualityIndex(unit->Quality));
    // Unlike ShowOwnedStars this keeps the empty stars: 3 and 6 draw three full and three empty.
    ShowStars(orWhenBeyond(starCount, 0, m_RareStarBar), orWhenBeyond(maxStarCount, 1, m_RareStarBar));
}

void UIFaceIcon::SetupBtn(const PilotInfo* pilotInfo, bool OwnedPilot, int starCount, int maxStarCount)
{
    SetPilotInfo(pilotInfo, true);
    ShowOwned(CharacterPanelType::Pilot, OwnedPilot);
    ShowStars(orWhenBeyond(starCount, 0, m_RareStarBar), orWhenBeyond(maxStarCount, 1, m_RareStarBar));
}

void UIFaceIcon::SetupBtn(const ShipInfo* shipInfo, bool OwnedShip)
{
    SetShipInfo(shipInfo, false);
    ShowOwned(CharacterPanelType::Ship, OwnedShip);
}

// ---- marks

void UIFaceIcon::ShowMask(bool isShow, bool showBlockMask)
{
    show(m_Mask, showBlockMask);
    // Grey comes from the face's material and blocking from m_Mask, so an entry not yet owned is
    // grey without the block.
    m_FaceIcon->setMaterial(isShow ? m_GrayMat : Ref<Material>());
}

void UIFaceIcon::setDead(bool isDead)
{
    m_IsDead = isDead;
    show(m_DeadIcon, isDead);
    // ShowMask doesn't remember who asked for grey: the last of setDead and ShowOwned decides, so
    // ShowOwned has to follow the reset in the table setter.
    ShowMask(isDead, isDead);
}

void UIFaceIcon::setInParty(bool isInParty)
{
    m_IsInParty = isInParty;
    show(m_InPartyObj, isInParty);
}

void UIFaceIcon::setSelected(bool isSelected)
{
    m_IsSelected = isSelected;
    show(m_SelectLight, isSelected);
    // Assumes this seat; for another one, UpdateSelectedBtn(false) has to come after
    // setSelected(true).
    if (isSelected) UpdateSelectedBtn(true);
}

void UIFaceIcon::UpdateSelectedBtn(bool selectCur)
{
    write(m_SelectLightText, say(selectCur ? UIText::SEATED_HERE : UIText::SEATED_ELSEWHERE));
}

void UIFaceIcon::setCanSelect(bool canSelect)
{
    const bool isChallenge = m_CantSeletType == SelectGridPanelType::Challenge;
    m_CanSelect = canSelect;
    show(m_CantSelectIcon, !canSelect && !isChallenge);
    show(m_ResetBtn, !canSelect && isChallenge);
    if (canSelect) return;
    switch (m_CantSeletType) {
    case SelectGridPanelType::Expedition:
    case SelectGridPanelType::ExpeditionAttack: return write(m_CantSelectText, say(UIText::ON_EXPEDITION));
    case SelectGridPanelType::Resources: return write(m_CantSelectText, say(UIText::ON_SUPPLY_RUN));
    default: return;
    }
}

void UIFaceIcon::SetFaceColor(const Color& color) { m_FaceIcon->setColor(color); }

void UIFaceIcon::Tint(const Color& color)
{
    m_FaceIcon->setLook(UILook::NORMAL, color, nullptr);
    if (m_ElementType) m_ElementType->Tint(color);
}

void UIFaceIcon::SetPilotBuff(const std::string& gain) { write(m_PilotBuffText, gain); }

void UIFaceIcon::SetPvpCoin(int BattlePoint)
{
    if (!m_PvpCointObj) return;
    m_PvpCointObj->setOn(true);
    write(m_PvpCointText, BattlePoint);
    if (!m_PvpCoinIcon) return;
    const DynLoadedInlineTexture2D* coin = headOf(ResourceDataEnum::ITEM, GameConfig::PVP_POINT_ITEMID);
    show(m_PvpCoinIcon, coin);
    if (coin) showPicture(*m_PvpCoinIcon, coin);
}

// ---- dragging out of a team

void UIFaceIcon::OnPointerDown(PointerEvent&)
{
    constexpr double HOLD = 0.5;
    // Dragging waits for the hold; OnPointerUp cancels the call, so a short tap doesn't start it.
    if (isTeamIcon && !m_IsDead) callOnceLater(&UIFaceIcon::SetCanDrag, HOLD);
}

void UIFaceIcon::SetCanDrag()
{
    // Checked again, since the icon may have died or left the team during the wait.
    if (!isTeamIcon || m_IsDead) return;
    m_CanDrag = true;
    if (m_Wiggle) m_Wiggle->setEnabled(true);
}

void UIFaceIcon::OnPointerUp(PointerEvent&)
{
    if (!isTeamIcon || m_IsDead) return;
    cancelCalls(&UIFaceIcon::SetCanDrag);
    m_CanDrag = false;
    if (!m_Wiggle) return;
    m_Wiggle->ResetToStartPos();
    m_Wiggle->setEnabled(false);
}
