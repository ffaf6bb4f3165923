/*
 * Switches between the chat channels by tab and keeps the panel title in step. OpenPanel records
 * the wanted channel, and UpdatePanelStatus draws the tabs from it; this also runs when the panel
 * is enabled and when the guild changes. Tab numbers and ChatRoomChannelType values are cast into
 * each other, so both must keep the same order.
 */
#include "game/account/runtime_data_manager.h"
#include "game/net/guild_manager.h"
#include "game/people/ui_player_chat_slot.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "game/ui/widgets/tab_bar.h"
#include "game/ui/widgets/ui_toggle_button.h"
#include "texts/PanelTitleText.h"

// The channels, one page for each. The guild's own screen has a second one, which it opens with `OpenPanel(Guild)`.
class UIChatRoomPanel : public Component, public IPrivateChat {
public:
    void OpenPanel(ChatRoomChannelType type)
    {
        m_ChannelType = type;
        // While the panel is inactive the channel is only remembered, and enabled() shows it
        // later.
        if (isActiveAndEnabled()) UpdatePanelStatus();
    }
    void ShowPrivateChat(int friendCode) override
    {
        // The friend is set first, since OpenPanel may draw the page at once.
        state().selectedFriendCode = friendCode;
        OpenPanel(ChatRoomChannelType::PrivateChat);
    }

protected:
    void created() override
    {
        GuildManager::I()->onGuildUpdate.add(this, [this] {
            if (isActiveAndEnabled()) UpdatePanelStatus();
        });
    }
    void enabled() override { UpdatePanelStatus(); }

private:
    void UpdatePanelStatus()
    {
        using enum ChatRoomChannelType;
        constexpr TextName<> NAMES[] = {PanelTitleText::CHANNEL_SYSTEM, PanelTitleText::CHANNEL_WORLD,
                                        PanelTitleText::CHANNEL_GUILD, PanelTitleText::CHANNEL_PRIVATE};
        const bool hasGuild = GuildManager::I()->MyGuild() != nullptr;
        // Whoever has no guild, or has just left it, lands in the world channel instead of on a
        // hidden tab.
        if (m_ChannelType == Guild && !hasGuild) m_ChannelType = World;
        std::vector<std::string> names;
        for (const TextName<>& name : NAMES) names.push_back(say(name));
        m_Tabs->Name(names, {this, [this](int tab) { OpenPanel(ChatRoomChannelType(tab)); }});
        m_Tabs->Buttons()[size_t(Guild)]->object().setOn(hasGuild);
        m_Tabs->Open(int(m_ChannelType));
        UIMiddlePanel::ShowPanelTitle(true, names[size_t(m_ChannelType)] + say(PanelTitleText::CHANNEL));
    }

    ChatRoomChannelType m_ChannelType = ChatRoomChannelType::World;
    Ref<TabBar> m_Tabs;

    DESCRIBED(UIChatRoomPanel, Component)
};
DESCRIBE(UIChatRoomPanel)
{
    FIELDS(m_Tabs);
    OPERATIONS(OpenPanel);
}
