#pragma once
#include "engine/object/component.h"

class Sprite;
class StageInfo;
class UICardGraphicImage;
class UIImage;
class UILabel;
struct EventStageData;

// The large card of an event stage: its boss, its rewards, and what it gives more of at the moment.
class UIEventStageSubPanelSlot : public Component {
public:
    void SetupSlot(const StageInfo& stage, const EventStageData& window);
    void SetupSlot(const StageInfo& stage, int index); // a challenge

private:
    void ShowStage(const StageInfo& stage);
    void ShowBonus(const EventStageData& window);

    Ref<UILabel> m_SlotName, m_RecommendPowerText, m_LevelBlockText;
    Ref<UILabel> m_DropText;
    Ref<SceneObject> m_Mask;
    Ref<UIImage> m_IconImage; // stands in place of the machine in a cash run
    std::vector<Ref<Sprite>> m_IconSpriteList;
    Ref<UICardGraphicImage> m_TarvexIconImage;
    std::vector<Ref<SceneObject>> m_LevelIcons; // easy, normal, hard
    std::vector<Ref<SceneObject>> m_EventIcons; // EXP +50 %, EXP x2, cash +50 %, cash x2, drops x2

    DESCRIBED(UIEventStageSubPanelSlot, Component)
};
