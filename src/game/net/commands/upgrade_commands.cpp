/*
 * Lists the fields of the upgrade requests and turns a kind of upgrade into the name of the
 * operation.
 */
#include "game/net/commands/upgrade_commands.h"

// DESCRIBED in the header names no fields, so one that is added there has to be listed here too.
DESCRIBE(UpgradeUnitData) { FIELDS(Type, CharInfoId, FromValue, ToValue, GemType, ExchangeCount, UseUniversalShard); }
DESCRIBE(UpgradePilotData) { FIELDS(Type, PilotInfoId, FromValue, ToValue, SkillSlot, ExchangeCount); }
DESCRIBE(UpgradeShipData)
{
    FIELDS(Type, ShipInfoId, FromValue, ToValue, ChipACount, ChipBCount, ChipCCount, ChipDCount, ShipCaptainInfoId);
}
DESCRIBE(UpgradeShipCaptainData) { FIELDS(Type, ShipCaptainInfoId, FromValue, ToValue, ExchangeCount); }

std::string upgradeMethod(const std::string& type)
{
    // Three kinds do not follow the rule and are named one by one; the others get "upgrade" in
    // front, as "Star" becomes "upgradeStar". The comparison is by the enumerator's exact name:
    // renamed, it would fall through to the rule.
    if (type == "Unlock") return "unlock";
    if (type == "ExchangeSkillPoint") return "exchangeSkillPoint";
    if (type == "EquipCaptain") return "equipCaptain";
    return "upgrade" + type;
}
