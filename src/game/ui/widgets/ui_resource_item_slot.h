#pragma once
#include "engine/object/component.h"
#include "engine/object/static.h"

class LongPressBtnFunction;
class UIInvItemSlot;
class UILabel;
struct ResourceData;

// One cell in a list of rewards: what it is and how much, with marks for what is new or came in luck. In a battle's
// results it may come as a closed box that opens a moment later.
class UIResourceItemSlot : public Component {
public:
    static constexpr int EX_ITEM_START_ID = 3116, EX_ITEM_END_ID = 3121; // come in silver

    void SetInfoByResource(const ResourceData& targetData, bool isNewGain, bool isCritX2, bool isCritX3,
                           bool isShowRareEffect = true, bool isDoubleReward = false, float showBoxEffectDelay = 0);

    // Whoever runs on while cells are hidden opens the boxes: the battle says so. Without it they stay closed.
    static Static<Ref<Component>> BoxOpener;

protected:
    void destroyed() override { EndReveal(); }

private:
    void ShowBox(const ResourceData& data, bool isShown);
    static Task Reveal(Ref<UIResourceItemSlot> cell, float delay);
    void EndReveal();

    Ref<SceneObject> m_IconGroup;
    Ref<SceneObject> m_IsNew, m_CritX2Icon, m_CritX3Icon, m_DoubleRewardIcon;
    Ref<UILabel> m_ItemDesc;
    Ref<UIInvItemSlot> m_ItemSlotPrefab, m_ItemSlotRef;
    Ref<LongPressBtnFunction> m_LongPressFunc;
    Ref<SceneObject> m_CopperBox, m_SilverBox, m_GoldBox;
    Ref<SceneObject> m_GotEffect, m_SunshineEffect;
    TaskHandle m_Reveal;

    DESCRIBED(UIResourceItemSlot, Component)
};
