#pragma once
#include "game/account/roster/passive_modifiers.h"
#include "game/battle/units/attributes/unit_attrib_cpn.h"

#include <optional>

struct NetPilotInfo;
struct NetShipCaptainInfo;
struct NetUnitInfo;

// Attributes of a player's machine, with its pilot and the ship's captain. The records must be set before the unit
// starts.
class CharAttribCPN : public UnitAttribCPN {
public:
    std::shared_ptr<NetUnitInfo> charUnitInfo;
    std::shared_ptr<NetPilotInfo> charPilotInfo;
    std::shared_ptr<NetShipCaptainInfo> shipCaptainInfo;
    std::optional<UnitAttrib> unitAttribBonus; // bonus of this battle for the six attributes
    std::vector<BattlePasiveSkillInfo> battlePassiveSkillList;
    Event<SkillInfo*, float> skillUsedEvent; // with the cool-down in seconds

    CharBaseInfo* getCharInfo() override;
    int getCharLevel() const override;
    int getCharStar() const override;
    int usableSkillCount() override;
    const ILearnSkill* usableSkill(int charSkillId) override;
    bool canPaySkillCost(int charSkillId, SkillInfo* skillInfo, int skilllevel) override;
    void paySkillCost(int charSkillId, SkillInfo* skillInfo, int skilllevel) override;
    void absorbSpByHit() override;
    void onStart() override;

protected:
    void recalcBaseAttrib() override;
    void postToModifierVector(SafeModVector& modifierVector) override;

private:
    int spCost(const SkillInfo& skillInfo, int skilllevel);

    DESCRIBED(CharAttribCPN, UnitAttribCPN)
};

// For the replay of a duel: strength comes from the battle's record.
class PvpAttribCPN : public CharAttribCPN {
public:
    int m_BattleAtkPower = 0;
    int m_BattleMaxHP = 0;
    int m_BattleCurHP = 0;

protected:
    void recalcBaseAttrib() override;
    void postToModifierVector(SafeModVector&) override {}

    DESCRIBED(PvpAttribCPN, CharAttribCPN)
};

struct PvpTeamUnitSlot;

// For battles of team against team: strength follows the battle points.
class Pvp2AttribCPN : public CharAttribCPN {
public:
    std::shared_ptr<PvpTeamUnitSlot> pvpTeamMember;

protected:
    void recalcBaseAttrib() override;

    DESCRIBED(Pvp2AttribCPN, CharAttribCPN)
};
