#pragma once
#include "engine/object/scene_object.h"
#include "game/roster/pilots/ui_pilot_panel.h"

class AttributeTable;
class UICharRareStarBar;
class UIShardBar;

// Raises the star of a pilot for his shards; those that are left at the last star become skill points.
class UIUpgradePilotPanel : public Component, public IPilotTab {
public:
    void ShowPilot(const NetPilot& pilot, UIPilotCardPanel& card) override;

    void ExecuteUpgrade();
    void OnDropInfoPress(); // where to find his shards
    void OnExchangeBtnPress();

private:
    bool IsAtLastStar() const { return m_SelectPilot->Star >= m_SelectPilot->pilotInfo()->maxStar; }
    Task StarUp();

    NetPilot m_SelectPilot;
    Ref<UIPilotCardPanel> m_PilotCardPanel;

    Ref<UICharRareStarBar> m_NowStarBar, m_NextStarBar;
    Ref<AttributeTable> m_Attributes;
    Ref<UIShardBar> m_ShardBar;
    Ref<SceneObject> m_UpgradeBtn, m_RedPointIcon, m_StarMaxText, m_ExchangeBtnRedPoint;

    DESCRIBED(UIUpgradePilotPanel, Component)
};
