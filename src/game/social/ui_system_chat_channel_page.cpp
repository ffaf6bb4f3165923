/*
 * Gathers the announcements into one list each time the page is enabled, and shows a notice
 * instead when there are none. Urgent ones come first, then the scheduled ones that pass the
 * filter, then the ad hoc ones. Nothing here listens for changes, so news that arrives while the
 * page is open waits until it is enabled again.
 */
#include "engine/data/date.h"
#include "game/account/runtime_data_manager.h"
#include "game/account/social/announcement_data.h"
#include "game/people/ui_player_chat_slot.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/widgets/parts.h"

class UISystemChatSlot : public Component {
public:
    void SetupSlot(const std::string& channelName, const std::string& chat)
    {
        m_ChannelName->setText(channelName);
        m_ChatText->setText(chat);
    }

private:
    Ref<UILabel> m_ChannelName, m_ChatText;

    DESCRIBED(UISystemChatSlot, Component)
};
DESCRIBE(UISystemChatSlot) { FIELDS(m_ChannelName, m_ChatText); }

// Announcements of the game. Those that the top bar repeats are left out.
class UISystemChatChannelPage : public Component {
protected:
    void enabled() override
    {
        // A copy, so adding the other texts does not change the shared list.
        std::vector<std::string> texts = state().UrgentAnnouncementDataList;
        for (const AnnouncementData& one : state().AnnouncementDataList)
            if (one.LoopEveryMinutes <= 0 && Date::parse(one.StartTime, Date()) < state().ServerDateTime)
                texts.push_back(one.Msg);
        for (const AdhocAnnouncementData& one : state().AdHocAnnouncementDataList) texts.push_back(one.Msg());
        m_ChatListGrid->Fill<UISystemChatSlot>(texts, [](UISystemChatSlot& slot, const std::string& text) {
            slot.SetupSlot(channelTag(ChatRoomChannelType::System), text);
        });
        m_NoNews->setOn(texts.empty());
    }

private:
    Ref<RowList> m_ChatListGrid;
    Ref<SceneObject> m_NoNews;

    DESCRIBED(UISystemChatChannelPage, Component)
};
DESCRIBE(UISystemChatChannelPage) { FIELDS(m_ChatListGrid, m_NoNews); }
