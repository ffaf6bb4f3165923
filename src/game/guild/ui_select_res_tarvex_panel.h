#pragma once
#include "engine/data/date.h"
#include "engine/object/component.h"

class GuildSupplyInfo;
class TeamPage;
class UILabel;

// The crew for a supply run. Machines of a higher level make it shorter.
class UISelectResTarvexPanel : public Component {
public:
    void UpdateDetailBoxes(Ref<GuildSupplyInfo> info);
    void OnStartGetResourcesBtnPress();

private:
    void ShowTime();
    Span Whole() const;
    Task Send();

    Ref<GuildSupplyInfo> m_SelectData;

    // ---- authored
    Ref<TeamPage> m_Page;
    Ref<UILabel> m_TotalTimeText;
    std::vector<Ref<UILabel>> m_TimeText; // the time that each machine saves

    DESCRIBED(UISelectResTarvexPanel, Component)
};
