#pragma once
#include "game/roster/member_browser.h"

class AttributeTable;
class PilotInfo;
class RowList;
class SoundSource;
class UICharRareStarBar;
class UIPilotCardPanel;
class UIPilotCombinePanel;
class UIPilotProficiencyPopup;
class UnlockPanel;

// A pilot whom the player does not have yet: what he would add to a machine, which ones he knows, and the way to him.
class UIPilotUnlockGroup : public MemberBrowser {
public:
    void ShowPopup(); // each machine that he knows with the power that both gain

protected:
    std::vector<int> OwnList() const override;
    void Redraw(bool byAccount) override;

private:
    void SetupList(const PilotInfo& pilot);
    Task Unlock(int id);

    Ref<UIPilotCardPanel> m_CardPanel;
    Ref<UnlockPanel> m_UnlockPanel;
    Ref<UICharRareStarBar> m_PilotStarBar;
    Ref<AttributeTable> m_Attributes;
    Ref<RowList> m_SlotList;
    Ref<UIPilotProficiencyPopup> m_ProficiencyPopup;
    Ref<UIPilotCombinePanel> m_PilotCombinePanel;
    Ref<SoundSource> m_CombineSound;
    Event<> m_OnUnlockSuccess; // after the celebration

    DESCRIBED(UIPilotUnlockGroup, MemberBrowser)
};
