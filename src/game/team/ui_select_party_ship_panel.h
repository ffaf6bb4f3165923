#pragma once
#include "engine/object/component.h"

template<class T>
class GCValue;
class RecordPicture;
class RowList;
class UIFaceIcon;
class UILabel;
class UITarvexNameText;
struct NetShipCaptainInfo;
struct NetShipInfo;

// Whose ship is chosen, and where the choice is kept.
enum class SelectShipType {
    WorldBoss,
    EventBf,
    ServerBoss,
    GuildBf,
    NormalTeam,
    FactionWar,
    ShipCaptain, // a ship for RuntimeDataManager's SelectShipCaptain
    Ship,        // a captain for its SelectShipId
    Challenge,
};

// Where this device keeps the choice; none for captains and their ships.
GCValue<int>* shipChoiceOf(SelectShipType type);

// A ship or a captain to choose.
class UIShipSelectBox : public Component {
public:
    void Show(const NetShipInfo& ship, bool isSelected);
    void Show(const NetShipCaptainInfo& captain, bool isSelected);
    void OnPress();

private:
    int m_Id = 0;
    Ref<RecordPicture> m_Picture;
    Ref<UIFaceIcon> m_UnitFace; // rarity, level and stars
    Ref<UITarvexNameText> m_Name;
    Ref<UILabel> m_ShipSkillName, m_About;
    Ref<SceneObject> m_Selected;

    DESCRIBED(UIShipSelectBox, Component)
};

// Chooses the ship for a team, or the captain for a ship. A press on the present choice undoes it.
class UISelectPartyShipPanel : public Component {
public:
    void SetPanelType(SelectShipType type);
    void OnCharSelectChanged(int shipID);

protected:
    void created() override;
    void enabled() override;

private:
    void UpdateCharData();
    int GetShipId() const;
    void SaveShipId(int id) const;
    Task SendMsgToServer(int shipId, int captainId, int before);

    SelectShipType m_PanelType = SelectShipType::NormalTeam;
    Ref<RowList> m_SelectBoxList;
    Ref<SceneObject> m_Nothing; // the text for an empty list

    DESCRIBED(UISelectPartyShipPanel, Component)
};
