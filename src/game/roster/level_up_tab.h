#pragma once
#include "engine/object/scene_object.h"
#include "game/tables/units/unit_attrib.h"

class AttributeTable;
class UILabel;

// What the next level of a machine or pilot brings and costs, with one button for it and one for as many levels as the
// player can pay. No level can be higher than the player's own.
class LevelUpTab : public Component {
public:
    void ExecuteUpgrade();
    void ExecuteUpgradeToMaxLevel(); // asks first, except in a lesson

protected:
    struct Strength {
        int level = 0;
        UnitAttrib attributes;
        int battlePoint = 0;
    };
    void ShowLevels(const Strength& now, const Strength& next); // of the member that CashCost() and Name() are about

    // ---- what a derived tab adds
    virtual int CashCost(int level) const = 0; // from this level to the next; 0 at the last level
    virtual std::string Name() const = 0;
    // Pays, raises and plays the card's animation; also without a server.
    virtual Task Raise(int level, int cost) = 0;
    virtual bool IsBusy() const { return false; } // presses do nothing

private:
    bool Refuses(int cost) const; // and tells the player why, unless it is busy
    void ShowStep(const Strength& next, int cost);

    int m_Level = 0;
    Ref<UILabel> m_NowLevel, m_NextLevel, m_UpLevelCount, m_NowBattlePoint, m_NextBattlePoint, m_CostText;
    Ref<AttributeTable> m_Attributes;
    Ref<SceneObject> m_ButtonRedIcon, m_ButtonRedIcon2;
    Ref<SceneObject> m_LevelUpGroup, m_LevelMaxObj; // price and buttons, or the sign of the last level

    DESCRIBED(LevelUpTab, Component)
};
