#pragma once
#include "engine/object/component.h"

class GuildMerits;
class GuildSupplyInfo;
class RowList;
class SupplyLine;
class UILabel;
class UISelectResTarvexPanel;
struct NetGuildSupplyInfo;

// One route on the chart of supply runs. It shows its offer, or the ship that is on its way.
class UIGuildSupplyPath : public Component {
public:
    void SetupPath(Ref<GuildSupplyInfo> info);
    void UpdateTime();

    void OnGetResBtn();          // opens the choice of a crew
    void OnGetResCountDownBtn(); // collects the supplies

private:
    void ShowOffer();
    void Collected(const std::shared_ptr<NetGuildSupplyInfo>& run);

    Ref<GuildSupplyInfo> m_Info;
    std::shared_ptr<NetGuildSupplyInfo> m_Run; // none when the route is free

    // ---- authored
    Ref<SupplyLine> m_Path;
    Ref<SceneObject> m_PathInfoObj, m_RunObj;
    Ref<UILabel> m_PathInfo, m_GetResCost, m_CountDownText, m_GetResResult;
    Ref<SceneObject> m_GetResCostIcon_Cash, m_GetResCostIcon_Pibo;
    Ref<SceneObject> m_GetResCountDownBtn;
    Ref<SceneObject> m_EndPointAnim; // harbour lamp, lit when the ship has arrived

    DESCRIBED(UIGuildSupplyPath, Component)
};

// The chart of all supply routes, and how much each member has contributed.
class UIGuildResourcesPanel : public Component {
public:
    void OpenPick(const Ref<GuildSupplyInfo>& info);
    void RefreshMerits();

protected:
    void enabled() override;

private:
    void SetupPanel();
    void ShowMerits();
    Task UpdateTimeLoop();

    std::vector<Ref<UIGuildSupplyPath>> m_Paths;
    Ref<GuildMerits> m_RankSlotList;
    Ref<UISelectResTarvexPanel> m_SelectResTarvexPanel;

    DESCRIBED(UIGuildResourcesPanel, Component)
};
