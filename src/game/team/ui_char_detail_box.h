#pragma once
#include "engine/object/component.h"

class RecordPicture;
class SoundSource;
class UICharElementType;
class UILabel;
class UITarvexNameText;
struct NetPilotInfo;
struct NetUnitInfo;

// Where a machine of the pick grid can be dropped.
class ITeamSeat {
public:
    virtual ~ITeamSeat() = default;
    virtual int seatIndex() const = 0; // 0 leads
    virtual void ShowAim(bool) {}      // a machine is held over it
    virtual void Land() {}             // and dropped
};

// One seat of a team: the machine, its pilot, and how strong both are together. A kind of its own may say something
// else than the strength.
class UICharDetailBox : public Component, public ITeamSeat {
public:
    // First the unit, then its pilot; none is an empty seat.
    void UpdateDetails(const NetUnitInfo* unit);
    void UpdatePilotDetails(const NetPilotInfo* pilot);
    // A unit and pilot of another player, with the strength from their records.
    void UpdateCoopDisplay(const NetUnitInfo* unit, const NetPilotInfo* pilot);
    // Removes the unit from the player's party.
    void RemovePartyMember();

    int seatIndex() const override { return m_Index; }
    void ShowAim(bool isAimedAt) override;
    void Land() override;
    void Nod(); // moves a little, to tell that there is no room

protected:
    virtual std::string worthOf(const NetUnitInfo* unit, const NetPilotInfo* pilot) const;

private:
    void UpdateForceDisplay();
    Task Nodding();

    Ref<UICharElementType> m_ElementType;
    Ref<UILabel> m_TextLevel;
    Ref<UITarvexNameText> m_CharNameText;
    Ref<SceneObject> m_CharIcon;        // the owner puts the picture there
    Ref<SceneObject> m_SummonTransform; // shown instead
    Ref<RecordPicture> m_PilotIcon;
    Ref<SceneObject> m_SelectPilotText;
    Ref<UILabel> m_ForceText;
    Ref<SceneObject> m_BtnRemoveMember;
    Ref<SceneObject> m_Aim;
    Ref<SoundSource> m_LandingSound;
    int m_Index = 0;
    int m_CharInfoId = 0;
    int m_PilotInfoId = 0;

    DESCRIBED(UICharDetailBox, Component)
};
