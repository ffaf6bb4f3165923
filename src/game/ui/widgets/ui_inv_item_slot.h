#pragma once
#include "engine/ui/pointer.h"
#include "game/account/resource_data.h"
#include "game/ui/widgets/item_slot_ui_type.h"

#include <optional>

class ClipPlayer;
class UIButton;
class UICharRareImage;
class UICharRareStarBar;
class UILabel;
class RecordPicture;
class UIRect;

// One thing that is won, owned or paid: money, energy, an item, a unit, a pilot, a ship, or shards of them. A finger on
// it brings up the bubble that tells what it is.
class UIInvItemSlot : public Component, public IPointerDown, public IPointerUp {
public:
    // These have a badge of their own.
    static constexpr int ITEM_RARE_START_ID = 3036, ITEM_RARE_END_ID = 3055;

    void Reset();
    // A bonus above 0 is the percentage that is shown of the quantity.
    void SetItemInfo(const ResourceData* resourceData, bool isShowQty, bool ShowUnitInfo = false,
                     bool isShowRareEffect = false, int qtyBonusCount = 0);
    void SetItemInfo(const RewardItemRec* rewardItem, bool isShowRareEffect = false); // what a stage gives
    // Marks and words that screens add after filling it.
    void SetGetIcon(bool isGot, bool isNew);
    void SetupCount(int curCount, int collectCount); // "3/5", red until it is enough
    void ShowVipOpen(int reqVipLevel);

    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;

    ItemSlotUIType m_UIType = ItemSlotUIType::Null; // none: no bubble
    std::optional<ResourceData> m_ItemData;         // what was shown last
    Ref<UIButton> m_ItemBtn;                        // for the handlers of screens

protected:
    void created() override;

private:
    void Fill(const ResourceData& data, int qty, bool showUnitInfo, bool showRareEffect);
    void ShowRareEffect(int rare, int qty, int unlockCost);

    Ref<SceneObject> m_CashIcon, m_DiamondIcon, m_PiboCoinIcon, m_ExpIcon, m_EnergyIcon, m_RankExpIcon;
    Ref<RecordPicture> m_ItemIcon;
    Ref<UILabel> m_ItemQty;
    Ref<SceneObject> m_GetIcon_New, m_GotIcon_Old;
    Ref<UICharRareImage> m_ItemRareBg, m_ItemRareBgBase, m_PilotRareBg, m_CharRare;
    Ref<SceneObject> m_UnitInfoObj; // a line with stars and level
    Ref<UICharRareStarBar> m_UnitStar;
    Ref<UILabel> m_UnitLevel;
    Ref<UIRect> m_ItemRectTran;
    Ref<SceneObject> m_TimedEventIcon;
    Ref<ClipPlayer> m_GoodItemEffect;
    Ref<SceneObject> m_VGoodItemEffect;
    Ref<SceneObject> m_ItemRareIcon;
    Ref<SceneObject> m_VipTypeOpenIcon;
    Ref<UILabel> m_VipTypeOepnText;
    Ref<SceneObject> m_BlackMask;

    DESCRIBED(UIInvItemSlot, Component)
};
