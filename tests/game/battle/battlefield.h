/*
 * Gives a test players and enemies at chosen places without opening a battle, by passing each
 * request on to one Recruits object that lives as long as the test.
 */
#pragma once
#include "game_test.h"
#include "recruits.h"

class Battlefield : public GameTest {
protected:
    Unit& player(int charInfoId, const Vector3& place, int level = 20)
    {
        return m_Recruits.player(charInfoId, place, level);
    }
    Unit& enemy(int npcInfoId, const Vector3& place,
                const UnitAttrib& attrib = {.hpMax = 2000, .phyAtk = 100, .spAtk = 100, .moveSpeed = 25})
    {
        return m_Recruits.enemy(npcInfoId, place, attrib);
    }
    Recruits& recruits() { return m_Recruits; }
    /* Turns only the first unit, so that it looks straight at the other. */
    static void facing(Unit& unit, const Unit& other)
    {
        unit.object().setRotation(lookRotation(other.object().position() - unit.object().position()));
    }

private:
    Recruits m_Recruits{engine, content};
};
