/*
 * Two component types that hold only data: apart from what DESCRIBED adds, neither has a method or
 * overrides a life-cycle call, so an object that carries one behaves no differently for it.
 */
#pragma once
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
    // Typed as the base Component, so a component of whatever kind can stand here.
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
