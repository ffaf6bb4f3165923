/*
 * Fills one box of a collection from a table entry and the player's record of it. Each
 * SetDisplayInfo runs in the same order: Begin resets the box, the face and name are drawn,
 * ShowShards sets the progress, and End sets the masks and the dot. The record may be missing, or
 * may exist only to hold shards of a member who isn't unlocked yet, so ownership and the presence
 * of a record are tested separately.
 */
#include "game/roster/ui_char_select_box.h"

#include "game/account/roster/improvements.h"
#include "game/tables/ships/ship_captain_info.h"
#include "game/tables/ships/ship_info.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"
#include "game/team/member_records.h"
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
    m_Id = id;
    // Cleared here because ships never reach ShowShards, and a reused box would keep the counts of
    // its last member. For the same reason ShowShards must come after Begin.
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

// Every overload ends here, so a box that was grey or selected before is put right for its new
// member.
void UICharSelectBox::End(bool isHere, bool hasNews)
{
    m_UnitFace->ShowMask(!isHere, false);
    m_UnitFace->setSelected(false);
    m_SlotMask->setOn(!isHere);
    m_RedPointIcon->setOn(hasNews);
}

void UICharSelectBox::SetDisplayInfo(const CharInfo& unit)
{
    const auto record = recordOf(unit);
    const bool isHere = isOwned(record);
    Begin(CharacterPanelType::Tarvex, unit.charInfoId);
    // The player's record draws the machine as it has been raised; the table entry draws it as it
    // comes. The name follows the same choice through its quality.
    isHere ? m_UnitFace->SetUnitInfo(record.get()) : m_UnitFace->SetCharInfo(&unit, true);
    m_TarvexNameText->SetTarvexName(unit.DisplayName(), isHere ? record->Quality : unit.initQuality);
    // The shard count needs only a record, the cost needs ownership. An unowned machine with 12
    // shards collected and an unlock cost of 30 shows 12 of 30; once it is owned, the cost becomes
    // that of its next star.
    ShowShards(record ? record->ShardCount : 0, isHere ? record->nextStarShardCost() : unit.GetShardUnlockCost());
    // The dot answers a different question for each state: whether an owned machine can be
    // improved, or whether an unowned one can be unlocked.
    End(isHere, isHere ? Improvements::Any(*record) : Improvements::CanUnlock(unit));
}

void UICharSelectBox::SetDisplayInfo(const PilotInfo& pilot)
{
    const auto record = recordOf(pilot);
    const bool isHere = isOwned(record);
    Begin(CharacterPanelType::Pilot, pilot.pilotInfoId);
    isHere ? m_UnitFace->SetPilotInfo(record.get(), false) : m_UnitFace->SetPilotInfo(&pilot, true);
    // Rarity comes from the table and is the same whether or not he is owned, so there is no
    // choice here as there is with a machine's quality.
    m_TarvexNameText->SetPilotName(pilot.DisplayName(), pilot.rare);
    ShowShards(record ? record->ShardCount : 0, isHere ? record->nextStarShardCost() : pilot.GetShardUnlockCost());
    End(isHere, isHere ? Improvements::Any(*record) : Improvements::CanUnlock(pilot));
}

void UICharSelectBox::SetDisplayInfo(const ShipInfo& ship)
{
    const auto record = recordOf(ship);
    const bool isHere = isOwned(record);
    Begin(CharacterPanelType::Ship, ship.shipInfoId);
    isHere ? m_UnitFace->SetShipInfo(record.get()) : m_UnitFace->SetShipInfo(&ship, true);
    m_TarvexNameText->SetShipName(ship.DisplayName(), isHere ? record->Quality : ship.initQuality);
    // The skill's name takes the place of the shard bar, which Begin has hidden for ships.
    write(m_ShipSkillName, ship.SkillDisplayName());
    End(isHere, isHere ? Improvements::Any(*record) : Improvements::CanUnlock(ship));
}

void UICharSelectBox::SetDisplayInfo(const ShipCaptainInfo& captain)
{
    const auto record = recordOf(captain);
    const bool isHere = isOwned(record);
    Begin(CharacterPanelType::ShipCaptain, captain.shipCaptainInfoId);
    if (isHere) {
        m_UnitFace->SetShipCaptainInfo(record.get());
        m_TarvexNameText->SetShipCaptainName(captain.DisplayName(), record->Star);
    } else {
        m_UnitFace->SetShipCaptainInfo(&captain, true);
        m_TarvexNameText->SetShipName(captain.DisplayName(), captain.initStar);
    }
    ShowShards(record ? record->ShardCount : 0, isHere ? record->nextStarShardCost() : captain.GetShardUnlockCost());
    End(isHere, isHere ? Improvements::Any(*record) : Improvements::CanUnlock(captain));
}
