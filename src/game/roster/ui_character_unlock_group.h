#pragma once
#include "game/roster/member_browser.h"

class UICardPanel;
class UIUpgradeDetailBox;
class UnlockPanel;

// A machine that the player does not have yet: what it will be, and the way to it. With enough of its shards it is put
// together here.
class UICharacterUnlockGroup : public MemberBrowser {
public:
    Event<> m_OnUnlockSuccess; // the player has seen it

protected:
    std::vector<int> OwnList() const override;
    void Redraw(bool byAccount) override;

private:
    Task Unlock(int id);

    Ref<UICardPanel> m_CardPanel;
    Ref<UIUpgradeDetailBox> m_CardDetailBox;
    Ref<UnlockPanel> m_UnlockPanel;

    DESCRIBED(UICharacterUnlockGroup, MemberBrowser)
};
