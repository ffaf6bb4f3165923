#pragma once
#include "game/account/roster/passive_modifiers.h"
#include "game/battle/units/attributes/unit_attrib_cpn.h"

#include <optional>

struct NetPilotInfo;
struct NetShipCaptainInfo;
struct NetUnitInfo;

// A machine that somebody owns, with its pilot and the captain of the ship. Whoever makes the unit fills the records
// before it starts.
class CharAttribCPN : public UnitAttribCPN {
public:
    std::shared_ptr<NetUnitInfo> charUnitInfo;
    std::shared_ptr<NetPilotInfo> charPilotInfo;
    std::shared_ptr<NetShipCaptainInfo> shipCaptainInfo;
    std::optional<UnitAttrib> unitAttribBonus; // of the battle, for the six
    std::vector<BattlePasiveSkillInfo> battlePassiveSkillList;
    Event<SkillInfo*, float> skillUsedEvent; // with its cool-down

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

// On the stage of a duel whose end is known: everybody is as strong as the record of the battle says.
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

// Team against team: strength follows the battle points.
class Pvp2AttribCPN : public CharAttribCPN {
public:
    std::shared_ptr<PvpTeamUnitSlot> pvpTeamMember;

protected:
    void recalcBaseAttrib() override;

    DESCRIBED(Pvp2AttribCPN, CharAttribCPN)
};
