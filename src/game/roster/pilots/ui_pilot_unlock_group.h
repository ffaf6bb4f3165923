#pragma once
#include "game/roster/member_browser.h"

class AttributeTable;
class PilotInfo;
class RowList;
class UICharRareStarBar;
class UIPilotCardPanel;
class UIPilotProficiencyPopup;
class UIPilotUnlockPanel;

// A pilot whom the player does not have yet: what he would add to a machine, which ones he knows, and the way to him.
class UIPilotUnlockGroup : public MemberBrowser {
public:
    void ShowPopup(); // each machine that he knows with the power that both gain

protected:
    std::vector<int> OwnList() const override;
    void ShowSelected(bool isBrowsing) override;
    void enabled() override { ShowSelected(true); }

private:
    void SetupList(const PilotInfo& pilot);

    Ref<UIPilotCardPanel> m_CardPanel;
    Ref<UIPilotUnlockPanel> m_UnlockPanel;
    Ref<UICharRareStarBar> m_PilotStarBar;
    Ref<AttributeTable> m_Attributes;
    Ref<RowList> m_SlotList;
    Ref<UIPilotProficiencyPopup> m_ProficiencyPopup;

    DESCRIBED(UIPilotUnlockGroup, MemberBrowser)
};
