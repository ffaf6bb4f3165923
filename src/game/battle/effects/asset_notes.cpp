#include "game/battle/effects/asset_notes.h"

DESCRIBE(MeshColor) { FIELDS(_setColor, m_enableChildren); }

DESCRIBE(ShotBullet)
{
    FIELDS(m_bulletNetViewID, m_bulletRange, m_spBulletRange, m_bulletHeight, m_bulletPlayerID, m_bulletTeam,
           m_gunnerUnitParameterNo, m_gunnerUnitParameterNoAndSpFlag, m_bulletDamage, m_SPSkill, m_saberMotion,
           m_saberPatternCount, m_saberCountMax, m_paintShotBullet, m_startVelocity, m_hitViewId, m_enableContinueHit,
           m_reversePlaying, m_reversePlayingTime);
    OPTIONAL_FIELDS(m_actionController);
}
