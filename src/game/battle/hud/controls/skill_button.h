#pragma once
#include "engine/ui/control.h"

class RecordPicture;
class SkillInfo;
class UIImage;
class UILabel;

// A round button that can be held: attack, a skill, transform, dash, the ship. It shows the skill's icon and cool-down,
// whether there are enough skill points, and the level at which a locked skill opens.
class SkillButton : public UIControl {
public:
    Event<> OnPressed;
    Event<> OnReleased;

    SkillInfo* skillInfo() const { return m_SkillInfo.get(); }
    // `unlockLevel` is shown while `skillLevel` is 0. `spCostDown` is in per cent.
    void SetSkillInfo(SkillInfo* targetSkillInfo, int skillLevel, int unlockLevel, int spCostDown);
    void SetShipSkillInfo(SkillInfo* targetSkillInfo) { m_SkillInfo = targetSkillInfo; }

    void StartCoolDown(float seconds) { SetCoolDown(seconds, seconds); }
    void SetCoolDown(float remainSecond, float maxSecond);
    void StopCoolDown() { SetCoolDown(0, 0); }

    void SetNextSP(int currentSP); // the machine's present skill points
    void SetSkillSpCostDown(int spCostDown);
    void ShowMask(bool isShow); // looks unusable, without a count-down
    void ShowLost();            // flares up: what was pressed will not come

    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;
    void OnDeselect() override;

protected:
    void started() override { showCoolDown(); }
    void frame() override;
    void ApplyLook(Look look) override;

private:
    void showCoolDown();

    bool m_ShowCDLabel = true;
    Ref<RecordPicture> m_SkillIcon;
    Ref<UIImage> m_ImgCDLayer; // shrinks with the cool-down
    Ref<UILabel> m_LbCDText;
    Ref<SceneObject> m_LockObject;
    Ref<UILabel> m_LockText;
    Ref<SceneObject> m_SpPointIcon;
    Ref<SceneObject> m_LostSign; // plays when it is shown

    bool m_pointerPressState = false; // a finger is on it
    bool m_pressState = false;        // the last state for which an event was raised
    float m_TotalCD = 0;
    float m_currentCD = 0;
    Ref<SkillInfo> m_SkillInfo;
    int m_BaseSPCost = 0;
    int m_SPCost = 0;
    int m_NextUnitSP = 0;

    DESCRIBED(SkillButton, UIControl)
};
