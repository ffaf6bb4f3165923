#pragma once
#include "engine/ui/control.h"

class RecordPicture;
class SkillInfo;
class UIImage;
class UILabel;

// A round button that is held: attack, a skill, the other shape, dash, the ship. It shows what the skill is, when it is
// ready again, whether there are points for it, and from which level on it opens.
class SkillButton : public UIControl {
public:
    Event<> OnPressed;
    Event<> OnReleased;

    SkillInfo* skillInfo() const { return m_SkillInfo.get(); }
    // `unlockLevel` is shown while the skill has the level 0; `spCostDown` in per cent.
    void SetSkillInfo(SkillInfo* targetSkillInfo, int skillLevel, int unlockLevel, int spCostDown);
    void SetShipSkillInfo(SkillInfo* targetSkillInfo) { m_SkillInfo = targetSkillInfo; }

    void StartCoolDown(float seconds) { SetCoolDown(seconds, seconds); }
    void SetCoolDown(float remainSecond, float maxSecond);
    void StopCoolDown() { SetCoolDown(0, 0); }

    void SetNextSP(int currentSP); // what the unit has now
    void SetSkillSpCostDown(int spCostDown);
    void ShowMask(bool isShow); // shut without a count-down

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
    Ref<UIImage> m_ImgCDLayer; // covers what remains of the cool-down
    Ref<UILabel> m_LbCDText;
    Ref<SceneObject> m_LockObject;
    Ref<UILabel> m_LockText;
    Ref<SceneObject> m_SpPointIcon;

    bool m_pointerPressState = false; // a finger is on it
    bool m_pressState = false;        // as it was told last
    float m_TotalCD = 0;
    float m_currentCD = 0;
    Ref<SkillInfo> m_SkillInfo;
    int m_BaseSPCost = 0;
    int m_SPCost = 0;
    int m_NextUnitSP = 0;

    DESCRIBED(SkillButton, UIControl)
};
