#pragma once
#include "engine/object/scene_object.h"
#include "game/roster/member_browser.h"

class CharInfo;
class DropSourceList;
class UICardPanel;
class UIShardBar;
class UIUpgradeDetailBox;

// A machine that the player does not have yet: what it will be, how many of its shards are missing and where they are. With
// enough of them it is put together here.
class UICharacterUnlockGroup : public MemberBrowser {
public:
    void OnShardUnlockBtnPress();

    Event<> m_OnUnlockSuccess; // the player has seen it

protected:
    std::vector<int> OwnList() const override;
    void ShowSelected(bool) override { RefreshPanel(); }
    void enabled() override;
    void disabled() override;

private:
    void RefreshPanel();
    Task Unlock(int id);

    Ref<UICardPanel> m_CardPanel;
    Ref<UIUpgradeDetailBox> m_CardDetailBox;
    Ref<UIShardBar> m_ShardBar;
    Ref<DropSourceList> m_Sources;
    Ref<SceneObject> m_ShardUnlockGroup;

    DESCRIBED(UICharacterUnlockGroup, MemberBrowser)
};
