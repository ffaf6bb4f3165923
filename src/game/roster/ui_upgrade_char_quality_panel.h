#pragma once
#include "engine/object/scene_object.h"
#include "game/roster/refit_show.h"
#include "game/roster/ui_upgrade_panel.h"

class RowList;
class UICardPanel;
class UILabel;
class UIShardBar;

// A machine before and after its refit.
class UICharAdvancedAnimPanel : public RefitShow {
public:
    void SetupPanel(const NetUnitInfo& afterChar, const NetUnitInfo& beforeChar, Callback<> okHandler);

private:
    Ref<UICardPanel> m_CardPanel_After, m_CardPanel_Before;

    DESCRIBED(UICharAdvancedAnimPanel, RefitShow)
};

// Refits a machine: takes parts and cash, and makes it better in everything.
class UIUpgradeCharQualityPanel : public Component, public IUnitTab {
public:
    void ShowUnit(const NetUnit& unit, UICardPanel& card, bool byAccount) override;
    bool canUpgrade() const;
    void ExecuteUpgrade();

private:
    void ShowParts();
    void ShowSources(int itemId);
    int Needed(int itemId) const; // a step may name an item twice
    Task Refit();

    NetUnit m_CurAttrib;
    Ref<UICardPanel> m_CardPanel;
    Ref<UILabel> m_NowBattlePoint, m_NextBattlePoint, m_CostText;
    Ref<UIShardBar> m_ItemProgressBar;
    Ref<RowList> m_ItemList;
    Ref<SceneObject> m_ButtonRedIcon;
    Ref<SceneObject> m_NormalPanel, m_LockText; // the next step, or the sign that there is none
    Ref<UICharAdvancedAnimPanel> m_CharAdvancedAnimPanel;

    DESCRIBED(UIUpgradeCharQualityPanel, Component)
};
