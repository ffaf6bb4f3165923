#pragma once
#include "game/workbench/demo/bs_battle_manager.h"

class Sprite;
class UIBSSkillButton;
class UICardGraphicImage;
class UIImage;

// Lets the player choose a skill and then a target for the machine whose turn it is. It also moves the camera.
class UIPlayerTurnPanel : public Component {
public:
    enum class EnemySelectState { IDLE, SKILL_SELECT, TARGET_SELECT };

    // Where the camera wants to be.
    struct ApplyTransformBase {
        virtual ~ApplyTransformBase() = default;
        virtual void GetTarget(Vector3& targetPosition, Quaternion& targetRotation) const = 0;
    };
    struct ApplyTransformCopyTransform : ApplyTransformBase {
        Ref<SceneObject> targetTransform;
        void GetTarget(Vector3& targetPosition, Quaternion& targetRotation) const override;
    };
    struct ApplyTransformFocusAttacker : ApplyTransformBase {
        Ref<SceneObject> targetTransform;
        Vector3 relativeWorldPosition{0, 0, 0};
        Quaternion worldRotation = NO_ROTATION;
        void GetTarget(Vector3& targetPosition, Quaternion& targetRotation) const override;
    };

    void UpdateNextPlayer(); // shows who of the player's machines comes next
    void UpdateDetail(const BSBattleUnitAttrib& targetUnit);
    void OnPlayerTurn(BSBattleUnitAttrib* targetUnit);
    void OnSkillButton(int skillIndex);
    void OnTargetSelect(SideIndex sideIndex, PositionIndex targetIndex);
    void OnSwitchAutoMode(bool isAuto);
    EnemySelectState State() const { return m_EnemySelectStat; }

protected:
    void started() override;
    void destroyed() override;

private:
    void OnCommandConfirm();
    void UpdateButtonDisplay();
    void ChangeState(EnemySelectState nextState);
    void OnZoomInTurnUnit(const TurnCommand& turnAction);
    void OnZoomInTurnUnitEnd();
    void MoveTo(const Ref<SceneObject>& view);
    Task MoveCameraPos(std::shared_ptr<const ApplyTransformBase> applyTransform, bool continuous);

    Ref<UICardGraphicImage> m_CardImage;
    Ref<SceneObject> m_MainCameraRoot;
    Ref<SceneObject> m_OverViewPos, m_EnemyViewPos;
    std::vector<Ref<UIBSSkillButton>> m_SkillButtonList;
    std::vector<Ref<Sprite>> m_ActionPointSprites;
    Ref<UIImage> m_ActionPointBar; // progress to the next action points
    Ref<UIImage> m_ActionPoint;
    Ref<SceneObject> m_DisableLayer; // while there is nothing to command
    float m_zoomAttackerDistance = 16;

    int m_SkillIndex = 0; // kept for the next turn
    EnemySelectState m_EnemySelectStat = EnemySelectState::IDLE;
    std::optional<TurnCommand> m_PendingCommand;
    TaskHandle m_zoomInTurnUnitCoroutine;

    DESCRIBED(UIPlayerTurnPanel, Component)
};
