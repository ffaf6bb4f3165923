#pragma once
#include "engine/math/vector.h"

#include <string_view>

class Unit;
class UISceneBattle;

// Plays a battle as a person does, through the same stick and buttons. Three people:
//
//     still     stands where he is and holds the attack button
//     mashing   walks up to whoever is nearest and holds it
//     skilled   also strikes with skills, brings in another machine when his own is badly hurt, and gets out of the
//               way of what an enemy announces
class Hand {
public:
    explicit Hand(std::string_view person) : m_IsStill(person == "still"), m_IsSkilled(person == "skilled") {}
    void play(); // once in each frame
    static bool seesEnemy();

private:
    static Unit* nearestEnemy(const Unit& own);
    static Unit* whoIsDangerous(const Unit& own);
    static Vector2 towards(const Vector3& way);
    void hold(UISceneBattle& controls, bool attack);
    void useSkill(UISceneBattle& controls, Unit& own);

    const bool m_IsStill, m_IsSkilled;
    bool m_HoldsAttack = false;
    double m_NextSkillTime = 0;
};
