/*
 * Shows one place of a duel team and passes presses on it to the owner. Both SetupSlot overloads
 * go through Begin, which keeps the index and the side, then show the unit and end with
 * SetupPilot. The button handlers use that index and side, so a slot must be set up before it is
 * pressed.
 */
#include "game/team/ui_coliseum_unit_slot.h"

#include "game/account/inventory_net.h"
#include "game/core/config/game_config.h"
#include "game/tables/units/pilot_info.h"
#include "game/ui/framework/record_picture.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/record_heads.h"
#include "game/ui/widgets/ui_face_icon.h"
#include "texts/UIText.h"

DESCRIBE(UIColiseumUnitSlot)
{
    FIELDS(m_UnitIcon, m_PilotIcon, m_PilotBtn, m_NoUnit, m_redTeamBg, m_blueTeamBg, m_BlueTeamRemoveBtn, m_LockObj,
           m_NormalObj, m_LevelLockText, m_SlotIndex, m_OpensWithLevel);
    OPERATIONS(OnPilotBtnPress, OnRemoveBtnPress);
}

void UIColiseumUnitSlot::Begin(bool isRedTeam, int index, bool isLocked, bool showRemoveBtn)
{
    m_Index = index;
    m_IsRedTeam = isRedTeam;
    // Places count from 0 inside and from 1 on screen.
    write(m_SlotIndex, index + 1);
    show(m_LockObj, isLocked);
    show(m_NormalObj, !isLocked);
    show(m_redTeamBg, isRedTeam);
    show(m_blueTeamBg, !isRedTeam);
    show(m_BlueTeamRemoveBtn, showRemoveBtn && !isRedTeam);
}

void UIColiseumUnitSlot::SetupSlot(bool isRedTeam, const PvpTeamUnitSlot* unitInfo, int index, bool showRemoveBtn)
{
    const int level = GameConfig::GetPvpTeamUnitUnlockLevel(index);
    // Reaching the level is enough: if 20 is asked for, 19 is locked and 20 is open.
    const bool isLocked = m_OpensWithLevel && !isRedTeam && player().Level < level;
    Begin(isRedTeam, index, isLocked, showRemoveBtn && unitInfo);
    write(m_LevelLockText, say(UIText::OPENS_AT_LEVEL, level));
    show(m_UnitIcon, unitInfo);
    show(m_NoUnit, !unitInfo && !isRedTeam);
    if (unitInfo) m_UnitIcon->SetPvpUnitInfo(unitInfo);
    // A unit of the player's side has the button even without a pilot; the other side has it just
    // when there is a pilot to show.
    show(m_PilotBtn, unitInfo && (!isRedTeam || unitInfo->pilotInfo()));
    SetupPilot(unitInfo ? unitInfo->pilotInfo() : nullptr);
}

void UIColiseumUnitSlot::SetupSlot(const NetUnitInfo* unitInfo, int index, bool showRemoveBtn)
{
    Begin(false, index, false, showRemoveBtn && unitInfo);
    show(m_UnitIcon, unitInfo);
    show(m_NoUnit, !unitInfo);
    if (unitInfo) m_UnitIcon->SetUnitInfo(unitInfo);
    show(m_PilotBtn, unitInfo);
    // Takes away the former pilot; an owner that has one calls SetupPilot after this.
    SetupPilot(nullptr);
}

void UIColiseumUnitSlot::SetupPilot(const PilotInfo* pilot)
{
    show(m_PilotIcon, pilot);
    if (pilot) showPicture(*m_PilotIcon, &pilot->headIconRef);
}

void UIColiseumUnitSlot::OnPilotBtnPress()
{
    if (!m_IsRedTeam) m_SlotFunc(m_Index);
}

void UIColiseumUnitSlot::OnRemoveBtnPress()
{
    if (!m_IsRedTeam) m_RemoveFunc(m_Index);
}
