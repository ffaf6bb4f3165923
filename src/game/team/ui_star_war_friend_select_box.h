#pragma once
#include "engine/object/component.h"

class UIButton;
class UIFaceIcon;
class UILabel;
struct NetFriendInfo;

// A friend whose leader may come along.
class UIStarWarFriendSelectBox : public Component {
public:
    // One who cannot come is away on an expedition, or on a supply run.
    void SetupSlot(const NetFriendInfo& friendInfo, bool isCanSelect, bool isOnExpedition);
    void SetSelectSlot(bool isSelect);
    int FriendCode() const { return m_FriendCode; }
    bool CanSelect() const { return m_CanSelect; }

    Ref<UIButton> m_SlotBtn; // for the handlers of screens

private:
    int m_FriendCode = 0;
    bool m_CanSelect = true;

    // ---- authored
    Ref<UIFaceIcon> m_UnitFace;
    Ref<UILabel> m_FriendName, m_FriendVip, m_FriendPower;
    Ref<SceneObject> m_VipTag, m_Chosen;

    DESCRIBED(UIStarWarFriendSelectBox, Component)
};
