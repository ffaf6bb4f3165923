#pragma once
#include "engine/object/scene_object.h"
#include "game/roster/unit_tab.h"

class RowList;
class UILabel;
class UIShardBar;

// Raises the stars of a machine for its shards; those of its element fill a gap. With all stars spare shards become skill
// points.
class UIUpgradeCharRarePanel : public Component, public IUnitTab {
public:
    void ShowUnit(const NetUnit& unit, UICardPanel& card, bool byAccount) override;
    void ExecuteUpgrade();
    void OnDropInfoBtnPress();
    void OnInfoBtnPress();
    void OnExchangeBtnPress();

private:
    bool IsAtLastStar() const;
    void AskForUniversalShards(int missing);
    Task StarUp(int universalShards);

    NetUnit m_CurAttrib;
    Ref<UICardPanel> m_CardPanel;
    Ref<UIShardBar> m_ShardBar;
    Ref<UILabel> m_CurBattlePoint, m_NextBattlePoint;
    Ref<RowList> m_CollectionBonusList;
    Ref<SceneObject> m_UpgradeBtn, m_ButtonRedIcon, m_StarMaxText, m_ExchangeBtnRedPoint;

    DESCRIBED(UIUpgradeCharRarePanel, Component)
};
