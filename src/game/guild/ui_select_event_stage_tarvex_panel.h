#pragma once
#include "engine/object/component.h"
#include "game/account/guild/guild_activity_records.h"

class StageInfo;
class TeamPage;
class UILabel;

// The team for a boss of the battle front. Machines that have fallen there can be repaired, at a rising price.
class UISelectEventStageTarvexPanel : public Component {
public:
    void UpdateDetailBoxes(Ref<StageInfo> stage, int bossIndex, const GuildBattleFrontSingleBossRecord& record);
    void OnStartBattleBtnPress();

private:
    void ShowPower();
    std::vector<int> Down() const;
    void ReviveTarvex(int unitId);
    Task Revive(int unitId);
    void StartGuildEvent();
    Task Send();

    Ref<StageInfo> m_StageInfo;
    int m_Index = 0;
    GuildBattleFrontSingleBossRecord m_BossRecord;
    Ref<TeamPage> m_Page;
    Ref<UILabel> m_TotalPowerText;

    DESCRIBED(UISelectEventStageTarvexPanel, Component)
};
