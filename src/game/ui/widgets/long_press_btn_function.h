#pragma once
#include "engine/ui/pointer.h"
#include "game/account/resource_data.h"
#include "game/ui/widgets/item_slot_ui_type.h"

#include <optional>

class UIRect;

// For as long as a finger rests on a cell: the bubble that tells what lies in it, or the same step again and again.
class LongPressBtnFunction : public Component, public IPointerDown, public IPointerUp {
public:
    std::optional<ResourceData> m_ItemData; // none: the cell is dead
    ItemSlotUIType m_UIType = ItemSlotUIType::Null;
    bool isShowPopup = true;        // else it repeats
    float m_StartWaitSecond = 0.5f; // before the second step
    float m_WaitSecond = 0.1f;      // before each further one
    Callback<const ResourceData&> m_LongPressBtnCallBack, m_StartLongPressBtnCallBack, m_EndLongPressBtnCallBack;

    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;
    // Ends the press before the finger does.
    void StopTheCoroutine() { stopAllTasks(); }

private:
    Task Repeat();

    Ref<UIRect> m_ItemRectTran;

    DESCRIBED(LongPressBtnFunction, Component)
};
