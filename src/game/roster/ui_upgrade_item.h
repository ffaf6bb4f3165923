#pragma once
#include "engine/event/event.h"
#include "engine/object/scene_object.h"

class ItemInfo;
class UIInvItemSlot;
class UILabel;

// An item that an improvement costs. If the player has too few, a press tells where to find more.
class UIUpgradeItem : public Component {
public:
    void SetByItemInfo(const ItemInfo& itemInfo);
    void SetItemCount(int curCount, int maxCount); // how many the player has, of how many needed
    void SetItemCount(int count);                  // how many the player has

    Callback<> m_WhereToFind;
    void OnDropInfoBtnPress() { m_WhereToFind(); }

private:
    Ref<UIInvItemSlot> m_ItemIcon;
    Ref<UILabel> m_ItemCount;
    Ref<SceneObject> m_dropListBtn;

    DESCRIBED(UIUpgradeItem, Component)
};
