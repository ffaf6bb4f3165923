#pragma once
#include "engine/math/vector.h"

class Unit;
class UISceneBattle;

// Plays a battle as a person does, through the same stick and buttons. Two people:
//
//     mashing   walks up to whoever is nearest and holds the attack button
//     skilled   also strikes with skills, brings in another machine when his own is badly hurt, and gets out of the
//               way of what an enemy announces
class Hand {
public:
    explicit Hand(bool isSkilled) : m_IsSkilled(isSkilled) {}
    void play(); // once in each frame
    static bool seesEnemy();

private:
    static Unit* nearestEnemy(const Unit& own);
    static Unit* whoIsDangerous(const Unit& own);
    static Vector2 towards(const Vector3& way);
    void hold(UISceneBattle& controls, bool attack);
    void useSkill(UISceneBattle& controls, Unit& own);

    const bool m_IsSkilled;
    bool m_HoldsAttack = false;
    double m_NextSkillTime = 0;
};
