#pragma once
#include "game/battle/units/unit_controller_base.h"
#include "game/core/config/auto_play.h"

class BattleCameraController;
class UnitAI;

// Controls a unit by the player's input, which is collected and carried out once per frame. In automatic play the AI
// component acts instead; any input takes over at once.
class UnitPlayer : public UnitControllerBase {
public:
    static constexpr float JOSTICK_DEADZONE = 0.2f;
    static constexpr float JOYSTICK_SENSITIVITY = 1.25f;
    static constexpr float STEP_DASH_INVINCIBLE_TIME = 0.6f;
    static constexpr float NORMAL_ATTACK_TRIGGER_OFFSET = 0.2f;

    Ref<UnitAI> aiControllerBase;
    bool m_SyncGameConfig = true; // follows the settings for aiming and automatic play

    bool isAI() const override { return m_AIAutoModeValue != AutoPlay::OFF && !m_HandInputThisFrame; }
    int m_AIAutoModeValue = AutoPlay::OFF;
    void onStart() override;
    void onUpdate() override;

    // Starts or stops listening to the battle's controls and moving the camera.
    void InitBattleSceneObject(bool attach);
    // Another unit shall take its place: in this frame a held button starts no attack.
    void makeWay() { m_MakesWay = true; }
    // Takes over the held stick and attack button from the unit before.
    void takeOver(const UnitPlayer& before);
    // Switches to another unit of the team; true if it worked.
    std::function<bool()> switchPlayerHandler;

    IAttacked* searchNearestTarget();
    IAttacked* m_CurTarget() const { return curTarget.get(); }
    void setTarget(IAttacked* newTarget) override;
    IAttacked* getTarget() const override;
    void aiClearTarget(bool willFindTarget) override;
    void aimClearTarget();
    void clearCurTarget() { curTarget = nullptr; }
    void forceClearTarget() override { aimClearTarget(); }
    void replaceTarget(IAttacked* oldTarget, IAttacked* newTarget) override;
    void onTargetLost(IAttacked* lostTarget) override;
    void onTargetSideChange(IAttacked* changeTarget) override;

    void cameraVibrate() override;
    void cameraZoomIn() override;
    void cameraZoomOut() override;
    void cameraZoomLevel(float zoomLevel) override;
    void cameraZoomReturn() override;
    void cameraZoomCurveOn(const Curve& zoomLevel, float startTime) override;
    void cameraZoomCurveOff() override;

    // A skill that was pressed during a blow will not come: the machine was struck before it could begin.
    Event<SkillInfo*> skillLostEvent;

    // ---- what the player touches
    void onJoyStickValueChanged(Vector2 value);
    void onJoyStickQuickDrag(Vector2 value);
    void onAttackButtonPressed(bool pressed);
    void onAttackButtonOneTimePressed();
    void onSkillOneButtonPressed(bool pressed) { requestSkill(0, pressed); }
    void onSkillTwoButtonPressed(bool pressed) { requestSkill(1, pressed); }
    void onSkillThreeButtonPressed(bool pressed) { requestSkill(2, pressed); }
    void onTransformButtonPressed(bool pressed);
    void onDashButtonPressed(bool pressed);

protected:
    void frame() override { updateInput(); }
    void lateFrame() override;
    void disabled() override;
    void destroyed() override;
    virtual void updateInput();

private:
    struct Stick {
        Vector3 moveVector{0, 0, 0}; // horizontal, metres a second
        float axisMag = 0;
        float yaw = 0;
        float h = 0, v = 0;
    };
    Stick readStick();
    void act(const Stick& stick, bool isHeld);
    bool buffer(const Stick& stick, bool isHeld); // false if nothing can be buffered now
    void turnDuringAction(const Stick& stick);

    void handInput();
    void updateAutoModeChange();
    void requestSkill(int charSkillIndex, bool pressed);
    bool canSkillAttack() const;
    float getAttackDir(float hAxis, float vAxis, bool isAutoAim);
    float getDashDir() const;
    void dropRequests();
    void tellLostSkill();
    void listen(bool on);
    void onAutoAimSettingChange();
    void onAIPlaySettingChange();
    Task attemptSwitchPlayer();

    bool m_HandInputThisFrame = false;
    Vector2 m_MoveVector{0, 0};
    Vector2 m_DodgeVector{0, 0};
    bool m_PendDodge = false;
    bool m_PendNormalAttack = false;
    bool m_HoldNormalAttack = false;
    double m_HoldNormalAttackOffset = 0; // seconds since the button was pressed
    bool m_MakesWay = false;
    bool m_PendSkillAttack = false;
    bool m_PendTransform = false;
    bool m_BufferedActionByButtonDown = false; // releasing the stick does not cancel it
    bool m_IsListening = false;
    Ref<BattleCameraController> m_BattleCamera;
    float m_NormalAttackRange = 0;
    bool m_CanNormalAttack = false;
    int m_CharSkillIndex = 0;
    Ref<SkillInfo> m_PendingSkillInfo;
    Ref<SkillInfo> m_WaitingSkill; // comes after the running action
    int m_PendingSkilllevel = 0;
    bool m_IsNormalAttackAutoAim = false;
    bool m_IsSkillAttackAutoAim = false;
    bool m_renewAutoAimTarget = false;
    double aiAttemptSwitchPlayerTime = 0;
    Ref<IAttacked> curTarget;

    DESCRIBED(UnitPlayer, UnitControllerBase)
};
