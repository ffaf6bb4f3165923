#pragma once
#include "engine/data/date.h"
#include "engine/object/component.h"

class UIButton;
class UIFadePanel;
class UIHorseLight;
class UILabel;

// What the player has to spend, over every screen of the hub, and the news that run past below it.
class UIMainMenuTopBar : public Component {
public:
    static UIMainMenuTopBar* Instance();

    void ForceUIUpdate(); // after changes that the account has not told of
    static std::string GetNumberString(int number);
    void SetHouseBarPos(bool isMainPanel); // the news have a place of their own on the home screen
    void AllowChat(bool isAllowed);        // not where leaving the screen costs something

    // ---- bound to the buttons
    void OnBuyCashPressed();
    void OnBuyPiboPressed();
    void OnBuyEnergyPressed();
    void OnChatRoomBtnPress(Ref<UIFadePanel> panel);
    void DebugBtnPress();

protected:
    void created() override;
    void started() override;
    void frame() override;
    void destroyed() override;

private:
    struct MsgSlot {
        std::string m_Msg;
        Date m_NextShown;
        int m_TimeDelta = 0; // minutes between two showings; 0 is once
    };
    Task HorseLightProcess();
    void MakeSchedule();
    void AskForNews();
    void OnNews();
    bool ShowScheduled();

    Ref<UIHorseLight> m_MsgBar, m_UrgentBar;
    Ref<UIButton> m_ChatBtn;
    Ref<SceneObject> m_MsgBarAnchor, m_MsgGroup, m_MsgGroup_MainPanel;
    Ref<UILabel> m_GCoinText, m_PiboCoinText, m_DiamondText, m_EnergyText, m_MaxEnergyText;
    int m_DisplayEnergy = 0;
    std::vector<MsgSlot> m_Schedule;
    size_t m_NextSystemNews = 0; // which announcement of the server runs next

    DESCRIBED(UIMainMenuTopBar, Component)
};
