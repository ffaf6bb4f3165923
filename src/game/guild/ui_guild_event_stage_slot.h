#pragma once
#include "engine/event/event.h"
#include "engine/object/component.h"

class Material;
class StageInfo;
class UICardGraphicImage;
class UICharElementType;
class UILabel;
class UISlider;
struct GuildBattleFrontOverviewRecord;

enum class GuildEventStageType { Easy, Normal, Hard };

// A boss on the battle front, shown in a window of the wall. When he is beaten, the line to the next window lights up.
class UIGuildEventStageSlot : public Component {
public:
    void SetupSlot(const Ref<StageInfo>& stage, GuildEventStageType type, bool isLast, int index);
    void OnSlotBtnPress();
    Callback<const Ref<StageInfo>&, int, GuildEventStageType> m_BtnCallBack; // with the number of the boss

private:
    void UpdateBossHp(const GuildBattleFrontOverviewRecord* record);
    void SetupIconInfo(bool isKilled, bool isOpen);
    int Boss() const;

    Ref<StageInfo> m_StageInfo;
    GuildEventStageType m_Type = GuildEventStageType::Easy;
    int m_index = 0; // on its path
    bool m_IsOpen = false;

    // ---- authored
    Ref<UICardGraphicImage> m_TarvexIcon;
    Ref<UICharElementType> m_ElementType;
    Ref<SceneObject> m_KilledIcon, m_NotOpen;
    Ref<SceneObject> m_LineObj, m_LineLit; // to the next window
    Ref<UISlider> m_EnemyHpBar;
    Ref<UILabel> m_EnemyHpText;
    Ref<Material> m_GrayScaleMat;

    DESCRIBED(UIGuildEventStageSlot, Component)
};
