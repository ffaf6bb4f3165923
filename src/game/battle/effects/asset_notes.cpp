/*
 * Declares two components that consist of fields and their descriptions, without any behaviour.
 * The classes give the stored values a place and a type, and the DESCRIBE blocks below list them.
 */
#include "engine/math/color.h"
#include "engine/math/vector.h"
#include "engine/object/component.h"

// Data that old effects contain. The game doesn't use it.

class MeshColor : public Component {
    Color _setColor;
    bool m_enableChildren = false;

    DESCRIBED(MeshColor, Component)
};

class ShotBullet : public Component {
    // The only reference to another component here, and the only field listed as optional below.
    Ref<Component> m_actionController;
    int m_bulletNetViewID = 0;
    float m_bulletRange = 10;
    float m_spBulletRange = 0;
    float m_bulletHeight = 0;
    int m_bulletPlayerID = 0;
    int m_bulletTeam = 0;
    int m_gunnerUnitParameterNo = 0;
    int m_gunnerUnitParameterNoAndSpFlag = 0;
    int m_bulletDamage = 1;
    bool m_SPSkill = false;
    int m_saberMotion = 0;
    int m_saberPatternCount = 0;
    int m_saberCountMax = 0;
    bool m_paintShotBullet = true;
    Vector3 m_startVelocity{0, 0, 0};
    int m_hitViewId = -1;
    bool m_enableContinueHit = false;
    bool m_reversePlaying = false;
    float m_reversePlayingTime = 0;

    DESCRIBED(ShotBullet, Component)
};

// A field left out of this list is not part of the description, so change class and list together.
DESCRIBE(MeshColor) { FIELDS(_setColor, m_enableChildren); }

DESCRIBE(ShotBullet)
{
    // Holds every field of the class except `m_actionController`, which follows as optional.
    FIELDS(m_bulletNetViewID, m_bulletRange, m_spBulletRange, m_bulletHeight, m_bulletPlayerID, m_bulletTeam,
           m_gunnerUnitParameterNo, m_gunnerUnitParameterNoAndSpFlag, m_bulletDamage, m_SPSkill, m_saberMotion,
           m_saberPatternCount, m_saberCountMax, m_paintShotBullet, m_startVelocity, m_hitViewId, m_enableContinueHit,
           m_reversePlaying, m_reversePlayingTime);
    OPTIONAL_FIELDS(m_actionController);
}
