#pragma once
#include "engine/object/component.h"

class GuildMerits;
class GuildSupplyInfo;
class RowList;
class SupplyLine;
class UILabel;
class UISelectResTarvexPanel;
struct NetGuildSupplyInfo;

// A way on the chart of supply runs: what it offers, or how far the ship is that comes home on it.
class UIGuildSupplyPath : public Component {
public:
    void SetupPath(Ref<GuildSupplyInfo> info);
    void UpdateTime();

    void OnGetResBtn();          // sends somebody
    void OnGetResCountDownBtn(); // unloads the ship

private:
    void ShowOffer();
    void Collected(const std::shared_ptr<NetGuildSupplyInfo>& run);

    Ref<GuildSupplyInfo> m_Info;
    std::shared_ptr<NetGuildSupplyInfo> m_Run; // under way or home, and not unloaded; else none

    // ---- authored
    Ref<SupplyLine> m_Path;
    Ref<SceneObject> m_PathInfoObj, m_RunObj;
    Ref<UILabel> m_PathInfo, m_GetResCost, m_CountDownText, m_GetResResult;
    Ref<SceneObject> m_GetResCostIcon_Cash, m_GetResCostIcon_Pibo;
    Ref<SceneObject> m_GetResCountDownBtn;
    Ref<SceneObject> m_EndPointAnim; // the lamp at the harbour: the ship is home

    DESCRIBED(UIGuildSupplyPath, Component)
};

// The chart, and what each member has brought home.
class UIGuildResourcesPanel : public Component {
public:
    void OpenPick(const Ref<GuildSupplyInfo>& info);

protected:
    void enabled() override;

private:
    void SetupPanel();
    Task UpdateTimeLoop();

    std::vector<Ref<UIGuildSupplyPath>> m_Paths;
    Ref<GuildMerits> m_RankSlotList;
    Ref<UISelectResTarvexPanel> m_SelectResTarvexPanel;

    DESCRIBED(UIGuildResourcesPanel, Component)
};
