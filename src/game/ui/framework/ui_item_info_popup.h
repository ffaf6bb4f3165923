#pragma once
#include "engine/math/vector.h"
#include "game/account/resource_data.h"
#include "game/ui/framework/popup_base.h"

class UIInvItemSlot;
class UILabel;
class UIRect;

// The bubble beside a cell on which a finger rests: what it is, and how much of it the player has.
class UIItemInfoPopup : public PopupBase {
public:
    struct ItemInfoPopupInfo : PopupInfo {
        ResourceData ItemData;
        Vector2 ItemPos{0, 0};  // of the finger, from the middle of the popups' canvas
        Vector2 IconSize{0, 0}; // of the cell
    };

    bool CanDisplay(const PopupInfo& popupInfo) const override;
    void Display(const PopupInfo& popupInfo) override;
    static int GetItemCount(const ResourceData& itemData);

protected:
    void created() override;

private:
    void SetPos(const Vector2& ItemPos, const Vector2& IconSize);

    Ref<UILabel> m_ItemName, m_ItemCount, m_ItemInfo;
    Ref<SceneObject> m_ItemIconPos;
    Ref<UIInvItemSlot> m_ItemIconPrefab, m_ItemIcon;
    Ref<UIRect> m_PopupRect;

    DESCRIBED(UIItemInfoPopup, PopupBase)
};
