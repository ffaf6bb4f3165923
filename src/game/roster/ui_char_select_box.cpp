#include "game/roster/ui_char_select_box.h"

#include "game/account/inventory_net.h"
#include "game/account/roster/improvements.h"
#include "game/tables/ships/ship_captain_info.h"
#include "game/tables/ships/ship_info.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_face_icon.h"
#include "game/ui/widgets/ui_shard_bar.h"
#include "game/ui/widgets/ui_tarvex_name_text.h"

DESCRIBE(UICharSelectBox)
{
    FIELDS(m_UnitFace, m_TarvexNameText, m_ShardProgressBar, m_ShipSkillName, m_RedPointIcon, m_SlotMask);
    OPERATIONS(OnBoxClicked);
}

void UICharSelectBox::Begin(CharacterPanelType kind, int id)
{
    m_Kind = kind;
    m_Id = id;
    m_ShardCount = m_ShardCost = 0;
    const bool isShip = kind == CharacterPanelType::Ship;
    show(m_ShardProgressBar, !isShip);
    show(m_ShipSkillName, isShip);
}

void UICharSelectBox::ShowShards(int count, int needed)
{
    m_ShardCount = count;
    m_ShardCost = needed;
    m_ShardProgressBar->SetShardBar(count, needed, false, true);
}

void UICharSelectBox::End(bool isOwned, bool hasNews)
{
    m_UnitFace->ShowMask(!isOwned, false);
    m_UnitFace->setSelected(false);
    m_SlotMask->setOn(!isOwned);
    m_RedPointIcon->setOn(hasNews);
}

void UICharSelectBox::SetDisplayInfo(const CharInfo& unit)
{
    const auto record = InventoryNet::I()->GetUnitInfo(unit.charInfoId);
    const bool isOwned = record && record->isUnlocked();
    Begin(CharacterPanelType::Tarvex, unit.charInfoId);
    isOwned ? m_UnitFace->SetUnitInfo(record.get()) : m_UnitFace->SetCharInfo(&unit, true);
    m_TarvexNameText->SetTarvexName(unit.DisplayName(), isOwned ? record->Quality : unit.initQuality);
    ShowShards(record ? record->ShardCount : 0, isOwned ? record->nextStarShardCost() : unit.GetShardUnlockCost());
    End(isOwned, isOwned ? Improvements::Any(*record) : Improvements::CanUnlock(unit));
}

void UICharSelectBox::SetDisplayInfo(const PilotInfo& pilot)
{
    const auto record = InventoryNet::I()->GetPilotInfo(pilot.pilotInfoId);
    const bool isOwned = record && record->isUnlocked();
    Begin(CharacterPanelType::Pilot, pilot.pilotInfoId);
    isOwned ? m_UnitFace->SetPilotInfo(record.get(), false) : m_UnitFace->SetPilotInfo(&pilot, true);
    m_TarvexNameText->SetPilotName(pilot.DisplayName(), pilot.rare);
    ShowShards(record ? record->ShardCount : 0, isOwned ? record->nextStarShardCost() : pilot.GetShardUnlockCost());
    End(isOwned, isOwned ? Improvements::Any(*record) : Improvements::CanUnlock(pilot));
}

void UICharSelectBox::SetDisplayInfo(const ShipInfo& ship)
{
    const auto record = InventoryNet::I()->GetShipInfo(ship.shipInfoId);
    const bool isOwned = record && record->isUnlocked();
    Begin(CharacterPanelType::Ship, ship.shipInfoId);
    isOwned ? m_UnitFace->SetShipInfo(record.get()) : m_UnitFace->SetShipInfo(&ship, true);
    m_TarvexNameText->SetShipName(ship.DisplayName(), isOwned ? record->Quality : ship.initQuality);
    write(m_ShipSkillName, ship.SkillDisplayName());
    End(isOwned, isOwned ? Improvements::Any(*record) : Improvements::CanUnlock(ship));
}

void UICharSelectBox::SetDisplayInfo(const ShipCaptainInfo& captain)
{
    const auto record = InventoryNet::I()->GetShipCaptainInfo(captain.shipCaptainInfoId);
    const bool isOwned = record && record->isUnlocked();
    Begin(CharacterPanelType::ShipCaptain, captain.shipCaptainInfoId);
    if (isOwned) {
        m_UnitFace->SetShipCaptainInfo(record.get());
        m_TarvexNameText->SetShipCaptainName(captain.DisplayName(), record->Star);
    } else {
        m_UnitFace->SetShipCaptainInfo(&captain, true);
        m_TarvexNameText->SetShipName(captain.DisplayName(), captain.initStar);
    }
    ShowShards(record ? record->ShardCount : 0, isOwned ? record->nextStarShardCost() : captain.GetShardUnlockCost());
    End(isOwned, isOwned ? Improvements::Any(*record) : Improvements::CanUnlock(captain));
}
