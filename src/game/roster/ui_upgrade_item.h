#pragma once
#include "engine/event/event.h"
#include "engine/object/scene_object.h"

class ItemInfo;
class UIInvItemSlot;
class UILabel;

// Something that an improvement takes. When it is short, a press tells where to find more.
class UIUpgradeItem : public Component {
public:
    void SetByItemInfo(const ItemInfo& itemInfo);
    void SetItemCount(int curCount, int maxCount); // of those that are needed
    void SetItemCount(int count);                  // all that are there

    Callback<> m_WhereToFind;
    void OnDropInfoBtnPress() { m_WhereToFind(); }

private:
    Ref<UIInvItemSlot> m_ItemIcon;
    Ref<UILabel> m_ItemCount;
    Ref<SceneObject> m_dropListBtn;

    DESCRIBED(UIUpgradeItem, Component)
};
