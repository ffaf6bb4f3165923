#pragma once
#include "engine/object/component.h"
#include "game/assets/loading/asset_use.h"

#include <deque>

class CharInfo;
class RecordPicture;
class UICharDetailBox;
class UICharRareImage;
class UILabel;
class UISelectPartyPilotPanel;
class UISelectPartyShipPanel;
class UITeamSlot3DModelCam;
class UIToggle;

// The player's five teams, one of which fights: three machines with their pilots, and the ship above them. What is
// changed here goes to the server when the player leaves.
class UIPartyPanel : public Component {
public:
    static constexpr size_t MAX_CHARINFO_LOAD_RES_CACHE_SIZE = 20; // machines that stay loaded

    void OnSwichTeamBtnPress_1(bool on)
    {
        if (on) OnSwicthTeamBtnPress(0);
    }
    void OnSwichTeamBtnPress_2(bool on)
    {
        if (on) OnSwicthTeamBtnPress(1);
    }
    void OnSwichTeamBtnPress_3(bool on)
    {
        if (on) OnSwicthTeamBtnPress(2);
    }
    void OnSwichTeamBtnPress_4(bool on)
    {
        if (on) OnSwicthTeamBtnPress(3);
    }
    void OnSwichTeamBtnPress_5(bool on)
    {
        if (on) OnSwicthTeamBtnPress(4);
    }
    void OnBestTeamBtnPress();
    void OnPilotBtnPress(int index);
    void OnSelectShipBtnPress();
    void OnRemoveShipBtnPress();

    // Messages of the screen.
    void FadeInFinish();
    void FadeOutStart();

protected:
    void created() override;
    void enabled() override;
    void disabled() override;

private:
    void UpdateDetailBoxes();
    void UpdateShip();
    void UpdateHelperBox();
    void AddCharInfoLoadResCache(CharInfo* info);
    void OnSwicthTeamBtnPress(int index);
    void CheckUploadInfo();

    std::vector<Ref<UIToggle>> m_PartyGroupToggle;
    std::vector<Ref<UICharDetailBox>> m_DetailBoxArray;
    Ref<SceneObject> m_SelectGrid;
    Ref<UITeamSlot3DModelCam> m_TeamSlots;
    Ref<RecordPicture> m_HelperIcon;
    Ref<UICharRareImage> m_HelperRare;
    Ref<UISelectPartyPilotPanel> m_SelectPilotPanel;
    Ref<UISelectPartyShipPanel> m_SelectShipPanel;
    Ref<SceneObject> m_SelectedObj, m_SelectShipBtn;
    Ref<UILabel> m_ShipSkillInfo;
    Ref<RecordPicture> m_ShipIcon;
    int m_OldPartyGroupId = 0;
    std::deque<std::pair<CharInfo*, AssetUse>> m_charInfoLoadResCache; // the one used last stands last

    DESCRIBED(UIPartyPanel, Component)
};
