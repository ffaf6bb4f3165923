#pragma once
#include "engine/object/component.h"
#include "game/roster/ui_upgrade_panel.h"

class AttributeTable;
class RowList;
class UILabel;

// What a machine can do, and who makes it stronger. Where it is shown before the player has it, a layout leaves out the
// later lists.
class UIUpgradeDetailBox : public Component, public IUnitTab {
public:
    void ShowUnit(const NetUnit& unit, UICardPanel& card, bool byAccount) override;
    void ShowFresh(const CharInfo& unit); // one that the player does not have, with its first attributes

private:
    void Show(const NetUnitInfo& unit);
    void ShowPilots(const CharInfo& unit);
    void ShowUnions(const CharInfo& unit);

    int m_ShownId = 0;
    Ref<UILabel> m_TextLevel;
    Ref<AttributeTable> m_Attributes;
    Ref<RowList> m_CollectionBonusList;
    Ref<RowList> m_SkillSlots, m_PilotIconList, m_FriendPowerList;
    Ref<UILabel> m_FriendPowerTitle;

    DESCRIBED(UIUpgradeDetailBox, Component)
};
