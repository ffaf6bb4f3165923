#pragma once
#include "engine/math/vector.h"
#include "engine/object/component.h"
#include "engine/object/static.h"
#include "game/battle/units/fight_sign.h"

class UICharElementType;
class UIImage;
class UILabel;

// Floats over a fighter: a bar with the hit points and a slower one behind it; for bosses also the name and the damage
// of the present series of hits. It starts by itself and is hidden while nothing changes, because a field can have
// many.
class BattleBaseBillboard : public Component, public IFightSign {
public:
    static constexpr float LEAST_BAR = 0.1f; // of the bar, for whoever still lives
    static constexpr float DELAY_SECONDS = 0.5f;

    static Static<bool> s_AreHeld; // a lesson points at the bars, which stay visible meanwhile

    void takeAway() override;

protected:
    void started() override;
    void enabled() override;
    void frame() override;
    void lateFrame() override;
    void destroyed() override;

    // ---- what each kind of target tells
    virtual SceneObject* findUnitHPBarRoot();
    virtual bool isTargetAvailable() const = 0;
    virtual bool isTargetInited() const = 0;
    virtual int CurHp() = 0;
    virtual int MaxHp() = 0;
    virtual bool ReportBossChainDamage() const = 0;
    virtual bool isShowAnyUI() const;
    virtual void attachTarget() = 0;
    virtual void detachTarget() = 0;

    void OnUnitHPMPChanged();
    void ShowOrHide();
    void endChain(int mendedNext); // which doesn't count as damage below zero

    Ref<UILabel> m_UnitName;
    Ref<UIImage> m_UnitHPBar, m_UnitHPBarDelay;
    Ref<SceneObject> m_UnitHPBarRoot;
    Ref<UILabel> m_BossAccDamageText;
    Ref<UICharElementType> m_UnitElementTypeIcon;
    Ref<SceneObject> m_BossIcon;
    bool m_HPBarAppearAlways = false;
    bool m_IsBoss = false;

private:
    Task Attach();
    Task FollowWithDelay();
    void ShowNewHp();
    void AddToChain(int damage);

    float m_ChainDamageAppearDuration = 2.5f;
    float m_HPBarAppearDuration = 3.5f;
    bool m_Inited = false;
    bool m_IsHPMPChanged = false;
    double m_HPBarDisplayOffset = 0; // seconds since the last change
    int m_LastHP = 0;
    int m_AccDamage = 0;
    Vector2 m_UnitHpBarRect{1, 1};
    bool m_BarsWereShown = false;
    bool m_HasStarted = false;
    TaskHandle m_DelayHPBarRoutine;

    DESCRIBED(BattleBaseBillboard, Component)
};
