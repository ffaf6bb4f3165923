/*
 * Opens one of three friend pages by tab and marks the tab of the requests with a dot while some
 * are waiting. The chosen page is kept in m_FriendPageType, so the panel comes back to it when it
 * is enabled again. Changes to the friends or requests renew only the dot.
 */
#include "game/account/follow.h"
#include "game/account/inventory_net.h"
#include "game/social/friend_rows.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "game/ui/widgets/tab_bar.h"
#include "texts/PanelTitleText.h"

// Friends, players who may become some, and those who have asked.
class UIFriendPanel : public Component {
public:
    void OpenPage(int page)
    {
        m_FriendPageType = FriendPageType(page);
        UpdatePanelStatus();
    }
    void RefreshRedHints()
    {
        m_Tabs->ShowDot(int(FriendPageType::FriendRequestList),
                        account().friendRequestInfoGroup.GetNetObjectCount() > 0);
    }

protected:
    void created() override
    {
        follow(this, &UIFriendPanel::RefreshRedHints, account().friendInfoGroup, account().friendRequestInfoGroup);
    }
    void enabled() override { UpdatePanelStatus(); }

private:
    void UpdatePanelStatus()
    {
        // In the order of FriendPageType, whose value is both the tab number and the index here.
        const std::vector<std::string> names{say(PanelTitleText::FRIENDS), say(PanelTitleText::RECOMMENDED_PLAYERS),
                                             say(PanelTitleText::FRIEND_REQUESTS)};
        m_Tabs->Name(names, {this, &UIFriendPanel::OpenPage});
        m_Tabs->Open(int(m_FriendPageType));
        UIMiddlePanel::ShowPanelTitle(true, names[size_t(m_FriendPageType)]);
        RefreshRedHints();
    }

    FriendPageType m_FriendPageType = FriendPageType::MyFriendList;
    Ref<TabBar> m_Tabs;

    DESCRIBED(UIFriendPanel, Component)
};
DESCRIBE(UIFriendPanel)
{
    FIELDS(m_Tabs);
    OPERATIONS(OpenPage);
}
