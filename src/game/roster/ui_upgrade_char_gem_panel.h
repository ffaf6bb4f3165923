#pragma once
#include "engine/object/scene_object.h"
#include "game/roster/unit_tab.h"

class RowList;
class UIInvItemSlot;
class UILabel;
class UIShardBar;

// A gem of a machine: what it adds, and what its next level takes.
class UIGemSlot : public Component {
public:
    void SetDetail(int gemType, const NetUnitInfo& unit, int gemRank);
    void OnUpgradeGemBtnPress();
    void OnDropInfoPress();

private:
    int m_GemType = 0;
    Ref<UIInvItemSlot> m_GemIcon;
    Ref<UILabel> m_GemName, m_GemLevel, m_NowValueText, m_NextValueText;
    Ref<UIShardBar> m_ShardBar;
    Ref<SceneObject> m_ButtonNewIcon;

    DESCRIBED(UIGemSlot, Component)
};

// Raises the six gems of a machine, one by one or all at once. When all are full, brighter ones take their place: the
// tab shows them as soon as the player has read so, or comes again.
class UIUpgradeCharGemPanel : public Component, public IUnitTab {
public:
    void ShowUnit(const NetUnit& unit, UICardPanel& card, bool byAccount) override;
    void OnUpgradeGemOnceBtnPress();
    void Upgrade(int gemType);
    void ShowSources(int gemType);

private:
    void ShowGems();
    int GetAutoUpgradeLevel(int gemType) const; // the level that the player's gems are enough for
    Task Raise(int gemType);
    Task RaiseAll();
    void TellWhenFull();

    NetUnit m_TargetAttrib;
    int m_gemRank = 0;
    Ref<RowList> m_GemDetailSlot;
    Ref<SceneObject> m_OnceBtn;

    DESCRIBED(UIUpgradeCharGemPanel, Component)
};
