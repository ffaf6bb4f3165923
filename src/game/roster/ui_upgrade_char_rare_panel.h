#pragma once
#include "game/roster/star_up_tab.h"
#include "game/roster/unit_tab.h"

class RowList;
class UILabel;

// Raises the stars of a machine. When its own shards are too few, universal shards of its element can be added.
class UIUpgradeCharRarePanel : public StarUpTab, public IUnitTab {
public:
    void ShowUnit(const NetUnit& unit, UICardPanel& card, bool byAccount) override;
    void OnInfoBtnPress();

protected:
    Task StarUp() override { return StarUp(0); }
    void ShardsAreShort() override;

private:
    Task StarUp(int universalShards);

    NetUnit m_CurAttrib;
    Ref<UICardPanel> m_CardPanel;
    Ref<UILabel> m_CurBattlePoint, m_NextBattlePoint;
    Ref<RowList> m_CollectionBonusList;

    DESCRIBED(UIUpgradeCharRarePanel, StarUpTab)
};
