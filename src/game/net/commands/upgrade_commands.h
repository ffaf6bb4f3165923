#pragma once
#include "game/net/reply_reading.h"

// Unlocks and improves what the player has, from one value to the next. What is wanted names the operation of the
// server, so it must stay as it is until the reply has come.

// "unlock", "upgradeStar" and so on.
std::string upgradeMethod(const std::string& type);

template<FixedText CTRL, class D, class R>
struct UpgradeCommand : HttpCommandBase<CTRL, "", D, R, ReadFields, ReadAccount> {
    std::string MethodName() const override { return upgradeMethod(nameOf(this->Data().Type)); }
};

struct UpgradeUnitData : LogonCommandData {
    enum class UpgradeType { Unlock, Level, Star, Quality, GemLevel, ExchangeSkillPoint, ExGemLevel };
    UpgradeType Type = UpgradeType::Unlock;
    int CharInfoId = 0;
    int FromValue = 0;
    int ToValue = 0;
    int GemType = 0;
    int ExchangeCount = 0;
    int UseUniversalShard = 0; // so many of the shards are universal ones, which fit all units of an element
    DESCRIBED(UpgradeUnitData, LogonCommandData)
};
ENUM_NAMES(UpgradeUnitData::UpgradeType, Unlock, Level, Star, Quality, GemLevel, ExchangeSkillPoint, ExGemLevel)
RESULT(UpgradeUnitResult, ExchangeGain); // skill points
struct CmdUpgradeUnit : UpgradeCommand<"UpgradeUnit", UpgradeUnitData, UpgradeUnitResult> {};

// All six gems at once; `rank` is what they have now.
REQUEST(UpgradeUnitGemData, CharInfoId, rank, HpToValue, LukToValue, AtkToValue, DefToValue, SpAtkToValue,
        SpDefToValue);
struct CmdUpgradeUnitGem
    : HttpCommandBase<"UpgradeUnit", "upgradeGemOnce", UpgradeUnitGemData, UpgradeUnitResult, ReadFields, ReadAccount> {
};

struct UpgradePilotData : LogonCommandData {
    enum class UpgradeType { Star, Unlock, Level, SkillLevel, SkillMaxLevel, ExchangeSkillPoint };
    UpgradeType Type = UpgradeType::Star;
    int PilotInfoId = 0;
    int FromValue = 0;
    int ToValue = 0;
    int SkillSlot = 0;
    int ExchangeCount = 0;
    DESCRIBED(UpgradePilotData, LogonCommandData)
};
ENUM_NAMES(UpgradePilotData::UpgradeType, Star, Unlock, Level, SkillLevel, SkillMaxLevel, ExchangeSkillPoint)
RESULT(UpgradePilotResult, MaxLevelGain, ExchangeGain);
struct CmdUpgradePilot : UpgradeCommand<"UpgradePilot", UpgradePilotData, UpgradePilotResult> {};

struct UpgradeShipData : LogonCommandData {
    enum class UpgradeType { Unlock, Level, Quality, EquipCaptain };
    UpgradeType Type = UpgradeType::Unlock;
    int ShipInfoId = 0;
    int FromValue = 0;
    int ToValue = 0;
    int ChipACount = 0, ChipBCount = 0, ChipCCount = 0, ChipDCount = 0; // spent on a level
    int ShipCaptainInfoId = 0;                                          // 0 sends the captain ashore
    DESCRIBED(UpgradeShipData, LogonCommandData)
};
ENUM_NAMES(UpgradeShipData::UpgradeType, Unlock, Level, Quality, EquipCaptain)
struct CmdUpgradeShip : UpgradeCommand<"UpgradeShip", UpgradeShipData, NoData> {};

struct UpgradeShipCaptainData : LogonCommandData {
    enum class UpgradeType { Star, Unlock, ExchangeSkillPoint };
    UpgradeType Type = UpgradeType::Star;
    int ShipCaptainInfoId = 0;
    int FromValue = 0;
    int ToValue = 0;
    int ExchangeCount = 0;
    DESCRIBED(UpgradeShipCaptainData, LogonCommandData)
};
ENUM_NAMES(UpgradeShipCaptainData::UpgradeType, Star, Unlock, ExchangeSkillPoint)
struct CmdUpgradeShipCaptain : UpgradeCommand<"UpgradeShipCaptain", UpgradeShipCaptainData, UpgradePilotResult> {};
