#pragma once
#include "engine/object/component.h"

class StarGoals;
class TeamPage;
class UILabel;

// The fights that share this team page.
enum class EventBfTarvexPanelType { EventBf, WorldBoss, ServerBoss, FactionWar, Challenge };

// Who goes into one of them. From any screen, also as "EventTeamPanel.UpdateDetailBoxes 1" of a button:
//
//     UIEventBFTarvexPanel::Open(EventBfTarvexPanelType::WorldBoss);
//
// All but the challenge remember their team on this device. Challenges fight the `battleStageInfo` that their screen
// has chosen.
class UIEventBFTarvexPanel : public Component {
public:
    static void Open(EventBfTarvexPanelType type);
    void UpdateDetailBoxes(int type);
    void OnStartBattleBtnPress();

private:
    using Type = EventBfTarvexPanelType;

    bool isOpen() const; // else the player has been told why
    void CheckTeam();
    void SendMsgToServer();
    Task StartEventBf();
    Task StartWorldBoss();
    Task StartServerBoss();
    Task StartFactionWar();
    Task StartChallenge();

    Ref<TeamPage> m_Page;
    Ref<UILabel> m_StartBtnText;
    Ref<StarGoals> m_Goals;
    Type m_PanelType = Type::EventBf;

    DESCRIBED(UIEventBFTarvexPanel, Component)
};
