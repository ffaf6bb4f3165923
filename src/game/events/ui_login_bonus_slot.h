#pragma once
#include "game/account/resource_data.h"

class UIInvItemSlot;
class UILabel;
struct DayGiftData;

// One day of the sign-in calendar.
class UILoginBonusSlot : public Component {
public:
    void SetupItem(const DayGiftData& gift, int dayIndex);
    void OnGetBonusPress();

    // For lessons, which look for the day of today.
    bool canPickDayGift() const { return m_canPickDayGift; }
    bool picked() const;

private:
    static Task Pick(int day, ResourceData gift);

    int m_dayIndex = 0; // from 1
    ResourceData m_resourceData;
    bool m_canPickDayGift = false;

    Ref<UILabel> m_DayText, m_VipText;
    Ref<UIInvItemSlot> m_Item;
    Ref<SceneObject> m_ItemSlotBtn, m_VipLevelDoubleTag;

    DESCRIBED(UILoginBonusSlot, Component)
};
