#pragma once
#include "engine/object/component.h"

class PilotInfo;
class RowList;
class UILabel;
struct PilotSkilledInfo;

// Machines that a pilot has trained with, and how well he knows them.
class UIPilotProficiencySlot : public Component {
public:
    // One machine, with the power that the two gain together.
    void SetupSlot(const PilotInfo& pilot, const PilotSkilledInfo& skilled);
    // All machines that he knows equally well.
    void SetupSlot(int displayPercent, const std::vector<PilotSkilledInfo>& skilled);

private:
    Ref<UILabel> m_PilotProficiencyText, m_BuffText;
    Ref<RowList> m_TarvexIconList;

    DESCRIBED(UIPilotProficiencySlot, Component)
};

// All machines that a pilot knows, one below the other.
class UIPilotProficiencyPopup : public Component {
public:
    void SetupList(const PilotInfo& pilot);

private:
    Ref<RowList> m_SlotList;

    DESCRIBED(UIPilotProficiencyPopup, Component)
};
