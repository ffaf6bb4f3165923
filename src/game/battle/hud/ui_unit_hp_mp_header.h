#pragma once
#include "engine/math/color.h"
#include "engine/object/component.h"

class UIFaceIcon;
class UIImage;
class UILabel;
class UIUnitStateBar;
class Unit;

// The face of a machine of the player's side with its gauges. Events only mark it as changed; the next frame updates
// it.
class UIUnitHpMpHeaderBase : public Component {
public:
    static constexpr int POINTS_EACH = 100; // skill or dash points for each image

    // The player's rank by damage in a room; hidden in other battles.
    void UpdateDamageRank();
    void SetColor(const Color& color); // without dash points and shield

protected:
    void frame() override;
    // One handler for hit points and shields.
    void OnUnitHPMPChanged(Unit* targetUnit);
    void Follow(Unit* unit);
    void Leave(Unit* unit);
    void ShowFace();

    Ref<UIUnitStateBar> m_HpBar, m_DamageShieldBar;
    Ref<UIFaceIcon> m_UnitFace;
    bool m_IsHPMPChanged = false;
    Ref<Unit> m_TargetUnit;
    std::vector<Ref<UIImage>> m_SpPoints, m_DashPoints;
    Ref<UILabel> m_DamageRank;

private:
    DESCRIBED(UIUnitHpMpHeaderBase, Component)
};

// The small header of another machine of the team, or of another player in a room, who can send short messages.
class UIUnitSubHeader : public UIUnitHpMpHeaderBase {
public:
    static constexpr double EMOTION_SECONDS = 5;

    void AssignTargetUnit(Unit* targetUnit);
    void OnreceiveEmotion(int emotionId);

    Ref<SceneObject> m_SelectedArrow; // set by the panel that holds the headers
    Ref<UIImage> m_IconBg;

protected:
    void enabled() override;

private:
    Task ShowEmotion();

    Ref<SceneObject> m_EmotionPanel;
    Ref<UILabel> m_EmotionText;
    TaskHandle m_ShowEmotionCoroutine;

    DESCRIBED(UIUnitSubHeader, UIUnitHpMpHeaderBase)
};
