#pragma once
#include "engine/math/color.h"
#include "engine/math/vector.h"
#include "engine/object/component.h"
#include "game/battle/modes/displays.h"
#include "game/tables/units/unit_enums.h"

class CharBaseInfo;
class CharInfo;
class PilotInfo;
class ShipInfo;
class SkillInfo;
class Texture;
class UICardGraphicImage;
class UICharModelRTLoader;
class UIElement;
class UILabel;
class Unit;
class UnitSpawned;

// The base of cut-ins: they cover the screen while the battle stands still. A cut-in is visible in its layout, so that
// it can subscribe to events, and hides at once. A second request while it plays is ignored. Whatever ends it, clock
// and interface are restored.
class BattleCutinPanel : public Component {
public:
    bool isShowing() const;

protected:
    void enabled() override;
    void disabled() override;
    virtual void listen() = 0; // subscribes to events, once
    virtual void putAway() {}  // when it ends

    bool canShow() const; // not while it plays, nor when the player has switched cut-ins off
    void play(Task display);
    void hide();
    void Freeze();
    void SetDisplayUIScene(bool display); // shows or hides the rest of the interface

private:
    bool m_IsListening = false;
    float m_oldTimeScale = 0; // above 0 while this cut-in stops the battle

    DESCRIBED(BattleCutinPanel, Component)
};

// The cut-in of the ship's skill: the ship's picture, its name and the skill's.
class UIShipSkillCutinPanel : public BattleCutinPanel {
public:
    void OnShipSkillUsed(ShipInfo* shipInfo, float remainSecond, float maxSecond);

protected:
    void listen() override;

private:
    void ShowUnit(const ShipInfo& targetShip);
    Task SkillEffectCoroutine();

    Ref<UICardGraphicImage> m_ShipImage;
    Ref<UILabel> m_ShipName, m_ShipSkillName;

    DESCRIBED(UIShipSkillCutinPanel, BattleCutinPanel)
};

// The cut-in of a large skill: the machine from close by, with its pilot's face and words. Bosses have one each time
// they use all their skills at once.
class UISkillCutinPanel : public BattleCutinPanel, public ISkillCutin {
public:
    static constexpr int COSTLY = 300;    // skills that cost so many points have a cut-in
    static constexpr double PATIENCE = 5; // real seconds to wait for the model

    void OnControlUnitChanged(Unit* oldUnit, Unit* nextUnit);
    void OnPlayerSkillUsed(SkillInfo* targetSkill, float realCoolDown);
    void ForceShowPlayerSkill(CharInfo* targetChar, PilotInfo* pilotInfo) override; // in the replay of a versus battle
    void OnBossUnitSpawned(UnitSpawned* bossSpawned);
    void ShowBossCutin(UnitSpawned* bossSpawned);
    void ShowBossCutin(Unit* bossUnit);

protected:
    void listen() override;
    void putAway() override; // takes the camera back from the model

private:
    void ShowUnit(CharBaseInfo* targetChar, const PilotInfo* pilotInfo, bool showPilot, const SkillInfo* targetSkill);
    Task SkillEffectCoroutine();
    SceneObject* findMount() const;
    void PaintFor(DamageElementType school);

    Ref<UICardGraphicImage> m_PilotImage;
    Ref<UILabel> m_PilotName, m_PilotLine;
    Ref<SceneObject> m_PilotDialogFrame;
    Ref<UILabel> m_SkillName;
    std::vector<Ref<UIElement>> m_SchoolParts; // tinted in the colour of the machine's school
    std::vector<Color> m_PlainColors;          // their colours in the layout
    Ref<Texture> m_PilotDefaultImage;
    Ref<SceneObject> m_ModelCamera;
    Quaternion m_CamRotation = NO_ROTATION;
    Ref<UICharModelRTLoader> m_ModelLoader; // outside this panel, because hidden objects load nothing
    Ref<Unit> m_ControlUnit;

    DESCRIBED(UISkillCutinPanel, BattleCutinPanel)
};
